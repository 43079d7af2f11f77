/*
 * Declares a panel that keeps its settings between drawings and hands the searches made from them
 * to CheatBattles.
 */
#pragma once

#include <filesystem>
#include <string>

#include "api/records/matchmaking.h"
#include "engine/container/need.h"

namespace OrvikGames::Tamsic {

class CheatBattles;
class DevGui;
class IMatchMakingApi;
struct Folders;

// Battles that nobody could have by playing. What was entered lasts until the game ends or restarts.
class GameStateCheats final : public HasNeeds {
 public:
  void RenderGUI(DevGui& gui);

 private:
  void RenderInvalidMatch(DevGui& gui);
  void RenderTests(DevGui& gui);
  void RenderMatchConfigs(DevGui& gui);
  void RenderFriendlyMatches(DevGui& gui);
  void EnterTrainingMatch();

  Need<const Folders> folders_{this};
  Need<IMatchMakingApi> match_making_{this};
  Need<CheatBattles> battles_{this};

  // The second flag is only what "Set All" copies to the traits; it is not sent itself.
  bool override_ab_tests_ = false, set_trait_on_turn_start_ = false;
  // These values are where the toggles begin, and they have no effect until the override is
  // switched on.
  TrainingMatchABTests training_match_tests_ = {.ai_always_deploy_first = true,
                                                .trait_order_from_slots = true,
                                                .trait_slots_player_always_first = true,
                                                .placed_traits_fire_immediately = true,
                                                .trait_trigger_on_turn_start = {true, true, {}}};
  // Empty while the folder has no configurations; the training request then goes without one.
  std::filesystem::path current_match_config_;
  std::string war_id_ = "FriendlyBattleID";
};

}  // namespace OrvikGames::Tamsic
