#pragma once

#include "engine/reactive/reactive.h"
#include "frontend/social/inbox/i_notifications_service.h"

namespace OrvikGames::Tamsic {

// Has only a number of entries.
struct FakeInbox : INotificationsService {
  Observable<int> TabCTAValue() const override { return entries; }
  Observable<Shared<NotificationInboxModel>> CreateNotificationInboxModel() override { return {}; }
  Observable<Unit> CheckPermissionsAndRefreshNotifications() override { return Return(Unit()); }
  std::optional<std::string> GetPendingNotificationId(NotificationMetadataType, const std::string&) const override {
    return std::nullopt;
  }
  void ProcessNotification(const std::string&) override {}
  void SetTabProvider(ITabProvider*) override {}

  BehaviourSubject<int> entries{0};
};

}  // namespace OrvikGames::Tamsic
