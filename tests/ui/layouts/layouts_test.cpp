/*
 * Builds small scenes from markup, lets frames pass and compares the resulting places, sizes,
 * scales and anchors with figures worked out by hand. PlacesOf advances one frame and prints
 * rectangles as text, measured from the parent's upper left corner, so a whole arrangement is
 * compared as one string. Tests that loop over settings name their root "group" and call Clear
 * after each round, which frees that name for the next scene. Several results depend on whether
 * the window is upright or wide.
 */
#include "engine/layout/layout_element.h"
#include "support/stage_test.h"
#include "ui/layouts/install.h"

namespace OrvikGames::Tamsic {
namespace {

class LayoutsTest : public StageTest {
 protected:
  LayoutsTest() { install_ = InstallLayouts; }

  // The left, the top, the width and the height of each within its parent, once a layout is over.
  std::string PlacesOf(std::string_view names) {
    // Layouts run within a frame, so changes made just before the call are included. A single step
    // is all that a layout gets to settle.
    Client().Step();
    std::string places;
    for (const char name : names) {
      const SceneObject& object = Object(std::string(1, name));
      // A local position is that of the pivot, and the rectangle is measured from the pivot too.
      // Their sum is the corner in the parent's space, whatever pivot the child has.
      const Vec2 upper_left = object.LocalPosition().Flat() + object.GetRect().At({0, 1});
      const Vec2 offset = upper_left - object.Parent()->GetRect().At({0, 1}), size = object.GetRect().size;
      // Heights grow upwards here but are printed downwards. Subtracting from 0 keeps a zero from
      // being printed as "-0", which a plain minus sign would do.
      places += Format("{0}{1} {2} {3} {4}", places.empty() ? "" : ", ", offset.x, 0 - offset.y, size.x, size.y);
    }
    return places;
  }
  void Clear() {
    Object("group").Destroy();
    // The step lets the destruction finish before another "group" is shown.
    Client().Step();
  }
};

TEST_F(LayoutsTest, TheLastLineOfACentralGridIsAlignedByItself) {
  // Three cells of 100 fill the width of 300, and the two left over take 200, so their line starts
  // at (300 - 200) / 2 = 50. From the upper right each line runs backwards. In the vertical case
  // the full column is 150 high and starts at 50, while the column of two starts at 100, as both
  // rest on the bottom at 200.
  const std::pair<const char*, const char*> cases[] = {
      {"alignment='UpperCentre'", "0 0 100 50, 100 0 100 50, 200 0 100 50, 50 50 100 50, 150 50 100 50"},
      {"alignment='UpperCentre' startCorner='UpperRight'",
       "200 0 100 50, 100 0 100 50, 0 0 100 50, 150 50 100 50, 50 50 100 50"},
      {"alignment='LowerLeft' startAxis='Vertical' constraint='FixedRowCount' constraintCount='3'",
       "0 50 100 50, 0 100 100 50, 0 150 100 50, 100 100 100 50, 100 150 100 50"}};
  for (const auto& [grid, places] : cases) {
    Show(Format(R"(<object name="group" size="300 200"><CentralGridLayoutGroup cellSize="100 50" {0}/>
                     <object name="a"/><object name="b"/><object name="c"/><object name="d"/><object name="e"/>
                   </object>)",
                grid));
    EXPECT_EQ(PlacesOf("abcde"), places) << grid;
    Clear();
  }
}

TEST_F(LayoutsTest, ChildrenOfDifferentSizesFlowInLines) {
  // By default a and b take 210 of the 250 units; c would end at 280 and so opens a line at 40 + 5
  // = 45. From the lower right the block of 210 by 75 is mirrored in itself: a lands at 210 - 100
  // = 110 and 75 - 40 = 35. A bottom padding of 1 leaves 99 units, one too few for a column of
  // 100. With padding on all sides the block starts at 250 - 3 - 210 = 37 and 100 - 4 - 75 = 21.
  const std::pair<const char*, const char*> cases[] = {
      {"", "0 0 100 40, 110 0 100 20, 0 45 60 30"},
      {"constraint='FixedColumnCount' constraintCount='1'", "0 0 100 40, 0 45 100 20, 0 70 60 30"},
      {"constraint='FixedRowCount' constraintCount='2'", "0 0 100 40, 110 0 100 20, 0 45 60 30"},
      {"startCorner='LowerRight'", "110 35 100 40, 0 55 100 20, 150 0 60 30"},
      {"startAxis='Vertical' padding='0 0 0 1'", "0 0 100 40, 0 45 100 20, 110 0 60 30"},
      {"alignment='LowerRight' padding='1 2 3 4'", "37 21 100 40, 147 21 100 20, 37 66 60 30"}};
  for (const auto& [layout, places] : cases) {
    Show(Format(R"(<object name="group" size="250 100"><NonUniformGridLayout spacing="10 5" {0}/>
                     <object name="a" size="100 40"/><object name="b" size="100 20"/><object name="c" size="60 30"/>
                   </object>)",
                layout));
    EXPECT_EQ(PlacesOf("abc"), places) << layout;
    Clear();
  }
}

TEST_F(LayoutsTest, LinesMakeRoomForThemselvesInTheSameFrame) {
  Show(
      R"(<object name="group" size="250 600"><VerticalLayoutGroup controlWidth="true" expandWidth="true" controlHeight="true"/>
            <object name="f"><NonUniformGridLayout spacing="10 5" landscapeSpacing="10 25"/>
              <object name="a" size="100 40"/><object name="b" size="100 20"/><object name="c" size="60 30"/></object>
            <object name="d"><LayoutElement preferred="-1 50"/></object></object>)");
  // Two lines of 40 and 30 with 5 between them make 75, and d must already start there in the same
  // frame.
  EXPECT_EQ(PlacesOf("fd"), "0 0 250 75, 0 75 250 50");
  Object("group").SetSize({170, 600});
  // Now a stands alone, and b and c fill the width exactly: 100 + 10 + 60 = 170. The lines are
  // again 40 and 30 high, so the height stays at 75.
  EXPECT_EQ(PlacesOf("fd"), "0 0 170 75, 0 75 170 50");
  Client().SetWindowSize({960, 540});
  // A wide window switches to the landscape spacing: 40 + 25 + 30 = 95.
  EXPECT_EQ(PlacesOf("fd"), "0 0 170 95, 0 95 170 50");
}

TEST_F(LayoutsTest, AScreenGrowsWithItsRoomUpToAPoint) {
  Show(
      R"(<object name="group" size="400 300"><object name="a" size="200 100"><ScaleToFit maxScale="2.5"/></object></object>)");
  // The scale is the smaller of the two ratios of room to size, up to the maximum: 400 / 200 = 2
  // beats 300 / 100 = 3, and 900 / 200 = 4.5 is cut to 2.5.
  const std::pair<Vec2, float> cases[] = {{{400, 300}, 2}, {{150, 300}, 0.75f}, {{600, 50}, 0.5f}, {{900, 900}, 2.5f}};
  for (const auto& [room, scale] : cases) {
    Object("group").SetSize(room);
    Client().Step();
    EXPECT_FLOAT_EQ(Object("a").GetPlacement().scale.x, scale) << room.x << ' ' << room.y;
  }
}

TEST_F(LayoutsTest, AScreenCanKeepAMargin) {
  Show(
      R"(<object size="400 300"><object name="a" size="200 100"><ScaleToFit maxScale="3" margin="50 10"/></object></object>)");
  // The margin counts on both sides: (400 - 2 * 50) / 200 = 1.5, which is less than (300 - 2 * 10)
  // / 100 = 2.8.
  EXPECT_FLOAT_EQ(Object("a").GetPlacement().scale.x, 1.5f);
}

TEST_F(LayoutsTest, WhatScrollsFillsTheHeightOnceItIsLargeEnough) {
  Show(
      R"(<object name="group" size="400 300"><object name="a" size="200 9"><LayoutElement minimum="-1 100"/><ScaleToFit maxScale="2.5" fillsHeight="true"/></object></object>)");
  // The height to fit is the minimum of 100, not the object's own 9. In a room of 300 by 900 the
  // width allows 1.5, and the height becomes 900 / 1.5 = 600. At 300 by 120 the height decides:
  // 120 / 100 = 1.2, which leaves exactly 100.
  const std::pair<Vec2, Vec2> cases[] = {
      {{300, 900}, {1.5f, 600}}, {{300, 120}, {1.2f, 100}}, {{900, 900}, {2.5f, 360}}};
  for (const auto& [room, expected] : cases) {
    Object("group").SetSize(room);
    Client().Step();
    EXPECT_FLOAT_EQ(Object("a").GetPlacement().scale.x, expected.x) << room.x << ' ' << room.y;
    EXPECT_FLOAT_EQ(Object("a").GetRect().size.y, expected.y) << room.x << ' ' << room.y;
  }
}

TEST_F(LayoutsTest, ColumnsFollowTheHeightThatTheyAreGiven) {
  // The text goes in straight after the opening bracket, so it can bring attributes along with the
  // element's name.
  for (const char* const layout : {"NonUniformGridLayout", "GridLayoutGroup cellSize='100 40' "}) {
    Show(Format(R"(<object name="group" size="400 100">
                     <HorizontalLayoutGroup controlWidth="true" controlHeight="true" expandHeight="true"/>
                     <object name="f"><{0} startAxis="Vertical"/>
                       <object name="a" size="100 40"/><object name="b" size="100 40"/><object name="c" size="100 40"/>
                     </object></object>)",
                layout));
    Client().Step();
    // The outer group sets the height to 100: two children of 40 fit, and a third would need 120,
    // so it opens a column at 100.
    EXPECT_EQ(PlacesOf("abc"), "0 0 100 40, 0 40 100 40, 100 0 100 40") << layout;
    Clear();
  }
}

TEST_F(LayoutsTest, AColumnGrowsWithItsContentUpToItsLimit) {
  const struct {
    const char* group;
    Vec2 size;
  } cases[] = {{"verticalFit='PreferredSize'", {300, 800}},
               {"verticalFit='PreferredSize' maxSize='0 600'", {300, 600}},
               {"verticalFit='MinSize' horizontalFit='PreferredSize'", {200, 100}},
               {"maxSize='250 90'", {250, 90}},
               {"maxSize='400 400'", {300, 100}}};
  for (const auto& [group, size] : cases) {
    Show(Format(R"(<object name="group" size="300 100"><VerticalLayoutGroup/>
                     <object name="f" size="300 100"><MaxSizeLayoutGroup controlHeight="true" {0}/>
                       <object name="a" size="200 0"><LayoutElement minimum="-1 100" preferred="-1 800"/></object>
                     </object><object name="b" size="10 10"/></object>)",
                group));
    // The sibling below has to follow the new height within the same frame.
    EXPECT_EQ(PlacesOf("b"), Format("0 {0} 10 10", size.y)) << group;
    EXPECT_EQ(Object("f").GetRect().size, size) << group;
    // The content fills the group but keeps its minimum: in a group cut to 90 it is still 100
    // high.
    EXPECT_EQ(Object("a").GetRect().size.y, std::max(size.y, 100.f)) << group;
    Clear();
  }
}

TEST_F(LayoutsTest, AGroupTurnsWithTheWindow) {
  Show(R"(<object name="group" size="300 200">
            <TurningLayoutGroup controlWidth="true" controlHeight="true" spacing="10"/>
            <object name="a"><LayoutElement preferred="60 50" flexible="1 0"/></object>
            <object name="b"><LayoutElement flexible="1 1"/></object></object>
          <object name="row" size="300 200"><TurningLayoutGroup isRowUpright="true"/>
            <object name="c" size="60 50"/><object name="d" size="60 50"/></object>)");
  // In the upright window a and b are stacked: a keeps its 50, and b takes 200 - 50 - 10 = 140.
  // The row with isRowUpright lies across.
  EXPECT_EQ(PlacesOf("abcd"), "0 0 300 50, 0 60 300 140, 0 0 60 50, 60 0 60 50");
  Client().SetWindowSize({960, 540});
  // In the wide window both turn. Of 300 units, 10 are spacing and 60 are preferred by a; the
  // other 230 are shared equally, giving 60 + 115 = 175 and 115.
  EXPECT_EQ(PlacesOf("abcd"), "0 0 175 50, 185 0 115 200, 0 0 60 50, 0 50 60 50");
}

TEST_F(LayoutsTest, AnchorsSpreadFromCornerToCorner) {
  // One child stands in the middle and two at the quarters; only from three on are the corners
  // themselves used. The hidden child takes no share.
  const std::pair<int, std::vector<Vec2>> cases[] = {
      {1, {{0.5f, 0.5f}}}, {2, {{0.25f, 0.75f}, {0.75f, 0.25f}}}, {3, {{0, 1}, {0.5f, 0.5f}, {1, 0}}}};
  for (const auto& [count, anchors] : cases) {
    Show(R"(<object name="group" size="300 100"><DiagonalAnchorLayout inverseVertical="true"/>
              <object name="hidden" active="false"/></object>)");
    std::vector<SceneObject*> children;
    // The children share one name, so they are kept by pointer instead of being looked up.
    for (int i = 0; i < count; ++i) children.push_back(&Object("group").AddChild("child"));
    Client().Step();
    for (int i = 0; i < count; ++i) {
      EXPECT_EQ(children[i]->GetPlacement().anchor_min, anchors[i]) << count;
      EXPECT_EQ(children[i]->GetPlacement().anchor_max, anchors[i]) << count;
    }
    Clear();
  }
}

TEST_F(LayoutsTest, ChildrenKeepTheirRatioInEqualCells) {
  // Three active children share 300 by 50. Side by side a cell is 100 by 50: ratio 1 gives 50 by
  // 50 and ratio 4 gives 100 by 25. Stacked, a cell is 50 / 3 high and the width is four times
  // that. A ratio of 0 leaves the sizes alone.
  const std::pair<const char*, const char*> cases[] = {{"horizontal='true' aspectRatio='1'", "50 50"},
                                                       {"horizontal='true' aspectRatio='4'", "100 25"},
                                                       {"aspectRatio='4'", "66.666664 16.666666"},
                                                       {"horizontal='true' aspectRatio='0'", "7 9"}};
  for (const auto& [fitter, size] : cases) {
    Show(Format(R"(<object name="group" size="300 50"><ChildAspectRatioFitter {0}/>
                     <object name="a" size="7 9"/><object name="b" size="7 9"/><object name="c" size="7 9"/>
                     <object name="d" size="7 9" active="false"/>
                   </object>)",
                fitter));
    Client().Step();
    // The inactive d does not count when the cells are divided, yet it is given the same size as
    // the others.
    for (const char* const child : {"a", "b", "c", "d"}) {
      const Vec2 found = Object(child).GetRect().size;
      EXPECT_EQ(Format("{0} {1}", found.x, found.y), size) << fitter << ' ' << child;
    }
    Clear();
  }
}

TEST_F(LayoutsTest, TheCellsAreSharedAnewWhenAChildComesOrGoes) {
  Show(R"(<object name="group" size="300 200"><ChildAspectRatioFitter horizontal="true"/>
            <object name="a"/><object name="b" active="false"/>
          </object>)");
  Client().Step();
  EXPECT_EQ(Object("a").GetRect().size, Vec2(200, 200));
  Object("b").SetActive(true);
  Client().Step();
  EXPECT_EQ(Object("a").GetRect().size, Vec2(150, 150));
  for (const char* const child : {"a", "b"}) Object(child).SetActive(false);
  Client().Step();
  // With no active child there is nothing to divide by, and the last sizes stay.
  EXPECT_EQ(Object("a").GetRect().size, Vec2(150, 150));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
