#pragma once

#include <cstdint>

#include "engine/geometry/colour.h"
#include "engine/input/pointer.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/component.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

// Makes the graphics of its object, and those below it, something to click. One that cannot be used still keeps the
// press from what lies beneath and from the objects above it.
class Button : public Component, public IPointerHandler {
 public:
  static void Describe(Fields<Button>& fields);
  static void Declare(ComponentRules& rules);

  bool IsInteractable() const { return is_interactable_; }
  void SetInteractable(bool interactable) { Change(is_interactable_, interactable); }
  // Whether it is interactable, and so is every group above it.
  bool IsUsable() const;
  // Whether a release now would click it.
  bool IsPressed() const { return is_held_ && is_hovered_ && IsUsable(); }
  bool IsSelected() const;

  // Comes after what the file has wired. Who hears it may destroy the button.
  Observable<Unit> Clicked();

  // By code. A click asks nothing, not even whether the button can be used.
  void Click();
  void Select();
  void Deselect();

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 protected:
  void OnDisable() override { is_held_ = is_hovered_ = false; }

 private:
  bool is_interactable_ = true;
  WiredCalls wired_;
  Delegate<> listeners_;
  bool is_held_ = false, is_hovered_ = false;
};

// Shows the state of the button beside it. Its face gives way under the finger; while the button cannot be used, a veil
// lies on it, and its texts are in a colour that can be read there.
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
