/*
 * Drives sliders with one handle and with two, by their setters and by a simulated finger. A test
 * lays out the track with ShowSlider, then either compares the list of changes heard or calls Drag
 * and reads the values it leads to. The track is 200 pixels wide, so a pixel of travel is worth
 * half a unit of value in a range of 100.
 */
#include "engine/controls/slider.h"

#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// A pixel of the screen is four units.
class SliderTest : public StageTest {
 protected:
  void ShowSlider(std::string_view component) {
    Show(Format(R"(<object name="track" size="800 80">{0}
                     <image name="fill" anchor="fill" takesPointer="false"/>
                     <image name="a" kind="Solid" size="80 80"/><image name="b" kind="Solid" size="80 80"/></object>)",
                component));
  }
  // From the middle of the track.
  void Drag(float from, float to) {
    const Vec2 middle = Client().PlaceOf("track");
    // Press, move and release get a frame each, so the slider meets them one after the other.
    Get<Input>().PressPointer(middle + Vec2{from, 0});
    Client().Step();
    Get<Input>().MovePointer(middle + Vec2{to, 0});
    Client().Step();
    Get<Input>().ReleasePointer(middle + Vec2{to, 0});
    Client().Step();
  }
  float PlaceOf(std::string_view part) { return Object(part).GetPlacement().anchor_max.x; }
};

TEST_F(SliderTest, TakesTheNearestValueThatIsAllowedAndTellsOfNewOnes) {
  ShowSlider("<Slider minimum='2' maximum='10' value='4' wholeNumbers='true' handle='a'/>");
  Slider& slider = The<Slider>("track");
  std::vector<float> heard;
  const Subscription changes = slider.Changed().Subscribe([&](float value) { heard.push_back(value); });
  // Starting from 4, 4.2 rounds to 4 and is no news, 5.7 gives 6, 6.1 stays 6, 50 is cut to 10, 11
  // stays there and -3 gives 2.
  for (const float value : {4.2f, 5.7f, 6.1f, 50.f, 11.f, -3.f}) slider.SetValue(value);
  slider.SetMinimum(5);
  // A maximum below the minimum brings no further change: the last value heard is the 5 from the
  // raised minimum.
  slider.SetMaximum(3);
  EXPECT_EQ(heard, (std::vector<float>{6, 10, 2, 5}));
}

TEST_F(SliderTest, FollowsTheFingerFromWhereItHasTakenHold) {
  ShowSlider("<Slider maximum='100' value='50' handle='b' fill='fill'/>");
  const Slider& slider = The<Slider>("track");
  EXPECT_FLOAT_EQ(PlaceOf("b"), 0.5f);
  // The handle keeps its distance to the finger: 50 pixels of travel add 25 to the 50, though the
  // finger ends at 55.
  Drag(5, 55);  // on the handle, but not in its middle
  EXPECT_NEAR(slider.Value(), 75, 0.1);
  EXPECT_NEAR(PlaceOf("fill"), 0.75f, 0.01f);
  // A press beside the handle brings it to the finger: -50 pixels is 25, and 20 more to the left
  // make 15.
  Drag(-50, -70);  // beside it
  EXPECT_NEAR(slider.Value(), 15, 0.1);
  Drag(0, 300);
  EXPECT_EQ(slider.Value(), 100);
  Drag(-60, -60);  // just pressed
  EXPECT_NEAR(slider.Value(), 20, 0.1);
  The<Slider>("track").SetInteractable(false);
  Drag(0, 50);
  EXPECT_NEAR(slider.Value(), 20, 0.1);
}

TEST_F(SliderTest, ARangeKeepsItsOrderAndItsSteps) {
  ShowSlider(R"(<RangeSlider minimum='0' maximum='1000' high='1000' wholeNumbers='true' increment='10'
                             lowHandle='a' highHandle='b'/>)");
  RangeSlider& range = The<RangeSlider>("track");
  std::vector<std::tuple<float, float>> heard;
  const Subscription changes = range.Changed().Subscribe([&](auto values) { heard.push_back(values); });
  // The low end goes down to a whole step, 129 to 120, and the high end up, 501 to 510. Neither
  // passes the other, so 800 stops at 510 and 300 changes nothing.
  range.SetLow(129);
  range.SetHigh(2147483647);
  range.SetHigh(501);
  range.SetLow(800);
  range.SetHigh(300);
  range.SetLow(-5);
  // Rounding up applies here too, so the high end comes to rest at 340, the step above 335.
  range.SetMaximum(335);
  EXPECT_EQ(heard, (std::vector<std::tuple<float, float>>{{120, 1000}, {120, 510}, {510, 510}, {0, 510}, {0, 340}}));
}

TEST_F(SliderTest, TheFingerMovesTheNearerEndOfARange) {
  ShowSlider("<RangeSlider maximum='100' low='50' high='50' lowHandle='a' highHandle='b'/>");
  const RangeSlider& range = The<RangeSlider>("track");
  Drag(0, 60);  // both lie there: the way decides
  EXPECT_THAT(Vec2(range.Low(), range.High()), IsNear(Vec2(50, 80)));
  Drag(0, -60);
  EXPECT_THAT(Vec2(range.Low(), range.High()), IsNear(Vec2(20, 80)));
  // 40 pixels right of the middle is 70, which is 10 from the high end and 50 from the low one, so
  // the high end comes.
  Drag(40, 40);
  EXPECT_THAT(Vec2(range.Low(), range.High()), IsNear(Vec2(20, 70)));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
