#include "stand_in_scenes.h"

#include "engine/reactive/timing.h"
#include "engine/scene/links.h"
#include "engine/ui/localise.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "platform/i_routine_runner.h"
#include "startup/settings/i_game_config.h"
#include "startup/state/battle_start_options.h"
#include "startup/state/i_game_state_service.h"
#include "startup/types/scene_names.h"

namespace OrvikGames::Tamsic {

void BareStartUp::Initialise(IGameConfig& game_config, IAudioSettingsService& audio_settings,
                             IGameStateService& game_state) {
  game_config_ = &game_config;
  audio_settings_ = &audio_settings;
  game_state_ = &game_state;
}

void BareStartUp::Activation() {
  (game_config_->Load() | UseErrorService(Object())).Subscribe([] {}, nullptr, [this] { Finish(); }).AddTo(Lifetime());
}

void BareStartUp::Finish() {
  audio_settings_->MusicEnabled().OnNext(game_config_->Current().music_enabled);
  audio_settings_->SfxEnabled().OnNext(game_config_->Current().sfx_enabled);
  game_state_->StartFrontend();
}

void BareMenu::Describe(Fields<BareMenu>& fields) {
  fields("musicText", &BareMenu::music_text_)("sfxText", &BareMenu::sfx_text_);
  fields("searchSeconds", &BareMenu::search_seconds_);
}

void BareMenu::Declare(ComponentRules& rules) {
  rules.Operation("ToggleMusic", &BareMenu::ToggleMusic).Operation("ToggleSfx", &BareMenu::ToggleSfx);
  rules.Operation("Deploy", &BareMenu::Deploy);
}

void BareMenu::Initialise(IGameConfig& game_config, IAudioSettingsService& audio_settings,
                          IGameStateService& game_state, ISceneLoader& scene_loader, IRoutineRunner& routine_runner) {
  game_config_ = &game_config;
  audio_settings_ = &audio_settings;
  game_state_ = &game_state;
  scene_loader_ = &scene_loader;
  routine_runner_ = &routine_runner;
}

void BareMenu::ShowSwitches() {
  music_text_->SetKey(game_config_->Current().music_enabled ? "MENU_MUSIC_ON" : "MENU_MUSIC_OFF");
  sfx_text_->SetKey(game_config_->Current().sfx_enabled ? "MENU_SFX_ON" : "MENU_SFX_OFF");
}

void BareMenu::ToggleMusic() {
  audio_settings_->MusicEnabled().OnNext(!game_config_->Current().music_enabled);
  ShowSwitches();
}

void BareMenu::ToggleSfx() {
  audio_settings_->SfxEnabled().OnNext(!game_config_->Current().sfx_enabled);
  ShowSwitches();
}

void BareMenu::Deploy() {
  const auto cancel = [this] {
    search_.Clear();
    routine_runner_->StartRoutine(scene_loader_->CancelLoadingScene(MainSceneNames::battle));
  };
  const auto start_battle = [this] {
    scene_loader_->ShowLoadingScreen(MainSceneNames::battle);  // too late to cancel
    game_state_->StartBattle(
        std::make_shared<BattleStartOptions>("deck_war", FindMatchResponse(), GameMode::War, false, false));
  };
  routine_runner_->StartRoutine(scene_loader_->StartLoadingScene(MainSceneNames::battle, true, cancel));
  search_.Set(Timer(FromSeconds(search_seconds_)).Subscribe(start_battle));
}

void BareBattle::Declare(ComponentRules& rules) {
  rules.Operation("Leave", &BareBattle::Leave);
}

void BareBattle::Initialise(IGameStateService& game_state, ISceneLoader& scene_loader, IAudioService& audio) {
  game_state_ = &game_state;
  scene_loader_ = &scene_loader;
  audio_ = &audio;
}

void BareBattle::Activation() {
  audio_->TriggerEvent("battle_start");
  scene_loader_->HideLoadingScreen(MainSceneNames::battle);
}

void BareBattle::Leave() {
  game_state_->StartFrontend();
}

}  // namespace OrvikGames::Tamsic
