/*
 * Drives the tool that plays effects and animations without a battle, by pressing the labels of
 * its panel. Open launches straight into its scene; the effects are then counted as children in
 * the scene, and missing art is looked for in the log.
 */
#include "tool_scene_test.h"

namespace OrvikGames::Tamsic {
namespace {

class VisualToolTest : public ToolSceneTest {
 protected:
  void Open() {
    LaunchInto("VisualTool");
    ReachBattle();
    client_->Step(3);
  }
  std::size_t CountOnTheLeft() const { return client_->Find("fieldEffects/left").Children().size(); }
};

TEST_F(VisualToolTest, PlaysWhatIsChosenWithoutABattle) {
  Open();
  EXPECT_EQ(std::ranges::count(client_->Texts(), "30"), 6);
  EXPECT_TRUE(Shows("Enemy"));

  Press("Begin##field");
  Press(">##Field");
  Press("Begin##field");
  // Two, because the second effect was chosen and begun while the first was still running.
  EXPECT_EQ(CountOnTheLeft(), 2);
  Press("End##field");
  client_->StepFor(1s);
  // One press ends both, after a second to fade.
  EXPECT_EQ(CountOnTheLeft(), 0);

  Press("Status: shielded");
  Press("berserk");
  // The label carries the chosen status, so finding it proves the choice.
  EXPECT_TRUE(client_->Get<DevGui>().Find("Status: berserk"));
  // Impatiently, and whatever is in the way of the other.
  for (const auto* const label : {"Fire", "Fire", "Line", "Rule", "Outflank", "Fire", "Begin", "Act", "End", "Begin",
                                  "End all", "Wounds -7", "Attacks +3", "Begin##bars", "End##bars"}) {
    Press(label);
  }
  client_->StepFor(10s);
  EXPECT_EQ(Logged("'CharacterImage/CHAR_0100.png' not found"), 0);
  Press("To the menu");
  Reach("To war");
}

TEST_F(VisualToolTest, WhereThereIsNoSuchSceneTheGameGoesOn) {
  // One letter is missing, so no scene has this name. The game must reach its menu all the same
  // and suggest the nearest name.
  LaunchInto("VisualTol");
  Reach("To war");
  EXPECT_THAT(client_->TakeErrors(), testing::Contains(testing::HasSubstr("Did you mean 'VisualTool'?")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
