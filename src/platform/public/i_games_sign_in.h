#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The phone's service that signs players in to games.
class IGamesSignIn {
 public:
  virtual ~IGamesSignIn() = default;

  // These two come first. The tokens are for the backend, which asks the service whose they are.
  virtual void Configure(bool requests_id_token, bool logs_details) = 0;
  virtual void Activate() = 0;

  virtual bool IsAuthenticated() const = 0;
  // Begins with the subscription, and shows its own screens if need be. Yields whether it has worked, or never does.
  virtual Observable<bool> Authenticate() = 0;
  virtual void SignOut() = 0;
  // Of whoever is signed in.
  virtual std::string IdToken() const = 0;
};

}  // namespace OrvikGames::Tamsic
