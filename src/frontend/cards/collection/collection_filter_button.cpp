/*
 * Changes the filter of the collection when pressed and marks itself while that filter covers what
 * it stands for. The press only sets a new filter on the collection service; the mark follows the
 * filter that comes back from there, so it is also right when another button or screen has changed
 * it.
 */
#include "collection_filter_button.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/letter_case.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// Invalid for a faction that the card database does not name.
Allegiance AllegianceOf(Faction faction, const CardData& cards) {
  const auto item = std::ranges::find_if(cards.allegiances, [name = NameOf(faction)](const AllegianceItem& item) {
    return EqualsInAnyCase(item.faction, name);
  });
  // An allegiance that cannot be parsed counts as Invalid, too.
  return item == cards.allegiances.end() ? Allegiance::Invalid : ParseOrDefault(item->allegiance, Allegiance::Invalid);
}

}  // namespace

void CollectionFilterButton::Describe(Fields<CollectionFilterButton>& fields) {
  using Self = CollectionFilterButton;
  fields("allegiance", &Self::allegiance_)("faction", &Self::faction_)("clearFilter", &Self::clear_filter_);
  fields("button", &Self::button_)("selectedMark", &Self::selected_mark_);
}

void CollectionFilterButton::Declare(ComponentRules& rules) {
  rules.OnlyOne<CollectionFilterButton>();
}

void CollectionFilterButton::OnStart() {
  button_->Clicked().Subscribe([this] { ChangeFilter(); }).AddTo(Lifetime());
  const auto is_selected = [this](const Shared<const CardData>& cards, const Shared<FilterDefinition>& filter) {
    return IsSelected(*filter, *cards);
  };
  // The card data takes part because it tells which allegiance a faction belongs to; the mark is
  // worked out again when either of the two changes.
  CombineLatest(game_state_repository_->CardData(), *collection_->Filter(), is_selected)
      .Subscribe([this](bool selected) { selected_mark_->SetActive(selected); })
      .AddTo(Lifetime());
}

// A second press switches it off.
void CollectionFilterButton::ChangeFilter() {
  // Clearing starts from a default filter and so drops the search and the sorting as well. The
  // others change a copy, since listeners may still hold the current filter.
  const auto filter = clear_filter_ ? std::make_shared<FilterDefinition>()
                                    : std::make_shared<FilterDefinition>(*collection_->Filter()->Value());
  // Both have to match. While only the allegiance is chosen, a faction button of it is marked but
  // not on, so pressing it narrows the list to its faction.
  const bool is_on = filter->faction == faction_ && filter->allegiance == allegiance_;
  filter->faction = is_on ? Tamsic::Faction::Invalid : faction_;
  filter->allegiance = is_on ? Allegiance::Invalid : allegiance_;
  collection_->SetFilter(filter);
}

// An allegiance alone selects all of its factions, too.
bool CollectionFilterButton::IsSelected(const FilterDefinition& filter, const CardData& cards) const {
  if (clear_filter_) return false;
  // The button of an allegiance stays marked when one of its factions is chosen, because a faction
  // button sets the allegiance with it.
  if (faction_ == Tamsic::Faction::Invalid)
    return allegiance_ != Allegiance::Invalid && filter.allegiance == allegiance_;
  if (filter.faction != Tamsic::Faction::Invalid) return filter.faction == faction_;
  return filter.allegiance == AllegianceOf(faction_, cards);
}

}  // namespace OrvikGames::Tamsic
