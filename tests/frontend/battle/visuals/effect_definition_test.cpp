/*
 * Checks what happens when an effect definition is played on a card: an animator parameter, a card
 * state, particles and a camera trigger, followed by a wait. The fixture supplies a card, a camera
 * animator and a dust template, and its Play fills in the play parameters and starts the routine
 * on the card's Probe. The returned handle tells how long the caller is held.
 */
#include "frontend/battle/visuals/effect_definition.h"

#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/routines/routines.h"
#include "engine/scene/template.h"
#include "foundation/install.h"
#include "foundation/views/state_animation.h"
#include "frontend/battle/visuals/install.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using Value = decltype(EffectPlayParameterDefinition::animator_parameter_value);

class EffectDefinitionTest : public StageTest {
 protected:
  EffectDefinitionTest() {
    install_ = [](Installation& game) {
      game.Components<StateAnimation>();
      InstallBattleVisuals(game);
    };
    Write("clips/battle/dive.xml", "<Clip><track field='x' keys='0: 0; 1: 100'/></Clip>");
    Write("battle/dust.xml", "<object name='dust' rotation='0 0 30'/>");
    Show(R"(<object name="card"><Probe/><Animator/><Animation/><StateAnimation animStates="">
              <animStates clips="clips/battle/dive"/></StateAnimation></object>
            <object name="eye"><Animator/></object>)");
  }

  RoutineHandle Play(const EffectDefinition& effect, const Value& value = {}) {
    // The rotation differs from the 0 0 30 of the dust template, so a test can see which of the
    // two a particle was given.
    const EffectPlayParameterDefinition play = {.source = Object("card"),
                                                .state_animation = The<StateAnimation>("card"),
                                                .animator = The<Animator>("card"),
                                                .position = {1, 2, 3},
                                                .rotation = {0, 90, 0},
                                                .animator_parameter_value = value,
                                                .camera_animator = The<Animator>("eye")};
    return The<Probe>("card").Routines().Start(effect.Play(play));
  }
};

TEST_F(EffectDefinitionTest, AParameterIsSetByItsTypeAndOnlyIfTheGameMaySetIt) {
  using enum AnimationParameter::TriggerType;
  // Columns: the type, whether the game may set the value, the value given, and what GetFloat
  // reads afterwards. A trigger reads 1 whatever is given. The others need permission and the
  // exact type, as nothing is converted: 7.5 for an Int, 2 for a Float and 1 for a Bool all leave
  // 0.
  const struct {
    AnimationParameter::TriggerType type;
    bool is_set_by_game;
    Value value;
    float expected;
  } cases[] = {
      {Trigger, false, {}, 1}, {Trigger, true, 7, 1},    {Int, true, 7, 7},   {Int, false, 7, 0},
      {Int, true, 7.5f, 0},    {Float, true, 2.5f, 2.5}, {Float, true, 2, 0}, {Bool, true, true, 1},
      {Bool, true, 1, 0},      {Bool, false, true, 0},
  };
  for (const auto& [type, is_set_by_game, value, expected] : cases) {
    // Clears "strength" from the case before; otherwise the 7 of one Int case would still be there
    // when the next expects 0.
    The<Animator>("card").Rebind();
    EffectDefinition effect;
    effect.parameter.parameter_name = "strength";
    effect.parameter.parameter_type = type;
    effect.parameter.value_set_by_the_game = is_set_by_game;
    Play(effect, value);
    EXPECT_EQ(The<Animator>("card").GetFloat("strength"), expected) << static_cast<int>(type) << value.index();
  }
}

TEST_F(EffectDefinitionTest, AnEffectStartsAllAtOnceAndHoldsItsCallerForItsTime) {
  // With nothing to wait for, the routine ends within the starting call, before any step.
  EXPECT_TRUE(Play({}).HasEnded());
  EXPECT_FALSE(The<StateAnimation>("card").IsStateInProgress());

  const auto dust = Get<Assets>().Get<Template>("battle/dust");
  const EffectDefinition effect = {.state = BattleCardAnimState::PlayerCardKilled,
                                   .particles = {{dust, 0.5f, true}, {dust, 0, false}},
                                   .camera_animation_trigger_name = "shake",
                                   .wait_for_seconds = 1};
  const RoutineHandle playing = Play(effect);
  // No step has run yet, so these checks show that state, trigger and particles begin in the
  // starting call itself.
  EXPECT_TRUE(The<StateAnimation>("card").IsStateInProgress());
  EXPECT_TRUE(The<Animator>("eye").GetBool("shake"));
  const std::vector<SceneObject*>& tops = Object("card").GetScene()->Top().Children();
  // New particles are appended at the top of the scene in the order of their definitions, so they
  // are the last two. A Ref turns false once its object is destroyed, which the later checks rely
  // on.
  const Ref<SceneObject> brief = tops[tops.size() - 2], lasting = tops.back();
  EXPECT_EQ(brief->WorldPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(brief->GetPlacement().rotation, Vec3(0, 90, 0));
  EXPECT_EQ(lasting->WorldPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(lasting->GetPlacement().rotation, Vec3(0, 0, 30));
  // 0.9 s lies past the 0.5 s of the brief dust but short of the 1 s for which the caller is held.
  Client().StepFor(900ms);
  EXPECT_FALSE(playing.HasEnded());
  EXPECT_FALSE(brief);
  Client().StepFor(10s);
  EXPECT_TRUE(playing.HasEnded());
  EXPECT_TRUE(lasting);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
