/*
 * Locks the button each time the component is enabled and frees it after a delay in real time.
 */
#include "tutorial_display_view_model.h"

#include "engine/controls/button.h"
#include "engine/loop/main_loop.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void TutorialDisplayViewModel::Describe(Fields<TutorialDisplayViewModel>& fields) {
  fields("buttonActivationDelay", &TutorialDisplayViewModel::button_activation_delay_);
}

void TutorialDisplayViewModel::Declare(ComponentRules& rules) {
  // OnEnable uses the button without a check and relies on this rule.
  rules.Needs<Button>();
}

void TutorialDisplayViewModel::OnEnable() {
  Button& button = *Object().GetComponent<Button>();
  button.SetInteractable(false);
  // Tied to the enable period, so each enabling starts its own wait.
  EnablePeriod().Add(MainLoop::Current().After(FromSeconds(button_activation_delay_), ClockKind::Real,
                                               [&button] { button.SetInteractable(true); }));
}

}  // namespace OrvikGames::Tamsic
