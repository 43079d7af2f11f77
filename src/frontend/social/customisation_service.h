/*
 * Declares the reactive customisation service, which draws on the game state repository and the
 * API and gives its answers as observables.
 */
#pragma once

#include "engine/container/need.h"
#include "frontend/social/i_customisation_service.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ITamsicApi;

class CustomisationService final : public ICustomisationService, public HasNeeds {
 public:
  // There is no such screen yet.
  Observable<Unit> ShowEditCustomisationScreen() override;
  Observable<Unit> RefreshCustomisations() override;
  Observable<std::string> GetDescription(const CustomisationItemId& item) override;
  Observable<std::map<CustomisationType, int>> NewCustomisationsCount() const override;

 private:
  // HasNeeds is a base, so it is built before these members are given this.
  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};
};

}  // namespace OrvikGames::Tamsic
