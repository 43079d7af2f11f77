/*
 * Fetches the player's customisations and reports which were selected or seen, each in one call
 * with the session.
 */
#pragma once

#include "api/i_customisation_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class CustomisationApi final : public ICustomisationApi, public EndpointGroup {
 public:
  Observable<Shared<const GetCustomisationResponse>> GetCustomisation() override {
    // Shared and constant, so that several readers can hold one answer without copying it.
    return Get<Shared<const GetCustomisationResponse>>("/customisation/v1/");
  }
  Observable<Unit> SelectCustomisations(const SelectCustomisationsRequest& request) override {
    return Post("/customisation/v1/select", request);
  }
  Observable<Unit> SeenCustomisations(const SeenCustomisationsRequest& request) override {
    return Post("/customisation/v1/seen", request);
  }
};

}  // namespace OrvikGames::Tamsic
