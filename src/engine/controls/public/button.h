#pragma once

#include <cstdint>

#include "engine/controls/control.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

class Clock;

// Makes the graphics of its object, and those below it, something to click.
class Button : public Control {
 public:
  static void Describe(Fields<Button>& fields);
  static void Declare(ComponentRules& rules);

  // Comes after what the file has wired. Who hears it may destroy the button.
  Observable<Unit> Clicked();
  // By code. It asks nothing, not even whether the button can be used.
  void Click();
  // Whether it is serious, and nobody can have read yet what it does.
  bool IsUnread() const;

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 private:
  void OnEnable() override;
  bool IsMeantBy(const PointerEvent& click) const;

  Need<const Clock> clock_{this};

  // For what pays, or gives something away.
  bool is_serious_ = false;
  Duration appeared_at_{};
  WiredCalls wired_;
  Delegate<> listeners_;
};

// How buttons and other controls of the house show their state. The face gives way under the finger; while the control
// cannot be used, a veil lies on it, and its texts are in a colour that can be read there.
class ButtonLook final : public Component {
 public:
  static void Describe(Fields<ButtonLook>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void OnStart() override { OnLateUpdate(); }
  void OnLateUpdate() override;

  Ref<SceneObject> face_, veil_;
  Colour veiled_text_colour_;
  float pressed_scale_ = 0.96f;
  std::uint64_t shown_revision_ = 0;
};

}  // namespace OrvikGames::Tamsic
