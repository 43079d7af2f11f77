/*
 * Draws a toggle that loads a named scene under a parent, or unloads it, when its state changes.
 */
#include "overlay_switch.h"

#include "engine/devgui/dev_gui.h"
#include "engine/scene/scenes.h"

namespace OrvikGames::Tamsic {

// is_on_ starts from whether the scene is there already. It is looked up through the member, since
// the parameter has been moved from.
OverlaySwitch::OverlaySwitch(std::string label, std::string scene_name, Scenes& scenes, Ref<Scene> parent)
    : label_(std::move(label)),
      scene_name_(std::move(scene_name)),
      scenes_(scenes),
      parent_(parent),
      is_on_(scenes.Find(scene_name_) != nullptr) {}

std::function<Shared<ICheatAction>(Scenes&, Scene&)> OverlaySwitch::For(std::string label, std::string scene_name) {
  return [=](Scenes& scenes, Scene& parent) {
    return std::make_shared<OverlaySwitch>(label, scene_name, scenes, &parent);
  };
}

void OverlaySwitch::Render(DevGui& gui) {
  const bool is_wanted = gui.Toggle(label_, is_on_);
  // The toggle is drawn each frame, and only a change gets past here: from on to on nothing is
  // loaded again.
  if (std::exchange(is_on_, is_wanted) == is_wanted) return;
  if (is_wanted) {
    scenes_.Load(scene_name_, {.parent = parent_});
  } else {
    scenes_.Unload(scene_name_);
  }
}

}  // namespace OrvikGames::Tamsic
