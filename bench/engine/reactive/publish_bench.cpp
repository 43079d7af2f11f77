#include <chrono>
#include <functional>
#include <vector>

#include <benchmark/benchmark.h>

#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int observers = 100;

double SecondsFor(const std::function<void(int)>& work) {
  constexpr int rounds = 2000;
  const auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < rounds; ++i) work(i);
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / rounds;
}

// A value published to 100 observers, each through Map and Distinct, against 100 plain calls.
void Publish(benchmark::State& state) {
  long sum = 0;
  std::vector<std::function<void(int)>> functions(observers, [&](int value) { sum += value; });
  Subject<int> subject;
  Subscriptions subscriptions;
  for (int i = 0; i < observers; ++i) {
    (subject | Map([](int value) { return value + 1; }) | Distinct())
        .Subscribe([&](int value) { sum += value; })
        .AddTo(subscriptions);
  }

  double calls = 0;
  double published = 0;
  for (auto _ : state) {
    calls += SecondsFor([&](int i) {
      for (const auto& function : functions) function(i);
    });
    published += SecondsFor([&](int i) { subject.OnNext(i); });
  }
  benchmark::DoNotOptimize(sum);
  state.counters["ratio"] = published / calls;
  state.counters["ns"] = published / static_cast<double>(state.iterations()) * 1e9;
}
BENCHMARK(Publish);

}  // namespace
}  // namespace OrvikGames::Tamsic
