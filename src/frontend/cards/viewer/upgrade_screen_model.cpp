/*
 * Works out what the upgrade screen shows of a character. SetCharacterValues comes first: it
 * stores the character and builds an item for each level, the trait icons and the reward. The
 * other methods then read the stored character, so they follow its present number of upgrades and
 * cards, while the items stay as they were built until the next call.
 */
#include "upgrade_screen_model.h"

#include <algorithm>
#include <utility>

#include "trait_display_model.h"

namespace OrvikGames::Tamsic {
namespace {

// An achieved trait goes before the next one to come; both may be empty.
std::string Either(std::string achieved, std::string next) {
  return achieved.empty() ? std::move(next) : std::move(achieved);
}

void ShowTrait(UpgradeItemModel& item, const std::vector<std::string>& trait_ids, const TraitTable& traits) {
  if (trait_ids.empty()) return;
  item.trait_asset_id = TraitIconOf(trait_ids.front(), traits);
  // The id is set only along with an icon, so a trait that the table lacks cannot be pressed.
  if (!item.trait_asset_id.empty()) item.trait_id = trait_ids.front();
}

// With 3 upgrades out of 5, the path is highlighted after levels 0 to 2, plain after 3 and 4, and
// ends at 5. Levels 1 to 3 are applied, and 4 pulses if there are enough cards.
UpgradeItemModel ItemAt(int level, const CharacterModel& card, const TraitTable& traits) {
  UpgradeItemModel item;
  item.applied = card.quantity > 0;
  item.show_socket = level == 0;
  if (level < card.MaxLevel()) {
    item.path_type = card.num_upgrades > level ? UpgradePathType::RightHighlight : UpgradePathType::Right;
  }
  // The start has no upgrade behind it, and the index below would wrap around for it.
  if (level == 0) {
    ShowTrait(item, card.StartingTraits(), traits);
    return item;
  }
  // Level 1 is entry 0, so there must be at least MaxLevel() upgrades.
  const CharacterUpgrade& upgrade = card.Upgrades()[static_cast<std::size_t>(level - 1)];
  item.applied = level <= card.num_upgrades;
  item.pulse = level == card.num_upgrades + 1 && card.GotEnoughCardsForUpdate();
  item.omni = upgrade.is_omni;
  item.cosmetic = upgrade.cosmetic;
  // Only the first increase is named, and none for omni.
  if (!item.omni && upgrade.increases.begin() != upgrade.increases.end())
    item.stat_to_increase = upgrade.increases.begin()->GetKey();
  ShowTrait(item, upgrade.traits, traits);
  return item;
}

int XpFor(Rarity rarity, const CardDataConstants& consts) {
  if (rarity == Rarity::Legendary) return consts.upgrade_legendary_xp;
  if (rarity == Rarity::Epic) return consts.upgrade_epic_xp;
  // Any rarity not named here counts as common.
  return rarity == Rarity::Rare ? consts.upgrade_rare_xp : consts.upgrade_common_xp;
}

}  // namespace

// The upgrade items look up their highlight colour by these names.
void Describe(EnumNames<UpgradeStateType>& names) {
  using enum UpgradeStateType;
  names(CurrentFuture, "CurrentFuture")(CurrentPast, "CurrentPast")(CurrentValid, "CurrentValid")(None, "None");
}

void UpgradeScreenModel::SetCharacterValues(const Shared<CharacterModel>& character, const CardData& cards) {
  const CharacterModel& card = *character;
  const TraitTable& traits = cards.traits;
  character_model = character;
  upgrades.clear();
  // Includes both ends, so 5 levels give 6 items, and the index of an item is its level.
  for (int level = 0; level <= card.MaxLevel(); ++level) {
    upgrades.push_back(std::make_shared<UpgradeItemModel>(ItemAt(level, card, traits)));
  }
  warlord_trait_asset_id = TraitIconOf(card.warlord_trait, traits);
  primary_trait_asset_id =
      TraitIconOf(Either(card.PrimaryAchievedTrait(traits), card.PrimaryNextTrait(traits)), traits);
  secondary_trait_asset_id =
      TraitIconOf(Either(card.SecondaryAchievedTrait(traits), card.SecondaryNextTrait(traits)), traits);
  xp_reward = XpFor(card.rarity, cards.consts);
}

bool UpgradeScreenModel::ShowsPath() const {
  // The size is checked first, so character_model is not read while there are no items.
  return upgrades.size() > 1 && !preview_mode && !character_model->hide_upgrade_progress;
}

int UpgradeScreenModel::UpgradeLevel() const {
  // Keeps a count outside the path on its nearest end.
  return std::clamp(character_model->num_upgrades, 0, character_model->MaxLevel());
}

int UpgradeScreenModel::ReachableLevel() const {
  return UpgradeLevel() + (character_model->GotEnoughCardsForUpdate() ? 1 : 0);
}

// At level 3 with enough cards, 0 to 2 are past, 3 and 4 offer the upgrade, and 5 is a preview.
// Without enough cards, 3 is the current one and 4 already a preview.
UpgradePanelModel UpgradeScreenModel::PanelFor(int level) const {
  const CharacterModel& card = *character_model;
  // A card that the player does not own is a preview at every level, so this has to come before
  // the check for past levels.
  if (card.quantity <= 0 || level > ReachableLevel()) {
    return {.text = "PREVIEW", .state_type = UpgradeStateType::CurrentFuture};
  }
  if (level < UpgradeLevel()) return {.text = "PAST_PREVIEW", .state_type = UpgradeStateType::CurrentPast};
  const bool can_upgrade = card.GotEnoughCardsForUpdate();
  return {.text = can_upgrade ? "UPGRADE" : "CURRENT",
          .state_type = UpgradeStateType::CurrentValid,
          .can_upgrade = can_upgrade,
          .shows_costs = card.CardsNeededToUpgrade() > 0,
          .shows_wildcards = card.IsWildcardUpgradeable()};
}

}  // namespace OrvikGames::Tamsic
