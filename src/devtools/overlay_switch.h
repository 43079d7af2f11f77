#pragma once

#include <functional>
#include <string>

#include "engine/devgui/cheat.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class Scene;
class Scenes;

// Lays a scene over the game, whatever is played, until it is switched off.
class OverlaySwitch final : public ICheatAction {
 public:
  OverlaySwitch(std::string label, std::string scene_name, Scenes& scenes, Ref<Scene> parent);
  // For a Cheat::Panel.
  static std::function<Shared<ICheatAction>(Scenes& scenes, Scene& parent)> For(std::string label,
                                                                                std::string scene_name);

  void Render(DevGui& gui) override;

 private:
  const std::string label_, scene_name_;
  Scenes& scenes_;
  const Ref<Scene> parent_;
  bool is_on_;
};

}  // namespace OrvikGames::Tamsic
