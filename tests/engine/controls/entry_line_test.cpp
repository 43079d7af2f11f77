/*
 * Opens the game's own line for text entry through the ITextEntry interface, types into it and
 * checks its state and text after each way of leaving it.
 */
#include "engine/controls/entry_line.h"

#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using State = ITextEntry::State;

class EntryLineTest : public StageTest {
 protected:
  EntryLineTest() {
    // Registers the widget as the answer to ITextEntry before Show starts the scene, so that the
    // tests reach it through the interface.
    install_ = [](Installation& game) { game.Single(FromTemplate<EntryLine>("widgets/entryLine")).As<ITextEntry>(); };
    Show("<button name='elsewhere'/>");
  }

  ITextEntry& Entry() { return Get<ITextEntry>(); }
};

TEST_F(EntryLineTest, GoesOnFromATextUntilThePlayerConfirmsOrCancelsIt) {
  const std::tuple<std::function<void()>, State> cases[] = {
      {[&] { Client().PressKey({Key::Enter}); }, State::Done},
      {[&] { Client().Click("doneButton"); }, State::Done},
      {[&] { Client().Back(); }, State::Cancelled},
      {[&] { Client().Click("elsewhere"); }, State::Cancelled},
      {[&] { Entry().Close(); }, State::Cancelled},
  };
  for (const auto& [leave, state] : cases) {
    // The limit of 6 also counts the text it begins with: "Hail" and " to all" end as "Hail t".
    Entry().Open("Hail", 6);
    Client().Step(2);
    EXPECT_TRUE(Client().IsShown("entryPanel"));
    Client().Type(" to all");
    EXPECT_EQ(Entry().GetState(), State::Visible);
    leave();
    Client().Step();
    EXPECT_EQ(Entry().GetState(), state);
    EXPECT_EQ(Entry().Text(), "Hail t");
    EXPECT_FALSE(Client().IsShown("entryPanel"));
  }
  // It is closed already, and closing it once more must do no harm.
  Entry().Close();
  EXPECT_EQ(Entry().KeyboardHeight(), 0);
}

TEST_F(EntryLineTest, OpeningItAgainBeginsWithTheOtherText) {
  Entry().Open("one", 0);
  Client().Step();
  // Opened again without a Close: the first text is dropped, and typing goes on after the second.
  // A limit of 0 does not cut "two!".
  Entry().Open("two", 0);
  Client().Type("!");
  EXPECT_EQ(Entry().Text(), "two!");
  EXPECT_EQ(Entry().GetState(), State::Visible);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
