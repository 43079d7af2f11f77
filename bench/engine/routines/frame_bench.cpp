#include <coroutine>
#include <vector>

#include "engine/loop/main_loop.h"
#include "engine/routines/routine_runner.h"
#include "support/compare.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int routines = 1000;

// A coroutine with nothing around it.
struct Bare {
  struct promise_type {
    Bare get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const noexcept {}
    void unhandled_exception() const noexcept {}
  };
  std::coroutine_handle<promise_type> frame;
};

Bare CountBare(long& steps) {
  for (;;) {
    ++steps;
    co_await std::suspend_always();
  }
}

Routine Count(long* steps) {
  for (;;) {
    ++*steps;
    co_await NextFrame();
  }
}

Routine Sleep(long*) {
  co_await WaitFor(24h, ClockKind::Game);
}

Routine Watch(long* steps) {
  co_await Until([=] { return *steps < 0; });
}

// A frame with 1,000 routines of one kind, against resuming 1,000 bare coroutines that count.
void Frame(benchmark::State& state, Routine (*make)(long*)) {
  long steps = 0;
  std::vector<Bare> bare;
  for (int i = 0; i < routines; ++i) bare.push_back(CountBare(steps));
  MainLoop loop;
  RoutineRunner runner;
  for (int i = 0; i < routines; ++i) runner.Start(make(&steps));

  // Often, since one frame is too quick for the clock.
  constexpr int frames = 100;
  const auto run = [&] {
    for (int i = 0; i < frames; ++i) loop.RunFrame();
  };
  const auto resume = [&] {
    for (int i = 0; i < frames; ++i) {
      for (const Bare& coroutine : bare) coroutine.frame.resume();
    }
  };
  // A thousand routines take some microseconds of a frame, and the game has a few dozen.
  Compare(state, run, resume, [] {}, {.aim = 4});
  benchmark::DoNotOptimize(steps);
  for (const Bare& coroutine : bare) coroutine.frame.destroy();
}
BENCHMARK_CAPTURE(Frame, step, &Count);
BENCHMARK_CAPTURE(Frame, wait_for_seconds, &Sleep);
BENCHMARK_CAPTURE(Frame, wait_for_condition, &Watch);

}  // namespace
}  // namespace OrvikGames::Tamsic
