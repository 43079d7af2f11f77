/*
 * Draws the summary of the cages, the screen of one cage and the screen of one battle, and passes
 * clicks back. Data goes one way: a new model arrives and OnModelChanged writes all of it to the
 * controls. Clicks go the other way: OnStart ties each button once to a delegate of the model, and
 * whoever made the model decides what follows. The two screens share the drawing of faction and
 * reward through CageParts.
 */
#include "selection_view_models.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/draw/texture.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/reward_view_model.h"
#include "ui/controls/mapped_sprite_image.h"
#include "ui/controls/progress_bar.h"

namespace OrvikGames::Tamsic {
namespace {

// The buttons beside a picture lead to its neighbours.
template <class View, class Model>
Subscription ForwardStep(const Ref<Button>& button, const View& view, Delegate<bool> Model::*callback, bool is_next) {
  // The model is looked up at each click, so one subscription serves every later model, and a
  // click before the first model does nothing. The view is captured by reference: the subscription
  // must end before the view does, which is why the callers add it to their Lifetime().
  return button->Clicked().Subscribe([=, &view] {
    if (const Shared<Model> model = view.Model()) ((*model).*callback)(is_next);
  });
}

}  // namespace

void TrainingSummaryViewModel::Describe(Fields<TrainingSummaryViewModel>& fields) {
  fields("factionsCompletedText", &TrainingSummaryViewModel::factions_completed_text_);
}

void TrainingSummaryViewModel::OnModelChanged() {
  // With 3 of 7 cages completed this reads "3/7".
  factions_completed_text_->SetUnlocalisedText(Format("{0}/{1}", Model()->completed_factions, Model()->total_factions));
}

void CageParts::Describe(Fields<CageParts>& fields) {
  fields("factionTitle", &CageParts::faction_title)("factionIcon", &CageParts::faction_icon);
  fields("factionPopupButton", &CageParts::faction_popup_button)("rewardIcon", &CageParts::reward_icon);
}

void CageParts::ShowFaction(const std::string& title, Faction faction) const {
  faction_title->SetUnlocalisedText(title);
  faction_icon->SetSprite(NameOf(faction));
  // Without a faction there is nothing to read about, so the popup cannot be opened.
  faction_popup_button->SetInteractable(faction != Faction::Invalid);
}

void CageParts::ShowReward(const std::optional<Observable<Shared<RewardModel>>>& reward) {
  // The old binding goes first, so that an earlier reward can no longer write to the icon, also
  // when no new reward follows.
  reward_model_.Clear();
  reward_icon->Object().SetActive(reward.has_value());
  // The icon is bound to a stream and not to a single value, so a reward that comes or changes
  // later still reaches it.
  if (reward && reward_icon) reward_model_.Set([&] { return ViewModel::Bind(*reward_icon, *reward); });
}

void FactionSelectionViewModel::Describe(Fields<FactionSelectionViewModel>& fields) {
  using Self = FactionSelectionViewModel;
  // Inherit adds the fields of CageParts, so the shared controls are described in one place for
  // both screens.
  fields.Inherit<CageParts>()("factionDescription", &Self::faction_description_);
  fields("factionBackground", &Self::faction_background_)("progressBar", &Self::progress_bar_);
  fields("progressText", &Self::progress_text_)("nextFactionButton", &Self::next_faction_button_);
  fields("previousFactionButton", &Self::previous_faction_button_);
  fields("factionSelectButton", &Self::faction_select_button_);
}

// Both arrows use the same delegate and differ only in the flag: true for the next faction, false
// for the one before.
void FactionSelectionViewModel::OnStart() {
  ForwardStep(next_faction_button_, *this, &FactionSelectionModel::on_next_faction, true).AddTo(Lifetime());
  ForwardStep(previous_faction_button_, *this, &FactionSelectionModel::on_next_faction, false).AddTo(Lifetime());
  Forward(faction_popup_button->Clicked(), &FactionSelectionModel::on_faction_popup);
  Forward(faction_select_button_->Clicked(), &FactionSelectionModel::on_faction_selected);
}

void FactionSelectionViewModel::OnModelChanged() {
  const FactionSelectionModel& model = *Model();
  const int won = model.battles_completed, total = model.total_battles;
  ShowFaction(model.faction_title, model.faction);
  ShowReward(model.reward);
  faction_description_->SetUnlocalisedText(model.faction_description);
  faction_background_->SetAsset(model.asset_id, AssetType::TrainingCageFactionBanner);
  // The casts keep the fraction: 3 of 8 battles give 0.375, where whole numbers would give 0. A
  // cage without battles gives an empty bar and no division by zero.
  progress_bar_->SetProgress(total > 0 ? static_cast<float>(won) / static_cast<float>(total) : 0);
  progress_text_->SetUnlocalisedText(Format("{0}/{1}", won, total));
  // A cage without battles can be looked at but not entered.
  faction_select_button_->SetInteractable(total > 0);
}

void BattlePipViewModel::Describe(Fields<BattlePipViewModel>& fields) {
  using Self = BattlePipViewModel;
  fields("selected", &Self::selected_)("complete", &Self::complete_)("notAvailable", &Self::not_available_);
  fields("available", &Self::available_)("callToAction", &Self::call_to_action_)("pipButton", &Self::pip_button_);
}

void BattlePipViewModel::OnStart() {
  Forward(pip_button_->Clicked(), &BattlePipModel::on_battle_pip_clicked);
}

// A battle that is available shows either the available or the complete mark, never both. One that
// is not available shows its own mark, and the complete mark beside it if the model says so.
// Selection and a waiting prize are independent of these and can come on top of any of them.
void BattlePipViewModel::OnModelChanged() {
  const BattlePipModel& battle = *Model();
  selected_->SetActive(battle.battle_selected);
  available_->SetActive(battle.battle_available && !battle.battle_complete);
  not_available_->SetActive(!battle.battle_available);
  complete_->SetActive(battle.battle_complete);
  call_to_action_->SetActive(battle.pending_prize);
}

void BattleSelectionViewModel::Describe(Fields<BattleSelectionViewModel>& fields) {
  using Self = BattleSelectionViewModel;
  fields.Inherit<CageParts>()("battleTitle", &Self::battle_title_)("battleBackground", &Self::battle_background_);
  fields("battleDescription", &Self::battle_description_)("rewardText", &Self::reward_text_);
  fields("xpText", &Self::xp_text_)("previousBattleButton", &Self::previous_battle_button_);
  fields("nextBattleButton", &Self::next_battle_button_)("battlePopupButton", &Self::battle_popup_button_);
  fields("battlePipLayout", &Self::battle_pip_layout_)("warButton", &Self::war_button_);
  fields("rewardButton", &Self::reward_button_)("suggestedRank", &Self::suggested_rank_);
  fields("claimableXPSprite", &Self::claimable_xp_sprite_)("claimedXPSprite", &Self::claimed_xp_sprite_);
  fields("xpIcon", &Self::xp_icon_);
}

void BattleSelectionViewModel::OnStart() {
  ForwardStep(next_battle_button_, *this, &BattleSelectionModel::on_next_battle, true).AddTo(Lifetime());
  ForwardStep(previous_battle_button_, *this, &BattleSelectionModel::on_next_battle, false).AddTo(Lifetime());
  Forward(faction_popup_button->Clicked(), &BattleSelectionModel::on_faction_popup);
  Forward(battle_popup_button_->Clicked(), &BattleSelectionModel::on_battle_popup);
  Forward(war_button_->Clicked(), &BattleSelectionModel::on_war_clicked);
  Forward(reward_button_->Clicked(), &BattleSelectionModel::on_reward_claimed);
}

void BattleSelectionViewModel::OnModelChanged() {
  const BattleSelectionModel& battle = *Model();
  ShowFaction(battle.faction_title, battle.faction);
  battle_title_->SetLocalisedParams({{"battleNumber", battle.battle_number}});
  battle_background_->SetAsset(battle.battle_asset_id, AssetType::TrainingCageBanner);
  battle_description_->SetUnlocalisedText(battle.battle_description);
  // The row of pips is rebuilt from the model, which also carries the mark of the selected battle;
  // a layout without a place for pips goes without.
  if (battle_pip_layout_) battle_pips_.Show(*battle_pip_pool_, *battle_pip_layout_, battle.battle_pips);
  suggested_rank_->Object().SetActive(battle.suggested_rank.has_value());
  // The 0 only fills the parameter when no rank is suggested; the line above has then hidden the
  // text, so it is not seen.
  suggested_rank_->SetLocalisedParams({{"rank", battle.suggested_rank.value_or(0)}});
  // The model has a pip for each battle, so an empty list means that there is no battle to read
  // about.
  battle_popup_button_->SetInteractable(!battle.battle_pips.empty());
  war_button_->SetInteractable(battle.can_enter);
  ShowPrize();
}

// A claimed prize outranks a claimable one: if both flags are set, the text is REWARD_CLAIMED and
// the button is off. With only prize_claimable set the text is CLAIM_REWARD and the button works;
// with neither it is WIN_TO_CLAIM and the button is off.
void BattleSelectionViewModel::ShowPrize() {
  const BattleSelectionModel& battle = *Model();
  ShowReward(battle.reward);
  const char* const unclaimed = battle.prize_claimable ? "CLAIM_REWARD" : "WIN_TO_CLAIM";
  reward_text_->SetLocalisedText(battle.prize_claimed ? "REWARD_CLAIMED" : unclaimed);
  reward_button_->SetInteractable(battle.prize_claimable && !battle.prize_claimed);
  xp_text_->SetUnlocalisedText(Format("+{0}", battle.xp_reward));
  // The icon changes only if both sprites are set. With just one, it could switch to a missing
  // sprite, so it keeps the one it has.
  if (claimable_xp_sprite_ && claimed_xp_sprite_) {
    xp_icon_->SetSprite(battle.prize_claimed ? claimed_xp_sprite_ : claimable_xp_sprite_);
  }
}

}  // namespace OrvikGames::Tamsic
