#pragma once

#include "engine/scene/component_type.h"
#include "ui/dialogs/i_back_button_service.h"

namespace OrvikGames::Tamsic {

class Button;

// For as long as it is shown, the back key presses a button: the one beside it, unless it is told another.
class BackButtonHandler : public Component, public IBackButtonHandler {
 public:
  static void Describe(Fields<BackButtonHandler>& fields);

  HandleBackButtonResult HandleBackButtonPressed() override;

 protected:
  void OnEnable() override;
  Button* BackButton() const;

 private:
  Need<IBackButtonService> back_button_service_{this};

  Ref<Button> back_button_;
  // While the button cannot be pressed.
  HandleBackButtonResult default_ignorehandle_result_ = HandleBackButtonResult::Ignore;
};

}  // namespace OrvikGames::Tamsic
