#include "splash_runner.h"

#include "engine/routines/routines.h"
#include "engine/scene/scenes.h"
#include "foundation/types/scene_names.h"

#include "game_runner.h"

namespace OrvikGames::Tamsic {
namespace {

const GameRunner* FindRunner(const Scene& scene) {
  for (const SceneObject* const root : scene.Roots()) {
    if (const auto* const runner = root->GetComponent<GameRunner>()) return runner;
  }
  return nullptr;
}

}  // namespace

void SplashRunner::OnStart() {
  Routines().Start(Run());
}

Routine SplashRunner::Run() {
  co_await NextFrame();  // so that the player sees something first
  const Ref<Scene> entry = co_await scenes_->Load(MainSceneNames::entry);
  const GameRunner* const runner = FindRunner(*entry);
  if (runner) co_await EndOf(runner->InitReady());
  scenes_->Unload(MainSceneNames::splash);
}

}  // namespace OrvikGames::Tamsic
