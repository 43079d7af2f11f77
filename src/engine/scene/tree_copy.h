#pragma once

#include <memory>

#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// Copies an object with all below it. The copy has no parent, and nothing in it is initialised.
class TreeCopy {
 public:
  static std::unique_ptr<SceneObject> Of(const SceneObject& original);

 private:
  static std::unique_ptr<SceneObject> CopyShape(const SceneObject& original);
  static void CopyFields(const SceneObject& original, SceneObject& copy);
  static void ForgetCopy(const SceneObject& original);
};

}  // namespace OrvikGames::Tamsic
