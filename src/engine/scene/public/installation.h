#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/container/bindings.h"
#include "engine/content/assets.h"
#include "engine/log/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"

namespace OrvikGames::Tamsic {

// Takes all that a part of the game adds to it. Each has one function for that, called once for each world:
//
//   void InstallClans(Installation& game) {
//     game.Components<ClansScreenViewModel, ClanWidgetViewModel>();
//     game.Single<ClansService>().As<IClansService>();
//     game.Single(FromFile<ClanPowerToLocKeyMapping>("tables/clanPowers"));
//     game.PerRequest(&IClansService::CreateClansScreenModel).WithId("ClansScreen");
//     game.AtStart([](IClansService& clans, IConfigService& config) { clans.Follow(config); });
//   }
class Installation final : public Bindings {
 public:
  explicit Installation(ComponentTypes& types) : types_(types) {}

  // Those that files can name.
  template <std::derived_from<Component>... T>
  void Components() {
    types_.Add<T...>();
  }
  bool HasComponent(std::string_view name) const { return types_.Find(name) != nullptr; }
  // Those of others, without their services.
  void ComponentsOf(void (*install)(Installation& game)) {
    Installation others(types_);
    install(others);
  }

  // Calls the function with what its parameters name, when the services are there and nothing else has begun; one after
  // the other, in the order of the installation. What one of them throws is logged and ends only that one.
  template <class Step>
  void AtStart(Step step) {
    Single([step = std::move(step)](Container& container) {
      return StartStep{[step, &container] { container.Call(step); }};
    });
  }
  static void Start(Container& container) {
    for (const Shared<StartStep>& step : container.All<StartStep>()) Log::Guard(step->run);
  }

 private:
  struct StartStep {
    std::function<void()> run;
  };

  ComponentTypes& types_;
};

// --- What bindings can be made of, besides classes and functions

// A data asset, for whoever needs a `const T&`.
template <class T>
auto FromFile(std::string name) {
  return [name = std::move(name)](Assets& assets) { return assets.Get<T>(name); };
}

// A component on a new copy of a template.
template <class T>
auto FromTemplate(std::string name) {
  return [name = std::move(name)](Scene& scene, Assets& assets) {
    return scene.Top().AddCopy(*assets.Get<Template>(name)).template GetComponent<T>();
  };
}

// A component on an object of its own.
template <class T>
T* OnNewObject(Scene& scene) {
  return &scene.Top().AddChild(ComponentTypeOf<T>().Name()).template AddComponent<T>();
}

}  // namespace OrvikGames::Tamsic
