#pragma once

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// For buttons that stay while what they do changes: taps that follow each other quickly mean what the first of them
// did.
class TapSeries {
 public:
  // From now on the button does something else, which no tap of a series means that may be under way.
  void Begin();
  // Of each tap: whether it belongs to such a series, which then goes on.
  bool TakesTap();

 private:
  Subscription pause_;
};

}  // namespace OrvikGames::Tamsic
