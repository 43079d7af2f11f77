#include "settings_view_model.h"

#include <functional>

#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/button_toggle.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

struct HelpConfiguration {
  using ComparedByValue = void;

  bool help_button_enabled = false;

  static void Describe(Fields<HelpConfiguration>& fields) {
    fields("helpButtonEnabled", &HelpConfiguration::help_button_enabled);
  }
};

}  // namespace

void SettingsViewModel::Describe(Fields<SettingsViewModel>& fields) {
  using View = SettingsViewModel;
  fields("musicToggle", &View::music_toggle_)("sfxToggle", &View::sfx_toggle_);
  fields("networkStatusToggle", &View::network_status_toggle_);
  fields("redeemButton", &View::redeem_button_)("helpButton", &View::help_button_);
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
  help_button_->Clicked().Subscribe([this] { OfferHelp(); }).AddTo(Lifetime());
}

void SettingsViewModel::FollowSwitches() {
  const auto set_network_status = [this](bool is_shown) {
    if (game_config_->Current().network_status_enabled == is_shown) return;
    game_config_->Change().network_status_enabled = is_shown;
    game_config_->Save();
  };
  music_toggle_->IsActive().Subscribe(repository_->MusicEnabled().AsObserver()).AddTo(Lifetime());
  sfx_toggle_->IsActive().Subscribe(repository_->SfxEnabled().AsObserver()).AddTo(Lifetime());
  network_status_toggle_->IsActive().Subscribe(set_network_status).AddTo(Lifetime());
}

void SettingsViewModel::ShowOptions() {
  CombineLatest(config_service_->GetConfig<FeatureUnlockConfiguration>("/codeEntry"),
                repository_->PlayerProfile() | Map(&PlayerProfile::rank),
                std::mem_fn(&FeatureUnlockConfiguration::IsOpenAt))
      .Subscribe([this](bool may) { redeem_button_->Object().SetActive(may); })
      .AddTo(Lifetime());
  config_service_->GetConfig<HelpConfiguration>("/frontend")
      .Subscribe([this](const HelpConfiguration& help) { help_button_->Object().SetActive(help.help_button_enabled); })
      .AddTo(Lifetime());
}

// The support needs to know who is asking.
void SettingsViewModel::OfferHelp() {
  const InitFlags present = PresentValue(repository_->InitState()).value_or(InitFlags::None);
  if (!HasAll(present, InitFlags::ServerProfile)) {
    errors_->ReportException(ErrorDisplay{.code = "init_not_complete"});
    return;
  }
  logger_->Info("help button - CLICK");
  dialog_service_->ShowDialog({.content_scene_name = ContentSceneNames::support_center});
}

}  // namespace OrvikGames::Tamsic
