#pragma once

#include <optional>
#include <string>

#include "api/records/accounts.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Sprite;

// The sign-in that the platform offers to its games.
class IPlatformLoginService {
 public:
  virtual ~IPlatformLoginService() = default;

  virtual void Initialise() = 0;
  // Whether the backend can know anybody by it. Where it cannot, nobody is ever signed in, and the player keeps his
  // account by a code.
  virtual bool HasIdentities() const = 0;
  // Now, then at each change, and whenever a sign-in has failed.
  virtual Observable<bool> LoggedIn() const = 0;
  // Whether the platform signs in by itself.
  virtual bool AutoLogin() const = 0;
  virtual bool CanLogout() const = 0;
  // By which the backend knows whoever is signed in; none while nobody is.
  virtual std::optional<AccountToken> IdToken() const = 0;

  // A silent one shows nothing, and is not tried for ever. One that is not, while somebody is signed in, signs out.
  virtual void Login(bool silent) = 0;
  // The backend no longer accepts the token.
  virtual void RefreshTokens() = 0;

  // In the player's language.
  virtual std::string GetName() const = 0;
  virtual Shared<const Sprite> GetPlatformIcon() const = 0;
};

}  // namespace OrvikGames::Tamsic
