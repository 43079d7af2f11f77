#pragma once

#include <chrono>
#include <cstdlib>
#include <string_view>

#include <benchmark/benchmark.h>

namespace OrvikGames::Tamsic {

// So many rounds, but one for a test, which gives benchmarks no time and only wants to see that they still work.
inline int Rounds(int count) {
  const char* const seconds = std::getenv("BENCHMARK_MIN_TIME");
  return seconds && seconds == std::string_view("0") ? 1 : count;
}

// How many times as long as its floor the work has taken, and how many times would be fine.
inline void Report(benchmark::State& state, double ratio, double aim = 2) {
  state.counters["ratio"] = ratio;
  state.counters["aim"] = aim;
}

// Takes turns between the work and its floor, so that a noisy machine slows both alike.
template <class Work, class Floor, class Tidy>
void Compare(benchmark::State& state, Work work, Floor floor, Tidy tidy, double aim = 2) {
  const auto seconds_for = [](auto& step) {
    const auto start = std::chrono::steady_clock::now();
    step();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  };
  double work_seconds = 0, floor_seconds = 0;
  for (auto _ : state) {
    floor_seconds += seconds_for(floor);
    work_seconds += seconds_for(work);
    tidy();
  }
  Report(state, work_seconds / floor_seconds, aim);
  state.counters["ms"] = work_seconds / static_cast<double>(state.iterations()) * 1e3;
}

}  // namespace OrvikGames::Tamsic
