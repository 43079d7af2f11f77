#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>

#include "engine/lifetime/subscription.h"
#include "engine/loop/clock.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

// Something that a routine can await. Whoever owns a thing that takes time derives its wait from this:
//
//   class SceneLoad final : public RoutineWait {
//     bool IsOver() noexcept override { return scene_->IsLoaded(); }
//   };
//
// A wait that hands something over hides await_resume() with one of its own. An object that is awaited by its name,
// such as a queue, must outlive the routines that await it.
class RoutineWait {
 public:
  RoutineWait() = default;
  RoutineWait(const RoutineWait&) = delete;
  RoutineWait& operator=(const RoutineWait&) = delete;
  virtual ~RoutineWait() = default;

  // Asked once a frame; the routine goes on in the frame in which the answer is yes.
  virtual bool IsOver() noexcept = 0;
  // Asked when the wait begins; on a yes the routine goes on at once. A wait that always gives up a frame says no.
  virtual bool IsOverAtOnce() noexcept { return IsOver(); }

  bool await_ready() const noexcept { return false; }
  bool await_suspend(RoutineFrame frame) noexcept;
  void await_resume() const noexcept {}
};

// Stands for a wait that has a name, which g++ 12 would at times copy.
template <class Wait>
class NamedWait {
 public:
  explicit NamedWait(Wait& wait) : wait_(wait) {}

  bool await_ready() const noexcept { return wait_.await_ready(); }
  bool await_suspend(RoutineFrame frame) const noexcept { return wait_.await_suspend(frame); }
  decltype(auto) await_resume() const { return wait_.await_resume(); }

 private:
  Wait& wait_;
};

template <class Wait>
requires std::is_lvalue_reference_v<Wait> && std::derived_from<std::remove_reference_t<Wait>, RoutineWait>
auto operator co_await(Wait&& wait) {
  return NamedWait(wait);
}

struct NextFrame : std::suspend_always {};

// The end of this frame, when it is laid out and drawn; asked for at the end of a frame, that of the next one.
struct EndOfFrame {
  bool await_ready() const noexcept { return false; }
  void await_suspend(RoutineFrame frame) const noexcept;
  void await_resume() const noexcept {}
};

// A span of time, but at least until the next frame.
class WaitFor final : public RoutineWait {
 public:
  WaitFor(Duration span, ClockKind clock) : span_(span), clock_(clock) {}

  bool IsOver() noexcept override { return over_; }
  bool IsOverAtOnce() noexcept override;

 private:
  const Duration span_;
  const ClockKind clock_;
  bool over_ = false;
  Subscription timer_;
};

// Until the condition holds. It is looked at once a frame, and what it throws arrives in the routine.
class Until final : public RoutineWait {
 public:
  template <std::invocable Condition>
  explicit Until(Condition condition) : condition_(std::move(condition)) {
    static_assert(std::is_trivially_destructible_v<Condition>,
                  "g++ 12 would destroy these captures twice: capture references, pointers or numbers.");
  }

  bool IsOver() noexcept override;
  void await_resume() const;

 private:
  std::function<bool()> condition_;
  std::exception_ptr error_;
};

}  // namespace OrvikGames::Tamsic
