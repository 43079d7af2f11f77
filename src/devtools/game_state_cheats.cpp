/*
 * Draws the cheats for unusual battles and turns their buttons into matchmaking requests. The
 * choices live in members, which each drawing shows and writes back, and the requests are built
 * from them. All searches go to CheatBattles, which enters the battle found; its waiting notice is
 * drawn last, beneath the controls that began the search.
 */
#include "game_state_cheats.h"

#include <algorithm>
#include <vector>

#include "api/i_match_making_api.h"
#include "engine/devgui/dev_gui.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/types/constants.h"

#include "cheat_battles.h"

namespace OrvikGames::Tamsic {
namespace {

// Each label is tied to the flag it switches by a pointer to member, so a further test needs only
// a line here.
constexpr std::pair<const char*, bool TrainingMatchABTests::*> order_tests[] = {
    {"AI Always Deploy First", &TrainingMatchABTests::ai_always_deploy_first},
    {"Alternate Card Deployment", &TrainingMatchABTests::alternate_card_deployment},
    {"Trait Order From Slots", &TrainingMatchABTests::trait_order_from_slots},
    {"Player Traits Fire First", &TrainingMatchABTests::trait_slots_player_always_first}};

constexpr std::pair<const char*, bool TraitTriggerTests::*> trait_tests[] = {
    {"Furious Charge", &TraitTriggerTests::furious_charge}, {"Precision Shot", &TraitTriggerTests::precision_shot}};

// The label tells the state before this drawing's press: with true it reads "Furious Charge: turn
// start", and a press changes the words at the next drawing.
void RenderTrigger(DevGui& gui, std::string_view name, bool& on_turn_start) {
  const char* const moment = on_turn_start ? "turn start" : "on deploy";
  on_turn_start = gui.Toggle(Format("{0}: {1}", name, moment), on_turn_start);
}

}  // namespace

void GameStateCheats::RenderGUI(DevGui& gui) {
  RenderInvalidMatch(gui);
  RenderTests(gui);
  RenderMatchConfigs(gui);
  if (gui.Button("Enter Training Match")) EnterTrainingMatch();
  RenderFriendlyMatches(gui);
  battles_->RenderSearch(gui);
}

void GameStateCheats::RenderInvalidMatch(DevGui& gui) {
  if (!gui.Button("Enter Invalid Match")) return;
  // An empty token stays empty, because CheatBattles takes it as no match and would otherwise try
  // to enter one.
  const auto break_token = [](FindMatchResponse match) {
    if (!match.join_token.empty()) match.join_token += "ham";
    return match;
  };
  battles_->Start(match_making_->FindMatch({.deck_name = DeckType::war}) | Map(break_token), GameMode::War);
}

void GameStateCheats::RenderTests(DevGui& gui) {
  override_ab_tests_ = gui.Toggle("Override battle AB tests", override_ab_tests_);
  // Switching the override off hides the tests but keeps their values for when it is switched on
  // again.
  if (!override_ab_tests_) return;
  TrainingMatchABTests& tests = training_match_tests_;
  for (const auto& [label, test] : order_tests) tests.*test = gui.Toggle(label, tests.*test);
  gui.Label("Trait Trigger Points");
  RenderTrigger(gui, "Value", set_trait_on_turn_start_);
  gui.SameLine();
  // The button is drawn and asked once, before the loop, so that one press reaches every trait in
  // the table.
  const bool set_all = gui.Button("Set All");
  for (const auto& [name, test] : trait_tests) {
    bool& on_turn_start = tests.trait_trigger_on_turn_start.*test;
    // Set before the toggle is drawn, as the toggle returns the value that it is given unless it
    // is pressed.
    if (set_all) on_turn_start = set_trait_on_turn_start_;
    RenderTrigger(gui, name, on_turn_start);
  }
  gui.Label("Legacy Controls");
  tests.placed_traits_fire_immediately =
      gui.Toggle("Placed Traits Fire Immediately", tests.placed_traits_fire_immediately);
}

// The folder is listed anew at each drawing, so files can come and go while the game runs. The
// choice is dropped when there are none, and falls back to the first when its file has gone.
void GameStateCheats::RenderMatchConfigs(DevGui& gui) {
  const std::vector<std::filesystem::path> files = ListFiles(folders_->data / "TrainingMatchConfigs", "*.json");
  if (files.empty()) return current_match_config_.clear();
  if (std::ranges::count(files, current_match_config_) == 0) current_match_config_ = files.front();
  gui.Label("Match config: " + current_match_config_.stem().string());
  std::vector<std::string> names;
  for (const std::filesystem::path& file : files) names.push_back(file.stem().string());
  // The names stand in the order of the files, so the index of the choice fits both lists.
  if (const auto choice = gui.Picker("Change Match Config", "Pick Match Config", names)) {
    current_match_config_ = files[*choice];
  }
}

void GameStateCheats::EnterTrainingMatch() {
  FindTrainingMatchRequest request = {.deck_name = DeckType::war};
  // A file that cannot be read gives an empty configuration, and the search begins all the same.
  if (!current_match_config_.empty()) request.match_config = ReadFile(current_match_config_).value_or("");
  // The tests go along only while the override is on, whatever their toggles say.
  if (override_ab_tests_) request.override_tests = training_match_tests_;
  battles_->Start(match_making_->FindTrainingMatch(request), GameMode::Training);
}

void GameStateCheats::RenderFriendlyMatches(DevGui& gui) {
  war_id_ = gui.TextField("Friendly battle", war_id_);
  // Built after the text field, so a button pressed in this drawing uses the text as it is now.
  const FindMatchRequest request = {.deck_name = DeckType::war, .war_id = war_id_};
  if (gui.Button("Create Friendly PvP Match")) {
    battles_->Start(match_making_->CreateFriendlyMatch(request), GameMode::War);
  }
  if (gui.Button("Join Friendly PvP Match")) battles_->Start(match_making_->JoinFriendlyMatch(request), GameMode::War);
}

}  // namespace OrvikGames::Tamsic
