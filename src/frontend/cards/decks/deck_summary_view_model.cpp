/*
 * Shows the deck summary and passes the player's clicks on to its model. OnStart wires the buttons
 * once, and ShowDeck then fills the widgets from one tab, with ShowWarlord taking the warlord's
 * part. Values that belong to the whole screen, such as the tutorial and the modifiers, are read
 * from Model() and not from the tab. A click on an empty place ends in EditDeck, which goes
 * through the edit button.
 */
#include "deck_summary_view_model.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "frontend/cards/collection/collection_item_view_model.h"
#include "frontend/rewards/trait_views.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void DeckSummaryViewModel::Describe(Fields<DeckSummaryViewModel>& fields) {
  using View = DeckSummaryViewModel;
  fields.Inherit<DeckScreen>();
  fields("warlordName", &View::warlord_name_)("specialRuleTitle", &View::special_rule_title_);
  fields("specialRuleDescription", &View::special_rule_description_);
  fields("warlordDeployItem", &View::warlord_deploy_item_)("bodyguardsDeployList", &View::bodyguards_deploy_list_);
  fields("ftueScreen", &View::ftue_screen_)("ftueDismissButton", &View::ftue_dismiss_button_);
  fields("deployButton", &View::deploy_button_)("editDeckButton", &View::edit_deck_button_);
  fields("dismissButton", &View::dismiss_button_)("modifierInfoButton", &View::modifier_info_button_);
}

void DeckSummaryViewModel::OnStart() {
  // These two buttons leave the dialog open, so they are missing from the ways out below.
  Forward(ftue_dismiss_button_->Clicked(), &DecksSummaryModel::on_ftue_dismiss_clicked);
  Forward(modifier_info_button_->Clicked(), &DecksSummaryModel::on_modifiers_clicked);
  // The search begins before the deck is let go; the others need the place of this dialog.
  Forward(deploy_button_->Clicked(), &DecksSummaryModel::on_deploy_clicked);
  for (const auto& way_out : {deploy_button_->Clicked(), edit_deck_button_->Clicked(), dismiss_button_->Clicked()}) {
    CloseOn(way_out);
  }
  Forward(edit_deck_button_->Clicked(), &DecksSummaryModel::on_edit_deck_clicked);
  Forward(dismiss_button_->Clicked(), &DecksSummaryModel::on_dismiss_clicked);
}

// Gives the bodyguard items back to their pool and lets go of the warlord's image, so that a
// closed screen does not hold on to them.
void DeckSummaryViewModel::Finished() {
  bodyguards_deploy_list_->ReturnItemsToPool();
  warlord_deploy_item_->UnloadCardImage();
}

void DeckSummaryViewModel::ShowWarlord(const DeckSummaryModel& deck) {
  warlord_deploy_item_->Show(deck.warlord, CollectionItemRole::DeckPreview, deck.boosted_keywords);
  // The item is shown even without a warlord and then serves as an empty place that leads to the
  // editor.
  if (!deck.warlord) warlord_deploy_item_->OfferToFill([this] { EditDeck(); });
  // Needs no check of its own, since IsUnfit answers false for a null card.
  if (deck.verdict.IsUnfit(deck.warlord.get())) warlord_deploy_item_->MarkUnfit();
  special_rule_title_->SetActive(deck.warlord != nullptr);
  special_rule_description_->SetTrait(deck.warlord ? deck.warlord->warlord_trait : "");
  // The title and the trait have been dealt with by now, so a deck without a warlord can leave
  // here; the line below reads the warlord.
  if (!deck.warlord) return warlord_name_->SetLocalisedText("INVALID_WARLORD_NAME");
  warlord_name_->SetLocalisedText(deck.warlord->id, {}, card_texts_->NameOf(*deck.warlord),
                                  /*localise_fallback_string=*/false, /*is_localisation_service=*/true);
}

void DeckSummaryViewModel::ShowDeck(const DeckSummaryModel& deck) {
  ShowWarlord(deck);
  // The 1 is the warlord's place. With 5 slots and 2 bodyguards, 5 - 1 - 2 leaves 2 empty places,
  // and a size limit of 7 adds 7 - 5 = 2 locked ones. A deck that is too large would give a
  // negative number, which is cut off at 0.
  const int unlocked = deck.max_deck_slots - 1 - static_cast<int>(deck.bodyguards.size());
  bodyguards_deploy_list_->SetModels({.models = deck.bodyguards,
                                      .role = CollectionItemRole::DeckPreview,
                                      .empty_slots = std::max(unlocked, 0),
                                      .locked_slots = std::max(deck.deck_size_limit - deck.max_deck_slots, 0),
                                      .boosted_keywords = deck.boosted_keywords,
                                      .unfit = deck.verdict.unfit,
                                      .hide_slot_unlock_ranks = deck.hide_slot_unlock_ranks,
                                      .on_empty_slot_clicked = [this] { EditDeck(); }});
  edit_deck_button_->Object().SetActive(deck.can_edit);
  deploy_button_->SetInteractable(deck.can_deploy);
  ftue_screen_->SetActive(Model()->show_ftue);
  modifier_info_button_->Object().SetActive(Model()->has_modifiers);
}

// An empty place is an invitation, too.
void DeckSummaryViewModel::EditDeck() {
  // Clicking the real button runs the subscriptions made in OnStart, so the dialog closes and the
  // editor opens just as if the player had pressed it. When the deck cannot be edited the button
  // is inactive, and the empty place does nothing.
  const Ref<Button> button = edit_deck_button_->ButtonComponent();
  if (button->IsActiveAndEnabled() && edit_deck_button_->IsInteractable()) button->Click();
}

}  // namespace OrvikGames::Tamsic
