#pragma once

#include <string>

#include "engine/geometry/colour.h"
#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class IGameLogger;
class LocalisedText;
class Sprite;

// Makes a button of two states: each click switches it on or off.
class ButtonToggle final : public Component {
 public:
  static void Describe(Fields<ButtonToggle>& fields);

  Button* GetButton() const;
  // Now, and at each change.
  Observable<bool> IsActive() const { return is_active_; }
  void SetActive(bool active) { is_active_.Set(active); }

 private:
  void OnInitialise() override { is_active_.Set(starts_active_); }
  void OnStart() override;
  void WarnOfGaps() const;
  void Show(bool is_active);

  Need<IGameLogger> logger_{this};
  Ref<Button> button_;
  bool starts_active_ = false;
  std::string on_text_ = "SETTINGS_ON", off_text_ = "SETTINGS_OFF";
  Shared<const Sprite> on_image_, off_image_;
  Colour on_colour_, off_colour_;
  Ref<LocalisedText> target_text_;

  Property<bool> is_active_;
};

}  // namespace OrvikGames::Tamsic
