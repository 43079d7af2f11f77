#pragma once

#include "ui/controls/timed_text.h"

namespace OrvikGames::Tamsic {

class INetworkTimeService;

// Fills "{Days}", "{Hours}", "{Minutes}" and "{Seconds}" in the text beside it with the time that is left. A view names
// any label as its Ref<LocalisedCountdown>, and the label gets one.
class LocalisedCountdown final : public TimedText {
 public:
  using AddedByReferences = void;

  static void Describe(Fields<LocalisedCountdown>& fields);

  void SetDeadline(Instant deadline);
  // In the time of the servers, or else in that of the device.
  void SetDeadline(Instant deadline, bool use_network_time);

  // One that is not active stands still, and can show how long something will take once it begins.
  bool CountdownActive() const { return IsActive(); }
  void SetCountdownActive(bool active) { SetActive(active); }
  void SetInitialDeadline(Duration span);

 private:
  void OnInitialise() override { Show(Duration(0)); }
  std::optional<Duration> Write() override;
  void Show(Duration left);

  Need<INetworkTimeService> network_time_{this};
  bool convert_days_to_hours_ = false, use_network_time_ = false;
  Instant deadline_;
};

}  // namespace OrvikGames::Tamsic
