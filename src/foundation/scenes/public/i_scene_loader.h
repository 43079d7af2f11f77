#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class IConfigService;
struct SceneLoadingOptions;

struct LoadingScreenModel {
  // The keys of the heading and the tip.
  std::string loading_string, hint_string;
  bool show_cancel = false;
  Delegate<> on_cancel_clicked;
};

// Changes the main scene, of which there is one at a time. The next one can be loaded unseen while the present one is
// still played; see SceneInitManager for how a scene takes part.
//
// Requests wait for each other, and one that is not needed is logged and does nothing. The routines are for the caller
// to start or await; a request that has begun is carried through, also if its routine is stopped.
class ISceneLoader {
 public:
  using CancelAction = std::function<void()>;

  virtual ~ISceneLoader() = default;

  // Before the loading screen is first shown.
  virtual void Configure(const SceneLoadingOptions& options, IConfigService& config) = 0;

  // Gets a scene ready, in place of any other that waits. With a cancel action, the loading screen offers a button
  // after a while. Without the keys of texts, it shows the scene's heading and the next tip.
  virtual Routine StartLoadingScene(std::string scene_name, bool loading_screen, CancelAction cancel_action = nullptr,
                                    std::string loading_text = {}, std::string loading_tip = {}) = 0;
  // Lets it take the place of the present one, and loads it first if nobody did. If it cannot be loaded, this throws
  // and the present one stays.
  virtual Routine ActivateScene(std::string scene_name, bool loading_screen, CancelAction cancel_action = nullptr) = 0;
  // Unloads the scene that waits, and hides the loading screen.
  virtual Routine CancelLoadingScene(std::string scene_name) = 0;
  // Loads the loading screen itself. Without it, scenes change all the same.
  virtual Routine PrepareLoadingScene() = 0;
  // With the one that waits, and without any clean-up.
  virtual Routine UnloadCurrentScene() = 0;

  // Only for the scene that is loading or waits.
  virtual void ShowLoadingScreen(std::string_view scene_name, CancelAction cancel_action = nullptr) = 0;
  // Only for the present scene.
  virtual void HideLoadingScreen(std::string_view scene_name) = 0;
  // Whether it covers the present scene: now, then at each change.
  virtual Observable<bool> LoadingScreenShown() const = 0;
  virtual Observable<Shared<LoadingScreenModel>> CreateLoadingScreenModel() = 0;
};

}  // namespace OrvikGames::Tamsic
