/*
 * Draws a panel that picks a battle template and starts a mock battle in training mode with it.
 * The first draw sends for the template ids; until they arrive, and if there are none, the panel
 * is just a label.
 */
#include "matchmaking_cheats.h"

#include <algorithm>

#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "engine/devgui/dev_gui.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/constants.h"

#include "cheat_battles.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration pause_after_failure = 10s;

}  // namespace

void MatchmakingCheats::RenderGUI(DevGui& gui) {
  // The exchange sets the flag before the request is sent, so later frames do not send another,
  // even while it is being retried.
  if (!std::exchange(templates_fetched_, true)) FetchTemplates();
  if (battle_template_ids_.empty()) return gui.Label("No battle configs found");
  gui.Label("Battle template: " + current_battle_template_);
  const auto choice = gui.Picker("Change Battle Template", "Pick Battle Template", battle_template_ids_);
  if (choice) current_battle_template_ = battle_template_ids_[*choice];
  if (gui.Button("Play Mock Battle")) {
    battles_->Start(match_making_->FindMockBattle({current_battle_template_, DeckType::war}), GameMode::Training);
  }
  battles_->RenderSearch(gui);
}

void MatchmakingCheats::FetchTemplates() {
  const auto keep = [this](MockBattleTemplatesResponse response) {
    std::ranges::sort(response.template_ids);
    battle_template_ids_ = std::move(response.template_ids);
    if (!battle_template_ids_.empty()) current_battle_template_ = battle_template_ids_.front();
  };
  // Each failure, whatever it was, leads to another request ten seconds later.
  const auto try_again = RetryAfter([](const std::exception_ptr&) { return Timer(pause_after_failure); });
  fetching_.SubscribeTo(api_->GetMockBattleTemplates() | try_again, keep);
}

}  // namespace OrvikGames::Tamsic
