/*
 * Serves cosmetics without a catalogue: an item is described by its own id, and the counts of new
 * ones and the name plate come from fields that the test fills.
 */
#pragma once

#include "engine/reactive/reactive.h"
#include "frontend/contracts/i_customisation_service.h"

namespace OrvikGames::Tamsic {

// Every cosmetic says its id.
struct FakeCustomisations : ICustomisationService {
  Observable<Unit> ShowEditCustomisationScreen() override { return {}; }
  Observable<Unit> RefreshCustomisations() override {
    // Counted at the call, so a refresh that nobody subscribes to counts too.
    ++refreshes;
    return Return(Unit());
  }
  Observable<std::string> GetDescription(const CustomisationItemId& item) override { return Return(item.id); }
  Observable<std::map<CustomisationType, int>> NewCustomisationsCount() const override { return news; }
  Observable<Shared<NamePlateModel>> CreateNameplateModel() const override { return plate; }

  int refreshes = 0;
  BehaviourSubject<std::map<CustomisationType, int>> news{{}};
  Observable<Shared<NamePlateModel>> plate;
};

}  // namespace OrvikGames::Tamsic
