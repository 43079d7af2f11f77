/*
 * Builds a card for battle from its deck entry: the level sets its stats and decides which
 * upgrades add traits to the starting ones.
 */
#include "fighter.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/cards/character_model.h"
#include "server/battle/battle.h"

namespace OrvikGames::Tamsic {

Fighter::Fighter(const CardOverride& entry, std::string uid)
    : card(World::Cards().characters.ValueOr(entry.id, nullptr)) {
  if (!card) throw IllegalMove("There is no such card.");
  // Keeps the loop over the upgrades in range: with 3 upgrades, level 5 becomes 3 and -1 becomes
  // 0.
  const int level = std::clamp(entry.current_level, 0, static_cast<int>(card->upgrades.size()));
  const CharacterModel model(card, level, true, false);
  shown = {std::move(uid),
           card->id,
           level,
           AttackStat{0, model.MeleeAttackPoints()},
           AttackStat{0, model.RangedAttackPoints()},
           AttackStat{0, model.PsychicAttackPoints()},
           WoundsStat{model.Wounds(), model.Wounds()}};
  const auto learn = [this](const std::vector<std::string>& ids) {
    for (const std::string& id : ids) {
      const auto [trait, amount] = World::EffectOf(id);
      // A later id for the same trait replaces the earlier amount and id, so upgrades must be
      // learned after the starting traits, in order.
      traits[trait] = {amount, id};
    }
  };
  learn(card->starting_traits);
  for (int index = 0; index < level; ++index) learn(card->upgrades[index].traits);
  for (const auto& [trait, power] : traits) shown.active_traits.push_back(power.trait_id);
}

}  // namespace OrvikGames::Tamsic
