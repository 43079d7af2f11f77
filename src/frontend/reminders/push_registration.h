#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IAttributionEventHandler;
class IGameNotificationsPlatform;
class ITamsicApi;
struct PushNotificationServiceToken;

// Lets the backend reach this device, and tells it when that has brought the player back.
class PushRegistration final : public HasNeeds {
 public:
  void Initialise();
  void ReportOpener();

 private:
  void Register(const PushNotificationServiceToken& token);

  OptionalNeed<IGameNotificationsPlatform> platform_{this};
  Need<IAttributionEventHandler> attribution_{this};
  Need<ITamsicApi> api_{this};
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
