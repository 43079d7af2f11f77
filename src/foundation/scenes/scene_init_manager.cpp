/*
 * Runs the hooks of a scene in stages and switches its cameras, canvases and listener. The two
 * awaited stages share RunEach, while activation is a plain call that ends by switching the scene
 * on.
 */
#include "foundation/scenes/scene_init_manager.h"

#include "engine/audio/audio_source.h"
#include "engine/scene/links.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {
namespace {

// A hook may add others, and may destroy the manager with its list.
template <class Hook>
Routine RunEach(Ref<Component> manager, const std::vector<Ref<Hook>>* hooks, Routine (Hook::*run)()) {
  // Counts by index because a hook that adds another may move the vector's storage. The manager is
  // tested first in each round: hooks points into it, and it may have gone during the last
  // co_await.
  for (std::size_t i = 0; manager && i < hooks->size(); ++i) {
    Hook* const hook = (*hooks)[i].Get();
    if (hook) co_await (hook->*run)();
  }
}

}  // namespace

void SceneInitManager::Describe(Fields<SceneInitManager>& fields) {
  fields("preActivationBehaviours", &SceneInitManager::pre_activation_behaviours_);
  fields("activationBehaviours", &SceneInitManager::activation_behaviours_);
  fields("cleanupBehaviours", &SceneInitManager::cleanup_behaviours_);
  fields("canvases", &SceneInitManager::canvases_)("cameras", &SceneInitManager::cameras_);
  fields("audioListener", &SceneInitManager::audio_listener_);
}

Routine SceneInitManager::RunPreActivation() {
  return RunEach(this, &pre_activation_behaviours_, &IPreActivationBehaviour::PreActivation);
}

void SceneInitManager::RunActivation() {
  // Runs Switch(true) when it goes out of scope, so also when a hook throws; the exception then
  // still reaches the caller.
  const Subscription at_last([this] { Switch(true); });
  for (std::size_t i = 0; i < activation_behaviours_.size(); ++i) {
    if (IActivationBehaviour* const hook = activation_behaviours_[i].Get()) hook->Activation();
  }
}

Routine SceneInitManager::RunCleanup() {
  return RunEach(this, &cleanup_behaviours_, &ICleanupBehaviour::Cleanup);
}

void SceneInitManager::Switch(bool on) {
  for (const Ref<Canvas>& canvas : canvases_) {
    if (canvas->GetCamera()) canvas->SetEnabled(on);
  }
  for (const Ref<Camera>& camera : cameras_) camera->SetEnabled(on);
  audio_listener_->SetEnabled(on);
}

}  // namespace OrvikGames::Tamsic
