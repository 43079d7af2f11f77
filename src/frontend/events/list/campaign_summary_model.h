#pragma once

#include <optional>
#include <string>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"
#include "frontend/events/campaigns/campaign_energy.h"
#include "frontend/events/campaigns/campaign_standing.h"
#include "frontend/events/state/event_term.h"

namespace OrvikGames::Tamsic {

struct EventCampaign;
struct LiveEventCampaignSaveData;
struct LiveEventLeaderboard;
struct RewardModel;

// What decides how a campaign stands.
struct CampaignSituation {
  LiveEvent::State state = LiveEvent::State::ComingSoon;
  Instant now;
  Shared<const LiveEventCampaignSaveData> save;         // null before the player has joined
  Shared<const LiveEventCampaignSaveData> save_before;  // the same for the stage before this one
  Shared<const LiveEventLeaderboard> board;
  std::string player_id;
  bool use_starting_energy = true;
};

// A campaign in the list of events, or a stage of an exploration.
struct CampaignSummaryModel {
  CampaignSummaryModel() = default;
  CampaignSummaryModel(const EventCampaign& event, const CampaignSituation& situation);

  bool HasSomethingToClaim() const { return has_rewards_to_claim || has_milestone_rewards_to_claim; }
  // It was over before the player has joined, so nothing is left of it.
  bool IsMissed() const { return state == LiveEvent::State::Ended && !campaign_joined; }
  bool CanBePressed() const { return !stage_completed && !stage_expired && !show_lock && !IsMissed(); }

  std::string title, subtitle;  // keys of our texts, or else texts
  std::string background_id;
  std::string event_banner_text;  // may be empty
  CampaignMatchmakingType matchmaking_type = CampaignMatchmakingType::asyncAI;
  EventTerm term;
  LiveEvent::State state = LiveEvent::State::ComingSoon;

  bool campaign_joined = false;
  CampaignStanding standing;
  bool is_new = false;     // to the player, until he has a place on the leaderboard
  bool is_ranked = false;  // on a leaderboard that is shown
  CampaignEnergy energy;

  // Only once it has ended.
  bool has_rewards_to_claim = false;  // for the place on the leaderboard
  bool has_milestone_rewards_to_claim = false, has_claimed_all_prizes = false;

  bool show_milestone_progress = false;
  float current_milestone_progress = 1;  // 1 once the next prize is reached, and 0 before
  int current_milestone_tier = 0;        // how many prizes were claimed
  std::optional<int> shown_milestone;    // the last to be claimed, or else the next
  Observable<Shared<RewardModel>> milestone_prize;

  bool show_lock = false;
  int lock_wins = 0, lock_wins_required = 0;  // in the stage before this one
  bool stage_completed = false, stage_expired = false;

  Delegate<> on_campaign_clicked;

 private:
  void TellPrizes(const EventCampaign& event, const CampaignSituation& situation);
  void TellStage(const EventCampaign& event, const CampaignSituation& situation);
};

// The stage that has to be completed before this campaign can be played, if there is one.
std::optional<EventCampaign> StageBefore(const EventCampaign& event);

}  // namespace OrvikGames::Tamsic
