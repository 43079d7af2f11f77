#pragma once

#include "engine/controls/button.h"
#include "foundation/types/enums.h"
#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ICollectionService;
struct CardData;

// Narrows the collection to a faction or an allegiance, or shows all cards again.
class CollectionFilterButton final : public Component {
 public:
  static void Describe(Fields<CollectionFilterButton>& fields);
  static void Declare(ComponentRules& rules);

  Tamsic::Faction Faction() const { return faction_; }

 private:
  void OnStart() override;
  void ChangeFilter();
  bool IsSelected(const FilterDefinition& filter, const CardData& cards) const;

  Need<ICollectionService> collection_{this};
  Need<GameStateRepository> game_state_repository_{this};
  // A button for a faction names its allegiance too. One that clears has neither.
  Tamsic::Allegiance allegiance_ = Allegiance::Invalid;
  Tamsic::Faction faction_ = Tamsic::Faction::Invalid;
  bool clear_filter_ = false;
  Ref<Button> button_;
  // What marks it while it is selected.
  Ref<SceneObject> selected_mark_;
};

}  // namespace OrvikGames::Tamsic
