/*
 * Draws the parts of a battle pass, each from its own model: track headings, levels, tiers with
 * their rewards, and the treasury. A tier takes one tile for each reward from a pool and binds it
 * to the source of that reward, so tiles fill in independently of each other. Clicks go back
 * through callbacks in the models. As views are reused, each drawing also has to undo what the
 * former model left behind.
 */
#include "battlepass_row_views.h"

#include <utility>

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/roman_numerals.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/reward_model.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/controls/progress_bar.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

// --- The heading of a track

void BattlepassHeadingViewModel::Describe(Fields<BattlepassHeadingViewModel>& fields) {
  fields("freeText", &BattlepassHeadingViewModel::free_text_)("soldText", &BattlepassHeadingViewModel::sold_text_);
}

void BattlepassHeadingViewModel::OnModelChanged() {
  // Both texts are set each time, one of them to nothing, so that a reused heading does not show
  // two titles.
  free_text_->SetUnlocalisedText(Model()->starts_unlocked ? Model()->title : "");
  sold_text_->SetUnlocalisedText(Model()->starts_unlocked ? "" : Model()->title);
}

// --- A level

void BattlepassLevelViewModel::Describe(Fields<BattlepassLevelViewModel>& fields) {
  using Self = BattlepassLevelViewModel;
  fields("levelText", &Self::level_text_)("unlockPanel", &Self::unlock_panel_)("unlockTimer", &Self::unlock_timer_);
}

void BattlepassLevelViewModel::OnModelChanged() {
  level_text_->SetLocalisedParams({{"Level", Model()->level_number}});
  // A level without an unlock time hides the panel, and the timer behind it keeps its old value
  // unseen.
  unlock_panel_->SetActive(Model()->unlock_time.has_value());
  if (Model()->unlock_time) unlock_timer_->SetTimestamp(*Model()->unlock_time);
}

// --- A reward

void BattlepassRewardViewModel::Describe(Fields<BattlepassRewardViewModel>& fields) {
  using Self = BattlepassRewardViewModel;
  // The fields of the shared reward parts have to be described too, since RewardLayout is handed
  // this tile to fill.
  fields.Inherit<RewardParts>();
  fields("claimButton", &Self::claim_button_)("claimedBG", &Self::claimed_bg_)("claimableBG", &Self::claimable_bg_);
  fields("unclaimableBG", &Self::unclaimable_bg_)("lockIcon", &Self::lock_icon_);
  fields("rarityGlowImage", &Self::rarity_glow_image_)("rarityColours", &Self::rarity_colours_);
}

void BattlepassRewardViewModel::OnStart() {
  Forward(claim_button_->Clicked(), &BattlepassRewardModel::on_reward_clicked);
}

void BattlepassRewardViewModel::OnModelChanged() {
  RewardHelper::RewardLayout(*Model()->reward_model, *this, Object());
  // Claimed wins over claimable, so the two backgrounds cannot show together.
  const bool is_claimed = Model()->reward_model->claimed, is_claimable = Model()->claimable && !is_claimed;
  const bool is_empty = Model()->reward_model->reward_type == RewardType::None;
  claim_button_->Object().SetActive(is_claimable);
  claimed_bg_->SetActive(is_claimed);
  claimable_bg_->SetActive(is_claimable);
  // The rest: a real reward that is neither claimed nor ready. An empty place gets neither this
  // background nor the lock.
  unclaimable_bg_->SetActive(!is_claimable && !is_claimed && !is_empty);
  lock_icon_->SetActive(Model()->locked && !is_empty);
  ShowRarity();
}

void BattlepassRewardViewModel::ShowRarity() const {
  const Rarity rarity = Model()->reward_model->rarity;
  // An invalid rarity means no glow.
  rarity_glow_image_->Object().SetActive(rarity != Rarity::Invalid);
  // The colours are optional; without them the image keeps the one it has.
  if (rarity_colours_) rarity_glow_image_->SetColour(rarity_colours_->GetColourForId(NameOf(rarity)));
}

// --- A tier

void BattlepassTierViewModel::Describe(Fields<BattlepassTierViewModel>& fields) {
  using Self = BattlepassTierViewModel;
  fields("progressBar", &Self::progress_bar_)("tierText", &Self::tier_text_);
  fields("rewardLayout", &Self::reward_layout_);
}

void BattlepassTierViewModel::OnModelChanged() {
  // Stores the new model and compares it with the former in one step. Drawing the same one again
  // would drop the bindings and empty the tiles for nothing.
  if (std::exchange(drawn_, Model()) == Model()) return;
  progress_bar_->SetProgress(Model()->stage_progress);
  // The first tier has number 0 and is shown as I.
  tier_text_->SetUnlocalisedText(ConvertToNumeral(Model()->tier_number + 1));
  // Must come before the tiles are handed out anew, or an old binding could still write its reward
  // into a tile that now stands for another.
  bindings_.Clear();
  const auto& rewards = Model()->battlepass_reward_models;
  // Each tile is drawn when its own reward is known.
  rewards_.Show(*reward_pool_, *reward_layout_, std::vector<Shared<BattlepassRewardModel>>(rewards.size()));
  // Relies on Show having laid out as many tiles as there are rewards, in the same order.
  for (std::size_t i = 0; i < rewards.size(); ++i) ViewModel::Bind(*rewards_.All()[i], rewards[i]).AddTo(bindings_);
}

void BattlepassTierViewModel::UnloadResources() {
  // Forgets the model, so that a reused tier is drawn even if it gets the same one again.
  drawn_ = nullptr;
  // The bindings end before the tiles unload, or a late reward could fill a tile that was just
  // emptied.
  bindings_.Clear();
  for (const Ref<BattlepassRewardViewModel>& view : rewards_.All()) view->UnloadResources();
}

// --- The treasury

void BattlepassTreasuryViewModel::Describe(Fields<BattlepassTreasuryViewModel>& fields) {
  using Self = BattlepassTreasuryViewModel;
  fields("progressBar", &Self::progress_bar_)("claimedText", &Self::claimed_text_);
  fields("availableText", &Self::available_text_)("description", &Self::description_);
  fields("claimButton", &Self::claim_button_)("callToAction", &Self::call_to_action_);
  fields("callToActionText", &Self::call_to_action_text_);
}

void BattlepassTreasuryViewModel::OnStart() {
  Forward(claim_button_->Clicked(), &BattlepassTreasuryModel::on_treasury_claim_clicked);
}

void BattlepassTreasuryViewModel::OnModelChanged() {
  progress_bar_->SetProgress(Model()->progress);
  claimed_text_->SetAmount(Model()->claimed);
  available_text_->SetAmount(Model()->available);
  description_->SetUnlocalisedText(Model()->description);
  // The button and the call to action follow the same condition, so the player is not called to a
  // button that does nothing.
  claim_button_->SetInteractable(Model()->claimable > 0);
  call_to_action_->SetActive(Model()->claimable > 0);
  call_to_action_text_->SetAmount(Model()->claimable);
}

}  // namespace OrvikGames::Tamsic
