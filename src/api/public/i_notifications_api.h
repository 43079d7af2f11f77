#pragma once

#include <string>

#include "api/records/notifications.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The inboxes of the player and of the clan.
class INotificationsApi {
 public:
  virtual ~INotificationsApi() = default;

  virtual Observable<Unit> DismissNotification(NotificationInboxType inbox, const std::string& id) = 0;
  virtual Observable<Unit> ProcessNotification(NotificationInboxType inbox, const std::string& id,
                                               const ProcessNotificationRequest& body) = 0;
  // The page after the notification with this id, or without one the first. They arrive parsed.
  virtual Observable<ListNotificationsResponse> ListNotifications(NotificationInboxType inbox, const std::string& id,
                                                                  int limit) = 0;
};

}  // namespace OrvikGames::Tamsic
