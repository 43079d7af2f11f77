/*
 * Checks the JSON document type from three sides: writing and parsing text, refusing malformed
 * text, and handling values in memory. Large inputs are made by putting big values into short
 * patterns, so that the same syntax is tried around values too large to be parsed in one piece.
 * Malformed patterns are also read through a record, where the value belongs to an unknown key.
 */
#include "engine/records/json.h"

#include <limits>

#include <gtest/gtest.h>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {
namespace {

// Describes no fields, so whatever a text holds must be skipped, and skipping must still find its
// errors.
struct Unread {
  static void Describe(Fields<Unread>&) {}
};

TEST(Json, WritesCompactTextInOrder) {
  Json settings = Json::Object{{"sound", true}, {"decks", Json::List{"war", "friendly"}}, {"none", nullptr}};
  // Access by key creates what is missing: "limits" starts as null and becomes an object through
  // the second key.
  settings["limits"]["cards"] = 9;
  settings["empty"] = Json::List{Json::Object(), Json::List()};
  EXPECT_EQ(ToText(settings),
            R"({"sound":true,"decks":["war","friendly"],"none":null,"limits":{"cards":9},"empty":[{},[]]})");
}

TEST(Json, WritesNumbersAndTextsSoThatTheyReadBack) {
  // The float 0.1f has to be written as a float; widened to double it would show digits such as
  // 0.10000000149. NaN has no form in JSON, so it is written as null and must also equal the null
  // read back.
  const std::pair<Json, const char*> cases[] = {
      {1.0, "1"},
      {0.1, "0.1"},
      {0.1f, "0.1"},
      {-2.5e300, "-2.5e+300"},
      {std::numeric_limits<std::int64_t>::min(), "-9223372036854775808"},
      {std::numeric_limits<double>::quiet_NaN(), "null"},
      {"a \"b\" \\ /\n\t\x01", R"("a \"b\" \\ /\n\t\u0001")"},
      {"Фракция 鋼", "\"Фракция 鋼\""},
  };
  for (const auto& [json, text] : cases) {
    EXPECT_EQ(ToText(json), text);
    EXPECT_EQ(Json::Parse(text), json);
  }
}

TEST(Json, ReadsTextWithAByteOrderMark) {
  EXPECT_EQ(Json::Parse("\xEF\xBB\xBF {\"a\" : [1, 2.0, \"\\u00e9\"]}"), (Json::Object{{"a", Json::List{1, 2, "é"}}}));
}

TEST(Json, RefusesMalformedText) {
  // The last two cases are about depth: a million open brackets must end in an error and not in a
  // stack overflow, and 1,000 balanced ones are refused although their syntax is correct.
  const std::string cases[] = {
      "",
      "\xEF\xBB\xBF",
      "{",
      "{\"a\":1",
      "[1,]",
      "[1] 2",
      "{a:1}",
      "\"open",
      "tru",
      "1e999",
      "\"\xFF\"",
      std::string(1'000'000, '['),
      std::string(1'000, '[') + std::string(1'000, ']'),
  };
  for (const std::string& text : cases) {
    EXPECT_THROW(Json::Parse(text), JsonError) << text.substr(0, 20);
  }
}

// A list and an object that are too large to be parsed in one piece, in the place of @ and #.
std::string WithLargeValues(std::string_view pattern) {
  // Each entry has a backslash as a key and a text with brackets, a comma and an escaped quote, so
  // a search for the end of a value must respect quotes and escapes. With 3,000 entries of 29
  // bytes the list is about 87 kB; both texts are built once and reused.
  static const Json list = Json::List(3'000, Json::Object{{"\\", Json::List{1, "],}\""}}, {"é", nullptr}});
  static const std::string large_list = ToText(list), large_object = ToText(Json::Object{{"one", 1}, {"all", list}});
  std::string text;
  for (const char sign : pattern) text += sign == '@' ? large_list : sign == '#' ? large_object : std::string(1, sign);
  return text;
}

TEST(Json, ReadsLargeTextsPieceByPiece) {
  const std::string patterns[] = {
      "@",
      "#",
      R"({"a":#,"b\\\"[":@,"c":1})",
      "[[[[[@,2]],{}]],@,#,\"x\"]",
      "[\"" + std::string(200'000, '[') + "\",1]",
  };
  for (const std::string& pattern : patterns) {
    const std::string text = WithLargeValues(pattern);
    // A plain comparison in EXPECT_TRUE keeps a failure from printing both large texts.
    EXPECT_TRUE(ToText(Json::Parse(text)) == text) << pattern.substr(0, 40);
  }
  // Here whitespace alone makes the text large, between all kinds of tokens.
  const std::string spaces(100'000, ' ');
  EXPECT_EQ(ToText(Json::Parse(" [" + spaces + "{" + spaces + "\"a\" :\n[" + spaces + "] } ]" + spaces)),
            R"([{"a":[]}])");
}

TEST(Json, RefusesLargeTextsThatAreMalformedAnywhere) {
  const char* const patterns[] = {
      "@]",
      "[@",
      "@,@",
      "@@",
      "[@}",
      "[@,]",
      "[,@]",
      "[@,,1]",
      "[1 @]",
      "[@ 1]",
      "[@ @]",
      "[@][@]",
      "{@}",
      R"({"a" @})",
      R"(["a":@])",
      R"({"a":@,})",
      R"({,"a":@})",
      R"({"a"::@})",
      R"({"a":1 "b":@})",
      R"({"a":@]})",
      R"({"a":[@})",
      R"({"a":@}{"b":@})",
      R"({"a":@,"b"})",
      R"({a:@})",
      R"({"a":[@,tru]})",
      "{\"\xFF\":@}",
      "[\"@]",
  };
  for (const char* const pattern : patterns) {
    const std::string text = WithLargeValues(pattern);
    EXPECT_THROW(Json::Parse(text), JsonError) << pattern;
    // As the value of a key that Unread does not know, the same text must fail as well.
    EXPECT_THROW(FromJsonText<Unread>("{\"unread\":" + text + "}"), JsonError) << pattern;
  }
}

TEST(Json, TellsAbsentFromNull) {
  const Json json = Json::Parse(R"({"a":null,"b":{"A":0}})");
  ASSERT_NE(json.Find("a"), nullptr);
  EXPECT_TRUE(json.Find("a")->IsNull());
  EXPECT_EQ(json.Find("A"), nullptr);
  // A search in something other than an object finds nothing and does not throw, so searches can
  // be chained as long as each result is checked.
  EXPECT_EQ(json.Find("a")->Find("a"), nullptr);
  EXPECT_EQ(json.Find("b")->Find("A")->AsInteger(), 0);
}

TEST(Json, CopiesAreIndependent) {
  const Json original = Json::Parse(R"({"teams":[{"hand":[1,2]}]})");
  Json copy = original;
  EXPECT_EQ(copy, original);
  // Changes the copy three levels down, which would show in the original if any level were shared.
  copy.Find("teams")->AsList()->front()["hand"].AsList()->push_back(3);
  EXPECT_EQ(ToText(original), R"({"teams":[{"hand":[1,2]}]})");
  EXPECT_EQ(ToText(copy), R"({"teams":[{"hand":[1,2,3]}]})");
  EXPECT_NE(copy, original);
}

TEST(Json, TakesOverAPartOfItself) {
  Json large;
  for (int i = 0; i < 100; ++i) large["key" + std::to_string(i)] = i;
  const Json document = Json::Object{{"inner", large}, {"other", Json::List{1, 2}}};

  Json copied = document;
  // The source lies inside the target, so the old content must not be destroyed before the new one
  // has been taken out.
  copied = *copied.Find("inner");
  EXPECT_EQ(copied, large);

  Json moved = document;
  moved = std::move(*moved.Find("inner"));
  EXPECT_EQ(moved, large);
  EXPECT_EQ(moved.Find("key99")->AsInteger(), 99);

  Json nested = Json::Object{{"a", 1}};
  // The member must become a copy of the object, not a cycle.
  nested["self"] = nested;
  EXPECT_EQ(nested.Find("self")->Find("a")->AsInteger(), 1);
}

TEST(Json, GivesMembersOnlyToObjects) {
  Json json = Json::List{1};
  EXPECT_EQ(json.Find("a"), nullptr);
  // Unlike Find, access by key would have to add a member, which a list cannot take.
  EXPECT_THROW(json["a"], JsonError);
}

TEST(Json, GivesItsContentOnlyAsWhatItIs) {
  EXPECT_EQ(Json(3).AsNumber(), 3.0);
  // Nothing is rounded or converted: 3.5 is no integer, "3" no number, and flags and numbers stay
  // apart.
  EXPECT_EQ(Json(3.5).AsInteger(), std::nullopt);
  EXPECT_EQ(Json("3").AsNumber(), std::nullopt);
  EXPECT_EQ(Json(1).AsFlag(), std::nullopt);
  EXPECT_EQ(Json(true).AsInteger(), std::nullopt);
  EXPECT_EQ(Json(true).AsText(), nullptr);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
