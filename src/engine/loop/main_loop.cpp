/*
 * Runs the work of each frame: the phases in order, with posted actions and due timers ahead of
 * the callbacks of the Queue phase. Timers wait in three lists, for real, game and wall time, each
 * sorted by due time. Callbacks run without the queue or timer locks, so they may post actions and
 * set or end timers themselves. What they throw is logged, and the frame goes on.
 */
#include "engine/loop/main_loop.h"

#include <atomic>
#include <stdexcept>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {
namespace {

std::atomic<MainLoop*> current_loop = nullptr;

}  // namespace

MainLoop::MainLoop(Shared<const ITimeSource> time) : clock_(std::move(time)) {
  MainLoop* none = nullptr;
  // Throwing here skips the destructor, so the loop already registered stays current.
  if (!current_loop.compare_exchange_strong(none, this)) throw std::logic_error("There is a main loop already.");
}

MainLoop::~MainLoop() {
  // While this loop is still whole, since what the callbacks hold may turn to it as it is freed.
  std::exchange(queue_, {}).clear();
  for (Timers* const timers : {&real_timers_, &game_timers_, &wall_timers_}) timers->Clear();
  for (auto& phase : phases_) phase = {};
  // Comes last, so that Current() still works for whatever is freed above.
  current_loop = nullptr;
}

MainLoop& MainLoop::Current() {
  MainLoop* const loop = current_loop;
  if (!loop) throw std::logic_error("There is no main loop.");
  return *loop;
}

void MainLoop::RunFrame() {
  clock_.BeginFrame();
  for (std::size_t phase = 0; phase < phases_.size(); ++phase) {
    if (static_cast<FramePhase>(phase) == FramePhase::Queue) {
      RunQueue();
      real_timers_.Run(clock_.Time(ClockKind::Real).count());
      game_timers_.Run(clock_.Time(ClockKind::Game).count());
      wall_timers_.Run(clock_.Now().Ticks());
    }
    phases_[phase].Each([](const auto& callback) { Log::Guard(callback); });
  }
}

void MainLoop::Post(std::function<void()> action) {
  const std::lock_guard lock(queue_mutex_);
  queue_.push_back(std::move(action));
}

void MainLoop::RunQueue() {
  std::vector<std::function<void()>> actions;
  {
    const std::lock_guard lock(queue_mutex_);
    // What an action posts lands in the emptied queue and waits for the next frame.
    actions.swap(queue_);
  }
  // Each action is freed before the next one runs: what it holds must not outlive its turn.
  for (auto& action : actions) Log::Guard(std::exchange(action, nullptr));
}

Subscription MainLoop::On(FramePhase phase, std::function<void()> callback) {
  return phases_[static_cast<std::size_t>(phase)].Add(std::move(callback));
}

Subscription MainLoop::After(Duration span, ClockKind kind, std::function<void()> action) {
  const bool is_real = kind == ClockKind::Real;
  // Real time is read at this moment, game time as of the start of the frame.
  const Duration now = is_real ? clock_.RealTimeNow() : clock_.Time(kind);
  // Compares before adding, since a huge span would overflow the sum; such a timer is due at the
  // greatest duration instead.
  const Duration due = span < Duration::max() - now ? now + span : Duration::max();
  return (is_real ? real_timers_ : game_timers_).Add(due.count(), std::move(action));
}

Subscription MainLoop::At(Instant instant, std::function<void()> action) {
  if (instant == Instant::Greatest()) return {};
  return wall_timers_.Add(instant.Ticks(), std::move(action));
}

std::size_t MainLoop::WaitingCount() const {
  std::size_t count = real_timers_.Count() + game_timers_.Count() + wall_timers_.Count();
  for (const auto& phase : phases_) phase.Each([&](const auto&) { ++count; });
  return count;
}

std::size_t MainLoop::Timers::Count() const {
  const std::lock_guard lock(state_->mutex);
  return state_->waiting.size();
}

Subscription MainLoop::Timers::Add(std::int64_t due, std::function<void()> action) {
  const std::lock_guard lock(state_->mutex);
  // The id keeps keys unique and lets timers with the same due time run in the order in which they
  // were set.
  const auto key = std::pair(due, state_->next_id++);
  state_->waiting.emplace(key, std::move(action));
  return Subscription([key, weak_state = std::weak_ptr(state_)] {
    const auto state = weak_state.lock();
    if (!state) return;
    std::function<void()>
        ended;  // freed after the lock, as everywhere here: what an action holds may set or end timers
    const std::lock_guard lock(state->mutex);
    // A timer that has run or is running is no longer in the map, so ending it then does nothing.
    if (const auto timer = state->waiting.find(key); timer != state->waiting.end()) {
      ended = std::move(timer->second);
      state->waiting.erase(timer);
    }
  });
}

void MainLoop::Timers::Clear() {
  // Declared before the lock, so the actions are freed after it is released.
  decltype(State::waiting) ended;
  const std::lock_guard lock(state_->mutex);
  ended.swap(state_->waiting);
}

void MainLoop::Timers::Run(std::int64_t now) {
  std::unique_lock lock(state_->mutex);
  // Timers set from here on wait for the next run. Otherwise, one that sets itself again with no
  // delay would keep this loop going for ever.
  const std::uint64_t first_new_id = state_->next_id;
  auto next = state_->waiting.begin();
  while (next != state_->waiting.end() && next->first.first <= now) {
    if (next->first.second >= first_new_id) {  // set by a timer of this very step
      ++next;
      continue;
    }
    const auto key = next->first;
    auto action = std::move(next->second);
    state_->waiting.erase(next);
    lock.unlock();
    Log::Guard(std::exchange(action, nullptr));
    lock.lock();
    // The map may have changed while unlocked, so the place is looked up again by key: after (100,
    // 7) comes (100, 8), if it is still there.
    next = state_->waiting.upper_bound(key);
  }
}

}  // namespace OrvikGames::Tamsic
