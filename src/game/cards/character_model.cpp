/*
 * Answers questions about a card's strength, upgrade costs and traits from its record and the
 * player's progress. The list of upgrades is split at num_upgrades: attributes add up the levels
 * reached, while costs look at those that remain. Trait questions go through a short-lived
 * TraitChoice, which gathers ids in order of level and filters them by group. The primary group
 * follows from the first trait, and the secondary group from the primary one.
 */
#include "game/cards/character_model.h"

#include <algorithm>
#include <span>

#include "foundation/types/constants.h"
#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {
namespace {

using Levels = std::span<const CharacterUpgrade>;

// -1 has to be replaced before the clamp, which would turn it into 0. The clamp keeps first()
// within the table: with 5 upgrades, level 6 gives 5 elements, so the values for the next level
// equal the present ones at the top.
Levels UpTo(const CharacterModel& card, int level) {
  return Levels(card.Upgrades()).first(std::clamp(level == -1 ? card.num_upgrades : level, 0, card.MaxLevel()));
}

Levels Achieved(const CharacterModel& card) {
  return UpTo(card, card.num_upgrades);
}

// Starts where Achieved() ends. That size is already clamped, so the offset stays in range even if
// num_upgrades exceeds the table, and the result is then empty.
Levels Remaining(const CharacterModel& card) {
  return Levels(card.Upgrades()).subspan(Achieved(card).size());
}

// Picks traits out of those that a card starts with and gains.
class TraitChoice {
 public:
  // The first of each level.
  explicit TraitChoice(const CharacterModel& card) : card_(card) {}
  // All that are in the table, and inside or outside one group.
  TraitChoice(const CharacterModel& card, const TraitTable& table, std::string group, bool inside = true)
      : card_(card), table_(&table), group_(std::move(group)), inside_(inside) {}

  // Takes the last accepted trait, as later levels come later in the list. A card that starts with
  // A and gains B at level 2 gives A at level 1 and B at level 3.
  std::string Achieved() const {
    const std::vector<std::string> traits = Among(Tamsic::Achieved(card_));
    return traits.empty() ? "" : traits.back();
  }
  std::string First() const { return FirstAmong(card_.Upgrades()); }
  std::string Next() const { return FirstAmong(Remaining(card_)); }

  // Counts along with the remaining levels: at level 2 the first one looked at is 3. Unlike
  // Next(), it leaves out the starting traits, so the two can refer to different traits.
  int NextLevel() const {
    int level = card_.num_upgrades;
    for (const CharacterUpgrade& upgrade : Remaining(card_)) {
      ++level;
      if (std::ranges::any_of(upgrade.traits, [this](const std::string& id) { return Accepts(id); })) return level;
    }
    return card_.num_upgrades;
  }

 private:
  // Without a table every id passes. With one, an id that the table lacks is refused both inside
  // and outside the group.
  bool Accepts(const std::string& id) const {
    if (!table_) return true;
    const TraitData* const trait = table_->Find(id);
    return trait && (trait->group_id == group_) == inside_;
  }

  std::vector<std::string> Among(Levels levels) const {
    std::vector<std::string> traits = card_.StartingTraits();
    for (const CharacterUpgrade& level : levels) {
      // Without a table only the first trait of a level counts; the minimum makes that 0 for a
      // level that brings none.
      const std::size_t count = table_ ? level.traits.size() : std::min<std::size_t>(level.traits.size(), 1);
      traits.insert(traits.end(), level.traits.begin(), level.traits.begin() + count);
    }
    // Filters the starting traits too, and keeps the order, on which front() and back() rely.
    std::erase_if(traits, [this](const std::string& id) { return !Accepts(id); });
    return traits;
  }

  std::string FirstAmong(Levels levels) const {
    const std::vector<std::string> traits = Among(levels);
    return traits.empty() ? "" : traits.front();
  }

  // Only a reference, so a TraitChoice must not outlive its card.
  const CharacterModel& card_;
  const TraitTable* table_ = nullptr;
  std::string group_;
  bool inside_ = true;
};

std::string GroupOf(const std::string& id, const TraitTable& traits) {
  const TraitData* const trait = id.empty() ? nullptr : traits.Find(id);
  return trait ? trait->group_id : "";
}

TraitChoice Primary(const CharacterModel& card, const TraitTable& traits) {
  return {card, traits, card.PrimaryTraitGroupId(traits)};
}

TraitChoice Secondary(const CharacterModel& card, const TraitTable& traits) {
  return {card, traits, card.SecondaryTraitGroupId(traits)};
}

}  // namespace

// Members are initialised in the order of their declaration, not of this list. item_ is declared
// after all that read from item, so the move comes last; declared earlier, it would leave them an
// emptied pointer.
CharacterModel::CharacterModel(Shared<const Character> item, bool deck_override, bool defeated)
    : character(item),
      id(item->id),
      warlord_trait(item->warlord_trait),
      frame_id_override(item->frame_id_override),
      allegiance(ParseOrDefault(item->allegiance, Allegiance::Invalid)),
      faction(ParseOrDefault(item->faction, Faction::Invalid)),
      body_type(ParseOrDefault(item->body_type, BodyType::Invalid)),
      rarity(item->rarity),
      points(item->points),
      unlock_tier(item->tier),
      initiative(item->initiative),
      move(item->movement.value_or(0)),
      num_upgrades(item->num_upgrades),
      num_spent(item->num_spent),
      quantity(item->quantity),
      seen(item->seen),
      is_event_card(item->is_event_card.value_or(false)),
      is_deck_override(deck_override),
      is_defeated(defeated),
      item_(std::move(item)) {}

CharacterModel::CharacterModel(Shared<const Character> item, int level_override, bool deck_override, bool defeated)
    : CharacterModel(std::move(item), deck_override, defeated) {
  // Replaces the level that the delegated constructor took from the record. Attributes, traits and
  // costs follow the dictated level, while the copies owned and spent stay the player's.
  num_upgrades = level_override;
  hide_upgrade_progress = true;
}

const CharacterModel::PresentValues& CharacterModel::Present() const {
  // The cache is tied to the level it was made for, and num_upgrades is public: a direct change is
  // noticed here at the next call. The level starts out empty, so the first call computes the
  // values.
  if (present_.level != num_upgrades) {
    present_ = {num_upgrades, UpgradedRangedAttackPoints(num_upgrades), UpgradedMeleeAttackPoints(num_upgrades),
                UpgradedPsychicAttackPoints(num_upgrades), UpgradedWounds(num_upgrades)};
  }
  return present_;
}

int CharacterModel::AggregateUpgrades(std::string_view attribute, int level) const {
  int sum = 0;
  // A level that does not mention the attribute adds 0: increases of 2, none and 1 make 3 at level
  // 3.
  for (const CharacterUpgrade& upgrade : UpTo(*this, level)) sum += upgrade.increases.ValueOr(attribute, 0);
  return sum;
}

int CharacterModel::UpgradedRangedAttackPoints(int level) const {
  return item_->ranged + AggregateUpgrades(CharacterAttribute::ranged, level);
}

int CharacterModel::UpgradedMeleeAttackPoints(int level) const {
  return item_->melee + AggregateUpgrades(CharacterAttribute::melee, level);
}

int CharacterModel::UpgradedPsychicAttackPoints(int level) const {
  return item_->psychic + AggregateUpgrades(CharacterAttribute::psychic, level);
}

int CharacterModel::UpgradedWounds(int level) const {
  return item_->wounds + AggregateUpgrades(CharacterAttribute::wounds, level);
}

bool CharacterModel::UpgradedCosmetic(int level) const {
  // Once a level reached has set it, it stays set at all higher ones.
  return item_->cosmetic || std::ranges::any_of(UpTo(*this, level), &CharacterUpgrade::cosmetic);
}

int CharacterModel::CardsNeededToUpgrade() const {
  const Levels remaining = Remaining(*this);
  // The first remaining level is the next one, so this is the price of a single step, not of all
  // up to the top.
  return remaining.empty() ? 0 : remaining.front().card_cost;
}

int CharacterModel::CoinsNeededToUpgrade() const {
  const Levels remaining = Remaining(*this);
  return remaining.empty() ? 0 : remaining.front().coin_cost;
}

int CharacterModel::NumAvailableUpgrades() const {
  int copies = Owned(), count = 0;
  for (const CharacterUpgrade& upgrade : Remaining(*this)) {
    // Levels are paid for in order, so the first one out of reach ends the count. With 50 copies
    // and costs of 10, 20 and 40, two levels are paid for, and the 20 copies left do not cover the
    // third.
    if (copies < upgrade.card_cost) break;
    copies -= upgrade.card_cost;
    ++count;
  }
  return count;
}

void CharacterModel::Upgraded(int owned, std::optional<int> spent, int upgrades) {
  num_spent = spent.value_or(num_spent);
  // owned is what is left, while quantity includes the spent copies. With 5 owned and 20 spent it
  // becomes 25, and Owned() gives 5 again. num_spent must therefore be updated first.
  quantity = owned + num_spent;
  num_upgrades = upgrades;
}

std::string CharacterModel::AchievedTrait() const {
  return TraitChoice(*this).Achieved();
}

std::string CharacterModel::FirstTrait() const {
  return TraitChoice(*this).First();
}

std::string CharacterModel::NextTrait() const {
  return TraitChoice(*this).Next();
}

int CharacterModel::NextTraitLevel() const {
  return TraitChoice(*this).NextLevel();
}

std::string CharacterModel::PrimaryTraitGroupId(const TraitTable& traits) const {
  // FirstTrait() does not consult the table. If the table lacks that trait, the group is empty;
  // the search does not go on to a later trait.
  return GroupOf(FirstTrait(), traits);
}

std::string CharacterModel::PrimaryAchievedTrait(const TraitTable& traits) const {
  return Primary(*this, traits).Achieved();
}

std::string CharacterModel::PrimaryFirstTrait(const TraitTable& traits) const {
  return Primary(*this, traits).First();
}

std::string CharacterModel::PrimaryNextTrait(const TraitTable& traits) const {
  return Primary(*this, traits).Next();
}

int CharacterModel::PrimaryNextTraitLevel(const TraitTable& traits) const {
  return Primary(*this, traits).NextLevel();
}

std::string CharacterModel::SecondaryTraitGroupId(const TraitTable& traits) const {
  // Looks for the first trait in the table outside the primary group, over all levels. For groups
  // A, A, B the answer is B, even before the card has reached that level.
  return GroupOf(TraitChoice(*this, traits, PrimaryTraitGroupId(traits), /*inside=*/false).First(), traits);
}

std::string CharacterModel::SecondaryAchievedTrait(const TraitTable& traits) const {
  return Secondary(*this, traits).Achieved();
}

std::string CharacterModel::SecondaryFirstTrait(const TraitTable& traits) const {
  return Secondary(*this, traits).First();
}

std::string CharacterModel::SecondaryNextTrait(const TraitTable& traits) const {
  return Secondary(*this, traits).Next();
}

int CharacterModel::SecondaryNextTraitLevel(const TraitTable& traits) const {
  return Secondary(*this, traits).NextLevel();
}

CharacterModels ModelsOf(const Characters& cards, const CharacterModels& known) {
  CharacterModels models;
  models.reserve(cards.size());
  for (const auto& [id, card] : cards) {
    // The number of models made so far is the place of this card. Matching goes by place: if A, B,
    // C becomes A, C, then C is compared with B and gets a new model. A reused model also keeps
    // what Upgraded() has written to it.
    const Shared<CharacterModel>* const same = At(known, static_cast<int>(models.size()));
    models.push_back(same && (*same)->character == card ? *same : std::make_shared<CharacterModel>(card));
  }
  return models;
}

}  // namespace OrvikGames::Tamsic
