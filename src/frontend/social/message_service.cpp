/*
 * Fetches in-app messages, publishes them through messages_ and reports to the backend what became
 * of them. Fetched lists pass through PublishUnseen, which drops content that is already in
 * displayed_. SendMessageFeedback adds to displayed_ and publishes the present list again, so a
 * displayed message leaves it at once and stays out of later answers while the service lives.
 */
#include "message_service.h"

#include <algorithm>

#include "api/i_message_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/text/guid.h"

namespace OrvikGames::Tamsic {
namespace {

std::string ActionOf(MessageFeedbackType feedback) {
  switch (feedback) {
    case MessageFeedbackType::Delivered:
      return "delivered";
    case MessageFeedbackType::Displayed:
      return "displayed";
    case MessageFeedbackType::Dismissed:
      return "dismissed";
  }
  // The switch has no default, so a value without a case ends here and is sent as an empty action.
  return "";
}

}  // namespace

void MessageService::GetMessages(const std::string& context) {
  const auto publish = [this](const GetMessagesResponse& response) { PublishUnseen(response.messages); };
  // Nobody waits for news, so nobody needs to hear that there are none to be had.
  fetch_.SubscribeTo(api_->Messages().GetMessages({context}), publish, [](const std::exception_ptr&) {});
}

Observable<Unit> MessageService::SendMessageFeedback(const InAppMessage& message, MessageFeedbackType feedback) {
  const SendMessageFeedbackRequest request = {message.delivery_id, ActionOf(feedback)};
  if (feedback == MessageFeedbackType::Displayed) {
    // Has to come before PublishUnseen, which filters by this list. It does not wait for the
    // request, so the message is gone even if the feedback fails to arrive.
    displayed_.push_back(message.content);
    PublishUnseen(messages_.Value());
  }
  return api_->Messages().SendMessageFeedback(request);
}

void MessageService::PublishTestMessage() {
  InAppMessageContent content;
  content.button = {.text = "Tamsic", .action = InAppMessageContentButtonAction::OpenScreen, .target = "Tamsic"};
  // Goes past PublishUnseen, so the test message appears again even when its content is already in
  // displayed_.
  messages_.OnNext({{.delivery_id = NewGuid(), .appearance = "test", .content = std::move(content)}});
}

void MessageService::PublishUnseen(std::vector<InAppMessage> messages) {
  std::erase_if(messages, [this](const InAppMessage& message) {
    return std::ranges::find(displayed_, message.content) != displayed_.end();
  });
  messages_.OnNext(std::move(messages));
}

}  // namespace OrvikGames::Tamsic
