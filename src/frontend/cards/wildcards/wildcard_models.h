#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

// So many of these wildcards for that card.
struct SpendWildcardModel {
  // As it is now.
  Shared<CharacterModel> character;
  std::string character_name, wildcard_type;
  int number_to_spend = 0;
  // The copies that the player has towards the next level, and those that it takes.
  int current_card_total = 0, next_upgrade_total = 0;
  bool is_from_upgrade_screen = false;
  bool can_spend = false;
  // Whether it is still open what has become of the last ones. Then a press only asks for that.
  bool is_open = false;
};

// One kind. Without any balance it is 0 of 0.
struct WildcardListItemModel {
  Tamsic::Rarity rarity = Rarity::Invalid;
  std::string wildcard_id;
  int current_amount = 0, max_amount = 0;
  // These two are up to the screen that shows it.
  bool play_shiny = true;
  Delegate<> on_selected = {};
};

// One kind for each rarity: for one faction, or for any.
struct WildcardCollectionScreenSetModel {
  Tamsic::Faction faction = Faction::Invalid;
  std::vector<Shared<WildcardListItemModel>> wildcard_list_items;
};

struct WildcardCollectionScreenModel {
  Shared<WildcardCollectionScreenSetModel> true_wildcard_set;
  std::vector<Shared<WildcardCollectionScreenSetModel>> faction_wildcard_sets;
};

struct WildcardChooseCardScreenModel {
  CharacterModels cards;
  int number_to_spend = 0;
  // Whether more than the search hides cards.
  bool filter_active = false;
  std::string search_text, wildcard_id;
  Delegate<> on_sort_clicked;
  Delegate<const std::string&> on_search_updated;
};

}  // namespace OrvikGames::Tamsic
