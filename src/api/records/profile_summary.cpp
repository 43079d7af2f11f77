/*
 * Links the members of two profile records to the names they carry in the data, and passes a given
 * moment on to the ban, the one part of the summary whose times are worked out here.
 */
#include "api/records/profile_summary.h"

namespace OrvikGames::Tamsic {

void GetProfileSummaryResponse::CalculateTimes(Instant now) {
  // A player may have no ban, and then there is nothing to work out.
  if (ban) ban->CalculateTimes(now);
}

void ProfileBasicStats::Describe(Fields<ProfileBasicStats>& fields) {
  using Self = ProfileBasicStats;
  // The quoted names stand apart from the members, so a member can be renamed here without
  // changing its key.
  fields("totalBattlesWon", &Self::total_battles_won)("rankedBattlesWon", &Self::ranked_battles_won);
  fields("campaignBattlesWon", &Self::campaign_battles_won)("bodyguardsKilled", &Self::bodyguards_killed);
  fields("favouriteWarlord", &Self::favourite_warlord)("cardsDiscovered", &Self::cards_discovered);
  fields("cardsTotal", &Self::cards_total)("honourRank", &Self::honour_rank);
}

void GetProfileSummaryResponse::Describe(Fields<GetProfileSummaryResponse>& fields) {
  using Self = GetProfileSummaryResponse;
  fields("id", &Self::id)("displayName", &Self::display_name)("rank", &Self::rank);
  fields("customisation", &Self::customisation)("seasonSave", &Self::season_save)("basicStats", &Self::basic_stats);
  fields("clan", &Self::clan)("ban", &Self::ban);
}

}  // namespace OrvikGames::Tamsic
