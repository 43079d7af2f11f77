/*
 * Throws random changes at a scene full of components that themselves make random changes from
 * their callbacks, and checks that the order of callbacks still holds. The test starts one deed
 * per step, and the callbacks this sets off may start others until a shared budget is spent. Each
 * component keeps its own record of its life, which is compared with what the engine reports.
 * After each round the scene is unloaded, and the count of living objects must be back where it
 * began.
 */
#include "engine/random/random.h"
#include "engine/scene/stage.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// Does anything to any object from within its callbacks, and checks that its own come in a lawful order.
class Meddler final : public Component {
 public:
  // Deeds that callbacks may still do, so that a chain of them ends.
  static inline int budget = 0;

  // A component that was already gone when it was initialised is exempt; a real one must have had
  // its destroy callback before its memory is freed.
  ~Meddler() override { EXPECT_TRUE(!is_real_ || is_destroyed_); }

  static void Meddle(Stage& stage, Random& random) {
    const std::vector<Meddler*> all = stage.FindAll<Meddler>(Hidden::Include);
    if (all.empty()) return;
    Meddler& meddler = *random.Pick(all);
    SceneObject &object = meddler.Object(), &other = random.Pick(all)->Object();
    // True more often than false, so deeds that show or add outweigh those that hide or destroy.
    const bool flag = random.Whole(0, 3) > 0;
    // An object is not moved under itself or its own descendants, as such a parent is refused with
    // an exception. Copies are made while there are fewer than 20 components; from then on that
    // deed destroys instead, which holds growth back.
    const std::function<void()> deeds[] = {
        [&] { object.SetActive(flag); },
        [&] { meddler.SetEnabled(flag); },
        [&] { other.IsWithin(object) ? void() : object.SetParent(other); },
        [&] { all.size() < 20 ? void(other.AddCopy(object)) : object.Destroy(); },
        [&] { flag ? void(object.AddComponent<Meddler>()) : meddler.Destroy(); },
        [&] { flag ? void(object.AddChild("new").AddComponent<Meddler>()) : object.Destroy(); },
    };
    random.Pick(deeds)();
  }

  bool BelievesItRuns() const { return runs_; }

 private:
  void OnInitialise() override { is_real_ = !IsGone(); }
  // Each callback checks its precondition and updates the record before Act runs, because the deed
  // in Act can lead to further callbacks on this same component.
  void OnAwake() override { Act(!std::exchange(is_awake_, true) && !is_destroyed_); }
  void OnEnable() override { Act(is_awake_ && !std::exchange(runs_, true) && !is_destroyed_); }
  void OnStart() override { Act(runs_ && !std::exchange(is_started_, true)); }
  void OnUpdate() override { Act(runs_ && is_started_); }
  void OnDisable() override { Act(std::exchange(runs_, false) && !is_destroyed_); }
  // Being awake is not required here: a component that was never active is destroyed without
  // having been woken.
  void OnDestroy() override { Act(!runs_ && !std::exchange(is_destroyed_, true)); }

  void Act(bool is_lawful) {
    EXPECT_TRUE(is_lawful) << LogName();
    // The budget drops before the deed starts, so callbacks nested in it see the smaller number
    // and the chain ends.
    if (budget > 0 && random_->Whole(0, 1) == 0 && budget-- > 0) Meddle(Object().GetStage(), *random_);
  }

  Need<Random> random_{this};
  bool is_real_ = false, is_awake_ = false, runs_ = false, is_started_ = false, is_destroyed_ = false;
};

using ChaosTest = StageTest;

TEST_F(ChaosTest, WhateverCallbacksDoEachComponentHasALawfulLife) {
  Client();
  const std::size_t before = Referable::LiveCount();
  for (int round = 0; round < 150 && !HasFailure(); ++round) {
    Scene& scene = Load("");
    for (int i = 0; i < 8; ++i) scene.Top().AddChild("root").AddComponent<Meddler>();
    for (int step = 0; step < 30; ++step) {
      Meddler::budget = 6;
      Meddler::Meddle(Get<Stage>(), Get<Random>());
      // A frame runs after every third deed only, so changes also pile up between frames.
      if (step % 3 == 0) Client().Step();
      for (const Meddler* const meddler : Get<Stage>().FindAll<Meddler>(Hidden::Include)) {
        ASSERT_EQ(meddler->BelievesItRuns(), meddler->IsEnabled() && meddler->Object().IsActiveInHierarchy());
      }
    }
    // Unloading gets a budget of its own, so that callbacks meddle during the teardown too.
    Meddler::budget = 20;
    Get<Scenes>().Unload("Test");
    Client().Step();
    // With nothing left to spend, the components of the next round are added undisturbed.
    Meddler::budget = 0;
    ASSERT_EQ(Referable::LiveCount(), before);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
