/*
 * Draws the page of events from one model. OnModelChanged picks one of three layouts, fills the
 * rows of tiles, then decides what stands in for an empty row. The flags are derived from that
 * model alone, so nothing of an earlier state has to be undone first.
 */
#include "live_event_screen_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void LiveEventScreenViewModel::Describe(Fields<LiveEventScreenViewModel>& fields) {
  using Self = LiveEventScreenViewModel;
  fields("liveEventLoadingLayout", &Self::live_event_loading_layout_);
  fields("liveEventLockedLayout", &Self::live_event_locked_layout_)("unlockText", &Self::unlock_text_);
  fields("liveEventUnlockedLayout", &Self::live_event_unlocked_layout_);
  fields("missionWindow", &Self::mission_window_);
  fields("missionLayout", &Self::mission_layout_)("missionPlaceholder", &Self::mission_placeholder_);
  fields("campaignLayout", &Self::campaign_layout_)("campaignPlaceholder", &Self::campaign_placeholder_);
  fields("explorationLayout", &Self::exploration_layout_);
  fields("explorationPlaceholder", &Self::exploration_placeholder_);
  fields("explorationSection", &Self::exploration_section_);
}

void LiveEventScreenViewModel::OnModelChanged() {
  const LiveEventScreenModel& screen = *Model();
  // Loading wins over the lock, so exactly one of the three layouts is active.
  live_event_loading_layout_->SetActive(screen.loading);
  live_event_locked_layout_->SetActive(!screen.loading && !screen.live_events_unlocked);
  live_event_unlocked_layout_->SetActive(!screen.loading && screen.live_events_unlocked);
  // The text shows one more than the model's value: 4 reads as 5.
  unlock_text_->SetLocalisedParams({{"Rank", screen.campaigns_unlock_rank + 1}});

  missions_.Show(*mission_pool_, *mission_layout_, screen.mission_summaries);
  campaigns_.Show(*campaign_pool_, *campaign_layout_, screen.campaign_summaries);
  explorations_.Show(*exploration_pool_, *exploration_layout_, screen.exploration_summaries);
  mission_window_->SetActive(!screen.mission_summaries.empty());
  mission_placeholder_->SetActive(screen.mission_summaries.empty());
  campaign_placeholder_->SetActive(screen.campaign_summaries.empty());
  exploration_placeholder_->SetActive(screen.exploration_summaries.empty());
  // Follows a flag of its own, not the list: a visible section without explorations shows its
  // placeholder.
  exploration_section_->SetActive(screen.explorations_visible);
}

}  // namespace OrvikGames::Tamsic
