/*
 * Checks how patterns are filled and how single values and exceptions become text. Format replaces
 * a number in braces by the argument at that place and leaves whatever names no argument as it
 * stands, so a faulty pattern shows up in the text instead of throwing. A run of random patterns
 * backs up the chosen ones.
 */
#include "engine/text/format.h"

#include <limits>
#include <stdexcept>
#include <vector>

#include <gtest/gtest.h>

#include "engine/random/random.h"

namespace OrvikGames::Tamsic {
namespace {

enum class Colour { Red, Green };

TEST(Format, FillsWhatNamesAnArgumentAndKeepsTheRest) {
  // The first argument itself contains {1}, which must survive: inserted text is not searched
  // again. Doubled braces stand for one, so {{{1}}} gives a brace, the 5 and a brace.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"{0} costs {1}.", "Iron {1} costs 5."},
      {"{1}{1}{0}", "55Iron {1}"},
      {"{{0}} {{{1}}}", "{0} {5}"},
      {"{2} {-1} {+1} { 1} {1 } {} {x} {1:00}", "{2} {-1} {+1} { 1} {1 } {} {x} {1:00}"},
      {"{99999999999999999999999}", "{99999999999999999999999}"},
      {"{1", "{1"},
      {"1} {", "1} {"},
      {"", ""},
  };
  for (const auto& [pattern, text] : cases) EXPECT_EQ(Format(pattern, "Iron {1}", 5), text) << pattern;
  EXPECT_EQ(Format("{0}"), "{0}");
}

TEST(Format, CopesWithAnyPattern) {
  // The explicit length is needed because the letters include a null byte.
  constexpr std::string_view letters("{}{}{}01234-+: a\0\xff", 19);
  Random random(1);
  for (int i = 0; i < 20'000; ++i) {
    // Of its exact size on the heap, so that the sanitiser sees a step beyond the end.
    std::vector<char> pattern(static_cast<std::size_t>(random.Whole(0, 12)));
    for (char& c : pattern) c = random.Pick(letters);
    const std::string_view text(pattern.data(), pattern.size());
    EXPECT_NO_THROW(Format(text, 1, "two")) << text;
  }
}

TEST(ToText, WritesValuesAsAPlayerReadsThem) {
  // A byte is written as a number and not as a character, and an enum by its value. A float gets
  // the digits that a float needs, so 0.1f is 0.1 and not the longer double it widens to. A null
  // pointer and an empty optional give no text.
  const std::pair<std::string, const char*> cases[] = {
      {ToText(true), "True"},
      {ToText('x'), "x"},
      {ToText(std::numeric_limits<long long>::min()), "-9223372036854775808"},
      {ToText(std::uint8_t{200}), "200"},
      {ToText(Colour::Green), "1"},
      {ToText(std::optional<int>(3)), "3"},
      {ToText(std::optional<int>()), ""},
      {ToText(static_cast<const char*>(nullptr)), ""},
      {ToText(0.0), "0"},
      {ToText(0.1f), "0.1"},
      {ToText(-2.5), "-2.5"},
      {ToText(100000.0), "100000"},
      {ToText(1e15f), "999999986991104"},
      {ToText(0.00012), "0.00012"},
      {ToText(1e21), "1e+21"},
      {ToText(std::numeric_limits<double>::denorm_min()), "5e-324"},
      {ToText(std::numeric_limits<double>::infinity()), "inf"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(ToText, NamesTheTypeOfAnException) {
  const std::runtime_error error("No power.");
  EXPECT_EQ(ToText(error), "std::runtime_error: No power.");
  EXPECT_EQ(ToText(std::make_exception_ptr(error)), "std::runtime_error: No power.");
  // An int can be thrown too, but it has no what() to read.
  EXPECT_EQ(ToText(std::make_exception_ptr(5)), "an exception of an unknown type");
  // An empty pointer holds no exception, and rethrowing it is undefined, so it has to be
  // recognised first.
  EXPECT_EQ(ToText(std::exception_ptr()), "");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
