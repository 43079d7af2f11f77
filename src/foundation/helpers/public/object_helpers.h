#pragma once

#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class Component;
class Container;

// Shows or hides the object of a component, unless that is gone.
void SetActive(const Ref<Component>& component, bool active);

// The same for an object, and only if it changes what is seen. So below a hidden parent it hides nothing: a view that
// draws itself while hidden calls SceneObject::SetActive().
void SetActive(const Ref<SceneObject>& object, bool active);

// That of the object's scene; for one that is in none, the root container.
Container& GetContainer(const SceneObject& object);

}  // namespace OrvikGames::Tamsic
