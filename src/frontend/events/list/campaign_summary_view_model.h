#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "campaign_summary_model.h"
#include "followed_stream.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class EnergyRow;
class EventTimer;
class LocalisedText;
class ProgressBar;
class RewardViewModel;

// The tile of a campaign in the list of events, or of a stage in an exploration. All of it is the button.
class CampaignSummaryViewModel final : public ViewModelOf<CampaignSummaryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<CampaignSummaryViewModel> {
    void OnDespawned(CampaignSummaryViewModel& tile) override { tile.Release(); }
  };

  static void Describe(Fields<CampaignSummaryViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  void ShowKind() const;
  void ShowButton() const;
  void ShowStanding() const;
  void ShowEnergy() const;
  void ShowPrize();
  void ShowStage() const;
  void Release();

  Ref<Button> button_;
  Ref<SceneObject> coming_soon_layout_, active_campaign_layout_;
  Ref<LocalisedText> title_text_, subtitle_text_, active_button_text_;
  Ref<DownloadedSprite> background_image_;
  Ref<EventTimer> active_timer_;
  // What belongs only to battles against other players, and what may stand on the banner.
  Ref<SceneObject> pvp_layout_, event_banner_;
  Ref<LocalisedText> event_banner_text_;
  Ref<SceneObject> new_campaign_banner_, position_layout_;
  Ref<LocalisedText> localised_ranking_text_;
  Ref<SceneObject> energy_layout_;
  // One of the two is shown.
  Ref<EnergyRow> energy_row_;
  Ref<SceneObject> daily_energy_;
  Ref<LocalisedText> energy_text_;
  Ref<SceneObject> milestone_progress_container_;
  Ref<ProgressBar> milestone_progress_;
  Ref<LocalisedText> milestone_rank_;
  // Once there is no prize left, the other is shown.
  Ref<RewardViewModel> milestone_prize_preview_;
  Ref<SceneObject> milestones_claimed_;
  Ref<SceneObject> lock_image_;
  Ref<LocalisedText> lock_text_;
  Ref<SceneObject> event_container_, completion_message_container_;
  Ref<LocalisedText> completion_message_;
  FollowedStream<RewardModel> milestone_prize_;
};

}  // namespace OrvikGames::Tamsic
