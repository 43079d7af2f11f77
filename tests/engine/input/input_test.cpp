/*
 * Checks who hears about presses, drags, the wheel, typing and keys, and in which order.
 * Components on a small stage write what they hear into a diary, and the tests compare it as one
 * string. Input comes either through the simulated client or straight into the input object; in
 * the second case it is handled at the next step. Taking the diary also empties it, so each
 * comparison covers just what happened since the last one.
 */
#include "engine/input/input.h"

#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

// Indexed by the value of the kind, so the order here must follow the enumeration.
constexpr std::string_view kind_names[] = {"down", "up",  "click", "enter", "exit",   "potential", "begin",
                                           "drag", "end", "drop",  "wheel", "select", "deselect"};

// Notes what reaches it. The kinds it answers to come from the markup, which lets one component
// play a row, a list or a drop target, and lets unlisted kinds go on to a handler above.
struct Hand final : Component, IPointerHandler, ITextReceiver {
  static void Describe(Fields<Hand>& fields) { fields("kinds", &Hand::kinds)("passesOn", &Hand::passes_on); }

  bool Handles(Kind kind) const override { return std::ranges::count(kinds, kind_names[static_cast<int>(kind)]); }
  void OnPointer(const PointerEvent& event) override {
    // One note for each drag, however many steps it takes.
    if (event.kind != Kind::Drag || last.kind != Kind::Drag) {
      diary->Note(Format("{0} {1}", kind_names[static_cast<int>(event.kind)], Object().Name()));
    }
    last = event;
    // Starts at the parent, because starting here would bring the event back to this same object.
    if (passes_on) SendUpwards(Object().Parent(), event);
  }
  void OnTyped(std::string_view text) override { diary->Note(std::string(text)); }
  void OnComposed(std::string_view text) override { diary->Note(Format("{0}...", text)); }
  bool OnKey(const KeyPress& press) override {
    // Whatever is refused here stays available to the rest of the game; the test on writing keys
    // relies on that for Back.
    if (press.key != Key::Left) return false;
    diary->Note(Format("left{0}{1}", press.with_shift ? " with shift" : "", press.is_repeated ? " again" : ""));
    return true;
  }

  Need<Diary> diary{this};
  std::vector<std::string> kinds;
  bool passes_on = false;
  PointerEvent last;
};

// A list with a row in it, and a slot beside it.
class InputTest : public StageTest {
 protected:
  // The component has to be installed before the markup that names it is shown. The icon has no
  // handler of its own, so hits on it have to rise to the row or the list.
  InputTest() {
    install_ = [](Installation& game) { game.Components<Hand>(); };
    Show(R"(<image name="list" x="-270" size="540 1920"><Hand kinds="click, potential, begin, drag, end, wheel"/>
              <image name="row" size="400 200"><Hand kinds="down, up, click"/><image name="icon"/></image></image>
            <image name="slot" x="270" size="400 400"><Hand kinds="drop, enter, exit, select, deselect"/></image>)");
  }
};

TEST_F(InputTest, EachKindGoesToTheNearestHandlerAboveTheHit) {
  Client().Click("icon");
  EXPECT_EQ(diary_.Take(), "down row, potential list, up row, click row");
  // The row handled the press, yet the event still names the icon that was really hit.
  EXPECT_EQ(The<Hand>("row").last.pressed.Get(), &Object("icon"));
  Client().TurnWheel("icon", 2);
  EXPECT_EQ(diary_.Take(), "wheel list");
  EXPECT_EQ(The<Hand>("list").last.wheel.y, 2);

  // Down and up are passed on as well, but the list does not take them, so only the click appears
  // twice.
  The<Hand>("row").passes_on = true;
  Client().Click("icon");
  EXPECT_EQ(diary_.Take(), "down row, potential list, up row, click row, click list");
  The<Hand>("row").SetEnabled(false);
  Client().Click("icon");
  EXPECT_EQ(diary_.Take(), "potential list, click list");
}

TEST_F(InputTest, AListTakesTheDragFromItsRowAfterASmallMovement) {
  // Six pixels are still a click, sixteen are a drag. Once the drag begins the row gets its up
  // early and no click follows.
  Client().Drag("icon", {0, 6});
  EXPECT_EQ(diary_.Take(), "down row, potential list, up row, click row");
  Client().Drag("icon", {-16, 0});
  EXPECT_EQ(diary_.Take(), "down row, potential list, begin list, up row, drag list, end list");
  const PointerEvent& last = The<Hand>("list").last;
  EXPECT_EQ(last.position - last.press_position, (Vec2{-16, 0}));
  EXPECT_TRUE(last.is_dragging);
}

TEST_F(InputTest, APressThatIsEndedIsOverForEverybodyWhileTheFingerGoesOn) {
  const Vec2 start = Client().PlaceOf("icon");
  // Once without movement and once in the middle of a drag. Ending the press gives the row its up
  // and the drag its end, but no click; the later move and release must then stay silent.
  for (const Vec2 travel : {Vec2{0, 0}, Vec2{-20, 0}}) {
    diary_.Take();
    Get<Input>().PressPointer(start);
    Get<Input>().MovePointer(start + travel);
    Client().Step();
    Get<Input>().EndPress();
    EXPECT_EQ(diary_.Take(), travel == Vec2() ? "down row, potential list, up row"
                                              : "down row, potential list, begin list, up row, drag list, end list");
    Get<Input>().MovePointer(start - travel);
    Get<Input>().ReleasePointer(start);
    Client().Step();
    EXPECT_EQ(diary_.Take(), "");
  }
}

TEST_F(InputTest, ADragIsAlsoToldInTheSpaceOfWhoeverAsks) {
  // The movement of the last step is (-16, 8) - (-12, 0) = (-4, 8) pixels, or (-16, 32) in the
  // design. Under a scale of 2 by 4 this shrinks to (-8, 8).
  constexpr float unit = 4;  // of the design, in a pixel
  const PointerEvent& last = The<Hand>("list").last;
  SceneObject& list = Object("list");
  const Vec2 start = Client().PlaceOf("icon");
  Get<Input>().PressPointer(start);
  for (const Vec2 way : {Vec2{-12, 0}, Vec2{-16, 8}}) {
    Get<Input>().MovePointer(start + way);
    Client().Step();
  }
  // The icon sits at the middle of the list, where the drag started, so position and travel come
  // out equal.
  EXPECT_EQ(last.PositionIn(list), (Vec2{-16, 8} * unit));
  EXPECT_EQ(last.TravelIn(list), (Vec2{-16, 8} * unit));
  EXPECT_EQ(last.MovementIn(list), (Vec2{-4, 8} * unit));
  list.Set(&Placement::scale, {2, 4, 1});
  EXPECT_EQ(last.MovementIn(list), (Vec2{-2, 2} * unit));
  EXPECT_EQ(last.MovementIn(Get<Scenes>().Lasting().Top()), Vec2()) << "no canvas shows that";
}

TEST_F(InputTest, ADraggedCardIsLetGoBeforeItIsDropped) {
  // Now the row itself takes the drag. The list hears neither potential nor begin, although it
  // lists both, since these go with whoever takes the drag.
  The<Hand>("row").kinds = {"down", "up", "click", "drag", "end"};
  Client().Drag("row", Client().PlaceOf("slot") - Client().PlaceOf("row"));
  EXPECT_EQ(diary_.Take(), "down row, drag row, enter slot, up row, drop slot, end row");
}

TEST_F(InputTest, TheMovesOfOneFrameAreHitTestedOnceAndKeepTheirPlaceAmongOtherEvents) {
  Input& input = Get<Input>();
  const Vec2 row = Client().PlaceOf("row");
  // All three calls fall into one frame. The way from the corner to the row was made before the
  // press, so it must not count as a drag.
  input.MovePointer({1, 1});
  input.PressPointer(row);
  input.MovePointer(row);
  Client().Step();
  EXPECT_EQ(diary_.Take(), "down row, potential list");

  int hit_tests = 0;
  // Counts how often it is asked. Twenty moves of one pixel make one test and one movement of 20,
  // which the list hears because the press is still held.
  const Subscription counting = input.AddHitTester(1, [&](Vec2) -> SceneObject* { return ++hit_tests, nullptr; });
  for (int i = 1; i <= 20; ++i) input.MovePointer(row + Vec2::Of(0, i));
  Client().Step();
  EXPECT_EQ(hit_tests, 1);
  EXPECT_EQ(The<Hand>("list").last.movement, (Vec2{0, 20}));
}

TEST_F(InputTest, AHitTesterThatWasReplacedEndsAlone) {
  SceneObject &row = Object("row"), &slot = Object("slot");
  // Both have the same rank, so the later one wins. Disposing of the replaced one must not take
  // its successor along.
  Subscription first = Get<Input>().AddHitTester(1, [&](Vec2) { return &row; });
  Subscription second = Get<Input>().AddHitTester(1, [&](Vec2) { return &slot; });
  EXPECT_EQ(Get<Input>().HitAt({}), &slot);
  first.Dispose();
  EXPECT_EQ(Get<Input>().HitAt({}), &slot);
  second.Dispose();
  EXPECT_NE(Get<Input>().HitAt({}), &slot);
}

TEST_F(InputTest, EachDownHasExactlyOneUp) {
  The<Hand>("list").SetEnabled(false);
  const Vec2 row = Client().PlaceOf("row");
  // Released elsewhere, focus lost, row switched off. The last one leaves the row inactive, so it
  // has to stay at the end. The release that follows each must not bring a second up.
  const std::function<void()> interruptions[] = {
      [&] {
        Get<Input>().ReleasePointer({1, 1});
      },
      [&] { Client().SetFocused(false); },
      [&] { Object("row").SetActive(false); },
  };
  for (const auto& interrupt : interruptions) {
    Get<Input>().PressPointer(row);
    Client().Step();
    interrupt();
    Get<Input>().ReleasePointer(row);
    Client().Step();
    EXPECT_EQ(diary_.Take(), "down row, up row");
  }
}

TEST_F(InputTest, WhatIsDestroyedUnderTheFingerHearsNoMore) {
  Get<Input>().PressPointer(Client().PlaceOf("row"));
  Client().Step();
  // The row goes with its list, so the down it heard gets no up.
  Object("list").Destroy();
  Client().Step();
  Get<Input>().ReleasePointer({1, 1});
  Client().Step();
  EXPECT_EQ(diary_.Take(), "down row, potential list");
}

TEST_F(InputTest, TypingGoesToWhatIsSelectedUntilAPressElsewhere) {
  Client().Click("slot");
  // Composed text is noted with dots, typed text without. The click elsewhere deselects the slot,
  // and what is typed then reaches nobody.
  Get<Input>().Compose("hé");
  Client().Type("héllo");
  Client().ClickAt({269, 1});
  Client().Type("unheard");
  EXPECT_EQ(diary_.Take(), "enter slot, select slot, hé..., héllo, exit slot, deselect slot");
}

TEST_F(InputTest, AKeyHasGoneDownForOneFrame) {
  Client().Back();
  EXPECT_TRUE(Get<Input>().WentDown(Key::Back));
  EXPECT_FALSE(Get<Input>().WentDown(Key::Enter));
  Client().Step();
  EXPECT_FALSE(Get<Input>().WentDown(Key::Back));
  // A repeat means that the key was already held, so it does not count as going down.
  Client().PressKey({.key = Key::Back, .is_repeated = true});
  EXPECT_FALSE(Get<Input>().WentDown(Key::Back));
}

TEST_F(InputTest, AKeyThatServesForWritingIsNotHeardElsewhere) {
  EXPECT_FALSE(Get<Input>().WritingArea());
  Client().Click("slot");
  EXPECT_TRUE(Get<Input>().WritingArea());
  diary_.Take();
  Client().PressKey({.key = Key::Left, .with_shift = true});
  Client().PressKey({.key = Key::Left, .is_repeated = true});
  // The selected slot consumed both presses of Left, so the rest of the game does not see the key.
  // Back was refused and is seen.
  EXPECT_FALSE(Get<Input>().WentDown(Key::Left));
  Client().Back();
  EXPECT_TRUE(Get<Input>().WentDown(Key::Back));
  EXPECT_EQ(diary_.Take(), "left with shift, left again");
}

TEST_F(InputTest, CountsTheFingersOnTheScreen) {
  const auto count_after = [&](int added) {
    Client().AddTouches(added);
    return Get<Input>().TouchCount();
  };
  EXPECT_EQ(count_after(2), 2);
  Get<Input>().SetMultiTouch(false);
  // Two fingers still touch, but without multi-touch they count as one. Lifting both brings the
  // count to 0, not below.
  EXPECT_EQ(count_after(0), 1);
  EXPECT_EQ(count_after(-2), 0);
  Get<Input>().SetMultiTouch(true);
  EXPECT_EQ(count_after(3), 3);
  // Losing the focus forgets the three fingers. Lifting one of them later must not make the count
  // negative, or the next touch would not count as 1.
  Client().SetFocused(false);
  EXPECT_EQ(count_after(-1), 0) << "one that was lifted unseen";
  EXPECT_EQ(count_after(1), 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
