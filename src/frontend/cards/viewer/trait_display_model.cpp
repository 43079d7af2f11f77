#include "trait_display_model.h"

#include <algorithm>

#include "engine/localisation/text_tables.h"

namespace OrvikGames::Tamsic {
namespace {

// A value can be the key of a text.
std::string Fill(const std::string& text, const OrderedMap<std::string, std::string>& values, const TextTables& texts) {
  return FillParameters(text, [&](std::string_view name) -> std::optional<std::string> {
    const std::string* const value = values.Find(name);
    if (!value) return std::nullopt;
    const std::string* const translation = texts.Find(*value);
    return translation ? *translation : *value;
  });
}

}  // namespace

TraitDetails::TraitDetails(const ExplainedTrait& trait, const TraitData& data, bool battle, const TextTables& texts)
    : title(data.title),
      asset_id(data.asset_id.empty() ? trait.id : data.asset_id),
      description(Fill(battle && !data.battle_description.empty() ? data.battle_description : data.description,
                       trait.description_params, texts)),
      trait_unlock(trait.unlock) {}

TraitDisplayModel::TraitDisplayModel(const std::vector<ExplainedTrait>& traits, const TraitTable& table, bool battle,
                                     const TextTables& texts) {
  const auto is_known = [&](const ExplainedTrait& trait) { return table.Find(trait.id) != nullptr; };
  if (!std::ranges::all_of(traits, is_known)) return;
  const auto describe = [&](std::size_t index) {
    return index < traits.size()
               ? std::optional(TraitDetails(traits[index], *table.Find(traits[index].id), battle, texts))
               : std::nullopt;
  };
  primary_trait_details = describe(0);
  secondary_trait_details = describe(1);
}

}  // namespace OrvikGames::Tamsic
