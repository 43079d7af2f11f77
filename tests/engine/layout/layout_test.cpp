/*
 * Checks where groups, fitters and layout elements put their children, and when a layout runs.
 * Each test builds objects from markup, changes something, lets a frame pass and compares places
 * written as text. Later tests turn to timing: changes from inside and outside in one frame,
 * children that vanish during a layout, and layouts asked for while one is running. Since the
 * groups work on both axes, a custom group is called once for each.
 */
#include "engine/layout/aspect_ratio_fitter.h"
#include "engine/layout/layout_groups.h"
#include "engine/layout/layouts.h"
#include "engine/scene/adjustable.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class LayoutTest : public StageTest {
 protected:
  // Its left, top, width and height within its parent.
  std::string PlaceOf(std::string_view name) {
    const SceneObject& object = Object(name);
    // A rectangle is measured from its object's own origin, so the local position is added to
    // bring the corner into the parent's space. Scale is left out, which is why a scaled child
    // still shows its plain size.
    const Vec2 upper_left = object.LocalPosition().Flat() + object.GetRect().At({0, 1});
    const Vec2 offset = upper_left - object.Parent()->GetRect().At({0, 1});
    const Vec2 size = object.GetRect().size;
    // Height grows upwards but the text counts downwards. Subtracting from 0 gives a plain 0 at
    // the top, where a minus sign would give a negative zero.
    return Format("{0} {1} {2} {3}", offset.x, 0 - offset.y, size.x, size.y);
  }
  // Lets a frame pass first so that pending layouts are done. Each character is taken as one name,
  // so this works for one-letter names alone.
  std::string PlacesOf(std::string_view names) {
    Client().Step();
    std::string places;
    for (const char name : names) places += (places.empty() ? "" : ", ") + PlaceOf(std::string(1, name));
    return places;
  }
};

TEST_F(LayoutTest, LinesShareTheirRoomByWhatEachAsksFor) {
  // A value of -1 sets no wish. Padding is left, top, right, bottom: in the second case b ends at
  // 393, 7 short of 400. When expanding, a's 100 leaves 300, halved into 250 and 150. When room is
  // short, 200 is left beyond the minimums for 400 wished, so each gets 100 + 100.
  const struct {
    const char *group, *a, *b, *places;
  } cases[] = {
      // Without any rule, the children keep their sizes.
      {"", "", "", "0 0 50 20, 50 0 50 20"},
      {"spacing='10' padding='5 6 7 8' alignment='LowerRight'", "", "", "283 272 50 20, 343 272 50 20"},
      {"reversed='true'", "", "", "50 0 50 20, 0 0 50 20"},
      {"controlWidth='true'", "preferred='100 -1'", "minimum='30 -1'", "0 0 100 20, 100 0 30 20"},
      {"controlWidth='true'", "flexible='1 -1'", "flexible='3 -1'", "0 0 100 20, 100 0 300 20"},
      {"controlWidth='true' expandWidth='true'", "preferred='100 -1'", "", "0 0 250 20, 250 0 150 20"},
      // Too little room for what all prefer: half of what is wished for beyond the minimum.
      {"controlWidth='true'", "minimum='100 -1' preferred='300 -1'", "minimum='100 -1' preferred='300 -1'",
       "0 0 200 20, 200 0 200 20"},
      {"controlHeight='true' expandHeight='true'", "", "", "0 0 50 300, 50 0 50 300"},
      {"useScaleX='true'", "", "", "0 0 50 20, 100 0 50 20"},
  };
  for (const auto& [group, a, b, places] : cases) {
    Show(Format(R"(<object size="400 300"><HorizontalLayoutGroup {0}/>
                     <object name="a" size="50 20" pivot="0 1" {3}><LayoutElement {1}/></object>
                     <object name="b" size="50 20" pivot="0 1"><LayoutElement {2}/></object></object>)",
                group, a, b, std::string_view(group).starts_with("useScale") ? "scale='2'" : ""));
    EXPECT_EQ(PlacesOf("ab"), places) << group << a;
    // The next case uses the same names, so the old objects have to go first.
    Object("a").Parent()->Destroy();
  }
}

TEST_F(LayoutTest, GridsFillTheirLinesFromAnyCorner) {
  // Two cells and a gap take 210 of 300, and a third would need 320, so c starts a new line at 50
  // + 20 = 70. The lower right corner refers to the filled block of cells, not to the whole room.
  const std::pair<const char*, const char*> cases[] = {
      {"", "0 0 100 50, 110 0 100 50, 0 70 100 50"},
      {"startAxis='Vertical' constraint='FixedRowCount'", "0 0 100 50, 0 70 100 50, 110 0 100 50"},
      {"startCorner='LowerRight'", "110 70 100 50, 0 70 100 50, 110 0 100 50"},
      {"constraint='FixedColumnCount' constraintCount='1' alignment='UpperRight'",
       "200 0 100 50, 200 70 100 50, 200 140 100 50"}};
  for (const auto& [grid, places] : cases) {
    Show(Format(R"(<object size="300 300"><GridLayoutGroup cellSize="100 50" spacing="10 20" {0}/>
                     <object name="a"/><object name="b"/><object name="c"/></object>)",
                grid));
    EXPECT_EQ(PlacesOf("abc"), places) << grid;
    Object("a").Parent()->Destroy();
  }
}

TEST_F(LayoutTest, AWindowIsAsHighAsWhatItShowsUpToItsLimit) {
  Show(R"(<object size="400 900"><VerticalLayoutGroup controlHeight="true"/>
            <object name="w" size="100 0" pivot="0 1"><LayoutElement content="c" preferred="-1 50"/>
              <object name="c" size="100 0"><VerticalLayoutGroup controlHeight="true"/>
                <ContentSizeFitter vertical="PreferredSize"/>
                <object name="a" size="100 0"><LayoutElement preferred="-1 20"/></object></object></object></object>)");
  // The window takes its height from c, but no more than its own preferred 50, so 90 becomes 50.
  // One frame must carry the change from a through c to the window.
  for (const auto& [wanted, given] : {std::pair(40.f, "0 0 100 40"), {90.f, "0 0 100 50"}, {30.f, "0 0 100 30"}}) {
    Adjustable(Object("a"), "LayoutElement.preferred").Set(Numbers::Of(Vec2{-1, wanted}));
    EXPECT_EQ(PlacesOf("w"), given);
  }
}

// A column that is as high as its rows, within a column that makes room for it.
constexpr const char* nested = R"(
  <object name="o" size="400 0" pivot="0.5 1"><VerticalLayoutGroup/><ContentSizeFitter vertical="PreferredSize"/>
    <object name="i" size="400 0"><VerticalLayoutGroup spacing="10"/><ContentSizeFitter vertical="PreferredSize"/>
      <object name="a" size="100 40"/><object name="b" size="100 40"/></object>
    <object name="c" size="100 40"/></object>)";

TEST_F(LayoutTest, WhatGrowsInsideMovesWhatLiesAround) {
  Show(nested);
  // The inner column is 40 + 10 + 40 = 90 high, which puts c at 90. Rows a and b are measured
  // within the inner column, i and c within the outer one.
  EXPECT_EQ(PlacesOf("iabc"), "0 0 400 90, 0 0 100 40, 0 50 100 40, 0 90 100 40");
  Object("a").SetSize({100, 60});
  EXPECT_EQ(PlacesOf("iabc"), "0 0 400 110, 0 0 100 60, 0 70 100 40, 0 110 100 40");
  // An inactive row takes its spacing along: 40 remains, not 50.
  Object("a").SetActive(false);
  EXPECT_EQ(PlacesOf("ibc"), "0 0 400 40, 0 0 100 40, 0 40 100 40");
  Object("a").SetActive(true);
  // Row a is still 60 high from before, as each step builds on the one above it. With b first, a
  // starts at 40 + 10.
  Object("a").SetSiblingIndex(1);
  EXPECT_EQ(PlacesOf("ab"), "0 50 100 60, 0 0 100 40");
  Object("b").Destroy();
  EXPECT_EQ(PlacesOf("ac"), "0 0 100 60, 0 60 100 40");
  // In its new parent c comes after a and the spacing, at 60 + 10 = 70, and the outer column
  // shrinks to the 110 of the inner one.
  Object("c").SetParent(Object("i"));
  EXPECT_EQ(PlacesOf("ic"), "0 0 400 110, 0 70 100 40");
  EXPECT_EQ(Object("o").GetRect().size, Vec2(400, 110));
  // The rows would need 110, but the maximum wins.
  Adjustable(Object("o"), "ContentSizeFitter.maximum").Set(Numbers::Of(Vec2{400, 70}));
  Client().Step();
  EXPECT_EQ(Object("o").GetRect().size, Vec2(400, 70));
}

// The window between them is no group, so it has no new layout itself.
TEST_F(LayoutTest, WhatChangesWithinAWindowThatIsResizedGetsItsNewWidth) {
  Show(R"(<object name="o" size="400 100"><VerticalLayoutGroup controlWidth="true"/>
            <object name="w" size="0 50"><LayoutElement flexible="1 -1"/><ContentSizeFitter/>
              <object name="c" size="0 50"><LayoutElement/>
                <HorizontalLayoutGroup/><ContentSizeFitter horizontal="PreferredSize"/>
                <object name="a" size="300 50"/></object></object></object>)");
  EXPECT_EQ(PlacesOf("w"), "0 0 400 50");
  EXPECT_EQ(Object("c").GetRect().size.x, 300);
  // One change comes from above the window and one from below it. Both must be settled in the same
  // frame, with the window following o and c following a.
  Object("o").SetSize({200, 100});
  Object("a").SetSize({150, 50});
  EXPECT_EQ(PlacesOf("w"), "0 0 200 50");
  EXPECT_EQ(Object("c").GetRect().size.x, 150);
}

TEST_F(LayoutTest, WhatAClipMovesMakesRoomForItself) {
  Show(R"(<object size="400 300"><VerticalLayoutGroup controlHeight="true"/>
            <object name="a" size="100 0"><LayoutElement preferred="-1 40"/></object>
            <object name="b" size="100 0"><LayoutElement preferred="-1 40"/></object></object>)");
  // Nothing here asks for a layout, so setting a value by its name has to bring one on by itself.
  Adjustable(Object("a"), "LayoutElement.preferred").Set(Numbers::Of(Vec2{-1, 90}));
  EXPECT_EQ(PlacesOf("ab"), "0 0 100 90, 0 90 100 40");
  Adjustable(*Object("a").Parent(), "VerticalLayoutGroup.spacing").Set(Numbers::Parse("10"));
  EXPECT_EQ(PlacesOf("b"), "0 100 100 40");
}

// Destroys a child of a neighbouring group while the layout is still running. It acts for one axis
// only, so that this does not happen twice in a layout.
struct Reaper final : Component, ILayoutGroup {
  void SetLayout(Axis axis) override {
    if (axis == Axis::Vertical) Ref(Object().Parent()->Find("a"))->Destroy();
  }
};

TEST_F(LayoutTest, AChildThatWentDuringALayoutIsNotPlacedByTheNextOne) {
  install_ = [](Installation& game) { game.Components<Reaper>(); };
  Load(R"(<canvas><object name="o" size="400 300"><VerticalLayoutGroup controlWidth="true" expandWidth="true"/>
            <object name="g" size="0 100"><VerticalLayoutGroup/>
              <object name="a" size="100 40"/><object name="b" size="100 40"/></object>
            <object size="0 10"><Reaper/></object></object></canvas>)");
  Client().Step();
  // In the same frame as yet, so that the group does not list its children anew.
  Object("o").SetSize({500, 300});
  // The new width of 500 shows that this second layout really reached the group, and b at the top
  // shows that the destroyed row no longer holds a place.
  Get<Layouts>().Run();
  EXPECT_EQ(Object("g").GetRect().size.x, 500);
  EXPECT_EQ(PlacesOf("b"), "0 0 100 40");
}

TEST_F(LayoutTest, ARowOnItsWayToThePoolNoLongerCounts) {
  Show(nested);
  Object("a").SetLeaving(true);
  // Rebuild works at once, so the place is read without a frame in between. Coming back needs no
  // such call, as the next frame sees to it.
  Get<Layouts>().Rebuild(Object("i"));
  EXPECT_EQ(PlaceOf("b"), "0 0 100 40");
  Object("a").SetLeaving(false);
  EXPECT_EQ(PlacesOf("ab"), "0 0 100 40, 0 50 100 40");
}

// Lays itself out within its own layout, and asks for another one each time.
struct Restless final : Component, ILayoutGroup {
  void SetLayout(Axis) override {
    EXPECT_TRUE(layouts_->IsUnderWay());
    // Neither call may start a layout inside the running one, or this would call itself without
    // end. The mark is kept for the next frame.
    layouts_->Rebuild(Object());
    layouts_->Run();
    MarkLayout();
    ++calls;
  }
  void OnResized() override { ++resizes; }

  Need<Layouts> layouts_{this};
  int calls = 0, resizes = 0;
};

TEST_F(LayoutTest, WhatIsMarkedDuringALayoutWaitsForTheNextFrame) {
  install_ = [](Installation& game) { game.Components<Restless>(); };
  Show("<object name='x' anchor='fill'><Restless/></object>");
  Restless& restless = The<Restless>("x");
  int before = 0, after = 0;
  const Subscription subscriptions[] = {Get<Layouts>().OnBefore([&] { ++before; }),
                                        Get<Layouts>().OnAfter([&] { ++after; })};
  // Showing the object has already caused layouts, so the counters start afresh.
  restless.calls = restless.resizes = 0;
  Client().Step();
  // One call for each axis, in spite of the requests made inside.
  EXPECT_EQ(restless.calls, 2);
  EXPECT_EQ(restless.resizes, 0);
  Client().SetWindowSize({540, 1200});
  // The object fills its parent and so follows the window. No step comes in between, which means
  // that the new window size is laid out at once, as the second layout.
  EXPECT_EQ(restless.resizes, 1);
  EXPECT_EQ(before, 2);
  EXPECT_EQ(after, 2);
}

TEST_F(LayoutTest, AFitterKeepsItsRatio) {
  // With a ratio of 2, 100 wide gives 50 high and 80 high gives 160 wide. In 400 by 300, fitting
  // stops at 400 by 200; covering needs the full 300 and so becomes 600 wide.
  const std::pair<const char*, Vec2> cases[] = {{"WidthControlsHeight", {100, 50}},
                                                {"HeightControlsWidth", {160, 80}},
                                                {"FitInParent", {400, 200}},
                                                {"CoverParent", {600, 300}}};
  for (const auto& [mode, size] : cases) {
    Show(Format(
        "<object size='400 300'><object name='{0}' size='100 80'><AspectRatioFitter mode='{0}'/></object></object>",
        mode));
    Object(mode).SetSize({100, 80});
    The<AspectRatioFitter>(mode).SetAspectRatio(2);
    Client().Step();
    EXPECT_EQ(Object(mode).GetRect().size, size) << mode;
    // A ratio of 0 describes no shape, so the size stays as it was.
    The<AspectRatioFitter>(mode).SetAspectRatio(0);
    Client().Step();
    EXPECT_EQ(Object(mode).GetRect().size, size) << mode;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
