#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/social/i_message_service.h"

namespace OrvikGames::Tamsic {

class ITamsicApi;

class MessageService final : public IMessageService, public IDisposable, public HasNeeds {
 public:
  Observable<std::vector<InAppMessage>> Messages() const override { return messages_; }
  void GetMessages(const std::string& context) override;
  Observable<Unit> SendMessageFeedback(const InAppMessage& message, MessageFeedbackType feedback) override;
  // A cheat: in place of all others, one whose button leads to a screen that there may not be.
  void PublishTestMessage();

  void Dispose() override { fetch_.Dispose(); }

 private:
  void OnInitialise() override { GetMessages("initialise"); }
  void PublishUnseen(std::vector<InAppMessage> messages);

  Need<ITamsicApi> api_{this};
  BehaviourSubject<std::vector<InAppMessage>> messages_{{}};
  // The same content may be delivered again under another id.
  std::vector<std::optional<InAppMessageContent>> displayed_;
  // A late answer to an earlier question must not replace what was asked for last.
  SubscriptionSlot fetch_;
};

}  // namespace OrvikGames::Tamsic
