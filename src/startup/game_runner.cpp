/*
 * Moves the game between its high-level states with a state machine, where entering a state loads
 * its main scene. Requests arrive as streams from the game state service and are turned into state
 * changes; the enter routines then load scenes through that same service. Each change also leaves
 * a line in the error service's context log. The machine is set up on initialisation, and the
 * first state is entered from a routine begun in OnStart.
 */
#include "game_runner.h"

#include "engine/routines/routines.h"
#include "engine/scene/scene_object.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {

// The machine and its states must exist before the subscriptions at the end, whose handlers use it
// at once.
void GameRunner::OnInitialise() {
  errors_->AddContextLog("GameRunner::initialise");

  using enum HighLevelGameState;
  // The step is captured as a view and read at the exit of the state, so pass only literals.
  const auto note = [this](std::string_view step) { return [this, step] { errors_->AddContextLog(step); }; };
  fsm_.emplace(Routines());
  fsm_->Define(Init, {.enter = [this] { return EnterInit(); }, .exit = note("GameRunner::Init-exit")});
  fsm_->Define(Frontend, {.enter = [this] { return EnterFrontend(); }, .exit = note("GameRunner::Frontend_Exit")});
  fsm_->Define(Battle, {.enter = [this] { return EnterBattle(); }, .exit = [this] { ExitBattle(); }});
  fsm_->Define(BattleReconnect,
               {.enter = [this] { return EnterBattleReconnect(); }, .exit = note("GameRunner::BattleReconnect_Exit")});

  const auto start_battle = [this](const Shared<BattleStartOptions>& options) {
    // Stored before the change of state, because EnterBattle reads the options from the member.
    battle_start_options_ = options;
    fsm_->ChangeTo(Battle);
  };
  game_state_->StartFrontendRequests().Subscribe([this] { fsm_->ChangeTo(Frontend); }).AddTo(Lifetime());
  game_state_->StartBattleRequests().Subscribe(start_battle).AddTo(Lifetime());
  game_state_->StartBattleReconnectRequests().Subscribe([this] { fsm_->ChangeTo(BattleReconnect); }).AddTo(Lifetime());
}

void GameRunner::OnStart() {
  errors_->AddContextLog("GameRunner::Start", IErrorService::Pairs{{"attachedTo", Object().Name()}});
  Routines().Start(EnterInitialState());
}

Routine GameRunner::EnterInitialState() {
  co_await scene_loader_->PrepareLoadingScene();
  fsm_->ChangeTo(HighLevelGameState::Init);
  // Sent once the change to Init has been asked for, without waiting for its scene. Who subscribes
  // after completion gets no value, only the end.
  init_ready_.OnNext({});
  init_ready_.OnCompleted();
}

Routine GameRunner::EnterInit() {
  // Lets go of the options of an earlier battle when the game returns to its start.
  battle_start_options_ = nullptr;
  errors_->AddContextLog("GameRunner::Init-enter");
  co_await game_state_->LoadScene(MainSceneNames::init, false);
}

Routine GameRunner::EnterFrontend() {
  errors_->AddContextLog("GameRunner::Game-enter");
  co_await game_state_->LoadScene(MainSceneNames::frontend, true);
  audio_->TriggerEvent("frontend_start");
  // Comes after the scene has loaded, so the time includes that loading. This runs at each entry,
  // also on the way back from a battle.
  metrics_->StopTimer(Metric::LogIn);
}

// Whoever asks for a battle shows the loading screen, and the battle hides it when its opening is ready.
Routine GameRunner::EnterBattle() {
  errors_->AddContextLog("GameRunner::Battle_Enter");
  if (!battle_start_options_) {
    logger_->Error("GameRunner::Battle_Enter - Unable to start the battle, battleStartOptions is not set");
  }
  co_await game_state_->LoadScene(MainSceneNames::battle, false);
  // Must follow the awaited load, since the battle starts in that scene.
  game_state_->StartBattleScene(battle_start_options_);
}

// Runs whichever state follows, so a battle is finished in the same way for the frontend, a
// reconnect or a restart.
void GameRunner::ExitBattle() {
  errors_->AddContextLog("GameRunner::Battle_Exit");
  audio_->TriggerEvent("battle_end");
  game_state_->FinishBattleScene();
}

Routine GameRunner::EnterBattleReconnect() {
  errors_->AddContextLog("GameRunner::BattleReconnect_Enter");
  co_await game_state_->LoadScene(MainSceneNames::battle_reconnect, true);
}

}  // namespace OrvikGames::Tamsic
