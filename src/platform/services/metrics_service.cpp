/*
 * Measures actions by keeping the start of each running metric and taking the difference at its
 * end. StopTimer and CancelTimer both remove the start through TakeMilliseconds, but only
 * StopTimer sends a report. A metric has one timer at most.
 */
#include "metrics_service.h"

#include "api/send_report.h"
#include "engine/loop/clock.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<Metric>& names) {
  using enum Metric;
  names(LogIn, "LogIn")(GachaOpen, "GachaOpen")(CardUpgrade, "CardUpgrade")(ObjectiveClaim, "ObjectiveClaim");
  names(CampaignJoin, "CampaignJoin")(PurchaseItem, "PurchaseItem")(AdReward, "AdReward");
}

void MetricsService::StartTimer(Metric metric) {
  const std::string name = NameOf(metric);
  // A start that is already there is overwritten, so the measurement begins anew and the earlier
  // one is lost.
  const bool is_new = started_at_.insert_or_assign(metric, clock_->Source().Elapsed()).second;
  if (!is_new) logger_->ErrorFormat("MetricService::StartTimer Trying to start an already running timer: {0}", name);
  logger_->InfoFormat("MetricService::StartTimer Timer started: {0}", name);
}

void MetricsService::StopTimer(Metric metric) {
  const std::optional<std::int64_t> milliseconds = TakeMilliseconds(metric);
  // Nothing runs, so nothing is reported.
  if (!milliseconds) return;
  const std::string name = NameOf(metric);
  logger_->InfoFormat("MetricService::StopTimer Timer for {0} stopped after {1}ms", name, *milliseconds);
  SendReport(*api_, "action_duration", {{"action", name}, {"duration_milliseconds", *milliseconds}}).AddTo(reports_);
}

void MetricsService::CancelTimer(Metric metric) {
  // A logged 0 can also mean that no timer was running.
  const std::int64_t milliseconds = TakeMilliseconds(metric).value_or(0);
  logger_->InfoFormat("MetricService::CancelTimer Timer for {0} cancelled after {1}ms", NameOf(metric), milliseconds);
}

std::optional<std::int64_t> MetricsService::TakeMilliseconds(Metric metric) {
  // Taking the entry out makes a second stop or cancel find nothing.
  const auto started = started_at_.extract(metric);
  if (!started) return {};
  return std::chrono::floor<std::chrono::milliseconds>(clock_->Source().Elapsed() - started.mapped()).count();
}

}  // namespace OrvikGames::Tamsic
