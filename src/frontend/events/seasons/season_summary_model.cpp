/*
 * Picks the one layout of a season tile: loading comes before a rank that is too low, that before
 * a missing season, and only then does the season's state count.
 */
#include "frontend/events/seasons/season_summary_model.h"

namespace OrvikGames::Tamsic {

SeasonLayout SeasonSummaryModel::Layout() const {
  if (loading) return SeasonLayout::Loading;
  if (!seasons_unlocked) return SeasonLayout::Locked;
  if (!has_season) return SeasonLayout::ComingSoon;
  switch (state) {
    case LiveEvent::State::ComingSoon:
      return SeasonLayout::BuildUp;
    case LiveEvent::State::InProgress:
      return season_played ? SeasonLayout::Played : SeasonLayout::Started;
    case LiveEvent::State::Ended:
      return SeasonLayout::Ended;
    default:
      return SeasonLayout::Expired;
  }
}

}  // namespace OrvikGames::Tamsic
