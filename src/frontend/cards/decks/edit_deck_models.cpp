/*
 * Builds the model of the deck editor: the tabs, what they contain and the cards that could be
 * added. Create joins the deck state, the deck filter, a card filter and the card data; each
 * change leads to Fill, which sorts the cards and has a short-lived Tabs object make the tabs.
 * Typing in the search field replaces the card filter, which sends the change through the same
 * path. The model object stays the same throughout and is refilled in place.
 */
#include "edit_deck_models.h"

#include <algorithm>

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/constants.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/contracts/i_live_event_service.h"
#include "game/state/game_state_repository.h"

#include "deck_actions.h"

namespace OrvikGames::Tamsic {
namespace {

// What the battle allows, whatever the warlord; null if that decides alone.
std::optional<FilterDefinition> Restriction(const DeckPurpose& purpose, const DeckRules& rules,
                                            const FilterDefinition& chosen) {
  const Campaign* const campaign = CampaignOf(purpose);
  // Three outcomes follow. Neither a campaign nor a training battle with decks gives no
  // restriction, and the warlord decides. Prescribed decks bring the player's deck rules into the
  // filter. A campaign without them narrows by faction if it names one, and otherwise returns the
  // player's own filter, which still counts as a restriction and keeps the warlord's faction out
  // of it.
  if (!campaign && !(purpose.training_battle && purpose.training_battle->decks)) return std::nullopt;
  FilterDefinition filter = chosen;
  if (!campaign || campaign->decks) {
    filter.deck_config = rules.player;
  } else if (const auto& factions = campaign->card_filter0.faction_types; !factions.empty()) {
    // The first faction alone is used, and a name that cannot be parsed becomes Faction::Invalid.
    filter.faction = ParseOrDefault(factions.front(), Faction::Invalid);
  }
  return filter;
}

// Works on its own copy of the filter. With a warlord, his faction replaces one chosen by the
// player; when allies are included, his allegiance is set and the chosen faction stays.
FilterDefinition Suiting(const CharacterModel* warlord, DeckFilter deck_filter, FilterDefinition filter) {
  if (!warlord) return filter;
  if (deck_filter == DeckFilter::IncludeAllies) {
    filter.allegiance = warlord->allegiance;
  } else {
    filter.faction = warlord->faction;
  }
  return filter;
}

// For rules that tie the bodyguards to the warlord's faction.
CardPredicate IsLoyalTo(const CharacterModel* warlord, const FilterDefinition& filter) {
  // A null predicate means that there is no further condition.
  if (!filter.deck_config || !filter.deck_config->warlord_faction_only || !warlord) return nullptr;
  // The predicate keeps a plain pointer to the warlord, so it must be used while that card is
  // alive; OfferFor uses it up at once.
  return [=, rules = filter.deck_config](const CharacterModel& card) { return Admits(*rules, card, warlord); };
}

CharacterModels NotIn(const DeckModel& tab, const CharacterModels& cards) {
  CharacterModels others;
  others.reserve(cards.size());
  std::ranges::copy_if(cards, std::back_inserter(others),
                       [&](const Shared<CharacterModel>& card) { return !Holds(tab, card->id); });
  return others;
}

// The player's own, and those that he is lent.
CharacterModels Usable(const CharacterModels& cards, const DeckOverride* lent) {
  CharacterModels usable;
  // Nothing can be put into a fixed deck, so nothing is offered for it.
  if (IsFixed(lent)) return usable;
  usable.reserve(cards.size());
  std::ranges::copy_if(cards, std::back_inserter(usable), [&](const Shared<CharacterModel>& card) {
    return card->quantity > 0 || IsLent(lent, card->id);
  });
  return usable;
}

}  // namespace

Observable<Shared<EditDecksModel>> EditDeckModels::Create(const DeckPurpose& purpose,
                                                          const Observable<DeckFilter>& deck_filter) {
  const auto filter = std::make_shared<FilterSubject>(std::make_shared<FilterDefinition>());
  // One model serves this whole stream. A receiver that compares pointers sees no difference
  // between two values, though the contents have changed.
  const auto model = std::make_shared<EditDecksModel>();
  SetCallbacks(purpose, filter, *model);
  const auto combine = [](const Shared<const DeckState>& state, DeckFilter deck_filter,
                          const Shared<FilterDefinition>& filter, const Shared<const CardData>& card_data) {
    return Inputs{state, deck_filter, filter, card_data};
  };
  const auto sorted_cards = std::make_shared<SortedCards>();
  const auto fill = [=, this, rules = RulesFor(purpose)](const Inputs& inputs) {
    Fill(purpose, rules, inputs, *sorted_cards, *model);
    return model;
  };
  return CombineLatest(states_->For(purpose), deck_filter | Distinct(), *filter, repository_->CardData(), combine) |
         OncePerFrame() | Map(fill);
}

// There is nothing to be done for on_dismiss_clicked, since the deck is saved however the editor is closed.
void EditDeckModels::SetCallbacks(const DeckPurpose& purpose, const Shared<FilterSubject>& filter,
                                  EditDecksModel& model) {
  model.on_search_updated = [filter](const std::string& text) {
    // The current filter may still be held by the inputs of an earlier Fill, so a changed copy
    // takes its place instead of an edit in place.
    const auto changed = std::make_shared<FilterDefinition>(*filter->Value());
    changed->keyword_search = text;
    filter->OnNext(changed);
  };
  model.on_sort_clicked = [=, this] { collection_->ShowCardFilterOptionsScreen(filter, "edit_deck", false); };
  model.on_deploy_clicked = [=, this] { actions_->Deploy(purpose); };
  model.on_modifiers_clicked = [=, this] {
    live_events_->ShowEventModifiersScreen(purpose.live_event, purpose.stage_index);
  };
}

// The tabs at one moment.
class EditDeckModels::Tabs {
 public:
  // The cards come in the order that the player has chosen.
  Tabs(const DeckPurpose& purpose, const DeckRules& rules, const Inputs& inputs, const CharacterModels& cards,
       const CardTexts& texts, IDeckService& decks)
      : inputs_(inputs),
        state_(*inputs.state),
        texts_(texts),
        rules_(rules),
        lent_(rules.LentDeck(state_.progress.difficulty)),
        decks_(Lend(lent_, rules, state_, decks)),
        usable_(Usable(cards, lent_)),
        cards_(state_.cards, rules, lent_, state_.progress),
        chosen_(inputs.filter->WithoutDeckConfig()),
        restriction_(Restriction(purpose, rules, chosen_)) {
    // What the tabs have in common is gathered here and copied into each of them by MakeTab. One
    // fallen card in any tab turns on show_clear_defeated for every tab.
    common_.filter_active = chosen_.DisplayFilterActive();
    common_.show_confirm = GameModeOf(purpose) == GameMode::FriendlyPvP;
    common_.show_clear_defeated = std::ranges::any_of(decks_->decks, [this](const Shared<DeckModel>& tab) {
      return std::ranges::any_of(state_.progress.defeated, [&](const std::string& id) { return Holds(*tab, id); });
    });
    common_.deck_size_limit = state_.max_deck_slots;
  }

  std::vector<Shared<EditDeckModel>> Make() {
    std::vector<Shared<EditDeckModel>> tabs;
    for (const Shared<DeckModel>& deck : decks_->decks) tabs.push_back(MakeTab(deck));
    return tabs;
  }

 private:
  Shared<EditDeckModel> MakeTab(const Shared<DeckModel>& deck) {
    const auto tab = std::make_shared<EditDeckModel>(common_);
    tab->deck = deck;
    tab->deck_name = deck->deck_name;
    tab->warlord = cards_.Warlord(deck->warlord);
    tab->bodyguards = cards_.Bodyguards(deck->bodyguards);
    // This must come before the next two lines, which take warlords_ and bodyguards_ as it leaves
    // them and drop the cards already in this deck.
    OfferFor(tab->warlord.get());
    tab->warlord_collection = NotIn(*deck, warlords_);
    tab->bodyguard_collection = NotIn(*deck, bodyguards_);
    // The 1 stands for the warlord. With 6 slots and 3 bodyguards, 6 - 3 - 1 leaves 2 places; a
    // deck beyond its limit gives 0.
    tab->empty_slots = std::max(state_.max_deck_slots - static_cast<int>(deck->bodyguards.size()) - 1, 0);
    tab->verdict = Judge(*deck, state_, rules_, lent_);
    // Whoever changes his decks clears all of them.
    if (tab->verdict.MayFight() && common_.show_clear_defeated) tab->verdict.fault = "DECK_FAULT_OTHERS_FALLEN";
    // Read after the fault may have been set above, so a tab that is fit by itself still cannot
    // deploy while another holds a fallen card.
    tab->can_deploy = tab->verdict.MayFight();
    return tab;
  }

  // Tabs with the same warlord share what they offer.
  void OfferFor(const CharacterModel* warlord) {
    const std::string id = warlord ? warlord->id : "";
    // The exchange stores the new id and compares the old one. At first offered_for_ has no value,
    // which equals no id, so the first tab gets its lists even without a warlord.
    if (std::exchange(offered_for_, id) == id) return;
    // A restriction by the battle takes precedence over what would suit the warlord.
    const FilterDefinition filter = restriction_ ? *restriction_ : Suiting(warlord, inputs_.deck_filter, chosen_);
    bodyguards_ = Choose(filter, IsLoyalTo(warlord, filter), /*are_warlords=*/false);
    // One that is lent stays.
    if (!lent_ || !lent_->warlord) warlords_ = Choose(restriction_.value_or(chosen_), nullptr, /*are_warlords=*/true);
  }

  CharacterModels Choose(const FilterDefinition& filter, const CardPredicate& additional, bool are_warlords) const {
    const auto is_kind = [=](const CharacterModel& card) { return card.IsWarlord() == are_warlords; };
    const TraitTable& traits = inputs_.card_data->traits;
    CharacterModels cards = filter.FilterCharacters(usable_, traits, texts_, additional, is_kind);
    // Filtering sees the cards as the player has them; those that pass are then swapped for the
    // form in which they fight.
    for (Shared<CharacterModel>& card : cards) card = cards_.AsItFights(card);
    return cards;
  }

  // The references are not owned. That is enough because Fill creates the object, calls Make and
  // drops it within one statement.
  const Inputs& inputs_;
  const DeckState& state_;
  const CardTexts& texts_;
  const DeckRules& rules_;
  const DeckOverride* const lent_;
  const Shared<const DecksModel> decks_;
  const CharacterModels usable_;
  const DeckCards cards_;
  // By the player; by the battle.
  const FilterDefinition chosen_;
  // Members are initialised in the order of declaration, and this one is made from chosen_, so it
  // has to stay below it. In the same way decks_, usable_ and cards_ need lent_ before them.
  const std::optional<FilterDefinition> restriction_;

  EditDeckModel common_;
  std::optional<std::string> offered_for_;
  // The lists for the warlord named in offered_for_. warlords_ stays empty while the warlord is
  // lent, as he cannot be exchanged.
  CharacterModels warlords_, bodyguards_;
};

void EditDeckModels::Fill(const DeckPurpose& purpose, const DeckRules& rules, const Inputs& inputs,
                          SortedCards& sorted_cards, EditDecksModel& model) {
  const Shared<const DeckState>& state = inputs.state;
  const CharacterModels& cards = sorted_cards.Sort(state->cards, *inputs.filter, inputs.card_data, *texts_);
  model.decks = Tabs(purpose, rules, inputs, cards, *texts_, *decks_).Make();
  model.current_deck_index = state->decks->selected_deck_tab;
  decks_->SetCurrentDeckTab(model.current_deck_index);
  model.boosted_keywords.clear();
  if (GameModeOf(purpose) == GameMode::Campaign) model.boosted_keywords = state->BoostedKeywords(clock_->Now());
  model.max_deck_points = state->max_deck_points;
  // With a size limit of 8 and 6 slots open, 2 are locked; the result never falls below 0.
  model.locked_slots = std::max(decks_->DeckSizeLimit() - state->max_deck_slots, 0);
  model.hide_slot_unlock_ranks = rules.player && rules.player->slots_limit;
  model.show_deck_filter_options = state->decks->deck_id == DeckType::war;
  model.deck_filter = inputs.deck_filter;
  model.has_modifiers = live_events_->HasEventModifiers(purpose.live_event, purpose.stage_index);
  // Set anew with each Fill so that it acts on the latest state. The lambda shares ownership of
  // that state and keeps it alive until the click.
  model.on_clear_defeated = [=, this] { ClearDefeated(*state); };
}

// There must be at least one deck, since back() on an empty list is undefined.
void EditDeckModels::ClearDefeated(const DeckState& state) {
  const DecksModel& decks = *state.decks;
  if (state.progress.IsDefeated(decks.decks.back()->warlord)) {
    decks_->SetWarlord("", decks.deck_id, /*silent=*/false);
  } else {
    decks_->DeleteBodyguardsFromAllDecks(state.progress.defeated, decks.deck_id);
  }
}

}  // namespace OrvikGames::Tamsic
