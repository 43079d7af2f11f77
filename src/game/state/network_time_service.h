#pragma once

#include "engine/lifetime/subscription.h"

#include "game/state/i_network_time_service.h"

namespace OrvikGames::Tamsic {

class Clock;
class IConfigService;

// Asks the time server of the configuration, by the Network Time Protocol. One that is not there is no error.
class NetworkTimeService final : public INetworkTimeService, public IDisposable {
 public:
  void Initialise(IConfigService& config, const Clock& clock);

  Instant Date() const override { return ntp_date_ + (time_->Elapsed() - update_time_); }
  bool IsServerTime() const override { return is_server_time_; }
  void Refresh() override;

  void Dispose() override;

 private:
  void Query();
  void SetDate(Instant date);

  IConfigService* config_ = nullptr;
  const ITimeSource* time_ = nullptr;

  // The last correction, and when it was made, in steady time.
  Instant ntp_date_;
  Duration update_time_{0};
  bool is_server_time_ = false;
  SubscriptionSlot query_, timer_;
};

}  // namespace OrvikGames::Tamsic
