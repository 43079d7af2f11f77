#pragma once

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct CancelDeleteAccountModel {
  Instant scheduled_deletion_time;
  Delegate<> on_cancel_clicked;
};

// An account is not deleted at once. Until it is, the game starts into a screen that offers only to call that off.
class IAccountDeletionService {
 public:
  virtual ~IAccountDeletionService() = default;

  // Yields when the backend has agreed; the game then starts over. The player is told of a failure.
  virtual Observable<Unit> ScheduleDeletion() = 0;
  virtual Observable<Shared<CancelDeleteAccountModel>> CreateCancelDeleteAccountModel() = 0;
};

}  // namespace OrvikGames::Tamsic
