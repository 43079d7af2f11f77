#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/card_data.h"
#include "api/records/customisation.h"
#include "battle/connection/state/battle_end_state.h"
#include "battle/connection/state/input_required.h"
#include "battle/connection/state/team_state.h"

namespace OrvikGames::Tamsic {

// The player of one team.
struct TeamData {
  std::string player_id, name;
  std::optional<int> trophy_count;
  Faction faction = Faction::Invalid;  // shown with the trophies
  std::optional<PlayerCustomisations> customisations;
  std::string custom_title;
  bool show_turn_banner = false, show_deploying_banner = false, show_deploying_hand = false;

  static void Describe(Fields<TeamData>& fields);
};

// What is fixed for the whole battle.
struct BattleContext {
  std::string theme_id;
  std::optional<bool> spawn_kill_skulls;
  std::vector<TeamData> team_data;
  std::optional<bool> card_death;

  static void Describe(Fields<BattleContext>& fields);
};

struct MoveSelected {
  std::string id;
  int team = 0;
  AttackType attack = AttackType::Invalid;

  static void Describe(Fields<MoveSelected>& fields);
};

struct TeamSurrendered {
  std::string id;
  int team = 0;

  static void Describe(Fields<TeamSurrendered>& fields);
};

struct EndOfTurnBoost {
  std::string id;
  int team_index = 0;
  std::vector<AttackType> attack_types;

  static void Describe(Fields<EndOfTurnBoost>& fields);
};

struct BattleEffectState {
  bool active = false;
  std::string trait_id;

  static void Describe(Fields<BattleEffectState>& fields);
};

// A battle as it stands after one batch of changes. Of each kind of event it holds the latest, and only an id that
// differs from that in the state before tells that something has happened.
//
// A copy can be changed at will: all that it shares with others is constant.
struct BattleState {
  int update_index = 0;  // of that batch
  Shared<const BattleContext> battle_context;
  bool setup_finished = false;
  int initiative_team = 0;
  Shared<const InputRequired> input_required;
  Shared<const BattleEndState> battle_end;
  Shared<const MoveSelected> move_selected;
  Shared<const TeamSurrendered> team_surrendered;
  Shared<const EndOfTurnBoost> end_of_turn_boost;
  Shared<const Characters> character_data;
  std::vector<TeamState> teams;
  OrderedMap<std::string, BattleEffectState> battle_effects;

  static void Describe(Fields<BattleState>& fields);
};

}  // namespace OrvikGames::Tamsic
