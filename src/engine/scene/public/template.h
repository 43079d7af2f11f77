#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/asset.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// A tree of objects from a file of its own: a widget, a dialog, an item of a list. It is in no scene, so nothing in it
// runs; SceneObject::AddCopy() makes the objects that do. Its sizes can be read without making any.
class Template final : public Asset {
 public:
  static constexpr std::string_view endings[] = {".xml"};

  const SceneObject& Root() const { return *root_; }

 private:
  friend class TreeBuilder;

  // An attribute of the template's element in other files, and what it sets: a field, or what every object has.
  struct Attribute {
    std::string name;
    std::string object;  // empty for the root
    std::string own;
    const ComponentType* component = nullptr;
    const RecordField* field = nullptr;
  };

  static constexpr std::string_view children = "children";

  // Which object of a copy takes what its element has within it.
  SceneObject& PlaceForChildren(SceneObject& copy) const;

  std::unique_ptr<SceneObject> root_;
  std::vector<Attribute> attributes_;
};

}  // namespace OrvikGames::Tamsic
