#pragma once

#include "engine/scene/component_type.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Button;
class Routine;

// For any content with a text to be read and one button that leads on. That rests for a moment, so that nobody taps the
// text away unread.
class InformationalPopupViewModel final : public Component {
 public:
  static constexpr Duration button_activation_delay = 1500ms;
  static constexpr float button_alpha_active = 1, button_alpha_inactive = 0.5f;

  static void Describe(Fields<InformationalPopupViewModel>& fields);

  // Whether the player has pressed the button since the popup was shown.
  bool Dismissed() const { return is_dismissed_; }
  void SetDismissed(bool dismissed) { is_dismissed_ = dismissed; }

 private:
  void OnEnable() override;
  Routine ActivateButton();
  void Dismiss();

  Ref<Button> onwards_button_;
  bool is_dismissed_ = false;
};

}  // namespace OrvikGames::Tamsic
