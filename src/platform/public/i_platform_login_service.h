#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The sign-in that the platform offers to its games.
class IPlatformLoginService {
 public:
  virtual ~IPlatformLoginService() = default;

  virtual void Initialise() = 0;
  // Now, then at each change.
  virtual Observable<bool> LoggedIn() const = 0;
  // Whether the platform signs in by itself.
  virtual bool AutoLogin() const = 0;
  // A silent one shows nothing, and is not tried for ever.
  virtual void Login(bool silent) = 0;
};

}  // namespace OrvikGames::Tamsic
