/*
 * Checks the order of a scene change, what is seen and heard during it, and what remains when
 * requests overlap or fail. The tests start with A on the screen, ask the loader for changes, step
 * frames until these are done, and compare the visible texts with the diary or the log. An
 * ordinary change prepares the new scene, cleans and unloads the old one, and activates the new
 * one last.
 */
#include "engine/audio/audio_source.h"
#include "engine/ui/canvas.h"

#include "scene_loader_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

TEST_F(SceneLoaderTest, TheOldSceneIsCleanedUpAndUnloadedBehindTheLoadingScreen) {
  Begin();
  // Begin empties the diary but not the log, so the steps of activating A would otherwise be
  // listed before those of B.
  log_.Take();
  const RoutineHandle change = Start(Loader().ActivateScene("B", true));
  // The condition is evaluated repeatedly while the change is under way, so the loading screen is
  // checked at each of these moments. Waiting ends when the label of B is the sole text.
  Client().StepUntil([&] {
    EXPECT_TRUE(Client().IsShown("loadingScreen"));
    return Client().Texts() == std::vector<std::string>{"scene B"};
  });
  Finish(change);
  EXPECT_FALSE(Client().IsShown("loadingScreen"));
  EXPECT_EQ(diary_.Take(), "prepare B, clean A, unload A, activate B");
  EXPECT_THAT(log_.Take(LogLevel::Info),
              ElementsAre("SceneLoader::ActivateScene: Attempting to activate 'B'...",
                          "SceneLoader::ActivateScene: 'B' hasn't already started loading...",
                          "SceneLoader::StartLoadingScene: Attempting to start loading 'B'...",
                          "SceneLoader::ActivateScene: Waiting for 'B' to be ready...'",
                          "SceneLoader::StartLoadingScene: 'B' loaded. Preparing for pre activation...",
                          "SceneLoader::StartLoadingScene: 'B' will now pre activate...",
                          "SceneLoader::StartLoadingScene: 'B' ready to activate.",
                          "SceneLoader::ActivateScene: 'B' ready. Activating...",
                          "SceneLoader::ActivateScene: Unloading 'A'", "SceneLoader::ActivateScene: 'B' activated."));
}

TEST_F(SceneLoaderTest, ASceneThatWaitsIsNeitherSeenNorHeardAndIsLoadedOnlyOnce) {
  Begin();
  const RoutineHandle load = Start(Loader().StartLoadingScene("B", false));
  Client().StepUntil([&] {
    EXPECT_THAT(Client().Texts(), ElementsAre("scene A"));
    return load.HasEnded();
  });
  const AudioListener& ears = *Get<Scenes>().Find("B")->Top().FindBelow<AudioListener>();
  EXPECT_FALSE(ears.IsEnabled());
  // Of these four requests one does any work: the first finds B loading, the second activates it,
  // and the last two find it activated. Hence three messages and a single pass through the hooks.
  Run(Loader().StartLoadingScene("B", false));
  Run(Loader().ActivateScene("B", false));
  EXPECT_TRUE(ears.IsEnabled());
  Run(Loader().ActivateScene("B", false));
  Run(Loader().StartLoadingScene("B", false));
  EXPECT_EQ(diary_.Take(), "prepare B, clean A, unload A, activate B");
  EXPECT_THAT(log_.Take(), ElementsAre(EndsWith("'B' = Scene already loading."),
                                       "SceneLoader::ActivateScene: 'B' = Scene already activated.",
                                       "SceneLoader::StartLoadingScene: 'B' = Scene already activated."));
}

// A request is a letter for what it asks, and one for its scene. Those of one test are all made in one frame.
struct Race {
  // The first letter is l to start loading, a to activate or c to cancel, followed by the scene;
  // "u" unloads the present scene and names none. The other fields are the expected diary, the
  // texts visible at the end and the messages at error level.
  std::vector<std::string_view> requests;
  std::string events;
  std::vector<std::string> texts;
  std::vector<std::string> errors = {};
};

// GoogleTest finds this through the namespace of Race, so it must stay beside it. The requests
// alone are enough to tell the cases apart in the output.
void PrintTo(const Race& race, std::ostream* out) {
  *out << testing::PrintToString(race.requests);
}

class SceneRaceTest : public SceneLoaderTest, public testing::WithParamInterface<Race> {};

TEST_P(SceneRaceTest, RequestsTakeTurnsAndLeaveNoSceneBehind) {
  Begin();
  std::vector<RoutineHandle> running;
  for (const std::string_view request : GetParam().requests) {
    // For "u" this is empty, since substr accepts a start equal to the length.
    const std::string scene(request.substr(1));
    running.push_back(Start(request[0] == 'l'   ? Loader().StartLoadingScene(scene, true)
                            : request[0] == 'a' ? Loader().ActivateScene(scene, true)
                            : request[0] == 'c' ? Loader().CancelLoadingScene(scene)
                                                : Loader().UnloadCurrentScene()));
  }
  // Waiting inside the loop above would let each request end before the next begins, and nothing
  // would overlap.
  for (const RoutineHandle& request : running) Finish(request);
  EXPECT_EQ(diary_.Take(), GetParam().events);
  EXPECT_EQ(Client().Texts(), GetParam().texts);
  EXPECT_EQ(log_.Take(LogLevel::Error), GetParam().errors);
}

// A scene that is dropped while it waits is unloaded without being cleaned: "lB", "aC" gives
// "prepare B, unload B" before C is prepared. An activation that follows a cancel wins, so "lB",
// "cB", "aB" logs that nothing is being loaded and still ends in B. Two activations run one after
// the other in full, as in "aB", "aA". After "u" even A has to be prepared again.
INSTANTIATE_TEST_SUITE_P(
    , SceneRaceTest,
    testing::Values(
        Race{{"lB", "aB"}, "prepare B, clean A, unload A, activate B", {"scene B"}},
        Race{{"aB", "aB"}, "prepare B, clean A, unload A, activate B", {"scene B"}},
        Race{{"lB", "cB"}, "prepare B, unload B", {"scene A"}},
        Race{{"lB", "cB", "aB"},
             "prepare B, clean A, unload A, activate B",
             {"scene B"},
             {"SceneLoader::CancelLoadingScene: 'B' = No scene being loaded."}},
        Race{{"lB", "cC"},
             "prepare B",
             {"scene A"},
             {"SceneLoader::CancelLoadingScene: Unable to cancel! 'C' is different to currently loading scene: 'B'"}},
        Race{{"lB", "aC"}, "prepare B, unload B, prepare C, clean A, unload A, activate C", {"scene C"}},
        Race{{"lB", "lC", "lC"}, "prepare B, unload B, prepare C", {"scene A"}},
        Race{{"lB", "aA"}, "prepare B", {"scene A"}},
        Race{{"aB", "aA"},
             "prepare B, clean A, unload A, activate B, prepare A, clean B, unload B, activate A",
             {"scene A"}},
        Race{{"aB", "lC", "aC"},
             "prepare B, clean A, unload A, activate B, prepare C, clean B, unload B, activate C",
             {"scene C"}},
        Race{{"lB", "u", "aA"}, "prepare B, unload B, unload A, prepare A, activate A", {"scene A"}}));

TEST_F(SceneLoaderTest, ASceneThatCannotBeLoadedFailsItsActivationAndThePresentOneStays) {
  WriteScene("B", "prepare");
  Begin();
  for (const auto& [scene, why] : {std::pair("B", "cannot prepare"), std::pair("Nowhere", "Unknown scene")}) {
    // The same reason must arrive in three places: the error of the routine, a single log entry
    // and the errors of the client.
    const std::exception_ptr error = Run(Loader().ActivateScene(scene, true)).Error();
    EXPECT_THAT(ToText(error), HasSubstr(why));
    EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr(why)));
    EXPECT_THAT(Client().TakeErrors(), Contains(HasSubstr(why)));
    EXPECT_THAT(Client().Texts(), ElementsAre("scene A"));
    EXPECT_FALSE(Client().IsShown("loadingScreen"));
  }
  // B was loaded and then removed, which its OnDestroy notes. Its "prepare" threw before the note,
  // and Nowhere has no hooks at all.
  EXPECT_EQ(diary_.Take(), "unload B");

  Run(Loader().StartLoadingScene("B", true));
  EXPECT_FALSE(Client().IsShown("loadingScreen"));
  // The file of B is replaced after two failed loads, so the activation below succeeds only if the
  // loader does not hold on to the failed scene.
  WriteScene("B");
  EXPECT_FALSE(Run(Loader().ActivateScene("B", true)).Error());
  EXPECT_THAT(Client().Texts(), ElementsAre("scene B"));
}

TEST_F(SceneLoaderTest, HooksThatFailDuringTheChangeAreLoggedAndTheChangeIsMade) {
  // A failing "prepare" stops a change, but by the time of "clean" and "activate" the change goes
  // on and the error is just logged. The move to C afterwards shows that the loader still accepts
  // requests.
  WriteScene("A", "clean");
  WriteScene("B", "activate");
  Begin();
  Run(Loader().ActivateScene("B", true));
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr("cannot clean"), HasSubstr("cannot activate")));
  EXPECT_THAT(Client().Texts(), ElementsAre("scene B"));
  Run(Loader().ActivateScene("C", true));
  EXPECT_THAT(Client().Texts(), ElementsAre("scene C"));
}

TEST_F(SceneLoaderTest, AChangeIsCarriedThroughAlthoughWhoAskedGoesWithTheOldScene) {
  Begin();
  // The routine is started on a component of A, which is destroyed when A is unloaded halfway
  // through. The steps after that, activating B and hiding the loading screen, must not depend on
  // this component.
  The<Hooks>("A").Routines().Start(Loader().ActivateScene("B", true));
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), ElementsAre("scene B"));
  EXPECT_FALSE(Client().IsShown("loadingScreen"));
}

TEST_F(SceneLoaderTest, ManagersTakeTurnsWithAddedHooksLastAndLeaveOverlaysAlone) {
  Write("scenes/B.xml", R"(<scene>
    <canvas name="overlay">
      <SceneInitManager preActivationBehaviours="one, two" canvases=".,world"/>
      <object name="one"><Hooks/></object><object name="two"><Hooks/></object><object name="added"><Hooks/></object>
    </canvas>
    <canvas name="world" mode="World" camera="camera"><camera/>
      <SceneInitManager preActivationBehaviours="." activationBehaviours="."/><Hooks/>
    </canvas></scene>)");
  Begin();
  const RoutineHandle change = Start(Loader().ActivateScene("B", false));
  // Two frames are fewer than the three that "prepare one" takes, so the hooks below are added
  // while the preparation is already running.
  Client().Step(2);
  EXPECT_TRUE(The<Canvas>("overlay").IsEnabled());
  EXPECT_FALSE(The<Canvas>("world").IsEnabled());
  // One component joins the lists of three managers, each for another phase. It therefore appears
  // three times in the diary, each time after the hooks that its manager had from the markup.
  The<SceneInitManager>("overlay").AddPreActivationBehaviour(The<Hooks>("added"));
  The<SceneInitManager>("world").AddActivationBehaviour(The<Hooks>("added"));
  The<SceneInitManager>("A").AddCleanupBehaviour(The<Hooks>("added"));
  Finish(change);
  EXPECT_EQ(diary_.Take(),
            "prepare one, prepare two, prepare added, prepare world, clean A, clean added, unload A, "
            "activate world, activate added");
  EXPECT_TRUE(The<Canvas>("world").IsEnabled());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
