#pragma once

#include <string>
#include <vector>

#include "api/records/amounts.h"
#include "api/records/customisation.h"
#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

struct CardData;
struct HonourRankUpEvent;
struct RankUpEvent;

// What the dialog "RankUp" celebrates: the new rank, and all that comes with it.
struct RankUpModel {
  RankUpModel() = default;
  RankUpModel(const RankUpEvent& event, const CardData& cards, bool clans_enabled, bool seasons_enabled,
              bool tamsic_enabled);
  RankUpModel(const HonourRankUpEvent& event, const CardData& cards);

  int rank = 0;
  bool is_honour_rank = false;
  int deck_points = 0, deck_slots = 0;
  std::vector<std::string> unlocked_characters;
  Amounts currency_awarded;
  std::vector<CustomisationItemId> unlocked_customisation;
  bool shop_unlocked = false, game_speed_modifier_unlocked = false, wildcard_chance_increased = false,
       wildcard_caps_increased = false, campaigns_unlocked = false, seasons_unlocked = false, tamsic_unlocked = false,
       clans_unlocked = false, honour_ranks_unlocked = false;
  // Those texts of the card database that go before our own.
  OrderedMap<std::string, std::string> localisations;
};

}  // namespace OrvikGames::Tamsic
