#pragma once

#include <map>
#include <optional>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"
#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {

class Clock;
class IGameLogger;
class ITamsicApi;

// As the backend knows them.
void Describe(EnumNames<Metric>& names);

// Tells the backend how long each thing has taken.
class MetricsService final : public IMetricsService, public IDisposable, public HasNeeds {
 public:
  void StartTimer(Metric metric) override;
  void StopTimer(Metric metric) override;
  void CancelTimer(Metric metric) override;

  void Dispose() override { reports_.Dispose(); }

 private:
  // The player waits for the menu from the first moment on.
  void OnInitialise() override { StartTimer(Metric::LogIn); }
  // Ends a running timer.
  std::optional<std::int64_t> TakeMilliseconds(Metric metric);

  Need<const Clock> clock_{this};
  Need<IGameLogger> logger_{this};
  Need<ITamsicApi> api_{this};

  std::map<Metric, Duration> started_at_;  // of those that run, in steady time
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
