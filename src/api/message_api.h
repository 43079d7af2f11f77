/*
 * Passes requests about in-app messages and push registration to the backend as POST calls, with
 * the request record as the body.
 */
#pragma once

#include "api/i_message_api.h"

#include "endpoint_group.h"

namespace OrvikGames::Tamsic {

class MessageApi final : public IMessageApi, public EndpointGroup {
 public:
  // Reads with POST rather than GET, because the request travels in the body and not in a query.
  Observable<GetMessagesResponse> GetMessages(const GetMessagesRequest& request) override {
    return Post<GetMessagesResponse>("/messages/v1/inapp-messages", request);
  }
  Observable<Unit> SendMessageFeedback(const SendMessageFeedbackRequest& request) override {
    return Post("/messages/v1/inapp-messages/feedback", request);
  }
  Observable<Unit> RegisterForPushNotifications(const RegisterPushNotificationsRequest& request) override {
    return Post("/messages/v1/push/register", request);
  }
};

}  // namespace OrvikGames::Tamsic
