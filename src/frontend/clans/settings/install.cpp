/*
 * Registers the services and views for founding, changing and dedicating clans, so that the
 * installation can provide them.
 */
#include "frontend/clans/settings/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/settings/clan_dedications.h"
#include "frontend/clans/settings/clan_forms.h"

#include "clan_settings_views.h"

namespace OrvikGames::Tamsic {

void InstallClanSettings(Installation& game) {
  game.Single<ClanDedications>();
  game.Single<ClanForms>();
  game.Components<ClanChoiceViewModel, ClanDedicationConfirmViewModel, ClanDedicationInfoDialogViewModel,
                  ClanPickerViewModel, ClanSettingsViewModel, CreateClanConfirmViewModel>();
  // The pool starts with 12 choices; ClanPickerViewModel's list takes its views from here.
  BindPool<ClanChoiceViewModel::Pool>(game, "clans/choice", {.initial_size = 12});
}

}  // namespace OrvikGames::Tamsic
