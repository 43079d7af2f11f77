/*
 * Follows scenes from the request to load them until they are gone, mostly by comparing the diary
 * with an expected order of events. The fixture writes two scenes: Entry binds its own Pool, while
 * Main needs one from a parent. Tests ask Scenes for something, step the client frame by frame and
 * then take the notes, which also empties the diary. NoteEnd turns the end of a load or unload
 * into a note, so that waits show up in the same order.
 */
#include "engine/content/assets.h"
#include "engine/loop/main_loop.h"
#include "engine/routines/routines.h"
#include "engine/scene/stage.h"
#include "engine/ui/image.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Like a pool, it makes objects while the container is built.
class Pool final : public IDisposable, public HasNeeds {
 public:
  // Objects must be gone before the container ends its services; the note tells whether they were.
  void Dispose() override { diary_->Note(probe_->IsGone() ? "pool ends" : "pool ends too early"); }

 private:
  // Runs before the scene's own components are initialised, since the binding is eager. The object
  // that it adds becomes the last root and wakes together with the rest of the scene.
  void OnInitialise() override {
    diary_->Note("pool");
    probe_ = &scene_->Top().AddChild("pooled").AddComponent<Probe>();
  }

  Need<Scene> scene_{this};
  Need<Diary> diary_{this};
  Probe* probe_ = nullptr;
};

struct Installer final : Component, IInstaller {
  void InstallBindings(Bindings& bindings) override { bindings.Single<Pool>().Eager(); }
};

struct BrokenInstaller final : Component, IInstaller {
  void InstallBindings(Bindings& bindings) override {
    bindings.Single([]() -> int { throw std::runtime_error("It breaks."); }).Eager();
  }
};

struct User final : Probe {
  void OnInitialise() override { Note("initialise"); }

  Need<Pool> pool{this};
};

class ScenesTest : public StageTest {
 protected:
  ScenesTest() {
    install_ = [](Installation& game) { game.Components<BrokenInstaller, Installer, User>(); };
    // b is inactive, yet its Installer counts: it binds the Pool that the User of a needs.
    Write("scenes/Entry.xml", R"(<scene><object name="a"><User/></object>
                                        <object name="b" active="false"><User/><Installer/></object></scene>)");
    Write("scenes/Main.xml", R"(<scene><object name="main"><User/></object></scene>)");
  }

  template <class T>
  void NoteEnd(const Observable<T>& wait) {
    wait.Subscribe([this] { diary_.Note("done"); }, [this](const std::exception_ptr& e) { diary_.Note(ToText(e)); })
        .AddTo(waits_);
  }

  Subscriptions waits_;
};

TEST_F(ScenesTest, ComeUpInOrderAndNeverInTheFrameInWhichTheyWereAskedFor) {
  Scenes& scenes = Get<Scenes>();
  // Posted, so that the request comes from within a frame: the first step runs it and brings
  // nothing up, the second loads the scene.
  Get<MainLoop>().Post([&] { NoteEnd(scenes.Load("Entry")); });
  Client().Step();
  EXPECT_EQ(diary_.Take(), "");
  EXPECT_FALSE(scenes.Find("Entry"));
  Client().Step();
  // b is initialised but neither wakes nor starts, as it is inactive. The wait ends after the
  // enabling and before the first start.
  EXPECT_EQ(diary_.Take(),
            "pool, initialise a, initialise b, awake a, awake pooled, enable a, enable pooled, done, start a, "
            "start pooled");
  EXPECT_THAT(scenes.Find("Entry")->Roots(), ElementsAre(&Object("a"), &Object("b"), &Object("pooled")));
  EXPECT_EQ(Object("b").GetScene(), scenes.Find("Entry"));
  EXPECT_TRUE(scenes.Exists("Main"));
  EXPECT_FALSE(scenes.Exists("Other"));
}

TEST_F(ScenesTest, OneThatWasBuiltAheadSleepsUntilItsLoadOrIsDropped) {
  Scenes& scenes = Get<Scenes>();
  const std::size_t alive = Referable::LiveCount();
  Subscription prepared = scenes.Prepare("Main");
  Client().Step(2);
  EXPECT_GT(Referable::LiveCount(), alive + 2);
  prepared.Dispose();
  Client().Step();
  EXPECT_EQ(Referable::LiveCount(), alive);

  prepared = scenes.Prepare("Main");
  Client().Step(2);
  EXPECT_FALSE(scenes.Find("Main"));
  EXPECT_EQ(diary_.Take(), "");
  // The scene was read when it was prepared, so this text does not reach the load below.
  Write("scenes/Main.xml", "It is not read again.");
  Scene& parent = scenes.LoadAtOnce("Entry");
  Client().Step();
  diary_.Take();
  // Needs are met at this point and not in Prepare, which had no parent to give it a Pool. Once
  // the load is asked for, dropping the preparation no longer cancels it.
  NoteEnd(scenes.Load("Main", {.parent = parent}));
  prepared.Dispose();
  Client().Step(2);
  EXPECT_EQ(diary_.Take(), "initialise main, awake main, enable main, done, start main");
}

TEST_F(ScenesTest, ALargeOneIsBuiltOverSeveralFramesAndCanBeGivenUp) {
  std::string objects;
  for (int i = 0; i < 1200; ++i) objects += "<object/>";
  Write("scenes/Large.xml", Format("<scene>{0}</scene>", objects));
  NoteEnd(Get<Scenes>().Load("Large"));
  // Two frames are not enough for 1200 objects, so the unload meets a load that is still under
  // way: the load ends with an error, the unload normally.
  Client().Step(2);
  NoteEnd(Get<Scenes>().Unload("Large"));
  Client().Step(3);
  EXPECT_EQ(diary_.Take(), "std::runtime_error: The scene 'Large' was unloaded before it was ready., done");

  NoteEnd(Get<Scenes>().Load("Large"));
  Client().StepUntil([&] { return Get<Scenes>().Find("Large"); });
  EXPECT_EQ(Get<Scenes>().Find("Large")->Roots().size(), 1200u);
}

TEST_F(ScenesTest, AFailureEndsTheWaitAndLeavesNothing) {
  Client();
  const std::size_t before = Referable::LiveCount();
  const std::pair<const char*, const char*> cases[] = {
      {"Entyr", "Unknown scene 'Entyr'. Did you mean 'Entry'?"},
      {"Main", "scenes/Main.xml: Main/main: User needs Pool, which is not bound."}};
  for (const auto& [name, reason] : cases) {
    NoteEnd(Get<Scenes>().Load(name));
    Client().Step();
    EXPECT_THAT(diary_.Take(), testing::EndsWith(reason));
    EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr(reason)));
    EXPECT_FALSE(Get<Scenes>().Find(name));
    EXPECT_EQ(Referable::LiveCount(), before);
  }
}

TEST_F(ScenesTest, AStepOfTheStartThatFailsDoesNotKeepTheLaterOnesFromRunning) {
  install_ = [](Installation& game) {
    game.AtStart([](Diary&) { throw std::runtime_error("It breaks."); });
    game.AtStart([](Diary& diary) { diary.Note("later"); });
  };
  Installation::Start(Client().GetEngine().Services());
  EXPECT_EQ(diary_.Take(), "later");
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("It breaks.")));
}

TEST_F(ScenesTest, WhatABindingHasMadeEndsInsideAContainerThatFails) {
  // Pool has already added its object when the second binding throws, so that object has to go
  // too, and at once: the step below adds no note.
  EXPECT_THROW(Load("<Installer/><BrokenInstaller/>"), std::runtime_error);
  EXPECT_THAT(diary_.Take(), testing::EndsWith("destroy pooled"));
  Client().Step();
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(ScenesTest, AChildUsesTheServicesOfItsParentAndGoesBeforeIt) {
  Scenes& scenes = Get<Scenes>();
  const Ref<Scene> entry = scenes.LoadAtOnce("Entry");
  scenes.LoadAtOnce("Main", {.parent = entry});
  diary_.Take();
  NoteEnd(scenes.Unload("Entry"));
  EXPECT_FALSE(scenes.Find("Main"));
  NoteEnd(scenes.Load("Main", {.parent = entry}));
  Client().Step();
  // b was never enabled, hence it has no disable note. Pool ends after its own object is
  // destroyed, and the load that named the dying Entry as its parent fails.
  EXPECT_THAT(diary_.Take(),
              testing::ContainsRegex("disable main, destroy main, disable a, disable pooled, destroy a, "
                                     "destroy b, destroy pooled, pool ends, .*before it was ready., done"));
  EXPECT_FALSE(entry);
}

TEST_F(ScenesTest, ARoutineMayUnloadItsOwnSceneAndObjectsCanOutliveIt) {
  Scenes& scenes = Get<Scenes>();
  Load(R"(<object name="splash"><Probe/><object name="kept"><Probe/></object></object>)");
  // Moved out of Test, kept survives the unload and from then on gets the container of the engine.
  Object("kept").SetParent(scenes.Lasting().Top());
  The<Probe>("splash").Routines().Start([&]() -> Routine {
    const Ref<Scene> entry = co_await scenes.Load("Empty");
    diary_.Take();
    diary_.Note(entry->Name());
    // Unloading Test destroys splash, which runs this routine, so it ends here and is not resumed.
    co_await scenes.Unload("Test");
    diary_.Note("never");
  });
  Client().Step(3);
  EXPECT_EQ(diary_.Take(), "Empty, disable splash, destroy splash");
  EXPECT_EQ(&Object("kept").GetContainer(), &Client().GetEngine().Services());
}

TEST_F(ScenesTest, ASceneOfABundleGoesWithIt) {
  Write("AssetBundles/pack/art/own.svg", R"(<svg width="4" height="4"></svg>)");
  Write("AssetBundles/pack/scenes/Packed.xml", R"(<scene><image name="x" sprite="art/own"/><label/></scene>)");
  Get<Scenes>().LoadAtOnce("Packed", {.bundle = Get<Assets>().OpenBundle("pack")});
  // Holding the sprite does not hold its texture, which goes with the bundle.
  const auto sprite = The<Image>("x").GetSprite();
  ASSERT_TRUE(sprite->GetTexture());
  Get<Assets>().DropBundle("pack");
  Client().Step();
  EXPECT_FALSE(Get<Scenes>().Find("Packed"));
  EXPECT_FALSE(sprite->GetTexture());
}

TEST_F(ScenesTest, ASceneIsFoundInAnyOpenBundleAndGoesWithIt) {
  Write("AssetBundles/pack/scenes/Packed.xml", R"(<scene><object name="x"/></scene>)");
  Scenes& scenes = Get<Scenes>();
  EXPECT_FALSE(scenes.Exists("Packed"));
  Get<Assets>().OpenBundle("pack");
  EXPECT_TRUE(scenes.Exists("Packed"));
  // No bundle is named here; the scene is found because pack is open.
  scenes.LoadAtOnce("Packed");
  Get<Assets>().DropBundle("pack");
  Client().Step();
  EXPECT_FALSE(scenes.Find("Packed"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
