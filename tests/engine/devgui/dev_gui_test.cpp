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
  diary_.Take();
  DevGui& gui = Get<DevGui>();
  EXPECT_FALSE(gui.Find("Add"));
  The<Cheats>("panel").SetEnabled(true);
  Client().Step(3);
  EXPECT_FALSE(Client().GetEngine().Capture().values == without.values);

  const Vec2 add = gui.Find("Add")->Centre();
  Client().ClickAt(add);
  Client().ClickAt(gui.Find("Enabled")->Centre());
  EXPECT_TRUE(gui.Find("Coins: 1"));
  EXPECT_TRUE(The<Cheats>("panel").is_on);
  Client().ClickAt(gui.Find("Close")->Centre());
  EXPECT_EQ(diary_.Take(), "");

  Client().Step();
  EXPECT_TRUE(Client().GetEngine().Capture().values == without.values);
  Client().ClickAt(add);
  EXPECT_EQ(diary_.Take(), "game canvas");
}

TEST_F(DevGuiTest, ATextFieldTakesWhatIsTypedAfterAPressOnIt) {
  install_ = [](Installation& game) { game.Components<Cheats>(); };
  Show("<object name='panel'><Cheats/></object>");
  Client().Step(3);
  Client().Type("x");
  Client().ClickAt(Get<DevGui>().Find("Faction")->Centre());
  Client().Type("rüm");
  Client().PressKey(Key::Backspace);
  Client().Step(2);
  EXPECT_EQ(The<Cheats>("panel").faction, "Vigilarü");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
