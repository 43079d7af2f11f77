/*
 * Fills the frame from its model: the title, the countdown, then the stages' tiles, which come
 * from a pool. A new model redraws them together.
 */
#include "exploration_summary_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

#include "event_timer.h"

namespace OrvikGames::Tamsic {

void ExplorationSummaryViewModel::Describe(Fields<ExplorationSummaryViewModel>& fields) {
  using Self = ExplorationSummaryViewModel;
  fields("title", &Self::title_)("countdown", &Self::countdown_)("stageContainer", &Self::stage_container_);
}

void ExplorationSummaryViewModel::OnModelChanged() {
  const ExplorationSummaryModel& exploration = *Model();
  title_->SetUnlocalisedText(exploration.title);
  ShowTime();
  stages_.Show(*stage_pool_, *stage_container_, exploration.stage_summaries);
}

// Once it is over, each stage says how long its prizes can be claimed.
void ExplorationSummaryViewModel::ShowTime() const {
  // Bound by position, so reordering the dates in EventTerm would swap these without a type error.
  const auto& [start, end, expiry] = Model()->term;
  const bool is_coming = Model()->state == LiveEvent::State::ComingSoon;
  // After the end the countdown is hidden, so what Show still sets below is not seen.
  countdown_->Object().SetActive(is_coming || Model()->state == LiveEvent::State::InProgress);
  countdown_->Show(is_coming ? "STARTS_IN_COUNTDOWN" : "ENDS_IN_COUNTDOWN", is_coming ? start : end);
}

}  // namespace OrvikGames::Tamsic
