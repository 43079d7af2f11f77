/*
 * Checks how CommandLine::Parse turns words into engine and game settings, and what it tells the
 * user when it cannot. Errors arrive as std::invalid_argument, whose whole text is compared.
 */
#include "app/command_line.h"

#include "engine/text/split.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(CommandLine, ReadsEveryOption) {
  const auto line =
      CommandLine::Parse(Split("--frames 120 --screenshot a.png --size 540x960 --data d --headless --player new", ' '));
  EXPECT_EQ(line.game.player, "new");
  EXPECT_TRUE(line.engine.headless);
  EXPECT_EQ(line.frames, 120);
  EXPECT_EQ(line.screenshot, "a.png");
  EXPECT_EQ(line.engine.size, (Vec2{540, 960}));
  EXPECT_EQ(line.engine.data_folder, "d");
}

TEST(CommandLine, SaysWhatIsWrong) {
  // The size is split at its x, so 0x9 is a width of 0, which lies below the smallest allowed, 1.
  // A number must be valid to its last character: 12s is refused, not read as 12.
  const std::pair<const char*, const char*> cases[] = {
      {"--headles", "Unknown option '--headles'. Did you mean '--headless'?"},
      {"--headless --data", "Expected --data DIR."},
      {"--player tutorail", "Unknown player 'tutorail'. Did you mean 'tutorial'?"},
      {"--size 540", "Expected a size such as 540x960, not '540'."},
      {"--size 0x9", "Expected a number from 1 to 8192, not '0'."},
      {"--frames 12s", "Expected a number from 1 to 2147483647, not '12s'."}};
  for (const auto& test : cases) {
    EXPECT_EQ(MessageOf<std::invalid_argument>([&] { CommandLine::Parse(Split(test.first, ' ')); }), test.second);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
