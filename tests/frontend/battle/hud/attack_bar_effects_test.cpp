/*
 * Checks that the visualiser adds and removes effect objects under the three boost bars as the
 * model changes, and how long each change holds up the transition. The fixture writes a small
 * effect database and a scene with the bars; tests start a transition as a routine, step time, and
 * count the children of each bar.
 */
#include "engine/routines/routines.h"
#include "frontend/battle/hud/attack_bar_effect_visualiser.h"
#include "frontend/battle/hud/install.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using enum AttackType;

class AttackBarEffectsTest : public StageTest {
 protected:
  AttackBarEffectsTest() {
    install_ = [](Installation& game) { game.ComponentsOf(InstallBattleHud); };
    Write("effect.xml", "<object name='effect'/>");
    // SLOW blocks for a second on arrival and on leaving; BARE blocks on arrival but has no
    // template to show. Other ids fall back to the default, which has a template and no time.
    Write("tables/effects.xml", R"(
      <AttackBarEffectVisualDatabase>
        <defaultVisualConfig template="effect"/>
        <attackBarEffectVisualConfigs id="SLOW" template="effect" createBlockTime="1" destroyBlockTime="1"/>
        <attackBarEffectVisualConfigs id="BARE" createBlockTime="1"/>
      </AttackBarEffectVisualDatabase>)");
    Show(R"(<object name="bars">
              <AttackBarEffectVisualiser attackBarEffectDatabase="tables/effects"/>
              <object name="meleeBoostBar"/><object name="rangedBoostBar"/><object name="psychicBoostBar"/>
            </object>)");
  }

  AttackBarEffectVisualiser& Visualiser() { return The<AttackBarEffectVisualiser>("bars"); }

  RoutineHandle Move(const AttackBarStatusEffects& effects) {
    AttackBarEffectModel model;
    // The effects are copied into the model, so a test may go on changing its own set for the next
    // move.
    model.attack_bar_status_effects = std::make_shared<AttackBarStatusEffects>(effects);
    return Visualiser().Routines().Start(Visualiser().TransitionToModel(model));
  }

  // How many there are on each bar: "2 0 1".
  std::string Effects() {
    const auto count = [this](const char* bar) { return Object(bar).Children().size(); };
    return Format("{0} {1} {2}", count("meleeBoostBar"), count("rangedBoostBar"), count("psychicBoostBar"));
  }
};

TEST_F(AttackBarEffectsTest, TheyComeAndGoOnTheirOwnBars) {
  AttackBarStatusEffects effects;
  effects.melee["A"].active = effects.psychic["A"].active = effects.psychic["B"].active = true;
  effects.ranged["A"].active = false;
  EXPECT_TRUE(Move(effects).HasEnded());
  EXPECT_EQ(Effects(), "1 0 2");
  // Switching an effect off and erasing its entry must both remove its object.
  effects.melee["A"].active = false;
  effects.psychic.Erase("B");
  Move(effects);
  Client().Step(2);
  EXPECT_EQ(Effects(), "0 0 1");
  Visualiser().Routines().Start(Visualiser().TransitionToModel({}));
  Client().Step(2);
  EXPECT_EQ(Effects(), "0 0 0");
}

TEST_F(AttackBarEffectsTest, EachHoldsTheBattleForItsTime) {
  AttackBarStatusEffects effects;
  effects.melee["SLOW"].active = effects.ranged["BARE"].active = effects.psychic["A"].active = true;
  const RoutineHandle arrival = Move(effects);
  Client().StepFor(900ms);
  // Effects arrive one after another, melee, ranged, then psychic, so the second of SLOW delays
  // the others. BARE then takes its own second without adding an object.
  EXPECT_EQ(Effects(), "1 0 0");
  Client().StepFor(1200ms);
  EXPECT_EQ(Effects(), "1 0 1");
  EXPECT_TRUE(arrival.HasEnded());

  const RoutineHandle end = Move({});
  Client().StepFor(900ms);
  // SLOW also holds the leaving: at 0.9 s nothing has gone, at 1.2 s everything has.
  EXPECT_EQ(Effects(), "1 0 1");
  Client().StepFor(300ms);
  EXPECT_EQ(Effects(), "0 0 0");
  EXPECT_TRUE(end.HasEnded());
}

TEST_F(AttackBarEffectsTest, NoneIsLeftBehindByATransitionThatWasCutShort) {
  AttackBarStatusEffects effects;
  effects.melee["SLOW"].active = true;
  Move(effects);
  // Deactivating the bars interrupts the arrival, and later the removal too; the effect must still
  // be gone in the end.
  Object("bars").SetActive(false);
  Object("bars").SetActive(true);
  Move({});
  Object("bars").SetActive(false);
  Client().StepFor(2s);
  EXPECT_EQ(Effects(), "0 0 0");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
