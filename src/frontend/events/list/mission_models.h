#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "frontend/events/state/event_term.h"

namespace OrvikGames::Tamsic {

struct LiveEventMissionSaveData;
struct RewardModel;

// How a mission stands, and how far the player has come.
struct MissionProgress {
  MissionProgress() = default;
  // Without save data he has not begun.
  MissionProgress(const LiveEvent& event, const LiveEventMissionSaveData* save, LiveEvent::State state);

  // Of the way from his tier to the next one, from 0 to 1. As soon as there is anything, it is more than `offset`.
  float Share(float offset) const;

  std::string title;  // a key of our texts, or else a text
  EventTerm term;
  LiveEvent::State state = LiveEvent::State::ComingSoon;
  int current_score = 0;
  int current_tier = -1;  // the highest that he has reached, counted from 0
  int current_tier_score = 0, next_tier_score = 0;
  int num_tiers = 0;
};

// A mission in the list of events.
struct MissionSummaryModel : MissionProgress {
  std::string subtitle;  // like the title
  bool has_rewards_to_claim = false;
  // What can be claimed, or else comes next; nothing in a mission without tiers.
  Observable<Shared<RewardModel>> reward_model;
  bool use_card_reward_model = false;  // rather than a mere icon
  Delegate<> on_mission_clicked;
};

// A tier of a mission.
struct MissionRewardModel {
  int tier = 0, num_tiers = 0;
  int score_required = 0;
  bool claimed = false;
  Observable<Shared<RewardModel>> reward_model;
  bool alt_background_colour = false;
};

// What the dialog "MissionScreen" tells of a mission.
struct MissionScreenModel : MissionProgress {
  std::string description, campaign_name, goal;  // like the title
  std::vector<std::string> boost_keywords;
  float boost_value = 0;  // 0.2 is a fifth more
  std::vector<Shared<MissionRewardModel>> mission_rewards;
};

}  // namespace OrvikGames::Tamsic
