#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IAttributionEventHandler;
class IPushMessages;
class ITamsicApi;
struct PushNotificationServiceToken;

// Lets the backend reach this device, and tells it when that has brought the player back.
class PushRegistration final : public HasNeeds {
 public:
  void Initialise();
  void AskForToken();
  void ReportOpener();

 private:
  void Register(const PushNotificationServiceToken& token);

  OptionalNeed<IPushMessages> messages_{this};
  OptionalNeed<IAttributionEventHandler> attribution_{this};
  Need<ITamsicApi> api_{this};
  std::string last_opener_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
