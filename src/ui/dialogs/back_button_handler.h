#pragma once

#include "engine/scene/component_type.h"
#include "ui/dialogs/i_back_button_service.h"

namespace OrvikGames::Tamsic {

class Button;
class IGameLogger;

// For as long as it is shown, the back key presses a button: the one beside it, unless it is told another. With
// registerOnInteractionChange, the key passes on to whatever is below while the player cannot use that button, which
// then needs a ConfigurableButton.
class BackButtonHandler : public Component, public IBackButtonHandler {
 public:
  static void Describe(Fields<BackButtonHandler>& fields);

  HandleBackButtonResult HandleBackButtonPressed() override;
  bool CoversAll() const override { return covers_all_; }

 protected:
  void OnEnable() override;
  Button* BackButton() const;

 private:
  void FollowInteraction();
  void UpdateRegistration(bool add);

  Need<IBackButtonService> back_button_service_{this};
  Need<IGameLogger> logger_{this};

  Ref<Button> back_button_;
  bool register_on_interaction_change_ = false, covers_all_ = false;
  // While the button cannot be pressed.
  HandleBackButtonResult default_ignorehandle_result_ = HandleBackButtonResult::Ignore;
};

}  // namespace OrvikGames::Tamsic
