/*
 * Checks panels that are described anew in OnGui, where a control returns its new state and the
 * panel stores it. The tests find controls by their labels, click, drag or type at their centres,
 * and then look at the panel's fields. A button that fills the screen behind the panel writes to
 * the diary, so an empty diary proves that no press went through to the game.
 */
#include "engine/devgui/dev_gui.h"

#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

struct Cheats final : Component, IDevPanel {
  void OnGui(DevGui& gui) override {
    gui.Label(Format("Coins: {0}", coins));
    if (gui.Button("Add")) ++coins;
    is_on = gui.Toggle("Enabled", is_on);
    faction = gui.TextField("Faction", faction);
    // The panel destroys its own object in the middle of drawing itself, so the gui has to cope
    // with a panel that goes away during OnGui.
    if (gui.Button("Close")) Object().Destroy();
  }

  int coins = 0;
  bool is_on = false;
  std::string faction = "Vigila";
};

using DevGuiTest = StageTest;

TEST_F(DevGuiTest, APanelTakesThePointerFromTheGameUntilItIsClosed) {
  install_ = [](Installation& game) { game.Components<Cheats>(); };
  Show("<Probe/><button anchor='fill' onClick='Note(game)'/><object name='panel'><Cheats enabled='false'/></object>");
  const Pixels without = Client().GetEngine().Capture();
  // Empties the diary, so that what is taken later stems from the clicks below.
  diary_.Take();
  DevGui& gui = Get<DevGui>();
  EXPECT_FALSE(gui.Find("Add"));
  The<Cheats>("panel").SetEnabled(true);
  Client().Step(3);
  EXPECT_FALSE(Client().GetEngine().Capture().values == without.values);

  // Kept as a point, since the button can no longer be found once the panel is closed, and the
  // same place is clicked again then.
  const Vec2 add = gui.Find("Add")->Centre();
  Client().ClickAt(add);
  Client().ClickAt(gui.Find("Enabled")->Centre());
  EXPECT_TRUE(gui.Find("Coins: 1"));
  EXPECT_TRUE(The<Cheats>("panel").is_on);
  Client().ClickAt(gui.Find("Close")->Centre());
  EXPECT_EQ(diary_.Take(), "");

  Client().Step();
  EXPECT_TRUE(Client().GetEngine().Capture().values == without.values);
  // The same point now belongs to the game's button.
  Client().ClickAt(add);
  EXPECT_EQ(diary_.Take(), "game canvas");
}

TEST_F(DevGuiTest, ATextFieldTakesWhatIsTypedAfterAPressOnIt) {
  install_ = [](Installation& game) { game.Components<Cheats>(); };
  Show("<object name='panel'><Cheats/></object>");
  Client().Step(3);
  // Nothing has been pressed yet, so this letter must not turn up in the field.
  Client().Type("x");
  Client().ClickAt(Get<DevGui>().Find("Faction")->Centre());
  Client().Type("rüm");
  Client().PressKey({Key::Backspace});
  Client().Step(2);
  // "Vigila" and "rüm" make "Vigilarüm", from which Backspace takes the m. The ü has two bytes in
  // UTF-8 and must stay whole.
  EXPECT_EQ(The<Cheats>("panel").faction, "Vigilarü");
}

// Covers the game, with more in it than fits.
struct FullPanel final : Component, IDevPanel {
  DevPanelSize PanelSize() const override { return DevPanelSize::Screen; }
  void OnGui(DevGui& gui) override {
    speed = gui.Slider("Speed", speed, 0, 10);
    // The picker gives an index once something is chosen and nothing otherwise, so the place is
    // left alone in all other frames.
    if (const auto choice = gui.Picker("Change", "Pick a place", {"harbour", "quarry"})) place = *choice;
    for (int row = 0; row < 30; ++row) {
      // Thirty buttons share one label. The row's number sets them apart, or a press on one could
      // count for another.
      gui.Within(Format("{0}", row), [&] { pressed += gui.Button("Row") ? 1 : 0; });
    }
    if (gui.Button("Last")) ++pressed;
  }

  float speed = 5;
  std::size_t place = 0;
  int pressed = 0;
};

class FullPanelTest : public StageTest {
 protected:
  void SetUp() override {
    install_ = [](Installation& game) { game.Components<Cheats, FullPanel>(); };
    Show(
        "<button anchor='fill' onClick='Note(game)'/><Probe/><object><Cheats/></object>"
        "<object name='panel'><FullPanel/></object>");
    Client().Step(3);
    diary_.Take();
  }
  void Drag(const char* control, Vec2 travel) {
    const Vec2 start = Get<DevGui>().Find(control).value().Centre();
    Get<Input>().PressPointer(start);
    // The full distance comes twice, so the finger stands still for a frame before it is lifted.
    for (const float share : {0.f, 0.5f, 1.f, 1.f}) {
      Get<Input>().MovePointer(start + travel * share);
      Client().Step();
    }
    Get<Input>().ReleasePointer(start + travel);
    Client().Step(2);
  }
  FullPanel& Panel() { return The<FullPanel>("panel"); }
};

TEST_F(FullPanelTest, ItIsScrolledByAFingerWhichThenPressesNothing) {
  const DevGui& gui = Get<DevGui>();
  EXPECT_FALSE(gui.Find("Add"));  // of the other panel
  const float top = gui.Find("Speed")->Centre().y;
  Drag("Row", {0, 100});
  EXPECT_NEAR(gui.Find("Speed")->Centre().y, top + 100, 10);
  EXPECT_EQ(Panel().pressed, 0);

  // Turns to the end of the list, as the last button must be in view to be clicked.
  Get<Input>().TurnWheel({0, -100});
  Client().Step(2);
  Client().ClickAt(gui.Find("Last")->Centre());
  EXPECT_EQ(Panel().pressed, 1);
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(FullPanelTest, ASliderTakesTheDragForItself) {
  // The drag goes down as well as sideways, and still it is the slider that gets it.
  Drag("Speed", {30, 40});
  EXPECT_GT(Panel().speed, 5);
  const float speed = Panel().speed;
  // A sideways drag that starts on another control must leave the slider alone, even though it was
  // the last one held.
  Drag("Row", {40, 0});
  EXPECT_EQ(Panel().speed, speed);
}

TEST_F(FullPanelTest, APickerCoversAllUntilSomethingIsChosen) {
  const auto click = [&](const char* label) {
    Client().ClickAt(Get<DevGui>().Find(label).value().Centre());
    Client().Step(2);
  };
  click("Change");
  click("quarry");
  EXPECT_EQ(Panel().place, 1u);
  click("Change");
  // Cancelling yields no choice, so the index of the quarry, 1, outlives it.
  click("Cancel");
  EXPECT_EQ(Panel().place, 1u);
  EXPECT_FALSE(Get<DevGui>().Find("quarry"));
}

TEST_F(DevGuiTest, TheGameHearsNoKeysWhileSomebodyWritesInAPanel) {
  install_ = [](Installation& game) { game.Components<Cheats>(); };
  Show("<object name='panel'><Cheats/></object>");
  Client().Step(3);
  const auto hears = [&](Key key) {
    Client().PressKey({key});
    return Get<Input>().WentDown(key);
  };
  EXPECT_TRUE(hears(Key{'x'}));
  Client().ClickAt(Get<DevGui>().Find("Faction")->Centre());
  Client().Step();
  EXPECT_FALSE(hears(Key{'x'}));
  // F12 gets through to the game even while the field is being written in.
  EXPECT_TRUE(hears(Key::F12));
  // With the panel gone, its field must give up the keyboard too.
  The<Cheats>("panel").SetEnabled(false);
  Client().Step();
  EXPECT_TRUE(hears(Key{'x'}));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
