/*
 * Shows as many entries as the test sets and lists the ids that are processed, in order and with
 * repeats.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/social/inbox/i_notifications_service.h"

namespace OrvikGames::Tamsic {

// Has a number of entries, and perhaps an invitation.
struct FakeInbox : INotificationsService {
  Observable<int> TabCTAValue() const override { return entries; }
  Observable<Shared<NotificationInboxModel>> CreateNotificationInboxModel() override { return {}; }
  Observable<Unit> CheckPermissionsAndRefreshNotifications() override { return Return(Unit()); }
  std::optional<std::string> GetPendingNotificationId(NotificationMetadataType, const std::string&) const override {
    // The kind and the id asked about play no part: once an invitation is set, every lookup finds
    // it, and while it is empty no lookup finds one.
    return invitation;
  }
  void ProcessNotification(const std::string& notification_id) override { processed.push_back(notification_id); }
  void SetTabProvider(ITabProvider*) override {}

  BehaviourSubject<int> entries{0};
  std::optional<std::string> invitation;
  std::vector<std::string> processed;
};

}  // namespace OrvikGames::Tamsic
