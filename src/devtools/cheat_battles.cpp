/*
 * Runs the search for a cheat's battle and enters what it finds. Start puts each search into the
 * one slot search_, and RenderSearch offers to clear that slot while searches_ is above zero. An
 * answer goes on to Enter only if it has both a server and a join token.
 */
#include "cheat_battles.h"

#include "api/records/matchmaking.h"
#include "engine/devgui/dev_gui.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"

#include "cheat_menu.h"

namespace OrvikGames::Tamsic {

void CheatBattles::Start(const Observable<FindMatchResponse>& search, GameMode game_mode) {
  // The count falls again however the search ends: by answer, by error or by being stopped. A
  // number also bears a new search that begins before the former has ended: 1, 2, 1.
  const auto count = [this] {
    ++searches_;
    return Subscription([this] { --searches_; });
  };
  const auto enter = [=, this](const FindMatchResponse& match) {
    if (!match.server.empty() && !match.join_token.empty()) Enter(match, game_mode);
  };
  search_.SubscribeTo(search | Using(count) | UseErrorService(*errors_), enter);
}

void CheatBattles::RenderSearch(DevGui& gui) {
  if (searches_ == 0) return;
  gui.Label("Waiting for a battle...");
  if (gui.Button("Stop Waiting")) search_.Clear();
}

// Out of a battle the way leads through the menu, since a battle's scene serves only one. Its opening is to be seen.
void CheatBattles::Enter(const FindMatchResponse& match, GameMode game_mode) {
  cheat_menu_->SetEnabled(false);
  // The subscription is disposed of at once, so only a value that is there already makes way, and
  // later battles do not trigger this.
  const auto make_way = [this](const Shared<BattleStartOptions>& present) {
    if (present) return game_state_->StartFrontend();
    routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::battle, true));
  };
  (game_state_->BattleSceneStartOptions() | First()).Subscribe(make_way).Dispose();
  game_state_->StartBattle(std::make_shared<BattleStartOptions>(DeckType::war, match, game_mode, false, false));
}

}  // namespace OrvikGames::Tamsic
