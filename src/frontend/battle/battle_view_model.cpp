/*
 * Runs the battle scene from joining to leaving. Start options that arrive lead to a join; once
 * the join completes, the state machine shows the board, and the end of the visualisation moves it
 * on to the state that reports the battle as completed. Beside this runs a second path for the
 * reconnect screen: Activation and BeginBattle both feed SetWaiting, and they share one timer
 * slot, so the latest call decides.
 */
#include "battle_view_model.h"

#include "battle/connection/i_battle_service.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "frontend/battle/visuals/i_camera_provider.h"
#include "frontend/battle/visuals/reconnection_view_model.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"

#include "battle_rounds_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// A connection that comes back sooner troubles nobody.
constexpr Duration patience = 2s;

}  // namespace

void BattleViewModel::Describe(Fields<BattleViewModel>& fields) {
  using Self = BattleViewModel;
  fields("battleRoundsViewModel", &Self::battle_rounds_view_model_)("mainCamera", &Self::main_camera_);
  fields("battleRootNode", &Self::battle_root_node_)("reconnectScreen", &Self::reconnect_screen_);
}

void BattleViewModel::Declare(ComponentRules& rules) {
  rules.Operation("Disconnect", &BattleViewModel::Disconnect);
}

// The states are defined before anything is subscribed, because the callbacks use fsm_, which is
// empty until DefineStates has run. The start options come last, so JoinCompleted already has its
// listener when a join begins.
void BattleViewModel::OnStart() {
  camera_provider_->Set(main_camera_);
  DefineStates();
  fsm_->ChangeTo(BattleViewState::Init);
  battles_->JoinCompleted().Subscribe([this] { BeginBattle(); }).AddTo(Lifetime());
  battle_rounds_view_model_->BattleVisualisationFinished()
      .Subscribe([this] { fsm_->ChangeTo(BattleViewState::BackToFrontend); })
      .AddTo(Lifetime());
  const auto join = [this](const Shared<BattleStartOptions>& options) {
    if (options) Join(*options);
  };
  battles_->BattleStartOptions().Subscribe(join).AddTo(Lifetime());
}

// Until then the scene lies ready behind the menu, and nobody waits for it.
void BattleViewModel::Activation() {
  // Also while a server that was joined has nothing to say.
  const auto is_waiting =
      CombineLatest(battles_->IsConnecting() | ObserveOnMainThread(), battle_rounds_view_model_->HasStarted(),
                    battle_rounds_view_model_->HasEnded(), [](bool is_connecting, bool has_started, bool has_ended) {
                      // A connection lost in mid-battle (true, true, false) counts as waiting, and
                      // so does a silent server after joining (false, false, false). Once the
                      // battle has ended the answer is false, whatever the connection does.
                      return !has_ended && (is_connecting || !has_started);
                    });
  (is_waiting | Distinct()).Subscribe([this](bool is_waiting) { SetWaiting(is_waiting); }).AddTo(Lifetime());
}

void BattleViewModel::OnDestroy() {
  battles_->Dispose();
}

void BattleViewModel::DefineStates() {
  fsm_.emplace(Routines());
  const auto show = [this](bool shown) { return [this, shown] { battle_root_node_->SetActive(shown); }; };
  fsm_->Define(BattleViewState::Init, {.enter = show(false)});
  // Leaving Battle hides the board, so BackToFrontend needs no hiding of its own.
  fsm_->Define(BattleViewState::Battle, {.enter = show(true), .exit = show(false)});
  fsm_->Define(BattleViewState::BackToFrontend, {.enter = [this] { battles_->BattleCompleted(); }});
}

// Success does nothing here, since BeginBattle is reached through JoinCompleted. A failure is
// reported first and then sends the player back to the frontend.
void BattleViewModel::Join(const BattleStartOptions& options) {
  const auto on_failure = [this](const std::exception_ptr& error) {
    errors_->ReportException(error);
    game_state_->StartFrontend();
  };
  battles_->JoinBattle(options.find_match_response, options.reconnecting)
      .Subscribe([] {}, on_failure)
      .AddTo(Lifetime());
}

void BattleViewModel::BeginBattle() {
  reconnect_screen_->SetActive(false, true);
  fsm_->ChangeTo(BattleViewState::Battle);
  // A server that says nothing more must not leave the player before an empty table.
  SetWaiting(!battle_rounds_view_model_->HasStarted().Value());
}

// Each call drops the timer of the one before. If waiting starts at 0 s and ends at 1.5 s, the
// screen does not come up; if it lasts, the screen appears at 2 s. Hiding takes effect at once.
void BattleViewModel::SetWaiting(bool is_waiting) {
  waiting_.Clear();
  const bool has_started = battle_rounds_view_model_->HasStarted().Value();
  if (!is_waiting) return reconnect_screen_->SetActive(false, has_started);
  // has_started is captured by value, so the screen learns how things stood when the waiting
  // began, not when the timer ran out.
  const auto tell = [this, has_started] {
    scene_loader_->HideLoadingScreen(MainSceneNames::battle);
    reconnect_screen_->SetActive(true, has_started);
  };
  waiting_.SubscribeTo(Timer(patience), tell);
}

void BattleViewModel::Disconnect() {
  battles_->Disconnect();
}

}  // namespace OrvikGames::Tamsic
