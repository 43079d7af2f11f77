/*
 * Turns the records of a campaign and the news of the player into the flat values that the screen
 * shows. The constructor copies what belongs to the campaign itself; Update then works out what
 * depends on the player's save, the leaderboards and the time, and can be called again on the same
 * model. A missing save counts as not joined, with difficulty and strikes at 0. Callbacks, prize
 * rows and the upsell are left to the caller.
 */
#include "campaign_screen_model.h"

#include <algorithm>

#include "api/records/leaderboards.h"
#include "api/records/live_event_progress.h"
#include "frontend/events/campaigns/campaign_milestones.h"
#include "frontend/events/campaigns/event_campaign.h"

namespace OrvikGames::Tamsic {
namespace {

// Those of the highest level that is scored and not beyond this one.
std::optional<int> PointsAt(int difficulty, const std::optional<ClientScoring>& scoring) {
  if (!scoring || scoring->values.empty()) return std::nullopt;
  // The last fitting entry wins, so the values must be in ascending order of level. With levels 0,
  // 3 and 5, a difficulty of 4 takes the points of level 3. If no level fits, the result is 0, not
  // nullopt.
  int points = 0;
  for (const VictoryPoint& value : scoring->values) {
    if (value.difficulty_level <= difficulty) points = value.points;
  }
  return points;
}

bool IsBossAt(int difficulty, const Campaign& campaign) {
  if (!campaign.matchmaking) return false;
  const std::vector<CuratedDeck>& decks = campaign.matchmaking->curated_decks;
  // Needs a deck of exactly this level, unlike PointsAt, which falls back to a lower one.
  const auto deck = std::ranges::find(decks, difficulty, &CuratedDeck::level);
  return deck != decks.end() && deck->is_boss;
}

}  // namespace

CampaignScreenModel::CampaignScreenModel(const EventCampaign& event)
    : title(event.campaign->title),
      description(event.campaign->description),
      background_id(event.campaign->asset_id),
      campaign_start_date(event.term.start_date),
      campaign_end_date(event.term.end_date),
      player_factions(PlayerFactionsIn(*event.campaign)),
      enemy_factions(EnemyFactionsIn(*event.campaign)),
      hide_leaderboard(event.campaign->hide_leaderboard),
      has_clan_leaderboard(event.campaign->has_clan_leaderboard),
      starting_energy(event.campaign->starting_energy),
      energy_per_battle(event.campaign->energy_per_battle),
      entry_cost(PriceOf(event.campaign->entry_cost)),
      reset_price(PriceOf(event.campaign->reset_price)),
      max_strikes(event.campaign->max_strikes) {
  if (event.campaign->matchmaking) matchmaking_type = event.campaign->matchmaking->type;
}

void CampaignScreenModel::Update(const EventCampaign& event, const std::optional<ClientScoring>& scoring,
                                 const CampaignNews& news, Instant now) {
  const LiveEventCampaignSaveData* const save = news.save.get();
  // The casts assign the base parts as a whole and leave the model's own fields as they are.
  static_cast<CampaignEnergy&>(*this) = CampaignEnergy::Of(event, save, news.configuration.use_starting_energy, now);
  static_cast<CampaignStanding&>(*this) = CampaignStanding::Of(news.board.get(), news.player_id);
  ShowClanStanding(news, event.live_event->active_start_time);
  campaign_joined = save != nullptr;
  difficulty_level = save ? save->difficulty_level : 0;
  num_strikes = save ? save->num_strikes : 0;
  victory_points = PointsAt(difficulty_level, scoring);
  boss_level = IsBossAt(difficulty_level, *event.campaign);
  ShowMilestones(*event.campaign, save);
}

// Whoever changes his clan while the event runs helps neither.
void CampaignScreenModel::ShowClanStanding(const CampaignNews& news, Instant event_start) {
  const bool joined_in_time = news.clan_join_time && *news.clan_join_time < event_start;
  // Cleared first, since the early returns below would otherwise leave the values of an earlier
  // update.
  clan_position = clan_score = std::nullopt;
  can_contribute_clan_leaderboard = joined_in_time;
  if (!news.clan_board || !news.clan_board->player_clan) return;
  const std::string& clan_id = news.clan_board->player_clan->clan_id;
  if (clan_id.empty()) return;
  can_contribute_clan_leaderboard = joined_in_time || clan_id == news.clan_id;
  if (const LeaderboardEntry* const entry = news.clan_board->EntryOfClan(clan_id)) {
    clan_position = entry->position;
    clan_score = entry->score;
  }
}

void CampaignScreenModel::ShowMilestones(const Campaign& campaign, const LiveEventCampaignSaveData* save) {
  const CampaignMilestones milestones = CampaignMilestones::Of(campaign, save);
  // At least 1, to avoid a division by zero in a campaign without milestones. With 2 of 5 reached
  // the progress is 0.4.
  const auto count = static_cast<float>(std::max(milestones.count, 1));
  milestone_progress = static_cast<float>(milestones.num_reached) / count;
  has_claimable_prize = milestones.HasClaimablePrize();
  has_claimed_all_prizes = milestones.HasClaimedAll();
  // Indices count from 0: with 5 milestones the campaign is finished once the one at 4 can be
  // claimed, even if it is not claimed yet.
  has_finished_campaign = has_claimed_all_prizes || milestones.last_claimable == milestones.count - 1;
}

}  // namespace OrvikGames::Tamsic
