/*
 * Carries one main scene over to the next. A request is run by the routine runner and goes through
 * Load, Activate, Cancel or UnloadAll, which take turns by means of two flags, loading_ and
 * activating_. loading_scene_name_ names the scene that is loading or waits, current_scene_name_
 * the one being played, and both are empty if there is none. A failed load is kept in load_error_
 * until Activate throws it or the next load clears it.
 */
#include "scene_loader.h"

#include "engine/routines/routines.h"
#include "engine/runtime/engine.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/wrap_error.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/scenes/scene_init_manager.h"

namespace OrvikGames::Tamsic {
namespace {

// Sets a flag, and on every way out puts back what was there.
Subscription Raise(bool& flag) {
  // Putting back the old value instead of false lets these nest: UnloadAll raises both flags, and
  // DiscardWaitingScene within it leaves them raised when it is done.
  return Subscription([&flag, before = std::exchange(flag, true)] { flag = before; });
}

}  // namespace

void SceneLoader::Configure(const SceneLoadingOptions& options, IConfigService& config) {
  screen_.Configure(options, config);
}

Routine SceneLoader::StartLoadingScene(std::string scene_name, bool loading_screen, CancelAction cancel_action,
                                       std::string loading_text, std::string loading_tip) {
  return CarryThrough(Load(scene_name, loading_screen, cancel_action, loading_text, loading_tip));
}

Routine SceneLoader::ActivateScene(std::string scene_name, bool loading_screen, CancelAction cancel_action) {
  return CarryThrough(Activate(scene_name, loading_screen, cancel_action));
}

Routine SceneLoader::CancelLoadingScene(std::string scene_name) {
  return CarryThrough(Cancel(scene_name));
}

Routine SceneLoader::UnloadCurrentScene() {
  return CarryThrough(UnloadAll());
}

Routine SceneLoader::PrepareLoadingScene() {
  const SceneOptions options = {.parent = *home_};
  try {
    const Ref<Scene> scene = co_await scenes_->Load(loading_scene, options);
    for (SceneObject* const root : scene->Roots()) {
      // The first root with a canvas becomes the screen, and SetObject hides it at once. Without
      // such a root, or if loading throws, the error below is logged.
      if (root->GetComponent<Canvas>()) co_return screen_.SetObject(*root);
    }
  } catch (const std::exception&) {
    // The engine has logged why.
  }
  logger_->Error("SceneLoader::PrepareLoadingScene: Couldn't find canvas in loading scene!");
}

void SceneLoader::ShowLoadingScreen(std::string_view scene_name, CancelAction cancel_action) {
  // The test for empty is needed because the stored name is empty too when nothing is loading, and
  // would match.
  if (!scene_name.empty() && scene_name == loading_scene_name_) screen_.Show(loading_scene_name_, cancel_action);
}

void SceneLoader::HideLoadingScreen(std::string_view scene_name) {
  if (!scene_name.empty() && scene_name == current_scene_name_) screen_.Hide();
}

Observable<Shared<LoadingScreenModel>> SceneLoader::CreateLoadingScreenModel() {
  return screen_.CreateModel(*random_);
}

// Whoever asks may well be a part of the scene that goes.
Routine SceneLoader::CarryThrough(Routine request) {
  const RoutineHandle running = routine_runner_->StartRoutine(std::move(request));
  // Only this wait belongs to the caller; the request itself runs on under the runner. OrThrow
  // passes its failure on to whoever is still waiting.
  co_await running.OrThrow();
}

Routine SceneLoader::Load(std::string name, bool loading_screen, CancelAction cancel_action, std::string text,
                          std::string tip) {
  logger_->InfoFormat("SceneLoader::StartLoadingScene: Attempting to start loading '{0}'...", name);
  // A request for the scene that is already loading skips the waits and is turned away below.
  if (name != loading_scene_name_) {
    if (!loading_scene_name_.empty()) {
      logger_->WarningFormat("SceneLoader::StartLoadingScene: '{0}' = Already loading scene '{1}'. Waiting...", name,
                             loading_scene_name_);
      co_await Until([this] { return !loading_; });
    }
    if (activating_) {
      logger_->WarningFormat("SceneLoader::StartLoadingScene: '{0}' = Already activating scene '{1}'. Waiting...", name,
                             loading_scene_name_);
    }
    co_await UntilIdle();
  }
  // Compared after the waits, since another request may have loaded or activated this very scene
  // in the meantime.
  if (name == loading_scene_name_) {
    co_return logger_->WarningFormat("SceneLoader::StartLoadingScene: '{0}' = Scene already loading.", name);
  }
  if (name == current_scene_name_) {
    co_return logger_->WarningFormat("SceneLoader::StartLoadingScene: '{0}' = Scene already activated.", name);
  }
  // Comes before the screen is shown, because discarding a scene hides it.
  co_await DiscardWaitingScene();

  const Subscription loading = Raise(loading_);
  loading_scene_name_ = name;
  load_error_ = nullptr;
  if (loading_screen) screen_.Show(name, cancel_action, text, tip);
  const std::function keep_error = [this](const std::exception_ptr& error) { load_error_ = error; };
  co_await WrapError(PreActivate(name), keep_error, logger_);
  // loading_ is still raised here, so an Activate that waits for it sees the error only after the
  // failed scene is unloaded and the screen hidden.
  if (load_error_) co_await DiscardWaitingScene();
}

Routine SceneLoader::Activate(std::string name, bool loading_screen, CancelAction cancel_action) {
  logger_->InfoFormat("SceneLoader::ActivateScene: Attempting to activate '{0}'...", name);
  if (!loading_scene_name_.empty() && loading_scene_name_ != name) {
    logger_->WarningFormat("SceneLoader::ActivateScene: '{0}' = Already loading scene '{1}'. Waiting...", name,
                           loading_scene_name_);
    co_await Until([this] { return !loading_; });
  }
  if (activating_) {
    logger_->WarningFormat("SceneLoader::ActivateScene: '{0}' = Already activating scene '{1}'. Waiting...", name,
                           loading_scene_name_);
  }
  // A load of this same scene need not be over: Activate joins it and waits further down. If "A"
  // is loading, a request for "A" passes here at once, while one for "B" waits until "A" is ready.
  co_await Until([&] { return !activating_ && (!loading_ || name == loading_scene_name_); });
  if (name == current_scene_name_) {
    co_return logger_->WarningFormat("SceneLoader::ActivateScene: '{0}' = Scene already activated.", name);
  }
  if (name != loading_scene_name_) {
    co_await DiscardWaitingScene();
    logger_->InfoFormat("SceneLoader::ActivateScene: '{0}' hasn't already started loading...", name);
    // Load has to get past its own UntilIdle before activating_ is raised below, since it waits
    // for that flag as well. It is told not to show the screen, which is done here with the
    // caller's cancel action.
    routine_runner_->StartRoutine(Load(name, false, nullptr, "", ""));
  }

  logger_->InfoFormat("SceneLoader::ActivateScene: Waiting for '{0}' to be ready...'", name);
  if (loading_screen) screen_.Show(name, cancel_action);
  // Held until this routine ends, so that other requests stay in their waits while the scenes and
  // their names change.
  const Subscription activating = Raise(activating_), hurry = engine_->Hurry();
  co_await Until([this] { return !loading_; });
  // Nothing of the present scene has been touched yet, so after a failed load it stays.
  if (load_error_) std::rethrow_exception(load_error_);

  logger_->InfoFormat("SceneLoader::ActivateScene: '{0}' ready. Activating...", name);
  co_await LeaveCurrentScene();
  engine_->DropUnused();
  // Both names change before the hooks run. A hook that calls HideLoadingScreen for its own scene
  // is therefore heeded.
  loading_scene_name_.clear();
  current_scene_name_ = name;
  RunActivation(name);
  // Leaves the new scene a frame behind the loading screen before it is uncovered.
  co_await NextFrame();
  // A screen that StartLoadingScene put up stays if loading_screen is false here, until
  // HideLoadingScreen is called or another request hides it.
  if (loading_screen) screen_.Hide();
  logger_->InfoFormat("SceneLoader::ActivateScene: '{0}' activated.", name);
}

void SceneLoader::RunActivation(std::string_view name) {
  // A failure is logged and not thrown, as the old scene is already gone, and the remaining
  // managers still get their turn. The test for an empty reference covers a manager that an
  // earlier hook destroyed.
  for (const Ref<SceneInitManager>& manager : ManagersOf(name)) {
    try {
      if (manager) manager->RunActivation();
    } catch (...) {
      logger_->Exception(std::current_exception());
    }
  }
}

Routine SceneLoader::Cancel(std::string name) {
  logger_->InfoFormat("SceneLoader::CancelLoadingScene: Attempting to cancel '{0}'...", name);
  // A load that is under way is not broken off but awaited, then discarded. If the scene was
  // activated meanwhile, or its load failed, its name is no longer the waiting one and an error is
  // logged.
  co_await UntilIdle();
  if (loading_scene_name_.empty()) {
    logger_->ErrorFormat("SceneLoader::CancelLoadingScene: '{0}' = No scene being loaded.", name);
  } else if (loading_scene_name_ != name) {
    logger_->ErrorFormat(
        "SceneLoader::CancelLoadingScene: Unable to cancel! '{0}' is different to currently loading scene: '{1}'", name,
        loading_scene_name_);
  } else {
    co_await DiscardWaitingScene();
  }
}

Routine SceneLoader::UnloadAll() {
  logger_->Info("SceneLoader::UnloadCurrentScene: Unloading current scenes.");
  co_await UntilIdle();
  // Raised across both unloads, so that no waiting request starts between them.
  const Subscription loading = Raise(loading_), activating = Raise(activating_);
  co_await DiscardWaitingScene();
  if (!current_scene_name_.empty()) co_await scenes_->Unload(current_scene_name_);
  current_scene_name_.clear();
  logger_->Info("SceneLoader::UnloadCurrentScene: Current scene unloaded.");
}

Routine SceneLoader::PreActivate(std::string name) {
  const SceneOptions options = {.parent = *home_};
  co_await scenes_->Load(name, options);
  logger_->InfoFormat("SceneLoader::StartLoadingScene: '{0}' loaded. Preparing for pre activation...", name);
  const std::vector managers = ManagersOf(name);
  // Needs no test for empty references, since the list was made just above without a wait between.
  // The loop further down does, because a frame and other hooks have passed by then.
  for (const Ref<SceneInitManager>& manager : managers) manager->PrepareSceneForPreActivation();
  co_await NextFrame();
  logger_->InfoFormat("SceneLoader::StartLoadingScene: '{0}' will now pre activate...", name);
  for (const Ref<SceneInitManager>& manager : managers) {
    if (manager) co_await manager->RunPreActivation();
  }
  logger_->InfoFormat("SceneLoader::StartLoadingScene: '{0}' ready to activate.", name);
}

// A scene that fails to clean up goes all the same, or the player could never leave it.
Routine SceneLoader::LeaveCurrentScene() {
  if (current_scene_name_.empty()) co_return;
  logger_->InfoFormat("SceneLoader::ActivateScene: Unloading '{0}'", current_scene_name_);
  const std::vector managers = ManagersOf(current_scene_name_);
  for (const Ref<SceneInitManager>& manager : managers) {
    // Each manager is wrapped on its own, so one that fails does not keep the others from cleaning
    // up. The name of the scene is left for Activate to replace.
    if (manager) co_await WrapError(manager->RunCleanup(), nullptr, logger_);
  }
  co_await scenes_->Unload(current_scene_name_);
}

Routine SceneLoader::DiscardWaitingScene() {
  if (loading_scene_name_.empty()) co_return;
  // The unload below takes time, and without the flags a request in UntilIdle could begin in the
  // middle of it. If no scene waits, neither the flags nor the screen are touched.
  const Subscription loading = Raise(loading_), activating = Raise(activating_);
  // From here on it is not there to be activated, and whoever wants it again loads it anew.
  const std::string name = std::exchange(loading_scene_name_, "");
  co_await scenes_->Unload(name);
  screen_.Hide();
}

// Both at once, since another request that waited may have had its turn first.
Routine SceneLoader::UntilIdle() {
  co_await Until([this] { return !loading_ && !activating_; });
}

// Looks at root objects only, and takes one manager from each. An unknown scene, or one without
// managers, gives an empty list, and its stages are then simply skipped. The references let
// callers notice a manager that is destroyed while they wait.
std::vector<Ref<SceneInitManager>> SceneLoader::ManagersOf(std::string_view name) const {
  std::vector<Ref<SceneInitManager>> managers;
  const Scene* const scene = scenes_->Find(name);
  if (!scene) return managers;
  for (const SceneObject* const root : scene->Roots()) {
    if (auto* const manager = root->GetComponent<SceneInitManager>()) managers.push_back(manager);
  }
  return managers;
}

}  // namespace OrvikGames::Tamsic
