#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/customisation.h"
#include "battle/connection/state/battle_state.h"
#include "engine/time/time.h"
#include "frontend/battle/models/card_model.h"

namespace OrvikGames::Tamsic {

struct TeamStrikesModel {
  int strikes = 0, strike_limit = 0;

  bool operator==(const TeamStrikesModel&) const = default;
};

struct TeamTokensModel {
  std::string title, description;
  int current_tokens = 0, max_tokens = 0, current_token_probability = 0;

  bool operator==(const TeamTokensModel&) const = default;
};

struct InputDeadlineModel {
  int duration = 0;  // in seconds
  Instant deadline;
  std::optional<int> show_after;

  bool operator==(const InputDeadlineModel&) const = default;
};

struct AttackModificationSourceModel {
  std::string card_id;  // a uid
  std::optional<int> team_index;
  std::optional<TraitModel> trait;
};

struct AttackMultiplierModificationModel {
  // What took effect, and what its source asked for.
  AttackMultipliersDelta delta, intended_delta;
  std::optional<AttackModificationSourceModel> source;
};

// A batch of changes, to be shown one after the other. A new one has a new id.
struct AttackMultiplierModificationsModel {
  AttackMultiplierModificationsModel(const AttackMultiplierModifications& batch, const CardData& cards);

  std::string id;
  std::vector<AttackMultiplierModificationModel> modifications;
};

// One team of a battle, as its board and its panel show it. See CardModel.
struct TeamModel {
  TeamModel() = default;
  // The rest is up to the BattleModelBuilder.
  TeamModel(const TeamData& data, const TeamState& state, const CardData& cards);

  bool IsPlayerTeam() const { return team_index == player_team_index; }

  int team_index = 0, player_team_index = 0;
  std::string player_id, name;
  std::optional<int> trophy_count;
  Faction faction = Faction::Invalid;
  std::optional<PlayerCustomisations> customisations;
  std::string custom_title;
  bool has_initiative = false;
  // Cards that can still come to the board, those of the hand among them.
  int num_cards_in_deck = 0;
  Shared<const CardModel> warlord;
  std::string warlord_frame_asset_id;
  std::vector<Shared<const CardModel>> hand;
  // One for each slot; null where that is empty.
  std::vector<Shared<const CardModel>> active_cards;
  AttackMultipliers attack_multipliers;
  Shared<const AttackMultiplierModificationsModel> attack_multiplier_modifications;
  std::optional<TeamStrikesModel> strikes;
  std::optional<TeamTokensModel> tokens;
  std::optional<InputDeadlineModel> input_deadline;
  // Its boost at the end of the turn is news.
  bool end_of_turn = false;
  Shared<const AttackBarStatusEffects> attack_bar_status_effects;
};

}  // namespace OrvikGames::Tamsic
