#pragma once

#include "engine/reactive/observable.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class Scene;

// Ties a player's account to what outlives a device: the platform's sign-in, or a code.
class IAccountService {
 public:
  virtual ~IAccountService() = default;

  // --- The first start on a device

  // Asks for the player's account, by the sign-in or by a code, or whether to begin anew. The caller unloads the scene
  // when that is done.
  virtual Ref<Scene> ShowAccountRetrieval() = 0;
  // Where the platform signs in by itself, that is the answer.
  virtual void AttemptAutoLogin() = 0;
  // Yields when an account has been stored, or the player has chosen to begin anew; also to whoever comes later.
  virtual Observable<Unit> AccountRetrievalDone() const = 0;

  // --- Later

  // Whether the player's account is joined to that of the platform without being asked for.
  virtual bool AutomaticallyLink() const = 0;
  // From now on the platform's sign-in leads to this account. If it leads to another already, the player chooses.
  virtual void LinkAccount() = 0;
  virtual void SaveAccount() = 0;
  // The platform's sign-in no longer leads to the player's account, and is not used again until he asks for it.
  virtual Observable<Unit> DeleteSavedAccount() = 0;
  // Offers the platform's sign-in in a dialog, or where there is none, a code.
  virtual void ShowAccountLogin() = 0;
};

}  // namespace OrvikGames::Tamsic
