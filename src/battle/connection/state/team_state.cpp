/*
 * Gives the JSON names to the state of a team, from its deck and slots down to the stats, events
 * and effects of a single card. TeamState is the root, and its fields reach the other records
 * through CharacterState and the multiplier and attack bar types. Key style is not uniform: most
 * keys start in lower case, but those of the multipliers and the attack bar are capitalised, so
 * copy the style of the record at hand.
 */
#include "battle/connection/state/team_state.h"

namespace OrvikGames::Tamsic {

void AttackStat::Describe(Fields<AttackStat>& fields) {
  fields("value", &AttackStat::value)("baseValue", &AttackStat::base_value);
}

void WoundsStat::Describe(Fields<WoundsStat>& fields) {
  fields("value", &WoundsStat::value)("baseValue", &WoundsStat::base_value);
}

void AttackVisualId::Describe(Fields<AttackVisualId>& fields) {
  fields("traitId", &AttackVisualId::trait_id)("statusEffectId", &AttackVisualId::status_effect_id);
}

void LastAttack::Describe(Fields<LastAttack>& fields) {
  using Self = LastAttack;
  // targetArray and damageArray run in parallel: the damage at one index was taken by the target
  // at the same index. IsNews compares the id to tell a new attack from one already seen.
  fields("id", &Self::id)("type", &Self::type)("targetId", &Self::target_id)("damage", &Self::damage);
  fields("targetArray", &Self::target_array)("damageArray", &Self::damage_array);
  fields("attackVisualId", &Self::attack_visual_id);
}

void LastReady::Describe(Fields<LastReady>& fields) {
  using Self = LastReady;
  fields("id", &Self::id)("teamIndex", &Self::team_index)("type", &Self::type)("amount", &Self::amount);
}

void StatusEffectState::Describe(Fields<StatusEffectState>& fields) {
  using Self = StatusEffectState;
  fields("active", &Self::active)("counter", &Self::counter)("traitId", &Self::trait_id);
  fields("localisationParameters", &Self::localisation_parameters);
}

void ActiveEffect::Describe(Fields<ActiveEffect>& fields) {
  using Self = ActiveEffect;
  // The occurrence is identified by uid and there is no id member, so IsNews and HaveSameId cannot
  // be used on this record.
  fields("uid", &Self::uid)("traitId", &Self::trait_id)("tokenId", &Self::token_id);
  fields("statusEffectId", &Self::status_effect_id)("targets", &Self::targets);
  fields("statusEffectAnimationTrigger", &Self::status_effect_animation_trigger);
}

void CharacterState::Describe(Fields<CharacterState>& fields) {
  using Self = CharacterState;
  // The three attack stats and the wounds are optional, so a card without a stat differs from one
  // whose stat is 0.
  fields("uid", &Self::uid)("id", &Self::id)("upgradeLevel", &Self::upgrade_level)("melee", &Self::melee);
  fields("ranged", &Self::ranged)("psychic", &Self::psychic)("wounds", &Self::wounds)("lastAttack", &Self::last_attack);
  fields("lastReady", &Self::last_ready)("activeTraits", &Self::active_traits)("activeEffect", &Self::active_effect);
  fields("statusEffects", &Self::status_effects);
}

void AttackMultipliers::Describe(Fields<AttackMultipliers>& fields) {
  using Self = AttackMultipliers;
  // CharacterState has its stats under "melee", "ranged" and "psychic"; here the same words are
  // capitalised.
  fields("Melee", &Self::melee)("Ranged", &Self::ranged)("Psychic", &Self::psychic);
}

void AttackMultipliersDelta::Describe(Fields<AttackMultipliersDelta>& fields) {
  using Self = AttackMultipliersDelta;
  // The keys are those of AttackMultipliers, but the members are optional: an attack type that is
  // not mentioned stays unset instead of becoming 0.
  fields("Melee", &Self::melee)("Ranged", &Self::ranged)("Psychic", &Self::psychic);
}

void AttackModificationSource::Describe(Fields<AttackModificationSource>& fields) {
  using Self = AttackModificationSource;
  fields("cardId", &Self::card_id)("teamIndex", &Self::team_index)("traitId", &Self::trait_id);
}

void AttackMultiplierModification::Describe(Fields<AttackMultiplierModification>& fields) {
  using Self = AttackMultiplierModification;
  fields("delta", &Self::delta)("intendedDelta", &Self::intended_delta)("source", &Self::source);
}

void AttackMultiplierModifications::Describe(Fields<AttackMultiplierModifications>& fields) {
  fields("id", &AttackMultiplierModifications::id)("modifications", &AttackMultiplierModifications::modifications);
}

void AttackBarStatusEffect::Describe(Fields<AttackBarStatusEffect>& fields) {
  // Capitalised, unlike the "active" of StatusEffectState.
  fields("Active", &AttackBarStatusEffect::active);
}

void AttackBarStatusEffects::Describe(Fields<AttackBarStatusEffects>& fields) {
  using Self = AttackBarStatusEffects;
  fields("Melee", &Self::melee)("Ranged", &Self::ranged)("Psychic", &Self::psychic);
}

void TeamState::Describe(Fields<TeamState>& fields) {
  using Self = TeamState;
  // activeCards holds positions in playerDeck. With {2, -1, 0}, the first slot shows
  // player_deck[2], the second is empty and the third shows player_deck[0]. Check for a negative
  // index before looking up the card.
  fields("playerDeck", &Self::player_deck)("activeCards", &Self::active_cards)("hand", &Self::hand);
  // Both are optional. When the active ones are set, they take precedence over the others for the
  // attack in progress.
  fields("activeAttackMultipliers", &Self::active_attack_multipliers)("attackMultipliers", &Self::attack_multipliers);
  fields("attackMultiplierModifications", &Self::attack_multiplier_modifications)("strikes", &Self::strikes);
  fields("strikeLimit", &Self::strike_limit)("tokenTraitId", &Self::token_trait_id);
  fields("currentTokens", &Self::current_tokens)("maxTokens", &Self::max_tokens);
  fields("currentTokenProbability", &Self::current_token_probability);
  fields("attackBarStatusEffects", &Self::attack_bar_status_effects);
}

// Serves each record with an AttackType, including those outside this directory level such as
// MoveSelected. Invalid has a name as well, and ForAttack treats it like Melee, so callers that
// care must test for it first.
void Describe(EnumNames<AttackType>& names) {
  using enum AttackType;
  names(Invalid, "Invalid")(Melee, "Melee")(Ranged, "Ranged")(Psychic, "Psychic").WrittenByName();
}

}  // namespace OrvikGames::Tamsic
