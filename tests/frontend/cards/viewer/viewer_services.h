/*
 * Takes the place of the services around the card viewer and writes what it is told into one list
 * of calls, which tests read in order. One object answers for several interfaces by binding itself
 * under each of them, in the state's container or in another one. Card lookups still follow the
 * state's real profile stream.
 */
#pragma once

#include "foundation/requests/loading_counter.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "support/fake_collection.h"
#include "support/fake_metrics.h"
#include "support/fake_wildcards.h"
#include "support/game_state.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

// What the card viewer calls besides the backend. It notes what it is told.
struct ViewerServices final : FakeCollection, FakeMetrics, IFtueService, ITooltipService {
  explicit ViewerServices(GameState& state) : ViewerServices(state, state.services) {}
  // For a service that is wired by another container than that of the state.
  ViewerServices(GameState& state, Container& container) : state(state) {
    // The explicit template argument chooses the interface to bind under. The container gets a
    // pointer without ownership, and the binding ends with bound.
    const auto bind = [&]<class Service>(Service& service) { container.Bind<Service>(&service).AddTo(bound); };
    bind.operator()<ICollectionService>(*this);
    bind.operator()<IFtueService>(*this);
    bind.operator()<ILoadingCounter>(loading);
    bind.operator()<IMetricsService>(*this);
    bind.operator()<ITooltipService>(*this);
    bind.operator()<IWildcardService>(wildcards);
  }

  Observable<Shared<CharacterModel>> GetCharacterModelObservable(const std::string& id) const override {
    const auto find = [id](const Shared<const PlayerProfile>& profile) {
      const auto* const card = profile->cards.Find(id);
      return card ? std::make_shared<CharacterModel>(*card) : nullptr;
    };
    // Each new profile that has the card yields a fresh model. One without it yields nothing, so
    // an unknown id leaves a subscriber waiting.
    return state.repository.LatestPlayerProfile() | Map(find) |
           Tamsic::Filter([](const auto& card) { return card != nullptr; });
  }

  void CompleteFtueStage(const std::string& stage, bool skipped) override {
    calls.push_back(stage + (skipped ? " skipped" : ""));
  }
  TooltipHandle ShowTooltip(TooltipConfig config) override {
    calls.push_back(config.text);
    return {};
  }
  void ClearCurrentTooltip() override {}

  GameState& state;
  LoadingCounter loading;
  FakeWildcards wildcards;
  // Declared last and so destroyed first: the bindings go while loading and wildcards still exist.
  Subscriptions bound;
};

}  // namespace OrvikGames::Tamsic
