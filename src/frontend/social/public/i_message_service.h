#pragma once

#include <string>
#include <vector>

#include "api/records/in_app_messages.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

enum class MessageFeedbackType { Delivered, Displayed, Dismissed };

// News from the publisher, one dialog each.
class IMessageService {
 public:
  virtual ~IMessageService() = default;

  // Those that the player has not seen since the start: now, then at each change.
  virtual Observable<std::vector<InAppMessage>> Messages() const = 0;
  // Fetches those for a moment of the game, such as "frontend".
  virtual void GetMessages(const std::string& context) = 0;
  // One that was displayed does not come again. Nothing is sent before somebody subscribes.
  virtual Observable<Unit> SendMessageFeedback(const InAppMessage& message, MessageFeedbackType feedback) = 0;
};

}  // namespace OrvikGames::Tamsic
