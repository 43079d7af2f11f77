#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IClanChatService;
class IClansService;

// One of the two inboxes, each bound under its NotificationInboxType.
class INotificationsService {
 public:
  virtual ~INotificationsService() = default;

  virtual void Configure(IClansService& clans, IClanChatService& clan_chat) = 0;
  // Yields when it is up to date, or at once if the player may not read it.
  virtual Observable<Unit> CheckPermissionsAndRefreshNotifications() = 0;
};

}  // namespace OrvikGames::Tamsic
