#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/input/pointer.h"
#include "engine/input/text_receiver.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class Clock;
class Component;
class MainLoop;

// What the player does. The window reports it, or a test in its place; it takes effect when the next frame's events do.
class Input final {
 public:
  // Says what lies under a point of the screen, if anything.
  using HitTester = std::function<SceneObject*(Vec2 position)>;

  explicit Input(MainLoop& loop);

  // Moves that follow each other within a frame count as one.
  void MovePointer(Vec2 position);
  void PressPointer(Vec2 position);
  void ReleasePointer(Vec2 position);
  // The pointer is lost, as when the window loses the focus: a press ends without click or drop.
  void CancelPointer();
  void TurnWheel(Vec2 notches);
  void PressKey(const KeyPress& press);
  void Type(std::string text);
  // What the input method of the system would type so far; it changes until then, and may come to nothing.
  void Compose(std::string text);
  // Fingers that are put down, or lifted if negative. The first of them also moves and presses the pointer.
  void AddTouches(int count);

  // The press under way only moves things from now on: it clicks nothing, and who was held is let go.
  void KeepFromClicking();
  // The press under way is over for everybody, without a click or a drop, though the finger may rest where it is.
  void EndPress() { EndPress(nullptr); }

  // In this frame. A key that is held does not go down again, and one that serves for writing is not told here.
  bool WentDown(Key key) const;
  // The same, and nobody else hears of it.
  bool Take(Key key) { return std::erase(keys_, key) > 0; }
  bool PointerWentDown() const { return pointer_went_down_; }
  bool IsPointerDown() const { return press_.has_value(); }
  Vec2 WheelTurns() const { return wheel_turns_; }
  // None before the pointer has been seen, and after it was lost.
  std::optional<Vec2> PointerPosition() const { return position_; }
  // Fingers on the screen; a mouse is none. With multi-touch off, there is never more than one.
  int TouchCount() const { return has_multi_touch_ ? touch_count_ : std::min(touch_count_, 1); }
  void SetMultiTouch(bool enabled) { has_multi_touch_ = enabled; }

  // The one with the highest priority is asked first; a new one takes the place of that of the same priority.
  Subscription AddHitTester(int priority, HitTester tester);
  SceneObject* HitAt(Vec2 position) const;

  // A press selects the nearest object that handles Select, or none.
  SceneObject* Selected() const { return selected_.Get(); }
  void Select(SceneObject* object);
  // Where on the screen the player is writing; none if he is not.
  std::optional<Rect> WritingArea() const;

 private:
  struct Press {
    Vec2 position;
    Ref<SceneObject> hit, held, clicked, dragged;
    std::vector<Ref<Component>> awaiting_up;
    bool is_dragging = false;
  };

  void RunEvents();
  PointerEvent Describe(PointerEvent::Kind kind) const;
  void Send(const Ref<SceneObject>& target, PointerEvent::Kind kind) const;
  ITextReceiver* TextReceiver() const;
  void MoveTo(Vec2 position);
  void Hover(SceneObject* hit);
  void BeginPress();
  void SendUp();
  // `hit` is what lies beneath the pointer.
  void EndPress(SceneObject* hit);

  const Clock& clock_;
  std::vector<std::function<void()>> reported_;
  std::size_t count_after_move_ = 0;  // of those reported
  std::map<int, Shared<const HitTester>, std::greater<>> hit_testers_;
  std::vector<Key> keys_;
  bool pointer_went_down_ = false;
  Vec2 wheel_turns_;
  int touch_count_ = 0;
  bool has_multi_touch_ = true;
  std::optional<Vec2> position_;
  Vec2 movement_;
  std::optional<Press> press_;
  Vec2 series_position_;
  Duration series_began_{}, last_press_at_ = Duration::min();
  Ref<SceneObject> hovered_, selected_;
  Subscription frames_;
};

}  // namespace OrvikGames::Tamsic
