#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/card_data.h"
#include "battle/connection/state/status_effect.h"
#include "battle/connection/state/team_state.h"

// What the screen of a battle draws of a card. All of this is made anew for each state of the battle, and nobody
// changes what has been handed to a view: a copy is free to be changed.

namespace OrvikGames::Tamsic {

// The player's cards strike upwards, the opponent's downwards.
enum class CardAttackDirection { None, Downwards, Upwards };

struct TraitModel {
  TraitModel() = default;
  TraitModel(std::string trait_id, const CardData& cards);

  std::string id;
  std::string asset_id;   // of its icon
  std::string effect_id;  // what it looks like when it fires; see TraitVisualDatabase
  std::string mesh_id;    // of the medal that bears the icon

  // "TR_2_RALLY" is of level "2"; an id without such a part is of the lowest level.
  std::string Level() const;
  bool operator==(const TraitModel&) const = default;
};

// What an attack looks like, where that is not the plain one.
struct AttackVisualIdModel {
  AttackVisualIdModel() = default;
  AttackVisualIdModel(const AttackVisualId& id, const CardData& cards);

  std::string trait_effect_id;
  StatusEffect status_effect_id = StatusEffect::invalid;
};

struct CardAttack {
  CardAttack() = default;
  CardAttack(const LastAttack& attack, const CardData& cards);

  std::string id;
  AttackType attack_type = AttackType::Invalid;
  std::string target;
  int damage = 0;
  // The uids of all that were hit, and what each took.
  std::vector<std::string> target_array;
  std::vector<int> damage_array;
  std::optional<AttackVisualIdModel> attack_visual_id;
};

struct StatusEffectModel {
  std::string id;  // as the server calls it
  StatusEffect overlay_id = StatusEffect::invalid;
  std::string animation_trigger;
};

struct StatusEffectValues {
  StatusEffect overlay_id = StatusEffect::invalid;
  std::optional<int> counter;
  OrderedMap<std::string, std::string> localisation_parameters;
};

// A trait, a token or a status effect fires.
struct ActiveEffectModel {
  ActiveEffectModel() = default;
  ActiveEffectModel(const ActiveEffect& effect, const CardData& cards);

  std::string uid;  // of this occurrence
  std::optional<TraitModel> trait;
  std::string token_effect;
  std::optional<StatusEffectModel> status_effect;
  std::vector<std::string> targets;  // uids
};

struct CardModel {
  CardModel() = default;
  // The rest is up to the BattleModelBuilder.
  CardModel(const Character& data, const CharacterState& state, int team_index, const CardData& cards);

  bool IsDefeated() const { return wounds <= 0; }
  // Of no attack, 0.
  int GetAttackValue(AttackType type, bool base_value) const;
  float GetMultiplier(AttackType type) const;
  // Whether the card does something on its way to that model.
  bool HasPendingActions(const CardModel& new_model) const;
  // The highest first; those of one level in the order in which the card has them.
  std::vector<TraitModel> ActiveTraitsByLevel() const;

  std::string uid;
  int team_index = 0;
  std::string id;
  Rarity rarity = Rarity::Invalid;
  bool is_warlord = false, is_event_warlord = false;
  int upgrade_level = 0;
  bool is_player_team = false;
  int player_team_index = 0, enemy_team_index = 0;

  int wounds = 0, melee = 0, ranged = 0, psychic = 0;
  int base_wounds = 0, base_melee = 0, base_ranged = 0, base_psychic = 0;
  // The attack whose multiplier it changes when it cannot strike, and whether for the better.
  AttackType ready_type = AttackType::Invalid;
  bool ready_buff = false;
  bool has_initiative = false;
  AttackType current_attack_type = AttackType::Invalid;
  AttackMultipliers attack_multipliers;

  std::vector<TraitModel> active_traits;
  std::optional<TraitModel> special_rule;  // of a warlord
  // Those that are active, by the server's names.
  OrderedMap<std::string, StatusEffectValues> status_effects;
  // What the texts of traits are filled with, by their ids.
  OrderedMap<std::string, OrderedMap<std::string, std::string>> trait_description_params;

  bool will_reward_skulls = false;
  // While an attack is previewed that the card would take part in.
  CardAttackDirection attack_direction = CardAttackDirection::None;

  // Each is null if there was none, and differs by its id from the one before.
  Shared<const CardAttack> last_attack;
  Shared<const LastReady> last_ready;
  Shared<const ActiveEffectModel> active_effect;
};

// Whether two models are the same card. Null is none.
inline bool IsSameCard(const Shared<const CardModel>& left, const Shared<const CardModel>& right) {
  return left && right && !left->uid.empty() && left->uid == right->uid;
}

}  // namespace OrvikGames::Tamsic
