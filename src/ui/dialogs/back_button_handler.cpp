#include "back_button_handler.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<HandleBackButtonResult>& names) {
  using enum HandleBackButtonResult;
  names(Ignore, "Ignore")(ShowQuitOption, "ShowQuitOption")(Handled, "Handled");
}

void BackButtonHandler::Describe(Fields<BackButtonHandler>& fields) {
  fields("backButton", &BackButtonHandler::back_button_);
  fields("defaultIgnorehandleResult", &BackButtonHandler::default_ignorehandle_result_);
}

void BackButtonHandler::OnEnable() {
  back_button_service_->AddBackButtonHandler(*this);
  EnablePeriod().Add(Subscription([this] { back_button_service_->RemoveBackButtonHandler(*this); }));
}

Button* BackButtonHandler::BackButton() const {
  return back_button_ ? back_button_.Get() : Object().GetComponent<Button>();
}

HandleBackButtonResult BackButtonHandler::HandleBackButtonPressed() {
  Button* const button = BackButton();
  if (!button || !button->IsActiveAndEnabled() || !button->IsUsable()) return default_ignorehandle_result_;
  button->Click();
  return HandleBackButtonResult::Handled;
}

}  // namespace OrvikGames::Tamsic
