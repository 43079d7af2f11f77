#pragma once

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct CancelDeleteAccountModel {
  Instant scheduled_deletion_time;
  Delegate<> on_cancel_clicked;
};

// While an account is to be deleted, the game starts into a screen that offers only to call that off.
class IAccountDeletionService {
 public:
  virtual ~IAccountDeletionService() = default;

  virtual Observable<Shared<CancelDeleteAccountModel>> CreateCancelDeleteAccountModel() = 0;
};

}  // namespace OrvikGames::Tamsic
