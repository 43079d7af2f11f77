/*
 * Drives two tool scenes by their controls, as a user would, and judges them by what they leave
 * behind: PNG files in the screenshots folder, lines of the log, errors and the screens that are
 * shown. The tests of the pictures begin with Open, which returns once the card database has been
 * fetched, and then press controls and wait for files by name. The test of the screens compares
 * the card's name from screen to screen. Log and errors are shared by all steps of a test, so they
 * are taken out wherever a later check must count afresh.
 */
#include "engine/loop/clock.h"
#include "engine/pictures/pixels.h"
#include "engine/storage/folders.h"
#include "ui/dialogs/i_dialog_service.h"

#include "tool_scene_test.h"

namespace OrvikGames::Tamsic {
namespace {

class CardPicturesTest : public ToolSceneTest {
 protected:
  void Open() {
    LaunchInto("CardPictures");
    AwaitControl("View");
    // The control alone does not tell that the cards are there, so the line of the log is awaited
    // too.
    client_->StepUntil([&] { return Logged("Getting card database done.") > 0; });
    client_->Step(2);
  }
  std::filesystem::path Folder() const { return client_->Get<const Folders>().screenshots; }
  std::size_t CountPictures() const { return ListFiles(Folder(), "*.png").size(); }
  // Waits for the name alone, so a file left by an earlier picture of the same name would be taken
  // at once. Each name is therefore awaited once in a test.
  Pixels AwaitPicture(const std::string& name) {
    client_->StepUntil([&] { return FindFile(Folder() / name).has_value(); });
    return DecodePng(ReadFile(Folder() / name).value());
  }
};

TEST_F(CardPicturesTest, WritesACardAsTheViewerShowsItAndAsATile) {
  Open();
  Press("View");
  Press("Take picture");
  const Pixels card = AwaitPicture("CHAR_0001_MAIN.png");
  Press("Tile");
  Press("Take picture");
  const Pixels tile = AwaitPicture("CHAR_0001_MINI.png");
  for (const Pixels* const picture : {&card, &tile}) {
    EXPECT_EQ(picture->width, 1080);
    EXPECT_EQ(picture->height, 1920);
  }
  // Both pictures have the same size, so their content alone can tell the tile from the card.
  EXPECT_NE(card.values, tile.values);
  // Where the button stands that closes the viewer, there is but the night.
  EXPECT_TRUE(client_->IsShown("studio"));
  // 540 is half of the width of 1080, and row 1850 lies 70 before the end of 1920.
  EXPECT_LT(card.At(540, 1850).blue, 40);
  EXPECT_EQ(client_->Get<const Clock>().Scale(), 1);

  Press("View");
  client_->StepUntil([&] { return client_->IsShown("CardViewer"); });
  client_->StepFor(1s);
  client_->Back();
  client_->StepUntil([&] { return !*PresentValue(client_->Get<IDialogService>().DialogVisible()); });
  Press("Take picture");
  EXPECT_THAT(client_->TakeErrors(), testing::ElementsAre(testing::HasSubstr("there is no valid model")));
}

TEST_F(CardPicturesTest, GoesThroughTheChosenCardsUntilItIsCancelled) {
  Open();
  // There are none that are not live.
  Press("Pictures of all");
  client_->StepUntil([&] { return Logged("All screenshots done.") > 0; });
  // The run has to come to its end by itself even with an empty choice.
  EXPECT_EQ(CountPictures(), 0);

  // Each label names the present choice, and pressing it moves on to the next. That is why the
  // second press on the previews needs another label than the first.
  Press("Cards: NotLiveOnly##states");
  Press("Pictures: MainPreviewOnly##previews");
  Press("Pictures: MiniPreviewOnly##previews");
  Press("Pictures of all");
  AwaitPicture("CHAR_0001_MAIN.png");
  AwaitPicture("CHAR_0001_MINI.png");
  // A picture of the second card proves that the run goes on from card to card before it is
  // cancelled.
  AwaitPicture("CHAR_0002_MAIN.png");
  Press("Cancel");
  // Sets aside what was logged for the pictures so far, so that the count below begins at the
  // cancelling.
  TakeLog();
  client_->StepFor(5s);
  EXPECT_LE(Logged("Screenshot saved"), 1) << "But for the one that is being written.";
  EXPECT_EQ(client_->Get<const Clock>().Scale(), 1);

  Press("To the menu");
  Reach("To war");
}

TEST_F(CardPicturesTest, SaysWhatIsMissing) {
  Open();
  Press("Take picture");
  EXPECT_THAT(client_->TakeErrors(), testing::ElementsAre(testing::HasSubstr("there is no valid model")));
  Press("Id");
  client_->Type("9");
  client_->Step(2);
  Press("View");
  EXPECT_THAT(client_->TakeErrors(), testing::ElementsAre(testing::HasSubstr("9, is the format correct?\nCluster: ")));

  const Subscription refusing = SwitchOn({.kind = Fault::Error, .path = "card-database"});
  Press("Refresh");
  client_->StepUntil([&] { return Logged("Failed to get character database.\nCluster: ") > 0; });
  client_->Step(2);
  // After a refusal there must be no control left for stepping through cards.
  EXPECT_FALSE(client_->Get<DevGui>().Find("<##Card"));
  client_->TakeErrors();
}

class ScreenViewerTest : public ToolSceneTest {};

TEST_F(ScreenViewerTest, ShowsSingleScreensOfTheFirstCard) {
  LaunchInto("ScreenViewer");
  AwaitControl("To the menu");
  client_->StepUntil([&] { return Shows("Close"); });
  const std::string name = client_->TextOf("CardViewer/nameText");
  EXPECT_FALSE(name.empty());
  Press(">##Screen");
  client_->StepUntil([&] { return client_->IsShown("BattleCardViewer"); });
  // The name read in the first screen is the measure for the other two: they must show the same
  // card.
  EXPECT_EQ(client_->TextOf("BattleCardViewer/nameText"), name);
  EXPECT_FALSE(client_->IsShown("CardViewer"));
  Press(">##Screen");
  client_->StepUntil([&] { return client_->IsShown("UpgradeScreen"); });
  EXPECT_EQ(client_->TextOf("UpgradeScreen/nameText"), name);
  Press("To the menu");
  Reach("To war");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
