#pragma once

#include <string_view>

#include "engine/geometry/vectors.h"
#include "engine/scene/ref.h"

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

  Kind kind = Kind::Down;
  Vec2 position, movement, press_position;
  Vec2 wheel;  // in notches; up is positive
  // What the press has hit.
  Ref<SceneObject> pressed;
  bool is_dragging = false;
};

// For components. An event goes to the nearest object at or above the hit that handles its kind, and there to every
// enabled component that does. All four kinds of a drag go to the object that handles Drag.
class IPointerHandler {
 public:
  virtual ~IPointerHandler() = default;
  virtual bool Handles(PointerEvent::Kind kind) const = 0;
  virtual void OnPointer(const PointerEvent& event) = 0;
};

// For components of the selected object.
class ITextReceiver {
 public:
  virtual ~ITextReceiver() = default;
  virtual void OnTyped(std::string_view text) = 0;
};

// The nearest object, from this one upwards, that handles the kind; null if there is none.
SceneObject* FindHandler(SceneObject* from, PointerEvent::Kind kind);
// Gives the event to that object. A handler passes one on by naming its parent.
void SendUpwards(SceneObject* from, const PointerEvent& event);

}  // namespace OrvikGames::Tamsic
