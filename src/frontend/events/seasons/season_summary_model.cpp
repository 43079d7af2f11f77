#include "frontend/events/seasons/season_summary_model.h"

#include "api/records/live_events.h"

namespace OrvikGames::Tamsic {

SeasonPhase PhaseOf(const LiveEventTimes& times, Instant now) {
  if (now < times.active_start_time) return SeasonPhase::Announced;
  if (now < times.active_end_time) return SeasonPhase::Running;
  return now < times.end_time ? SeasonPhase::Ended : SeasonPhase::Expired;
}

SeasonLayout SeasonSummaryModel::Layout() const {
  if (loading) return SeasonLayout::Loading;
  if (!seasons_unlocked) return SeasonLayout::Locked;
  if (!has_season) return SeasonLayout::ComingSoon;
  switch (phase) {
    case SeasonPhase::Announced:
      return SeasonLayout::BuildUp;
    case SeasonPhase::Running:
      return season_played ? SeasonLayout::Played : SeasonLayout::Started;
    case SeasonPhase::Ended:
      return SeasonLayout::Ended;
    default:
      return SeasonLayout::Expired;
  }
}

}  // namespace OrvikGames::Tamsic
