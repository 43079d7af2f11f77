#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/records/ordered_map.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct RankUpModel;

enum class RankUpRewardType {
  DeckSlots,
  DeckPoints,
  CardsUnlocked,
  CampaignsUnlocked,
  SeasonsUnlocked,
  TamsicUnlocked,
  ShopUnlocked,
  GameSpeedModifierUnlocked,
  Currency,
  Customisation,
  ClansUnlocked,
  HonourRanksUnlocked,
  WildcardChance,
  WildcardCaps,
};

// One of the things that a new rank brings.
struct RankUpRewardModel {
  RankUpRewardType reward_type = RankUpRewardType::DeckSlots;
  std::string id;  // of the card, the currency or the cosmetic
  int amount = 0;
  Tamsic::CustomisationType customisation_type = Tamsic::CustomisationType::Avatar;
  OrderedMap<std::string, std::string> localisations;
};

// All of them, in the order in which the player sees them.
std::vector<Shared<RankUpRewardModel>> RewardsOf(const RankUpModel& model);

}  // namespace OrvikGames::Tamsic
