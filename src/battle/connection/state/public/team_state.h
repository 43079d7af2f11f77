#pragma once

#include <optional>
#include <string>
#include <vector>

#include "battle/connection/state/attack_type.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// The base value is the card's own, against which the present one is shown as raised or lowered.
struct AttackStat {
  int value = 0, base_value = 0;

  static void Describe(Fields<AttackStat>& fields);
};

struct WoundsStat {
  int value = 0, base_value = 0;

  static void Describe(Fields<WoundsStat>& fields);
};

// What an attack looks like, where that is not the plain one.
struct AttackVisualId {
  std::string trait_id, status_effect_id;

  static void Describe(Fields<AttackVisualId>& fields);
};

struct LastAttack {
  std::string id;
  AttackType type = AttackType::Invalid;
  std::string target_id;
  int damage = 0;
  // The uids of all that were hit, and what each took.
  std::vector<std::string> target_array;
  std::vector<int> damage_array;
  std::optional<AttackVisualId> attack_visual_id;

  static void Describe(Fields<LastAttack>& fields);
};

// A card has changed a multiplier instead of attacking.
struct LastReady {
  std::string id;
  int team_index = 0;
  AttackType type = AttackType::Invalid;
  float amount = 0;

  static void Describe(Fields<LastReady>& fields);
};

// Whether two events are the same occurrence. That none has occurred counts as one without an id.
template <class Event>
bool HaveSameId(const Shared<const Event>& left, const Shared<const Event>& right) {
  return (left ? std::string_view(left->id) : "") == (right ? std::string_view(right->id) : "");
}

// Whether something has happened between two states.
template <class Event>
bool IsNews(const Shared<const Event>& before, const Shared<const Event>& now) {
  return now && !now->id.empty() && !HaveSameId(before, now);
}

struct StatusEffectState {
  bool active = false;
  std::optional<int> counter;
  std::string trait_id;  // of what caused it
  OrderedMap<std::string, std::string> localisation_parameters;

  static void Describe(Fields<StatusEffectState>& fields);
};

// A trait, a token or a status effect fires.
struct ActiveEffect {
  std::string uid;  // of this occurrence
  std::string trait_id, token_id, status_effect_id;
  std::optional<std::vector<std::string>> targets;
  std::string status_effect_animation_trigger;

  static void Describe(Fields<ActiveEffect>& fields);
};

// One card of a deck. Within the battle it is known by its uid; its id is that of its definition.
struct CharacterState {
  std::string uid, id;
  int upgrade_level = 0;
  std::optional<AttackStat> melee, ranged, psychic;
  std::optional<WoundsStat> wounds;
  Shared<const LastAttack> last_attack;
  Shared<const LastReady> last_ready;
  std::vector<std::string> active_traits;
  Shared<const ActiveEffect> active_effect;
  OrderedMap<std::string, StatusEffectState> status_effects;

  static void Describe(Fields<CharacterState>& fields);
};

struct AttackMultipliers {
  float melee = 0, ranged = 0, psychic = 0;

  static void Describe(Fields<AttackMultipliers>& fields);
};

struct AttackMultipliersDelta {
  std::optional<float> melee, ranged, psychic;

  static void Describe(Fields<AttackMultipliersDelta>& fields);
};

struct AttackModificationSource {
  std::string card_id;  // a uid
  std::optional<int> team_index;
  std::string trait_id;

  static void Describe(Fields<AttackModificationSource>& fields);
};

struct AttackMultiplierModification {
  // What took effect, and what its source asked for.
  std::optional<AttackMultipliersDelta> delta, intended_delta;
  std::optional<AttackModificationSource> source;

  static void Describe(Fields<AttackMultiplierModification>& fields);
};

struct AttackMultiplierModifications {
  std::string id;
  std::vector<AttackMultiplierModification> modifications;

  static void Describe(Fields<AttackMultiplierModifications>& fields);
};

struct AttackBarStatusEffect {
  bool active = false;

  static void Describe(Fields<AttackBarStatusEffect>& fields);
};

struct AttackBarStatusEffects {
  OrderedMap<std::string, AttackBarStatusEffect> melee, ranged, psychic;

  static void Describe(Fields<AttackBarStatusEffects>& fields);
};

struct TeamState {
  // A card index is a position in here.
  std::vector<CharacterState> player_deck;
  // A card index for each slot, or a negative one where the slot is empty.
  std::vector<int> active_cards;
  std::vector<int> hand;
  // While there are active ones, they hold for the attack that is being resolved.
  std::optional<AttackMultipliers> active_attack_multipliers, attack_multipliers;
  Shared<const AttackMultiplierModifications> attack_multiplier_modifications;
  // Prompts that were left unanswered. They are shown only with a limit, as tokens are only with a maximum.
  std::optional<int> strikes, strike_limit;
  std::string token_trait_id;
  std::optional<int> current_tokens, max_tokens, current_token_probability;
  Shared<const AttackBarStatusEffects> attack_bar_status_effects;

  static void Describe(Fields<TeamState>& fields);
};

}  // namespace OrvikGames::Tamsic
