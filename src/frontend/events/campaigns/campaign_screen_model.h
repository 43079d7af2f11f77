#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/live_events.h"
#include "engine/lifetime/delegate.h"
#include "foundation/types/enums.h"
#include "foundation/types/price.h"
#include "frontend/events/campaigns/campaign_energy.h"
#include "frontend/events/campaigns/campaign_standing.h"

namespace OrvikGames::Tamsic {

struct EventCampaign;
struct LiveEventCampaignSaveData;
struct LiveEventLeaderboard;
struct MilestonePrizeModel;
struct SmallPackUpsellModel;

// What is known of the player in a campaign at one moment.
struct CampaignNews {
  Shared<const LiveEventCampaignSaveData> save;  // null before he has joined
  Shared<const LiveEventLeaderboard> board, clan_board;
  std::string player_id, clan_id;
  std::optional<Instant> clan_join_time;
  CampaignConfiguration configuration;
};

// A campaign from near.
struct CampaignScreenModel : CampaignEnergy, CampaignStanding {
  CampaignScreenModel() = default;
  explicit CampaignScreenModel(const EventCampaign& event);

  void Update(const EventCampaign& event, const std::optional<ClientScoring>& scoring, const CampaignNews& news,
              Instant now);

  std::string title, description, background_id;
  Instant campaign_start_date, campaign_end_date;
  bool closes_at_end = false;                                // unless it was over when the screen was opened
  std::vector<std::string> player_factions, enemy_factions;  // none for all
  CampaignMatchmakingType matchmaking_type = CampaignMatchmakingType::asyncAI;

  int difficulty_level = 0;
  std::optional<int> victory_points;  // for the next victory
  bool boss_level = false;

  bool hide_leaderboard = false, has_clan_leaderboard = false;
  std::optional<int> clan_position, clan_score;  // the position counts from 0
  bool can_contribute_clan_leaderboard = false;

  std::optional<int> starting_energy;
  int energy_per_battle = 0;
  std::optional<Price> entry_cost, reset_price;
  int num_strikes = 0, max_strikes = 0;  // without a maximum there are no strikes
  bool campaign_joined = false;

  std::vector<Shared<MilestonePrizeModel>> milestone_prizes;
  float milestone_progress = 0;  // from 0 to 1
  bool has_claimable_prize = false, has_finished_campaign = false, has_claimed_all_prizes = false;

  Shared<SmallPackUpsellModel> upsell_model;  // null if there is none
  bool event_modifiers_active = false, has_victory_point_info_popup = false;

  Delegate<> on_war_clicked, on_reward_clicked, on_leaderboard_clicked, on_reset_strikes_clicked, on_entry_clicked,
      on_event_modifiers_clicked, on_victory_point_info_clicked;

 private:
  void ShowClanStanding(const CampaignNews& news, Instant event_start);
  void ShowMilestones(const Campaign& campaign, const LiveEventCampaignSaveData* save);
};

}  // namespace OrvikGames::Tamsic
