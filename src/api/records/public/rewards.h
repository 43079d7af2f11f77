#pragma once

#include <string>

#include "engine/records/record.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

enum class RewardType {
  None,
  Currency,
  Character,
  Pack,
  Avatar,
  Banner,
  Border,
  Title,
  CharacterTable,
  CurrencyTable,
  CardSleeve,
  WarlordFrame,
  Battlepass,
  Wildcard
};

void Describe(EnumNames<RewardType>& names);

struct Reward {
  RewardType type = RewardType::None;
  std::string id;
  int count = 0;
  std::string title;

  static void Describe(Fields<Reward>& fields);
};

// A band of a leaderboard, by percentage or by position. Positions count from 0, and both ends belong to the band.
struct LeaderboardBracketData {
  int percentage_min = 0, percentage_max = 0, position_min = 0, position_max = 0;

  static void Describe(Fields<LeaderboardBracketData>& fields);
};

struct LeaderboardPrize : LeaderboardBracketData {
  RewardType type = RewardType::None;
  std::string id;
  int count = 0;

  static void Describe(Fields<LeaderboardPrize>& fields);
};

struct Prize : LeaderboardPrize {
  std::string card_id;
  int card_amount = 0, gems = 0, coins = 0;
  std::string pack;

  static void Describe(Fields<Prize>& fields);
};

}  // namespace OrvikGames::Tamsic
