/*
 * Fills a grid with tiles for a row of cards, then empty slots, then locked slots, and all three
 * share one index. SetModels stores the items and tells the grid their number. During an exchange
 * SpawnChild and DespawnChild just take tiles and mark them free, so a tile given up by one index
 * can serve another. EndExchange hands what is still free to the pool and reports the layout as
 * done.
 */
#include "frontend/cards/collection/collection_item_list_view_model.h"

#include <algorithm>
#include <utility>

#include "api/records/card_data.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "game/cards/character_model.h"
#include "game/state/game_state_repository.h"
#include "ui/lists/grid_layout_group_optimised.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<CollectionItemType>& names) {
  using enum CollectionItemType;
  names(Small, "Small")(Large, "Large")(Simplified, "Simplified");
}

CollectionItemListViewModel::~CollectionItemListViewModel() {
  if (grid_) grid_->Leave(*this);
}

void CollectionItemListViewModel::Describe(Fields<CollectionItemListViewModel>& fields) {
  fields("itemType", &CollectionItemListViewModel::item_type_);
}

void CollectionItemListViewModel::Declare(ComponentRules& rules) {
  rules.OnlyOne<CollectionItemListViewModel>().Needs<GridLayoutGroupOptimised>();
}

void CollectionItemListViewModel::OnInitialise() {
  grid_ = Object().GetComponent<GridLayoutGroupOptimised>();
  // The last place of a deck with so many cards, of which one is its warlord.
  const auto read_ranks = [this](const Shared<const CardData>& cards) {
    slot_unlocks_.clear();
    // Starts at 1 because each rank is compared with the one before it. With 8 slots, one of them
    // for the warlord, the other places are 0 to 6, so the rank is stored under 8 - 2 = 6.
    for (std::size_t i = 1; i < cards->ranks.size(); ++i) {
      const Rank& rank = cards->ranks[i];
      if (rank.slots != cards->ranks[i - 1].slots) slot_unlocks_[rank.slots - 2] = rank.id;
    }
  };
  game_state_repository_->CardData().Subscribe(read_ranks).AddTo(Lifetime());
}

void CollectionItemListViewModel::SetModels(CollectionItems items) {
  items_ = std::move(items);
  // Has to come before SetChildCount, so that an EndExchange it leads to is the last to set the
  // flag.
  if (IsActiveAndEnabled()) is_laid_out_.Set(false);
  grid_->SetChildCount(*this, static_cast<int>(items_.models.size()) + items_.empty_slots + items_.locked_slots);
}

Observable<Unit> CollectionItemListViewModel::LayoutDone() const {
  // Lets one finished layout through and then ends; whoever waits for another has to subscribe
  // again.
  return is_laid_out_ | Filter([](bool is_done) { return is_done; }) | First() | ToUnit();
}

std::optional<CollectionItemListViewModel::Place> CollectionItemListViewModel::FirstUpgradeItemPlace() const {
  const auto found = std::ranges::find_if(items_.models, &CharacterModel::GotEnoughCardsForUpdate);
  if (found == items_.models.end()) return std::nullopt;
  // Cards come first in the grid, so a position in models is also a grid index.
  return Place{grid_->InsetOf(static_cast<int>(found - items_.models.begin())), grid_->CellSize()};
}

void CollectionItemListViewModel::ScrollTo(int index) {
  grid_->ScrollTo(index);
}

// --- Its tiles

SceneObject* CollectionItemListViewModel::SpawnChild(int index) {
  // With 5 cards and 2 empty slots, index 3 gives slot -2 and a card, 5 gives slot 0, which is
  // empty, and 7 gives slot 2, which is locked.
  const int cards = static_cast<int>(items_.models.size()), slot = index - cards;
  const Shared<CharacterModel> card = slot < 0 ? items_.models[static_cast<std::size_t>(index)] : nullptr;
  CollectionItemViewModel& tile = TakeTileFor(card.get());
  if (slot < items_.empty_slots) {
    // Show comes first: it clears the click handler and the unfit sign that the calls below set.
    tile.Show(card, items_.role, items_.boosted_keywords, items_.wildcard_id);
    if (!card) {
      tile.OfferToFill(items_.on_empty_slot_clicked);
    } else if (std::ranges::count(items_.unfit, card->id) > 0) {
      tile.MarkUnfit();
    }
  } else {
    // Takes the index, not slot, because the unlock places are counted from the first card.
    tile.ShowLockedSlot(UnlockRankOf(index));
  }
  return &tile.Object();
}

void CollectionItemListViewModel::DespawnChild(SceneObject& item) {
  for (Tile& tile : tiles_) tile.is_free |= tile.view && &tile.view->Object() == &item;
}

void CollectionItemListViewModel::EndExchange(bool immediately) {
  std::erase_if(tiles_, [&](const Tile& tile) {
    if (tile.is_free) TilePool().QueueDespawn(tile.view, immediately);
    return tile.is_free;
  });
  is_laid_out_.Set(true);
}

// One that has shown the card already has its picture.
CollectionItemViewModel& CollectionItemListViewModel::TakeTileFor(const CharacterModel* card) {
  // Tiles whose view is gone must leave first, since the search below dereferences each view.
  std::erase_if(tiles_, [](const Tile& tile) { return !tile.view; });
  const auto has_shown_it = [card](const Tile& tile) {
    const Shared<CharacterModel>& shown = tile.view->Card();
    return tile.is_free && (card ? shown && shown->id == card->id : !shown);
  };
  auto tile = std::ranges::find_if(tiles_, has_shown_it);
  // No free tile fits exactly, so any free one will do; a new one is spawned only when there is
  // none.
  if (tile == tiles_.end()) tile = std::ranges::find(tiles_, true, &Tile::is_free);
  if (tile == tiles_.end()) tile = tiles_.insert(tile, {TilePool().Spawn()});
  tile->is_free = false;
  return *tile->view;
}

int CollectionItemListViewModel::UnlockRankOf(int slot) const {
  // 0 means that there is no rank to tell, and ShowLockedSlot then hides the label.
  const auto rank = slot_unlocks_.find(slot);
  return rank == slot_unlocks_.end() || items_.hide_slot_unlock_ranks ? 0 : rank->second;
}

CollectionItemViewModel::Pool& CollectionItemListViewModel::TilePool() {
  if (!pool_) pool_ = Object().GetContainer().Resolve<CollectionItemViewModel::Pool>(item_type_);
  return *pool_;
}

}  // namespace OrvikGames::Tamsic
