#pragma once

#include <exception>
#include <optional>
#include <string>
#include <vector>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What the player has allowed one of the services that the publisher uses.
struct ServiceConsent {
  std::string template_id;
  bool status = false;
};

struct ConsentStatus {
  bool must_be_collected = false;
  std::vector<ServiceConsent> consents;
};

// A provider of advertisements, by the number that all of them know it by.
struct AdProviderConsent {
  int id = 0;
  bool is_given = false;
};

// The library that asks players what may be done with their data, with screens of its own.
class IConsentPlatform {
 public:
  virtual ~IConsentPlatform() = default;

  // Yields one status, or fails. These two begin with the subscription.
  virtual Observable<ConsentStatus> Initialise() = 0;
  // Yields what the player has answered, once he has dismissed the screen: a sheet that rises from below.
  virtual Observable<std::vector<ServiceConsent>> ShowFirstLayer() = 0;

  virtual bool IsInitialised() const = 0;
  virtual std::vector<AdProviderConsent> AdProviders() const = 0;
  // Where the player seems to be.
  virtual std::optional<std::string> CountryCode() const = 0;
};

}  // namespace OrvikGames::Tamsic
