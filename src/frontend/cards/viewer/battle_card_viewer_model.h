#pragma once

#include <string>
#include <vector>

#include "card_3d_model.h"
#include "status_effect_models.h"

namespace OrvikGames::Tamsic {

struct CardModel;

// For "BattleCardViewer": a card as it stands in a battle.
struct BattleCardViewerModel {
  BattleCardViewerModel() = default;
  // Without its status effects, and without what its traits do when they are pressed.
  BattleCardViewerModel(const CharacterModel& character, const CardModel& state, const TraitTable& traits);

  Shared<Card3DModel> card_model;
  std::vector<Shared<StatusEffectSummaryModel>> status_effect_summaries;
  // Of the icons; empty without such a trait.
  std::string warlord_trait_asset_id, primary_trait_asset_id, secondary_trait_asset_id;
  int upgrade_level = 0;  // counted from 0
  Tamsic::Rarity rarity = Rarity::Invalid;
  Delegate<> on_special_rule_clicked, on_primary_trait_clicked, on_secondary_trait_clicked;
};

}  // namespace OrvikGames::Tamsic
