/*
 * Registers the components of the settings screens with the game, along with the service for the
 * player's name and the server's data that some of them share.
 */
#include "frontend/settings/install.h"

#include "engine/scene/installation.h"

#include "account_settings_view_model.h"
#include "code_entry_view_model.h"
#include "ftue_name_entry_view_model.h"
#include "game_options_ui_service.h"
#include "language_switcher_view_model.h"
#include "legal_settings_view_model.h"
#include "notification_settings_view_model.h"
#include "player_id_view_model.h"
#include "player_name_field.h"
#include "settings_view_model.h"
#include "versions_view_model.h"

namespace OrvikGames::Tamsic {

void InstallSettings(Installation& game) {
  game.Components<AccountSettingsViewModel, LegalSettingsViewModel, NotificationSettingsViewModel, SettingsViewModel>();
  game.Components<LanguageSwitcherViewModel, PlayerIdViewModel, VersionsViewModel>();
  game.Components<CodeEntryViewModel, FTUENameEntryViewModel, PlayerNameField>();
  // PlayerNameField and VersionsViewModel ask for the interface in their Need members, so the
  // service is registered under that.
  game.Single<GameOptionsUiService>().As<IGameOptionsUiService>();
}

}  // namespace OrvikGames::Tamsic
