#pragma once

#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

class IClanChatService;
class IClansService;
class ITabProvider;

// One of the two inboxes, each bound under its NotificationInboxType. Its call to action is the number of its entries.
class INotificationsService : public ITabCTAProvider {
 public:
  virtual void Configure(IClansService& clans, IClanChatService& clan_chat) = 0;
  // Yields when it is up to date, or at once if the player may not read it.
  virtual Observable<Unit> CheckPermissionsAndRefreshNotifications() = 0;
  // Null while the menu is not there.
  virtual void SetTabProvider(ITabProvider* tab_provider) = 0;
};

}  // namespace OrvikGames::Tamsic
