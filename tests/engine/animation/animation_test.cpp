/*
 * Tests the component that plays clips: fields moved along tracks, events called at their times,
 * queues, loops, and the checks made when a scene is loaded. The fixture writes two clips and
 * shows an object "x" that has both, then notes each finished clip in the diary next to the events
 * its probe receives. Time passes by steps of chosen length, so a single long frame can cover
 * several events or clips, and the diary shows their order.
 */
#include "engine/animation/animation.h"

#include "engine/loop/main_loop.h"
#include "engine/ui/image.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// Stands for a component that relies on an event of a clip. It says so while a scene is checked,
// so a clip without that event is found at loading.
struct Waiter final : Component {
  void Verify(IMistakes& mistakes) const override {
    Object().GetComponent<Animation>()->ExpectEvent(mistakes, "slide", "OnShown");
  }
};

class AnimationTest : public StageTest {
 protected:
  AnimationTest() {
    install_ = [](Installation& game) { game.Components<Waiter>(); };
    // The clips are written before the scene that names them is shown. "slide" lasts 1 s and lists
    // its events out of order on purpose, as they must be called by time. "spin" runs at speed 2,
    // so a round takes half a second.
    Write("clips/slide.xml", R"(<Clip>
      <track field="x" keys="0: 100; 1: 200"/>
      <track object="icon" field="Image.colour" keys="0: #FFFFFF; 1: #FFFFFF00"/>
      <track object="icon" field="active" keys="0: true; 0.75: false jump"/>
      <event time="1" call="Note" argument="last"/><event time="0" call="Note" argument="first"/>
      <event time="0.5" call="Note" argument="half"/></Clip>)");
    Write("clips/spin.xml", R"(<Clip loop="true" length="1" speed="2">
      <track field="y" keys="0: 0; 1: 100"/><event time="0.5" call="Note" argument="round"/></Clip>)");
    Show(R"(<object name="x"><Probe/><Animation clip="clips/slide" clips="clips/spin"/><image name="icon"/></object>)");
    diary_.Take();
    Player().OnFinished() += [this](const Clip& clip) { diary_.Note(clip.name); };
  }

  Animation& Player() { return The<Animation>("x"); }
  Vec2 Position() { return Object("x").GetPlacement().anchored_position; }
};

TEST_F(AnimationTest, AnEventCanCallWhatLiesBelow) {
  Write("clips/call.xml", R"(<Clip><event time="0.1" object="below" call="Note" argument="called"/></Clip>)");
  Object("x").AddChild("below").AddComponent<Probe>();
  // The new probe notes its own start during this frame; the notes are dropped so that just the
  // clip's remain.
  Client().Step();
  diary_.Take();
  Player().PlayClip(Get<Assets>().Get<Clip>("clips/call"));
  Client().StepFor(200ms);
  EXPECT_EQ(diary_.Take(), "called below, clips/call");
}

TEST_F(AnimationTest, WhatOnlyRepeatsItselfRestsOutOfSight) {
  Write("clips/sway.xml", R"(<Clip loop="true" length="1"><track field="y" keys="0: 0; 1: 100"/></Clip>)");
  Player().PlayClip(Get<Assets>().Get<Clip>("clips/sway"));
  Client().Step(1, 300ms);
  Object("x").Parent()->SetOutOfSight(true);
  Client().Step(1, 500ms);
  // Half a second out of sight is not made up for: y stays at 30, and 200 ms in sight lead to 50.
  EXPECT_FLOAT_EQ(Position().y, 30);
  Object("x").Parent()->SetOutOfSight(false);
  Client().Step(1, 200ms);
  EXPECT_FLOAT_EQ(Position().y, 50);

  // Somebody waits for the end of the others.
  Object("x").Parent()->SetOutOfSight(true);
  // With a clip queued the loop must go on unseen, or the queue would never get its turn. The
  // round has 0.5 s left and "slide" takes 1 s, so 1.7 s are enough.
  Player().Queue("slide");
  Client().StepFor(1700ms);
  EXPECT_EQ(Position().x, 200);
}

TEST_F(AnimationTest, MovesFieldsInGameTimeAndTellsOfTheEnd) {
  Player().Play();
  EXPECT_EQ(Position().x, 100);
  Get<Clock>().SetScale(2);
  Player().SetSpeed(0.25f);
  // Clip time is 0.5 s x 2 x 0.25 = 0.25 s, which gives x = 125 and an alpha of 0.75. The 1.5 s
  // below add 0.75 s and reach the end exactly.
  Client().Step(1, 500ms);
  EXPECT_EQ(Position().x, 125);
  EXPECT_EQ(The<Image>("icon").GetColour().alpha, 0.75f);
  EXPECT_EQ(diary_.Take(), "first x");

  Client().StepFor(1500ms);
  EXPECT_EQ(Position().x, 200);
  EXPECT_FALSE(Object("icon").IsActive());
  EXPECT_FALSE(Player().IsPlaying());
  EXPECT_EQ(diary_.Take(), "half x, last x, clips/slide");
}

TEST_F(AnimationTest, ALongFramePassesEveryEventInOrderAndGoesOnIntoWhatIsQueued) {
  Player().Play("slide");
  Player().Queue("spin");
  // The fields must stand as they do at the time of the event, even when one frame runs far past
  // it.
  The<Probe>("x").On("half", [&] { EXPECT_EQ(Position().x, 150); });
  // "slide" uses 1 s, and the other 1.125 s at speed 2 are 2.25 s of "spin": two full rounds with
  // an event in each, then y = 25.
  Client().Step(1, 2125ms);
  EXPECT_EQ(diary_.Take(), "first x, half x, last x, clips/slide, round x, round x");
  EXPECT_EQ(Position().y, 25);

  Player().Queue("slide");
  // The round stands at 0.25, and 0.375 s at speed 2 are the 0.75 it lacks. It ends on the spot,
  // and the queued clip calls its event at 0 in the same frame.
  Client().Step(1, 375ms);
  EXPECT_EQ(diary_.Take(), "round x, clips/spin, first x");
}

TEST_F(AnimationTest, AClipLosesNothingToTheFrameInWhichItBegins) {
  // Play is called within the frame of 5 s. That time passed before the clip began, so it must not
  // be counted.
  Get<MainLoop>().Post([&] { Player().Play(); });
  Client().Step(1, 5s);
  EXPECT_EQ(Position().x, 100);
}

TEST_F(AnimationTest, AnEventMayStopReplaceOrDestroy) {
  // In each case the rest of the 3 s frame must call nothing more: neither "last" nor, for the
  // clip that replaces it, "round". Destroying comes last because the object is gone afterwards.
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[&] { Player().Stop(); }, "first x, half x"},
      {[&] { Player().Play("spin"); }, "first x, half x"},
      {[&] { Object("x").Destroy(); }, "first x, half x, disable x, destroy x"}};
  std::function<void()> at_half;
  The<Probe>("x").On("half", [&] { at_half(); });
  for (const auto& [action, events] : cases) {
    at_half = action;
    Player().Play();
    Client().Step(1, 3s);
    EXPECT_EQ(diary_.Take(), events);
  }
}

TEST_F(AnimationTest, APoseCallsNothingAndHidingEndsWhatPlays) {
  // Sampling sets the fields for 0.6 s but calls no events, although those at 0 and 0.5 lie before
  // it; the diary further down has no trace of them.
  Player().Sample(*Player().FindClip("slide"), 0.6f);
  Client().Step();
  EXPECT_FLOAT_EQ(Position().x, 160);
  Player().Play("spin");
  Object("x").SetActive(false);
  EXPECT_FALSE(Player().IsPlaying());

  // A clip begun on a hidden object waits. The 9 s do not count, and it starts from 0 once the
  // object is shown.
  Player().Play("slide");
  Client().Step(1, 9s);
  Object("x").SetActive(true);
  Client().Step();
  EXPECT_EQ(diary_.Take(), "disable x, enable x, first x");

  Player().Play("slid");
  EXPECT_THAT(Client().TakeErrors(), ElementsAre("There is no clip 'slid'."));
  // An unknown name is logged and leaves the current clip playing.
  EXPECT_TRUE(Player().IsPlaying());
}

TEST_F(AnimationTest, AClipIsToFinishWhileItPlaysOrWaitsOnAShownObjectUnlessItLoops) {
  EXPECT_FALSE(Player().HasClipToFinish());
  Player().Play("spin");
  EXPECT_FALSE(Player().HasClipToFinish());
  Player().Queue("slide");
  Player().Queue("spin");
  EXPECT_TRUE(Player().HasClipToFinish());
  // "spin" finishes its round at 0.5 s and "slide" plays until 1.5 s, so after 1 s there is still
  // something to finish. After 2 s just the loop is left.
  Client().StepFor(1s);
  EXPECT_TRUE(Player().HasClipToFinish());
  Client().StepFor(1s);
  EXPECT_FALSE(Player().HasClipToFinish());

  Object("x").SetActive(false);
  Player().Play("slide");
  EXPECT_FALSE(Player().HasClipToFinish());
  Object("x").SetActive(true);
  EXPECT_TRUE(Player().HasClipToFinish());
}

TEST_F(AnimationTest, LoadingFindsAClipThatDoesNotFit) {
  const std::pair<const char*, const char*> cases[] = {
      {"<Probe/><image name='ikon'/>", "clips/slide: Unknown object 'icon'. Did you mean 'ikon'?"},
      {"<Probe/><object name='icon'/>", "clips/slide: Unknown component 'Image'."},
      {"<image name='icon'/>", "clips/slide: Unknown operation 'Note'."},
      {"<Probe/><image name='icon'/><Waiter/>", "The clip 'clips/slide' never calls 'OnShown', which is waited for."},
  };
  for (const auto& [rest, mistake] : cases) {
    // The component stands on the second line of the scene, hence the 2 in each message. The cases
    // lack, in turn, the object, its component, the operation that the events call, and the event
    // that is waited for.
    EXPECT_THAT(MistakesOf(Format("<object>\n<Animation clip='clips/slide'/>{0}</object>", rest)),
                testing::StartsWith(Format("scenes/Test.xml:2: {0}", mistake)));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
