#pragma once

#include "engine/reactive/observable.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class Scene;

// Finds a player's account again on a device that has none stored.
class IAccountService {
 public:
  virtual ~IAccountService() = default;

  // The caller unloads it when the retrieval is done.
  virtual Ref<Scene> ShowAccountRetrieval() = 0;
  // Stores the account that the platform's sign-in leads to, if there is just one, and ends the retrieval.
  virtual void AttemptAutoLogin() = 0;
  // Yields when an account has been stored, or the player has chosen to begin anew.
  virtual Observable<Unit> AccountRetrievalDone() const = 0;

  // Whether the player's account is joined to that of the platform without being asked for.
  virtual bool AutomaticallyLink() const = 0;
  virtual void LinkAccount() = 0;
  // Offers the platform's sign-in, in a dialog.
  virtual void ShowAccountLogin() = 0;
  // The platform's sign-in no longer leads to the player's account.
  virtual Observable<Unit> DeleteSavedAccount() = 0;
};

}  // namespace OrvikGames::Tamsic
