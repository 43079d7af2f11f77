/*
 * Turns a CharacterModel into the plain values that a turnable card shows, front and back. Values
 * for each level are worked out in advance, so that a view can move between levels without the
 * character.
 */
#include "card_3d_model.h"

#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {
namespace {

// Pairs each value at the given level with the one the card has now. With 3 wounds now and 4 at
// the level asked for, wounds become {4, 3}.
StatInfos StatsAt(const CharacterModel& card, int level) {
  return {{card.UpgradedWounds(level), card.Wounds()},
          {card.UpgradedMeleeAttackPoints(level), card.MeleeAttackPoints()},
          {card.UpgradedRangedAttackPoints(level), card.RangedAttackPoints()},
          {card.UpgradedPsychicAttackPoints(level), card.PsychicAttackPoints()}};
}

}  // namespace

Card3DBackModel::Card3DBackModel(const CharacterModel& character)
    : character_id(character.id),
      lore_text(character.character->background_text),
      initiative(character.initiative),
      faction(character.faction),
      rarity(character.rarity),
      keywords(character.Keywords()) {}

Card3DModel::Card3DModel(const CharacterModel& character, bool tint_wounds)
    : character_id(character.id),
      name(character.character->name),
      subtitle(character.character->subtitle),
      frame_id_override(character.frame_id_override),
      is_warlord(character.IsWarlord()),
      is_event_warlord(character.IsEventWarlord()),
      faction(character.faction),
      rarity(character.rarity),
      ready(ParseOrDefault(character.character->ready, AttackType::Invalid)),
      ready_buff(character.character->ready_buff),
      points(character.points),
      upgrade_level(character.num_upgrades),
      stats(StatsAt(character, character.num_upgrades)),
      cosmetic(character.Cosmetic()),
      tint_wounds(tint_wounds),
      card_back_model(character) {
  // Includes the highest level, so the index is the level: a MaxLevel of 3 gives four entries, 0
  // to 3. Both lists must grow together.
  for (int level = 0; level <= character.MaxLevel(); ++level) {
    upgrade_stats.push_back(StatsAt(character, level));
    upgrade_cosmetic.push_back(character.UpgradedCosmetic(level));
  }
}

}  // namespace OrvikGames::Tamsic
