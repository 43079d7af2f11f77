#pragma once

#include <vector>

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "season_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class CanvasGroup;
class LocalisedText;
class MappedSpriteImage;
class RewardViewModel;
class SeasonPathView;

// A stage with its rewards: content/events/seasons/stage.xml.
class SeasonArenaStageViewModel final : public ViewModelOf<SeasonArenaStageModel> {
 public:
  class Pool;

  static void Describe(Fields<SeasonArenaStageViewModel>& fields);

  // For its return to the pool.
  void Release();

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowStage();
  void ShowState();
  void ShowRewards();

  Ref<LocalisedText> stage_title_, unlock_value_, claim_text_;
  Ref<MappedSpriteImage> unlock_trophy_image_;
  Ref<Button> claim_button_;
  // As many as there is room for.
  std::vector<Ref<RewardViewModel>> reward_view_models_;
  Ref<CanvasGroup> reward_fade_group_, unlock_value_fade_group_;
  float claimed_alpha_ = 0.5f, locked_alpha_ = 0.5f;
  Ref<SceneObject> claim_glow_, locked_overlay_, current_stage_layout_;
  // The way to this stage, and on from it.
  Ref<SceneObject> previous_reward_complete_, next_reward_, next_reward_complete_;
  std::vector<Ref<SeasonPathView>> paths_;

  Shared<SeasonArenaStageModel> shown_;
  Subscriptions rewards_;
};

class SeasonArenaStageViewModel::Pool final : public CustomComponentMemoryPool<SeasonArenaStageViewModel> {
  void OnDespawned(SeasonArenaStageViewModel& stage) override { stage.Release(); }
};

}  // namespace OrvikGames::Tamsic
