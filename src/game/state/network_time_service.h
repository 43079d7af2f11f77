#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/loop/clock.h"
#include "game/state/i_network_time_service.h"

namespace OrvikGames::Tamsic {

class Clock;
class IConfigService;

// Asks the time server of the configuration, by the Network Time Protocol. One that is not there is no error.
class NetworkTimeService final : public INetworkTimeService, public IDisposable, public HasNeeds {
 public:
  Instant Date() const override { return ntp_date_ + (clock_->Source().Elapsed() - update_time_); }
  bool IsServerTime() const override { return is_server_time_; }
  void Refresh() override;

  void Dispose() override;

 private:
  void OnInitialise() override;
  void Query();
  void SetDate(Instant date);

  Need<IConfigService> config_{this};
  Need<const Clock> clock_{this};

  // The last correction, and when it was made, in steady time.
  Instant ntp_date_;
  Duration update_time_{0};
  bool is_server_time_ = false;
  SubscriptionSlot query_, timer_;
};

}  // namespace OrvikGames::Tamsic
