/*
 * Measures what it costs when one configuration layer changes while 60 readers are subscribed,
 * against merely merging the same layers by hand. Providers feed their layers into ConfigLayers,
 * whose documents feed the ConfigService that the readers subscribe to. Each measured change swaps
 * the layer of one provider and so sets off that whole chain.
 */
#include <string>
#include <vector>

#include "foundation/config/config_layers.h"
#include "foundation/config/config_service.h"
#include "foundation/config/i_config_provider.h"
#include "foundation/config/json_config.h"
#include "foundation/logging/loggers.h"
#include "support/compare.h"

namespace OrvikGames::Tamsic {
namespace {

struct Feature {
  bool is_enabled = false;
  int unlock_rank = 0;
  std::string mode;

  static void Describe(Fields<Feature>& fields) {
    fields("isEnabled", &Feature::is_enabled)("unlockRank", &Feature::unlock_rank)("mode", &Feature::mode);
  }
};

// Unlike Feature, this type declares ComparedByValue; the readers are split between the two, so
// that both kinds are measured.
struct Switch {
  using ComparedByValue = void;

  bool is_enabled = false;

  static void Describe(Fields<Switch>& fields) { fields("isEnabled", &Switch::is_enabled); }
};

// The subject keeps the latest layer, so the benchmark's own merge can read through Value() what
// the chain was given.
struct Provider final : IConfigProvider {
  int ConfigurationWeight() const override { return 0; }
  Observable<Shared<const Json>> Configuration() override { return layer; }

  BehaviourSubject<Shared<const Json>> layer;
};

constexpr int feature_count = 25;

// In the shape of the game's: many small sections, and a large one for the main menu.
Shared<const Json> MakeLayer(int features, int frontend_flags, bool enabled) {
  Json layer = Json::Object();
  for (int i = 0; i < features; ++i) {
    layer[Format("feature{0}", i)] = Json::Object{{"isEnabled", enabled}, {"unlockRank", i}, {"mode", "Ranked"}};
  }
  for (int i = 0; i < frontend_flags; ++i) layer["frontend"][Format("someFlagOfTheMenu{0}", i)] = enabled;
  // This creates the "frontend" section even when frontend_flags is 0.
  for (int i = 0; i < 5; ++i) layer["frontend"]["screens"][Format("screen{0}", i)]["enabled"] = enabled;
  return std::make_shared<const Json>(std::move(layer));
}

// One of five layers changes, as at a step of the tutorial, with sixty readers subscribed; against merging the layers.
void ChangeConfiguration(benchmark::State& state) {
  const Shared<const Json> base = MakeLayer(feature_count, 30, false);
  // Both have the same keys and differ only in the enabled flags, so each swap is a real change.
  const Shared<const Json> tutorial[] = {MakeLayer(3, 10, true), MakeLayer(3, 10, false)};
  std::vector<Shared<Provider>> providers;
  // The empty entries are providers without a layer. The tutorial's layer has index 3, the one
  // that change replaces.
  for (const auto& layer : {MakeLayer(10, 5, true), {}, MakeLayer(0, 2, true), tutorial[0], {}}) {
    providers.emplace_back(std::make_shared<Provider>())->layer.OnNext(layer);
  }
  EngineLogger logger;
  ConfigLayers layers(logger, *base);
  layers.Follow({providers.begin(), providers.end()});
  ConfigService config(logger, layers.Documents());

  int deliveries = 0;
  Subscriptions readers;
  for (int i = 0; i < 60; ++i) {
    // Eight readers take the whole document, 16 the frontend and 36 a single feature. Reader 27,
    // for example, reads feature 27 % 25 = 2, which the tutorial's layer contains, while reader 30
    // reads feature 5, which it doesn't.
    const std::string path = i < 8 ? "/" : i < 24 ? "/frontend" : Format("/feature{0}", i % feature_count);
    const auto count = [&] { ++deliveries; };
    readers.Add(i % 2 ? config.GetConfig<Feature>(path).Subscribe(count)
                      : config.GetConfig<Switch>(path).Subscribe(count));
  }

  // The provider starts with tutorial[0], and turn is raised before use, so the first change
  // already brings the other layer, tutorial[1].
  const auto change = [&, turn = 0]() mutable { providers[3]->layer.OnNext(tutorial[++turn % 2]); };
  const auto merge = [&] {
    // The base is shared and const, so each merge works on a copy, which is then moved from step
    // to step.
    Json document = *base;
    for (const auto& provider : providers) {
      if (const auto layer = provider->layer.Value()) document = JSONConfig::Merge(std::move(document), *layer);
    }
    benchmark::DoNotOptimize(document);
  };
  Compare(state, change, merge, [] {});
  state.counters["deliveries"] = benchmark::Counter(deliveries, benchmark::Counter::kAvgIterations);
}
BENCHMARK(ChangeConfiguration);

}  // namespace
}  // namespace OrvikGames::Tamsic
