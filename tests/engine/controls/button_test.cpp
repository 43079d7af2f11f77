#include "engine/controls/button.h"

#include <cmath>

#include "engine/ui/canvas.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// As the guidelines for accessible web pages define it: from 1, for the same brightness, to 21.
double ContrastOf(Pixel a, Pixel b) {
  const auto linear = [](std::uint8_t value) { return std::pow(value / 255.0, 2.2); };
  const auto light = [&](Pixel p) {
    return 0.05 + 0.2126 * linear(p.red) + 0.7152 * linear(p.green) + 0.0722 * linear(p.blue);
  };
  return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

class ButtonTest : public StageTest {
 protected:
  ButtonTest() {
    Show(R"x(<Probe/>
             <button name="back" anchor="fill" onClick="Note(back)">
               <object name="group"><CanvasGroup/><button name="ok" text="OK" onClick="Note(wired)"/></object>
             </button>)x");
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
  const std::function<void(bool)> switches[] = {[&](bool on) { Ok().SetInteractable(on); },
                                                [&](bool on) { The<CanvasGroup>("group").SetInteractable(on); }};
  for (const auto& set_usable : switches) {
    set_usable(false);
    Client().Click("ok");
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
  const auto scale_after = [&](void (Input::*action)(Vec2), Vec2 place) {
    (Get<Input>().*action)(place);
    Client().Step();
    return Object("ok/face").GetPlacement().scale.x;
  };
  const Vec2 on = Client().PlaceOf("ok"), off = {5, 5};
  EXPECT_LT(scale_after(&Input::PressPointer, on), 1);
  EXPECT_EQ(scale_after(&Input::MovePointer, off), 1);
  EXPECT_LT(scale_after(&Input::MovePointer, on), 1);
  EXPECT_EQ(scale_after(&Input::ReleasePointer, off), 1);
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(ButtonTest, IsSelectedByAPressOrByCode) {
  Client().Click("ok");
  EXPECT_TRUE(Ok().IsSelected());
  The<Button>("back").Select();
  Ok().Deselect();
  EXPECT_TRUE(The<Button>("back").IsSelected());
  The<Button>("back").Deselect();
  EXPECT_FALSE(Get<Input>().Selected());
}

TEST_F(ButtonTest, AClickMayDestroyItsButton) {
  const Subscription first = Ok().Clicked().Subscribe([&] { Object("group").Destroy(); });
  const Subscription second = Ok().Clicked().Subscribe([&] { diary_.Note("still heard"); });
  Client().Click("ok");
  Client().Click("back");
  EXPECT_EQ(diary_.Take(), "wired canvas, still heard, back canvas");
}

using ButtonLookTest = StageTest;

TEST_F(ButtonLookTest, ATextCanBeReadOnAnyColourWhileItsButtonCannotBeUsed) {
  const std::string colours[] = {"gold", "slate", "ember", "moss", "sky", "violet"};
  std::string buttons;
  for (int y = 750; const std::string& colour : colours) {
    buttons += Format("<button name='{0}' y='{1}' size='400 260' text='I' textSize='240' colour='${0}'>", colour, y);
    buttons += "<Button interactable='false'/></button>";
    y -= 300;
  }
  Show(buttons);
  for (const std::string& colour : colours) {
    const Vec2 middle = Client().PlaceOf(colour);
    const int x = static_cast<int>(middle.x), y = static_cast<int>(middle.y);
    EXPECT_GE(ContrastOf(Client().PixelAt(x, y), Client().PixelAt(x - 30, y)), 3) << colour;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
