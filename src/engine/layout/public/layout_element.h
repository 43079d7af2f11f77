#pragma once

#include "engine/geometry/vectors.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

enum class Axis { Horizontal, Vertical };

// The coordinate of an axis: size.*Along(axis).
constexpr float Vec2::*Along(Axis axis) {
  return axis == Axis::Horizontal ? &Vec2::x : &Vec2::y;
}

// What an object asks for along an axis. -1 is no say. Of the room that is left once all have what they prefer, each
// takes a part in proportion to its flexible size.
struct LayoutSizes {
  float minimum = -1, preferred = -1, flexible = -1;

  bool operator==(const LayoutSizes&) const = default;
};

// For components that say how large their object should be. Where one on an object has no say, that with the next lower
// priority is asked; of equals, the largest counts. Whenever an answer changes, it calls MarkLayout().
class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  // Comes before the answer for this axis, and after the children of the object were asked. The width is settled
  // before the height is asked for.
  virtual void MeasureLayout(Axis) {}
  virtual LayoutSizes SizesAlong(Axis axis) const = 0;
  virtual int LayoutPriority() const { return 0; }
};

// For components that place or size objects: their own, or with an ILayoutGroup also its children.
class ILayoutController {
 public:
  virtual ~ILayoutController() = default;
  // The horizontal places of all are set before the vertical ones, and those of an object before those below it.
  virtual void SetLayout(Axis axis) = 0;
};
class ILayoutGroup : public ILayoutController {};

// What the components of an object ask for together; at least 0.
LayoutSizes SizesOf(const SceneObject& object, Axis axis);

// Says what its object asks for, in place of other components, or keeps it out of the layout of its parent.
class LayoutElement final : public Component, public ILayoutElement {
 public:
  static void Describe(Fields<LayoutElement>& fields);
  static void Declare(ComponentRules& rules);

  bool IsIgnored() const { return is_ignored_; }
  void SetIgnored(bool ignored) { ChangeLayout(is_ignored_, ignored); }
  void SetMinimum(Vec2 size) { ChangeLayout(minimum_, size); }
  void SetPreferred(Vec2 size) { ChangeLayout(preferred_, size); }
  void SetFlexible(Vec2 size) { ChangeLayout(flexible_, size); }

  LayoutSizes SizesAlong(Axis axis) const override;
  int LayoutPriority() const override { return priority_; }

 private:
  void OnAnimated() override { MarkLayout(); }

  Vec2 minimum_ = {-1, -1}, preferred_ = {-1, -1}, flexible_ = {-1, -1};
  // It prefers the size that this asks for, but no more than its own: so a scroll view is as high as what it shows.
  Ref<SceneObject> content_;
  int priority_ = 1;
  bool is_ignored_ = false;
};

}  // namespace OrvikGames::Tamsic
