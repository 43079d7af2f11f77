/*
 * Checks the effects shown around the battlefield: objects at both screen edges and in a padding
 * area, made and removed as a battle state switches effects on and off. The fixture supplies its
 * own database, animator states and scene, and tests run transitions as routines while counting
 * the children of each root. Timing matters throughout, as some effects hold the transition for a
 * second.
 */
#include "frontend/battle/hud/battle_effect_visualiser.h"

#include "engine/animation/animator.h"
#include "engine/routines/routines.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/visuals/install.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class FieldEffectsTest : public StageTest {
 protected:
  FieldEffectsTest() {
    install_ = [](Installation& game) {
      InstallBattleVisuals(game);
      game.Components<BattleEffectVisualiser>();
    };
    Write("edge.xml", "<object name='edge'/>");
    Write("band.xml", "<object name='band'><Animator states='states'/></object>");
    // The trigger TraitEnd leads to the state of the same name, so a test can see from the
    // animator that the band was told to end.
    Write("states.xml", R"(<AnimatorStates><state name="Show"/><state name="TraitEnd"/>
                             <transition on="TraitEnd" to="TraitEnd"/></AnimatorStates>)");
    // fog has edges, a band and a second each way; moon has only edges and no times. Any other id
    // gets the default, which takes a second and shows nothing.
    Write("effects.xml", R"(
        <BattleEffectVisualDatabase>
          <defaultVisualConfig createBlockTime="1"/>
          <battleEffectVisualConfigs id="fog" screenEdgeEffect="edge" paddingEffect="band" createBlockTime="1"
                                     destroyBlockTime="1"/>
          <battleEffectVisualConfigs id="moon" screenEdgeEffect="edge"/>
        </BattleEffectVisualDatabase>)");
    Show(R"(<object name="field">
              <BattleEffectVisualiser battleEffectDatabase="effects" screenEdgeEffectRoots="left, right"
                                      paddingEffectRoots="above"/>
              <object name="left"/><object name="right"/><object name="above"/>
            </object>)");
  }

  // Of these, whether they are active.
  RoutineHandle MoveTo(const std::vector<std::pair<std::string, bool>>& effects) {
    const auto state = std::make_shared<BattleState>();
    for (const auto& [id, is_active] : effects) state->battle_effects[id].active = is_active;
    auto& field = The<BattleEffectVisualiser>("field");
    return field.Routines().Start(field.TransitionToModel(BattleEffectsModel({.battle_state = state})));
  }
  // Left, right and above.
  std::string Shown() {
    std::string counts;
    for (const auto* const root : {"left", "right", "above"}) {
      counts += std::to_string(Object(root).Children().size());
    }
    return counts;
  }
};

TEST_F(FieldEffectsTest, ComeAndGoOneAfterTheOther) {
  RoutineHandle moved = MoveTo({{"fog", true}, {"moon", true}, {"night", false}});
  // fog puts one object under each of the three roots, and moon waits until its second is over.
  // moon then adds one to each edge, which makes 221.
  EXPECT_EQ(Shown(), "111");
  EXPECT_FALSE(moved.HasEnded());
  Client().StepFor(1100ms);
  EXPECT_EQ(Shown(), "221");
  EXPECT_TRUE(moved.HasEnded());
  // Effects already shown are not announced again, so the same state ends at once.
  EXPECT_TRUE(MoveTo({{"fog", true}, {"moon", true}}).HasEnded());

  moved = MoveTo({{"fog", false}, {"moon", true}});
  Client().Step();
  // The band plays its end while all objects still exist; they go when the second for leaving is
  // over.
  EXPECT_EQ(The<Animator>("above/band").StateName(), "TraitEnd");
  EXPECT_EQ(Shown(), "221");
  Client().StepFor(1100ms);
  EXPECT_EQ(Shown(), "110");
  EXPECT_TRUE(moved.HasEnded());
  MoveTo({});
  Client().Step();
  EXPECT_EQ(Shown(), "000");
}

TEST_F(FieldEffectsTest, WhatHasNothingToShowTakesItsTimeAgainAndAgain) {
  // Without an object to mark it as shown, the same effect counts as new on the second round and
  // blocks for a second again.
  for (int i = 0; i < 2; ++i) {
    const RoutineHandle moved = MoveTo({{"of tomorrow", true}});
    EXPECT_FALSE(moved.HasEnded());
    Client().StepFor(1100ms);
    EXPECT_TRUE(moved.HasEnded());
  }
}

TEST_F(FieldEffectsTest, GoEvenIfNobodyWaitsForThatAnyMore) {
  MoveTo({{"fog", true}});
  // Stopping the routine ends only the waiting. The removal already begun carries on, so the
  // objects still disappear after their second.
  MoveTo({}).Stop();
  EXPECT_EQ(Shown(), "111");
  Client().StepFor(1100ms);
  EXPECT_EQ(Shown(), "000");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
