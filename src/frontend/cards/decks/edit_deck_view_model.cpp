/*
 * Shows the deck editor and passes input on to its model. OnStart wires the buttons and the search
 * field; ShowDeck then fills the screen from one tab in four parts: the cards in the deck, the
 * cards on offer, the totals and the buttons. Settings for the whole screen come from Model(), so
 * it must be set before a deck is shown. Cards that would clash with the deck are taken out here,
 * just before the choices are displayed.
 */
#include "edit_deck_view_model.h"

#include <set>

#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "frontend/cards/collection/collection_item_view_model.h"
#include "ui/controls/configurable_button.h"
#include "ui/controls/progress_bar.h"

#include "deck_filter_button.h"

namespace OrvikGames::Tamsic {
namespace {

// Some cards refuse to fight beside others, whichever of the two came first.
CharacterModels WithoutExcluded(CharacterModels choices, const EditDeckModel& deck) {
  // Both sets are needed because an exclusion may be written on one card alone. If A is in the
  // deck and names B, B is in excluded. If C names A and A says nothing, C is found through
  // present.
  std::set<std::string> excluded, present;
  const auto heed = [&](const CharacterModel& card) {
    present.insert(card.id);
    excluded.insert(card.DeckExclusions().characters.begin(), card.DeckExclusions().characters.end());
  };
  if (deck.warlord) heed(*deck.warlord);
  for (const Shared<CharacterModel>& bodyguard : deck.bodyguards) heed(*bodyguard);
  // The choices came by value, so erasing here leaves the collection in the model untouched.
  std::erase_if(choices, [&](const Shared<CharacterModel>& card) {
    const auto is_present = [&](const std::string& id) { return present.contains(id); };
    return excluded.contains(card->id) || std::ranges::any_of(card->DeckExclusions().characters, is_present);
  });
  return choices;
}

}  // namespace

void EditDeckViewModel::Describe(Fields<EditDeckViewModel>& fields) {
  using View = EditDeckViewModel;
  fields.Inherit<DeckScreen>();
  fields("warlordInDeck", &View::warlord_in_deck_)("bodyguardsInDeck", &View::bodyguards_in_deck_);
  fields("rangedAttackText", &View::ranged_attack_text_)("psychicAttackText", &View::psychic_attack_text_);
  fields("meleeAttackText", &View::melee_attack_text_)("initiativeText", &View::initiative_text_);
  fields("deckStats", &View::deck_stats_)("persistentDeathTooltip", &View::persistent_death_tooltip_);
  fields("pointsRemainingText", &View::points_remaining_text_)("pointsRemainingBar", &View::points_remaining_bar_);
  fields("pointsRemainingFill", &View::points_remaining_fill_);
  fields("tooManyPointsColour", &View::too_many_points_colour_)("regularColour", &View::regular_colour_);
  fields("itemContainer", &View::item_container_)("warlordSection", &View::warlord_section_);
  fields("warlordsList", &View::warlords_list_)("bodyguardList", &View::bodyguard_list_);
  fields("bodyguardNoResults", &View::bodyguard_no_results_)("deckFilterModel", &View::deck_filter_model_);
  fields("searchInput", &View::search_input_);
  fields("sortButton", &View::sort_button_)("filterOnImage", &View::filter_on_image_);
  fields("deployButton", &View::deploy_button_)("confirmButton", &View::confirm_button_);
  fields("dismissButton", &View::dismiss_button_)("clearDefeatedButton", &View::clear_defeated_button_);
  fields("modifierInfoButton", &View::modifier_info_button_);
}

void EditDeckViewModel::OnStart() {
  const auto search = [this](const std::string& text) {
    // Text may change while there is no model, and then there is nobody to tell.
    if (const Shared<EditDecksModel> model = Model()) model->on_search_updated(text);
  };
  search_input_->Changed().Subscribe(search).AddTo(Lifetime());
  Forward(sort_button_->Clicked(), &EditDecksModel::on_sort_clicked);
  Forward(clear_defeated_button_->Clicked(), &EditDecksModel::on_clear_defeated);
  Forward(modifier_info_button_->Clicked(), &EditDecksModel::on_modifiers_clicked);
  Forward(deploy_button_->Clicked(), &EditDecksModel::on_deploy_clicked);
  // Confirming and dismissing lead to the same callback; the two buttons differ in that confirming
  // depends on the verdict.
  Forward(confirm_button_->Clicked(), &EditDecksModel::on_dismiss_clicked);
  Forward(dismiss_button_->Clicked(), &EditDecksModel::on_dismiss_clicked);
  // Closing is subscribed after the callbacks above, so that they come first, while the dialog is
  // still open.
  for (const auto& way_out : {deploy_button_->Clicked(), confirm_button_->Clicked(), dismiss_button_->Clicked()}) {
    CloseOn(way_out);
  }
}

void EditDeckViewModel::ResetScroller() {
  Vec2 position = item_container_->GetPlacement().anchored_position;
  // Only the vertical position goes back to the start; the horizontal one is kept.
  position.y = 0;
  item_container_->Set(&Placement::anchored_position, position);
}

void EditDeckViewModel::ScrollToAddedBodyguard() {
  const Shared<EditDeckModel> deck = ShownDeck();
  // A new bodyguard stands at the end, so with 4 of them the index is 3. Meant for a deck that has
  // at least one, as an empty one would give -1.
  if (deck) bodyguards_in_deck_->ScrollTo(static_cast<int>(deck->bodyguards.size()) - 1);
}

void EditDeckViewModel::Finished() {
  // Emptied without a notice, so that closing the screen does not start another search through the
  // Changed subscription.
  search_input_->SetTextSilently("");
  for (const auto& list : {bodyguards_in_deck_, warlords_list_, bodyguard_list_}) list->ReturnItemsToPool();
  warlord_in_deck_->UnloadCardImage();
}

void EditDeckViewModel::ShowDeck(const EditDeckModel& deck) {
  ShowCards(deck);
  ShowChoices(deck);
  ShowValues(*deck.deck);
  ShowButtons(deck);
}

void EditDeckViewModel::ShowCards(const EditDeckModel& deck) {
  warlord_in_deck_->Show(deck.warlord, CollectionItemRole::DeckMember, Model()->boosted_keywords);
  // Marking follows Show, which puts the card into the item first; an empty place is never unfit.
  if (deck.verdict.IsUnfit(deck.warlord.get())) warlord_in_deck_->MarkUnfit();
  bodyguards_in_deck_->SetModels({.models = deck.bodyguards,
                                  .role = CollectionItemRole::DeckMember,
                                  .empty_slots = std::max(deck.empty_slots, 0),
                                  .locked_slots = std::max(Model()->locked_slots, 0),
                                  .boosted_keywords = Model()->boosted_keywords,
                                  .unfit = deck.verdict.unfit,
                                  .hide_slot_unlock_ranks = Model()->hide_slot_unlock_ranks});
}

// Without a warlord, the player has to choose one first.
void EditDeckViewModel::ShowChoices(const EditDeckModel& deck) {
  const auto show = [this](CollectionItemListViewModel& list, const CharacterModels& cards) {
    list.SetModels(
        {.models = cards, .role = CollectionItemRole::DeckOption, .boosted_keywords = Model()->boosted_keywords});
  };
  // Exclusions thin out the bodyguards alone. The warlords are offered as the model lists them.
  const CharacterModels bodyguards = WithoutExcluded(deck.bodyguard_collection, deck);
  show(*warlords_list_, deck.warlord_collection);
  show(*bodyguard_list_, bodyguards);
  warlord_section_->SetActive(!deck.warlord_collection.empty());
  // With a warlord in place the section moves behind its siblings, and without one it goes to
  // index 0, in front of the bodyguards.
  warlord_section_->SetSiblingIndex(deck.warlord ? warlord_section_->Parent()->Children().size() : 0);
  // Judged by the list after the exclusions, so the notice also appears when every candidate
  // clashes with the deck.
  bodyguard_no_results_->SetActive(bodyguards.empty());
  deck_filter_model_->Object().SetActive(Model()->show_deck_filter_options);
  deck_filter_model_->Show(Model()->deck_filter, deck.warlord ? deck.warlord->faction : Faction::Invalid);
}

void EditDeckViewModel::ShowValues(const DeckModel& deck) {
  ranged_attack_text_->SetAmount(deck.ranged);
  psychic_attack_text_->SetAmount(deck.psychic);
  melee_attack_text_->SetAmount(deck.melee);
  initiative_text_->SetAmount(deck.initiative);

  // With 100 points allowed and 120 used, remaining is -20: the text reads "-20 / 100", both text
  // and bar take the warning colour, and the progress is 1.2. Exactly 100 used leaves 0, which
  // still has the regular colour.
  const int allowed = Model()->max_deck_points, remaining = allowed - deck.points;
  const Colour colour = remaining < 0 ? too_many_points_colour_ : regular_colour_;
  points_remaining_text_->SetUnlocalisedText(Format("{0} / {1}", remaining, allowed));
  points_remaining_text_->TextComponent().SetColour(colour);
  // The lower bound of 1 keeps a limit of 0 from causing a division by zero.
  points_remaining_bar_->SetProgress(static_cast<float>(deck.points) / static_cast<float>(std::max(allowed, 1)));
  points_remaining_fill_->SetColour(colour);
}

void EditDeckViewModel::ShowButtons(const EditDeckModel& deck) {
  // One of the two buttons is visible at a time, in the same role, so both follow can_deploy
  // below.
  deploy_button_->Object().SetActive(!deck.show_confirm);
  confirm_button_->Object().SetActive(deck.show_confirm);
  deploy_button_->SetInteractable(deck.can_deploy);
  confirm_button_->SetInteractable(deck.can_deploy);
  filter_on_image_->SetActive(deck.filter_active);
  clear_defeated_button_->Object().SetActive(deck.show_clear_defeated);
  // The tooltip and the totals take turns: while fallen cards wait to be cleared, the explanation
  // is shown instead of the stats.
  persistent_death_tooltip_->SetActive(deck.show_clear_defeated);
  deck_stats_->SetActive(!deck.show_clear_defeated);
  modifier_info_button_->Object().SetActive(Model()->has_modifiers);
}

}  // namespace OrvikGames::Tamsic
