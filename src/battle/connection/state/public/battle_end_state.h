/*
 * Holds the outcome of a battle: the winner, what became of each team's cards, and an optional
 * payload of rewards and losses. The FromMessage functions convert the older BattleEnd message
 * level by level, from battle to team to card, so later code needs to know one form only.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/amounts.h"
#include "battle/connection/state/legacy_messages.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct CardEnd {
  std::string id;
  bool dead = false;

  static void Describe(Fields<CardEnd>& fields);
  // The message's usefulness is dropped. The values are matched by position, so id has to stay
  // before dead.
  static CardEnd FromMessage(const BattleEnd::CharacterEnd& message) { return {message.id, message.dead}; }
};

struct TeamEnd {
  std::vector<CardEnd> cards;

  static void Describe(Fields<TeamEnd>& fields);
  static TeamEnd FromMessage(const BattleEnd::TeamEnd& message);
};

struct InventoryItem {
  int quantity = 0, slot = 0;

  static void Describe(Fields<InventoryItem>& fields);
};

struct TeamEndPayload {
  Amounts awarded_currency;
  OrderedMap<std::string, InventoryItem> inventory_items;
  // Unset means that no change was given, which is not the same as a change of 0.
  std::optional<int> trophy_delta;
  Faction trophy_faction = Faction::Invalid;
  std::optional<int> campaign_score_delta;

  static void Describe(Fields<TeamEndPayload>& fields);
};

// Rewards and losses.
struct BattleEndPayload {
  std::vector<TeamEndPayload> team_end_payloads;  // by team index
  std::vector<std::string> defeated_characters;   // card ids

  static void Describe(Fields<BattleEndPayload>& fields);
};

struct BattleEndState {
  int winning_team = 0;
  std::vector<int> dead_members;
  std::vector<TeamEnd> teams;
  std::optional<BattleEndPayload> payload;

  static void Describe(Fields<BattleEndState>& fields);
  // A payload that cannot be read is logged and left out.
  static BattleEndState FromMessage(const BattleEnd& message);
};

}  // namespace OrvikGames::Tamsic
