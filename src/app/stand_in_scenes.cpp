#include "stand_in_scenes.h"

#include "api/i_api_provider.h"
#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/scenes/i_scene_loader.h"
#include "platform/i_routine_runner.h"
#include "startup/settings/i_game_config.h"
#include "startup/state/battle_start_options.h"
#include "startup/state/i_game_state_service.h"
#include "startup/types/constants.h"
#include "startup/types/scene_names.h"

#include "local_cluster.h"

namespace OrvikGames::Tamsic {

void BareStartUp::Initialise(IGameConfig& game_config, IAudioSettingsService& audio_settings,
                             IGameStateService& game_state, IConfigService& config, IApiProvider& api,
                             LocalCluster& local) {
  config_ = &config;
  api_ = &api;
  local_ = &local;
  game_config_ = &game_config;
  audio_settings_ = &audio_settings;
  game_state_ = &game_state;
}

void BareStartUp::Activation() {
  const auto login = game_config_->Load() |
                     FlatMap([this](Unit) { return ClustersConfig::FromConfigService(*config_) | First(); }) |
                     FlatMap([this](const ClustersConfig& clusters) { return LogIn(clusters); });
  (login | UseErrorService(Object())).Subscribe([] {}, nullptr, [this] { Finish(); }).AddTo(Lifetime());
}

Observable<PlayerLoginResponse> BareStartUp::LogIn(const ClustersConfig& clusters) {
  clusters.Choose(game_config_->Current().target_cluster, *api_);
  const std::vector<ProfileConfig>& profiles = game_config_->Current().profiles;
  if (!profiles.empty()) return api_->Login(profiles.front().authentication_token, std::nullopt);

  const LocalServer& server = local_->GetServer();
  const bool is_local = api_->APIRoot() == server.Address();
  return api_->Login(is_local ? server.GetBackend().TokenOf(LocalPlayers::past_tutorial) : "", std::nullopt) |
         Do([this](const PlayerLoginResponse& login) {
           game_config_->Change().profiles = {{login.player_id, login.authentication_token}};
         });
}

void BareStartUp::Finish() {
  audio_settings_->MusicEnabled().OnNext(game_config_->Current().music_enabled);
  audio_settings_->SfxEnabled().OnNext(game_config_->Current().sfx_enabled);
  game_state_->StartFrontend();
}

void BarePlayerLine::OnStart() {
  const auto show = [this](const Shared<const PlayerProfileResponse>& profile) {
    values_ = {{"name", profile->display_name.value_or("?")},
               {"rank", ToText(profile->rank + 1)},
               {"coins", ToText(profile->wallet.ValueOr(CurrencyIds::coins, 0))},
               {"gems", ToText(profile->wallet.ValueOr(CurrencyIds::gems, 0))}};
    Object().GetComponent<Localise>()->SetKey("MENU_PLAYER");
  };
  (api_->Player().Profile({}) | UseErrorService(Object())).Subscribe(show).AddTo(Lifetime());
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
        std::make_shared<BattleStartOptions>(DeckType::war, FindMatchResponse(), GameMode::War, false, false));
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
