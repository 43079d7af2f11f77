/*
 * Connects buttons with the dialog service: HideDialog closes one or several dialogs with a set
 * result, ShowDialog opens the dialog of a named content scene. Both subscribe to the click in
 * OnStart, for the lifetime of the component. The back key clicks the same button that HideDialog
 * listens to, so both ways end in Hide.
 */
#include "dialog_buttons.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/records/record.h"
#include "engine/scene/scene_object.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<HideDialogType>& names) {
  using enum HideDialogType;
  names(HideAllFloatingDialogs, "HideAllFloatingDialogs")(HideAllDialogs, "HideAllDialogs");
  names(HideSingleDialog, "HideSingleDialog");
}

void Describe(EnumNames<DialogResult>& names) {
  names(DialogResult::Abort, "Abort")(DialogResult::Ok, "Ok");
}

void HideDialog::Describe(Fields<HideDialog>& fields) {
  fields.Inherit<BackButtonHandler>()("type", &HideDialog::type_)("result", &HideDialog::result_);
  fields("ignoreBackButton", &HideDialog::ignore_back_button_);
}

void HideDialog::OnStart() {
  if (Button* const button = BackButton()) button->Clicked().Subscribe([this] { Hide(); }).AddTo(Lifetime());
}

void HideDialog::OnEnable() {
  // Without the call to the base the handler is not registered, so the back key passes it by;
  // clicks still work, as OnStart subscribes to them separately.
  if (!ignore_back_button_) BackButtonHandler::OnEnable();
}

void HideDialog::Hide() {
  switch (type_) {
    case HideDialogType::HideAllFloatingDialogs:
      return dialog_service_->HideAllFloatingDialogs(result_);
    case HideDialogType::HideAllDialogs:
      return dialog_service_->HideAllDialogs(result_);
    case HideDialogType::HideSingleDialog:
      // Finds the dialog by the content that this object lies in; outside of one nothing happens.
      return DialogContentRoot::Close(Object(), result_);
  }
}

void ShowDialog::Describe(Fields<ShowDialog>& fields) {
  fields("dialogContentSceneName", &ShowDialog::dialog_content_scene_name_)("aboveOthers", &ShowDialog::above_others_);
}

void ShowDialog::OnStart() {
  const Ref<Button> button = Object().GetComponent<Button>();
  const auto open = [this] {
    dialog_service_->ShowDialog(
        {.content_scene_name = dialog_content_scene_name_, .blur_background = true, .fade_background = true});
  };
  button->Clicked().Subscribe(open).AddTo(Lifetime());
  // One that opens above others has no need to follow the stack and stays as it is while dialogs
  // are open.
  if (above_others_) return;
  const Ref<ConfigurableButton> configurable = Object().GetComponent<ConfigurableButton>();
  const auto follow = [button, configurable](bool is_dialog_visible) {
    configurable ? configurable->SetInteractable(!is_dialog_visible) : button->SetInteractable(!is_dialog_visible);
  };
  dialog_service_->DialogVisible().Subscribe(follow).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
