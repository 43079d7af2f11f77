#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {

// Notes what happens to the timers. Its heirs may note more, in the same order.
struct FakeMetrics : IMetricsService {
  void StartTimer(Metric) override { calls.emplace_back("start"); }
  void StopTimer(Metric) override { calls.emplace_back("stop"); }
  void CancelTimer(Metric) override { calls.emplace_back("cancel"); }

  std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

  std::vector<std::string> calls;
};

}  // namespace OrvikGames::Tamsic
