#pragma once

#include <optional>

#include "engine/controls/control.h"

namespace OrvikGames::Tamsic {

// The root of sliders and scrollbars: parts of them slide along a track, under the finger or to where it has pressed. A
// drag across the track goes to the list around the control.
class SlidingControl : public Control {
 public:
  enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

  static void Describe(Fields<SlidingControl>& fields);
  static void Declare(ComponentRules& rules);

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 protected:
  // The finger has come down at this share of the track.
  virtual void Grab(const SceneObject& pressed, float share) = 0;
  // The finger that has grabbed it is there now.
  virtual void Slide(float share) = 0;
  // Places its parts. Comes when it is shown, and from those who change the values.
  virtual void PlaceParts() = 0;
  // These parts must lie directly in the track.
  void Stretch(const Ref<SceneObject>& part, float from, float to) const { Place(part, from, to, false); }
  void PlaceAt(const Ref<SceneObject>& part, float share) const { Place(part, share, share, true); }

  void OnEnable() override;
  void OnDisable() override;

 private:
  SceneObject& Track() const { return track_ ? *track_ : Object(); }
  // Of the track, for a point in it.
  float ShareAt(Vec2 point) const;
  void Begin(const PointerEvent& event);
  void Place(const Ref<SceneObject>& part, float from, float to, bool keeps_length) const;

  Direction direction_ = Direction::LeftToRight;
  Ref<SceneObject> track_;
  bool is_sliding_ = false, leaves_drag_ = false;
};

void Describe(EnumNames<SlidingControl::Direction>& names);

}  // namespace OrvikGames::Tamsic
