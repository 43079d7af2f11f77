#pragma once

#include <chrono>

#include <benchmark/benchmark.h>

namespace OrvikGames::Tamsic {

// Takes turns between the work and its floor, so that a noisy machine slows both alike.
template <class Work, class Floor, class Tidy>
void Compare(benchmark::State& state, Work work, Floor floor, Tidy tidy) {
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
  state.counters["ratio"] = work_seconds / floor_seconds;
  state.counters["ms"] = work_seconds / static_cast<double>(state.iterations()) * 1e3;
}

}  // namespace OrvikGames::Tamsic
