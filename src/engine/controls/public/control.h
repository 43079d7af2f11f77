#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/geometry/colour.h"
#include "engine/input/pointer.h"
#include "engine/records/enum_names.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Animator;
class Graphic;
class Sprite;

enum class ControlState { Normal, Highlighted, Pressed, Selected, Disabled };

// Something for each state of a control.
template <class T>
struct PerState {
  T normal{}, highlighted = normal, pressed = normal, selected = normal, disabled = normal;

  const T& In(ControlState state) const {
    const T* const all[] = {&normal, &highlighted, &pressed, &selected, &disabled};
    return *all[static_cast<int>(state)];
  }
  static void Describe(Fields<PerState>& fields) {
    fields("normal", &PerState::normal)("highlighted", &PerState::highlighted)("pressed", &PerState::pressed);
    fields("selected", &PerState::selected)("disabled", &PerState::disabled);
  }
};

// Three ways to show a state. Each can be used by itself, by a control that shows it in several.

// Tints a graphic, on top of its own colour.
struct StateColours : PerState<Colour> {
  float multiplier = 1;
  float fade_time = 0.1f;

  StateColours() : PerState{.pressed = {0.78f, 0.78f, 0.78f}, .disabled = {0.78f, 0.78f, 0.78f, 0.5f}} {}
  static void Describe(Fields<StateColours>& fields);
  void Show(ControlState state, bool is_instant, Graphic* graphic) const;
};

// Shown in place of an image's own.
struct StateSprites : PerState<Shared<const Sprite>> {
  static void Describe(Fields<StateSprites>& fields);
  void Show(ControlState state, Graphic* graphic) const;
};

// Of an animator, if that can play anything.
struct StateTriggers : PerState<std::string> {
  StateTriggers() : PerState{"Normal", "Highlighted", "Pressed", "Selected", "Disabled"} {}
  static void Describe(Fields<StateTriggers>& fields);
  void Show(ControlState state, Animator* animator) const;
};

// The root of buttons, sliders and all else that the player uses with a finger. It knows in which state it is, and can
// show that on a graphic. While it cannot be used, it still keeps the press from what lies beneath.
class Control : public Component, public IPointerHandler {
 public:
  enum class Transition { None, Tint, SpriteSwap, Animation };

  static void Describe(Fields<Control>& fields);
  static void Declare(ComponentRules& rules);

  bool IsInteractable() const { return is_interactable_; }
  void SetInteractable(bool interactable) { Change(is_interactable_, interactable); }
  // Whether it is interactable, and so is every group above it.
  bool IsUsable() const;
  // Whether the finger is on it, and a release now would count.
  bool IsPressed() const { return is_held_ && is_hovered_ && IsUsable(); }
  ControlState State() const;

  bool IsSelected() const;
  void Select();
  void Deselect();

  // What its transition acts on: that of its own object, unless told.
  Graphic* TargetGraphic() const;
  void SetTargetGraphic(Ref<Graphic> graphic);

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 protected:
  // Shows a new state by its transition: in the frame in which it changes, and without a fade when the control appears.
  // Never comes while that is hidden.
  virtual void OnStateChanged(ControlState state, bool is_instant);

  Transition transition_ = Transition::None;
  StateColours colours_;
  StateSprites sprites_;
  StateTriggers triggers_;

  // The press is no longer its own, as when a drag turns out to be meant for the list around it.
  void LetGo() { Change(is_held_, false); }

  // Who overrides one of these calls it too.
  void OnEnable() override { shown_state_.reset(); }
  void OnStart() override { OnLateUpdate(); }
  void OnLateUpdate() override;
  void OnDisable() override { is_held_ = is_hovered_ = false; }

 private:
  bool is_interactable_ = true;
  bool is_held_ = false, is_hovered_ = false, is_selected_ = false;
  Ref<Graphic> target_graphic_;
  std::optional<ControlState> shown_state_;
  std::uint64_t seen_revision_ = 0;
};

void Describe(EnumNames<Control::Transition>& names);

}  // namespace OrvikGames::Tamsic
