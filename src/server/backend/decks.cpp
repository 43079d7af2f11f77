/*
 * Builds, checks and levels the decks that go into battle. BeginDeck writes an event's deck into
 * the profile by cutting the war deck down to what the rule admits. DeckFor only reads: it takes
 * the saved tab, or a lent deck in its place, checks cards and limits, and then lays the levels of
 * the rules and the loans over the player's own. Both judge cards by Admits and LimitsOf, so a
 * change there shifts what is put in as well as what is refused. The first entry of a BattleDeck
 * must be the warlord, and the checks rely on it.
 */
#include "decks.h"

#include <algorithm>
#include <limits>
#include <set>
#include <tuple>

#include "engine/text/format.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"

#include "call.h"

namespace OrvikGames::Tamsic::Server {
namespace {

template <class List>
bool Holds(const List& list, const std::string& entry) {
  return std::ranges::find(list, entry) != list.end();
}

bool CanAttack(const Character& card, std::string_view attack) {
  if (attack == CharacterAttribute::melee) return card.melee > 0;
  if (attack == CharacterAttribute::ranged) return card.ranged > 0;
  // An attack type other than the three passes, so a rule that names one bars nobody by it.
  return attack != CharacterAttribute::psychic || card.psychic > 0;
}

// What is said of single cards comes before all else.
bool Admits(const DeckConfig& rule, const Character& card, const Character& warlord) {
  // Comes first, so a card named here passes even if exclude_chars names it too, or if its
  // faction, keywords or points would bar it.
  if (Holds(rule.include_chars, card.id)) return true;
  // A card needs one keyword out of each group: with the groups (a, b) and (c) it passes with b
  // and c, but not with a and b. A rule without groups asks for nothing.
  const auto meets = [&](const std::vector<std::string>& group) {
    return std::ranges::any_of(card.keywords, [&](const std::string& keyword) { return Holds(group, keyword); });
  };
  return !Holds(rule.exclude_chars, card.id) && (rule.faction.empty() || Holds(rule.faction, card.faction)) &&
         std::ranges::all_of(rule.keyword, meets) &&
         std::ranges::all_of(rule.attack_type, [&](const std::string& attack) { return CanAttack(card, attack); }) &&
         card.points >= rule.min_points_cost.value_or(0) &&
         card.points <= rule.max_points_cost.value_or(std::numeric_limits<int>::max()) &&
         (!rule.warlord_faction_only || card.faction == warlord.faction);
}

const CardOverride* FindLent(const DeckOverride* lent, const std::string& id) {
  if (!lent) return nullptr;
  if (lent->warlord && lent->warlord->id == id) return &*lent->warlord;
  return With(lent->bodyguard_deck, &CardOverride::id, id);
}

// Empty if there is none with a warlord.
BattleDeck SavedDeck(const Player& player, const std::string& id) {
  // Settles that the deck, its chosen tab and a known warlord exist, since the next lines
  // dereference and index without asking.
  if (!WarlordOf(player, id)) return {};
  const ProfileDecks& tabs = *player.profile.decks.Find(id);
  const Deck& deck = tabs.decks[tabs.current_deck_tab];
  BattleDeck cards = {{deck.warlord}};
  for (const std::string& bodyguard : deck.bodyguards) {
    // Bodyguards that the world does not know are dropped here, because later steps look up each
    // card of the deck by its id.
    if (World::Cards().characters.Contains(bodyguard)) cards.push_back({bodyguard});
  }
  for (CardOverride& card : cards) card.current_level = player.cards.ValueOr(card.id, {}).level;
  return cards;
}

// A loan makes up for a card that the player does not own, that the rule bars or that excludes
// another in the deck. It does not help a card that is listed as defeated, or a warlord in the
// wrong place.
void RequireCardsToFit(const Player& player, const BattleDeck& deck, const DeckTerms& terms, const DeckOverride* lent) {
  const DeckConfig rule = terms.rules.player.value_or(DeckConfig());
  const Character& warlord = World::Card(deck.front().id);
  for (const CardOverride& entry : deck) {
    const Character& card = World::Card(entry.id);
    const auto is_beside = [&](const std::string& rival) { return With(deck, &CardOverride::id, rival) != nullptr; };
    const bool is_free_to_come = player.cards.ValueOr(card.id, {}).quantity > 0 && Admits(rule, card, warlord) &&
                                 std::ranges::none_of(card.deck_exclusions.characters, is_beside);
    // Addresses are compared, not ids: the first entry has to be a warlord and no later one may
    // be, not even a second copy of the first.
    Require((is_free_to_come || FindLent(lent, card.id)) && !Holds(terms.defeated, card.id) &&
                card.warlord == (&entry == &deck.front()),
            "invalid_deck");
  }
}

struct DeckLimits {
  int points = 0, cards = 0;  // the warlord included
};

DeckLimits LimitsOf(const Player& player, const DeckConfig& rule) {
  const CardData& data = World::Cards();
  const Rank& rank = data.ranks.at(player.profile.rank);
  const auto allowance = static_cast<float>(data.consts.base_deck_points + rank.points);
  // A fixed points_limit replaces the whole sum. Otherwise the multiplier covers base and rank
  // points together, and the fraction is cut off: (100 + 5) * 1.5 = 157.5 gives 157.
  return {rule.points_limit.value_or(static_cast<int>(allowance * rule.deck_points_multiplier.value_or(1))),
          rule.slots_limit.value_or(rank.slots)};
}

// A card that is there twice costs its points once.
void RequireLimits(const Player& player, const BattleDeck& deck, const DeckConfig& rule) {
  const DeckLimits most = LimitsOf(player, rule);
  int points = 0;
  std::set<std::string> counted;
  for (const CardOverride& card : deck) points += counted.insert(card.id).second ? World::Card(card.id).points : 0;
  // A second copy still takes a slot: a, b and b at 10 points each cost 20, but count as three
  // cards.
  Require(points <= most.points && std::ssize(deck) <= most.cards, "invalid_deck");
}

// The usual one, or else the strongest who may come; empty if there is none.
std::string LeaderFor(const Player& player, const std::string& usual, const DeckConfig& rule) {
  const int most_points = LimitsOf(player, rule).points;
  std::string leader;
  std::pair<int, int> best;
  for (const auto& [id, card] : World::Cards().characters) {
    const OwnedCard owned = player.cards.ValueOr(id, {});
    // The card stands in as its own warlord here, so warlord_faction_only cannot bar a leader.
    if (!card->warlord || owned.quantity <= 0 || card->points > most_points || !Admits(rule, *card, *card)) continue;
    if (id == usual) return usual;
    // Level counts before points: level 5 with 30 points beats level 4 with 60. In a full tie the
    // one found first stays.
    const std::pair strength(owned.level, card->points);
    if (leader.empty() || strength > best) std::tie(leader, best) = std::pair(id, strength);
  }
  return leader;
}

// What is left of a deck under this rule.
Deck Fitted(const Player& player, const Deck& usual, const DeckConfig& rule) {
  Deck deck = usual;
  deck.bodyguards.clear();
  deck.warlord = LeaderFor(player, usual.warlord, rule);
  // A tab without a leader stays empty, so WarlordOf finds none in it and a later BeginDeck can
  // try again.
  if (deck.warlord.empty()) return deck;
  const Character& warlord = World::Card(deck.warlord);
  const DeckLimits most = LimitsOf(player, rule);
  int points = warlord.points;
  const auto is_in_deck = [&](const std::string& id) { return id == deck.warlord || Holds(deck.bodyguards, id); };
  for (const std::string& id : usual.bodyguards) {
    const Character& card = World::Card(id);
    // A bodyguard without room is skipped, and a cheaper one after it may still come: with a limit
    // of 100 and a warlord of 40, bodyguards of 30, 40 and 20 leave 30 and 20. The added 1 is the
    // warlord's slot.
    const bool has_room = points + card.points <= most.points && std::ssize(deck.bodyguards) + 1 < most.cards;
    if (!has_room || player.cards.ValueOr(id, {}).quantity <= 0 || !Admits(rule, card, warlord) ||
        std::ranges::any_of(card.deck_exclusions.characters, is_in_deck))
      continue;
    deck.bodyguards.push_back(id);
    points += card.points;
  }
  return deck;
}

}  // namespace

std::string CageDeckId(std::string_view cage_id, int battle_index) {
  return Format("{0}_BATTLE_{1}", cage_id, battle_index);
}

void BeginDeck(Player& player, const std::string& deck_id, const std::optional<DecksConfig>& rules) {
  if (WarlordOf(player, deck_id)) return;
  const DeckConfig rule = rules && rules->player ? *rules->player : DeckConfig();
  ProfileDecks decks = player.profile.decks.ValueOr(DeckType::war, {});
  // Each tab is fitted by itself, and the chosen tab stays the one chosen for war.
  for (Deck& deck : decks.decks) deck = Fitted(player, deck, rule);
  player.profile.decks[deck_id] = std::move(decks);
}

BattleDeck DeckFor(const Player& player, const DeckTerms& terms) {
  const DeckOverride* const lent = LentDeck(terms.rules.player, terms.difficulty);
  BattleDeck deck = SavedDeck(player, terms.id);
  // The lent deck goes out whole, with its own levels and past the checks below. If editing is
  // allowed, a saved deck comes first and loans only replace single cards in it.
  if (lent && lent->warlord && (deck.empty() || !lent->allow_editing)) return CardsOf(*lent);
  Require(!deck.empty(), "invalid_deck");
  RequireCardsToFit(player, deck, terms, lent);
  RequireLimits(player, deck, terms.rules.player.value_or(DeckConfig()));

  // Must come before the loans: a loan replaces the whole entry, level included, and would
  // otherwise lose its level to that of its rarity.
  Level(deck, terms.rules.card_level_overrides);
  for (CardOverride& card : deck) {
    if (const CardOverride* const loan = FindLent(lent, card.id)) card = *loan;
  }
  return deck;
}

const Character* WarlordOf(const Player& player, std::string_view deck_id) {
  const ProfileDecks* const tabs = player.profile.decks.Find(deck_id);
  const Deck* const deck = tabs ? At(tabs->decks, tabs->current_deck_tab) : nullptr;
  const Shared<const Character>* const card = deck ? World::Cards().characters.Find(deck->warlord) : nullptr;
  return card ? card->get() : nullptr;
}

const DeckOverride* LentDeck(const std::optional<DeckConfig>& rule, int difficulty) {
  if (!rule) return nullptr;
  // A global override hides those for single difficulties.
  return rule->global_override ? &*rule->global_override : rule->overrides.Find(difficulty);
}

BattleDeck CardsOf(const DeckOverride& lent) {
  BattleDeck cards = lent.bodyguard_deck;
  // Throws if no warlord is lent, so callers check for one first, as DeckFor does.
  cards.insert(cards.begin(), lent.warlord.value());
  return cards;
}

void Level(BattleDeck& deck, const std::optional<CardLevelOverrides>& levels) {
  if (!levels) return;
  for (CardOverride& card : deck) card.current_level = levels->LevelFor(World::Card(card.id).rarity);
}

}  // namespace OrvikGames::Tamsic::Server
