#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "campaign_summary_view_model.h"
#include "event_list_models.h"

namespace OrvikGames::Tamsic {

class EventTimer;
class LocalisedText;

// The frame of an exploration in the list of events, with a tile for each of its stages.
class ExplorationSummaryViewModel final : public ViewModelOf<ExplorationSummaryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<ExplorationSummaryViewModel> {
    void OnDespawned(ExplorationSummaryViewModel& frame) override { frame.stages_.Clear(*frame.stage_pool_); }
  };

  static void Describe(Fields<ExplorationSummaryViewModel>& fields);

 private:
  void OnModelChanged() override;
  void ShowTime() const;

  Need<CampaignSummaryViewModel::Pool, "ExplorationStageSummary"> stage_pool_{this};

  Ref<LocalisedText> title_;
  Ref<EventTimer> countdown_;
  Ref<SceneObject> stage_container_;
  EventTiles<CampaignSummaryModel, CampaignSummaryViewModel::Pool> stages_;
};

}  // namespace OrvikGames::Tamsic
