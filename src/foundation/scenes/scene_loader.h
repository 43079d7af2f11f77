#pragma once

#include <exception>
#include <string>
#include <vector>

#include "engine/container/need.h"
#include "foundation/scenes/i_scene_loader.h"

#include "loading_screen.h"

namespace OrvikGames::Tamsic {

class Engine;
class IGameLogger;
class IRoutineRunner;
class Scene;
class SceneInitManager;
class Scenes;

// The scenes that it loads lie within its own, and so find all the services there.
class SceneLoader final : public ISceneLoader, public IDisposable, public HasNeeds {
 public:
  static constexpr std::string_view loading_scene = "LoadingScene";

  void Configure(const SceneLoadingOptions& options, IConfigService& config) override;
  Routine StartLoadingScene(std::string scene_name, bool loading_screen, CancelAction cancel_action,
                            std::string loading_text, std::string loading_tip) override;
  Routine ActivateScene(std::string scene_name, bool loading_screen, CancelAction cancel_action) override;
  Routine CancelLoadingScene(std::string scene_name) override;
  Routine PrepareLoadingScene() override;
  Routine UnloadCurrentScene() override;
  void ShowLoadingScreen(std::string_view scene_name, CancelAction cancel_action) override;
  void HideLoadingScreen(std::string_view scene_name) override;
  Observable<bool> LoadingScreenShown() const override { return screen_.IsShown(); }
  Observable<Shared<LoadingScreenModel>> CreateLoadingScreenModel() override;

  void Dispose() override { screen_.Hide(); }

 private:
  Routine CarryThrough(Routine request);

  // The requests.
  Routine Load(std::string name, bool loading_screen, CancelAction cancel_action, std::string text, std::string tip);
  Routine Activate(std::string name, bool loading_screen, CancelAction cancel_action);
  Routine Cancel(std::string name);
  Routine UnloadAll();

  // Their steps.
  Routine PreActivate(std::string name);
  void RunActivation(std::string_view name);
  Routine LeaveCurrentScene();
  Routine DiscardWaitingScene();
  Routine UntilIdle();
  std::vector<Ref<SceneInitManager>> ManagersOf(std::string_view name) const;

  Need<IRoutineRunner> routine_runner_{this};
  Need<Scenes> scenes_{this};
  Need<Scene> home_{this};
  Need<Engine> engine_{this};
  Need<Random> random_{this};
  Need<IGameLogger> logger_{this};

  std::string current_scene_name_;
  // Being loaded, or waiting for its activation.
  std::string loading_scene_name_;
  // While a scene is discarded or all are unloaded, both are set.
  bool loading_ = false, activating_ = false;
  // Of the last load, for the activation that waits for it.
  std::exception_ptr load_error_;
  LoadingScreen screen_;
};

}  // namespace OrvikGames::Tamsic
