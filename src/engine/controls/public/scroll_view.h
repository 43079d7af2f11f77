#pragma once

#include <cstdint>
#include <optional>

#include "engine/controls/scrolling.h"
#include "engine/input/pointer.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/records/enum_names.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Clock;
class Input;
class Layouts;
class Scrollbar;

// Moves its content under the finger, the wheel or its scrollbars, and lets it glide on. A drag along an axis that it
// cannot scroll goes to what lies around it, so that a list can stand in a strip of pages.
class ScrollView : public Component, public IPointerHandler {
 public:
  enum class Movement {
    Unrestricted,
    Elastic,  // can be pulled beyond its edges, and springs back
    Clamped,
  };
  enum class ScrollbarVisibility {
    Permanent,
    AutoHide,                   // only while there is something to scroll
    AutoHideAndExpandViewport,  // and then the viewport makes room for it
  };

  static void Describe(Fields<ScrollView>& fields);
  static void Declare(ComponentRules& rules);

  const Ref<SceneObject>& Content() const { return content_; }
  void SetContent(Ref<SceneObject> content) { Change(content_, content); }
  // What shows the content: its own object, unless told.
  SceneObject& Viewport() const { return viewport_ ? *viewport_ : Object(); }

  bool ScrollsAlong(Axis axis) const { return axis == Axis::Horizontal ? is_horizontal_ : is_vertical_; }
  void SetScrollsAlong(Axis axis, bool scrolls) {
    Change(axis == Axis::Horizontal ? is_horizontal_ : is_vertical_, scrolls);
  }
  void SetMovement(Movement movement) { Change(movement_, movement); }
  // The share of its speed that gliding content keeps after a second.
  float DecelerationRate() const { return deceleration_rate_; }

  // Of the content, from where its anchors put it.
  Vec2 ContentPosition() const;
  // Only along the axes that it scrolls. A finger that holds the content keeps hold of it.
  void SetContentPosition(Vec2 position);
  // From 0 to 1; the left and the bottom are 0.
  float NormalisedPosition(Axis axis) const { return Bounds().NormalisedPosition(axis); }
  void SetNormalisedPosition(Axis axis, float position);
  // Whether the content is larger than the viewport.
  bool NeedsScrolling(Axis axis) const { return content_ && Bounds().NeedsScrolling(axis); }

  // In units of the content per second.
  Vec2 Velocity() const { return velocity_; }
  void SetVelocity(Vec2 velocity) { Change(velocity_, velocity); }
  void StopMovement() { velocity_ = {}; }
  bool IsDragging() const { return is_dragging_; }

  // The normalised position, once in each frame in which the content or the viewport has moved, whoever did it. Comes
  // in the late update, before the layout: lists take and return their rows in it.
  Observable<Vec2> Changed();

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 protected:
  // Whether nothing more lies in this direction: -1 is to the left and down.
  virtual bool IsAtEnd(Axis axis, int direction) const;
  virtual void OnBeginDrag(const PointerEvent& event);
  virtual void OnDrag(const PointerEvent& event);
  virtual void OnEndDrag(const PointerEvent& event);
  virtual void TurnWheel(Vec2 notches);
  // One frame of what the content does by itself while no finger holds it.
  virtual void Glide();

  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  struct Bar {
    Ref<Scrollbar> scrollbar;
    ScrollbarVisibility visibility = ScrollbarVisibility::Permanent;
    // Between it and the viewport.
    float spacing = 0;

    static void Describe(Fields<Bar>& fields);
  };
  // All that its event tells of.
  struct Sight {
    ScrollBounds bounds;
    Vec2 position;

    bool operator==(const Sight&) const = default;
  };

  ScrollBounds Bounds() const { return ScrollBounds::Of(Viewport(), *content_); }
  // Whether a drag that begins so, or a turn of the wheel, is for what lies around.
  bool LeavesToOthers(PointerEvent::Kind kind, Vec2 movement) const;
  void Catch();
  float WayBack(const ScrollBounds& bounds, Axis axis, float moved) const;
  void FollowDrag();
  void GlideAlong(Axis axis, const ScrollBounds& bounds, float& moved, float seconds);
  void ShowBar(Axis axis, const ScrollBounds& bounds);
  void Verify(IMistakes& mistakes) const override;

  Need<const Clock> clock_{this};
  Need<Input> input_{this};
  Need<Layouts> layouts_{this};
  Ref<SceneObject> content_, viewport_;
  bool is_horizontal_ = true, is_vertical_ = true;
  Movement movement_ = Movement::Elastic;
  float elasticity_ = 0.1f;
  bool has_inertia_ = true;
  float deceleration_rate_ = 0.135f;
  float wheel_factor_ = 100;
  // Also what would take it further beyond an end, where it already is.
  bool forwards_unused_events_ = false;
  Bar horizontal_bar_, vertical_bar_;
  Delegate<Vec2> changed_;

  Vec2 velocity_;
  std::optional<Sight> seen_;  // in the last late update
  bool is_dragging_ = false, leaves_drag_ = false;
  // The way of the finger; where the content would be without edges, and where it was left.
  Vec2 travelled_, wanted_position_, left_position_;
  // By the finger, since the last late update.
  Vec2 dragged_;
};

void Describe(EnumNames<ScrollView::Movement>& names);
void Describe(EnumNames<ScrollView::ScrollbarVisibility>& names);

}  // namespace OrvikGames::Tamsic
