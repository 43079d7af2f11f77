/*
 * Checks a button inside another one: ok lies in a group within back, which fills the canvas, so a
 * click that went astray would show up as one on back. Clicks are noted in a diary in the order in
 * which they are heard, and Take returns the notes and empties it. Presses through the client go
 * the way of the pointer, while Click on the button itself is a call from code.
 */
#include "engine/ui/button.h"

#include "engine/ui/canvas.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class ButtonTest : public StageTest {
 protected:
  ButtonTest() {
    // The delimiter x is needed because the markup contains a closing bracket followed by a quote,
    // which would end a plain raw string.
    Show(R"x(<Probe/>
             <button name="back" anchor="fill" onClick="Note(back)">
               <object name="group"><CanvasGroup/><button name="ok" text="OK" onClick="Note(wired)"/></object>
             </button>)x");
    // Drops what was noted while the stage was built, so that a test starts with an empty diary.
    diary_.Take();
  }

  Button& Ok() { return The<Button>("ok"); }
};

TEST_F(ButtonTest, ListenersComeAndGoAndHearOfAClickAfterWhatIsWired) {
  Subscription first = Ok().Clicked().Subscribe([&] { diary_.Note("first"); });
  const Subscription second = Ok().Clicked().Subscribe([&] { diary_.Note("second"); });
  Client().Click("OK");
  EXPECT_EQ(diary_.Take(), "wired canvas, first, second");
  first.Dispose();
  Client().Click("ok");
  EXPECT_EQ(diary_.Take(), "wired canvas, second");
}

TEST_F(ButtonTest, AnUnusableOneStopsThePressButCodeCanClickIt) {
  // A button can be switched off by itself or by a group above it, and both must have the same
  // effect.
  const std::function<void(bool)> switches[] = {[&](bool on) { Ok().SetInteractable(on); },
                                                [&](bool on) { The<CanvasGroup>("group").SetInteractable(on); }};
  for (const auto& set_usable : switches) {
    set_usable(false);
    Client().Click("ok");
    // Nothing at all is noted: the press does not fall through to back, which lies underneath.
    EXPECT_EQ(diary_.Take(), "");
    EXPECT_FALSE(Client().IsUsable("OK"));
    EXPECT_TRUE(Object("ok/veil").IsActive());
    Ok().Click();
    EXPECT_EQ(diary_.Take(), "wired canvas");
    set_usable(true);
    EXPECT_TRUE(Client().IsUsable("OK"));
  }
}

TEST_F(ButtonTest, GivesWayUnderTheFingerAndIsNotClickedWhenThatSlidesOff) {
  // Takes a member function of Input, so that one helper can press, move and release; the step
  // lets the face follow before its scale is read.
  const auto scale_after = [&](void (Input::*action)(Vec2), Vec2 place) {
    (Get<Input>().*action)(place);
    Client().Step();
    return Object("ok/face").GetPlacement().scale.x;
  };
  const Vec2 on = Client().PlaceOf("ok"), off = {5, 5};
  EXPECT_LT(scale_after(&Input::PressPointer, on), 1);
  EXPECT_EQ(scale_after(&Input::MovePointer, off), 1);
  EXPECT_LT(scale_after(&Input::MovePointer, on), 1);
  // The release happens over back, yet back is not clicked either, since the press did not begin
  // there.
  EXPECT_EQ(scale_after(&Input::ReleasePointer, off), 1);
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(ButtonTest, IsSelectedByAPressOrByCode) {
  Client().Click("ok");
  EXPECT_TRUE(Ok().IsSelected());
  The<Button>("back").Select();
  // By now back is selected, so this must leave the selection alone: a button can give up just its
  // own.
  Ok().Deselect();
  EXPECT_TRUE(The<Button>("back").IsSelected());
  The<Button>("back").Deselect();
  EXPECT_FALSE(Get<Input>().Selected());
}

TEST_F(ButtonTest, AClickMayDestroyItsButton) {
  // The first listener destroys the button while its click is still being passed on; the second
  // must be called all the same, and back must work afterwards.
  const Subscription first = Ok().Clicked().Subscribe([&] { Object("group").Destroy(); });
  const Subscription second = Ok().Clicked().Subscribe([&] { diary_.Note("still heard"); });
  Client().Click("ok");
  Client().Click("back");
  EXPECT_EQ(diary_.Take(), "wired canvas, still heard, back canvas");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
