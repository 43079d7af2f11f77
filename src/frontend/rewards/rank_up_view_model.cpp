/*
 * Leads the player through a rank-up: the new rank, then each reward by itself, then a summary of
 * them all. A new model resets the progress and fills the summary while its panel is still hidden;
 * after that, presses drive the screen. The next buttons go on by one reward, while the onwards
 * button skips to the summary and, once there, closes the dialog. A press that skips or steps on
 * first brings the screen animation to its end, so that the new rank is in place.
 */
#include "rank_up_view_model.h"

#include <utility>

#include "engine/animation/animation.h"
#include "engine/controls/button.h"
#include "engine/layout/layout_groups.h"
#include "engine/layout/lines.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {
namespace {

// Beyond this, more room would only tear them apart.
constexpr float largest_tile = 1.4f;

}  // namespace

void RankUpViewModel::Describe(Fields<RankUpViewModel>& fields) {
  using View = RankUpViewModel;
  fields.Inherit<RankUpRewardParts>();
  fields("rankText", &View::rank_text_)("honourRankSymbol", &View::honour_rank_symbol_)("rankIcon", &View::rank_icon_);
  fields("rankSprite", &View::rank_sprite_)("honourRankSprite", &View::honour_rank_sprite_);
  fields("titleText", &View::title_text_)("rewardPanel", &View::reward_panel_)("rewardTitle", &View::reward_title_);
  fields("rewardDescription", &View::reward_description_)("currencyDescMapping", &View::currency_desc_mapping_);
  fields("onwardsButton", &View::onwards_button_)("onwardsButtonText", &View::onwards_button_text_);
  fields("nextRewardButton", &View::next_reward_button_)("nextButton", &View::next_button_)("wayOn", &View::way_on_);
  fields("summaryPanel", &View::summary_panel_)("summaryRewardLayout", &View::summary_reward_layout_);
  fields("summaryGrid", &View::summary_grid_);
  fields("screenAnimation", &View::screen_animation_)("rewardAnimation", &View::reward_animation_);
  fields("rewardIntro", &View::reward_intro_)("rewardUnlock", &View::reward_unlock_);
}

void RankUpViewModel::Declare(ComponentRules& rules) {
  // Registered by name so that the clip of the screen can call it.
  rules.Operation("UpdateRankNumber", &RankUpViewModel::UpdateRankNumber);
}

void RankUpViewModel::OnEnable() {
  // Both buttons do the same. The subscriptions end with the enabled period, so enabling the view
  // again does not make one press count twice.
  for (const Ref<Button>& button : {next_reward_button_, next_button_}) {
    button->Clicked().Subscribe([this] { ShowNextReward(); }).AddTo(EnablePeriod());
  }
  onwards_button_->Clicked().Subscribe([this] { GoOnwards(); }).AddTo(EnablePeriod());
}

void RankUpViewModel::OnModelChanged() {
  audio_service_->TriggerEvent("ui_rank_up");
  screen_animation_->Play();
  // The list and the index must be renewed before LayoutReward and FitSummary, which read them.
  rewards_ = RewardsOf(*Model());
  reward_index_ = 0;
  showing_summary_ = has_left_ = false;
  summary_panel_->SetActive(false);
  LayoutReward();
  if (summary_reward_layout_) {
    spawned_rank_up_rewards_.Show(*rank_up_reward_pool_, *summary_reward_layout_, rewards_);
  }
  FitSummary();
  // Starts with the icon as it was before the rank-up; UpdateRankNumber changes it later.
  LayoutRankIcon(Model()->rank, Model()->is_honour_rank);
  ShowText(title_text_, Model()->is_honour_rank ? "HONOUR_RANK_UP_TITLE" : "RANK_UP_TITLE", Model()->localisations);
}

void RankUpViewModel::Finished() {
  // Each tile drops its own pictures on its way to the pool, so what is left to unload is the
  // large view.
  spawned_rank_up_rewards_.Clear(*rank_up_reward_pool_);
  UnloadResources();
}

// Ranks count from 0, and players count them from 1: so the number of the new rank is that of the old one, until here.
void RankUpViewModel::UpdateRankNumber() {
  // For a model with rank 4 the icon starts at 4 and turns to 5 here. The rank that unlocks honour
  // ranks switches to the symbol even if is_honour_rank is false. All of it is worked out from the
  // model, so a second call, from the clip or from a press, changes nothing.
  if (Model()) LayoutRankIcon(Model()->rank + 1, Model()->is_honour_rank || Model()->honour_ranks_unlocked);
}

// An honour rank shows its symbol in place of the number, never both.
void RankUpViewModel::LayoutRankIcon(int rank, bool is_honour_rank) const {
  rank_text_->SetUnlocalisedText(ToText(rank));
  rank_text_->Object().SetActive(!is_honour_rank);
  honour_rank_symbol_->SetActive(is_honour_rank);
  rank_icon_->SetSprite(is_honour_rank ? honour_rank_sprite_ : rank_sprite_);
}

void RankUpViewModel::EnsureScreenAnimationComplete() {
  const Shared<const Clip>& clip = screen_animation_->DefaultClip();
  // Poses the screen as at the last moment of the clip before stopping it; stopping alone could
  // leave it halfway.
  if (clip) screen_animation_->Sample(*clip, clip->length);
  screen_animation_->Stop();
  // The clip may not have reached its own call of this yet.
  UpdateRankNumber();
}

void RankUpViewModel::LayoutReward() {
  // With three rewards, the first two offer "SKIP" and the third "ONWARDS". With none, the sum 0 +
  // 1 is not below 0, so "ONWARDS" shows at once and the panel stays hidden.
  ShowWayOn(reward_index_ + 1 < rewards_.size());
  reward_panel_->SetActive(reward_index_ < rewards_.size());
  if (reward_index_ >= rewards_.size()) return;

  const RankUpRewardModel& reward = *rewards_[reward_index_];
  ShowPicture(reward);
  ShowRewardTexts(reward);
  // Only the first reward has an intro, with the unlock queued behind it. Later ones go straight
  // to the unlock.
  if (reward_index_ > 0) return reward_animation_->PlayClip(reward_unlock_);
  reward_animation_->PlayClip(reward_intro_);
  reward_animation_->QueueClip(reward_unlock_);
}

void RankUpViewModel::ShowRewardTexts(const RankUpRewardModel& reward) const {
  if (reward.reward_type != RankUpRewardType::Currency) {
    ShowText(reward_title_, TitleOf(reward), reward.localisations);
    return ShowText(reward_description_, DescriptionOf(reward), reward.localisations);
  }
  // The name of the currency goes in as a key of its own, to be localised within the sentence,
  // next to the amount.
  reward_title_->SetLocalisedText("RANK_UP_CURRENCY",
                                  {{"Currency", TextKey(TitleOf(reward))}, {"Number", reward.amount}});
  reward_description_->SetLocalisedText(currency_desc_mapping_ ? currency_desc_mapping_->GetTextForFactionId(reward.id)
                                                               : reward.id);
}

// Whoever presses while the new rank still comes up wants to see the rewards, and not to miss the first one.
void RankUpViewModel::ShowNextReward() {
  // Has to be read before the next call, which stops the very clip it asks about.
  const bool was_celebrating = screen_animation_->HasClipToFinish();
  EnsureScreenAnimationComplete();
  // In the summary, or without rewards, a press here can only finish the animation; leaving is up
  // to the onwards button.
  if (showing_summary_ || rewards_.empty()) return;
  // This press is used up by the celebration: the index stays at 0 and the first reward unlocks
  // without its intro.
  if (was_celebrating) return reward_animation_->PlayClip(reward_unlock_);
  // With three rewards, index 2 is the last, as 2 + 1 equals 3, and the summary comes next.
  if (reward_index_ + 1 == rewards_.size()) return ShowSummary();
  ++reward_index_;
  LayoutReward();
}

void RankUpViewModel::GoOnwards() {
  if (showing_summary_ || rewards_.empty()) {
    // Only the first press closes the dialog and plays the sound; others while it closes are
    // ignored. A new model clears the flag.
    if (std::exchange(has_left_, true)) return;
    audio_service_->TriggerEvent("frontend_start");
    return DialogContentRoot::Close(Object(), DialogResult::Abort);
  }
  EnsureScreenAnimationComplete();
  ShowSummary();
}

void RankUpViewModel::ShowSummary() {
  // From here on the next buttons no longer step, and the onwards button leaves.
  showing_summary_ = true;
  reward_panel_->SetActive(false);
  summary_panel_->SetActive(true);
  ShowWayOn(/*can_skip=*/false);
}

void RankUpViewModel::ShowWayOn(bool can_skip) const {
  onwards_button_text_->SetLocalisedText(can_skip ? "SKIP" : "ONWARDS");
  way_on_->Play(can_skip ? "skip" : "onwards");
}

// In as many lines as make them largest.
void RankUpViewModel::FitSummary() const {
  const Vec2 tile = summary_grid_->CellSize();
  // A cell of 200 by 250 in 3 columns and 2 lines, for instance, takes 600 by 500.
  const auto size_of = [&](int columns, int lines) {
    return Vec2{tile.x * static_cast<float>(columns), tile.y * static_cast<float>(lines)};
  };
  // Depends on the number of rewards and the size of the panel, so it is worked out again for a
  // new model and after a resize.
  const LineFit lines =
      FitLines(static_cast<int>(rewards_.size()), summary_panel_->GetRect().size, size_of, largest_tile);
  summary_grid_->SetConstraint(GridLayoutGroup::Constraint::FixedColumnCount, lines.columns);
}

}  // namespace OrvikGames::Tamsic
