#pragma once

#include "api/records/in_app_messages.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// News from the publisher, in the game and by push.
class IMessageApi {
 public:
  virtual ~IMessageApi() = default;

  virtual Observable<GetMessagesResponse> GetMessages(const GetMessagesRequest& request) = 0;
  virtual Observable<Unit> SendMessageFeedback(const SendMessageFeedbackRequest& request) = 0;
  virtual Observable<Unit> RegisterForPushNotifications(const RegisterPushNotificationsRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
