#include "engine/text/format.h"
#include "server/world/events.h"

#include "shorthand.h"

namespace OrvikGames::Tamsic::World {
namespace {

// After the first battle, the player may add friends of the faction to the deck that is lent.
DeckConfig CageDeck(const FactionLore& lore, int battle, int level) {
  DeckConfig config = Only(lore.faction);
  config.global_override = LentDeck(lore.faction, 3 + battle, level);
  if (battle == 0) return config;
  config.global_override->allow_editing = true;
  for (const FactionLore& other : Factions()) {
    if (other.allegiance == lore.allegiance && other.faction != lore.faction)
      config.faction.push_back(NameOf(other.faction));
  }
  config.slots_limit = 8;
  config.points_limit = 90;
  return config;
}

TrainingCagesResponse MakeTrainingCages() {
  using enum TrainingCageBattleDescription::DescriptionType;
  TrainingCagesResponse response;
  for (std::size_t index = 0; index < Factions().size(); ++index) {
    const FactionLore& lore = Factions()[index];
    if (lore.faction == Faction::Delvar) continue;  // the screen of the factions has no place for them
    const std::string id = IdFor("CAGE_", lore.faction), name = NameOf(lore.faction);
    TrainingCage& cage =
        response.training_cages[id] = {"The " + name, std::string(lore.motto),
                                       Format("The {0} come from {1}.\n\nStrength: {2}.\nWeakness: {3}.", name,
                                              lore.home, lore.strength, lore.weakness),
                                       id, lore.faction};
    for (const Reward& reward : {Coins(100), Wildcards(10, Rarity::Common), PackOf(lore.faction)}) {
      const int battle = static_cast<int>(cage.battles.size()), level = 2 * battle;
      const Faction enemy = Factions()[(index + 3 + battle) % Factions().size()].faction;
      const DeckConfig deck = CageDeck(lore, battle, level);
      DeckConfig opposing = Only(enemy);
      opposing.global_override = LentDeck(enemy, 3 + battle, level);
      const std::string& newcomer = deck.global_override->bodyguard_deck.back().id;
      cage.battles.push_back(
          {.asset_id = newcomer,
           .description = "Against the " + NameOf(enemy),
           .battle_description_long = {{text, "Make the most of your warlord's rule, and of this card."},
                                       {traitIcon, IdFor("WL_", lore.faction)},
                                       {card, newcomer}},
           .reward = reward,
           .xp_reward = 5 + 5 * level,
           .suggested_rank = 3 + level,
           .decks = {{deck, opposing}}});
    }
  }
  return response;
}

}  // namespace

DeckOverride LentDeck(Faction faction, std::size_t bodyguards, int level) {
  DeckOverride deck;
  for (const std::string& id : CardsOf(faction)) {
    if (!Card(id).warlord) {
      if (deck.bodyguard_deck.size() < bodyguards) deck.bodyguard_deck.push_back({id, level});
    } else if (!deck.warlord) {
      deck.warlord = {id, level};
    }
  }
  return deck;
}

const TrainingCagesResponse& TrainingCages() {
  static const TrainingCagesResponse cages = MakeTrainingCages();
  return cages;
}

const FriendlyPvpConfigResponse& FriendlyBattles() {
  static const FriendlyPvpConfigResponse config = {
      DecksConfig{DeckConfig{.points_limit = 100, .slots_limit = 9}, {}, CardLevelOverrides{6, 5, 3, 2}}};
  return config;
}

std::span<const Goal> Goals() {
  using namespace Counter;
  static constexpr Goal goals[] = {
      // The tutorial knows these three by the experience that they add up to.
      {battles_won, 2, 5, "First Blood", "Win 2 battles."},
      {cards_upgraded, 1, 6, "Sharper Steel", "Upgrade a card."},
      {battles_won, 5, 8, "A Name to Fear", "Win 5 battles."},
      // These come again and again.
      {battles_won, 3, 20, "Hold the Field", "Win 3 battles."},
      {packs_opened, 2, 10, "Fresh Supplies", "Open 2 packs."},
      {bodyguards_killed, 15, 25, "Thin Their Ranks", "Defeat 15 bodyguards."},
      {cards_upgraded, 2, 15, "Drill and Polish", "Upgrade 2 cards."},
  };
  return goals;
}

const Goal& GoalAfter(int count) {
  constexpr int first = 3;
  const std::span<const Goal> daily = Goals().subspan(first);
  return count < first ? Goals()[count] : daily[(count - first) % daily.size()];
}

}  // namespace OrvikGames::Tamsic::World
