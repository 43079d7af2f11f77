/*
 * Pins down when components are woken, enabled, started, updated, disabled and destroyed, and what
 * happens when callbacks interfere with that. Probes write each callback with the name of their
 * object into a shared diary, and the tests compare what it holds with the exact sequence. Taking
 * the diary empties it, so tests take it once after the setup to leave only the entries of the
 * deed in question. Stepping the client runs frames, which start and update depend on.
 */
#include "engine/device/lifecycle.h"
#include "engine/loop/main_loop.h"
#include "engine/routines/routines.h"
#include "engine/scene/stage.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Adds the callbacks that a Probe leaves out of the diary, so tests that use plain probes have
// shorter sequences to compare.
class Ticker final : public Probe {
  void OnUpdate() override { Note("update"); }
  void OnLateUpdate() override { Note("late"); }
  void OnPause(bool paused) override { Note(paused ? "pause" : "resume"); }
  void OnFocus(bool focused) override { Note(focused ? "focus" : "blur"); }
  void OnQuit() override { Note("quit"); }
};

// Kept apart from Ticker, so that news of relatives appears only in the test about them.
class Relative final : public Probe {
  void OnParentChanged() override { Note("moved"); }
  void OnChildrenChanged() override { Note("children"); }
};

class LifeTest : public StageTest {
 protected:
  LifeTest() {
    install_ = [](Installation& game) { game.Components<Relative, Ticker>(); };
  }
  // a holds b, which holds c; d stands beside a.
  void LoadFamily() {
    Load(R"(<object name="a"><Probe/><object name="b"><Probe/><object name="c"><Probe/></object></object></object>
            <object name="d"/>)");
    // A frame passes so that the start callbacks are over before a test begins.
    Client().Step();
    diary_.Take();
  }
};

TEST_F(LifeTest, CallbacksComeInOrderAndParentsFirst) {
  // The Ticker of "a" is written after its child, yet "a" comes first: the place in the tree
  // decides, not the order of the elements. One kind of callback goes through the whole scene
  // before the next kind begins.
  Load(R"(<object name="a"><object name="b"><Ticker/></object><Ticker/></object><object name="c"><Probe/></object>)");
  EXPECT_EQ(diary_.Take(), "awake a, awake b, awake c, enable a, enable b, enable c");
  Client().Step();
  EXPECT_EQ(diary_.Take(), "start a, start b, start c, update a, update b, late a, late b");
  The<Ticker>("a").SetEnabled(false);
  Client().Step();
  EXPECT_EQ(diary_.Take(), "disable a, update b, late b");
  // "a" was disabled already, so just "b" hears of it; then both are destroyed, parent first.
  Object("a").Destroy();
  EXPECT_EQ(diary_.Take(), "disable b, destroy a, destroy b");
}

TEST_F(LifeTest, AwakeAndStartWaitForTheFirstActivationButDestroyDoesNot) {
  // An inactive object is not woken at all, whereas a disabled component on an active object is
  // woken but not enabled.
  Load(R"(<object name="a" active="false"><Probe/></object><object name="off"><Probe enabled="false"/></object>
          <object name="never" active="false"><Probe/></object>)");
  Client().Step();
  EXPECT_EQ(diary_.Take(), "awake off");
  Object("a").SetActive(true);
  // Shown and hidden again between two frames, the component is enabled and disabled at once but
  // does not start.
  Object("a").SetActive(false);
  Client().Step();
  EXPECT_EQ(diary_.Take(), "awake a, enable a, disable a");
  Object("a").SetActive(true);
  // Two frames bring a single start, and waking is not repeated at the second activation.
  Client().Step(2);
  Object("never").Destroy();
  EXPECT_EQ(diary_.Take(), "enable a, start a, destroy never");
}

TEST_F(LifeTest, WhatIsShownLateInAFrameStartsBeforeItIsDrawn) {
  Load(R"(<object name="row" active="false"><Probe/></object>)");
  // The object appears in the late phase, after the updates of the frame, and must still start
  // before the draw phase of that same frame.
  const Subscription show = Get<MainLoop>().On(FramePhase::LateUpdate, [&] { Object("row").SetActive(true); });
  const Subscription draw = Get<MainLoop>().On(FramePhase::Draw, [&] { diary_.Note("draw"); });
  Client().Step();
  EXPECT_EQ(diary_.Take(), "awake row, enable row, start row, draw");
}

TEST_F(LifeTest, CallbacksMayShowAndHideAndThrow) {
  LoadFamily();
  // The callback hides "b" while the activation is on its way down, so "b" and "c" are not
  // enabled. What it throws is logged as an error and does not reach the caller of SetActive.
  The<Probe>("a").On("enable", [&] {
    Object("b").SetActive(false);
    throw std::runtime_error("slip");
  });
  Object("a").SetActive(false);
  Object("a").SetActive(true);
  EXPECT_EQ(diary_.Take(), "disable a, disable b, disable c, enable a");
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("slip")));
  // An object keeps its own flag when a parent is hidden; only its state in the hierarchy changes.
  EXPECT_TRUE(Object("c").IsActive());
  EXPECT_FALSE(Object("c").IsActiveInHierarchy());

  The<Probe>("b").On("disable", [b = Ref(Object("b"))] { b->SetActive(true); });
  Object("b").SetActive(true);
  diary_.Take();
  Object("b").SetActive(false);
  // "b" is shown again before the change gets to its child, so "c" hears of neither.
  EXPECT_EQ(diary_.Take(), "disable b, enable b");
}

TEST_F(LifeTest, WhatACallbackDoesToItsOwnComponentComesInOrder) {
  struct Case {
    std::string_view moment, deed, events;
  };
  // Hiding or showing from within a callback waits until that callback has returned, so "done"
  // comes before its effect. Destroying takes effect inside the call, so "done" comes last.
  const Case cases[] = {
      {"enable", "hide", "enable x, done, disable x"},
      {"enable", "destroy", "enable x, disable x, destroy x, done"},
      {"disable", "show", "disable x, done, enable x"},
      {"disable", "destroy", "disable x, destroy x, done"},
      {"period ends", "show", "done, disable x, enable x"},
      {"period ends", "destroy", "disable x, destroy x, done"},
  };
  // The order must be the same whether the deed is done to the object or to the component alone.
  for (const bool whole_object : {true, false}) {
    for (const auto& [moment, deed, events] : cases) {
      SceneObject& object = *Load("<object name='x'><Probe/></object>").Top().Find("x");
      Probe& probe = *object.GetComponent<Probe>();
      const auto show = [&](bool on) { whole_object ? object.SetActive(on) : probe.SetEnabled(on); };
      const auto act = [&, &deed = deed] {
        if (deed != "destroy") show(deed == "show");
        if (deed == "destroy") whole_object ? object.Destroy() : probe.Destroy();
        diary_.Note("done");
      };
      // Puts the probe into the opposite state first, so that the call further down really changes
      // something and brings about the moment.
      show(moment != "enable");
      probe.On(std::string(moment), act);
      // The end of a period comes before the disable callback, so showing there still gives a full
      // disable and enable.
      if (moment == "period ends") Subscription(act).AddTo(probe.EnablePeriod());
      diary_.Take();
      show(moment == "enable");
      EXPECT_EQ(diary_.Take(), events) << whole_object;
      EXPECT_EQ(probe.IsActiveAndEnabled(), deed == "show");
      object.Destroy();  // what it has been told to do must not outlive this round
    }
  }
}

TEST_F(LifeTest, AnObjectThatIsDestroyedWhileItHidesIsDisabledAsAWholeFirst) {
  LoadFamily();
  // Destroy is called while "b" and "c" are still enabled; they are disabled before the first
  // destroy callback.
  The<Probe>("a").On("disable", [&] { Object("a").Destroy(); });
  Object("a").SetActive(false);
  EXPECT_EQ(diary_.Take(), "disable a, disable b, disable c, destroy a, destroy b, destroy c");
}

TEST_F(LifeTest, CallbacksThatContradictEachOtherAreStopped) {
  LoadFamily();
  SceneObject& c = Object("c");
  // Each callback undoes what led to it, which would go round for ever; the engine gives up and
  // logs one error.
  The<Probe>("c").On("enable", [&] { c.SetActive(false); });
  The<Probe>("c").On("disable", [&] { c.SetActive(true); });
  c.SetActive(false);
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("without end")));
}

TEST_F(LifeTest, ANewParentDisablesOrEnables) {
  LoadFamily();
  Object("d").SetActive(false);
  // "b" is still active itself but now stands under a hidden parent, so it is disabled together
  // with "c". Moving "c" back under "a" enables it alone.
  Object("b").SetParent(Object("d"));
  Object("c").SetParent(Object("a"));
  EXPECT_EQ(diary_.Take(), "disable b, disable c, enable c");
  // "c" lies below "a" by now, so this would close a circle and is refused.
  EXPECT_THROW(Object("a").SetParent(Object("c")), std::logic_error);
}

TEST_F(LifeTest, RelativesHearWhoComesGoesOrChangesPlaces) {
  Load(
      R"(<object name="a"><Relative/><object name="b"><Relative/><object name="c"><Relative/></object></object></object>
          <object name="d"><Relative/></object>)");
  diary_.Take();
  Object("b").SetParent(Object("d"));
  // The old parent hears first, then the moved object and what it holds, then the new parent.
  EXPECT_EQ(diary_.Take(), "children a, moved b, moved c, children d");
  Object("d").AddChild("e");
  Object("e").SetSiblingIndex(0);
  // The object is in first place already, so nothing is reported. The three entries come from
  // adding, moving and destroying it.
  Object("e").SetSiblingIndex(0);
  Object("e").Destroy();
  EXPECT_EQ(diary_.Take(), "children d, children d, children d");
  Object("d").SetActive(false);
  diary_.Take();
  Object("b").SetParent(Object("a"));
  // Objects that become active by the move are enabled before they hear of it. "d" is hidden and
  // is not told that it lost a child.
  EXPECT_EQ(diary_.Take(), "enable b, enable c, moved b, moved c, children a");
}

TEST_F(LifeTest, WhatADestroyCallbackMovesOutSurvives) {
  LoadFamily();
  const Ref<SceneObject> a = Object("a"), b = Object("b"), c = Object("c");
  const Ref<Probe> probe = The<Probe>("b");
  The<Probe>("a").On("destroy", [&] {
    // References still hold during the destroy callback of the object above, and are empty once
    // Destroy has returned.
    EXPECT_TRUE(a && b && probe);
    c->SetParent(Object("d"));
  });
  a->Destroy();
  // "c" was disabled with the others, then left for an active parent before its turn to be
  // destroyed, so it is enabled again and lives on.
  EXPECT_EQ(diary_.Take(), "disable a, disable b, disable c, destroy a, enable c, destroy b");
  EXPECT_FALSE(a || b || probe);
  EXPECT_EQ(c->Path(), "Test/d/c");
  EXPECT_EQ(Get<Stage>().FindAll<Probe>(Hidden::Include).size(), 1u);
}

TEST_F(LifeTest, ADestroyCallbackMayDestroyWhatIsAbove) {
  LoadFamily();
  The<Probe>("b").On("destroy", [&] { Object("a").Destroy(); });
  Object("b").Destroy();
  // "b" is already being destroyed when "a" goes, so it is not destroyed twice, and "c" still gets
  // its own callback.
  EXPECT_EQ(diary_.Take(), "disable b, disable c, destroy b, disable a, destroy a, destroy c");
  Client().Step();
}

TEST_F(LifeTest, AnObjectCanEndAfterSomeGameTimeHiddenOrNot) {
  LoadFamily();
  // At double speed 990 ms count as 1.98 s of game time, just short of the 2 s; another 20 ms make
  // 2.02 s. Being hidden does not stop the countdown.
  Get<Clock>().SetScale(2);
  Object("b").DestroyAfter(2s);
  Object("a").DestroyAfter(3s);
  Object("b").SetActive(false);
  Client().Step(1, 990ms);
  EXPECT_EQ(diary_.Take(), "disable b, disable c");
  Client().Step(1, 20ms);
  EXPECT_EQ(diary_.Take(), "destroy b, destroy c");
  // "a" goes before its 3 s are over, and the time that passes afterwards must not destroy it
  // again.
  Object("a").Destroy();
  Client().Step(1, 1s);
  EXPECT_EQ(diary_.Take(), "disable a, destroy a");
}

TEST_F(LifeTest, CallsOnWhatIsGoneDoNothing) {
  LoadFamily();
  const Ref<SceneObject> gone = Object("b");
  const Ref<Probe> probe = The<Probe>("b");
  // A destroyed object can still be reached through a plain reference until the next frame, so the
  // calls are tried on it directly first.
  SceneObject& still_in_memory = *gone;
  gone->Destroy();
  diary_.Take();
  const auto try_all = [&](SceneObject& object) {
    object.Destroy();
    object.SetActive(true);
    object.SetParent(Object("d"));
    Object("d").SetParent(object);
    object.SetLocalPosition({1, 2, 3});
    EXPECT_TRUE(object.AddChild("child").IsGone() && object.AddCopy(Object("a")).IsGone());
    EXPECT_TRUE(object.AddComponent<Probe>().IsGone());
    EXPECT_FALSE(object.IsActive() || object.Parent() || object.Find("c") || object.GetComponent<Probe>());
  };
  try_all(still_in_memory);
  Client().Step();
  for (int i = 0; i < 9; ++i) Object("d").AddChild("takes the freed places");
  // After the frame the old reference must not lead to one of the new objects: calls through it do
  // nothing.
  try_all(*gone);
  EXPECT_FALSE(gone);
  probe->Destroy();
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(LifeTest, HidingEndsRoutinesAndOnlyTheSubscriptionsOfOnePeriod) {
  LoadFamily();
  Probe& probe = The<Probe>("b");
  const auto endless = []() -> Routine { co_await Until([] { return false; }); };
  const RoutineHandle routine = probe.Routines().Start(endless());
  // This belongs to the current period and runs once when it ends, while the one below waits for
  // the end of the component.
  Subscription([&] { diary_.Note("period over"); }).AddTo(probe.EnablePeriod());
  Subscription([&] { diary_.Note("life over"); }).AddTo(probe.Lifetime());

  Object("a").SetActive(false);
  EXPECT_EQ(diary_.Take(), "disable a, period over, disable b, disable c");
  EXPECT_TRUE(routine.HasEnded());
  // A hidden component cannot start a routine: the handle has ended from the beginning, and an
  // error is logged.
  EXPECT_TRUE(probe.Routines().Start(endless()).HasEnded());
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("not started")));
  Object("a").SetActive(true);
  EXPECT_FALSE(probe.Routines().Start(endless()).HasEnded());
  diary_.Take();
  probe.Destroy();
  // The old period is not reported a second time, and the life ends after the destroy callback.
  // Just the component was destroyed, so the object remains without any.
  EXPECT_EQ(diary_.Take(), "disable b, destroy b, life over");
  EXPECT_TRUE(Object("b").Components().empty());
}

TEST_F(LifeTest, ARoutineMayDestroyItsOwnObject) {
  LoadFamily();
  Probe& probe = The<Probe>("c");
  probe.Routines().Start([&]() -> Routine {
    co_await NextFrame();
    probe.Object().Destroy();
    probe.Note("goes on");
    co_await NextFrame();
    diary_.Note("never");
  });
  Client().Step(3);
  // A routine that destroys its object runs on to its next co_await and is not resumed after that.
  EXPECT_EQ(diary_.Take(), "disable c, destroy c, goes on c");
}

TEST_F(LifeTest, EnabledComponentsHearOfPauseFocusAndQuit) {
  // The second Ticker is disabled, so it hears none of the four.
  Load(R"(<object name="a"><Ticker/></object><object name="off"><Ticker enabled="false"/></object>)");
  diary_.Take();
  Lifecycle& lifecycle = Get<Lifecycle>();
  lifecycle.SetFocused(false);
  lifecycle.SetPaused(true);
  lifecycle.SetPaused(false);
  lifecycle.Quit();
  lifecycle.Update();
  EXPECT_EQ(diary_.Take(), "blur a, pause a, resume a, quit a");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
