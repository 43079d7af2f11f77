/*
 * Holds the onwards button back for a moment each time the popup is enabled, then closes the
 * dialog when it is pressed.
 */
#include "ui/popups/informational_popup_view_model.h"

#include "engine/controls/button.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void InformationalPopupViewModel::Describe(Fields<InformationalPopupViewModel>& fields) {
  fields("onwardsButton", &InformationalPopupViewModel::onwards_button_);
}

void InformationalPopupViewModel::OnEnable() {
  // The same content can be enabled again, so the mark of an earlier press is cleared first.
  is_dismissed_ = false;
  onwards_button_->Clicked().Subscribe([this] { Dismiss(); }).AddTo(EnablePeriod());
  Routines().Start(ActivateButton());
}

Routine InformationalPopupViewModel::ActivateButton() {
  const Ref group(onwards_button_->Object().GetComponent<CanvasGroup>());
  group->SetInteractable(false);
  group->SetAlpha(button_alpha_inactive);
  // Real time, so the 1.5 seconds do not depend on the game's clock.
  co_await WaitFor(button_activation_delay, ClockKind::Real);
  group->SetInteractable(true);
  group->SetAlpha(button_alpha_active);
}

void InformationalPopupViewModel::Dismiss() {
  // Set before closing, so that whoever reacts to the Abort can already tell a press from another
  // way out.
  is_dismissed_ = true;
  DialogContentRoot::Close(Object(), DialogResult::Abort);
}

}  // namespace OrvikGames::Tamsic
