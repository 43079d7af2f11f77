#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct BattleState;
struct NamePlateModel;

// What the beginning of a battle shows of one deck.
struct DeckInfo {
  struct CardInfo {
    std::string id;
    int initiative = 0;
  };

  DeckInfo() = default;
  // A team that the state does not have is nobody.
  DeckInfo(const BattleState& state, int team_index);

  std::string player_id, player_name;
  std::string card_back_asset_id;  // of the sleeve
  Faction faction = Faction::Invalid;
  std::optional<int> trophy_count;
  CardInfo warlord;  // without an id if there is none
  std::vector<CardInfo> bodyguards;
};

// Who fights whom, and who begins.
struct VersusSequenceModel {
  VersusSequenceModel() = default;
  VersusSequenceModel(const BattleState& state, int player_team_index, int enemy_team_index);

  Shared<NamePlateModel> player_name_plate_model, enemy_name_plate_model;
  DeckInfo player_deck, enemy_deck;
  bool player_goes_first = false;
  Delegate<> on_versus_sequence_finished;
};

}  // namespace OrvikGames::Tamsic
