#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/subject.h"
#include "engine/records/enum_names.h"
#include "frontend/cards/collection/collection_item_view_model.h"
#include "frontend/cards/collection/filter_definition.h"
#include "ui/lists/pooled_layout.h"

namespace OrvikGames::Tamsic {

class GridLayoutGroupOptimised;

// Which pool a list takes its tiles from.
enum class CollectionItemType {
  Small,       // for a whole deck at a glance
  Large,       // with all that matters when a deck is put together
  Simplified,  // only what is told of the player's cards as such
};

void Describe(EnumNames<CollectionItemType>& names);

// What a list of tiles shows: cards, then empty slots, then locked ones.
struct CollectionItems {
  CharacterModels models;
  // Decides what the tiles tell, and what a tap on them does.
  CollectionItemRole role = CollectionItemRole::Collection;
  int empty_slots = 0, locked_slots = 0;
  // Cards with one of these are marked.
  std::vector<std::string> boosted_keywords = {};
  // The ids of those that keep their deck from fighting.
  std::vector<std::string> unfit = {};
  bool hide_slot_unlock_ranks = false;
  // What a tap spends on a card, in the role WildcardChooseCard.
  std::string wildcard_id = {};
  Delegate<> on_empty_slot_clicked = {};
};

// Cards of any number as tiles, of which only those in sight exist. As the one content of a view that scrolls:
//
//   <cardGrid name="cards"><CollectionItemListViewModel/></cardGrid>
//
// Several that scroll together stand in the column of a scrollView, and are as high as all of their tiles:
//
//   <include file="cards/tiles" name="bodyguards"/>
class CollectionItemListViewModel final : public Component, private IItemSource {
 public:
  // Of a tile, from the left and the top of the list.
  struct Place {
    Vec2 inset, size;
  };

  ~CollectionItemListViewModel() override;

  static void Describe(Fields<CollectionItemListViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Tiles whose card is still there keep their picture, and the list stays where it has been scrolled to.
  void SetModels(CollectionItems items);
  const CollectionItems& Items() const { return items_; }
  // For when its screen closes.
  void ReturnItemsToPool() { SetModels({}); }

  // Yields once the newest models are in their places, which may be at once. Nobody waits for a list that is hidden.
  Observable<Unit> LayoutDone() const;
  // Of the first card that the player can upgrade, if there is one.
  std::optional<Place> FirstUpgradeItemPlace() const;
  // As near to the top of the view as the end allows.
  void ScrollTo(int index);

 private:
  struct Tile {
    Ref<CollectionItemViewModel> view;
    bool is_free = false;
  };

  void OnInitialise() override;
  void OnDisable() override { is_laid_out_.Set(true); }

  SceneObject* SpawnChild(int index) override;
  void DespawnChild(SceneObject& item) override;
  void EndExchange(bool immediately) override;

  CollectionItemViewModel& TakeTileFor(const CharacterModel* card);
  int UnlockRankOf(int slot) const;
  CollectionItemViewModel::Pool& TilePool();

  Need<const GameStateRepository> game_state_repository_{this};
  Ref<GridLayoutGroupOptimised> grid_;
  CollectionItemType item_type_ = CollectionItemType::Large;
  Shared<CollectionItemViewModel::Pool> pool_;
  // Those in the list, and for a moment those that are about to leave it.
  std::vector<Tile> tiles_;
  CollectionItems items_;
  // The ranks at which the places of bodyguards open.
  std::map<int, int> slot_unlocks_;
  Property<bool> is_laid_out_{true};
};

}  // namespace OrvikGames::Tamsic
