/*
 * Connects the switches for music, sound effects and network status with the game's state, and
 * shows the button for codes only to players who may use it. OnEnable() sets the toggles from the
 * saved settings; from OnStart() on, their changes flow the other way. Music and sound go to the
 * repository, while the network status is written to the settings right here.
 */
#include "settings_view_model.h"

#include <functional>

#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/button_toggle.h"

namespace OrvikGames::Tamsic {
void SettingsViewModel::Describe(Fields<SettingsViewModel>& fields) {
  using View = SettingsViewModel;
  fields("musicToggle", &View::music_toggle_)("sfxToggle", &View::sfx_toggle_);
  fields("networkStatusToggle", &View::network_status_toggle_);
  fields("redeemButton", &View::redeem_button_);
}

void SettingsViewModel::OnEnable() {
  const PersistentGameConfig& settings = game_config_->Current();
  music_toggle_->SetActive(settings.music_enabled);
  sfx_toggle_->SetActive(settings.sfx_enabled);
  network_status_toggle_->SetActive(settings.network_status_enabled);
}

void SettingsViewModel::OnStart() {
  FollowSwitches();
  ShowOptions();
}

void SettingsViewModel::FollowSwitches() {
  const auto set_network_status = [this](bool is_shown) {
    // The toggle also reports values that OnEnable() has just read from the settings; without this
    // test those would be saved again.
    if (game_config_->Current().network_status_enabled == is_shown) return;
    game_config_->Change().network_status_enabled = is_shown;
    game_config_->Save();
  };
  music_toggle_->IsActive().Subscribe(repository_->MusicEnabled().AsObserver()).AddTo(Lifetime());
  sfx_toggle_->IsActive().Subscribe(repository_->SfxEnabled().AsObserver()).AddTo(Lifetime());
  network_status_toggle_->IsActive().Subscribe(set_network_status).AddTo(Lifetime());
}

void SettingsViewModel::ShowOptions() {
  // The unlock rule and the player's rank are combined, so a change of either decides anew, for
  // instance when a higher rank opens the feature while the page is there. Until both have
  // arrived, the button stays as the scene has it.
  CombineLatest(config_service_->GetConfig<FeatureUnlockConfiguration>("/codeEntry"),
                repository_->PlayerProfile() | Map(&PlayerProfile::rank),
                std::mem_fn(&FeatureUnlockConfiguration::IsOpenAt))
      .Subscribe([this](bool may) { redeem_button_->Object().SetActive(may); })
      .AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
