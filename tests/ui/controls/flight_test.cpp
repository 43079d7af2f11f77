/*
 * Checks motion and layout by numbers: flyers made from templates are stepped along their path and
 * compared with their curves, and a safe area is measured against the canvas. The fixture writes
 * the templates and shows an empty scene, on whose canvas Spawn then places a flyer.
 */
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "support/near.h"
#include "ui/controls/ui_path_follower.h"

#include "controls_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class FlightTest : public ControlsTest {
 protected:
  FlightTest() {
    // Straight curves make the expected values easy to work out. With a duration of 2 and a ratio
    // of 0.8 the end is due after 1.6 s.
    Write("flyer.xml", R"(
        <image name="flyer">
          <UIPathFollower duration="2" destroyRatio="0.8" alphaTarget="." positionCurve="0: 0; 1: 1"
                          scaleCurve="0: 1; 1: 3" alphaTargetCurve="0: 0; 1: 1"/>
        </image>)");
    Write("stone.xml", "<image name='stone'/>");
    Show("");
  }

  // Gives null where the template has no UIPathFollower, as with the stone.
  UIPathFollower* Spawn(const char* original, bool destroy_on_complete = true) {
    return UIPathFollower::SpawnTemplate(*Get<Assets>().Get<Template>(original), Object("canvas"), {10, 0, 0},
                                         {110, 200, 0}, destroy_on_complete);
  }

  static float AlphaOf(const UIPathFollower& flyer) { return flyer.Object().GetComponent<Image>()->GetColour().alpha; }
};

TEST_F(FlightTest, ItFollowsItsCurvesUntilItIsDestroyed) {
  // The flyer destroys itself, so it is held by a Ref, which then turns false.
  const Ref<UIPathFollower> flyer = Spawn("flyer");
  int landings = 0;
  flyer->on_pre_destroy = [&] { ++landings; };
  EXPECT_EQ(flyer->Object().WorldPosition(), Vec3(10, 0, 0));
  EXPECT_EQ(AlphaOf(*flyer), 0);
  // Half the duration, half the way: x is 10 + 100 / 2, y is 200 / 2, and the scale lies midway
  // between 1 and 3.
  Client().StepFor(1s);
  EXPECT_THAT(flyer->Object().WorldPosition(), IsNear(Vec3(60, 100, 0)));
  EXPECT_THAT(flyer->Object().GetPlacement().scale, IsNear(Vec3(2, 2, 2)));
  EXPECT_NEAR(AlphaOf(*flyer), 0.5f, 0.001f);
  // Without curves it falls back to the start of the path at once, while the alpha keeps its last
  // value.
  flyer->SetCurves({}, {}, {});
  EXPECT_EQ(flyer->Object().WorldPosition(), Vec3(10, 0, 0));
  EXPECT_NEAR(AlphaOf(*flyer), 0.5f, 0.001f);
  Client().StepFor(1s);
  EXPECT_FALSE(flyer);
  EXPECT_EQ(landings, 1);
  EXPECT_FALSE(Spawn("stone"));
}

TEST_F(FlightTest, OneThatStaysTellsOfItsArrivalUntilItIsStoppedAndCanFlyAgain) {
  UIPathFollower& flyer = *Spawn("flyer", /*destroy_on_complete=*/false);
  int calls = 0;
  flyer.on_pre_destroy = [&] { ++calls; };
  Client().StepFor(2s);
  // As nothing destroys the flyer, the callback comes again and again, not just once.
  EXPECT_GT(calls, 5);
  EXPECT_GE(flyer.Ratio(), 0.99f);
  flyer.Stop();
  calls = 0;
  const Vec3 place = flyer.Object().WorldPosition();
  Client().StepFor(1s);
  EXPECT_EQ(calls, 0);
  EXPECT_EQ(flyer.Object().WorldPosition(), place);
  flyer.StartFollow({}, {40, 0, 0}, true);
  // One second of two, so half of 40.
  Client().StepFor(1s);
  EXPECT_THAT(flyer.Object().WorldPosition(), IsNear(Vec3(20, 0, 0)));
}

TEST_F(FlightTest, ASafeAreaLeavesOutWhatTheDeviceCovers) {
  Show(R"(<object name="area" anchor="fill"><SafeArea/></object>)");
  EXPECT_EQ(Object("area").GetRect().size, Object("canvas").GetRect().size);
  // The borders take 5 + 15 pixels off the width and 30 + 10 off the height. The centre moves by
  // half their difference: (5 - 15) / 2 * 4 = -20 across and (10 - 30) / 2 * 4 = -40 up.
  Client().SetUnsafeBorders({.left = 5, .top = 30, .right = 15, .bottom = 10});
  // A pixel is four units.
  EXPECT_EQ(Object("area").GetRect().size, Object("canvas").GetRect().size - Vec2(80, 160));
  EXPECT_EQ(Object("area").LocalPosition(), Vec3(-20, -40, 0));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
