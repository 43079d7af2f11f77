/*
 * Joins a character with its state in a battle. Traits and rarity come from the character; the
 * level and the values come from the state.
 */
#include "battle_card_viewer_model.h"

#include "frontend/battle/models/card_model.h"

#include "trait_display_model.h"

namespace OrvikGames::Tamsic {

BattleCardViewerModel::BattleCardViewerModel(const CharacterModel& character, const CardModel& state,
                                             const TraitTable& traits)
    : card_model(std::make_shared<Card3DModel>(character, /*tint_wounds=*/false)),
      warlord_trait_asset_id(TraitIconOf(character.warlord_trait, traits)),
      primary_trait_asset_id(TraitIconOf(character.PrimaryAchievedTrait(traits), traits)),
      secondary_trait_asset_id(TraitIconOf(character.SecondaryAchievedTrait(traits), traits)),
      upgrade_level(state.upgrade_level),
      rarity(character.rarity) {
  // Replaces the values that Card3DModel took from the character. The order is that of StatInfos,
  // each with its present value first: 2 wounds left of 3 become {2, 3}.
  card_model->stats = {{state.wounds, state.base_wounds},
                       {state.melee, state.base_melee},
                       {state.ranged, state.base_ranged},
                       {state.psychic, state.base_psychic}};
}

}  // namespace OrvikGames::Tamsic
