#pragma once

#include <optional>

#include "engine/geometry/vectors.h"
#include "engine/scene/ref.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// A finger, or the mouse with its primary button. Places are pixels from the lower-left corner of the screen.
struct PointerEvent {
  enum class Kind {
    Down,
    Up,     // exactly one for each down, to those who heard that, even if they are hidden by now
    Click,  // released over what was pressed, without a drag
    Enter,
    Exit,
    PotentialDrag,  // comes with the press
    BeginDrag,
    Drag,
    EndDrag,
    Drop,
    Wheel,
    Select,
    Deselect,
  };

  // Presses that follow each other no later than this are one series.
  static constexpr Duration longest_between_taps = 600ms;

  Kind kind = Kind::Down;
  Vec2 position, movement, press_position;
  // Of the first press of the series. The time is that of the clock's source, since the frame that opens a dialog may
  // be a long one.
  Vec2 series_position;
  Duration series_began{};
  Vec2 wheel;  // in notches; up is positive
  // What the press has hit.
  Ref<SceneObject> pressed;
  bool is_dragging = false;

  // The same in the space of an object below a canvas, where a unit is one of the design unless something is scaled. A
  // list moves its content by event.MovementIn(viewport) with each Drag, whatever screen or camera it is seen on.
  std::optional<Vec2> PositionIn(const SceneObject& space) const;
  Vec2 MovementIn(const SceneObject& space) const;
  // Since the press.
  Vec2 TravelIn(const SceneObject& space) const;
};

// For components that show what lies below them, as a canvas does.
class IPointerSurface {
 public:
  virtual ~IPointerSurface() = default;
  // The point in the plane of an object, in its own space, that is seen at a point of the screen.
  virtual std::optional<Vec2> ScreenToLocal(const SceneObject& object, Vec2 point) const = 0;
};

// For components. An event goes to the nearest object at or above the hit that handles its kind, and there to every
// enabled component that does. All four kinds of a drag go to the object that handles Drag.
class IPointerHandler {
 public:
  virtual ~IPointerHandler() = default;
  virtual bool Handles(PointerEvent::Kind kind) const = 0;
  virtual void OnPointer(const PointerEvent& event) = 0;
};

// The nearest object, from this one upwards, that handles the kind; null if there is none.
SceneObject* FindHandler(SceneObject* from, PointerEvent::Kind kind);
// Gives the event to that object. A handler passes one on by naming its parent.
void SendUpwards(SceneObject* from, const PointerEvent& event);

}  // namespace OrvikGames::Tamsic
