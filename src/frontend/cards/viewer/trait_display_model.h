#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/card_data.h"
#include "frontend/contracts/i_card_viewer_service.h"

namespace OrvikGames::Tamsic {

class TextTables;

// The asset of its icon; empty for a trait that the card database lacks.
std::string TraitIconOf(const std::string& trait_id, const TraitTable& traits);

// What the player reads about a trait.
struct TraitDetails {
  // In a battle, some have a text of their own.
  TraitDetails(const ExplainedTrait& trait, const TraitData& data, bool battle, const TextTables& texts);

  std::string title, asset_id, description;
  std::optional<int> trait_unlock;  // counted from 0
};

// For "TraitDetails".
struct TraitDisplayModel {
  // One or two. Empty if the card database lacks any of them.
  TraitDisplayModel(const std::vector<ExplainedTrait>& traits, const TraitTable& table, bool battle,
                    const TextTables& texts);

  std::optional<TraitDetails> primary_trait_details, secondary_trait_details;
};

}  // namespace OrvikGames::Tamsic
