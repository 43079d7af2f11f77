/*
 * Clicks, presses and hides buttons through a simulated client, then checks what they tell, show
 * and keep selected. Each scene comes from markup given to Show, and listeners write into one
 * diary, whose Take returns the notes as a comma-separated string and empties it. An expected
 * string therefore checks the order of the notes as well as their number, and an empty one proves
 * that nothing was heard. Later tests put a button that reports its states into the scene, or read
 * pixels back to judge its look.
 */
#include "engine/controls/button.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// As the guidelines for accessible web pages define it: from 1, for the same brightness, to 21.
double ContrastOf(Pixel a, Pixel b) {
  // Brings a channel from 0 to 255 into the range 0 to 1 and undoes the screen's gamma,
  // approximated by a power of 2.2.
  const auto linear = [](std::uint8_t value) { return std::pow(value / 255.0, 2.2); };
  const auto light = [&](Pixel p) {
    // The weights add up to 1, so white gives 1.05 and black 0.05, a ratio of 21. The 0.05 also
    // keeps the division from meeting a zero.
    return 0.05 + 0.2126 * linear(p.red) + 0.7152 * linear(p.green) + 0.0722 * linear(p.blue);
  };
  // The lighter one is divided by the darker, so the order of the arguments does not matter and
  // the result is at least 1.
  return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

// Puts "ok" inside "back", which fills the canvas. A press that "ok" wrongly let through would
// thus be noted as "back canvas" rather than go unseen.
class ButtonTest : public StageTest {
 protected:
  ButtonTest() {
    Show(R"x(<Probe/>
             <button name="back" anchor="fill" onClick="Note(back)">
               <object name="group"><CanvasGroup/><button name="ok" text="OK" onClick="Note(wired)"/></object>
             </button>)x");
    // Drops what was noted while the scene was built, so that each test begins with an empty
    // diary.
    diary_.Take();
  }

  Button& Ok() { return The<Button>("ok"); }
};

TEST_F(ButtonTest, ListenersComeAndGoAndHearOfAClickAfterWhatIsWired) {
  Subscription first = Ok().Clicked().Subscribe([&] { diary_.Note("first"); });
  const Subscription second = Ok().Clicked().Subscribe([&] { diary_.Note("second"); });
  Client().Click("OK");
  EXPECT_EQ(diary_.Take(), "wired canvas, first, second");
  // Ends one subscription between two clicks; the other listener and the wired action must keep
  // their order.
  first.Dispose();
  Client().Click("ok");
  EXPECT_EQ(diary_.Take(), "wired canvas, second");
}

TEST_F(ButtonTest, ASeriousOneIsReadBeforeItIsPressed) {
  Show(R"x(<Probe/><button name="pay" serious="true" onClick="Note(paid)"/>)x");
  const Vec2 place = Client().PlaceOf("pay");
  // Hides the button for a second, taps while it is gone and shows it again, so that the next
  // pause is measured from a fresh appearance.
  const auto appear_after_tap_at = [&](Vec2 tap) {
    Object("pay").SetActive(false);
    Client().StepFor(1s);
    Client().ClickAt(tap);
    Object("pay").SetActive(true);
    diary_.Take();
  };
  const auto tap_after = [&](Duration pause) {
    Client().StepFor(pause);
    Client().ClickAt(place);
    return diary_.Take();
  };
  appear_after_tap_at(place);
  // The sixth tap comes three seconds after the button appeared and is still refused, while a
  // pause of 700 ms is enough. So each early tap at the same place starts the wait again.
  for (int tap = 0; tap < 6; ++tap) EXPECT_EQ(tap_after(500ms), "") << "The finger still means what was there.";
  EXPECT_EQ(tap_after(700ms), "paid canvas");

  // This tap lies away from the button. The one at 300 ms is too early, but the one at 700 ms
  // counts although only 400 ms have passed since the last, so here the time runs from the
  // appearance.
  appear_after_tap_at({1, 1});
  EXPECT_EQ(tap_after(300ms), "");
  EXPECT_EQ(tap_after(400ms), "paid canvas") << "The finger has come for this.";
}

TEST_F(ButtonTest, AnUnusableOneStopsThePressButCodeCanClickIt) {
  // The button's own switch and that of the group above it must have the same effect.
  const std::function<void(bool)> switches[] = {[&](bool on) { Ok().SetInteractable(on); },
                                                [&](bool on) { The<CanvasGroup>("group").SetInteractable(on); }};
  for (const auto& set_usable : switches) {
    set_usable(false);
    Client().Click("ok");
    // Empty means two things: "ok" was not clicked, and "back" behind it did not receive the press
    // either.
    EXPECT_EQ(diary_.Take(), "");
    EXPECT_FALSE(Client().IsUsable("OK"));
    EXPECT_TRUE(Object("ok/veil").IsActive());
    // A click made by code does not ask whether the button is usable.
    Ok().Click();
    EXPECT_EQ(diary_.Take(), "wired canvas");
    set_usable(true);
    EXPECT_TRUE(Client().IsUsable("OK"));
  }
}

TEST_F(ButtonTest, GivesWayUnderTheFingerAndIsNotClickedWhenThatSlidesOff) {
  // Press, move and release share one signature, so a member pointer can name the action. The step
  // lets the button react before its scale is read.
  const auto scale_after = [&](void (Input::*action)(Vec2), Vec2 place) {
    (Get<Input>().*action)(place);
    Client().Step();
    return Object("ok/face").GetPlacement().scale.x;
  };
  const Vec2 on = Client().PlaceOf("ok"), off = {5, 5};
  EXPECT_LT(scale_after(&Input::PressPointer, on), 1);
  EXPECT_EQ(scale_after(&Input::MovePointer, off), 1);
  EXPECT_LT(scale_after(&Input::MovePointer, on), 1);
  // The pointer was over the button just before, and is let go elsewhere without a move in
  // between. The place of the release decides, so there is no click.
  EXPECT_EQ(scale_after(&Input::ReleasePointer, off), 1);
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(ButtonTest, IsSelectedByAPressOrByCode) {
  Client().Click("ok");
  EXPECT_TRUE(Ok().IsSelected());
  The<Button>("back").Select();
  // "ok" has already lost the selection to "back", so deselecting it must not clear the selection
  // of another.
  Ok().Deselect();
  EXPECT_TRUE(The<Button>("back").IsSelected());
  The<Button>("back").Deselect();
  EXPECT_FALSE(Get<Input>().Selected());
}

TEST_F(ButtonTest, AClickMayDestroyItsButton) {
  // Destroys the group that holds the button while its click is still being told. The second
  // listener must be reached all the same, and "back" must work afterwards.
  const Subscription first = Ok().Clicked().Subscribe([&] { Object("group").Destroy(); });
  const Subscription second = Ok().Clicked().Subscribe([&] { diary_.Note("still heard"); });
  Client().Click("ok");
  Client().Click("back");
  EXPECT_EQ(diary_.Take(), "wired canvas, still heard, back canvas");
}

// Notes each state that it is told.
class StatefulButton final : public Button {
 private:
  void OnStateChanged(ControlState state, bool is_instant) override {
    // The base class still has to change the look; without this call the tests of tints, sprites
    // and triggers would see nothing.
    Button::OnStateChanged(state, is_instant);
    // Writes the number of the state, with an exclamation mark for a change without a transition,
    // such as "0!" when the button first appears.
    diary_->Note(Format("{0}{1}", static_cast<int>(state), is_instant ? "!" : ""));
  }

  Need<Diary> diary_{this};
};

class ButtonStateTest : public StageTest {
 protected:
  void ShowButton(std::string_view settings, std::string_view transition = "") {
    // The markup below names StatefulButton, so its registration must be in place before Show
    // reads that.
    install_ = [](Installation& game) { game.Components<StatefulButton>(); };
    // The second argument lands between the opening and the closing tag, which lets a caller add
    // settings as child elements, or close the element and put another component beside it.
    Show(Format(R"(<object name="group"><CanvasGroup/><image name="it" kind="Solid" size="200 200" colour="#FF0000">
                     <StatefulButton {0}>{1}</StatefulButton></image></object>
                   <image name="other" kind="Solid" size="200 200" y="-400"/>)",
                settings, transition));
  }
  Pixel Look() {
    const Vec2 place = Client().PlaceOf("it");
    // The image is 200 units or 50 pixels wide, so 15 pixels from its middle is still inside.
    return Client().PixelAt(static_cast<int>(place.x) + 15, static_cast<int>(place.y));
  }
};

TEST_F(ButtonStateTest, EachStateIsToldOnceAndNoneWhileItIsHidden) {
  ShowButton("");
  const auto after = [&](const std::function<void()>& change) {
    change();
    Client().Step(2);
    return diary_.Take();
  };
  const Vec2 it = Client().PlaceOf("it");
  // The numbers stand for 0 at rest, 1 under the pointer, 2 pressed, 3 selected and 4 disabled.
  // After the release the pointer still lies over the button, yet 3 wins over 1.
  EXPECT_EQ(diary_.Take(), "0!");
  EXPECT_EQ(after([&] { Get<Input>().MovePointer(it); }), "1");
  EXPECT_EQ(after([&] { Get<Input>().PressPointer(it); }), "2");
  EXPECT_EQ(after([&] { Get<Input>().ReleasePointer(it); }), "3");
  EXPECT_EQ(after([&] { The<CanvasGroup>("group").SetInteractable(false); }), "4");
  EXPECT_EQ(after([&] { Object("it").SetActive(false); }), "");
  EXPECT_EQ(after([&] { The<CanvasGroup>("group").SetInteractable(true); }), "");
  // What changed while it was hidden is told once, as the state that now holds, and without a
  // transition. The selection has outlasted both the hiding and the disabling.
  EXPECT_EQ(after([&] { Object("it").SetActive(true); }), "3!");
  EXPECT_EQ(after([&] { Client().Click("other"); }), "0");
}

// The object has no image to colour, and the change of state must go through regardless.
TEST_F(ButtonStateTest, ATintNeedsNoGraphic) {
  Show("<object name='bare'><Button transition='Tint'/></object>");
  The<Button>("bare").SetInteractable(false);
  Client().Step();
  EXPECT_EQ(The<Button>("bare").State(), ControlState::Disabled);
}

TEST_F(ButtonStateTest, AStateIsATintOrASpriteOfItsOwn) {
  ShowButton("transition='Tint'", "<colours disabled='#808080' fadeTime='0.2'/>");
  EXPECT_EQ(Look(), Pixel::Of(255, 0, 0));
  The<Button>("it").SetInteractable(false);
  // Half of the 0.2 seconds has passed, so red is on its way from 255 to 128 and still above 150.
  // After 300 ms the fade is over.
  Client().StepFor(100ms);
  EXPECT_GT(Look().red, 150);
  Client().StepFor(200ms);
  // The tint multiplies the image's own colour: 255 times 128/255 gives 128, and the zeros stay
  // zero.
  EXPECT_EQ(Look(), Pixel::Of(128, 0, 0));
  The<Button>("it").SetTargetGraphic(The<Image>("other"));
  Client().Step();
  // Clears the first scene, so that the names in the next one are found once.
  Object("canvas").Destroy();

  ShowButton("transition='SpriteSwap' interactable='false'", "<sprites disabled='art/shapes/gem'/>");
  EXPECT_EQ(The<Image>("it").ShownSprite(), Get<Assets>().Get<Sprite>("art/shapes/gem").get());
  The<Button>("it").SetInteractable(true);
  Client().Step();
  // The image has no sprite of its own, so leaving the disabled state must bring back null rather
  // than keep the gem.
  EXPECT_EQ(The<Image>("it").ShownSprite(), nullptr);
}

TEST_F(ButtonStateTest, AStateCanTriggerAnAnimator) {
  Write("animators/button.xml", R"(<AnimatorStates><state name="Rest"/><state name="Squeezed"/>
    <transition on="Squeeze" to="Squeezed"/><transition on="Selected" to="Rest"/></AnimatorStates>)");
  // Closes the template's element early to add the Animator, then opens another so that the
  // template's closing tag still has a partner.
  ShowButton("transition='Animation'",
             "<triggers pressed='Squeeze'/></StatefulButton>"
             "<Animator states='animators/button'/><StatefulButton>");
  const Animator& animator = The<Animator>("it");
  Get<Input>().PressPointer(Client().PlaceOf("it"));
  Client().Step(2);
  EXPECT_EQ(animator.StateName(), "Squeezed");
  // Only the pressed trigger was renamed; the release fires "Selected" under its default name,
  // which leads back to "Rest".
  Get<Input>().ReleasePointer(Client().PlaceOf("it"));
  Client().Step(2);
  EXPECT_EQ(animator.StateName(), "Rest");
}

using ButtonLookTest = StageTest;

TEST_F(ButtonLookTest, ATextCanBeReadOnAnyColourWhileItsButtonCannotBeUsed) {
  const std::string colours[] = {"gold", "slate", "ember", "moss", "sky", "violet"};
  std::string buttons;
  // Six buttons go down from 750 to -750 in steps of 300. Each is 260 high, so they do not
  // overlap.
  for (int y = 750; const std::string& colour : colours) {
    buttons += Format("<button name='{0}' y='{1}' size='400 260' text='I' textSize='240' colour='${0}'>", colour, y);
    buttons += "<Button interactable='false'/></button>";
    y -= 300;
  }
  Show(buttons);
  for (const std::string& colour : colours) {
    const Vec2 middle = Client().PlaceOf(colour);
    const int x = static_cast<int>(middle.x), y = static_cast<int>(middle.y);
    // The letter "I" has its stroke in the middle, and 30 pixels or 120 units to the left lies the
    // bare face, whose half width is 200 units. A ratio of 3 is the usual minimum for large text.
    EXPECT_GE(ContrastOf(Client().PixelAt(x, y), Client().PixelAt(x - 30, y)), 3) << colour;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
