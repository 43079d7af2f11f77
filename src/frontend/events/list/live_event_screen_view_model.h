/*
 * Joins three lists of tiles on one page. A list has a pool to take tiles from, a layout to put
 * them in and an EventTiles that ties them to the models. OnModelChanged passes the three
 * together, so they must match.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "event_list_models.h"
#include "exploration_summary_view_model.h"
#include "mission_summary_view_model.h"

namespace OrvikGames::Tamsic {

class LocalisedText;

// The menu's page of events: content/events/list/screen.xml.
class LiveEventScreenViewModel final : public ViewModelOf<LiveEventScreenModel> {
 public:
  static void Describe(Fields<LiveEventScreenViewModel>& fields);

 private:
  void OnModelChanged() override;

  Need<MissionSummaryViewModel::Pool> mission_pool_{this};
  // Named, because an exploration's stages use a pool of the same type under another name.
  Need<CampaignSummaryViewModel::Pool, "CampaignSummary"> campaign_pool_{this};
  Need<ExplorationSummaryViewModel::Pool> exploration_pool_{this};

  // One of the three is active at a time.
  Ref<SceneObject> live_event_loading_layout_, live_event_locked_layout_, live_event_unlocked_layout_;
  Ref<LocalisedText> unlock_text_;
  Ref<SceneObject> mission_window_;  // through which the row of missions is seen
  Ref<SceneObject> mission_layout_, campaign_layout_, exploration_layout_;
  Ref<SceneObject> mission_placeholder_, campaign_placeholder_, exploration_placeholder_;
  Ref<SceneObject> exploration_section_;

  EventTiles<MissionSummaryModel, MissionSummaryViewModel::Pool> missions_;
  EventTiles<CampaignSummaryModel, CampaignSummaryViewModel::Pool> campaigns_;
  EventTiles<ExplorationSummaryModel, ExplorationSummaryViewModel::Pool> explorations_;
};

}  // namespace OrvikGames::Tamsic
