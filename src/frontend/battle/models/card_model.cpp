/*
 * Builds the models of cards, traits, attacks and effects from raw battle data. The constructors
 * resolve ids through CardData once, so users read finished asset, effect and mesh ids. CardModel
 * brings them together, making the other models for its traits, last attack and active effect; its
 * methods then only read the result.
 */
#include "frontend/battle/models/card_model.h"

#include <algorithm>
#include <functional>

namespace OrvikGames::Tamsic {
namespace {

// Returns a reference to one of its arguments, so the result must be copied before a temporary
// argument dies. The assignment to mesh_id does so within its statement.
const std::string& Either(const std::string& text, const std::string& otherwise) {
  return text.empty() ? otherwise : text;
}

std::string LevelMeshOf(std::string_view trait_id) {
  // TR_2_ABC gives LEVEL_2, and an id with neither prefix gives LEVEL_0.
  return trait_id.starts_with("TR_1") ? "LEVEL_1" : trait_id.starts_with("TR_2") ? "LEVEL_2" : "LEVEL_0";
}

}  // namespace

// The body uses id because trait_id has been moved from. A blank asset or effect id falls back to
// the trait's own id, and a blank mesh id to one chosen by level.
TraitModel::TraitModel(std::string trait_id, const CardData& cards) : id(std::move(trait_id)) {
  const TraitData data = cards.traits.ValueOr(id, {});
  asset_id = Either(data.asset_id, id);
  effect_id = Either(data.effect_id, id);
  mesh_id = Either(data.mesh_id, LevelMeshOf(id));
}

std::string TraitModel::Level() const {
  const std::size_t begin = id.find('_');
  if (begin == id.npos) return "";
  // Takes the text between the first two underscores: TR_2_ABC gives 2. Without a second
  // underscore the length is huge and substr stops at the end, so TR_2 gives 2 as well.
  return id.substr(begin + 1, id.find('_', begin + 1) - begin - 1);
}

AttackVisualIdModel::AttackVisualIdModel(const AttackVisualId& visual, const CardData& cards) {
  if (!visual.trait_id.empty()) trait_effect_id = TraitModel(visual.trait_id, cards).effect_id;
  if (!visual.status_effect_id.empty()) status_effect_id = OverlayOf(visual.status_effect_id, cards.status_effects);
}

CardAttack::CardAttack(const LastAttack& attack, const CardData& cards)
    : id(attack.id),
      attack_type(attack.type),
      target(attack.target_id),
      damage(attack.damage),
      target_array(attack.target_array),
      damage_array(attack.damage_array) {
  if (attack.attack_visual_id) attack_visual_id.emplace(*attack.attack_visual_id, cards);
}

ActiveEffectModel::ActiveEffectModel(const ActiveEffect& effect, const CardData& cards)
    : uid(effect.uid), token_effect(effect.token_id), targets(effect.targets.value_or(std::vector<std::string>())) {
  if (!effect.trait_id.empty()) trait.emplace(effect.trait_id, cards);
  // An effect may carry a trait, a status effect, both or neither; without a status effect that
  // member keeps its default.
  if (effect.status_effect_id.empty()) return;
  status_effect = {effect.status_effect_id, OverlayOf(effect.status_effect_id, cards.status_effects),
                   effect.status_effect_animation_trigger};
}

CardModel::CardModel(const Character& data, const CharacterState& state, int team_index, const CardData& cards)
    : uid(state.uid),
      team_index(team_index),
      id(state.id),
      rarity(data.rarity),
      is_warlord(data.warlord),
      is_event_warlord(data.event_warlord),
      upgrade_level(state.upgrade_level),
      ready_type(ParseOrDefault(data.ready, AttackType::Invalid)),
      ready_buff(data.ready_buff),
      last_ready(state.last_ready) {
  // A stat missing from the state leaves both numbers at their defaults.
  const auto read = [](const auto& stat, int& value, int& base_value) {
    if (!stat) return;
    value = stat->value;
    base_value = stat->base_value;
  };
  read(state.wounds, wounds, base_wounds);
  read(state.melee, melee, base_melee);
  read(state.ranged, ranged, base_ranged);
  read(state.psychic, psychic, base_psychic);

  for (const std::string& trait : state.active_traits) active_traits.emplace_back(trait, cards);
  if (!data.warlord_trait.empty()) special_rule.emplace(data.warlord_trait, cards);
  for (const auto& [key, effect] : state.status_effects) {
    // Must stay above the check for active, so that parameters of inactive effects are kept too;
    // the team panel reads them to explain the warlord's rule. If two effects share a trait, the
    // later one wins.
    if (!effect.trait_id.empty()) trait_description_params[effect.trait_id] = effect.localisation_parameters;
    if (!effect.active) continue;
    status_effects[key] = {OverlayOf(key, cards.status_effects), effect.counter, effect.localisation_parameters};
  }
  if (state.last_attack) last_attack = std::make_shared<CardAttack>(*state.last_attack, cards);
  if (state.active_effect) active_effect = std::make_shared<ActiveEffectModel>(*state.active_effect, cards);
}

int CardModel::GetAttackValue(AttackType type, bool base_value) const {
  switch (type) {
    case AttackType::Melee:
      return base_value ? base_melee : melee;
    case AttackType::Ranged:
      return base_value ? base_ranged : ranged;
    case AttackType::Psychic:
      return base_value ? base_psychic : psychic;
    default:
      // An invalid type counts as no attack, so the builder gives such a card no direction.
      return 0;
  }
}

float CardModel::GetMultiplier(AttackType type) const {
  return type == AttackType::Invalid ? 0 : ForAttack(attack_multipliers, type);
}

bool CardModel::HasPendingActions(const CardModel& new_model) const {
  // Attack and ready count when their ids differ from those held here, but an active effect counts
  // by its mere presence in the new model.
  return !HaveSameId(last_attack, new_model.last_attack) || !HaveSameId(last_ready, new_model.last_ready) ||
         new_model.active_effect;
}

std::vector<TraitModel> CardModel::ActiveTraitsByLevel() const {
  std::vector<TraitModel> sorted = active_traits;
  // Levels are compared as text in descending order, so TR_2_ABC comes before TR_1_ABC and a trait
  // without a level comes last. The stable sort keeps the given order within a level.
  std::ranges::stable_sort(sorted, std::greater(), &TraitModel::Level);
  return sorted;
}

}  // namespace OrvikGames::Tamsic
