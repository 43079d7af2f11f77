/*
 * Turns the roster into the card data of the game: stats, upgrades, rules, ranks and settings,
 * computed from a few values for each entry. MakeCards builds the English data with the live
 * cards, and Cards keeps it for good. CardsIn puts German explanations into a copy, and AllCardsIn
 * adds the cards still to come to copies of both. Ids hold the parts together: cards, the Rulebook
 * and EffectOf find the same trait because they all build its id with TraitId or IdFor.
 */
#include "server/world/cards.h"

#include <algorithm>
#include <stdexcept>

#include "engine/text/format.h"
#include "engine/text/letter_case.h"
#include "foundation/types/constants.h"
#include "server/world/tutorial_texts.h"

#include "german.h"
#include "roster.h"

namespace OrvikGames::Tamsic::World {
namespace {

struct TraitFamily {
  std::string_view id;
  RuleWords english;
  int amount;

  // Levels count from 0, so SHIELD with its amount of 8 takes 8, 16 and 24 damage.
  int AmountAt(int level) const { return amount * (level + 1); }
};

// In the order of Trait.
constexpr TraitFamily trait_families[] = {
    {},
    {"SHIELD", {"Shield", "Is deployed with a shield that takes the first {0} damage."}, 8},
    {"MEND", {"Mend", "Heals {0} wounds after each round."}, 3},
    {"VENOM", {"Venom", "Poisons what it hits, for {0} damage after each round."}, 3},
    {"DREAD", {"Dread", "The card opposite is afraid, and deals {0} less damage."}, 3},
    {"CHALLENGE", {"Challenge", "Draws the attacks on its neighbours to itself, and takes {0} less from each."}, 2},
    {"RALLY", {"Rally", "Its neighbours are inspired, and deal {0} more damage."}, 2},
    {"FURY", {"Fury", "Deals {0} more melee damage once it is wounded."}, 5},
    {"VOLLEY", {"Volley", "Its ranged attacks also deal {0} damage to the neighbours of the target."}, 3},
    {"CHARGE", {"Charge", "Deals {0} damage to the card opposite when it is deployed."}, 6},
    {"MIND_SPIKE", {"Mind Spike", "Its psychic attacks also deal {0} damage to the weakest other enemy."}, 4},
    {"AIM", {"Aim", "Marks the card opposite, which takes {0} more from ranged attacks."}, 4},
};
// Their number is also the number of levels that Traits and EffectOf go through.
constexpr std::string_view trait_levels[] = {"I", "II", "III"};

// Follows the description in battle alone. The placeholder in braces stays in the text as it is;
// nothing here fills it.
constexpr std::string_view count_of_fallen = " So far, {fallen} have fallen.";

// Those that no card brings.
constexpr std::pair<std::string_view, RuleWords> battle_rules[] = {
    {"MOD_FOG", {"Thick Fog", "Ranged attacks deal a quarter less damage."}},
    {"MOD_FULL_MOON", {"Full Moon", "Psychic attacks deal a quarter more damage."}},
    {"MOD_NARROWS", {"The Narrows", "Melee attacks deal a quarter more damage."}},
    {omen_trait, {"Omens", "Each of your turns may bring an omen. Three of them shield your cards from 5 damage."}},
};

constexpr std::pair<std::string_view, RuleWords> status_effects[] = {
    {"shielded", {"Shielded", "A shield takes the next damage."}},
    {"blessed", {"Blessed", "An omen takes the next damage."}},
    {"regeneration", {"Mending", "Heals after each round."}},
    {"poisoned", {"Poisoned", "Takes damage after each round."}},
    {"afraid", {"Afraid", "Deals less damage."}},
    {"taunt", {"Challenging", "Draws the attacks on its neighbours to itself."}},
    {"inspired", {"Inspired", "Deals more damage."}},
    {"berserk", {"Furious", "Deals more melee damage."}},
    {"targeted", {"Marked", "Takes more from ranged attacks."}},
};

// The attack shares apply to one sum and the share of wounds to another, both worked out in
// MakeCard. The best attack is the one that odd upgrade levels raise.
struct StyleShares {
  std::string_view keyword;
  int melee, ranged, psychic, wounds;  // in per cent of what the points pay for
  const char* best_attack;
};

// In the order of Style.
constexpr StyleShares styles[] = {
    {"duellist", 100, 30, 0, 100, CharacterAttribute::melee}, {"marksman", 35, 100, 0, 85, CharacterAttribute::ranged},
    {"mystic", 25, 30, 95, 80, CharacterAttribute::psychic},  {"guardian", 60, 0, 0, 160, CharacterAttribute::melee},
    {"veteran", 70, 60, 35, 110, CharacterAttribute::melee},
};

// Bodyguards who do not serve beside each other.
constexpr std::pair<std::string_view, std::string_view> quarrels[] = {
    {"Gate Sergeant", "Bell Runner"}, {"Noon Cantor", "Rampart Arbalest"}, {"Stump Swinger", "Moss Back"}};

// The last one that makes decks larger, and the first one of honour.
constexpr int honour_ranks_unlock_rank = 13;
// The last ones take days each, so that there is something to play for in the third month, too. There are no more than
// a finger can tell apart on the slider for the least rank of a clan.
constexpr int rank_count = 45, first_steep_rank = 30;

// Grows with the square of the rank, and from rank 30 on a second, steeper square is added. Rank 0
// gives 0, rank 1 gives 3, rank 29 gives 4147, rank 30 gives 4440 + 330 = 4770 and rank 44 gives
// 49192.
int ExperienceFor(int rank) {
  const int steep = std::max(rank - first_steep_rank + 1, 0);
  return rank * (5 * rank - 2) + 165 * steep * (steep + 1);
}

// The number in the id is one less than the numeral in the title: "TR_0_SHIELD" is Shield I.
std::string TraitId(Trait trait, int level) {
  return Format("TR_{0}_{1}", level, trait_families[static_cast<int>(trait)].id);
}

// The number is the entry's place in the roster, counted from 1: 10001 loses its first digit, and
// the first card is "CHAR_0001". So the entry must be a reference into the roster, not a copy, and
// an entry put in the middle shifts the ids of all that follow.
std::string CardId(const RosterEntry& entry) {
  return "CHAR_" + ToText(10'001 + (&entry - Roster().data())).substr(1);
}

// The rarer a card, the fewer its levels, the fewer copies each takes, and the more coins.
std::vector<CharacterUpgrade> MakeUpgrades(const RosterEntry& entry, const Character& card) {
  using namespace CharacterAttribute;
  // With a rarity of 0 here a card has 12 levels, with 3 it has 6. A card of 12 points has a step
  // of 3.
  const int rarity = static_cast<int>(entry.rarity) - 1, step = 1 + entry.points / 6;
  std::vector<CharacterUpgrade> levels;
  for (int level = 1; level <= 12 - 2 * rarity; ++level) {
    // The shifts come after the products. Level 4 takes 2 + 24 = 26 copies and 320 coins at a
    // rarity of 0, but 2 + 6 = 8 copies and 1280 coins at a rarity of 2.
    CharacterUpgrade upgrade = {.card_cost = 2 + ((level - 1) * level * 2 >> rarity),
                                .coin_cost = 20 * level * level << rarity};
    // Levels 4, 8 and 12 raise each attack that the card has, the other even ones its wounds, and
    // the odd ones its best attack.
    if (level % 4 == 0) {
      upgrade.is_omni = true;
      for (const auto& [attack, value] :
           {std::pair(melee, card.melee), {ranged, card.ranged}, {psychic, card.psychic}}) {
        // An attack of zero stays out, so that no upgrade gives a card a kind of attack that it
        // lacks.
        if (value > 0) upgrade.increases[attack] = step;
      }
    } else if (level % 2 == 0) {
      upgrade.increases[wounds] = 3 * step;
    } else {
      upgrade.increases[styles[static_cast<int>(entry.style)].best_attack] = step + 1;
    }
    levels.push_back(std::move(upgrade));
  }
  // A card that starts with its trait does not get it again at the first level.
  if (card.starting_traits.empty()) levels.front().traits = {TraitId(entry.trait, 0)};
  if (entry.second_trait != Trait::None) levels[1].traits = {TraitId(entry.second_trait, 0)};
  // The seventh of 12 levels or the fourth of 6. These assignments replace the traits of a level,
  // so the four places must differ, which takes at least four levels.
  levels[levels.size() / 2].traits = {TraitId(entry.trait, 1)};
  levels.back().traits = {TraitId(entry.trait, 2)};
  levels.back().cosmetic = true;
  return levels;
}

// Lists the cards that may not share a deck with this one. Both reasons work in either direction,
// so each of two rivals names the other. Cards still to come are left out.
std::vector<std::string> RivalsOf(const RosterEntry& entry) {
  const std::string_view name = entry.english.name;
  // No warlord serves under a rival from the same people.
  const auto is_rival = [&](const RosterEntry& other) {
    // An intro is what marks a warlord, here as in MakeCard.
    return !entry.english.intro.empty() && !other.english.intro.empty() && other.faction == entry.faction;
  };
  std::vector<std::string> ids;
  for (const RosterEntry& other : Roster()) {
    const auto have_quarrelled = [&](const auto& pair) {
      // The pairs go by English names, so a card that is renamed in the roster must be renamed
      // there, too.
      return pair == std::pair(name, other.english.name) || pair == std::pair(other.english.name, name);
    };
    if (&other != &entry && other.origin != Origin::ToCome &&
        (is_rival(other) || std::ranges::any_of(quarrels, have_quarrelled)))
      ids.push_back(CardId(other));
  }
  return ids;
}

LocalisedTexts InBoth(std::string_view english, std::string_view german) {
  return {{"en", std::string(english)}, {"de", std::string(german)}};
}

Character MakeCard(const RosterEntry& entry) {
  // There is no check for a missing faction, so each one in the roster needs its lore.
  const FactionLore& lore = *std::ranges::find(Factions(), entry.faction, &FactionLore::faction);
  const StyleShares& style = styles[static_cast<int>(entry.style)];
  // A duellist of 10 points has 26 for attacks and 54 for wounds: melee 26, ranged 7 (from 7.8),
  // psychic 0 and wounds 54. A guardian of 10 points gets melee 15 and wounds 86. Fractions are
  // dropped.
  const int attack = 6 + 2 * entry.points, wounds = 14 + 4 * entry.points;
  const CardWords &english = entry.english, &german = InGerman(english.name);

  Character card = {.id = CardId(entry),
                    .tier = std::max(0, entry.points - 8) / 3,
                    .name = std::string(english.name),
                    .subtitle = std::string(english.subtitle),
                    .background_text = std::string(english.lore),
                    .faction = NameOf(entry.faction),
                    .rarity = entry.rarity,
                    .body_type = NameOf(entry.body),
                    .points = entry.points,
                    .melee = attack * style.melee / 100,
                    .ranged = attack * style.ranged / 100,
                    .psychic = attack * style.psychic / 100,
                    .wounds = wounds * style.wounds / 100,
                    .initiative = 95 - 15 * static_cast<int>(entry.body) + entry.points / 2,
                    .movement = entry.body == BodyType::Fast ? 2 : 1,
                    .allegiance = NameOf(lore.allegiance),
                    .is_live = entry.origin != Origin::ToCome,
                    .keywords = {std::string(style.keyword)},
                    .localised_name = InBoth(english.name, german.name),
                    .localised_subtitle = InBoth(english.subtitle, german.subtitle),
                    .localised_background_text = InBoth(english.lore, german.lore)};
  if (entry.body == BodyType::Monster) card.keywords.push_back("beast");
  // While the others shoot, a guardian gathers itself for its next blow; a marksman with nothing to do pins the
  // enemy's marksmen down.
  card.ready_buff = entry.style == Style::Guardian;
  if (card.ready_buff || entry.style == Style::Marksman) card.ready = style.best_attack;
  if (entry.rarity >= Rarity::Epic) card.starting_traits = {TraitId(entry.trait, 0)};
  // Reads the attacks and the starting traits of the card, so these must be set by now.
  card.upgrades = MakeUpgrades(entry, card);
  card.traits = card.starting_traits;
  card.deck_exclusions.characters = RivalsOf(entry);
  if (entry.origin == Origin::Events) card.is_event_card = true;
  // Bodyguards are finished here; all that follows is for warlords.
  if (english.intro.empty()) return card;

  card.warlord = true;
  card.event_warlord = entry.origin == Origin::Events;
  // The same id under which the Rulebook files the rule of the faction.
  card.warlord_trait = IdFor("WL_", entry.faction);
  // Their rule, where every screen that reckons with it finds it.
  if (entry.faction == Faction::Kessai) card.initiative *= 2;
  card.warlord_intro = english.intro;
  card.warlord_outro = english.outro;
  card.warlord_strength = lore.strength;
  card.warlord_weakness = lore.weakness;
  const FactionWords in_german = InGerman(entry.faction);
  card.localised_warlord_intro = InBoth(english.intro, german.intro);
  card.localised_warlord_outro = InBoth(english.outro, german.outro);
  card.localised_warlord_strength = InBoth(lore.strength, in_german.strength);
  card.localised_warlord_weakness = InBoth(lore.weakness, in_german.weakness);
  return card;
}

// Explains what battles are about in the language of a code, or else in English.
class Rulebook {
 public:
  explicit Rulebook(std::string_view language) : is_german_(language == "de") {}

  // Gathers the rules of battles, one rule for each faction, and each trait family at each of its
  // three levels, all in one table by id.
  TraitTable Traits() const {
    TraitTable traits;
    for (const auto& [id, english] : battle_rules) traits[std::string(id)] = RuleOf(id, english);
    for (const FactionLore& lore : Factions()) {
      const std::string id = IdFor("WL_", lore.faction);
      traits[id] = RuleOf(id, {lore.rule_title, lore.rule, lore.faction == Faction::Vharn ? count_of_fallen : ""});
    }
    // Starts at 1 because the first family is the empty place of Trait::None.
    for (std::size_t index = 1; index < std::size(trait_families); ++index) {
      for (int level = 0; level < std::ssize(trait_levels); ++level) {
        traits[TraitId(static_cast<Trait>(index), level)] = TraitOf(trait_families[index], level);
      }
    }
    for (auto& [id, trait] : traits) trait.asset_id = id;
    return traits;
  }

  // The asset id comes from the key, such as "STATUS_POISONED" for "poisoned".
  OrderedMap<std::string, StatusEffectData> StatusEffects() const {
    OrderedMap<std::string, StatusEffectData> effects;
    for (const auto& [id, english] : status_effects) {
      const auto& [title, description, in_battle] = WordsOf(id, english);
      effects[std::string(id)] = {.title = std::string(title),
                                  .description = std::string(description),
                                  .asset_id = "STATUS_" + UpperCased(std::string(id))};
    }
    // Has to follow the loop, which assigns whole entries and would wipe it out.
    effects["blessed"].overlay_id = "boonOfTheGods";
    return effects;
  }

 private:
  // The id is the key to the German words, so each id in the tables above needs its entry there.
  const RuleWords& WordsOf(std::string_view id, const RuleWords& english) const {
    return is_german_ ? RuleInGerman(id) : english;
  }

  TraitData RuleOf(std::string_view id, const RuleWords& english) const {
    const auto& [title, description, in_battle] = WordsOf(id, english);
    TraitData rule = {std::string(title), std::string(description)};
    // The whole description with the addition behind it, not the addition alone. Rules without one
    // leave the field unset.
    if (!in_battle.empty()) rule.battle_description = rule.description + std::string(in_battle);
    return rule;
  }

  // The three levels share the id and title of their family as their group. VENOM at level 1
  // becomes "Venom II" with 6 damage in its text.
  TraitData TraitOf(const TraitFamily& family, int level) const {
    const RuleWords& words = WordsOf(family.id, family.english);
    return {.title = Format("{0} {1}", words.title, trait_levels[level]),
            .description = Format(words.description, family.AmountAt(level)),
            .effect_id = std::string(family.id),
            .group_id = std::string(family.id),
            .group_title = std::string(words.title)};
  }

  const bool is_german_;
};

// Replaces only what exists in one language at a time. The characters carry their texts in both
// and need no change.
void Explain(CardData& data, std::string_view language) {
  const Rulebook rules(language);
  data.traits = rules.Traits();
  data.status_effects = rules.StatusEffects();
  data.localisation = TutorialTexts(language);
}

// Adds either the live cards or those still to come, so one call for each covers the roster
// without overlap.
void AddCards(CardData& data, bool are_live) {
  for (const RosterEntry& entry : Roster()) {
    if ((entry.origin != Origin::ToCome) == are_live)
      data.characters[CardId(entry)] = std::make_shared<Character>(MakeCard(entry));
  }
}

CardData MakeCards() {
  CardData data = {.consts = {.base_deck_points = 30,
                              .max_deck_size = 11,
                              .shop_unlock_rank = GameControlValues::shop_unlock_rank,
                              .game_speed_modifier_unlock_rank = 3,
                              .campaigns_unlock_rank = GameControlValues::campaigns_unlock_rank,
                              .seasons_unlock_rank = 5,
                              .tamsic_unlock_rank = 8,
                              .honour_ranks_unlock_rank = honour_ranks_unlock_rank,
                              .display_name_length = 16,
                              .upgrade_common_xp = 2,
                              .upgrade_rare_xp = 5,
                              .upgrade_epic_xp = 12,
                              .upgrade_legendary_xp = 30,
                              .rate_rank = 15,
                              .clan_settings = {.create_price = Amounts{{CurrencyIds::coins, 500}},
                                                .archetype_id = "fellowship",
                                                .unlock_rank = 3,
                                                .name_length = 24,
                                                .description_length = 160,
                                                .message_length = 280}}};
  Explain(data, "en");
  AddCards(data, /*are_live=*/true);
  // The tutorial's first objective leads to the second rank, and that must make room for a fourth bodyguard. Its third
  // one leads to the shop.
  for (int rank = 0; rank < rank_count; ++rank) {
    // Rank 0 has 4 slots and no points, rank 1 has 5 slots and 15 points. From rank 13 on, both
    // stay at their most: 11 slots and 87 points.
    data.ranks.push_back({.id = rank,
                          .xp = ExperienceFor(rank),
                          .points = rank == 0 ? 0 : 9 + 6 * std::min(rank, honour_ranks_unlock_rank),
                          .slots = std::min(4 + (rank + 1) / 2, data.consts.max_deck_size)});
  }
  for (const FactionLore& lore : Factions())
    data.allegiances.push_back({NameOf(lore.faction), NameOf(lore.allegiance)});
  return data;
}

}  // namespace

std::string IdFor(std::string_view prefix, Faction faction) {
  return std::string(prefix) + UpperCased(NameOf(faction));
}

// The reverse of TraitId: it builds each possible id and compares. "TR_1_VENOM" gives an amount of
// 6. Any other id, such as that of a faction's rule, gives an empty effect.
TraitEffect EffectOf(std::string_view trait_id) {
  for (std::size_t index = 1; index < std::size(trait_families); ++index) {
    const auto trait = static_cast<Trait>(index);
    for (int level = 0; level < std::ssize(trait_levels); ++level) {
      if (TraitId(trait, level) == trait_id) return {trait, trait_families[index].AmountAt(level)};
    }
  }
  return {};
}

// Built once, when first asked for, even if several threads ask together. References into it stay
// valid until the program ends.
const CardData& Cards() {
  static const CardData cards = MakeCards();
  return cards;
}

const CardData& CardsIn(std::string_view language) {
  // The copy shares its Character objects with the English data, since the table holds pointers to
  // them.
  static const CardData german = [] {
    CardData data = Cards();
    Explain(data, "de");
    return data;
  }();
  return language == "de" ? german : Cards();
}

const CardData& AllCardsIn(std::string_view language) {
  // Takes the data by value, so the cards still to come never get into what Cards and CardsIn
  // return.
  const auto complete = [](CardData data) {
    AddCards(data, /*are_live=*/false);
    return data;
  };
  static const CardData english = complete(CardsIn("en")), german = complete(CardsIn("de"));
  return language == "de" ? german : english;
}

// Knows live cards only; the id of a card still to come throws like one that does not exist.
const Character& Card(std::string_view id) {
  const Shared<const Character>* const card = Cards().characters.Find(id);
  if (!card) throw std::logic_error(Format("There is no card '{0}'.", id));
  return **card;
}

// Faction::Invalid stands for all factions. Cards from events and cards still to come are left
// out, as only those from packs count.
std::vector<std::string> CardsOf(Faction faction) {
  std::vector<std::string> ids;
  for (const RosterEntry& entry : Roster()) {
    const bool fits = faction == Faction::Invalid || entry.faction == faction;
    if (fits && entry.origin == Origin::Packs) ids.push_back(CardId(entry));
  }
  return ids;
}

// Compares with the English name. The result refers to a key of the lasting table, so it may be
// kept.
const std::string& CardNamed(std::string_view name) {
  for (const auto& [id, card] : Cards().characters) {
    if (card->name == name) return id;
  }
  throw std::logic_error(Format("No card is named '{0}'.", name));
}

// Rank 12 gives 0, rank 13 gives 1 and rank 44 gives 32.
int HonourRankAt(int rank) {
  return std::max(rank - honour_ranks_unlock_rank + 1, 0);
}

// Without a faction the id is the rarity alone; with one, an underscore and the faction follow.
std::string WildcardFor(Rarity rarity, Faction faction) {
  const std::string id = UpperCased(NameOf(rarity));
  return faction == Faction::Invalid ? id : IdFor(id + "_", faction);
}

const Amounts& WildcardLimits() {
  static const Amounts limits = [] {
    Amounts made;
    for (const auto& [rarity, limit] :
         {std::pair(Rarity::Common, 200), {Rarity::Rare, 50}, {Rarity::Epic, 10}, {Rarity::Legendary, 3}}) {
      made[WildcardFor(rarity)] = limit;
      // Each faction has a limit of its own beside the general one; they do not share a sum.
      for (const FactionLore& lore : Factions()) made[WildcardFor(rarity, lore.faction)] = limit;
    }
    return made;
  }();
  return limits;
}

}  // namespace OrvikGames::Tamsic::World
