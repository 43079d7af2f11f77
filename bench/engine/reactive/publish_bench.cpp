#include <functional>
#include <vector>

#include "engine/reactive/reactive.h"
#include "support/compare.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int observers = 100;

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

  // Often, since one value is too quick for the clock.
  constexpr int values = 1000;
  const auto publish = [&] {
    for (int i = 0; i < values; ++i) subject.OnNext(i);
  };
  const auto call = [&] {
    for (int i = 0; i < values; ++i) {
      for (const auto& function : functions) function(i);
    }
  };
  // On its way to an observer, each value passes three functions, and none of them takes long enough to be felt.
  Compare(state, publish, call, [] {}, {.aim = 4});
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(Publish);

}  // namespace
}  // namespace OrvikGames::Tamsic
