/*
 * Opens drop-downs, chooses from them and checks the shown text, the place of the list and the
 * changes told. ShowDropDown writes the list's template, builds the scene around it and
 * subscribes, so that each change of index lands in the diary as a number. The tests then work
 * either through clicks or through the control's own methods, and both ways must agree on what
 * counts as a change.
 */
#include "engine/controls/drop_down.h"

#include "engine/controls/scroll_view.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class DropDownTest : public StageTest {
 protected:
  void ShowDropDown(std::string_view placement) {
    // Written before Show, since the drop-down refers to this file by name. Rows are 100 high and
    // the margins take 20, so three options need 320 units.
    Write("widgets/testList.xml", R"(
      <plate colour="$dusk"><ScrollView viewport="port" horizontal="false" movement="Clamped"/>
        <object name="port" anchor="fill" margins="10"><Mask/>
          <object name="content" anchors="0 1 1 1" pivot="0.5 1">
            <VerticalLayoutGroup controlWidth="true" expandWidth="true"/><ContentSizeFitter vertical="PreferredSize"/>
            <quietButton name="row" size="0 100"><DropDownRow label="buttonText" mark="mark"/>
              <image name="mark" anchor="left" size="40 40" kind="Solid"/></quietButton>
          </object></object></plate>)");
    // "beside" covers the whole canvas behind the box and would note any press that fell through.
    // The mask is no larger than the box, so a list kept inside it would be cut off.
    Show(Format(R"x(<Probe/><button name="beside" size="1080 1920" onClick="Note(beside)"/>
           <object size="600 100" {0}><Mask/>
             <image name="box" kind="Solid" anchor="fill">
               <DropDown label="chosen" list="widgets/testList" listHeight="520">
                 <options text="Any"/><options key="BACK"/><options text="Rare"/></DropDown>
               <label name="chosen"/></image></object>)x",
                placement));
    diary_.Take();
    changes_ = Box().Changed().Subscribe([this](int index) { diary_.Note(ToText(index)); });
  }
  DropDown& Box() { return The<DropDown>("box"); }
  Rect ListRect() {
    const SceneObject& list = *Object("dropDownLayer").Children().front();
    const auto corners = list.WorldCorners();
    // Two opposite corners make the rectangle; the factor turns world coordinates into canvas
    // units, four to a pixel.
    return Rect::Between(corners[0].Flat() * 4, corners[2].Flat() * 4);
  }

  Subscription changes_;
};

TEST_F(DropDownTest, AChoiceIsShownAndToldOnce) {
  ShowDropDown("");
  EXPECT_EQ(Client().TextOf("chosen"), "Any");
  Client().Click("box");
  Client().Click("Rare");
  EXPECT_EQ(Client().TextOf("chosen"), "Rare");
  EXPECT_FALSE(Box().IsOpen());
  Client().Click("box");
  // Index 2 is already chosen, so pressing its mark again tells nothing. Neither does setting 2,
  // nor setting 7, which is beyond the three options.
  Client().Click("row/mark");
  Box().SetIndex(2);
  Box().SetIndex(7);
  Box().SetIndex(0);
  EXPECT_EQ(diary_.Take(), "2, 0");
}

TEST_F(DropDownTest, NewOptionsMoveTheIndexInSilence) {
  ShowDropDown("");
  Box().SetIndex(2);
  diary_.Take();
  Box().AddOption({"More"});
  EXPECT_EQ(Box().Index(), 2);
  // Index 2 no longer exists among two options, so it moves to the last, "Two", without a note.
  Box().SetOptions({{"One"}, {"Two"}});
  EXPECT_EQ(Client().TextOf("chosen"), "Two");
  Box().ClearOptions();
  EXPECT_EQ(Client().TextOf("chosen"), "");
  // With no options left there is nothing to open.
  Box().Open();
  EXPECT_FALSE(Box().IsOpen());
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(DropDownTest, TheListGoesWithAPressBesideItTheBackKeyOrItsControl) {
  ShowDropDown("");
  // Hiding the box must stay the last way, as nothing shows it again for another round.
  const std::function<void()> ways[] = {[&] {
                                          Client().ClickAt({5, 5});
                                        },
                                        [&] { Client().Back(); }, [&] { Object("box").SetActive(false); }};
  for (const auto& close : ways) {
    Client().Click("box");
    EXPECT_TRUE(Box().IsOpen());
    close();
    EXPECT_FALSE(Box().IsOpen());
  }
  // The press at the corner hit "beside" but served to close the list, and closing chose nothing.
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(DropDownTest, TheListLiesWhereThereIsRoomAndScrolls) {
  const struct {
    const char* placement;
    int options;
    // Position and size from the lower left. A box at the top begins at 1820, and the list hangs
    // from there: 1500 + 320. Nine options would need 920 and are held to the list height of 520.
    // At the bottom the list stands on the box at 100, but a box raised to 400 has room for 320
    // beneath it.
    Rect list;
  } cases[] = {{"anchor='top'", 3, {{240, 1500}, {600, 320}}},
               {"anchor='top'", 9, {{240, 1300}, {600, 520}}},
               {"anchor='bottom'", 9, {{240, 100}, {600, 520}}},
               {"anchor='bottom' y='400'", 3, {{240, 80}, {600, 320}}}};
  for (const auto& [placement, options, list] : cases) {
    ShowDropDown(placement);
    for (int i = 3; i < options; ++i) Box().AddOption({ToText(i)});
    // Of nine rows five fit into the list, so the mark of the last can be pressed only once the
    // list has scrolled to it.
    Box().SetIndex(options - 1);
    Client().Click("box");
    EXPECT_EQ(ListRect(), list) << placement;
    Client().Click("row/mark");
    Object("canvas").Destroy();
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
