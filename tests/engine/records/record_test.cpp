/*
 * Checks how described structs and enums are read from JSON and written to it. A type lists its
 * fields or names in Describe, and reading and writing both follow that list. Most reading tests
 * go through ReadBothWays or ErrorOf, which read the same input directly from text and through a
 * Json document and demand the same result or the same error. The later tests add rules for single
 * fields, exact keys, subtypes chosen by a member, and setting fields from plain text.
 */
#include "engine/records/record.h"

#include <thread>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {

using ::testing::ElementsAre;
using ::testing::FieldsAre;
using ::testing::IsEmpty;

enum class Rarity { Invalid, Common, Rare };
// WrittenByName makes JSON carry "Rare"; without it, as for Power, the number is written.
void Describe(EnumNames<Rarity>& names) {
  names(Rarity::Invalid, "Invalid")(Rarity::Common, "Common")(Rarity::Rare, "Rare").WrittenByName();
}

// The gap before Owner shows that the value 4 is written and not the position 2.
enum class Power { Member, Elder, Owner = 4 };
void Describe(EnumNames<Power>& names) {
  names(Power::Member, "Member")(Power::Elder, "Elder")(Power::Owner, "Owner");
}

enum class Change { Profile, Clan, Invalid };
void Describe(EnumNames<Change>& names) {
  // The third argument is the name used in JSON, while NameOf still gives the short one. Invalid
  // has no such name and goes out as "Invalid".
  names(Change::Profile, "Profile", "players.v1.Profile")(Change::Clan, "Clan", "clans.v1.Clan");
  names(Change::Invalid, "Invalid");
}

// Reads the same JSON from a text and from a document, which must come to the same.
template <class T>
T ReadBothWays(std::string_view text) {
  // The results are compared as written text, since roots such as shared pointers would compare by
  // address.
  T from_text = FromJsonText<T>(text);
  EXPECT_EQ(ToJsonText(from_text), ToJsonText(FromJson<T>(Json::Parse(text))));
  return from_text;
}

// Returns the message of the error, or "no error" if the text was read. The document must fail
// too, and with the same message, path included.
template <class T>
std::string ErrorOf(std::string_view text) {
  std::string message = "no error";
  try {
    FromJsonText<T>(text);
  } catch (const JsonError& error) {
    message = error.what();
  }
  try {
    FromJson<T>(Json::Parse(text));
    ADD_FAILURE() << "no error from the document " << text;
  } catch (const JsonError& error) {
    EXPECT_EQ(error.what(), message);
  }
  return message;
}

// The rank defaults to 1 and not to 0, so a missing rank can be told from a zero.
struct Card {
  std::string id;
  int rank = 1;
  std::optional<int> movement;

  static void Describe(Fields<Card>& fields) {
    fields("id", &Card::id)("rank", &Card::rank)("movement", &Card::movement);
  }
};

// One field of every kind.
struct Deck {
  bool active = false;
  std::int64_t stamp = 0;
  float factor = 1;
  double ratio = 0;
  std::optional<std::string> title;
  std::vector<Card> cards;
  // A vector of bool gives out proxies instead of references to its elements, so it cannot be
  // filled like the other lists.
  std::vector<bool> won;
  Card leader;
  // The card is const behind this pointer, so it cannot be filled through it.
  std::shared_ptr<const Card> reserve;
  Rarity rarity = Rarity::Invalid;
  Power power = Power::Member;
  std::optional<Change> change;
  OrderedMap<std::string, int> prices;
  // JSON keys are texts, so number keys are written as "7" and "-1" and must be turned back when
  // read.
  OrderedMap<int, std::vector<int>> claimed;
  OrderedMap<Rarity, float> odds;
  Json extra;
  Bytes key;
  Instant saved;

  static void Describe(Fields<Deck>& fields) {
    fields("active", &Deck::active)("stamp", &Deck::stamp)("factor", &Deck::factor)("ratio", &Deck::ratio);
    fields("title", &Deck::title)("cards", &Deck::cards)("won", &Deck::won)("leader", &Deck::leader);
    fields("reserve", &Deck::reserve)("rarity", &Deck::rarity)("power", &Deck::power)("change", &Deck::change);
    fields("prices", &Deck::prices)("claimed", &Deck::claimed)("odds", &Deck::odds)("extra", &Deck::extra);
    fields("key", &Deck::key)("saved", &Deck::saved);
  }
};

// Sets every field to something other than its default. DiffersInAnyField depends on this: a field
// left at its default would not change when its key is taken away. A new field in Deck therefore
// needs a line here.
Deck FullDeck() {
  Deck deck;
  deck.active = true;
  // Does not fit into 32 bits.
  deck.stamp = 5'000'000'000;
  deck.factor = 0.1f;
  deck.ratio = 2.5;
  // Present but empty, which must stay different from the default of no title.
  deck.title = "";
  // One card without a movement and one with movement 0, so that null and 0 both make the round
  // trip.
  deck.cards = {{"CHAR_B", 3, {}}, {"CHAR_A", 0, 0}};
  deck.won = {true, false};
  deck.leader.id = "CHAR_C";
  deck.reserve = std::make_shared<Card>(Card{"CHAR_D", 2, {}});
  deck.rarity = Rarity::Rare;
  deck.power = Power::Owner;
  deck.change = Change::Clan;
  deck.prices = {{"GM", 3}, {"CN", 100}};
  deck.claimed = {{7, {1, 2}}, {-1, {}}};
  deck.odds = {{Rarity::Rare, 0.25f}, {Rarity::Common, 0.75f}};
  deck.extra = Json::Object{{"b", Json::List{1, nullptr}}, {"a", "x"}};
  deck.key = {0xFB, 0xEF, 0xFF};
  deck.saved = Instant::Parse("2026-03-01T12:00:00.5Z");
  return deck;
}

TEST(Record, IsWrittenInDeclaredOrder) {
  const Deck deck = FullDeck();
  // The time is written in local form, which depends on the time zone of the machine, so the
  // expected text takes it from the same value.
  EXPECT_EQ(ToJsonText(deck),
            R"({"active":true,"stamp":5000000000,"factor":0.1,"ratio":2.5,"title":"",)"
            R"("cards":[{"id":"CHAR_B","rank":3,"movement":null},{"id":"CHAR_A","rank":0,"movement":0}],)"
            R"("won":[true,false],"leader":{"id":"CHAR_C","rank":1,"movement":null},)"
            R"("reserve":{"id":"CHAR_D","rank":2,"movement":null},"rarity":"Rare","power":4,)"
            R"("change":"clans.v1.Clan","prices":{"GM":3,"CN":100},"claimed":{"7":[1,2],"-1":[]},)"
            R"("odds":{"Rare":0.25,"Common":0.75},"extra":{"b":[1,null],"a":"x"},"key":"++//",)"
            R"("saved":")" +
                deck.saved.ToLocalText() + "\"}");
}

TEST(Record, ReadsBackWhatItWrote) {
  // The full deck covers values, the default one nulls and empty lists. Since reading creates a
  // new reserve card, equality must compare the cards and not their pointers.
  for (const Deck& deck : {FullDeck(), Deck()}) EXPECT_EQ(ReadBothWays<Deck>(ToJsonText(deck)), deck);
}

TEST(Record, DiffersInAnyField) {
  const Json full = ToJson(FullDeck());
  for (const auto& [key, value] : *full.AsObject()) {
    // Works on a copy, so erasing leaves the object being iterated, and the key taken from it,
    // intact.
    Json changed = full;
    changed.AsObject()->Erase(key);
    EXPECT_NE(FromJson<Deck>(changed), FullDeck()) << key;
  }
}

// No default here is zero or empty, so keeping a default, clearing a field and setting it to zero
// give three different results.
struct Loose {
  int rank = 5;
  std::optional<int> limit = 5;
  std::string mode = "Ranked";
  std::vector<std::string> traits = {"old"};
  OrderedMap<std::string, std::string> names = {{"old", "old"}};
  Card card{"default", 2, {}};

  static void Describe(Fields<Loose>& fields) {
    fields("rank", &Loose::rank)("limit", &Loose::limit)("mode", &Loose::mode)("traits", &Loose::traits);
    fields("names", &Loose::names)("card", &Loose::card);
  }
};

TEST(Record, TellsAbsentNullAndZeroApart) {
  EXPECT_EQ(ReadBothWays<Loose>("{}"), Loose());

  const auto nulls =
      ReadBothWays<Loose>(R"({"rank":null,"limit":null,"mode":null,"traits":null,"names":null,"card":null})");
  // What null does depends on the kind of field: numbers, lists, maps and records keep their
  // defaults, an optional is emptied, and a text becomes empty.
  EXPECT_EQ(nulls.rank, 5);
  EXPECT_EQ(nulls.limit, std::nullopt);
  EXPECT_EQ(nulls.mode, "");
  EXPECT_THAT(nulls.traits, ElementsAre("old"));
  EXPECT_THAT(nulls.names, ElementsAre(FieldsAre("old", "old")));
  EXPECT_EQ(nulls.card.id, "default");

  const auto zeros = ReadBothWays<Loose>(R"({"rank":0,"limit":0,"traits":[],"names":{},"card":{}})");
  EXPECT_EQ(zeros.rank, 0);
  EXPECT_EQ(zeros.limit, 0);
  // An empty list or map replaces the default, but an empty object sets no field, so the card
  // keeps its id.
  EXPECT_THAT(zeros.traits, IsEmpty());
  EXPECT_THAT(zeros.names, IsEmpty());
  EXPECT_EQ(zeros.card.id, "default");
}

TEST(Record, ReplacesDefaultListsAndLeavesOutNullEntries) {
  // The given entries replace "old" instead of joining it. A null is dropped from a list, but in a
  // map of texts its key stays with an empty text, just as a null text field becomes empty.
  const auto loose = ReadBothWays<Loose>(R"({"traits":["a",null,"b"],"names":{"en":"A","de":null}})");
  EXPECT_THAT(loose.traits, ElementsAre("a", "b"));
  EXPECT_THAT(loose.names, ElementsAre(FieldsAre("en", "A"), FieldsAre("de", "")));
  const auto prices = ReadBothWays<Deck>(R"({"prices":{"CN":null,"GM":1},"won":[true,null]})");
  // In a map of numbers a null has no such substitute, so the whole entry goes.
  EXPECT_THAT(prices.prices, ElementsAre(FieldsAre("GM", 1)));
  EXPECT_THAT(prices.won, ElementsAre(true));
}

TEST(Record, MatchesKeysInAnyLetterCaseAndSkipsUnknownOnes) {
  // The skipped values contain "id" and "rank" themselves, which must not reach the card.
  const auto card = ReadBothWays<Card>(
      R"({"what":{"id":"inner","x":[1,{"rank":9}]},"RANK":3,"ID":"CHAR_A","more":[[[]]],"Movement":2})");
  EXPECT_EQ(card, (Card{"CHAR_A", 3, 2}));

  // Two keys that differ only in case: an exact match must win over the first loose one. "Value"
  // comes first in the text, where a search ignoring case would stop at lower.
  struct Twins {
    int lower = 0, upper = 0;
    static void Describe(Fields<Twins>& fields) { fields("value", &Twins::lower)("Value", &Twins::upper); }
  };
  const auto twins = ReadBothWays<Twins>(R"({"Value":1,"value":2})");
  EXPECT_EQ(twins.upper, 1);
  EXPECT_EQ(twins.lower, 2);
}

TEST(Record, FillsIntegersFromWholeDoubles) {
  EXPECT_EQ(ReadBothWays<Card>(R"({"rank":7.0,"movement":-2e3})"), (Card{"", 7, -2000}));
}

TEST(Record, NamesTheValueThatDoesNotFit) {
  // The range cases lie just outside: 2147483648 is one more than an int holds,
  // 9223372036854775808 one more than 64 signed bits hold, and 1e39 exceeds the largest float of
  // about 3.4e38. A bad map value is named with its key, as in prices.CN, while a bad key is
  // reported for the map itself.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"cards":[{},{},{},{"rank":"high"}]})", "cards[3].rank: expected a number"},
      {R"({"cards":[{"rank":1.5}]})", "cards[0].rank: expected a whole number"},
      {R"({"cards":[{"rank":2147483648}]})", "cards[0].rank: the number is out of range"},
      {R"({"stamp":9223372036854775808})", "stamp: the number is out of range"},
      {R"({"factor":1e39})", "factor: the number is out of range"},
      {R"({"active":1})", "active: expected true or false"},
      {R"({"title":5})", "title: expected a text"},
      {R"({"cards":{}})", "cards: expected a list"},
      {R"({"won":[true,1]})", "won[1]: expected true or false"},
      {R"({"leader":[]})", "leader: expected an object"},
      {R"({"reserve":{"id":{}}})", "reserve.id: expected a text"},
      {R"({"prices":{"CN":"x"}})", "prices.CN: expected a number"},
      {R"({"prices":{"CN":1,"CN":2}})", "prices: a key occurs twice"},
      {R"({"claimed":{"one":[]}})", "claimed: expected a number as the key"},
      {R"({"odds":{"Epic":1}})", "odds: unknown name 'Epic'"},
      {R"({"rarity":"Epic"})", "rarity: unknown name 'Epic'"},
      {R"({"key":"*"})", "key: not a Base64 text"},
      {R"({"saved":"today"})", "saved: Not a date and time: 'today'"},
      {R"([])", "expected an object"},
  };
  for (const auto& [text, message] : cases) {
    // A document cannot hold a key twice.
    if (std::string_view(message).ends_with("twice")) {
      // ErrorOf would demand an error from the document too, so here only the text is read.
      EXPECT_THROW(FromJsonText<Deck>(text), JsonError);
    } else {
      EXPECT_EQ(ErrorOf<Deck>(text), message);
    }
  }
}

TEST(Record, ReadsOtherRootsThanRecords) {
  EXPECT_THAT(ReadBothWays<std::vector<int>>("[1,2]"), ElementsAre(1, 2));
  EXPECT_EQ(ReadBothWays<std::optional<Card>>("null"), std::nullopt);
  // With a list as the root, the path starts with the index and has no leading dot.
  EXPECT_EQ(ErrorOf<std::vector<Card>>(R"([{},{"id":1}])"), "[1].id: expected a text");
  EXPECT_EQ(ToJsonText(std::optional<Card>()), "null");
}

TEST(Record, IsReadFromLargeTextsAsFromSmallOnes) {
  // Each card takes 38 bytes with its comma, so the list is about 760 kB.
  std::vector<Card> cards(20'000, Card{"CHAR_A", 2, 3});
  const std::string list = ToJsonText(cards);
  EXPECT_TRUE(FromJsonText<std::vector<Card>>(list) == cards);
  // The title comes after the large list, so reading must go on correctly behind it.
  EXPECT_EQ(ReadBothWays<Deck>(R"({"cards":)" + list + R"(,"title":"last"})").title, "last");
  // Replaces the closing bracket with one more card that does not fit. It follows 20,000 good
  // ones, so the error must count across the whole list and name index 20000.
  const std::string damaged = list.substr(0, list.size() - 1) + R"(,{"rank":"high"}])";
  EXPECT_EQ(ErrorOf<Deck>(R"({"title":"x","cards":)" + damaged + "}"), "cards[20000].rank: expected a number");
}

TEST(Record, KeepsAFailureToTheTextOfAPlayer) {
  EXPECT_EQ(TryFromJsonText<Card>(R"({"id":"CHAR_A"})"), (Card{"CHAR_A", 1, {}}));
  // Broken syntax and well-formed JSON of the wrong shape both end as nullopt, without an
  // exception.
  for (const char* text : {"", "hello", "{\"id\":", "{\"id\":7}", "[]"}) {
    EXPECT_EQ(TryFromJsonText<Card>(text), std::nullopt) << text;
  }
}

// Holds a list of its own type, so the text alone decides how deep reading goes.
struct Tree {
  std::vector<Tree> branches;
  static void Describe(Fields<Tree>& fields) { fields("b", &Tree::branches); }
};

TEST(Record, SurvivesDeepNesting) {
  // Each step adds an object and a list: depth 2 gives {"b":[{"b":[]}]}, and depth 100 has 200
  // levels, which must still be read.
  const auto nested = [](int depth) {
    std::string text;
    for (int i = 0; i < depth; ++i) text += "{\"b\":[";
    for (int i = 0; i < depth; ++i) text += "]}";
    return text;
  };
  EXPECT_EQ(ToJsonText(FromJsonText<Tree>(nested(100))), nested(100));
  // Must be refused by a limit on depth before the recursion uses up the stack.
  EXPECT_THROW(FromJsonText<Tree>(nested(100'000)), JsonError);
}

// Enums

TEST(RecordEnum, IsReadFromItsNumberOrItsNameInAnyLetterCase) {
  // Number 1 is Common by its value. Names match in any case, also as map keys.
  const auto deck = ReadBothWays<Deck>(R"({"rarity":1,"power":"elder","change":"CLANS.v1.clan","odds":{"rare":1}})");
  EXPECT_EQ(deck.rarity, Rarity::Common);
  EXPECT_EQ(deck.power, Power::Elder);
  EXPECT_EQ(deck.change, Change::Clan);
  EXPECT_TRUE(deck.odds.Contains(Rarity::Rare));
  // A name that servers do not use is none to them.
  EXPECT_EQ(ErrorOf<Deck>(R"({"change":"Clan"})"), "change: unknown name 'Clan'");
}

struct Offer {
  Rarity rarity = Rarity::Common;
  Change change = Change::Invalid;
  OrderedMap<Rarity, int> counts;
  std::vector<Rarity> rarities;

  static void Describe(Fields<Offer>& fields) {
    // The rule of the field overrides the type: rarity is written as a number although its names
    // are marked WrittenByName. An unknown name leaves the default in place instead of failing.
    fields("rarity", &Offer::rarity, {.form = EnumForm::Number, .allow_unknown_names = true});
    fields("change", &Offer::change, {.allow_unknown_names = true});
    // For a map the rule covers the keys, and an entry with an unknown key is left out together
    // with its value.
    fields("counts", &Offer::counts, {.allow_unknown_names = true});
    // The form reaches the elements of the list, so Rare and Common are written as [2,1]; in
    // reading, names and numbers are both still accepted.
    fields("rarities", &Offer::rarities, {.form = EnumForm::Number});
  }
};

TEST(RecordEnum, FollowsTheRulesOfTheField) {
  const auto offer =
      ReadBothWays<Offer>(R"({"rarity":"Epic","change":"new.v1","counts":{"Epic":1,"Rare":2},"rarities":["Rare",1]})");
  EXPECT_EQ(offer.rarity, Rarity::Common);
  EXPECT_EQ(offer.change, Change::Invalid);
  EXPECT_EQ(ToJsonText(offer), R"({"rarity":1,"change":"Invalid","counts":{"Rare":2},"rarities":[2,1]})");
}

TEST(RecordEnum, GoesToPlainTextAndBack) {
  EXPECT_EQ(NameOf(Change::Clan), "Clan");
  // A value without a name is given as its number.
  EXPECT_EQ(NameOf(static_cast<Change>(9)), "9");
  EXPECT_EQ(ToEnumMemberString(Change::Clan), "clans.v1.Clan");
  EXPECT_EQ(ToEnumMemberString(Change::Invalid), std::nullopt);
  // Plain text uses the short name, here in any case, while JSON wants "clans.v1.Clan". With
  // LetterCase::Exact the lower-case form falls back to the default.
  EXPECT_EQ(ParseOrDefault("cLAN", Change::Invalid), Change::Clan);
  EXPECT_EQ(ParseOrDefault("", Change::Invalid), Change::Invalid);
  EXPECT_EQ(ParseOrDefault("clan", Change::Invalid, LetterCase::Exact), Change::Invalid);
}

// Large tables

struct Table {
  OrderedMap<std::string, Offer> offers;
  std::vector<std::string> keywords;
  std::vector<Card> cards;
  int owned = 0;
  std::optional<int> limit = 5;

  static void Describe(Fields<Table>& fields) {
    // Stands before ExactKeys and still follows its rules: the null in the test below leaves limit
    // at 5, whereas the optional in Loose is emptied by one.
    fields("limit", &Table::limit);
    fields("offers", &Table::offers)("keywords", &Table::keywords)("cards", &Table::cards).ExactKeys();
    // Under exact keys this field is passed over, so the 3 in the test below never arrives.
    fields("owned", &Table::owned, {.skip_under_exact_keys = true});
  }
};

// Under exact keys, what does not fit is left out without an error: the key "Keywords", the number
// among the texts, and the 7 among the cards. The rule reaches into nested records, where "ID" is
// no longer taken for "id" and "rare" no longer for "Rare", so that offer keeps Common.
TEST(RecordUnderExactKeys, TakesOnlyWhatFitsExactly) {
  const auto table = ReadBothWays<Table>(
      R"({"Keywords":["no"],"keywords":["a",1,null,"b"],"cards":[null,{"ID":"no","rank":2},7],"owned":3,)"
      R"("offers":{"x":{"rarity":"rare"},"y":{"rarity":"Rare"}},"limit":null})");
  EXPECT_EQ(table.limit, 5);
  EXPECT_THAT(table.keywords, ElementsAre("a", "b"));
  EXPECT_THAT(table.cards, ElementsAre(Card{"", 2, {}}));
  EXPECT_EQ(table.owned, 0);
  EXPECT_EQ(table.offers.Find("x")->rarity, Rarity::Common);
  EXPECT_EQ(table.offers.Find("y")->rarity, Rarity::Rare);
}

// Bases and subtypes

struct Notice {
  virtual ~Notice() = default;
  // Makes Notice abstract, so reading can only ever create one of the subtypes.
  virtual int Weight() const = 0;
  std::string type;
  static void Describe(Fields<Notice>& fields);
};
struct Ban final : Notice {
  int Weight() const override { return days; }
  int days = 0;
  static void Describe(Fields<Ban>& fields) { fields.Inherit<Notice>()("days", &Ban::days); }
};
// Its two bases cannot both lie at the start of the object, so reaching a field through a base has
// to adjust the address. Keys are written in the order of the Inherit calls: type, then those of
// the card, then clan.
struct Invite final : Card, Notice {
  int Weight() const override { return 0; }
  std::string clan;
  static void Describe(Fields<Invite>& fields) { fields.Inherit<Notice>().Inherit<Card>()("clan", &Invite::clan); }
};
// Defined after Ban and Invite because it names them as subtypes, and they can only be complete
// once Notice is.
void Notice::Describe(Fields<Notice>& fields) {
  fields("type", &Notice::type).SubtypesBy("type").Subtype<Ban>("ban").Subtype<Invite>("invite");
}

TEST(RecordSubtypes, AreChosenByTheirTypeMember) {
  using Notices = std::vector<std::shared_ptr<Notice>>;
  // The null keeps its place in a list of pointers, whereas a list of plain records would drop it.
  // The text must also come out again unchanged.
  const std::string text =
      R"([{"type":"ban","days":3},null,{"type":"invite","id":"i","rank":1,"movement":null,"clan":"Vharn"}])";
  const auto notices = ReadBothWays<Notices>(text);
  ASSERT_EQ(notices.size(), 3u);
  EXPECT_EQ(notices[0]->Weight(), 3);
  EXPECT_EQ(notices[1], nullptr);
  EXPECT_EQ(dynamic_cast<const Invite&>(*notices[2]).clan, "Vharn");
  EXPECT_EQ(ToJsonText(notices), text);

  // Without a type there is nothing to create, so the result is a null pointer; an unknown type is
  // an error.
  EXPECT_EQ(ReadBothWays<std::shared_ptr<Notice>>(R"({"days":3})"), nullptr);
  EXPECT_EQ(ErrorOf<Notices>(R"([{"type":"gift"}])"), "[0].type: unknown type 'gift'");

  // Unknown texts of 100,000 characters stand on both sides of days, so the subtype must be filled
  // correctly when its members lie far apart.
  const std::string long_text(100'000, 'x');
  const std::string large = R"({"type":"ban","reason":")" + long_text + R"(","days":3,"proof":")" + long_text + "\"}";
  EXPECT_EQ(ReadBothWays<std::shared_ptr<Notice>>(large)->Weight(), 3);
}

// What scene files and the configuration ask of a record

TEST(RecordType, SetsFieldsFromPlainText) {
  Deck deck;
  // Finds the field in any letter case, as "Active" shows. The assertion leaves the lambda before
  // a null field would be used.
  const auto set = [&](std::string_view key, std::string_view text) {
    const RecordField* field = RecordTypeOf<Deck>().Find(key);
    ASSERT_NE(field, nullptr) << key;
    // The kind of field decides how the text is understood: "12" stays a text for title, while the
    // list of cards is parsed as JSON.
    field->SetFromText(&deck, text);
  };
  set("Active", "true");
  set("factor", "0.5");
  set("title", "12");
  set("rarity", "rare");
  set("change", "players.v1.Profile");
  set("cards", R"([{"id":"A"}])");
  EXPECT_TRUE(deck.active);
  EXPECT_EQ(deck.factor, 0.5f);
  EXPECT_EQ(deck.title, "12");
  EXPECT_EQ(deck.rarity, Rarity::Rare);
  EXPECT_EQ(deck.change, Change::Profile);
  EXPECT_THAT(deck.cards, ElementsAre(Card{"A", 1, {}}));

  try {
    set("factor", "wide");
    ADD_FAILURE();
  } catch (const JsonError& error) {
    // The message bears the key, although only the bare value was handed over.
    EXPECT_STREQ(error.what(), "factor: expected a number");
  }
}

TEST(RecordType, KnowsWhichKeyWasMeant) {
  const RecordType& type = RecordTypeOf<Deck>();
  // Find takes no near misses; NearestKey offers a suggestion for them. One missing letter or one
  // wrong letter still leads to a key, and a word too far from all of them gives an empty text.
  EXPECT_EQ(type.Find("raity"), nullptr);
  EXPECT_EQ(type.NearestKey("raity"), "rarity");
  EXPECT_EQ(type.NearestKey("Prizes"), "prices");
  EXPECT_EQ(type.NearestKey("background"), "");
}

// Outer has no list of its own, so the answer must come from looking through the optional into
// Loose.
TEST(RecordType, TellsWhetherItHoldsLists) {
  struct Outer {
    std::optional<Loose> loose;
    static void Describe(Fields<Outer>& fields) { fields("loose", &Outer::loose); }
  };
  EXPECT_FALSE(RecordTypeOf<Card>().HoldsLists());
  EXPECT_TRUE(RecordTypeOf<Loose>().HoldsLists());
  EXPECT_TRUE(RecordTypeOf<Outer>().HoldsLists());
}

// With never_null, a null leaves the default 7 in a single pointer and drops the entry from a list
// or a map. With null_if_empty, the empty label is written as null.
TEST(Record, CanKeepNullsOutOfItsPointersAndWriteEmptyTextsAsNull) {
  struct Shelf {
    std::shared_ptr<const int> best = std::make_shared<int>(7);
    std::vector<std::shared_ptr<const int>> list;
    OrderedMap<std::string, std::shared_ptr<const int>> map;
    std::string label;

    static void Describe(Fields<Shelf>& fields) {
      fields("best", &Shelf::best, {.never_null = true})("list", &Shelf::list, {.never_null = true});
      fields("map", &Shelf::map, {.never_null = true})("label", &Shelf::label, {.null_if_empty = true});
    }
  };
  EXPECT_EQ(ToJsonText(FromJsonText<Shelf>(R"({"best":null,"list":[null,1],"map":{"a":null,"b":2}})")),
            R"({"best":7,"list":[1],"map":{"b":2},"label":null})");
}

// Each thread fills its own decks from the one shared text, 100 times over, so any state that
// calls share and change would show as a wrong deck.
TEST(Record, IsReadOnSeveralThreadsAtOnce) {
  const std::string text = ToJsonText(FullDeck());
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([&] {
      for (int round = 0; round < 100; ++round) EXPECT_EQ(FromJsonText<Deck>(text), FullDeck());
    });
  }
  // The threads hold text by reference, so they must finish before it goes out of scope.
  for (std::thread& thread : threads) thread.join();
}

}  // namespace OrvikGames::Tamsic
