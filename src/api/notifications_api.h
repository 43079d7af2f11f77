/*
 * Lists, dismisses and processes the notifications of an inbox, whose name from ToEnumMemberString
 * is part of the path in each call.
 */
#pragma once

#include "api/i_notifications_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class NotificationsApi final : public INotificationsApi, public EndpointGroup {
 public:
  Observable<Unit> DismissNotification(NotificationInboxType inbox, const std::string& id) override {
    return Delete(ApiPath("/notifications/v1/inboxes/{0}/notifications/{1}", ToEnumMemberString(inbox), id));
  }
  Observable<Unit> ProcessNotification(NotificationInboxType inbox, const std::string& id,
                                       const ProcessNotificationRequest& body) override {
    return Post(ApiPath("/notifications/v1/inboxes/{0}/notifications/{1}/process", ToEnumMemberString(inbox), id),
                body);
  }
  Observable<ListNotificationsResponse> ListNotifications(NotificationInboxType inbox, const std::string& id,
                                                          int limit) override {
    // The limit comes first and brings the question mark, so that the optional id can be appended
    // with an ampersand. A limit of 20 and the id n7 end the path in ?limit=20&notificationId=n7.
    // An empty id leaves ?limit=20, which asks for the first page.
    std::string path = ApiPath("/notifications/v1/inboxes/{0}?limit={1}", ToEnumMemberString(inbox), limit);
    if (!id.empty()) path += ApiPath("&notificationId={0}", id);
    return Get<ListNotificationsResponse>(path) | WithTimes();
  }
};

}  // namespace OrvikGames::Tamsic
