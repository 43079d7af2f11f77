#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/card_data.h"
#include "engine/lifetime/delegate.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct BattleEndState;

// How a battle has ended, as the result screen tells it.
struct BattleEndSequenceModel {
  struct BasicCardData {
    std::string id;
    bool defeated = false, warlord = false;

    bool operator==(const BasicCardData&) const = default;
  };

  BattleEndSequenceModel() = default;
  // Leaves out the cards that have no record. The rest is up to the flow around it.
  BattleEndSequenceModel(const BattleEndState& battle_end, const Characters& card_data, int player_team_index,
                         int enemy_team_index);

  // Of the enemy's.
  int BodyguardCount() const;
  int DefeatedBodyguardCount() const;

  bool battle_won = false;
  bool show_skulls = false;
  std::optional<int> trophies_earned, vp_earned;
  Faction faction = Faction::Invalid;  // whose trophies these are
  // All of the enemy's, in the order in which they are shown: the warlord comes last.
  std::vector<BasicCardData> cards_defeated;
  // The player's own that have fallen for the rest of the campaign.
  std::vector<BasicCardData> cards_lost;
  bool show_defeated_cards = false;
  bool has_victory_point_info_popup = false;
  bool hide_trophies = false;

  Delegate<> on_victory_point_info_clicked, on_end_sequence_finished;
};

}  // namespace OrvikGames::Tamsic
