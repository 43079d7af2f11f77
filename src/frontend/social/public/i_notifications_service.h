#pragma once

namespace OrvikGames::Tamsic {

class IClanChatService;
class IClansService;

// One of the two inboxes, each bound under its NotificationInboxType.
class INotificationsService {
 public:
  virtual ~INotificationsService() = default;

  virtual void Configure(IClansService& clans, IClanChatService& clan_chat) = 0;
};

}  // namespace OrvikGames::Tamsic
