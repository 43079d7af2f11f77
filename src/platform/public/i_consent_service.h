#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What the player allows to be done with their data.
class IConsentService {
 public:
  virtual ~IConsentService() = default;

  // Asks the player if need be, and yields when that is over. It never fails.
  virtual Observable<Unit> Initialise() = 0;

  // Whether there is anything to choose.
  virtual bool IsEnabled() const = 0;
  // Lets the player choose anew.
  virtual void ShowFirstLayer() = 0;

  // Until he has chosen, both count as given. Now, then at each answer.
  virtual Observable<bool> GdprConsent() const = 0;
  virtual Observable<bool> GoogleAdsConsent() const = 0;
};

}  // namespace OrvikGames::Tamsic
