/*
 * Carries the public view of a player: battle counts as plain numbers, and customisation, season,
 * clan and ban as parts that may each be absent. CalculateTimes belongs after reading and before
 * any use of the times.
 */
#pragma once

#include <optional>
#include <string>

#include "api/records/clans.h"
#include "api/records/live_event_progress.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

struct ProfileBasicStats {
  int total_battles_won = 0, ranked_battles_won = 0, campaign_battles_won = 0, bodyguards_killed = 0;
  std::string favourite_warlord;
  int cards_discovered = 0, cards_total = 0, honour_rank = 0;

  static void Describe(Fields<ProfileBasicStats>& fields);
};

// What anybody may know of a player.
struct GetProfileSummaryResponse {
  std::string id, display_name;
  int rank = 0;
  std::optional<PlayerCustomisations> customisation;
  std::optional<LiveEventSeasonSaveData> season_save;
  ProfileBasicStats basic_stats;
  std::optional<ClanWidget> clan;
  std::optional<ClanBan> ban;  // from the clan of whoever asks

  static void Describe(Fields<GetProfileSummaryResponse>& fields);

  // A ClanBan has times to work out from now, but ban may be empty and has to be checked first.
  void CalculateTimes(Instant now);
};

}  // namespace OrvikGames::Tamsic
