/*
 * Turns traits and their records in the card database into the texts and icons that the player
 * sees, in a battle or outside it.
 */
#include "trait_display_model.h"

#include <algorithm>

#include "filled_text.h"

namespace OrvikGames::Tamsic {

std::string TraitIconOf(const std::string& trait_id, const TraitTable& traits) {
  const TraitData* const trait = traits.Find(trait_id);
  // Callers take the empty result as no icon. A known trait without an asset of its own goes by
  // its id instead.
  if (!trait) return "";
  return trait->asset_id.empty() ? trait_id : trait->asset_id;
}

// The battle text needs both a battle and a text that is not empty; otherwise the general one is
// used. Only the description is filled with parameters, not the title.
TraitDetails::TraitDetails(const ExplainedTrait& trait, const TraitData& data, bool battle, const TextTables& texts)
    : title(data.title),
      asset_id(data.asset_id.empty() ? trait.id : data.asset_id),
      description(FilledText(battle && !data.battle_description.empty() ? data.battle_description : data.description,
                             trait.description_params, texts)),
      trait_unlock(trait.unlock) {}

TraitDisplayModel::TraitDisplayModel(const std::vector<ExplainedTrait>& traits, const TraitTable& table, bool battle,
                                     const TextTables& texts) {
  const auto is_known = [&](const ExplainedTrait& trait) { return table.Find(trait.id) != nullptr; };
  // One unknown trait leaves both details empty. Past this line, describe can dereference what
  // Find returns.
  if (!std::ranges::all_of(traits, is_known)) return;
  const auto describe = [&](std::size_t index) {
    return index < traits.size()
               ? std::optional(TraitDetails(traits[index], *table.Find(traits[index].id), battle, texts))
               : std::nullopt;
  };
  primary_trait_details = describe(0);
  // With a single trait, index 1 is past the end and gives nullopt.
  secondary_trait_details = describe(1);
}

}  // namespace OrvikGames::Tamsic
