#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/lifetime/listeners.h"
#include "engine/loop/clock.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// What happens in a frame, in this order.
enum class FramePhase {
  Events,       // window and pointer events; pause, resume, focus
  Queue,        // posted actions, then due timers
  Update,       // starts of components, then their updates
  Routines,     // one step each; streams that tick every frame
  Animation,    // clips and particles
  LateUpdate,   // may overwrite what animation has set; tooltips and followers move here
  PoolReturns,  // before layout, so that it never counts rows that are on their way out
  Layout,
  Draw,
  EndOfFrame,  // routines that wait for the laid-out, drawn frame
  Release,     // what was destroyed in this frame is freed; a requested restart happens
};

// The main thread: its frames, its queue, its timers and its clock. All game logic runs inside RunFrame(). An exception
// out of anything that the loop calls is logged and ends only that.
class MainLoop {
 public:
  // The calling thread becomes the main thread. There is one loop at a time.
  explicit MainLoop(Shared<const ITimeSource> time = std::make_shared<SystemTime>());
  // Drops what is still queued, without running it.
  ~MainLoop();
  MainLoop(const MainLoop&) = delete;
  MainLoop& operator=(const MainLoop&) = delete;

  static MainLoop& Current();
  bool IsMainThread() const { return std::this_thread::get_id() == thread_; }

  void RunFrame();

  // From any thread: runs the action in the next queue step, in the order of the calls. What an action posts runs in
  // the next frame.
  void Post(std::function<void()> action);

  // Calls back in this phase of every frame; asked for in that very phase, from the next frame on.
  Subscription On(FramePhase phase, std::function<void()> callback);

  // Runs the action once, in the first timer step after the span has passed, never inside the call. Timers on real time
  // may be set from any thread, those on game time only from the main thread.
  Subscription After(Duration span, ClockKind kind, std::function<void()> action);
  // Runs the action as soon as the wall clock shows the instant, also right after the device has slept.
  Subscription At(Instant instant, std::function<void()> action);

  // How many timers and callbacks of phases wait: for whoever looks for what was left behind.
  std::size_t WaitingCount() const;

  class Clock& Clock() {
    return clock_;
  }

 private:
  // Timers of one clock by the time at which they are due, then by the order in which they were set.
  class Timers {
   public:
    Subscription Add(std::int64_t due, std::function<void()> action);
    void Run(std::int64_t now);
    void Clear();
    std::size_t Count() const;

   private:
    struct State {
      std::mutex mutex;
      std::map<std::pair<std::int64_t, std::uint64_t>, std::function<void()>> waiting;
      std::uint64_t next_id = 0;
    };
    Shared<State> state_ = std::make_shared<State>();
  };

  void RunQueue();

  const std::thread::id thread_ = std::this_thread::get_id();
  class Clock clock_;
  std::array<Listeners<>, static_cast<std::size_t>(FramePhase::Release) + 1> phases_;
  Timers real_timers_, game_timers_, wall_timers_;
  std::mutex queue_mutex_;
  std::vector<std::function<void()>> queue_;
};

}  // namespace OrvikGames::Tamsic
