#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/card_data.h"

namespace OrvikGames::Tamsic {

// A card as the player owns it: its record, the progress on it, and all that screens work out from the two. It shares
// the record, so it is cheap to make and to copy.
//
// Where a level is asked for, -1 stands for the one that the card has reached. Where a trait is named, an empty id
// means none.
class CharacterModel {
 public:
  CharacterModel() : CharacterModel(Character::EmptyCharacter()) {}
  explicit CharacterModel(Shared<const Character> item, bool deck_override = false, bool defeated = false);
  // At the level that the rules of a deck dictate.
  CharacterModel(Shared<const Character> item, int level_override, bool deck_override, bool defeated);

  const std::string& Name(std::string_view language) const { return item_->Name(language); }
  const std::string& Subtitle(std::string_view language) const { return item_->Subtitle(language); }
  const std::string& LoreText(std::string_view language) const { return item_->BackgroundText(language); }
  bool IsLive() const { return item_->is_live; }
  bool IsWarlord() const { return item_->warlord; }
  bool IsEventWarlord() const { return item_->event_warlord; }
  // Level n is element n - 1.
  const std::vector<CharacterUpgrade>& Upgrades() const { return item_->upgrades; }
  const std::vector<std::string>& StartingTraits() const { return item_->starting_traits; }
  const std::vector<std::string>& Keywords() const { return item_->keywords; }
  const Tamsic::DeckExclusions& DeckExclusions() const { return item_->deck_exclusions; }

  // What the upgrades up to a level add to a CharacterAttribute.
  int AggregateUpgrades(std::string_view attribute, int level) const;

  int UpgradedRangedAttackPoints(int level) const;
  int UpgradedMeleeAttackPoints(int level) const;
  int UpgradedPsychicAttackPoints(int level) const;
  int UpgradedWounds(int level) const;
  bool UpgradedCosmetic(int level) const;

  // Lists ask all of their cards for these, again and again.
  int RangedAttackPoints() const { return Present().ranged; }
  int MeleeAttackPoints() const { return Present().melee; }
  int PsychicAttackPoints() const { return Present().psychic; }
  int Wounds() const { return Present().wounds; }
  bool Cosmetic() const { return UpgradedCosmetic(num_upgrades); }

  int RangedAttackPointsNextLevel() const { return UpgradedRangedAttackPoints(num_upgrades + 1); }
  int MeleeAttackPointsNextLevel() const { return UpgradedMeleeAttackPoints(num_upgrades + 1); }
  int PsychicAttackPointsNextLevel() const { return UpgradedPsychicAttackPoints(num_upgrades + 1); }
  int WoundsNextLevel() const { return UpgradedWounds(num_upgrades + 1); }

  int RangedAttackPointsMax() const { return UpgradedRangedAttackPoints(MaxLevel()); }
  int MeleeAttackPointsMax() const { return UpgradedMeleeAttackPoints(MaxLevel()); }
  int PsychicAttackPointsMax() const { return UpgradedPsychicAttackPoints(MaxLevel()); }
  int WoundsMax() const { return UpgradedWounds(MaxLevel()); }

  int MaxLevel() const { return static_cast<int>(Upgrades().size()); }
  // The copies that have not been spent.
  int Owned() const { return quantity - num_spent; }
  // Both are 0 at the highest level.
  int CardsNeededToUpgrade() const;
  int CoinsNeededToUpgrade() const;
  // How many levels the copies would pay for, whatever the coins.
  int NumAvailableUpgrades() const;
  bool GotEnoughCardsForUpdate() const { return CardsNeededToUpgrade() > 0 && Owned() >= CardsNeededToUpgrade(); }
  bool IsWildcardUpgradeable() const { return quantity > 0 && Owned() < CardsNeededToUpgrade(); }
  // Takes over the backend's answer to an upgrade.
  void Upgraded(int owned, std::optional<int> spent, int upgrades);

  // These look at the starting traits, then at the first trait of each level. So the next trait of a card that starts
  // with one is always that.
  std::string AchievedTrait() const;
  std::string FirstTrait() const;
  std::string NextTrait() const;
  // The level that brings the next trait; the present one if none does.
  int NextTraitLevel() const;

  // The same within one group, and with all traits of each level. The primary group is that of the first trait, the
  // secondary one the next that comes up.
  std::string PrimaryTraitGroupId(const TraitTable& traits) const;
  std::string PrimaryAchievedTrait(const TraitTable& traits) const;
  std::string PrimaryFirstTrait(const TraitTable& traits) const;
  std::string PrimaryNextTrait(const TraitTable& traits) const;
  int PrimaryNextTraitLevel(const TraitTable& traits) const;

  std::string SecondaryTraitGroupId(const TraitTable& traits) const;
  std::string SecondaryAchievedTrait(const TraitTable& traits) const;
  std::string SecondaryFirstTrait(const TraitTable& traits) const;
  std::string SecondaryNextTrait(const TraitTable& traits) const;
  int SecondaryNextTraitLevel(const TraitTable& traits) const;

  // All screens share the models: whoever wants other values makes a copy.
  Shared<const Character> character;
  std::string id, warlord_trait, frame_id_override;
  Allegiance allegiance;
  Faction faction;
  BodyType body_type;
  Rarity rarity;
  int points, unlock_tier, initiative, move;
  int num_upgrades, num_spent, quantity;
  std::optional<bool> seen;
  bool is_event_card, is_deck_override, is_defeated;
  bool hide_upgrade_progress = false;

 private:
  struct PresentValues {
    std::optional<int> level;
    int ranged = 0, melee = 0, psychic = 0, wounds = 0;
  };

  const PresentValues& Present() const;

  Shared<const Character> item_;
  mutable PresentValues present_;
};

using CharacterModels = std::vector<Shared<CharacterModel>>;

// One model for each card. Where the record at a place is still the same, so is the model.
CharacterModels ModelsOf(const Characters& cards, const CharacterModels& known);

// The menu that opens on a card in a list.
struct CollectionItemContextMenuModel {
  Shared<CharacterModel> character;
  bool select_button_enabled = false, upgrade_button_enabled = false;
  bool remove_button_enabled = false, info_button_enabled = false;
};

}  // namespace OrvikGames::Tamsic
