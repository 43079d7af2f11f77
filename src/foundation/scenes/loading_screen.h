#pragma once

#include <string>

#include "engine/reactive/subject.h"
#include "engine/scene/scene_object.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/scenes/scene_loading_options.h"

namespace OrvikGames::Tamsic {

class Random;

// The half of the scene loader that the player sees.
class LoadingScreen final {
 public:
  void Configure(const SceneLoadingOptions& options, IConfigService& config);
  // Hides it. Until there is one, showing and hiding do nothing.
  void SetObject(SceneObject& object);

  // Each time that it comes up, it has another tip. The delay of the cancel button runs once for each of these times:
  // showing it again takes a button away that had appeared.
  void Show(std::string scene_name, ISceneLoader::CancelAction cancel_action, std::string loading_text = {},
            std::string loading_tip = {});
  void Hide();
  const Property<bool>& IsShown() const { return is_shown_; }

  Observable<Shared<LoadingScreenModel>> CreateModel(Random& random) const;

 private:
  struct LoadingModelData {
    std::string scene_name;
    ISceneLoader::CancelAction cancel_action;
    bool show_cancel = false;
    std::string loading_text, loading_tip;
    // How often the screen has come up.
    int showings = 0;
  };

  // With the texts of the showing that began the delay.
  void ShowCancel(const std::string& loading_text, const std::string& loading_tip);

  SceneLoadingOptions options_;
  IConfigService* config_ = nullptr;
  Ref<SceneObject> object_;
  Property<bool> is_shown_{false};
  BehaviourSubject<LoadingModelData> data_{LoadingModelData()};
  // Kept after it has fired.
  std::optional<Subscription> cancel_timer_;
};

}  // namespace OrvikGames::Tamsic
