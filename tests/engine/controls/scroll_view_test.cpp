/*
 * Checks the arithmetic of scrolling by itself, then a whole scroll view under finger, wheel,
 * scrollbar and code. ShowList builds a column of rows, and Press, Move and Release play a finger
 * whose places are given from the middle of the view. Position reads the content's offset, 0 at
 * the top and 1200 at the end, while listeners hear a share that runs the other way, from 1 at the
 * top to 0. Tests that build several scenes destroy the canvas in between, so that names stay
 * unique.
 */
#include "engine/controls/scroll_view.h"

#include "engine/controls/button.h"
#include "engine/controls/scrollbar.h"
#include "engine/loop/main_loop.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Axis across = Axis::Horizontal, upright = Axis::Vertical;

// --- What all views move by

ScrollBounds Bounds(float content_min, float content_size) {
  // The view runs from 0 to 100 on both axes, and the content has the same place and size on both,
  // so one case can test either.
  return {{{0, 0}, {100, 100}}, {{content_min, content_min}, {content_size, content_size}}};
}

// The way back is what the content lacks after moving by delta. From -150 by -70, content of 300
// ends at 80, so 20 are missing up to 100. If it covers the view, the answer is 0.
TEST(ScrollingTest, ContentThatHasLeftAnEdgeKnowsItsWayBack) {
  const struct {
    float min, size, delta, way_back;
  } cases[] = {{-50, 300, 0, 0}, {10, 300, 0, -10}, {-50, 300, 60, -10}, {-250, 300, 0, 50}, {-150, 300, -70, 20}};
  for (const auto& [min, size, delta, way_back] : cases) {
    for (const Axis axis : {across, upright}) EXPECT_EQ(Bounds(min, size).WayBack(axis, delta), way_back) << min;
  }
}

TEST(ScrollingTest, PositionsRunFromTheLowerToTheUpperEdge) {
  EXPECT_EQ(Bounds(0, 300).NormalisedPosition(upright), 0);
  // 50 of the 200 units that do not fit lie below the edge, which gives 0.25. The way from -200 to
  // that place at -50 is 150.
  EXPECT_EQ(Bounds(-50, 300).NormalisedPosition(upright), 0.25f);
  EXPECT_EQ(Bounds(-200, 300).NormalisedPosition(upright), 1);
  EXPECT_EQ(Bounds(-200, 300).WayTo(upright, 0.25f), 150);
  // Content as large as the view leaves no range to divide by, so the position is either 0 or 1.
  EXPECT_EQ(Bounds(0, 100).NormalisedPosition(upright), 0);
  EXPECT_EQ(Bounds(-1, 100).NormalisedPosition(upright), 1);
}

TEST(ScrollingTest, SpeedsAndDistancesAreDamped) {
  EXPECT_FLOAT_EQ(RubberBand(100, 100), 100 - 100 / 1.55f);
  EXPECT_FLOAT_EQ(RubberBand(-100, 100), 100 / 1.55f - 100);
  // A quarter remains after one second, so half remains after half a second: 1000 times 0.25 to
  // the power 0.5. A speed that has become very small ends at 0.
  EXPECT_FLOAT_EQ(SlowDown(1000, 0.25f, 0.5f), 500);
  EXPECT_EQ(SlowDown(-1.5f, 0.25f, 0.5f), 0);
  // 10 units in 0.02 seconds are a speed of 500; a fifth of the way there from 100 gives 180. In a
  // long frame the new speed of 20 counts fully, and with no time passed the old one stays,
  // without a division by zero.
  EXPECT_FLOAT_EQ(FollowFinger(100, 10, 0.02f), 180);
  EXPECT_EQ(FollowFinger(100, 10, 0.5f), 20);
  EXPECT_EQ(FollowFinger(100, 10, 0), 100);
}

// --- The view

class ScrollViewTest : public StageTest {
 protected:
  // Twenty rows of 100 units in a view of 800. A pixel of the screen is four units.
  void ShowList(std::string_view settings, std::string_view bar = "") {
    // The rows make 2000 units in a view of 800, which leaves 1200 to scroll.
    std::string rows;
    for (int i = 0; i < 20; ++i) {
      rows += Format("<button name='row{0}' size='600 100' text='{0}' onClick='Note({0})'/>", i);
    }
    Show(Format(R"x(<Probe/><object name="view" size="600 800">
             <ScrollView horizontal="false" viewport="port" {0}>{2}</ScrollView>
             <object name="port" anchor="fill"><Mask/>
               <object name="content" anchors="0 1 1 1" pivot="0.5 1"><VerticalLayoutGroup/>
                 <ContentSizeFitter vertical="PreferredSize"/>{1}</object></object>{3}</object>)x",
                settings, rows,
                bar.empty() ? "" : "<verticalBar scrollbar='bar' visibility='AutoHideAndExpandViewport' spacing='10'/>",
                bar));
    // Lets the layout size the content first, and subscribes after that, so that heard_ does not
    // begin with the changes of the set-up.
    Client().Step();
    view_ = The<ScrollView>("view");
    changes_ = view_->Changed().Subscribe([this](Vec2 position) { heard_.push_back(position.y); });
    diary_.Take();
  }

  float Position() { return view_->ContentPosition().y; }
  // From the middle of the view, in pixels. The finger stays upright.
  void Press() { Get<Input>().PressPointer(start_); }
  // Offsets count from the press, not from the last move: 20 followed by 50 moves the finger 30
  // further.
  void Move(Vec2 pixels) {
    Get<Input>().MovePointer(start_ + pixels);
    Client().Step();
  }
  void Release(Vec2 pixels) {
    Get<Input>().ReleasePointer(start_ + pixels);
    Client().Step();
  }
  // So many pixels in each of five frames.
  void Flick(float pixels) {
    Press();
    for (int i = 1; i <= 5; ++i) Move({0, pixels * static_cast<float>(i)});
    Release({0, pixels * 5});
  }

  Ref<ScrollView> view_;
  std::vector<float> heard_;
  // The middle of a canvas of 1080 by 1920 units, at four units to a pixel.
  const Vec2 start_ = {135, 240};

 private:
  Subscription changes_;
};

TEST_F(ScrollViewTest, TheContentStaysUnderTheFingerAndNothingIsClicked) {
  ShowList("inertia='false'");
  Press();
  Move({0, 20});
  EXPECT_NEAR(Position(), 80, 0.01);
  Move({0, 50});
  EXPECT_NEAR(Position(), 200, 0.01);
  EXPECT_TRUE(view_->IsDragging());
  Release({0, 50});
  Client().Step(10);
  EXPECT_NEAR(Position(), 200, 0.01);
  EXPECT_EQ(diary_.Take(), "");
  // One for each move; the release did not shift the content.
  EXPECT_EQ(heard_.size(), 2u);
  EXPECT_NEAR(heard_.back(), 1 - 200 / 1200.f, 1e-4);
}

TEST_F(ScrollViewTest, GlidesOnUntilAPressStopsItWithoutAClick) {
  ShowList("");
  Flick(4);
  const float released = Position(), speed = view_->Velocity().y;
  EXPECT_GT(speed, 300);
  Client().Step(10);
  EXPECT_GT(Position(), released + 50);
  // This press only stops the glide. The same click on the resting list, further down, does reach
  // a row.
  Client().ClickAt(start_);
  const float stopped = Position();
  Client().Step(10);
  EXPECT_EQ(Position(), stopped);
  EXPECT_EQ(diary_.Take(), "");
  Client().ClickAt(start_);
  EXPECT_NE(diary_.Take(), "");
}

TEST_F(ScrollViewTest, AFlickWithinOneLongFrameStillThrows) {
  ShowList("");
  Press();
  // No step lies between press, move and release, so the speed has to come from a single frame.
  // The finger covers 120 units, and the glide must add to that.
  Get<Input>().MovePointer(start_ + Vec2{0, 30});
  Get<Input>().ReleasePointer(start_ + Vec2{0, 30});
  Client().Step(1, 200ms);
  EXPECT_GT(view_->Velocity().y, 300);
  EXPECT_GT(Position(), 120);
}

TEST_F(ScrollViewTest, EachMovementHasItsOwnEdges) {
  const struct {
    const char* movement;
    // The finger pulls 50 pixels or 200 units beyond the top. Elastic yields less than that and
    // springs back to 0 within the second.
    float pulled, left;
  } cases[] = {{"Unrestricted", -200, -200}, {"Elastic", -RubberBand(200, 800), 0}, {"Clamped", 0, 0}};
  for (const auto& [movement, pulled, left] : cases) {
    ShowList(Format("inertia='false' movement='{0}'", movement));
    Press();
    Move({0, -50});
    EXPECT_NEAR(Position(), pulled, 0.1) << movement;
    Release({0, -50});
    Client().StepFor(1s);
    EXPECT_NEAR(Position(), left, 0.02) << movement;
    Object("canvas").Destroy();
  }
}

TEST_F(ScrollViewTest, DoesNotShootFarBeyondItsEndInALongFrame) {
  ShowList("");
  // Unchecked, this speed would cover 10,000 units in the half second, far beyond the end at 1200.
  view_->SetVelocity({0, 20'000});
  Client().Step(1, 500ms);
  EXPECT_LT(Position(), 1700);
  Client().StepFor(2s);
  EXPECT_NEAR(Position(), 1200, 0.02);
}

TEST_F(ScrollViewTest, TellsOfEveryMoveOnceAFrameAndRestsAfterwards) {
  ShowList("");
  heard_.clear();
  Object("content").Set(&Placement::anchored_position, {0, 300});
  // The second move within the frame replaces the first, so one change to 0.5 is heard. The 50
  // sideways is dropped, as the view does not scroll horizontally.
  view_->SetContentPosition({50, 600});
  Client().Step(3);
  EXPECT_EQ(heard_, (std::vector{0.5f}));
  EXPECT_EQ(view_->ContentPosition(), Vec2(0, 600));
  view_->SetNormalisedPosition(upright, 0);
  Client().Step(3);
  EXPECT_EQ(heard_, (std::vector{0.5f, 0.f}));
  EXPECT_NEAR(Position(), 1200, 0.01);
  Flick(-10);
  // Long enough for glide and spring to end; after that even tiny changes may no longer be told.
  Client().StepFor(10s);
  heard_.clear();
  Client().Step(10);
  EXPECT_TRUE(heard_.empty());
}

TEST_F(ScrollViewTest, AWheelTurnsEitherAxis) {
  ShowList("movement='Clamped'");
  for (const float position : {100, 200}) {
    // One notch down moves the content by 100 units.
    Client().TurnWheel("view", -1);
    EXPECT_NEAR(Position(), position, 0.01);
  }
  Client().TurnWheel("view", 5);
  EXPECT_NEAR(Position(), 0, 0.01);
  Object("canvas").Destroy();

  // A view that scrolls only sideways takes the same wheel: two notches of 50 move it by 100 to
  // the left.
  Show(R"(<object name="view" size="600 800"><ScrollView vertical="false" wheelFactor="50" movement="Clamped"/>
            <object name="content" anchors="0 0 0 1" pivot="0 0.5" size="2000 0"/></object>)");
  Client().TurnWheel("view", -2);
  EXPECT_THAT(The<ScrollView>("view").ContentPosition(), IsNear(Vec2(-100, 0)));
}

TEST_F(ScrollViewTest, RowsThatComeAboveDuringADragMoveTheContentUnderTheFinger) {
  ShowList("");
  Press();
  Move({0, 50});
  // Stands for 300 units of rows inserted above. The drag must go on from 500, so 25 more pixels
  // lead to 600.
  view_->SetContentPosition({0, Position() + 300});
  Move({0, 50 + 25});
  EXPECT_NEAR(Position(), 600, 0.01);
  // The leap was not made by the finger and must not count towards its speed.
  EXPECT_LT(view_->Velocity().y, 5000);
}

TEST_F(ScrollViewTest, SurvivesWhatHappensUnderTheFinger) {
  ShowList("");
  Press();
  Move({0, 50});
  // Hiding the view ends the drag, so the later moves leave the content at 200 although the finger
  // is still down.
  view_->Object().SetActive(false);
  Move({0, 60});
  view_->Object().SetActive(true);
  Move({0, 90});
  EXPECT_NEAR(Position(), 200, 0.01);
  Release({0, 90});
  Press();
  Move({0, 50});
  // The view must let go of content that vanishes during a drag.
  Object("content").Destroy();
  Move({0, 90});
  Release({0, 90});
  EXPECT_FALSE(view_->IsDragging());
}

TEST_F(ScrollViewTest, LeavesADragThatItCannotUseToTheViewAround) {
  // The first direction decides who gets the drag: 25 pixels along the main axis against 5 across.
  // Where both views could follow, the inner one takes it, and the share across the axis is
  // dropped.
  const struct {
    const char *outer, *outer_size, *inner_size;
    Vec2 drag, outer_moved, inner_moved;
  } cases[] = {
      {"vertical='false'", "1200 0", "0 1600", {-25, 5}, {-100, 0}, {}},
      {"vertical='false'", "1200 0", "0 1600", {5, 25}, {}, {0, 100}},
      {"", "0 800", "0 1600", {5, 25}, {}, {0, 100}},
      // The inner one has all in sight.
      {"horizontal='false'", "0 800", "0 800", {5, 25}, {0, 100}, {}},
  };
  for (const auto& [outer, outer_size, inner_size, drag, outer_moved, inner_moved] : cases) {
    Show(Format(R"(<object name="outer" size="600 800"><ScrollView content="page" {0}/>
                     <object name="page" anchors="0 0 1 1" pivot="0 1" size="{1}">
                       <object name="list" anchors="0 1 0 1" pivot="0 1" size="600 800">
                         <ScrollView content="column" horizontal="false"/>
                         <object name="column" anchors="0 1 1 1" pivot="0 1" size="{2}"/></object></object></object>)",
                outer, outer_size, inner_size));
    Press();
    Move(drag);
    EXPECT_THAT(Object("page").GetPlacement().anchored_position, IsNear(outer_moved)) << outer;
    EXPECT_THAT(Object("column").GetPlacement().anchored_position, IsNear(inner_moved)) << outer;
    Release(drag);
    Object("canvas").Destroy();
  }
}

TEST_F(ScrollViewTest, AScrollbarShowsWhereTheContentIsAndMovesIt) {
  ShowList("", R"(<image name="bar" kind="Solid" anchors="1 0 1 1" pivot="1 0.5" size="40 0">
                    <Scrollbar direction="BottomToTop" handle="handle"/>
                    <image name="handle" kind="Solid" anchor="fill"/></image>)");
  const Placement& handle = Object("handle").GetPlacement();
  // The view shows 800 of 2000 units, so the handle covers 0.4 of the bar, at the top from 0.6 to
  // 1. Bar and spacing take 50 of the width.
  EXPECT_THAT(handle.anchor_min, IsNear(Vec2(0, 0.6f)));
  EXPECT_THAT(handle.anchor_max, IsNear(Vec2(1, 1)));
  EXPECT_EQ(Object("port").GetRect().size, Vec2(550, 800));

  // The handle is 320 of 800 units long and can travel 480. 60 pixels are 240 units, half of that,
  // so the content goes half of its 1200.
  Client().Drag("handle", {0, -60});
  EXPECT_NEAR(Position(), 600, 0.1);
  EXPECT_NEAR(handle.anchor_min.y, 0.3f, 0.01);
  // 380 units below the bar's middle, beneath the handle, which now ends 240 above the bottom.
  // Pressing there brings the content to its end.
  Client().ClickAt(Client().PlaceOf("bar") - Vec2{0, 95});
  EXPECT_NEAR(Position(), 1200, 0.1);
  EXPECT_EQ(diary_.Take(), "");

  // Five rows need 500 units and fit into the view, so the bar hides, its width is given back and
  // the content returns to the top.
  for (int i = 5; i < 20; ++i) Object(Format("row{0}", i)).Destroy();
  Client().StepFor(1s);
  EXPECT_FALSE(Object("bar").IsActive());
  EXPECT_EQ(Object("port").GetRect().size, Vec2(600, 800));
  EXPECT_NEAR(Position(), 0, 0.1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
