/*
 * Builds a table of 1,100 cards and 8,000 short texts, writes it as JSON once, and then times
 * three ways of reading that same text. Each pass of the loop reads it into records, parses it
 * into a plain Boost.JSON value, and parses it once more into a pool. The three totals are
 * reported as averages and as ratios of the first to the other two.
 */
#include <chrono>
#include <string>

#include <benchmark/benchmark.h>
#include <boost/json.hpp>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {
namespace {

using Texts = OrderedMap<std::string, std::string>;

// Invalid comes first and so has the value 0, which is a card's default and which MakeCard steps
// over when it picks a rarity.
enum class Rarity { Invalid, Common, Rare, Epic, Legendary };
void Describe(EnumNames<Rarity>& names) {
  names(Rarity::Invalid, "Invalid")(Rarity::Common, "Common")(Rarity::Rare, "Rare")(Rarity::Epic, "Epic");
  names(Rarity::Legendary, "Legendary").WrittenByName();
}

struct Upgrade {
  int card_cost = 0, coin_cost = 0;
  std::vector<std::string> traits;
  OrderedMap<std::string, int> increases;
  bool is_omni = false;

  static void Describe(Fields<Upgrade>& fields) {
    fields("cardCost", &Upgrade::card_cost)("coinCost", &Upgrade::coin_cost)("traits", &Upgrade::traits);
    fields("increases", &Upgrade::increases)("isOmni", &Upgrade::is_omni);
  }
};

struct Card {
  std::string id, name, faction, intro;
  Rarity rarity = Rarity::Invalid;
  std::vector<std::string> traits;
  int points = 0, melee = 0, ranged = 0, wounds = 0;
  std::optional<int> movement;
  std::optional<bool> seen;
  bool warlord = false;
  std::vector<Upgrade> upgrades;
  Texts localised_name, localised_subtitle, localised_story;

  static void Describe(Fields<Card>& fields) {
    fields("id", &Card::id)("name", &Card::name)("faction", &Card::faction)("intro", &Card::intro);
    fields("rarity", &Card::rarity, {.allow_unknown_names = true})("traits", &Card::traits);
    fields("points", &Card::points)("melee", &Card::melee)("ranged", &Card::ranged)("wounds", &Card::wounds);
    fields("movement", &Card::movement)("seen", &Card::seen)("warlord", &Card::warlord)("upgrades", &Card::upgrades);
    fields("localisedName", &Card::localised_name)("localisedSubtitle", &Card::localised_subtitle);
    fields("localisedStory", &Card::localised_story);
  }
};

struct CardTable {
  OrderedMap<std::string, Card> characters;
  Texts localisation;

  static void Describe(Fields<CardTable>& fields) {
    fields("characters", &CardTable::characters)("localisation", &CardTable::localisation).ExactKeys();
  }
};

// The language code is appended, so that the eight texts differ: "Warden of the gate " becomes
// "Warden of the gate en", "Warden of the gate de" and so on.
Texts Localised(const std::string& text) {
  Texts texts;
  for (const char* language : {"en", "de", "fr", "es", "it", "pt", "ru", "ja"}) texts[language] = text + language;
  return texts;
}

Card MakeCard(int index) {
  const std::string number = std::to_string(index);
  Card card;
  card.id = "CHAR_" + number;
  card.name = "CHAR_NAME_" + number;
  card.faction = "Vharn";
  card.intro = "CHAR_INTRO_" + number;
  // The remainder stays within 0 to 3 and the 1 skips Invalid, so card 5 gets 1 + 1 = 2, which is
  // Rare.
  card.rarity = static_cast<Rarity>(1 + index % 4);
  card.traits = {"TRAIT_" + number, "TRAIT_SHIELD"};
  card.points = index % 40;
  card.wounds = index % 90;
  // Cards 0, 3, 6 and so on have a movement and the others leave it empty, so that the table holds
  // this optional field in both states.
  if (index % 3 == 0) card.movement = index;
  // Ten upgrades a card make 11,000 in the table. Level 3, for example, has a card cost of 15, a
  // coin cost of 300 and a melee increase of 3.
  for (int level = 0; level < 10; ++level) {
    card.upgrades.push_back({level * 5, level * 100, {"TRAIT_FEAR"}, {{"melee", level}, {"wounds", 2}}, false});
  }
  card.localised_name = Localised("Warden of the gate ");
  card.localised_subtitle = Localised("Keeper of the silent keys ");
  // The quotes within the story have to be escaped in JSON, so each reader must undo escapes as
  // well.
  card.localised_story = Localised(
      "He held the gate for \"forty\" days, and on the last of them nobody was left to see who had been right about "
      "the tide: neither the king nor the grey sea itself. ");
  return card;
}

CardTable MakeTable() {
  CardTable table;
  for (int i = 0; i < 1100; ++i) {
    Card card = MakeCard(i);
    // std::move is only a cast, so card.id is still whole when it serves as the key; the card is
    // emptied by the assignment that follows.
    table.characters[card.id] = std::move(card);
  }
  for (int i = 0; i < 8000; ++i) table.localisation["KEY_" + std::to_string(i)] = "A line that stands on some button";
  return table;
}

// What the action creates and drops before it returns is timed too, so each way of reading also
// pays for freeing its result.
template <class Action>
double Milliseconds(Action action) {
  const auto start = std::chrono::steady_clock::now();
  action();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Reading the whole record should take less time than a good library needs to merely parse the text, even into a pool
// that it frees at once.
void CardTableAgainstBareParse(benchmark::State& state) {
  const std::string text = ToJsonText(MakeTable());
  double record = 0, bare_parse = 0, bare_parse_in_pool = 0;
  for (auto _ : state) {
    record += Milliseconds([&] { benchmark::DoNotOptimize(FromJsonText<CardTable>(text)); });
    bare_parse += Milliseconds([&] { benchmark::DoNotOptimize(boost::json::parse(text)); });
    bare_parse_in_pool += Milliseconds([&] {
      // Declared inside the timed action, so that freeing the pool counts, and ahead of the parse,
      // so that the pool outlives the value that lies in it.
      boost::json::monotonic_resource pool;
      benchmark::DoNotOptimize(boost::json::parse(text, &pool));
    });
  }
  const auto report = [&](const char* name, double value) {
    // The total is divided by the number of iterations. The ratios below need no such division,
    // since both of their totals cover the same iterations.
    state.counters[name] = benchmark::Counter(value, benchmark::Counter::kAvgIterations);
  };
  report("record_ms", record);
  report("bare_parse_ms", bare_parse);
  report("bare_parse_in_pool_ms", bare_parse_in_pool);
  state.counters["ratio"] = record / bare_parse;
  state.counters["ratio_to_pool"] = record / bare_parse_in_pool;
  state.counters["text_mb"] = static_cast<double>(text.size()) / 1e6;
}
// The benchmark's own time column covers the three reads together; only the counters tell them
// apart.
BENCHMARK(CardTableAgainstBareParse)->Unit(benchmark::kMillisecond)->MinTime(2);

}  // namespace
}  // namespace OrvikGames::Tamsic
