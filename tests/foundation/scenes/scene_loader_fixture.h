/*
 * Runs the real scene loader over small scenes written as text and lets a test read back the order
 * in which their hooks ran. Hooks notes its calls in the diary, the fixture writes scenes that
 * contain it, and Start, Finish and Run drive the loader's routines by stepping the client. A test
 * calls Begin before its own requests, because that configures the loader, prepares the loading
 * scene and activates A.
 */
#pragma once

#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/config/config_service.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/install.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/scenes/scene_init_manager.h"
#include "foundation/scenes/scene_loading_options.h"
#include "support/log_book.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {

// Notes its hooks as "prepare name", "activate name" and "clean name". Those that are routines take three frames.
class Hooks final : public Component,
                    public IPreActivationBehaviour,
                    public IActivationBehaviour,
                    public ICleanupBehaviour {
 public:
  static void Describe(Fields<Hooks>& fields) { fields("failsTo", &Hooks::fails_to_); }

  Routine PreActivation() override { return Slowly("prepare"); }
  void Activation() override { Do("activate"); }
  Routine Cleanup() override { return Slowly("clean"); }

 private:
  void OnDestroy() override { Do("unload"); }

  // The name is taken by value because the routine outlives the call: a reference to the temporary
  // made from "prepare" would dangle once the routine is resumed.
  Routine Slowly(std::string hook) {
    for (int i = 0; i < 3; ++i) co_await NextFrame();
    Do(hook);
  }
  void Do(const std::string& hook) {
    // Throws before the note, so a hook that fails leaves no entry in the diary.
    if (hook == fails_to_) throw std::runtime_error("cannot " + hook);
    diary_->Note(Format("{0} {1}", hook, Object().Name()));
  }

  Need<Diary> diary_{this};
  std::string fails_to_;
};

// The real loader, with a bare loading screen and the main scenes A, B and C.
class SceneLoaderTest : public StageTest {
 protected:
  SceneLoaderTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.Components<Hooks>();
      game.Instance(&log_).As<IGameLogger>();
    };
    Write("scenes/LoadingScene.xml", R"(<scene><object/><canvas name="loadingScreen" sortingOrder="1">
      <LoadingScreenViewModel/><ViewModelBinding bindingName="LoadingScreen"/>
      <label name="loadingText" key=""/><label name="hintText" key=""/>
      <object name="cancelObject"><button name="cancelButton"/></object></canvas></scene>)");
    for (const auto name : {"A", "B", "C"}) WriteScene(name);
  }

  // Tests call it again for A or B to put in a hook that fails, which must happen before that
  // scene is loaded. The name goes into the canvas and the label: B notes "prepare B" and shows
  // "scene B".
  void WriteScene(std::string_view name, std::string_view fails_to = "") {
    Write(Format("scenes/{0}.xml", name), Format(R"(<scene><camera/><canvas name="{0}" mode="Camera" camera="camera">
      <SceneInitManager preActivationBehaviours="." activationBehaviours="." cleanupBehaviours="."
                        canvases="." cameras="camera" audioListener="camera"/>
      <Hooks failsTo="{1}"/><label text="scene {0}"/></canvas></scene>)",
                                                 name, fails_to));
  }

  ISceneLoader& Loader() { return Get<ISceneLoader>(); }
  RoutineHandle Start(Routine routine) { return Get<IRoutineRunner>().StartRoutine(std::move(routine)); }
  // Hands the routine back so that a caller can go on to read its Error().
  RoutineHandle Finish(const RoutineHandle& routine) {
    Client().StepUntil([&] { return routine.HasEnded(); }, 2s);
    return routine;
  }
  RoutineHandle Run(Routine routine) { return Finish(Start(std::move(routine))); }

  // With A on the screen.
  void Begin() {
    Loader().Configure(options_, config_);
    Run(Loader().PrepareLoadingScene());
    Run(Loader().ActivateScene("A", false));
    // Drops what the hooks of A noted on the way, so that the expected events begin with a test's
    // own requests.
    diary_.Take();
  }

  // Must stay above config_, which is built from log_ and documents_, since members are
  // initialised in the order of their declaration.
  LogBook log_;
  BehaviourSubject<Shared<const Json>> documents_{std::make_shared<const Json>(Json::Object())};
  ConfigService config_{log_, documents_};
  SceneLoadingOptions options_;
};

}  // namespace OrvikGames::Tamsic
