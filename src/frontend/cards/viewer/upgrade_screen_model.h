#pragma once

#include <string>
#include <vector>

#include "engine/records/enum_names.h"
#include "frontend/contracts/i_wildcard_service.h"

#include "card_3d_model.h"

namespace OrvikGames::Tamsic {

// How a level stands to the one that the card has reached, while the player looks at it.
enum class UpgradeStateType { CurrentFuture, CurrentPast, CurrentValid, None };
// What leads from a level to the next one.
enum class UpgradePathType { RightHighlight, Right, None };

void Describe(EnumNames<UpgradeStateType>& names);

// One level of a card's path.
struct UpgradeItemModel {
  UpgradeStateType state_type = UpgradeStateType::None;
  UpgradePathType path_type = UpgradePathType::None;
  // What it brings: a trait, a value to increase, or all of them at once.
  std::string trait_id, trait_asset_id, stat_to_increase;
  bool omni = false, cosmetic = false;
  bool applied = false;
  // It can be bought now.
  bool pulse = false;
  // The trait is one that the card is found with.
  bool show_socket = false;
  Delegate<> on_clicked;
  TooltipClicked on_tooltip_clicked;
};

// What is said below the path of the level that the player looks at.
struct UpgradePanelModel {
  std::string text;
  UpgradeStateType state_type = UpgradeStateType::None;
  bool can_upgrade = false, shows_costs = false, shows_wildcards = false;

  bool operator==(const UpgradePanelModel&) const = default;
};

struct UpgradeScreenModel {
  // The path, the traits and the reward. The rest stays as it is.
  void SetCharacterValues(const Shared<CharacterModel>& character, const CardData& cards);

  // A card that the rules of a deck have put at a level is no longer the player's to upgrade.
  bool ShowsPath() const;
  // That of the card, as far as its path goes.
  int UpgradeLevel() const;
  // The highest level that the copies pay for: the present one or the next.
  int ReachableLevel() const;
  // Where the player looks first.
  int CurrentLevel() const { return character_model->quantity > 0 ? ReachableLevel() : 0; }
  UpgradePanelModel PanelFor(int level) const;

  // Never null.
  Shared<CharacterModel> character_model = std::make_shared<CharacterModel>();
  // By level, from 0 on.
  std::vector<Shared<UpgradeItemModel>> upgrades;
  // Those that the card has, or else gets next; empty if there are none.
  std::string warlord_trait_asset_id, primary_trait_asset_id, secondary_trait_asset_id;
  int xp_reward = 0, player_coins = 0;
  Shared<const Wildcards> profile_wildcards;
  // Offers nothing.
  bool preview_mode = false;
  Shared<Card3DModel> card_model;
  // To be celebrated once; the view takes it back.
  bool upgraded = false;
  Delegate<> on_upgrade_clicked, on_dismiss_clicked;
  Delegate<> on_special_rule_clicked, on_trait_clicked, on_secondary_trait_clicked;
};

}  // namespace OrvikGames::Tamsic
