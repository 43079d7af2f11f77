/*
 * Checks the two operations on JSON documents that need no service: finding or joining paths, and
 * laying one document over another. The cases stand in tables of input and expected text, and
 * results are compared as text, so the order of keys counts too.
 */
#include <gmock/gmock.h>

#include "foundation/config/json_config.h"
#include "foundation/config/json_pointer.h"
#include "support/message_of.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(JSONPointer, FindsWhatThePathNames) {
  const std::string whole = R"({"a":1,"":{"x":2},"l":[10,20],"a/b":3,"a~b":4,"~1":5})";
  const Json document = Json::Parse(whole);
  // What stands before the first slash is ignored, and so is a single slash at the end. List
  // indices are read leniently, with leading zeros, a blank or a sign. The last path ends in a
  // broken escape but raises no error, because the search stops at the missing b.
  const std::pair<std::string_view, std::string> cases[] = {
      {"", whole},      {"/", whole},     {"a", whole},     {"/a", "1"},      {"/a/", "1"},      {"//x", "2"},
      {"/l/1", "20"},   {"/l/01", "20"},  {"/l/ 1", "20"},  {"/l/+1", "20"},  {"/l/-0", "10"},   {"/l/-1", "none"},
      {"/l/2", "none"}, {"/l/x", "none"}, {"/l/-", "none"}, {"/l//", "none"}, {"/l/1x", "none"}, {"/A", "none"},
      {"/a/b", "none"}, {"/a~1b", "3"},   {"/a~0b", "4"},   {"/~01", "5"},    {"/b/~", "none"},
  };
  for (const auto& [path, expected] : cases) {
    const Json* const found = JSONPointer::Get(document, path);
    EXPECT_EQ(found ? ToText(*found) : "none", expected) << path;
  }
  const auto error_of = [&](std::string_view path) {
    return MessageOf<std::invalid_argument>([&] { JSONPointer::Get(document, path); });
  };
  EXPECT_EQ(error_of("/a~"), "escaped: unexpected end of escaped string");
  EXPECT_EQ(error_of("/a~2"), "escaped: unexpected escape");
}

TEST(JSONPointer, JoinsWithTheSlashesThatAreMissing) {
  EXPECT_EQ(JSONPointer::Join({"/frontend/buttons", "shop"}), "/frontend/buttons/shop");
  EXPECT_EQ(JSONPointer::Join({"a/", "b", "c"}), "/a/b/c");
  // Slashes are added where missing but not removed, so two that meet both stay.
  EXPECT_EQ(JSONPointer::Join({"/a/", "/b"}), "/a//b");
  EXPECT_EQ(JSONPointer::Join({}), "");
}

TEST(JSONConfig, LaysOneDocumentOverAnother) {
  // Objects merge by key and lists by index, so [9] over [1,2,3] gives [9,2,3]. A null leaves an
  // existing entry alone but is added as a new one. An empty object replaces the 3 but not the
  // list [4].
  const struct {
    std::string_view base, overlay, merged;
  } cases[] = {
      {R"({"a":1,"b":{"c":1,"d":2},"l":[1,2,3]})", R"({"e":null,"b":{"c":5},"l":[9]})",
       R"({"a":1,"b":{"c":5,"d":2},"l":[9,2,3],"e":null})"},
      {R"({"a":{"x":1},"z":0})", R"({"a":5,"A":6})", R"({"a":5,"z":0,"A":6})"},
      {R"({"a":{"x":1}})", R"({"a":null})", R"({"a":{"x":1}})"},
      {R"({"a":{"x":1}})", R"({"a":[1]})", R"({"a":[1]})"},
      {R"([{"x":1},2])", "[7,null,3,null]", R"([{"x":1},2,3,null])"},
      {R"([{"x":1},[1,2],3,[4]])", R"([{"y":2},[5],{},{}])", R"([{"x":1,"y":2},[5,2],{},[4]])"},
      {"{}", "[1]", "[1]"},
      {"{}", "null", "null"},
  };
  for (const auto& [base, overlay, merged] : cases) {
    EXPECT_EQ(ToText(JSONConfig::Merge(Json::Parse(base), Json::Parse(overlay))), merged) << overlay;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
