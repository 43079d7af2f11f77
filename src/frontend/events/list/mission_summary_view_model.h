#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "followed_stream.h"
#include "mission_models.h"
#include "mission_tier_parts.h"

namespace OrvikGames::Tamsic {

class Button;
class EventTimer;
class ProgressBar;
class RewardViewModel;

// The tile of a mission in the list of events. All of it is the button.
class MissionSummaryViewModel final : public ViewModelOf<MissionSummaryModel>, public MissionTierParts {
 public:
  class Pool final : public CustomComponentMemoryPool<MissionSummaryViewModel> {
    void OnDespawned(MissionSummaryViewModel& tile) override { tile.Release(); }
  };

  static void Describe(Fields<MissionSummaryViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  void ShowProgress() const;
  void ShowReward();
  void Release();

  Ref<Button> button_;
  Ref<LocalisedText> title_text_, description_text_, progress_text_;
  Ref<EventTimer> mission_timer_;
  Ref<ProgressBar> progress_image_;
  float fill_amount_offset_ = 0.1f;
  // While there is something to claim.
  Ref<SceneObject> reward_particle_system_;
  // One of the two is shown, depending on the kind of reward.
  Ref<RewardViewModel> reward_card_, reward_icon_;
  FollowedStream<RewardModel> reward_;
};

}  // namespace OrvikGames::Tamsic
