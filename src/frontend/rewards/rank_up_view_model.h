#pragma once

#include <cstddef>
#include <vector>

#include "foundation/pools/pooled_rows.h"
#include "frontend/rewards/rank_up_view.h"

#include "rank_up_reward_view_model.h"

namespace OrvikGames::Tamsic {

class Animation;
class Button;
class GridLayoutGroup;
class IAudioService;
struct Clip;

// Celebrates the new rank, presents each reward on its own, and then all of them together.
class RankUpViewModel final : public RankUpView, public RankUpRewardParts {
 public:
  static void Describe(Fields<RankUpViewModel>& fields);
  static void Declare(ComponentRules& rules);

  void Finished() override;

  // From the old rank to the new one: called by the clip of the screen, at its height.
  void UpdateRankNumber();
  // As it is when its clip is over, for a player who does not wait for that.
  void EnsureScreenAnimationComplete();

 private:
  void OnEnable() override;
  void OnModelChanged() override;
  void LayoutRankIcon(int rank, bool is_honour_rank) const;
  void LayoutReward();
  void ShowRewardTexts(const RankUpRewardModel& reward) const;

  void OnResized() override { FitSummary(); }

  void ShowNextReward();
  void GoOnwards();
  void ShowSummary();
  void ShowWayOn(bool can_skip) const;
  void FitSummary() const;

  Need<IAudioService> audio_service_{this};
  Need<RankUpRewardViewModel::Pool> rank_up_reward_pool_{this};

  Ref<LocalisedText> rank_text_, title_text_;
  Ref<SceneObject> honour_rank_symbol_;
  Ref<Image> rank_icon_;
  Shared<const Sprite> rank_sprite_, honour_rank_sprite_;

  Ref<SceneObject> reward_panel_;
  Ref<LocalisedText> reward_title_, reward_description_;
  Shared<const IdToTextMapping> currency_desc_mapping_;

  // The next reward comes with a press anywhere, and with a button that says so.
  Ref<Button> onwards_button_, next_reward_button_, next_button_;
  Ref<LocalisedText> onwards_button_text_;
  // Lets what leads on catch the eye before what skips.
  Ref<Animation> way_on_;
  Ref<SceneObject> summary_panel_, summary_reward_layout_;
  Ref<GridLayoutGroup> summary_grid_;
  Ref<Animation> screen_animation_, reward_animation_;
  Shared<const Clip> reward_intro_, reward_unlock_;

  std::vector<Shared<RankUpRewardModel>> rewards_;
  std::size_t reward_index_ = 0;
  bool showing_summary_ = false, has_left_ = false;
  PooledRows<RankUpRewardViewModel::Pool> spawned_rank_up_rewards_;
};

}  // namespace OrvikGames::Tamsic
