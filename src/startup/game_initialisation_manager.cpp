#include "game_initialisation_manager.h"

#include "api/i_match_making_api.h"
#include "battle/reconnect/i_battle_reconnect_service.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scenes.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "game/state/battle_start_options.h"
#include "platform/i_metrics_service.h"
#include "startup/i_game_initialiser.h"

namespace OrvikGames::Tamsic {
namespace {

struct Configuration {
  HighLevelGameState initial_game_state = HighLevelGameState::Init;
  // In its place, for developers.
  std::string initial_scene;

  static void Describe(Fields<Configuration>& fields) {
    fields("initialGameState", &Configuration::initial_game_state);
    fields("initialScene", &Configuration::initial_scene);
  }
};

}  // namespace

void GameInitialisationManager::Activation() {
  // Most launches end there, and the answers take a while.
  scenes_->Prepare(MainSceneNames::frontend).AddTo(Lifetime());
  const auto read_config = [this](Unit) { return config_->GetConfig<Configuration>("/") | First(); };
  (initialiser_->InitialiseGame(false) | FlatMap(read_config) | UseErrorService(Object(), AfterError::Retry))
      .Subscribe([this](const Configuration& config) {
        const std::string& scene = config.initial_scene;
        // One that is open already, as this one is, leads nowhere.
        if (scene.empty() || scenes_->Find(scene)) return GoTo(config.initial_game_state);
        Routines().Start(GoToScene(scene, config.initial_game_state));
      })
      .AddTo(Lifetime());
}

Routine GameInitialisationManager::GoToScene(std::string name, HighLevelGameState otherwise) {
  metrics_->CancelTimer(Metric::LogIn);
  try {
    co_await game_state_->LoadScene(name);
  } catch (const std::exception&) {
    // The scene loader has logged why.
    GoTo(otherwise);
  }
}

void GameInitialisationManager::GoTo(HighLevelGameState state) {
  // Who has left his first battle goes on with it, though he is still to win one.
  const bool has_left_battle = state == HighLevelGameState::Battle && battle_reconnect_->HasBattleInProgress();
  switch (has_left_battle ? HighLevelGameState::BattleReconnect : state) {
    case HighLevelGameState::AccountDeletion:
      routine_runner_->StartRoutine(game_state_->LoadScene(MainSceneNames::account_deletion, true));
      break;
    case HighLevelGameState::BattleReconnect:
      battle_reconnect_->ReconnectToBattle();
      break;
    case HighLevelGameState::Battle:
      routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::battle, true));
      StartBattle();
      break;
    default:
      return game_state_->StartFrontend();
  }
  // It measures the way to the main menu alone.
  metrics_->CancelTimer(Metric::LogIn);
}

void GameInitialisationManager::StartBattle() {
  const auto start = [this](const FindMatchResponse& match) {
    game_state_->StartBattle(std::make_shared<BattleStartOptions>(DeckType::war, match, GameMode::War,
                                                                  /*is_pvp=*/false, /*hide_trophies=*/false));
  };
  (match_making_->FindMatch({.deck_name = DeckType::war}) | Do(&RequireMatch) |
   UseErrorService(Object(), AfterError::Retry))
      .Subscribe(start)
      .AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
