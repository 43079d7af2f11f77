#pragma once

#include <optional>
#include <string>

#include "foundation/types/enums.h"
#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

class ITabProvider;
struct NotificationInboxModel;

// One of the two inboxes, each bound under its NotificationInboxType. Its call to action is the number of its entries.
class INotificationsService : public ITabCTAProvider {
 public:
  // What a screen shows of it: now, then at each change.
  virtual Observable<Shared<NotificationInboxModel>> CreateNotificationInboxModel() = 0;
  // Ends when it is up to date or that has failed, or at once if the player may not read it.
  virtual Observable<Unit> CheckPermissionsAndRefreshNotifications() = 0;

  // The id of an entry of this kind. An invitation can be asked for by its clan.
  virtual std::optional<std::string> GetPendingNotificationId(NotificationMetadataType type,
                                                              const std::string& clan_id) const = 0;
  // Does what the entry with this id asks for, if it is there.
  virtual void ProcessNotification(const std::string& notification_id) = 0;

  // Null while the menu is not there.
  virtual void SetTabProvider(ITabProvider* tab_provider) = 0;
};

}  // namespace OrvikGames::Tamsic
