/*
 * Types, presses keys and taps in text fields, then checks the text, the place of the caret and
 * what listeners hear. The fixture shows a field of one line, a field of several and a button to
 * leave them by, and subscribes to the three streams of the first. Because a selected field
 * receives the keys, tests select or click one before they type. Places are compared in pixels,
 * relative to the middle of the field's window.
 */
#include "engine/controls/input_field.h"

#include "engine/controls/button.h"
#include "engine/device/clipboard.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class InputFieldTest : public StageTest {
 protected:
  InputFieldTest() {
    Show(R"x(<Probe/>
             <textField name="name" y="400" width="400" onChange="Note(wired)"/>
             <textField name="note" size="400 300" multiline="true"/>
             <button name="ok" y="-400" onClick="Note(click)"/>)x");
    for (const auto& [stream, note] : {std::pair(Name().Changed(), "changed to"), std::pair(Name().Ended(), "ended at"),
                                       std::pair(Name().Submitted(), "submitted")}) {
      // The copy of note is needed because the listener outlives the loop's variables.
      const auto tell = [this, note = note](const std::string& text) { diary_.Note(Format("{0} '{1}'", note, text)); };
      subscriptions_.Add(stream.Subscribe(tell));
    }
    diary_.Take();
  }

  InputField& Name() { return The<InputField>("name"); }
  InputField& TheNote() { return The<InputField>("note"); }

  void Press(const std::vector<KeyPress>& presses) {
    for (const KeyPress& press : presses) Client().PressKey(press);
  }

  // Keeps the listeners subscribed for the whole test.
  Subscriptions subscriptions_;
};

constexpr KeyPress left = {Key::Left}, right = {Key::Right}, back = {Key::Backspace}, del = {Key::Delete};
constexpr KeyPress up = {Key::Up}, down = {Key::Down}, home = {Key::Home}, end = {Key::End}, enter = {Key::Enter};

// Works on a copy, so the shared constants stay as they are and can be combined freely.
constexpr KeyPress Shift(KeyPress press) {
  press.with_shift = true;
  return press;
}
constexpr KeyPress Control(KeyPress press) {
  press.with_control = true;
  return press;
}
constexpr KeyPress Control(char letter) {
  return {.key = Key{letter}, .with_control = true};
}

TEST_F(InputFieldTest, KeysMoveSelectAndErase) {
  struct Case {
    const char* text;
    std::vector<KeyPress> presses;
    const char* result;  // with a + typed at the end
  };
  // A letter and its combining accent count as one for the arrows and for erasing. With "cd"
  // selected in "abcd", a plain left goes to the start of the selection and a plain right to its
  // end, without a further step. Control with right stops where the next word begins, so control
  // with delete then takes "two" and both spaces. On an empty text the keys do nothing.
  const Case cases[] = {
      {"abc", {left}, "ab+c"},
      {"abc", {left, left, right}, "ab+c"},
      {"abc", {home}, "+abc"},
      {"abc", {home, left, right, end, right}, "abc+"},
      {"abc", {back}, "ab+"},
      {"abc", {home, back, del}, "+bc"},
      {"żółć", {back, left, del}, "żó+"},
      {"e\u0301e\u0301", {left, back}, "+e\u0301"},
      {"abc", {left, Shift(left)}, "a+c"},
      {"abc", {Shift(home)}, "+"},
      {"abcd", {Shift(left), Shift(left), left}, "ab+cd"},
      {"abcd", {Shift(left), Shift(left), right}, "abcd+"},
      {"abcd", {Shift(left), Shift(left), back}, "ab+"},
      {"one two  three", {Control(left)}, "one two  +three"},
      {"one two  three", {Control(left), Control(left), Control(left)}, "+one two  three"},
      {"one two  three", {home, Control(right), Control(del)}, "one +three"},
      {"one two", {Control(back)}, "one +"},
      {"abc", {Control('a')}, "+"},
      {"abc", {Control('a'), Control('c'), right, Control('v')}, "abcabc+"},
      {"abc", {Shift(left), Control('x'), home, Control('v')}, "c+ab"},
      {"", {left, right, up, down, back, del, Control('x')}, "+"},
  };
  Name().Select();
  for (const Case& test : cases) {
    // Puts the caret at the end of the new text and drops the last case's selection; each row
    // counts on that, such as "abc" with one left giving "ab+c".
    Name().SetText(test.text);
    Press(test.presses);
    Client().Type("+");
    EXPECT_EQ(Name().GetText(), test.result);
  }
}

TEST_F(InputFieldTest, OnSeveralLinesTheCaretAlsoGoesUpAndDown) {
  TheNote().Select();
  Client().Type("one two three four\nfive");  // breaks after "three"
  // The line broken by the width counts like any other: the first up reaches "four", the second
  // the top line.
  Press({up, up, home});
  Client().Type("1");
  EXPECT_EQ(TheNote().GetText(), "1one two three four\nfive");
  // The caret stands one letter in and keeps that distance, so it arrives between "f" and "our".
  Press({down});
  Client().Type("2");
  EXPECT_EQ(TheNote().GetText(), "1one two three f2our\nfive");
  Press({down, end, enter, enter});
  Client().Type("3");
  EXPECT_EQ(TheNote().GetText(), "1one two three f2our\nfive\n\n3");
  // Enter makes new lines here and does not end the writing.
  EXPECT_TRUE(TheNote().IsWriting());
}

TEST_F(InputFieldTest, MoreLinesThanThereIsRoomForScrollWithTheCaret) {
  TheNote().SetText("1\n2\n3\n4\n5\n6\n7\n8\n9");
  const float height = Object("note/window").GetRect().size.y / 4;  // a pixel is four units
  const auto caret = [&] { return Client().PlaceOf("note/caret").y - Client().PlaceOf("note/window").y; };
  TheNote().Select();
  Client().Type("+");
  // Eight digits with their line breaks take 16 characters, so the ninth digit is at index 16.
  EXPECT_EQ(TheNote().GetText().substr(16), "9+");
  EXPECT_NEAR(caret(), -height / 2, 7);
  // Eight steps lead from the ninth line to the first. The caret must now be at the window's upper
  // edge, while before it was at the lower one; the tolerance covers its distance from the edge.
  Press(std::vector<KeyPress>(8, up));
  EXPECT_NEAR(caret(), height / 2, 7);
}

TEST_F(InputFieldTest, TellsOfEachOtherTextAndOfTheEndOfEditing) {
  Client().TypeInto("name", "Pip");
  // The three letters arrive together and are told as one change.
  EXPECT_EQ(diary_.Take(), "wired canvas, changed to 'Pip'");
  Name().SetText("Pip");
  Name().SetTextSilently("Pipp");
  EXPECT_EQ(diary_.Take(), "");
  Name().SetText("");
  EXPECT_EQ(diary_.Take(), "wired canvas, changed to ''");

  // Enter alone submits, and does so before the end is told. Hiding the field must stay last,
  // since nothing shows it again.
  const std::pair<std::function<void()>, const char*> ends[] = {
      {[&] { Press({enter}); }, "submitted '', ended at ''"},
      {[&] { Client().Back(); }, "ended at ''"},
      {[&] { Client().Click("ok"); }, "ended at '', click canvas"},
      {[&] { Client().Click("note"); }, "ended at ''"},
      {[&] { Name().SetInteractable(false), Client().Step(); }, "ended at ''"},
      {[&] { Object("name").SetActive(false); }, "ended at ''"},
  };
  for (const auto& [leave, heard] : ends) {
    Name().Select();
    EXPECT_TRUE(Name().IsWriting());
    leave();
    EXPECT_EQ(diary_.Take(), heard);
    EXPECT_FALSE(Name().IsWriting());
    // The field has been left, so this must not reach it; the check after the loop would find any
    // note.
    Client().Type("unheard");
    Name().SetInteractable(true);
  }
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(InputFieldTest, HoldsNoMoreThanItsLimitInWholeLetters) {
  // The limit counts as UTF-16 does: "ż" is one, the emoji two. After "abc" it would make five, so
  // it is dropped whole rather than split. Line breaks become spaces in a single line, "\r\n" just
  // one.
  const std::pair<const char*, const char*> cases[] = {
      {"abcdef", "abcd"}, {"żółćż", "żółć"}, {"abc😀", "abc"}, {"ab😀c", "ab😀"}, {"a\nb\r\n", "a b "}};
  Name().SetCharacterLimit(4);
  for (const auto& [text, kept] : cases) {
    Name().SetText(text);
    EXPECT_EQ(Name().GetText(), kept);
    Name().SetText("");
    // Typing must keep to the same limit as setting the text.
    Client().TypeInto("name", text);
    EXPECT_EQ(Name().GetText(), kept);
  }
  Name().SetText("abcd");
  // The two selected letters make room for two new ones, so "12" fits and "3" is dropped.
  Press({Shift(left), Shift(left)});
  Client().Type("123");
  EXPECT_EQ(Name().GetText(), "ab12");
}

TEST_F(InputFieldTest, ShowsWhatIsBeingComposedUntilItIsTyped) {
  Client().TypeInto("name", "ab");
  Press({left});
  diary_.Take();
  // The caret stands between "a" and "b", so the unfinished word is shown there while the text
  // itself remains "ab". Neither the arrow nor the click may move it.
  Get<Input>().Compose("ni");
  Press({left});  // serves to choose among the words
  Client().Click("name");
  EXPECT_EQ(Client().TextOf("name"), "anib");
  EXPECT_EQ(Name().GetText(), "ab");
  // The typed letter replaces the composed ones and is the first change that listeners hear.
  Client().Type("你");
  EXPECT_EQ(Client().TextOf("name"), "a你b");
  EXPECT_EQ(diary_.Take(), "wired canvas, changed to 'a你b'");
}

TEST_F(InputFieldTest, ALongTextMovesSoThatTheCaretStaysInSight) {
  const auto caret = [&] {
    const Vec2 place = Client().PlaceOf("name/caret");
    return place.x - Client().PlaceOf("name/window").x;
  };
  const float half = Object("name/window").GetRect().size.x / 2 / 4;  // a pixel is four units
  Client().TypeInto("name", "A text that is much too long for its field");
  EXPECT_NEAR(caret(), half, 1);
  Press({home});
  EXPECT_NEAR(caret(), -half, 1);
  Press({right, end});
  EXPECT_NEAR(caret(), half, 1);
  Press({Control('a'), back});
  // With the text erased, the caret returns to the left edge and the placeholder appears.
  EXPECT_NEAR(caret(), -half, 1);
  EXPECT_TRUE(Client().IsShown("name/placeholder"));

  Name().SetText("A text that is much too long for its field");
  // Ends the writing, so that the next press has to begin it again at the place that was pressed.
  Press({enter});
  Client().ClickAt(Client().PlaceOf("name/window") - Vec2{half - 1, 0});
  Client().Type("+");
  EXPECT_EQ(Name().GetText().front(), '+') << "the caret goes where the text was pressed, before that moves";
}

TEST_F(InputFieldTest, AFingerPlacesTheCaretSelectsByDraggingAndTakesAWordByTappingTwice) {
  Name().SetText("one two");
  Name().Select();
  const Text& label = The<Text>("name/label");
  const auto tap = [&](std::size_t letter) {
    // The left edge of a letter at half its height, taken from the label through the world to the
    // screen. A tap there puts the caret before that letter.
    const Vec2 place = label.CaretPlaces()[letter].rect.At({0, 0.5f});
    Client().ClickAt(*Object("canvas").GetComponent<Canvas>()->WorldToScreen(label.Object().LocalToWorld(Vec3(place))));
  };
  tap(2);
  Client().Type("+");
  EXPECT_EQ(Name().GetText(), "on+e two");
  // Without this pause the next tap could count as the second of a pair.
  Client().StepFor(1s);
  tap(6);
  // Index 6 of "on+e two" is the "w", so the pair selects "two", which the typed "2" replaces.
  tap(6);
  Client().Type("2");
  EXPECT_EQ(Name().GetText(), "on+e 2");
  Client().StepFor(1s);
  // Half the field is 50 pixels, so 60 to the left of its middle ends beyond the edge. Erasing
  // then leaves nothing, which shows that the whole text was selected.
  Client().Drag("name", {-60, 0});
  Press({back});
  EXPECT_EQ(Name().GetText(), "");
}

// The component stands alone here, without the label, caret or window that a textField brings
// along.
TEST_F(InputFieldTest, CanBeWrittenIntoWithoutWhatItsFileLeavesOut) {
  Show("<image name='bare'><InputField/></image>");
  Client().TypeInto("bare", "abc");
  Press({Control('a')});
  Client().Type("d");
  EXPECT_EQ(The<InputField>("bare").GetText(), "d");
}

TEST_F(InputFieldTest, CanBeFilledAndSelectedWhileItIsHidden) {
  Show("<textField name='later' active='false'/>");
  // Read before any writing, so that the end of the test can tell whether the label got its
  // setting back.
  const float least_size = The<Text>("later/label").LeastSize();
  The<InputField>("later").SetText("A text that is much too long for its field");
  The<InputField>("later").Select();
  Object("later").SetActive(true);
  Client().Type("!");
  EXPECT_EQ(The<InputField>("later").GetText().back(), '!');
  Press({enter});
  EXPECT_GT(least_size, 0);
  EXPECT_EQ(The<Text>("later/label").LeastSize(), least_size) << "so that it ends in an ellipsis";
}

TEST_F(InputFieldTest, TheClipboardIsThatOfTheSystem) {
  Get<IClipboard>().SetText("two\nlines");
  Name().Select();
  Press({Control('v')});
  EXPECT_EQ(Name().GetText(), "two lines");
  // Goes back to the start of the last word, selects to the end and copies; the copy must arrive
  // in the system's clipboard.
  Press({Control(left), Shift(end), Control('c')});
  EXPECT_EQ(Get<IClipboard>().Text(), "lines");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
