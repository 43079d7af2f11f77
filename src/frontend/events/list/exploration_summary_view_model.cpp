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
  countdown_->Show(exploration.term, exploration.state, /*has_rewards_to_claim=*/false);
  stages_.Show(*stage_pool_, *stage_container_, exploration.stage_summaries);
}

}  // namespace OrvikGames::Tamsic
