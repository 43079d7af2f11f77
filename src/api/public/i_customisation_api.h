/*
 * Declares the calls that fetch the cosmetics, select some and mark some as seen.
 */
#pragma once

#include "api/records/customisation.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Cosmetics.
class ICustomisationApi {
 public:
  virtual ~ICustomisationApi() = default;

  // The answer is shared and const, so several holders can keep it without a copy.
  virtual Observable<Shared<const GetCustomisationResponse>> GetCustomisation() = 0;
  virtual Observable<Unit> SelectCustomisations(const SelectCustomisationsRequest& request) = 0;
  virtual Observable<Unit> SeenCustomisations(const SeenCustomisationsRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
