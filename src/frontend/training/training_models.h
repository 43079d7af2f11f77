#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/training_cages.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct RewardModel;

// The texts of all of these are the backend's own, as they are to be read.

// The dialog "FactionSelectionScreen": one cage.
struct FactionSelectionModel {
  std::string asset_id, faction_description, faction_title;
  int battles_completed = 0, total_battles = 0;
  std::optional<Observable<Shared<RewardModel>>> reward;  // for the last battle
  Faction faction = Faction::Invalid;
  Delegate<> on_faction_popup;
  Delegate<bool> on_next_faction;  // false for the one before
  Delegate<> on_faction_selected;
};

// A battle among those of its cage.
struct BattlePipModel {
  bool battle_available = false, battle_complete = false, battle_selected = false, pending_prize = false;
  Delegate<> on_battle_pip_clicked;
};

// The dialog "BattleSelectionScreen": one battle of a cage.
struct BattleSelectionModel {
  std::string faction_title;
  Faction faction = Faction::Invalid;
  std::string battle_asset_id, battle_description;
  int battle_number = 0;  // counted from 1
  std::optional<Observable<Shared<RewardModel>>> reward;
  int xp_reward = 0;
  std::vector<Shared<BattlePipModel>> battle_pips;
  bool prize_claimable = false, prize_claimed = false, can_enter = false;
  std::optional<int> suggested_rank;
  Delegate<> on_faction_popup;
  Delegate<bool> on_next_battle;  // false for the one before
  Delegate<> on_battle_popup, on_war_clicked, on_reward_claimed;
};

// The dialog "AboutThisFaction".
struct AboutThisFactionModel {
  std::string faction_description;
  Faction faction = Faction::Invalid;
};

// A piece of advice: a text, a trait or a card.
struct BattleBriefingWidgetModel {
  using DescriptionType = TrainingCageBattleDescription::DescriptionType;

  DescriptionType type = DescriptionType::text;
  std::string value;  // the text, or an id
};

// The dialog "BattleBriefing".
struct BattleBriefingModel {
  std::vector<Shared<BattleBriefingWidgetModel>> battle_briefing_widgets;
};

}  // namespace OrvikGames::Tamsic
