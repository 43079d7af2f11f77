/*
 * Checks which messages the service publishes as it asks the backend for them and reports what
 * became of each. Ask and AnswerLast both end with Pass, so the service has worked through the
 * call before a test looks at the result. Published subscribes anew each time and so sees what a
 * late listener would get.
 */
#include "frontend/social/message_service.h"

#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class MessageServiceTest : public GameStateTest {
 protected:
  void Ask(const char* context) {
    service_->GetMessages(context);
    Pass();
  }
  void AnswerLast(const std::string& messages) {
    Last().Answer(R"({"messages":[)" + messages + "]}");
    Pass();
  }

  // Taking the first value relies on the service handing its present list to a new subscriber at
  // once.
  std::vector<InAppMessage> Messages() { return Recording(service_->Messages()).values.at(0); }
  std::vector<std::string> Published() {
    std::vector<std::string> ids;
    const std::vector<InAppMessage> messages = Messages();
    for (const InAppMessage& message : messages) ids.push_back(message.delivery_id);
    return ids;
  }

  const Shared<IMessageService> service_ = services.Create<MessageService>();
};

TEST_F(MessageServiceTest, WhatWasDisplayedDoesNotComeBackUnderAnotherId) {
  Pass();
  // The first question goes out without a call to GetMessages.
  EXPECT_EQ(Last().request.body, R"({"context":"initialise"})");
  AnswerLast(R"({"deliveryId":"a","content":{"headline":"War"}},{"deliveryId":"b"})");
  EXPECT_THAT(Published(), ElementsAre("a", "b"));

  // Displayed has to stand last, for it alone takes "a" out of the list; the check at the head of
  // the loop shows that the other two do not.
  const std::pair<MessageFeedbackType, const char*> reports[] = {
      {MessageFeedbackType::Delivered, R"({"deliveryId":"a","action":"delivered"})"},
      {MessageFeedbackType::Dismissed, R"({"deliveryId":"a","action":"dismissed"})"},
      {MessageFeedbackType::Displayed, R"({"deliveryId":"a","action":"displayed"})"}};
  const InAppMessage shown = Messages().at(0);
  for (const auto& [feedback, body] : reports) {
    EXPECT_THAT(Published(), ElementsAre("a", "b"));
    const Recording report(service_->SendMessageFeedback(shown, feedback));
    Pass();
    EXPECT_EQ(Last().request.body, body);
    // The reports are refused on purpose: a message that was shown must go even if the backend
    // never learns of it.
    Last().Refuse("broken");
  }
  EXPECT_THAT(Published(), ElementsAre("b")) << "whoever listens anew must not show it again";
  Ask("frontend");
  // "c" has the same content as the displayed "a" under a new id and is left out, while "d" is
  // really new.
  AnswerLast(R"({"deliveryId":"c","content":{"headline":"War"}},{"deliveryId":"d","content":{"headline":"Peace"}})");
  EXPECT_THAT(Published(), ElementsAre("d"));
}

TEST_F(MessageServiceTest, OnlyTheLastQuestionCountsAndAFailureChangesNothing) {
  Pass();
  FakeHttp::Exchange& first = Last();
  Ask("frontend");
  // A newer question cancels the one still open.
  EXPECT_FALSE(first.IsAwaited());
  AnswerLast(R"({"deliveryId":"a"})");
  Ask("frontend");
  Last().Refuse("broken");
  Pass();
  EXPECT_THAT(Published(), ElementsAre("a"));
  Ask("frontend");
  // Unlike the refusal above, an empty answer is an answer and clears the list.
  AnswerLast("");
  EXPECT_THAT(Published(), IsEmpty());
}

TEST_F(MessageServiceTest, TheTestMessageTakesThePlaceOfAllOthersEachTime) {
  Pass();
  AnswerLast(R"({"deliveryId":"a"})");
  const auto service = std::dynamic_pointer_cast<MessageService>(service_);
  service->PublishTestMessage();
  const InAppMessage first = Messages().at(0);
  EXPECT_EQ(first.content->button->target, "Tamsic");
  const Recording report(service_->SendMessageFeedback(first, MessageFeedbackType::Displayed));
  EXPECT_THAT(Published(), IsEmpty());
  service->PublishTestMessage();
  // The new test message needs an id of its own, or it would be held back like the displayed one.
  EXPECT_THAT(Published(), ElementsAre(testing::Ne(first.delivery_id)));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
