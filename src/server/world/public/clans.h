#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/types/enums.h"

// Who lives in a world beside its players, and in which clans, when it is founded.
namespace OrvikGames::Tamsic::World {

struct ClanSeed {
  std::string id, name, description, icon;
  ClanType type;
  int min_rank, members;
  Faction dedication;
  std::string region, language = "en";
};

// The one of whoever plays first, and the one that shuts its gates to "solo".
inline constexpr char home_clan[] = "lanterns", grudging_clan[] = "ledger";

// Those with a story of their own come first. The others are small, but so many that a search has several pages.
const std::vector<ClanSeed>& ClanSeeds();

// Their names are also their ids. The first ones fill the clans, in this order; the last are in none.
const std::vector<std::string>& Extras();

// What they say when nobody has asked, how they greet, and what they answer, in the language of this code. English
// stands in for those that the world lacks. There is always another line.
std::string SmallTalk(int number, std::string_view language = "en");
std::string Welcome(std::string_view name, std::string_view language);
std::string Reply(int number, std::string_view language);

}  // namespace OrvikGames::Tamsic::World
