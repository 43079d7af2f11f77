#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "foundation/types/enums.h"
#include "frontend/store/shop/pressed_pack.h"

namespace OrvikGames::Tamsic {

class IWildcardService;
struct AwardItemsEvent;
struct CardData;

enum class GachaRewardType { Currency, Card, Customisation, Wildcard };

// One card of a reveal, face down at first.
struct GachaRewardModel {
  GachaRewardType type = GachaRewardType::Currency;
  std::string id;
  std::string card_back_asset_id;
  std::string fallback_name;  // for an id that our texts do not know
  Tamsic::Rarity rarity = Tamsic::Rarity::Invalid;
  int quantity = 0;
  int new_total = 0, max_total = 30;  // of a wildcard
  bool is_new = false;
  CustomisationType customisation_type = CustomisationType::Invalid;
  bool is_dedication_reward = false;
  std::string dedication;

  // Whether it is worth a look, even to somebody in a hurry.
  bool IsNotable() const;
};

struct GachaRewardsModel {
  std::vector<Shared<GachaRewardModel>> gacha_reward_models;
  std::string dedication;
  // What the player has opened to get it, if anything.
  std::optional<PressedPack::Press> pack;

  // What an award holds, in the order in which it is shown: the language, by its code, is that of the fallback names.
  static Shared<GachaRewardsModel> Create(const AwardItemsEvent& award, const CardData& cards,
                                          const std::string& card_back_asset_id, const IWildcardService& wildcards,
                                          std::string_view language);
};

}  // namespace OrvikGames::Tamsic
