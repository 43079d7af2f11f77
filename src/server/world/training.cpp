/*
 * Builds the server's training battles, the set-up of friendly battles and the list of goals.
 * MakeTrainingCages gives each faction but one a row of battles, in which CageDeck makes the
 * player's side and LentDeck picks the cards of both. TrainingCages and FriendlyBattles build
 * their answers on the first call and return references to the same objects from then on.
 * GoalAfter turns a count into one entry of Goals.
 */
#include "engine/text/format.h"
#include "server/world/events.h"

#include "german.h"
#include "shorthand.h"

namespace OrvikGames::Tamsic::World {
namespace {

// By how many levels the cards that are lent are above those of the enemy: some factions are no match for others.
constexpr int head_start = 3;

// After the first battle, the player may add friends of the faction to the deck that is lent.
DeckConfig CageDeck(const FactionLore& lore, int battle, int level) {
  DeckConfig config = Only(lore.faction);
  // Battles count from 0, so the lent deck asks for 3, 4 and then 5 bodyguards.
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

std::string LoreOf(const FactionLore& lore, const Speech& say) {
  const FactionWords german = InGerman(lore.faction);
  return Format(say("The {0} come from {1}.\n\nStrength: {2}.\nWeakness: {3}.",
                    "Die {0} kommen {1}.\n\nStärke: {2}.\nSchwäche: {3}."),
                NameOf(lore.faction), say(lore.home, german.origin), say(lore.strength, german.strength),
                say(lore.weakness, german.weakness));
}

TrainingCagesResponse MakeTrainingCages(std::string_view language) {
  using enum TrainingCageBattleDescription::DescriptionType;
  const Speech say(language);
  TrainingCagesResponse response;
  for (std::size_t index = 0; index < Factions().size(); ++index) {
    const FactionLore& lore = Factions()[index];
    if (lore.faction == Faction::Delvar) continue;  // the screen of the factions has no place for them
    const std::string id = IdFor("CAGE_", lore.faction);
    TrainingCage& cage = response.training_cages[id] = {Format(say("The {0}", "Die {0}"), NameOf(lore.faction)),
                                                        say(lore.motto, InGerman(lore.faction).motto),
                                                        LoreOf(lore, say), id, lore.faction};
    for (const Reward& reward : {Coins(100), Wildcards(10, Rarity::Common), PackOf(lore.faction)}) {
      // This counts the battles pushed so far, so it must be read before the push_back below. The
      // three rewards give battles 0, 1 and 2 at levels 0, 2 and 4, with the lent cards at 3, 5
      // and 7.
      const int battle = static_cast<int>(cage.battles.size()), level = 2 * battle;
      // The enemy moves on by one faction per battle and wraps round at the end of the list. The
      // faction skipped above can still turn up here.
      const Faction enemy = Factions()[(index + 3 + battle) % Factions().size()].faction;
      const DeckConfig deck = CageDeck(lore, battle, level + head_start);
      DeckConfig opposing = Only(enemy);
      opposing.global_override = LentDeck(enemy, 3 + battle, level);
      // LentDeck fills up in a fixed order, so the last bodyguard is the one this battle adds, if
      // the faction has enough of them. There must be at least one for back() to be valid.
      const std::string& newcomer = deck.global_override->bodyguard_deck.back().id;
      cage.battles.push_back(
          {.asset_id = newcomer,
           .description = Format(say("Against the {0}", "Gegen die {0}"), NameOf(enemy)),
           .battle_description_long = {{text,
                                        say("Make the most of your warlord's rule, and of this card.",
                                            "Mach das Beste aus der Regel deines Kriegsherrn und aus dieser Karte.")},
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

// Takes the first warlord and the first bodyguards in the order of CardsOf. The loop runs on when
// the bodyguards are complete, as the warlord may come after them. A faction with too few cards
// gives a smaller deck.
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

const TrainingCagesResponse& TrainingCages(std::string_view language) {
  static const TrainingCagesResponse english = MakeTrainingCages("en"), german = MakeTrainingCages("de");
  // Only an exact "de" gets German, so "de-AT" gets English.
  return language == "de" ? german : english;
}

const FriendlyPvpConfigResponse& FriendlyBattles() {
  static const FriendlyPvpConfigResponse config = {
      DecksConfig{DeckConfig{.points_limit = 100, .slots_limit = 9}, {}, CardLevelOverrides{6, 5, 3, 2}},
      {"MOD_FULL_MOON"}};
  return config;
}

std::span<const Goal> Goals() {
  using namespace Counter;
  static constexpr Goal goals[] = {
      // The tutorial knows these three by the experience that they add up to, with that of the first upgrade.
      {battles_won, 2, 3, "FIRST_BLOOD"},
      {cards_upgraded, 1, 6, "SHARPER_STEEL"},
      {battles_won, 5, 8, "A_NAME_TO_FEAR"},
      // These come again and again.
      {battles_won, 3, 20, "HOLD_THE_FIELD"},
      {packs_opened, 2, 10, "FRESH_SUPPLIES"},
      {bodyguards_killed, 15, 25, "THIN_THEIR_RANKS"},
      {cards_upgraded, 2, 15, "DRILL_AND_POLISH"},
  };
  return goals;
}

const Goal& GoalAfter(int count) {
  // Must equal the number of goals in Goals that stand before the recurring ones.
  constexpr int first = 3;
  const std::span<const Goal> daily = Goals().subspan(first);
  // Counts 0 to 2 give the goals that come once. Count 3 gives HOLD_THE_FIELD, and so does 7,
  // since (7 - 3) % 4 is 0. The count must not be negative, as it is used as an index.
  return count < first ? Goals()[count] : daily[(count - first) % daily.size()];
}

}  // namespace OrvikGames::Tamsic::World
