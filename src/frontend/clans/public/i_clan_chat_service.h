#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IClanChatService {
 public:
  virtual ~IClanChatService() = default;

  // Yields when the newest messages have been taken in.
  virtual Observable<Unit> FetchMessages(bool skip_queue, bool refresh_existing) = 0;
};

}  // namespace OrvikGames::Tamsic
