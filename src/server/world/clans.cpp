/*
 * Makes the ready-made clans, member names and lines of chat for a world, in English or German.
 * The lists are built from the tables at the top on the first call and kept for the rest of the
 * program, so callers share one copy by reference. Clans with hand-written details come first, and
 * the small ones are then derived from their place in the same list, which makes the order of the
 * steps part of the result. The chat functions keep no state: the same number and language give
 * the same line.
 */
#include "server/world/clans.h"

#include "engine/text/format.h"
#include "server/world/cards.h"
#include "server/world/notices.h"

#include "shorthand.h"

namespace OrvikGames::Tamsic::World {
namespace {

// Counts from the end of names, so Knuckles is the first of them. A name appended to the table
// would push Knuckles out of this group.
constexpr int strangers = 6;  // who are in no clan
constexpr const char* names[] = {
    "Brannoch", "Tilly",     "OldFenwick", "Quill",    "Marrowby", "Isaude",  "Pockets",   "Halvard", "Nettle",
    "Corvane",  "Ysolde",    "Grimsby",    "Thistle",  "Odalric",  "Wren",    "Sootfoot",  "Maelis",  "Dunstan",
    "Kestrel",  "Zoë",       "Ombeline",   "Tarquin",  "Bilge",    "Sunniva", "Hob",       "Eskil",   "Perpetua",
    "Rook",     "Juniper",   "Ansgar",     "Mudlark",  "Leofwynn", "Cinders", "Petrel",    "Gudrun",  "Fitch",
    "Alaric",   "Mossbeard", "Vesna",      "Knuckles", "Sorrel",   "Ivo",     "Loudmouth", "Linnet",  "Tobermory"};
// Together these make the names of all others.
constexpr const char* beginnings[] = {"Ald", "Bren", "Cor", "Dag", "Ever", "Gris", "Hal", "Mor", "Ros", "Wil"};
// Eight endings and ten beginnings make 80 names. Extras goes through the beginnings for one
// ending before it takes the next: Aldric, Brenric and so on to Wilric, then Aldwen.
constexpr const char* endings[] = {"ric", "wen", "mund", "a", "is", "win", "o", "etta"};

struct SmallClan {
  const char *name, *region;
};
// A clan put in the middle shifts the numbers of those behind it, the German ones included, and
// with them their ids, icons and ranks.
constexpr SmallClan english_clans[] = {
    {"Ash and Anchor", "EU"},    {"Barrow Wardens", "NA"},  {"Bell and Candle", "EU"},
    {"Black Kettle", "AF"},      {"Bramble Guard", "NA"},   {"Broken Oars", "OC"},
    {"Copper Gulls", "OC"},      {"Crooked Halberds", ""},  {"Dicebreakers", "NA"},
    {"Eastgate Regulars", "AS"}, {"Ember Choir", "SA"},     {"Fen Runners", "EU"},
    {"Five More Minutes", ""},   {"Gallows Humour", "EU"},  {"Grey Geese", "NA"},
    {"Honest Cheats", ""},       {"Inkwell Raiders", "AS"}, {"Iron Porridge", "EU"},
    {"Kingfisher Lodge", "AF"},  {"Last Round", "OC"},      {"Lost Luggage", ""},
    {"Marsh Lights", "SA"},      {"Merry Widows", "EU"},    {"No Retreat Yet", "NA"},
    {"Old Salt", "OC"},          {"Paper Dragons", "AS"},   {"Quiet Thunder", "NA"},
    {"Rain Delay", "EU"},        {"Red Herrings", "EU"},    {"Silver Spoons", "SA"},
    {"Sleeping Giants", "AS"},   {"Spare Change", ""},      {"The Thirteenth Hour", "NA"},
    {"Torn Banner", "AF"},       {"Two Left Boots", "EU"},  {"Under the Weather", "EU"},
    {"Velvet Hammers", "SA"},    {"Wet Powder", "OC"},      {"Wrong Side of Noon", "AS"},
    {"Zealous Beginners", ""}};
constexpr SmallClan german_clans[] = {{"Alte Garde", "EU"},       {"Brückenwache", "EU"},    {"Der letzte Zug", "EU"},
                                      {"Dreizehn Krähen", "EU"},  {"Eiserne Möwen", "EU"},   {"Feierabend", "EU"},
                                      {"Kartoffelkrieger", "EU"}, {"Nachteulen", "EU"},      {"Nebelhörner", "NA"},
                                      {"Sturm im Glas", "EU"},    {"Trommeln im Tal", "AF"}, {"Zweite Reihe", "EU"}};

constexpr const char* english_descriptions[] = {
    "Small, friendly and looking for company.",        "One campaign at a time. No shouting.",
    "We lose with style, and win by accident.",        "Friendly battles at the weekend. Beginners are welcome.",
    "Everybody spends their energy, nobody asks why.", ""};
constexpr const char* german_descriptions[] = {"Klein, freundlich und auf der Suche nach Gesellschaft.",
                                               "Wir spielen nach der Arbeit. Anfänger sind willkommen.",
                                               "Ein Feldzug nach dem anderen, ohne Geschrei."};

// After the type come the lowest rank, the number of members, the faction and the region. Members
// left out, such as the region of the toads, keep the defaults of ClanSeed.
std::vector<ClanSeed> ClansWithAStory() {
  using enum ClanType;
  return {
      {home_clan, "The Late Lanterns", "We play when the children are in bed. All factions welcome.", "CLAN_STAR",
       Requests, 3, 8, Faction::Aurelan, "EU"},
      {"toads", "Order of the Toad", "No rules, no hurry. Come in and sit in the mud.", "CLAN_TOAD", Public, -1, 5,
       Faction::Grukk},
      {"watch", "The Ninth Bell", "Top three in every campaign. Please spend your energy daily.", "CLAN_TOWER", Public,
       5, 15, Faction::Vigilar, "NA"},
      {"moon", "Moonlit Court", "By invitation.", "CLAN_MOON", Private, -1, 4, Faction::Sylith, "AS"},
      {"anvil", "Deep Anvil", "Veterans who like long battles and short speeches.", "CLAN_ANVIL", Requests, 10, 5,
       Faction::Delvar, "EU"},
      {"kites", "Loose Kites", "New, small and full of plans.", "CLAN_KITE", Public, 18, 2, Faction::Invalid, "OC"},
      {grudging_clan, "The Long Ledger", "We write everything down, and forget nothing.", "CLAN_KEY", Public, -1, 3,
       Faction::Ossuan, "EU"},
  };
}

// All differ a little, and a quarter of them wants to be asked.
void AddSmallClans(std::vector<ClanSeed>& seeds, std::span<const SmallClan> clans,
                   std::span<const char* const> descriptions, const char* language) {
  const std::vector<std::string>& icons = ClanIcons().icons;
  const std::span<const FactionLore> factions = Factions();
  for (const auto& [name, region] : clans) {
    // Read before the push, so it is the index the new clan will get. Seven clans are ahead, so
    // Ash and Anchor becomes clan_7. The second call counts on, and Alte Garde becomes clan_47.
    const std::size_t number = seeds.size();
    // The different divisors keep neighbours from looking alike. Number 7 gets description 7 % 6 =
    // 1, is Public, has 7 % 5 - 1 = 1 as its lowest rank, one member and, being odd, a faction.
    // Number 12 wants to be asked, and has two members and no faction. The cast comes before the
    // subtraction, because an unsigned 0 would wrap round instead of giving -1.
    seeds.push_back({.id = "clan_" + std::to_string(number),
                     .name = name,
                     .description = descriptions[number % descriptions.size()],
                     .icon = icons[number * 5 % icons.size()],
                     .type = number % 4 == 0 ? ClanType::Requests : ClanType::Public,
                     .min_rank = static_cast<int>(number % 5) - 1,
                     .members = number % 3 == 0 ? 2 : 1,
                     .dedication = number % 2 == 0 ? Faction::Invalid : factions[number % factions.size()].faction,
                     .region = region,
                     .language = language});
  }
}

struct Line {
  std::string_view english, german;
};

std::string Pick(std::span<const Line> lines, int number, std::string_view language) {
  const auto& [english, german] = lines[number % lines.size()];
  return Speech(language)(english, german);
}

}  // namespace

const std::vector<ClanSeed>& ClanSeeds() {
  // Runs once, even if several threads call at the same time. The clans with a story have to be in
  // before the small ones, whose numbers start at the size of the list. In all there are 7 + 40 +
  // 12 = 59.
  static const std::vector<ClanSeed> seeds = [] {
    std::vector<ClanSeed> made = ClansWithAStory();
    AddSmallClans(made, english_clans, english_descriptions, "en");
    AddSmallClans(made, german_clans, german_descriptions, "de");
    return made;
  }();
  return seeds;
}

const std::vector<std::string>& Extras() {
  static const std::vector<std::string> extras = [] {
    // First come the 39 names before the strangers, then the 80 composed ones, and the strangers
    // stay the last six of 125.
    std::vector<std::string> made(std::begin(names), std::end(names) - strangers);
    for (const char* const ending : endings) {
      for (const char* const beginning : beginnings) made.push_back(std::string(beginning) + ending);
    }
    made.insert(made.end(), std::end(names) - strangers, std::end(names));
    return made;
  }();
  return extras;
}

std::string SmallTalk(int number, std::string_view language) {
  static constexpr Line lines[] = {
      {"Is anybody else's pack full of Mud Flingers?", "Hat noch jemand die Packung voller Matschwerferinnen?"},
      {"I have just lost to a moth. A MOTH.", "Ich habe gerade gegen eine Motte verloren. Eine MOTTE."},
      {"Who left the energy unspent again?", "Wer hat schon wieder seine Energie nicht verbraucht?"},
      {"Good evening from the back row.", "Guten Abend aus der letzten Reihe."},
      {"Three wins in a row. I shall stop while I am ahead.", "Drei Siege in Folge. Ich höre auf, solange es läuft."},
      {"Never mind. Four battles, three wins.", "Schon gut. Vier Kämpfe, drei Siege."},
      {"Does anybody have a good deck against the Vharn?", "Hat jemand ein gutes Deck gegen die Vharn?"},
      {"My cat has just played a card. It was the right one.",
       "Meine Katze hat gerade eine Karte gespielt. Es war die richtige."},
  };
  return Pick(lines, number, language);
}

// The greeting is chosen before the name is filled in, so both languages need the {0}.
std::string Welcome(std::string_view name, std::string_view language) {
  return Format(Speech(language)("Welcome, {0}!", "Willkommen, {0}!"), name);
}

std::string Reply(int number, std::string_view language) {
  static constexpr Line lines[] = {
      {"Well said.", "Gut gesagt."},
      {"I would not put it that way, but yes.", "So würde ich es nicht sagen, aber ja."},
      {"Tell me more after this battle.", "Erzähl mir nach diesem Kampf mehr."},
      {"Ha! Same here.", "Ha! Hier auch."},
      {"That is what I keep telling them.", "Das sage ich ja immer."},
      {"Good to see you here.", "Schön, dich hier zu sehen."},
  };
  return Pick(lines, number, language);
}

}  // namespace OrvikGames::Tamsic::World
