/*
 * Drives an animator on a staged card and reads the outcome from its state name and from the
 * object's anchored x. The fixture writes the clips and the table of states, shows the card and
 * empties the diary, so a test starts in Idle. Parameters act at the next step or Update, while
 * Play poses an active object at once. The key values differ by clip, so x tells which one plays
 * and how far it has got.
 */
#include "engine/animation/animator.h"

#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class AnimatorTest : public StageTest {
 protected:
  AnimatorTest() {
    Write("clips/attack.xml", R"(<Clip speed="2"><track field="x" keys="0: 100; 1: 200"/>
      <event time="1" call="Note" argument="hit"/></Clip>)");
    Write("clips/sway.xml", "<Clip loop='true'><track field='x' keys='0: 0; 1: 10'/></Clip>");
    Write("clips/back.xml", "<Clip><track field='x' keys='0: 700'/></Clip>");
    Write("animators/card.xml", R"(<AnimatorStates>
      <state name="Idle"/>
      <state name="Attack" clip="clips/attack" next="Sway"/>
      <state name="Sway" clip="clips/sway"/>
      <state name="Back" clip="clips/back"/>
      <transition on="Attack" to="Attack"/>
      <transition from="Idle, Sway" when="isFlipped, side > 1" to="Back"/>
      <transition from="Back" when="!isFlipped" to="Idle"/>
    </AnimatorStates>)");
    Show(R"(<object name="card"><Probe/><Animator states="animators/card"/></object>)");
    diary_.Take();
  }

  Animator& Card() { return The<Animator>("card"); }
  float X() { return Object("card").GetPlacement().anchored_position.x; }
};

// The step that uses the trigger spends none of its 300 ms on the new clip, so x is at the first
// key. 250 ms at speed 2 reach 0.5, which gives 150. Of the next 3750 ms, 250 end Attack and 3500
// go to Sway: three rounds and a half, hence 5.
TEST_F(AnimatorTest, ATriggerLeadsToAStateWhoseClipLeadsOn) {
  EXPECT_EQ(Card().StateName(), "Idle");
  EXPECT_FALSE(Card().StateClip());
  Card().SetTrigger(Animator::Hash("Attack"));
  Client().Step(1, 300ms);
  EXPECT_EQ(Card().StateName(), "Attack");
  EXPECT_EQ(Card().StateLength(), 0.5f);
  EXPECT_EQ(X(), 100);
  Client().Step(1, 250ms);
  EXPECT_EQ(X(), 150);
  // The time that the clip leaves over belongs to the next one, which goes round.
  Client().Step(1, 3750ms);
  EXPECT_EQ(diary_.Take(), "hit card");
  EXPECT_EQ(Card().StateName(), "Sway");
  EXPECT_NEAR(X(), 5, 0.01f);
}

TEST_F(AnimatorTest, ConditionsLeadFromTheStatesThatTheyNameWhenAllHold) {
  Card().SetBool("isFlipped", true);
  Card().SetInt("side", 1);
  Client().Step();
  EXPECT_EQ(Card().StateName(), "Idle");
  Card().SetFloat("side", 1.5f);
  // An update of no length still checks the transitions and applies the new state's pose.
  Card().Update(0);
  EXPECT_EQ(Card().StateName(), "Back");
  EXPECT_EQ(X(), 700);
  EXPECT_TRUE(Card().GetBool("isFlipped"));
  EXPECT_EQ(Card().GetFloat("side"), 1.5f);
  EXPECT_EQ(Card().GetInt("side"), 1);
  EXPECT_FALSE(Card().GetBool("other"));

  // A pose that is held leaves the object to others.
  Object("card").Set(&Placement::anchored_position, {5, 0});
  Client().Step();
  EXPECT_EQ(X(), 5);
  Card().SetBool("isFlipped", false);
  Client().Step();
  EXPECT_EQ(Card().StateName(), "Idle");
}

TEST_F(AnimatorTest, ATriggerWaitsUntilItIsUsedOrReset) {
  Card().SetTrigger("Attack");
  Card().ResetTrigger("Attack");
  Client().Step();
  EXPECT_EQ(Card().StateName(), "Idle");

  // A disabled animator accepts a trigger without acting on it. The first step after it is enabled
  // uses the trigger up, so GetBool then reads false.
  Card().SetEnabled(false);
  Card().SetTrigger("Attack");
  Client().Step();
  EXPECT_EQ(Card().StateName(), "Idle");
  Card().SetEnabled(true);
  Client().Step();
  EXPECT_EQ(Card().StateName(), "Attack");
  EXPECT_FALSE(Card().GetBool("Attack"));
}

// Disabling stops the clip's time: two steps of 250 ms leave x at 150, and 125 ms more bring the
// clip to 0.75 and x to 175. Deactivating the object forgets parameters and state instead.
TEST_F(AnimatorTest, SwitchedOffItWaitsAndHiddenItBeginsAnew) {
  EXPECT_FALSE(Card().Play("Atack"));
  EXPECT_TRUE(Card().Play("Attack"));
  EXPECT_EQ(X(), 100);
  Client().Step(1, 250ms);
  Card().SetEnabled(false);
  Client().Step(2, 250ms);
  EXPECT_EQ(X(), 150);
  Card().SetEnabled(true);
  Client().Step(1, 125ms);
  EXPECT_EQ(X(), 175);

  Card().SetBool("isFlipped", true);
  Object("card").SetActive(false);
  EXPECT_FALSE(Card().GetBool("isFlipped"));
  Object("card").SetActive(true);
  EXPECT_EQ(Card().StateName(), "Idle");
  Object("card").SetActive(false);
  // Played on an inactive object, the state is kept, but its pose waits until the object is active
  // again.
  Card().Play("Back");
  EXPECT_EQ(X(), 175);
  Object("card").SetActive(true);
  EXPECT_EQ(X(), 700);
  Card().Rebind();
  EXPECT_EQ(Card().StateName(), "Idle");
}

TEST_F(AnimatorTest, WithoutStatesItOnlyRemembers) {
  Show("<object name='bare'><Animator/></object>");
  Animator& bare = The<Animator>("bare");
  EXPECT_FALSE(bare.IsBound());
  bare.SetBool("isFlipped", true);
  bare.SetTrigger("Attack");
  bare.Update(0);
  bare.Rebind();
  Client().Step();
  EXPECT_FALSE(bare.Play("Idle"));
  EXPECT_EQ(bare.StateName(), "");
  EXPECT_EQ(bare.StateLength(), 0);
}

// The clip in the last case has its single key at 0 and lasts no time, so a state that follows
// itself after it would go round without end.
TEST_F(AnimatorTest, LoadingFindsStatesThatLeadNowhere) {
  const std::pair<const char*, const char*> cases[] = {
      {"", "There must be a state."},
      {"<state name='Idle'/><transition on='x' to='Idel'/>", "Unknown state 'Idel'. Did you mean 'Idle'?"},
      {"<state name='Idle'/><transition from='In' to='Idle'/>", "Unknown state 'In'."},
      {"<state name='A' clip='clips/back' next='A'/>", "Nothing can follow 'A', which takes no time."},
  };
  for (const auto& [states, mistake] : cases) {
    Write("animators/wrong.xml", Format("<AnimatorStates>{0}</AnimatorStates>", states));
    EXPECT_THAT(MistakesOf("<object><Animator states='animators/wrong'/></object>"), testing::HasSubstr(mistake));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
