/*
 * Checks the Driver that plays a game on behalf of a test. It has to refuse clicks that a player
 * could not make and say why, move the clocks by its own steps, take screenshots, and turn errors
 * in the game into failures of the test.
 */
#include <gtest/gtest-spi.h>

#include "engine/draw/screen.h"
#include "engine/loop/main_loop.h"
#include "engine/storage/files.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using DriverTest = StageTest;

TEST_F(DriverTest, RefusesWhatAPlayerCouldNotDo) {
  Show(R"x(<Probe/>
           <object name="shop" y="500"><button name="buy" text="Buy" onClick="Note(bought)"/></object>
           <object name="deck"><button name="buy" text="Under" onClick="Note(wrong)"/></object>
           <image name="blocker" size="800 400"/>
           <button name="secret" active="false"/><button name="far" x="2000"/>
           <object><Canvas enabled="false"/><button name="waiting" y="-500"/></object>)x");
  // Drops what was noted while the scene was shown, so that the last check sees just the clicks.
  diary_.Take();
  const std::pair<const char*, const char*> cases[] = {
      {"Under", "'Under' is covered by Test/canvas/blocker."},
      {"deck/buy", "'deck/buy' is covered by Test/canvas/blocker."},
      {"buy", "'buy' could be Test/canvas/shop/buy or Test/canvas/deck/buy."},
      {"secret", "'secret' is hidden."},
      {"far", "'far' is off the screen."},
      {"waiting", "Nothing takes the pointer at 'waiting'."},
      {"blockr", "Unknown control 'blockr'. Did you mean 'blocker'?"}};
  for (const auto& test : cases) EXPECT_EQ(MessageOf<DriverError>([&] { Client().Click(test.first); }), test.second);
  EXPECT_FALSE(Client().IsShown("secret") || Client().IsShown("waiting"));
  EXPECT_TRUE(Client().IsShown("shop"));

  Client().Click("shop/buy");
  // Found by the text on the button, where the line above used a path. The name "buy" fits two
  // buttons, but the text "Buy" fits one. The refused clicks left no trace, or "wrong" would be in
  // the diary.
  Client().Click("Buy");
  EXPECT_EQ(diary_.Take(), "bought canvas, bought canvas");
}

TEST_F(DriverTest, ClocksMoveWithTheStepsAloneAndWaitingHasALimit) {
  const Instant noon = Instant::Parse("2030-05-01T12:00:00Z");
  Client().SetWallClock(noon - Driver::frame);
  EXPECT_THROW(Client().StepUntil([] { return false; }, 1s), DriverError);
  // The clock was set one frame before noon, so the steps add up to the limit of one second and
  // one frame.
  EXPECT_EQ(Get<Clock>().Now(), noon + 1s);
  Client().SetUnsafeBorders({.top = 30, .bottom = 10});
  // The screen is 270 by 480, and y counts from the bottom: the area starts at 10 and is 480 - 30
  // - 10 = 440 high.
  EXPECT_EQ(Get<Screen>().SafeArea(), (Rect{{0, 10}, {270, 440}}));
}

TEST_F(DriverTest, TakesAScreenshot) {
  Show("<image anchor='top wide' kind='Solid' colour='#FF8000'/>");
  const TemporaryFolder folder;
  Client().Screenshot(folder.Path() / "shot.png");
  const Pixels shot = DecodePng(*ReadFile(folder.Path() / "shot.png"));
  EXPECT_EQ(std::pair(shot.width, shot.height), std::pair(270, 480));
  // Rows of the picture count from the top. Row 24 is the last in the image's colour and row 25 is
  // background, which pins its height to 25 rows.
  EXPECT_EQ(shot.At(0, 24), Pixel::Of(255, 128, 0));
  EXPECT_EQ(shot.At(0, 25), Pixel::Of(0, 0, 0));
}

// Runs an empty game, and something in it that goes wrong.
void Fail(const std::function<void()>& fault) {
  const TemporaryFolder content;
  WriteFile(content.Path() / "scenes/Empty.xml", "<scene/>");
  WriteFile(content.Path() / "texts/languages.json", R"({"English": "en"})");
  WriteFile(content.Path() / "texts/English.json", "{}");
  // The least that lets a game start: one empty scene and one language. The folder is declared
  // before the driver and so outlives it.
  const Driver driver({"Test", {}, "Empty"}, {.content_folder = content.Path()});
  fault();
}

TEST(Driver, AnErrorInTheLogFailsTheTest) {
  // The macro demands exactly one nonfatal failure with this text, and keeps it from failing the
  // test itself.
  EXPECT_NONFATAL_FAILURE(Fail([] { Log::Error("Nobody expected this."); }), "Nobody expected this.");
}

TEST(Driver, AFailureLeavesAScreenshotBesideTheProgramWhereverThatWasStarted) {
  namespace fs = std::filesystem;
  const fs::path start = fs::current_path();
  fs::current_path(fs::temp_directory_path());
  EXPECT_THROW(Fail([] { throw DriverError("It went wrong."); }), DriverError);
  // Put back before the checks below, so that later tests do not run in the temporary folder.
  fs::current_path(start);
  const char* const shot = "failures/Driver.AFailureLeavesAScreenshotBesideTheProgramWhereverThatWasStarted.png";
  // remove() returns true if there was a file, so this checks for the picture and clears it away
  // at once. Its name holds those of the suite and the test and has to change with them.
  EXPECT_TRUE(fs::remove(fs::read_symlink("/proc/self/exe").parent_path() / shot));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
