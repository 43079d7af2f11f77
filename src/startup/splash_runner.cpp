/*
 * Loads the entry scene while the splash is showing, waits until its runner is ready and then
 * unloads the splash. An exception on the way brings up the problem panel instead, and its retry
 * button asks the engine for a restart.
 */
#include "splash_runner.h"

#include "engine/controls/button.h"
#include "engine/routines/routines.h"
#include "engine/runtime/engine.h"
#include "engine/scene/links.h"
#include "engine/scene/scenes.h"
#include "engine/ui/text.h"
#include "foundation/types/scene_names.h"

#include "game_runner.h"

namespace OrvikGames::Tamsic {
namespace {

// Looks at the root objects only. With null, Run takes the splash away without waiting.
const GameRunner* FindRunner(const Scene& scene) {
  for (const SceneObject* const root : scene.Roots()) {
    if (const auto* const runner = root->GetComponent<GameRunner>()) return runner;
  }
  return nullptr;
}

}  // namespace

void SplashRunner::Describe(Fields<SplashRunner>& fields) {
  using Self = SplashRunner;
  fields("problem", &Self::problem_)("causeText", &Self::cause_text_)("retryButton", &Self::retry_button_);
}

void SplashRunner::OnStart() {
  retry_button_->Clicked().Subscribe([this] { engine_->RequestRestart(); }).AddTo(Lifetime());
  Routines().Start(Run());
}

Routine SplashRunner::Run() {
  co_await NextFrame();  // so that the player sees something first
  // Kept in a named local so that it lasts across both waits; a temporary would be destroyed at
  // the end of this line.
  const Subscription hurry = engine_->Hurry();
  try {
    const Ref<Scene> entry = co_await scenes_->Load(MainSceneNames::entry);
    const GameRunner* const runner = FindRunner(*entry);
    if (runner) co_await EndOf(runner->InitReady());
    // Comes last, as this component belongs to the scene that is unloaded.
    scenes_->Unload(MainSceneNames::splash);
  } catch (const std::exception& problem) {
    ShowProblem(problem);
  }
}

void SplashRunner::ShowProblem(const std::exception& problem) {
  cause_text_->SetText(problem.what());
  problem_->SetActive(true);
  // The current exception exists only while it is being handled, so this method must be called
  // from inside a catch block.
  engine_->WaitForPlayer(std::current_exception());
}

}  // namespace OrvikGames::Tamsic
