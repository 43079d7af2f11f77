/*
 * Drives the on-screen keyboard through a small chat stage and checks the answers it gives and the
 * rectangles it moves. Ask starts an input and records its answer and its completion; Answers lets
 * frames pass, compares the two counts and empties both, so each call covers only what came since
 * the last. Heights samples the moved rectangles, which lets a test compare them before, during
 * and after an input. The helper component reaches the same keyboard through a binding name.
 */
#include "ui/keyboard/keyboard_input.h"

#include "engine/controls/entry_line.h"
#include "engine/input/text_entry.h"
#include "engine/reactive/reactive.h"
#include "support/stage_test.h"
#include "ui/keyboard/install.h"
#include "ui/keyboard/keyboard_input_helper.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class KeyboardInputTest : public StageTest {
 protected:
  KeyboardInputTest() {
    install_ = [](Installation& game) {
      InstallKeyboard(game);
      game.Single(FromTemplate<EntryLine>("widgets/entryLine")).As<ITextEntry>();
    };
    // The four transforms differ in how they treat the resting place: "line" adds to it, the two
    // for "list" move an edge only if that passes a limit, and "sign" is simply set to its value.
    Show(R"(<object name="chat" anchor="fill">
              <KeyboardInput>
                <keyboardTransforms rect="line" valueType="Offset" value="20" useKeyboardOffset="true"/>
                <keyboardTransforms rect="list" transformType="OffsetMin" useKeyboardOffset="true"/>
                <keyboardTransforms rect="list" transformType="OffsetMax" limitType="LessThanOnly" value="-70"/>
                <keyboardTransforms rect="sign" limitType="None" value="-5"/>
              </KeyboardInput>
              <object name="list" anchor="fill" margins="0 100 0 200"/>
              <object name="line" anchor="bottom" position="3 10" size="100 100"/>
              <object name="sign" position="7 8"/>
              <button name="closeKeyboardButton" anchor="top" active="false"/>
              <object name="helper"><KeyboardInputHelper bindingName="ClanChat"/></object></object>)");
  }

  KeyboardInput& Keyboard() { return The<KeyboardInput>("chat"); }
  void Ask(IKeyboardInput& input, std::string_view text) {
    const auto hear = [this](const KeyboardText& answer) {
      // The "!" marks a submitted answer, so "Hail!" and "Hail" tell sending from merely leaving.
      answers_.push_back(Format("{0}{1}", answer.text, answer.submit ? "!" : ""));
    };
    input.StartKeyboardInput(text, 10).Subscribe(hear, nullptr, [this] { ++ends_; }).AddTo(subscriptions_);
    Client().Step();
  }
  std::vector<std::string> Answers() {
    Client().Step(3);
    // An answer without its completion, or a completion without an answer, fails here. Inputs that
    // were not started through Ask are not counted.
    EXPECT_EQ(std::exchange(ends_, 0), std::ssize(answers_));
    return std::exchange(answers_, {});
  }
  // What the keyboard moves.
  std::vector<float> Heights() {
    const Placement& list = Object("list").GetPlacement();
    // The order matters to callers: line, bottom of the list, top of the list, sign. The second is
    // read elsewhere as before[1].
    return {Object("line").GetPlacement().anchored_position.y, list.OffsetMin().y, list.OffsetMax().y,
            Object("sign").GetPlacement().anchored_position.y};
  }

  std::vector<std::string> answers_;
  int ends_ = 0;
  // Declared last and so destroyed first: the callbacks write to answers_ and ends_, which must
  // outlive them.
  Subscriptions subscriptions_;
};

TEST_F(KeyboardInputTest, HoweverItEndsTheAnswerComesOnceAndAllIsPutBack) {
  const std::vector<float> before = Heights();
  // Enter and the done button submit; going back, closing, cancelling and deactivating the object
  // only hand over the text typed so far, "Ha" plus "il".
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[&] { Client().PressKey({Key::Enter}); }, "Hail!"},
      {[&] { Client().Click("doneButton"); }, "Hail!"},
      {[&] { Client().Back(); }, "Hail"},
      {[&] { Client().Click("closeKeyboardButton"); }, "Hail"},
      {[&] { Keyboard().CancelKeyboard(); }, "Hail"},
      {[&] {
         Object("chat").SetActive(false);
         Object("chat").SetActive(true);
       },
       "Hail"},
  };
  // All cases share one stage, so each must leave it as it was found for the next to start from
  // the same heights.
  for (const auto& [leave, answer] : cases) {
    Ask(Keyboard(), "Ha");
    Client().Type("il");
    EXPECT_TRUE(Client().IsShown("closeKeyboardButton"));
    EXPECT_NE(Heights(), before);
    EXPECT_THAT(answers_, IsEmpty());
    leave();
    EXPECT_THAT(Answers(), ElementsAre(answer));
    EXPECT_EQ(Heights(), before);
    EXPECT_FALSE(Client().IsShown("closeKeyboardButton"));
    EXPECT_FALSE(Client().IsShown("entryPanel"));
  }
  Ask(Keyboard(), "gone");
  // Destruction also delivers the pending text. It comes last because no keyboard is left
  // afterwards.
  Object("chat").Destroy();
  EXPECT_THAT(Answers(), ElementsAre("gone"));
}

TEST_F(KeyboardInputTest, RectanglesFollowWhatCoversTheScreenInTheirOwnUnits) {
  int changes = 0;
  const Subscription heard = Keyboard().OnTransformsChanged().Subscribe([&] { ++changes; });
  const std::vector<float> before = Heights();
  Ask(Keyboard(), "");
  const float height = Object("entryPanel").GetRect().size.y;
  // The line rests at 10 and gets 20 plus the panel's height. The list's bottom rises only if the
  // panel is higher than it already is. Its top stays at -100, as -70 is not less than that. The
  // sign goes from 8 to -5.
  EXPECT_THAT(Heights(), ElementsAre(10 + 20 + height, std::max(height, before[1]), -100, -5));
  EXPECT_EQ(Object("line").GetPlacement().anchored_position.x, 3);
  EXPECT_EQ(changes, 2);
  Client().Step(5);
  // Five more frames with the panel open bring no further notice, so listeners hear of changes and
  // not of frames.
  EXPECT_EQ(changes, 2);
}

TEST_F(KeyboardInputTest, AnotherInputEndsTheFirst) {
  const std::vector<float> before = Heights();
  Ask(Keyboard(), "one");
  Ask(Keyboard(), "two");
  EXPECT_THAT(Answers(), ElementsAre("one"));
  // Who has his answer may ask at once for more.
  Keyboard()
      .StartKeyboardInput("three", 0)
      .Subscribe([&](const KeyboardText&) { Ask(Keyboard(), "four"); })
      .AddTo(subscriptions_);
  EXPECT_THAT(Answers(), ElementsAre("two"));
  // Cancelling ends "three", whose callback starts "four" from inside that ending. Enter must then
  // reach the new input.
  Keyboard().CancelKeyboard();
  Client().PressKey({Key::Enter});
  EXPECT_THAT(Answers(), ElementsAre("four!"));
  EXPECT_EQ(Heights(), before);
}

TEST_F(KeyboardInputTest, AScreenFindsItByItsName) {
  auto& helper = The<KeyboardInputHelper>("helper");
  Ask(helper, "nobody there");
  // With nothing bound under the name, the helper answers at once with an empty text and
  // completes, rather than leaving the caller waiting.
  EXPECT_THAT(Answers(), ElementsAre(""));
  // The binding comes after a failed question, so the helper has to look the name up again for the
  // next one.
  const Subscription binding = Object("chat").GetContainer().Bind<IKeyboardInput>(&Keyboard(), "ClanChat");
  int changes = 0;
  const Subscription heard = helper.OnTransformsChanged().Subscribe([&] { ++changes; });
  Ask(helper, "Hail");
  Client().PressKey({Key::Enter});
  EXPECT_THAT(Answers(), ElementsAre("Hail!"));
  EXPECT_EQ(changes, 3);
}

TEST_F(KeyboardInputTest, WhoeverAsksAgainWithinAnAnswerKeepsTheKeyboard) {
  int answers = 0;
  const auto count = [&](const KeyboardText&) { ++answers; };
  const auto ask_again = [&](const KeyboardText&) {
    Keyboard().StartKeyboardInput("again", 0).Subscribe(count).AddTo(subscriptions_);
  };
  Keyboard().StartKeyboardInput("first", 0).Subscribe(ask_again).AddTo(subscriptions_);
  // Starting "other" ends "first", whose callback asks for "again" while "other" is still
  // starting. The inner request wins: "other" is answered with its own text, and "again" holds the
  // keyboard until it is cancelled.
  Ask(Keyboard(), "other");
  EXPECT_THAT(Answers(), ElementsAre("other"));
  Keyboard().CancelKeyboard();
  EXPECT_EQ(answers, 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
