#pragma once

#include "engine/scene/component_type.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class ILocalisationHelper;
class INetworkTimeService;

// Fills "{Days}", "{Hours}", "{Minutes}" and "{Seconds}" in the text beside it with the time that is left.
class LocalisedCountdown final : public Component {
 public:
  static void Declare(ComponentRules& rules);

  void SetDeadline(Instant deadline, bool use_network_time);

 private:
  void OnEnable() override { Tick(); }
  void OnDisable() override { next_tick_.Clear(); }
  void Tick();

  Need<ILocalisationHelper> localisation_{this};
  Need<INetworkTimeService> network_time_{this};
  Need<const Clock> clock_{this};

  Instant deadline_;
  bool use_network_time_ = false;
  SubscriptionSlot next_tick_;
};

}  // namespace OrvikGames::Tamsic
