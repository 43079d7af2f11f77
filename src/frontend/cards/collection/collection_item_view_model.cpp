/*
 * Draws one tile as a card, an empty slot or a locked slot, and answers a tap according to the
 * role of the card. Show and ShowLockedSlot both pass through SetCard, which wipes what the
 * previous occupant left, and then ShowPanels; Draw follows if there is a card. Tiles are used
 * again for other cards, so every drawing step sets its parts both on and off. OfferToFill and
 * MarkUnfit add to what Show has set and must come after it. Configuration, player rank and
 * language arrive by subscription, perhaps while the tile has no card, so their handlers check for
 * one.
 */
#include "frontend/cards/collection/collection_item_view_model.h"

#include <algorithm>
#include <utility>

#include "api/records/player_profile.h"
#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/controls/event_trigger.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/config/i_config_service.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/i_collection_item_context_menu_service.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/contracts/i_wildcard_service.h"
#include "game/cards/character_model.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/progress_bar.h"
#include "ui/mappings/id_mappings.h"
#include "ui/tooltips/tooltip_helper.h"

namespace OrvikGames::Tamsic {

void CollectionItemViewModel::Describe(Fields<CollectionItemViewModel>& fields) {
  using Self = CollectionItemViewModel;
  fields("cardPanel", &Self::card_panel_)("emptySlotPanel", &Self::empty_slot_panel_);
  fields("lockedSlotPanel", &Self::locked_slot_panel_)("slotUnlockRankLabel", &Self::slot_unlock_rank_label_);
  fields("slotUnlockRankLabelPanel", &Self::slot_unlock_rank_label_panel_);
  fields("slotUnlockTrigger", &Self::slot_unlock_trigger_)("itemButton", &Self::item_button_);
  fields("cardImage", &Self::card_image_)("nameText", &Self::name_text_)("edge", &Self::edge_);
  fields("rarityColours", &Self::rarity_colours_)("titlePanel", &Self::title_panel_)("titleText", &Self::title_text_);
  fields("levelBackground", &Self::level_background_);
  fields("levelBackgroundIconMapping", &Self::level_background_icon_mapping_);
  fields("upgradeProgressPanel", &Self::upgrade_progress_panel_)("upgradeablePanel", &Self::upgradeable_panel_);
  fields("upgradeText", &Self::upgrade_text_)("upgradeProgressSlider", &Self::upgrade_progress_slider_);
  fields("pointsPanel", &Self::points_panel_)("pointsText", &Self::points_text_)("readyPanel", &Self::ready_panel_);
  fields("readyBuffSign", &Self::ready_buff_sign_)("readyNerfSign", &Self::ready_nerf_sign_);
  fields("readyIcon", &Self::ready_icon_)("readyIconMapping", &Self::ready_icon_mapping_);
  fields("newPanel", &Self::new_panel_)("boostedHighlight", &Self::boosted_highlight_);
  fields("boostedSign", &Self::boosted_sign_);
  fields("overridenLock", &Self::overriden_lock_)("defeatedOverlay", &Self::defeated_overlay_);
  fields("unfitSign", &Self::unfit_sign_);
  fields("lockedOverlay", &Self::locked_overlay_)("highlight", &Self::highlight_);
  fields("unlockRankPanel", &Self::unlock_rank_panel_)("unlockRankLabel", &Self::unlock_rank_label_);
  fields("lockedCardTint", &Self::locked_card_tint_)("defeatedTint", &Self::defeated_tint_);
}

void CollectionItemViewModel::Configuration::Describe(Fields<Configuration>& fields) {
  fields("highlightDeckOptions", &Configuration::highlights_deck_options);
  fields("highlightCollectionUpgradeable", &Configuration::highlights_upgradeable);
}

void CollectionItemViewModel::OnStart() {
  item_button_->Clicked().Subscribe([this] { OnTapped(); }).AddTo(Lifetime());
  const auto configure = [this](const Configuration& configuration) {
    configuration_ = configuration;
    UpdateHighlight();
  };
  config_->GetConfig<Configuration>("/frontend").Subscribe(configure).AddTo(Lifetime());
  const auto take_rank = [this](const Shared<const PlayerProfile>& profile) {
    player_rank_ = profile->rank;
    UpdateRankLock();
  };
  game_state_repository_->PlayerProfile().Subscribe(take_rank).AddTo(Lifetime());
  // The amounts are set as finished text, so a change of language has to format them again.
  const auto group_digits_anew = [this] {
    if (card_) DrawProgress();
  };
  Lifetime().Add(texts_->OnLanguageChanged(group_digits_anew));

  // Reads the rank when the tooltip is asked for, so one registration serves the tile through all
  // its later uses. Rank 0 gives an empty handle; ranks count from 0 and are shown from 1, so 4 is
  // shown as 5.
  const auto explain_slot = [this] {
    if (slot_unlock_rank_ == 0) return TooltipHandle();
    return tooltips_->ShowTooltip({.text = "SEASON_UNLOCKS_AT_RANK",
                                   .loc_params = {{"Number", slot_unlock_rank_ + 1}},
                                   .target = slot_unlock_rank_label_panel_});
  };
  if (slot_unlock_trigger_) TooltipHelper::CreateTooltipEvents(*slot_unlock_trigger_, *this, explain_slot);
}

// --- What it shows

void CollectionItemViewModel::Show(Shared<CharacterModel> card, CollectionItemRole role,
                                   const std::vector<std::string>& boosted_keywords, const std::string& wildcard_id) {
  // The parameter is moved from here on; the lines below have to use card_.
  SetCard(std::move(card), role);
  wildcard_id_ = wildcard_id;
  const auto is_boosted = [&](const std::string& keyword) { return std::ranges::count(boosted_keywords, keyword) > 0; };
  ShowPanels(/*is_locked_slot=*/false, card_ && std::ranges::any_of(card_->Keywords(), is_boosted));
  if (card_) Draw();
}

// Who has fallen is marked already.
void CollectionItemViewModel::MarkUnfit() {
  // Needs a card, and has to follow Show, because Draw turns this sign off and sets the tint anew.
  unfit_sign_->SetActive(!card_->is_defeated);
  locked_overlay_->SetActive(false);
  Ref(card_image_->Object().GetComponent<Image>())->SetColour(defeated_tint_);
}

void CollectionItemViewModel::OfferToFill(Delegate<> on_clicked) {
  on_empty_slot_clicked_ = std::move(on_clicked);
  // ShowPanels has asked this already, but at that time the handler was still cleared and an empty
  // slot could not be tapped.
  item_button_->SetInteractable(CanBeTapped());
}

void CollectionItemViewModel::ShowLockedSlot(int unlock_rank) {
  SetCard(nullptr, role_);
  // Must follow SetCard, which resets the rank to 0.
  slot_unlock_rank_ = unlock_rank;
  ShowPanels(/*is_locked_slot=*/true, /*is_boosted=*/false);
  slot_unlock_rank_label_panel_->SetActive(unlock_rank > 0);
  slot_unlock_rank_label_->SetUnlocalisedText(ToText(unlock_rank + 1));
}

// The menu is about the card as it was.
void CollectionItemViewModel::SetCard(Shared<CharacterModel> card, CollectionItemRole role) {
  // Compares the models, not their ids: showing the same model again leaves an open menu alone.
  // The test has to stand before the move below.
  if (card != card_) context_menu_->HideMenu(Object());
  card_ = std::move(card);
  role_ = role;
  slot_unlock_rank_ = 0;
  // Otherwise a tile that was an empty slot could carry its old handler into its next use.
  on_empty_slot_clicked_.Clear();
  if (!card_) UnloadCardImage();
}

void CollectionItemViewModel::ShowPanels(bool is_locked_slot, bool is_boosted) {
  card_panel_->SetActive(card_ != nullptr);
  // Exactly one of the three panels is on: a card, a locked slot or, with neither, an empty slot.
  empty_slot_panel_->SetActive(!card_ && !is_locked_slot);
  locked_slot_panel_->SetActive(is_locked_slot);
  boosted_highlight_->SetActive(is_boosted);
  boosted_sign_->SetActive(is_boosted);
  item_button_->SetInteractable(CanBeTapped());
  UpdateHighlight();
}

void CollectionItemViewModel::Draw() {
  DrawPicture();
  DrawLevel();
  DrawForDeck();
  DrawProgress();
  new_panel_->SetActive(role_ == CollectionItemRole::Collection && card_->seen == false);
  overriden_lock_->SetActive(card_->is_deck_override);
  defeated_overlay_->SetActive(card_->is_defeated);
  // Takes back what MarkUnfit did for an earlier card; the caller marks the tile again if needed.
  unfit_sign_->SetActive(false);
  UpdateRankLock();
}

void CollectionItemViewModel::DrawPicture() {
  // Stores the new id and compares the old one in a single step, so a tile that gets the same card
  // again does not load its picture twice.
  if (std::exchange(pictured_id_, card_->id) != card_->id) {
    card_image_->SetAsset(card_->id, AssetType::CharacterImage);
  }
  // Defeat goes before the lock: a defeated card gets the defeated tint even if it is not
  // unlocked.
  const Colour tint = card_->is_defeated ? defeated_tint_ : IsUnlocked() ? Colour() : locked_card_tint_;
  Ref(card_image_->Object().GetComponent<Image>())->SetColour(tint);
  const std::string& name = card_->character->name;
  if (!IsNamed()) return name_text_->SetLocalisedText("INVALID_CHARACTER_TITLE");
  // The name is both the key and the fallback, so a name without a translation is still shown.
  name_text_->SetLocalisedText(name, {}, name, /*localise_fallback_string=*/false, /*is_localisation_service=*/true);
}

void CollectionItemViewModel::DrawLevel() {
  title_panel_->SetActive(IsUnlocked());
  // Levels are shown from 1: a card without upgrades reads 1, one with three reads 4.
  title_text_->SetUnlocalisedText(ToText(card_->num_upgrades + 1));
  const std::string rarity = IsNamed() ? std::string(NameOf(card_->rarity)) : "";
  if (level_background_icon_mapping_) {
    level_background_->SetSprite(level_background_icon_mapping_->GetIconForObjectiveId(rarity));
  }
  // Without a colour table the edge and the background keep the colours they have.
  if (!rarity_colours_) return;
  edge_->SetColour(rarity_colours_->GetColourForId(rarity));
  level_background_->SetColour(rarity_colours_->GetColourForId(rarity));
}

void CollectionItemViewModel::DrawForDeck() {
  const bool is_for_deck = role_ != CollectionItemRole::Collection;
  // Negative points hide the panel, while 0 is a cost like any other and is shown.
  points_panel_->SetActive(is_for_deck && card_->points >= 0);
  points_text_->SetUnlocalisedText(ToText(card_->points));
  const Character& record = *card_->character;
  ready_panel_->SetActive(is_for_deck && !record.ready.empty());
  ready_buff_sign_->SetActive(record.ready_buff);
  ready_nerf_sign_->SetActive(!record.ready_buff);
  if (ready_icon_mapping_) ready_icon_->SetSprite(ready_icon_mapping_->GetIconForObjectiveId(record.ready));
}

void CollectionItemViewModel::DrawProgress() {
  const int owned = card_->Owned(), needed = card_->CardsNeededToUpgrade();
  upgrade_progress_panel_->SetActive(IsUnlocked() && !card_->hide_upgrade_progress);
  upgradeable_panel_->SetActive(card_->GotEnoughCardsForUpdate());
  // Nothing needed gives an empty bar and avoids a division by zero. Spare cards do not overfill
  // it: 3 of 10 gives 0.3, 12 of 10 stays at 1.
  upgrade_progress_slider_->SetProgress(
      needed > 0 ? std::min(static_cast<float>(owned) / static_cast<float>(needed), 1.f) : 0);
  if (!IsNamed()) return upgrade_text_->SetUnlocalisedText("?/?");
  // At the highest level there is no next target, so a word replaces the fraction.
  if (card_->num_upgrades >= card_->MaxLevel()) return upgrade_text_->SetLocalisedText("MAX_LEVEL");
  upgrade_text_->SetUnlocalisedText(Format("{0}/{1}", texts_->Amount(owned), texts_->Amount(needed)));
}

void CollectionItemViewModel::UpdateRankLock() {
  // Applies in the collection only, and also if the player owns the card. With rank 3 and tier 5
  // the card is locked and its label reads 6, since ranks are shown from 1.
  const bool is_locked = card_ && role_ == CollectionItemRole::Collection && player_rank_ < card_->unlock_tier;
  unlock_rank_panel_->SetActive(is_locked);
  if (is_locked) unlock_rank_label_->SetUnlocalisedText(ToText(card_->unlock_tier + 1));
  // The rank panel takes the place of the general overlay, so the two are not shown together.
  locked_overlay_->SetActive(card_ && !IsUnlocked() && !is_locked);
}

void CollectionItemViewModel::UpdateHighlight() {
  const bool is_option = configuration_.highlights_deck_options && role_ == CollectionItemRole::DeckOption;
  // The test of card_ has to stand before the call, since this also runs for empty and locked
  // slots.
  const bool is_upgradeable = configuration_.highlights_upgradeable && role_ == CollectionItemRole::Collection &&
                              card_ && card_->GotEnoughCardsForUpdate();
  highlight_->SetActive(card_ && (is_option || is_upgradeable));
}

void CollectionItemViewModel::UnloadCardImage() {
  context_menu_->HideMenu(Object());
  card_image_->UnloadResources();
  // Without this DrawPicture would take the picture for present when the same card returns, and
  // would not load it.
  pictured_id_.clear();
}

// --- What a tap does

bool CollectionItemViewModel::IsNamed() const {
  return !card_->character->name.empty();
}

bool CollectionItemViewModel::IsUnlocked() const {
  // A card that the deck overrides counts as unlocked even if the player owns none. When a
  // wildcard is to be spent, the card must also be one that a wildcard can upgrade.
  return (card_->quantity > 0 || card_->is_deck_override) &&
         (role_ != CollectionItemRole::WildcardChooseCard || card_->IsWildcardUpgradeable());
}

bool CollectionItemViewModel::CanBeTapped() const {
  // An empty slot can be tapped only after OfferToFill; a locked one has no handler, because
  // SetCard cleared it.
  if (!card_) return bool(on_empty_slot_clicked_);
  // Whatever is in a deck can be taken out.
  if (role_ == CollectionItemRole::DeckMember) return true;
  // The collection also opens cards that the player does not own yet; the other roles need an
  // unlocked one. A card without a name or a defeated one stays closed in both cases.
  return (IsUnlocked() || role_ == CollectionItemRole::Collection) && IsNamed() && !card_->is_defeated;
}

void CollectionItemViewModel::OnTapped() {
  // CanBeTapped keeps the button off as long as this handler is empty.
  if (!card_) return on_empty_slot_clicked_();
  switch (role_) {
    case CollectionItemRole::DeckOption:
    case CollectionItemRole::DeckMember:
      return ShowMenu();
    case CollectionItemRole::Preview:
      card_viewer_->ShowCardViewer(card_);
      return;
    case CollectionItemRole::WildcardChooseCard:
      return wildcards_->ShowWildcardSpendSequence(wildcard_id_, card_, /*is_from_upgrade_screen=*/false);
    // Reached by the cards of the collection, whose upgrade screen also serves those not yet
    // owned.
    default:
      card_viewer_->ShowUpgradeScreen(card_, /*preview=*/false);
  }
}

void CollectionItemViewModel::ShowMenu() {
  const bool can_upgrade = card_->GotEnoughCardsForUpdate() && !card_->hide_upgrade_progress;
  // Select is for cards that may join the deck, remove for its members unless the deck overrides
  // them. Upgrade and info exclude each other, since one needs can_upgrade and the other its
  // opposite.
  const CollectionItemContextMenuModel model = {
      .character = card_,
      .select_button_enabled = role_ == CollectionItemRole::DeckOption,
      .upgrade_button_enabled = can_upgrade && IsNamed() && !card_->is_defeated,
      .remove_button_enabled = role_ == CollectionItemRole::DeckMember && !card_->is_deck_override,
      .info_button_enabled = IsNamed() && !can_upgrade};
  // The tile's own object marks the place of the menu; SetCard passes the same object to HideMenu
  // when the card changes.
  context_menu_->ShowMenu(Object(), std::make_shared<CollectionItemContextMenuModel>(model));
}

}  // namespace OrvikGames::Tamsic
