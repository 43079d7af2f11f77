/*
 * Lets the back key click a button by entering this component in the back button service and
 * taking it out again. Enabling either registers at once or follows whether the button can be
 * used. The service then calls HandleBackButtonPressed, which turns the key into a click or gives
 * the configured answer.
 */
#include "back_button_handler.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/logging/i_game_logger.h"
#include "ui/controls/configurable_button.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<HandleBackButtonResult>& names) {
  using enum HandleBackButtonResult;
  names(Ignore, "Ignore")(ShowQuitOption, "ShowQuitOption")(Handled, "Handled");
}

void BackButtonHandler::Describe(Fields<BackButtonHandler>& fields) {
  fields("backButton", &BackButtonHandler::back_button_);
  fields("registerOnInteractionChange", &BackButtonHandler::register_on_interaction_change_);
  fields("coversAll", &BackButtonHandler::covers_all_);
  fields("defaultIgnorehandleResult", &BackButtonHandler::default_ignorehandle_result_);
}

void BackButtonHandler::OnEnable() {
  // Set up before anything is registered, so that the service, which keeps a bare pointer, drops
  // this handler when the period ends, also if FollowInteraction returns early.
  EnablePeriod().Add(Subscription([this] { UpdateRegistration(false); }));
  register_on_interaction_change_ ? FollowInteraction() : UpdateRegistration(true);
}

void BackButtonHandler::FollowInteraction() {
  const Button* const button = BackButton();
  if (!button) return logger_->Error("registerOnInteractionChange set but no Button found!");
  // Sets the present state first; without a ConfigurableButton no later change is heard and it
  // stays like this.
  UpdateRegistration(button->IsUsable());
  const auto* const configurable = button->Object().GetComponent<ConfigurableButton>();
  if (!configurable) return logger_->Error("registerOnInteractionChange set but no ConfigurableButton found!");
  configurable->ButtonInteractable()
      .Subscribe([this](bool is_usable) { UpdateRegistration(is_usable); })
      .AddTo(EnablePeriod());
}

// May be called twice with the same value: the service refuses a second entry and ignores a
// missing one.
void BackButtonHandler::UpdateRegistration(bool add) {
  add ? back_button_service_->AddBackButtonHandler(*this) : back_button_service_->RemoveBackButtonHandler(*this);
}

Button* BackButtonHandler::BackButton() const {
  return back_button_ ? back_button_.Get() : Object().GetComponent<Button>();
}

HandleBackButtonResult BackButtonHandler::HandleBackButtonPressed() {
  Button* const button = BackButton();
  // Tested at the press itself, as the button may have changed since it was registered.
  if (!button || !button->IsActiveAndEnabled() || !button->IsUsable()) return default_ignorehandle_result_;
  button->Click();
  return HandleBackButtonResult::Handled;
}

}  // namespace OrvikGames::Tamsic
