/*
 * Tests the menu of cheats itself: how it is opened and closed by key, finger and back button, how
 * it keeps clicks from the game beneath, and how it sorts, filters, creates and runs the cheats
 * installed in it. Clicks that reach the game leave a note in the diary, so an empty diary shows
 * that the menu took them. Some tests install cheats of their own through Begin, which must happen
 * before the menu is opened.
 */
#include <stdexcept>

#include "devtools_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using CheatMenuTest = DevtoolsTest;

// The wait starts again at each press. After the loop 80 ms have passed since the last one, so the
// checks fall at 180 ms, still closed, and at 280 ms, open.
TEST_F(CheatMenuTest, F12TogglesItOnceForABurstOfPresses) {
  Begin();
  for (int press = 0; press < 3; ++press) {
    Client().PressKey({Key::F12});
    Client().StepFor(80ms);
  }
  Client().StepFor(100ms);
  EXPECT_FALSE(IsOpen());
  Client().StepFor(100ms);
  EXPECT_TRUE(IsOpen());
  PressF12();
  EXPECT_FALSE(IsOpen());
}

TEST_F(CheatMenuTest, AFingerThatRestsForFiveSecondsTogglesItAndIsLostToTheGame) {
  Begin();
  Get<Input>().PressPointer(Client().PlaceOf("game"));
  Client().AddTouches(1);
  Client().StepFor(2s);
  // A second finger does not start the count again: 2 s and 2.9 s make 4.9 s, just too short, and
  // 200 ms more make 5.1 s. Resting on for 6 s does not toggle it a second time; the fingers must
  // be lifted first.
  Client().AddTouches(1);
  Client().StepFor(2900ms);
  EXPECT_FALSE(IsOpen());
  Client().StepFor(200ms);
  EXPECT_TRUE(IsOpen());
  Client().StepFor(6s);
  EXPECT_TRUE(IsOpen());
  Client().AddTouches(-2);
  Get<Input>().ReleasePointer(Client().PlaceOf("game"));
  Client().Step(3);
  EXPECT_EQ(diary_.Take(), "");

  Client().AddTouches(1);
  Client().StepFor(5100ms);
  EXPECT_FALSE(IsOpen());
}

TEST_F(CheatMenuTest, PlayersNeverSeeIt) {
  Begin();
  // Begin sets debug_enabled to true, so it can be cleared only afterwards. The menu therefore has
  // to heed the setting as it is at the press, not as it was at the start.
  settings_.current.debug_enabled = false;
  PressF12();
  Client().AddTouches(1);
  Client().StepFor(6s);
  EXPECT_FALSE(IsOpen());
}

TEST_F(CheatMenuTest, ItCoversTheGameUntilItIsClosed) {
  Begin();
  PressF12();
  Client().ClickAt({200, 20});
  EXPECT_EQ(diary_.Take(), "");
  Click("Close");
  Client().ClickAt({200, 20});
  EXPECT_EQ(diary_.Take(), "game canvas");
  PressF12();
  back_button_.HandleBackPressed();
  EXPECT_FALSE(IsOpen());
}

struct Notebook {
  std::vector<std::string> lines;
};

// Tells at its end whether it was drawn.
struct Panel final : ICheatAction {
  explicit Panel(Notebook& book) : notebook(book) {}
  // The destructor writes to the notebook, so a panel must be gone before the notebook is.
  ~Panel() override { notebook.lines.push_back(was_drawn ? "drawn" : "unseen"); }
  void Render(DevGui&) override { was_drawn = true; }

  Notebook& notebook;
  bool was_drawn = false;
};

TEST_F(CheatMenuTest, CheatsStandInSortedGroupsAndAreMadeAnewAtEachOpening) {
  Notebook notebook;
  Begin([&](Installation& game) {
    const auto note = [](const char* line) { return [line](Notebook& notebook) { notebook.lines.push_back(line); }; };
    game.Instance(&notebook);
    // The part after the last slash is the label, here with its leading blank, and the part before
    // it is the group. A cheat without a slash, such as "Alone", stands in the group with the
    // empty name, whose button is "+##".
    game.Instance(Cheat::Action("zebra/deep/ First", note("first")));
    game.Instance(Cheat::Panel(
        "Éclair", [](Notebook& notebook) -> Shared<ICheatAction> { return std::make_shared<Panel>(notebook); }));
    game.Instance(Cheat::Action("zebra/deep/Second", note("second")));
    game.Instance(Cheat::Action("Alone", note("alone")));
  });
  PressF12();
  const auto height = [&](const char* label) { return Find(label).value().Centre().y; };
  // A greater y is higher up. "Éclair" stands between A and M although its first byte in UTF-8 is
  // greater than that of an ASCII letter, so bytes are not what is compared.
  EXPECT_GT(height("+##"), height("API"));
  EXPECT_GT(height("API"), height("Éclair"));
  EXPECT_GT(height("Éclair"), height("Matchmaking"));
  EXPECT_GT(height("Matchmaking"), height("zebra/deep"));

  Click("+##zebra/deep");
  Click(" First");
  Click("Second");
  EXPECT_GT(height(" First"), height("Second"));
  Click("+##");
  Click("Alone");
  EXPECT_THAT(std::exchange(notebook.lines, {}), ElementsAre("first", "second", "alone"));

  Click("+##Éclair");
  // The presses close, open and close. The first panel was drawn in its open group; the second is
  // made at the new opening but stays unseen, because the group is folded again. Ending closed
  // also leaves no panel to write into the notebook after this body.
  for (int closing = 0; closing < 3; ++closing) PressF12();
  EXPECT_THAT(notebook.lines, ElementsAre("drawn", "unseen"));
}

TEST_F(CheatMenuTest, TheFilterMindsCapitalsAndOutlivesTheMenu) {
  Begin();
  PressF12();
  Click("Filter");
  Client().Type("Over");
  Client().Step(2);
  EXPECT_TRUE(Find("Overlay"));
  EXPECT_FALSE(Find("API"));
  // Closing and opening again keeps the filter, so "API" is still hidden.
  PressF12();
  PressF12();
  EXPECT_FALSE(Find("API"));
  Click("Filter");
  Client().Type("X");
  Client().Step(2);
  EXPECT_FALSE(Find("Overlay"));
}

// Nothing installs this type, so a cheat that asks for it cannot be run.
struct Unbound {};

TEST_F(CheatMenuTest, WhatFailsIsToldInItsGroupAndLoggedOnce) {
  Begin([](Installation& game) {
    // This function draws, so it fails only once its group is open. The next one makes a panel,
    // which happens at the opening of the menu, and so fails first.
    game.Instance(Cheat::Panel("Faults", [](Unbound&) {}));
    game.Instance(Cheat::Panel("Faults", [](Unbound&) { return Shared<ICheatAction>(); }));
    game.Instance(Cheat::Action("Faults/Throw", [] { throw std::runtime_error("as it was asked to"); }));
    game.Instance(Cheat::Action("Faults/Go on", [](Diary& diary) { diary.Note("went on"); }));
  });
  PressF12();
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("Unbound")));  // it is needed at once
  Click("+##Faults");
  // The panel is drawn in many frames of this second, yet its failure is logged once. A button
  // that throws is logged at each click.
  Client().StepFor(1s);
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("Unbound")));
  for (int press = 0; press < 2; ++press) {
    Click("Throw");
    EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("as it was asked to")));
  }
  Click("Go on");
  EXPECT_EQ(diary_.Take(), "went on");
  EXPECT_TRUE(IsOpen());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
