/*
 * Checks how an animated object moves through its states, using its x position to tell which clip
 * is playing and how far it has come. Make shows a card with seven states that share four clips,
 * and XAfter steps the time and reads the position. The clips use separate ranges, so 50 can only
 * be the clip "in" halfway, and 250 the loop "idle" halfway.
 */
#include "foundation/views/state_animation.h"

#include "engine/animation/animation.h"
#include "foundation/views/state_animations.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// The values are positions in the list of animStates in Make, counted from 1, with 0 for no state.
// A change to either order must be made in both.
enum class State { None, In, Idle, Out, Pose, Bare, Ping, Pong };

// Each clip moves its object through a range of its own.
class StateAnimationTest : public StageTest {
 protected:
  StateAnimationTest() {
    install_ = [](Installation& game) { game.Components<StateAnimation>(); };
    Write("clips/in.xml", "<Clip><track field='x' keys='0: 0; 1: 100'/></Clip>");
    Write("clips/idle.xml", "<Clip loop='true'><track field='x' keys='0: 200; 1: 300'/></Clip>");
    Write("clips/out.xml", "<Clip><track field='x' keys='0: 400; 1: 500'/></Clip>");
    Write("clips/pose.xml", "<Clip><track field='x' keys='0: 600'/></Clip>");
  }

  // The mask 10 of Out is 2 + 8, the bits of the second and the fourth state, Idle and Pose. Bare
  // has no clips, and Ping and Pong name each other as the next state.
  StateAnimation& Make(std::string_view attributes = "") {
    Show(Format(R"(<object name="card"><StateAnimation {0}>
      <animStates clips="clips/in" nextState="2"/>
      <animStates clips="clips/idle" queueMode="CompleteOthers"/>
      <animStates clips="clips/in, clips/out" onlyFromStates="10" nextState="5"/>
      <animStates clips="clips/pose"/>
      <animStates nextState="1"/>
      <animStates clips="clips/in" nextState="7"/>
      <animStates clips="clips/out" nextState="6"/>
    </StateAnimation></object>)",
                attributes));
    return The<StateAnimation>("card");
  }

  // To the nearest ten.
  int XAfter(Duration span) {
    Client().StepFor(span);
    // Rounding hides the small differences that come from frame lengths: 247 and 252 both count as
    // 250.
    return static_cast<int>(std::lround(Object("card").GetPlacement().anchored_position.x / 10)) * 10;
  }
};

TEST_F(StateAnimationTest, AStatePlaysAndTheNextFollowsUnlessForcedToInterrupt) {
  StateAnimation& card = Make();
  card.SetAnimationState(DialogAnimState::Show);
  EXPECT_EQ(XAfter(500ms), 50);
  EXPECT_EQ(XAfter(1s), 250);
  // Asking for the state that is already playing does not restart it: 200 ms later the loop has
  // gone on from 250 to 270.
  card.SetAnimationState(State::Idle);
  EXPECT_EQ(XAfter(200ms), 270);
  card.SetAnimationState(State::In, true);
  EXPECT_EQ(XAfter(200ms), 220);
}

TEST_F(StateAnimationTest, IsInProgressNeitherInALoopThatFollowsNorWhileHidden) {
  StateAnimation& card = Make();
  card.SetAnimationState(State::In);
  EXPECT_TRUE(card.IsStateInProgress());
  Client().StepFor(1100ms);
  EXPECT_FALSE(card.IsStateInProgress());

  Object("card").SetActive(false);
  card.SetAnimationState(State::In, true);
  EXPECT_FALSE(card.IsStateInProgress());
}

TEST_F(StateAnimationTest, WhatIsNoStateOrHasNoClipsCannotEvenBeForced) {
  StateAnimation& card = Make();
  // 0 is no state, -1 and 8 lie outside the seven entries, and 5 is Bare, which has no clips.
  for (const int state : {0, -1, 5, 8}) card.SetAnimationState(state, true);
  EXPECT_FALSE(card.IsStateInProgress());
}

TEST_F(StateAnimationTest, AMaskedStateFollowsOnlyThoseOfItsBitsAndNeverNone) {
  StateAnimation& card = Make();
  card.SetAnimationState(State::Out);
  EXPECT_FALSE(card.IsStateInProgress());
  // Ping has the bit 32, which is not in the mask, so Out is refused after it. The jump must also
  // come to an end although Ping and Pong follow each other without end.
  card.SetAnimationStateInstant(State::Ping);
  card.SetAnimationState(State::Out);
  EXPECT_FALSE(card.IsStateInProgress());

  card.SetAnimationState(State::Pose);
  EXPECT_EQ(XAfter(0s), 600);
  card.SetAnimationState(State::Out);
  // Out plays two clips of one second in turn, so 1.5 s is the middle of the second, 400 + 50.
  // Bare, which follows, has no clips, and the card stays at 500.
  EXPECT_EQ(XAfter(1500ms), 450);
  EXPECT_TRUE(card.IsStateInProgress());
  EXPECT_EQ(XAfter(1s), 500);
  EXPECT_FALSE(card.IsStateInProgress());
}

TEST_F(StateAnimationTest, JumpingLeavesTheLastPoseOrTheLoopThatFollows) {
  StateAnimation& card = Make();
  // Forced, because Out may not follow no state by itself.
  card.SetAnimationStateInstant(State::Out, true);
  EXPECT_EQ(XAfter(0s), 500);
  EXPECT_FALSE(card.IsStateInProgress());
  card.SetAnimationStateInstant(State::In);
  // The jump skips "in" and lands in the loop of one second: after 1.3 s it is 0.3 s into its
  // second round, at 230.
  EXPECT_EQ(XAfter(1300ms), 230);
  card.ClearAnimationState();
  EXPECT_EQ(XAfter(300ms), 230);
}

TEST_F(StateAnimationTest, TheDefaultStateIsSetEachTimeThatItIsEnabled) {
  Make("defaultState='3' defaultStateOnEnable='true'");
  // Out starts here although no state came before it, which its mask refuses to an ordinary
  // request. Enabling the card again plays it from the beginning, hence 30 after 300 ms.
  EXPECT_EQ(XAfter(3s), 500);
  Object("card").SetActive(false);
  Object("card").SetActive(true);
  EXPECT_EQ(XAfter(300ms), 30);
}

TEST_F(StateAnimationTest, TheDefaultStateAtTheStartYieldsToOneThatWasSet) {
  const SceneObject& original = Make("defaultState='4' defaultStateOnStart='true'").Object();
  EXPECT_EQ(XAfter(0s), 600);
  SceneObject& copy = Object("canvas").AddCopy(original);
  // Set before the first frame of the copy, so the default, which would put it at 600, comes later
  // and must give way.
  copy.GetComponent<StateAnimation>()->SetAnimationStateInstant(State::Out, true);
  Client().Step();
  EXPECT_EQ(copy.GetPlacement().anchored_position.x, 500);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
