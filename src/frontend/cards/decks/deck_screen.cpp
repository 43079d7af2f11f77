/*
 * Shows the warlord's tile and marks it as boosted if at least one of his keywords is among the
 * boosted ones; without a warlord there is no boost.
 */
#include "deck_screen.h"

#include "frontend/cards/collection/collection_item_view_model.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

void ShowWarlordTile(CollectionItemViewModel& tile, const Shared<CharacterModel>& warlord, CollectionItemRole role,
                     const std::vector<std::string>& boosted_keywords) {
  const auto is_boosted = [&](const std::string& keyword) { return std::ranges::count(boosted_keywords, keyword) > 0; };
  tile.Show(warlord, role, warlord && std::ranges::any_of(warlord->Keywords(), is_boosted));
}

}  // namespace OrvikGames::Tamsic
