#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The phone's client for messages that the backend sends while the game does not run. It answers on any thread.
class IPushMessaging {
 public:
  virtual ~IPushMessaging() = default;

  // Whether the phone has all that the client stands on.
  virtual Observable<bool> CheckDependencies() = 0;
  // The client's own, which tells how many of the messages were opened.
  virtual void SetAnalyticsCollection(bool is_on) = 0;
  // Under which the backend reaches this phone.
  virtual Observable<std::string> GetToken() = 0;
};

}  // namespace OrvikGames::Tamsic
