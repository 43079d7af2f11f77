#include "engine/container/container.h"
#include "engine/controls/button.h"
#include "engine/reactive/observable.h"
#include "engine/routines/routines.h"
#include "engine/scene/stage.h"
#include "engine/ui/text.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

struct Tower {
  int rings = 0;
};

struct TowerInstaller final : Component, IInstaller {
  void InstallBindings(Bindings& bindings) override { bindings.Single<Tower>(); }
};

// Leans on all that a component can count on.
class Gong final : public Probe {
 public:
  // Ring uses the Text without a null check, so it relies on this rule.
  static void Declare(ComponentRules& rules) { rules.Needs<Text>(); }

  // Touches in turn a needed service, a sibling component, the stage, a routine and the container.
  // The count is read back through the container, so it matches only if that gives the same Tower
  // as tower_.
  void Ring() {
    ++tower_->rings;
    Object().GetComponent<Text>()->SetText("Ding");
    Object().GetStage().MarkChanged();
    Routines().Start([]() -> Routine { co_await NextFrame(); });
    rings_in_container_ = Object().GetContainer().Resolve<Tower>()->rings;
  }
  int RingsInContainer() const { return rings_in_container_; }

 private:
  Need<Tower> tower_{this};
  int rings_in_container_ = 0;
};

class RefTest : public StageTest {
 protected:
  RefTest() {
    install_ = [](Installation& game) { game.Components<Gong, TowerInstaller>(); };
    Write("scenes/Entry.xml", "<scene><object><TowerInstaller/></object></scene>");
  }
};

TEST_F(RefTest, CallsOnAMissingComponentDoNothingAndHaveAllThatTheyRelyOn) {
  Client();
  const Ref<Gong> bell;
  EXPECT_EQ(MessageOf<std::logic_error>([&] { bell->Ring(); }), "The Gong is gone, or was never set.");

  // Tower is bound in Entry alone, so the same call threw before and works from here on, even with
  // Empty loaded later.
  Scene& entry = Get<Scenes>().LoadAtOnce("Entry");
  Get<Scenes>().LoadAtOnce("Empty");
  const std::size_t alive = Referable::LiveCount();
  Gong& stand_in = *bell;
  stand_in.Ring();
  EXPECT_EQ(stand_in.RingsInContainer(), 1);
  EXPECT_EQ(entry.GetContainer().Resolve<Tower>()->rings, 1);
  EXPECT_TRUE(stand_in.IsGone() && stand_in.Object().IsGone() && !bell);
  stand_in.SetEnabled(true);
  stand_in.Object().SetActive(true);
  stand_in.Destroy();
  EXPECT_EQ(Referable::LiveCount(), alive);
  Client().Step();
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(RefTest, WhatAMissingComponentGivesStaysSilent) {
  Client();
  const Ref<Button> button;
  const Subscription listening = button->Clicked().Subscribe([&] { diary_.Note("clicked"); });
  button->Click();
  Subscription([&] { diary_.Note("ended"); }).AddTo(button->Lifetime());
  EXPECT_EQ(diary_.Take(), "ended");
}

TEST_F(RefTest, NothingStandsInForASceneOrAnInterface) {
  Client();
  EXPECT_EQ(MessageOf<std::logic_error>([] { Ref<Scene>()->GetContainer(); }), "The Scene is gone, or was never set.");
  EXPECT_EQ(MessageOf<std::logic_error>([] { Ref<IInstaller>().operator*(); }),
            "The IInstaller is gone, or was never set.");
  EXPECT_EQ(MessageOf<std::logic_error>([] { Ref<Component>()->Destroy(); }),
            "The Component is gone, or was never set.");
  EXPECT_EQ(&Ref<SceneObject>()->GetStage(), &Get<Stage>());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
