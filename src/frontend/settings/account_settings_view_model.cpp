/*
 * Runs the account options of the settings. One button deletes the saved account at once, while
 * another opens a dialog and schedules a deletion only after the player confirms. Which buttons
 * are offered depends on the platform login and a config switch, both followed for as long as the
 * view lives. The panel around the platform options is checked separately in each late update.
 */
#include "account_settings_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/switches.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/accounts/i_account_deletion_service.h"
#include "frontend/accounts/i_account_service.h"
#include "platform/i_platform_login_service.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/confirmation_models.h"

namespace OrvikGames::Tamsic {

void AccountSettingsViewModel::Describe(Fields<AccountSettingsViewModel>& fields) {
  using View = AccountSettingsViewModel;
  fields("accountRestorationButton", &View::account_restoration_button_);
  fields("platformDeleteAccountButton", &View::platform_delete_account_button_);
  fields("deleteAccountButton", &View::delete_account_button_);
  fields("platformPanel", &View::platform_panel_)("platformGameObjects", &View::platform_game_objects_);
}

void AccountSettingsViewModel::OnStart() {
  ShowOptions();
  const auto part = [this] {
    // A second press while the request still runs does nothing. The flag is cleared when the
    // request ends, through failure as well, so that the player can try again.
    if (std::exchange(is_parting_, true)) return;
    (accounts_->DeleteSavedAccount() | UseLoadingCounter(Object()) | UseErrorService(Object()) |
     Finally([this] { is_parting_ = false; }))
        .Subscribe()
        .AddTo(Lifetime());
  };
  platform_delete_account_button_->Clicked().Subscribe(part).AddTo(Lifetime());
  delete_account_button_->Clicked().Subscribe([this] { ConfirmDeletion(); }).AddTo(Lifetime());
}

// Several views show and hide them.
void AccountSettingsViewModel::OnLateUpdate() {
  // Asking again in each late update spares the views that switch these objects from having to
  // report it. With no object in the list the panel is hidden.
  platform_panel_->SetActive(
      std::ranges::any_of(platform_game_objects_, [](const Ref<SceneObject>& object) { return object->IsActive(); }));
}

void AccountSettingsViewModel::ShowOptions() {
  platform_login_->LoggedIn()
      .Subscribe([this](bool is) { platform_delete_account_button_->Object().SetActive(is); })
      .AddTo(Lifetime());
  IsSwitchedOn(*config_service_, "/accountLinking/userRequestedEnabled")
      .Subscribe([this](bool is_offered) {
        // Hidden only if the switch is off and the platform has identities. Without any identity
        // the button shows whatever the switch says.
        account_restoration_button_->Object().SetActive(is_offered || !platform_login_->HasIdentities());
      })
      .AddTo(Lifetime());
}

// Nothing is deleted by opening the dialog: the service is called from the confirm callback, and
// cancelling leaves the account as it is.
void AccountSettingsViewModel::ConfirmDeletion() {
  const auto model = std::make_shared<ConfirmCancelModel>(
      ConfirmCancelModel{.show_confirm_button = true,
                         .show_cancel_button = true,
                         .show_confirm_button_as_red = true,
                         .on_confirm_clicked = [this] { return deletion_->ScheduleDeletion(); }});
  // The model is shared with the dialog, as this method returns long before the player decides.
  dialog_service_->ShowDialog({.content_scene_name = ContentSceneNames::confirm_delete_account,
                               .focus = ShowsModel(model),
                               .blur_background = true,
                               .fade_background = true});
}

}  // namespace OrvikGames::Tamsic
