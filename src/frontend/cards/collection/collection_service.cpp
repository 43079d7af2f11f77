/*
 * Turns the cards of each player profile into models and serves the collection screens with sorted
 * and filtered lists of them. TakeCards publishes two lists: items_ with all cards and listed_
 * with those fit for display. Sources joins listed_ with the filter, the card data and the
 * language, and CardsOf makes the list for such a source and keeps the last one, so that screens
 * with the same source share the work. The search text and the filter dialog act by putting a new
 * definition into the filter subject, which starts this path again.
 */
#include "collection_service.h"

#include <algorithm>
#include <set>

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "api/send_report.h"
#include "engine/reactive/reactive.h"
#include "engine/text/letter_case.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/types/element_at.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/collection/card_texts.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "card_collection_models.h"
#include "card_filter_options_model.h"

namespace OrvikGames::Tamsic {
namespace {

CardFilterMaxStats MaxStatsOf(const CharacterModels& cards) {
  CardFilterMaxStats max;
  for (const Shared<CharacterModel>& card : cards) {
    max.wounds = std::max(max.wounds, card->WoundsMax());
    max.melee = std::max(max.melee, card->MeleeAttackPointsMax());
    max.psychic = std::max(max.psychic, card->PsychicAttackPointsMax());
    max.ranged = std::max(max.ranged, card->RangedAttackPointsMax());
    max.points = std::max(max.points, card->points);
  }
  return max;
}

// Those that cards begin with, and the first one of each level.
std::set<std::string_view> TraitsOf(const CharacterModels& cards) {
  // Holds views into the texts of the cards, so the set must not outlive them. FilterChoices uses
  // it up at once in GroupsOf, which copies the ids and titles.
  std::set<std::string_view> traits;
  for (const Shared<CharacterModel>& card : cards) {
    traits.insert(card->StartingTraits().begin(), card->StartingTraits().end());
    for (const CharacterUpgrade& upgrade : card->Upgrades()) {
      if (!upgrade.traits.empty()) traits.insert(upgrade.traits.front());
    }
  }
  return traits;
}

// A group has the title of its first trait.
OrderedMap<std::string, std::string> GroupsOf(const std::set<std::string_view>& traits, const TraitTable& table) {
  OrderedMap<std::string, std::string> groups;
  // Walks the table and not the set, so the order of the table decides which trait comes first and
  // names the group. Traits without a group are left out.
  for (const auto& [id, trait] : table) {
    if (traits.contains(id) && !trait.group_id.empty() && !groups.Contains(trait.group_id)) {
      groups[trait.group_id] = trait.group_title;
    }
  }
  return groups;
}

CardFilterMaxStats RoundedUp(CardFilterMaxStats stats) {
  // Goes up to the next multiple of 5 by integer division: 12 gives 16 / 5 * 5 = 15, while 10
  // gives 14 / 5 * 5 = 10 and stays.
  for (int* const value : {&stats.wounds, &stats.melee, &stats.psychic, &stats.ranged, &stats.points}) {
    *value = (*value + 4) / 5 * 5;
  }
  return stats;
}

// The words of the reports; "physic" is what they expect.
std::string_view ReportedName(SortType type) {
  // Indexed by the value of the enum, so a sort type added before Wildcards needs its word at the
  // same position here.
  constexpr std::string_view names[] = {"cost",  "name",   "trait",  "wounds",
                                        "melee", "physic", "ranged", "available_upgrades"};
  return type < SortType::Wildcards ? names[static_cast<int>(type)] : "";
}

std::string ReportedName(Rarity rarity) {
  return rarity == Rarity::Invalid ? "none" : LowerCased(NameOf(rarity));
}

Json::Object ReportOf(const FilterDefinition& filter, const CardFilterMaxStats& max, const std::string& location) {
  Json::Object report = {{"location", location},
                         {"sort_by", ReportedName(filter.sort_type)},
                         {"trait_filter", filter.required_trait.empty() ? "none" : filter.required_trait},
                         {"rarity_filter", ReportedName(filter.required_rarity)}};
  // An upper bound beyond the largest value present is cut to it. The dialog offers rounded
  // limits, so with a largest value of 37 a bound of 40 is reported as 37.
  const auto add = [&report](const std::string& name, const ValueRange& range, int largest) {
    report[name + "_min"] = range.min;
    report[name + "_max"] = std::min(range.max, largest);
  };
  add("cost", filter.points, max.points);
  add("wounds", filter.wounds, max.wounds);
  add("melee", filter.melee, max.melee);
  add("psychic", filter.psychic, max.psychic);
  add("ranged", filter.ranged, max.ranged);
  return report;
}

}  // namespace

void CollectionService::OnInitialise() {
  game_state_repository_->LatestPlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { TakeCards(profile->cards); })
      .AddTo(subscriptions_);
}

void CollectionService::TakeCards(const Characters& cards) {
  const CharacterModels known = items_.Value();
  // The known models go in as well, and the lists are then compared: if both hold the same models,
  // nothing is published and no screen is built anew.
  CharacterModels items = ModelsOf(cards, known);
  if (items == known) return;
  const auto listed = std::make_shared<ListedCards>();
  listed->cards.reserve(items.size());
  for (const Shared<CharacterModel>& card : items) {
    // An event card that the player does not own stays in items_, where it can be found by id, but
    // is neither listed nor counted for its faction.
    if (card->is_event_card && card->quantity <= 0) continue;
    listed->cards.push_back(card);
    ++listed->faction_counts[card->faction];
  }
  // Moved only now, because the loop above still reads the list.
  items_.OnNext(std::move(items));
  listed_.OnNext(listed);
}

Observable<int> CollectionService::TabCTAValue() const {
  const auto count = [](const CharacterModels& cards) {
    return static_cast<int>(
        std::ranges::count_if(cards, [](const auto& card) { return card->GotEnoughCardsForUpdate(); }));
  };
  // Counts over all cards, listed or not, and speaks up only when the number changes.
  return items_ | Map(count) | Distinct();
}

Observable<Shared<CharacterModel>> CollectionService::GetCharacterModelObservable(
    const std::string& character_id) const {
  // The id is captured by value, because the observable outlives this call. While no card has the
  // id nothing is emitted, not even null.
  const auto find = [character_id](const CharacterModels& cards, Emit<Shared<CharacterModel>> emit) {
    if (const Shared<CharacterModel> card = WithId(cards, character_id)) emit(card);
  };
  return HandleEach<Shared<CharacterModel>>(Items(), find) | Distinct();
}

void CollectionService::SetFilter(Shared<FilterDefinition> filter) {
  if (!filter) return logger_->Warning("Unable to set the new collection filter. Parameter is null.");
  // Setting the definition that is already there does nothing, so a change has to come as a new
  // object.
  if (filter != filter_->Value()) filter_->OnNext(std::move(filter));
}

void CollectionService::SetSearchText(const std::string& text) {
  // Works on a copy, because the current definition is shared with its subscribers and with
  // last_source_. Sorting, ranges and the other settings carry over.
  const auto filter = std::make_shared<FilterDefinition>(*filter_->Value());
  filter->keyword_search = text;
  filter_->OnNext(filter);
}

// A key that is typed while a profile arrives makes one list.
Observable<CollectionService::Source> CollectionService::Sources() const {
  const auto join = [](const Shared<const ListedCards>& listed, const Shared<FilterDefinition>& filter,
                       const Shared<const CardData>& data, int language) {
    return Source{listed, filter, data, language};
  };
  // Emits once all four have a value, and then after 15 ms without a further change. The language
  // takes part because sorting and filtering use the texts.
  return CombineLatest(listed_, *filter_, game_state_repository_->CardData(), texts_->Language(), join) |
         Debounce(15ms);
}

const CharacterModels& CollectionService::CardsOf(const Source& source) {
  // The returned reference lasts until a call with a different source overwrites last_cards_, so
  // callers use it at once and do not keep it.
  if (source == last_source_) return last_cards_;
  const CharacterModels& cards = sorted_cards_.Sort(source.listed->cards, *source.filter, source.data, *texts_);
  // Filters after sorting, so sorted_cards_ keeps the whole list and the result keeps its order.
  last_cards_ = source.filter->FilterCharacters(cards, source.data->traits, *texts_);
  last_source_ = source;
  return last_cards_;
}

Observable<Shared<CardCollectionScreenModel>> CollectionService::CreateCollectionScreenModel() {
  // One model serves all emissions of this observable: it is refilled and passed on again, so a
  // receiver must not take it for a snapshot. Its handlers capture this and need the service to be
  // alive.
  const auto model = std::make_shared<CardCollectionScreenModel>();
  model->on_sort_clicked = [this] {
    ShowCardFilterOptionsScreen(filter_, "card_collection", /*is_wildcard_screen=*/false);
  };
  model->on_search_updated = [this](const std::string& text) { SetSearchText(text); };
  return Sources() | Map([this, model](const Source& source) {
           const CharacterModels& cards = CardsOf(source);
           // partition_copy appends, so without clearing, the cards of the last round would stay
           // in the lists. It keeps the sorted order within both.
           model->warlords.clear();
           model->bodyguards.clear();
           std::ranges::partition_copy(cards, std::back_inserter(model->warlords),
                                       std::back_inserter(model->bodyguards),
                                       [](const auto& card) { return card->IsWarlord(); });
           model->filter_active = source.filter->DisplayFilterActive();
           model->search_text = source.filter->keyword_search;
           model->current_faction = source.filter->faction;
           model->faction_counts = source.listed->faction_counts;
           model->filter = source.filter;
           return model;
         });
}

Observable<Shared<CardsOwnedModel>> CollectionService::CreateCardsOwnedModel() {
  const auto model = std::make_shared<CardsOwnedModel>();
  return Sources() | Map([this, model](const Source& source) {
           const CharacterModels& cards = CardsOf(source);
           // Counted after the filter: if it lets 20 cards through and 12 of them have a quantity
           // above 0, the model says 12 of 20.
           model->total_cards = static_cast<int>(cards.size());
           model->owned_cards =
               static_cast<int>(std::ranges::count_if(cards, [](const auto& card) { return card->quantity > 0; }));
           return model;
         });
}

// Passes on only what changes the choice: a new model throws away what the player has set and not yet applied.
Observable<Shared<const CardFilterChoices>> CollectionService::FilterChoices() const {
  const auto make = [](const Shared<const ListedCards>& listed, const Shared<const CardData>& data) {
    // Built from the listed cards before filtering, so a narrow filter does not shrink the choices
    // it is made from.
    return std::make_shared<const CardFilterChoices>(
        CardFilterChoices{RoundedUp(MaxStatsOf(listed->cards)), GroupsOf(TraitsOf(listed->cards), data->traits)});
  };
  return CombineLatest(listed_, game_state_repository_->CardData(), make) | Distinct(EqualContent());
}

void CollectionService::ShowCardFilterOptionsScreen(const Shared<FilterSubject>& filter,
                                                    const std::string& source_location, bool is_wildcard_screen) {
  // Captures by value, because the dialog goes on using this after the method has returned. The
  // filter subject goes into the model too, next to its current value.
  const auto make = [=](const Shared<FilterDefinition>& selected, const Shared<const CardFilterChoices>& choices) {
    return std::make_shared<CardFilterOptionsModel>(
        CardFilterOptionsModel{selected, *choices, is_wildcard_screen, filter});
  };
  ShowDialogParameters parameters =
      DialogOf(ContentSceneNames::card_filter_options, CombineLatest(*filter, FilterChoices(), make));
  parameters.allow_duplicates_in_stack = true;
  parameters.floating_dialog = true;
  const Shared<IDialog> dialog = dialogs_->ShowDialog(std::move(parameters));
  // No dialog was opened, so there is no result to wait for.
  if (!dialog) return;
  const auto report = [=, this](DialogResult result) {
    // Reads the filter when the dialog closes, so the report has what was applied and not what was
    // set at the opening. Any result but Ok reports nothing.
    if (result == DialogResult::Ok) ReportFilter(*filter->Value(), source_location);
  };
  dialog->Result().Subscribe(report).AddTo(subscriptions_);
}

void CollectionService::ReportFilter(const FilterDefinition& filter, const std::string& location) {
  // Takes the exact maxima of the listed cards, not the rounded ones of the dialog, as the limits
  // for the report.
  const Json::Object report = ReportOf(filter, MaxStatsOf(listed_.Value()->cards), location);
  SendReport(*api_, "cards_filtered", report).AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
