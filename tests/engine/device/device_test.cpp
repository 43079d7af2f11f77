/*
 * Checks what the device tells of the program, the machine, the language and the time zone. The
 * last two are steered by environment variables, which belong to the whole process and stay set
 * after a test.
 */
#include "engine/device/device.h"

#include <cstdlib>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

DeviceFacts FactsHere() {
  return LocalDevice({.version = "1.2.3", .package_id = "games.orvik.tamsic"}).Facts();
}

TEST(Device, KnowsTheProgramAndTheMachine) {
  const DeviceFacts facts = FactsHere();
  EXPECT_EQ(facts.app.version, "1.2.3");
  EXPECT_EQ(facts.app.package_id, "games.orvik.tamsic");
  EXPECT_EQ(facts.platform, "Linux");
  EXPECT_GT(facts.memory_megabytes, 64);
  // The texts must be bare values, without the line ends, quotes and equals signs of a file of
  // settings.
  for (const std::string& text : {facts.model, facts.system}) {
    EXPECT_THAT(text, AllOf(Not(""), Not(HasSubstr("\n")), Not(HasSubstr("\"")), Not(HasSubstr("="))));
  }
}

TEST(Device, NamesTheLanguageOfTheSystem) {
  struct Case {
    const char *all, *messages, *lang, *language;
  };
  // The first variable that isn't empty decides, in the order LC_ALL, LC_MESSAGES, LANG. With "ja"
  // and "pt_BR" the result is Japanese. What names no known language gives English.
  const Case cases[] = {
      {"", "", "de_AT.UTF-8", "German"}, {"", "pt_BR", "de_AT.UTF-8", "Portuguese"},
      {"ja", "pt_BR", "", "Japanese"},   {"", "", "sr@latin", "English"},
      {"", "", "C.UTF-8", "English"},    {"", "", "", "English"},
  };
  for (const auto& [all, messages, lang, language] : cases) {
    setenv("LC_ALL", all, 1);
    setenv("LC_MESSAGES", messages, 1);
    setenv("LANG", lang, 1);
    EXPECT_EQ(FactsHere().language, language) << all << ' ' << messages << ' ' << lang;
  }
}

TEST(Device, FollowsTheTimeZone) {
  // One device serves both zones, so the offset must be worked out at each call. Kathmandu is 5
  // hours 45 minutes ahead, which is 345 minutes, and Phoenix has no summer time.
  const LocalDevice device({});
  setenv("TZ", "Asia/Kathmandu", 1);
  EXPECT_EQ(device.Facts().utc_offset, std::chrono::minutes(345));
  setenv("TZ", "America/Phoenix", 1);
  EXPECT_EQ(device.Facts().utc_offset, std::chrono::hours(-7));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
