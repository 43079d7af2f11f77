/*
 * Draws one stage of the ladder from its model and redraws as little as it can. It remembers the
 * model last shown and compares pointers: the fixed texts, the rewards and the changing state are
 * each drawn by their own method. Release must run before the view is used for another stage,
 * since it forgets that model and frees the reward tiles.
 */
#include "season_arena_stage_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/arenas/season_looks.h"
#include "frontend/rewards/reward_view_model.h"
#include "ui/controls/mapped_sprite_image.h"

#include "season_path_view.h"

namespace OrvikGames::Tamsic {

void SeasonArenaStageViewModel::Describe(Fields<SeasonArenaStageViewModel>& fields) {
  using Self = SeasonArenaStageViewModel;
  fields("stageTitle", &Self::stage_title_)("unlockValue", &Self::unlock_value_)("claimText", &Self::claim_text_);
  fields("unlockTrophyImage", &Self::unlock_trophy_image_)("claimButton", &Self::claim_button_);
  fields("rewardViewModels", &Self::reward_view_models_)("rewardFadeGroup", &Self::reward_fade_group_);
  fields("unlockValueFadeGroup", &Self::unlock_value_fade_group_)("claimedAlpha", &Self::claimed_alpha_);
  fields("lockedAlpha", &Self::locked_alpha_)("claimGlow", &Self::claim_glow_)("lockedOverlay", &Self::locked_overlay_);
  fields("currentStageLayout", &Self::current_stage_layout_)("paths", &Self::paths_);
  fields("previousRewardComplete", &Self::previous_reward_complete_)("nextReward", &Self::next_reward_);
  fields("nextRewardComplete", &Self::next_reward_complete_);
}

void SeasonArenaStageViewModel::OnStart() {
  Forward(claim_button_->Clicked(), &SeasonArenaStageModel::on_arena_stage_clicked);
}

void SeasonArenaStageViewModel::Release() {
  // Once this is empty, the next model counts as new and everything is drawn. Otherwise a view
  // reused for the same stage would keep its unloaded tiles.
  shown_.reset();
  rewards_.Clear();
  for (const Ref<RewardViewModel>& tile : reward_view_models_) tile->UnloadResources();
}

void SeasonArenaStageViewModel::OnModelChanged() {
  const Shared<SeasonArenaStageModel> before = std::exchange(shown_, Model());
  if (before == Model()) return;
  // SeasonLadder copies a row when its state changes, and the copy shares the stage and reward
  // pointers. After a change in trophies, therefore, just ShowState runs.
  if (!before || before->stage != Model()->stage) ShowStage();
  if (!before || before->rewards != Model()->rewards) ShowRewards();
  ShowState();
}

void SeasonArenaStageViewModel::ShowStage() {
  stage_title_->SetKeyOrText(Model()->stage->title);
  unlock_value_->SetAmount(Model()->stage->unlock_value);
  unlock_trophy_image_->SetSprite(TrophyOf(Model()->is_tamsic));
  next_reward_->SetActive(Model()->has_next_stage);
}

void SeasonArenaStageViewModel::ShowRewards() {
  // The old bindings end before the tiles receive new models.
  rewards_.Clear();
  const SeasonArenaStageModel::Rewards& rewards = *Model()->rewards;
  // The number of tiles is fixed. With four tiles and three rewards the last tile is hidden and
  // unloaded; with five rewards the fifth is not shown.
  for (std::size_t i = 0; i < reward_view_models_.size(); ++i) {
    const Ref<RewardViewModel>& tile = reward_view_models_[i];
    tile->Object().SetActive(i < rewards.size());
    if (i < rewards.size()) {
      ViewModel::Bind(*tile, rewards[i]).AddTo(rewards_);
    } else {
      tile->UnloadResources();
    }
  }
}

void SeasonArenaStageViewModel::ShowState() {
  const SeasonArenaStageModel::State& state = Model()->state;
  const bool is_claimable = Model()->IsClaimable();
  // Claimed is tested first, because a claimed stage is normally unlocked too.
  claim_text_->SetLocalisedText(state.reward_claimed ? "CLAIMED" : state.unlocked ? "AVAILABLE" : "GACHA_LOCKED");
  claim_button_->SetInteractable(is_claimable);
  claim_glow_->SetActive(is_claimable);
  // A stage the player has passed stays uncovered even when its reward is already claimed, since
  // the next row is then reached.
  locked_overlay_->SetActive(!is_claimable && !state.current_stage && !state.next_stage_unlocked);
  current_stage_layout_->SetActive(state.current_stage);
  reward_fade_group_->SetAlpha(state.reward_claimed ? claimed_alpha_ : 1);
  unlock_value_fade_group_->SetAlpha(state.unlocked ? 1 : locked_alpha_);
  stage_title_->TextComponent().SetAlpha(state.unlocked || state.current_stage ? 1 : locked_alpha_);
  previous_reward_complete_->SetActive(state.previous_stage_unlocked);
  // The last row of the ladder always counts as full once reached, which sets next_stage_unlocked
  // although nothing follows. The second test keeps the mark off there.
  next_reward_complete_->SetActive(state.next_stage_unlocked && Model()->has_next_stage);
  for (const Ref<SeasonPathView>& path : paths_) path->Show(state.path);
}

}  // namespace OrvikGames::Tamsic
