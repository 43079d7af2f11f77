/*
 * Declares the mission dialog and the row that it repeats for each tier. Both inherit
 * MissionTierParts, so they show a tier's number and icon by the same code. Rows come from a pool
 * and are reused, which is why a row lets go of its reward in Release.
 */
#pragma once

#include <string>

#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"

#include "followed_stream.h"
#include "mission_models.h"
#include "mission_tier_parts.h"

namespace OrvikGames::Tamsic {

class EventTimer;
class ProgressBar;
class RewardViewModel;
class TextTables;

// A tier in the dialog of a mission.
class MissionRewardViewModel final : public ViewModelOf<MissionRewardModel>, public MissionTierParts {
 public:
  // Nested, so that it can reach the private Release.
  class Pool final : public CustomComponentMemoryPool<MissionRewardViewModel> {
    void OnDespawned(MissionRewardViewModel& row) override { row.Release(); }
  };

  static void Describe(Fields<MissionRewardViewModel>& fields);

 private:
  void OnModelChanged() override;
  void Release();

  Ref<LocalisedText> score_text_;
  Ref<RewardViewModel> reward_;
  Ref<SceneObject> claimed_image_;
  Ref<Image> background_image_;
  Colour background_colour_, background_alt_colour_;
  FollowedStream<RewardModel> reward_model_;
};

// The content of the dialog "MissionScreen".
class MissionScreenViewModel final : public ViewModelOf<MissionScreenModel>, public MissionTierParts {
 public:
  static void Describe(Fields<MissionScreenViewModel>& fields);

 private:
  void OnModelChanged() override;

  std::string KeywordsText() const;
  std::string GoalText() const;

  // For the keywords and the goal, which are put together in code.
  Need<const TextTables> texts_{this};
  Need<MissionRewardViewModel::Pool> mission_reward_pool_{this};

  Ref<LocalisedText> title_text_, description_text_, score_text_, campaign_text_;
  // Hidden where no card is favoured.
  Ref<SceneObject> boost_;
  Ref<LocalisedText> boost_text_;
  Ref<EventTimer> mission_timer_;
  Ref<ProgressBar> progress_bar_;
  // The least fill of the bar once the score has passed the current tier's target; 0.1 unless the
  // scene sets it.
  float fill_amount_offset_ = 0.1f;
  Ref<SceneObject> mission_layout_;
  PooledRows<MissionRewardViewModel::Pool> rewards_;
};

}  // namespace OrvikGames::Tamsic
