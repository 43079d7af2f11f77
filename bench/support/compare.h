#pragma once

#include <cstdlib>
#include <ctime>
#include <string_view>

#include <benchmark/benchmark.h>

namespace OrvikGames::Tamsic {

// So many rounds, but one for a test, which gives benchmarks no time and only wants to see that they still work.
inline int Rounds(int count) {
  const char* const seconds = std::getenv("BENCHMARK_MIN_TIME");
  return seconds && seconds == std::string_view("0") ? 1 : count;
}

struct Terms {
  // How many times as long as its floor the work may take, for nobody to feel it.
  double aim = 2;
  // Of this thread alone, which no other program holds up. CLOCK_MONOTONIC is for work that others do meanwhile.
  clockid_t clock = CLOCK_THREAD_CPUTIME_ID;
};

inline double SecondsOn(clockid_t clock) {
  timespec time = {};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

inline void Report(benchmark::State& state, double ratio, const Terms& terms = {}) {
  state.counters["ratio"] = ratio;
  state.counters["aim"] = terms.aim;
}

// Takes turns between the work and its floor, so that a noisy machine slows both alike.
template <class Work, class Floor, class Tidy>
void Compare(benchmark::State& state, Work work, Floor floor, Tidy tidy, const Terms& terms = {}) {
  const auto seconds_for = [&](auto& step) {
    const double start = SecondsOn(terms.clock);
    step();
    return SecondsOn(terms.clock) - start;
  };
  double work_seconds = 0, floor_seconds = 0;
  for (auto _ : state) {
    floor_seconds += seconds_for(floor);
    work_seconds += seconds_for(work);
    tidy();
  }
  Report(state, work_seconds / floor_seconds, terms);
  state.counters["ms"] = work_seconds / static_cast<double>(state.iterations()) * 1e3;
}

}  // namespace OrvikGames::Tamsic
