/*
 * Guards the showing and hiding of objects, and finds the container that serves one.
 */
#include "foundation/helpers/object_helpers.h"

#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {

void SetActive(const Ref<Component>& component, bool active) {
  if (component) component->Object().SetActive(active);
}

void SetActive(const Ref<SceneObject>& object, bool active) {
  // This compares the state in the hierarchy, not the object's own: under a hidden parent, false
  // changes nothing, while true is still passed on.
  if (object->IsActiveInHierarchy() != active) object->SetActive(active);
}

Container& GetContainer(const SceneObject& object) {
  return object.GetScene() ? object.GetContainer() : object.GetStage().RootContainer();
}

}  // namespace OrvikGames::Tamsic
