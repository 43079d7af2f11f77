#pragma once

#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

// Its call to action is the number of unread messages.
class IClanChatService : public ITabCTAProvider {
 public:
  // Yields when the newest messages have been taken in.
  virtual Observable<Unit> FetchMessages(bool skip_queue, bool refresh_existing) = 0;
};

}  // namespace OrvikGames::Tamsic
