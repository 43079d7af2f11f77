/*
 * Sends a request for the dialog that the button stands in, and closes that dialog once the
 * request yields. The dialogs that wait for an answer are kept in a set, from which Update works
 * out whether the button can be pressed.
 */
#include "ui/popups/request_button.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void RequestButton::Declare(ComponentRules& rules) {
  rules.Needs<Button>();
}

Observable<Unit> RequestButton::Clicked() const {
  return Ref(Object().GetComponent<Button>())->Clicked();
}

void RequestButton::SetInteractable(bool is_interactable) {
  is_interactable_ = is_interactable;
  Update();
}

void RequestButton::Send(const Observable<Unit>& request, DialogResult result) {
  const Shared<IDialog> dialog = DialogContentRoot::DialogFor(Object());
  // A second Send for a dialog that still waits is dropped. The entry goes in before the
  // subscription, because a request such as Return(Unit()) ends during Subscribe and wake must
  // find it.
  if (!waiting_.insert(dialog).second) return;
  Update();
  const auto close = [dialog, result] {
    if (dialog) dialog->Close(result);
  };
  const auto wake = [this, dialog] {
    waiting_.erase(dialog);
    Update();
  };
  (request | Finally(wake)).Subscribe(close).AddTo(Lifetime());
}

void RequestButton::Update() {
  // Only the dialog shown now counts.
  const bool is_waiting = waiting_.contains(DialogContentRoot::DialogFor(Object()));
  Ref(Object().GetComponent<Button>())->SetInteractable(is_interactable_ && !is_waiting);
}

}  // namespace OrvikGames::Tamsic
