#pragma once

#include <string_view>
#include <vector>

#include "engine/geometry/numbers.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class Component;
struct Placement;
struct RecordField;

// Something about an object that numbers can set, known by its name. Of the object itself:
//
//   active, position (anchored; with a depth, if there are three numbers), x, y, size (beyond the room between the
//   anchors), width, height, anchors (lower x and y, upper x and y), pivot, margins (on the axes that stretch),
//   rotation (one number is about z), scale (one number is for all axes)
//
// Of one of its components, as "Image.colour": `enabled`, and each field that is a flag, a number, a vector or a
// colour.
class Adjustable {
 public:
  using SetPlacement = void (*)(Placement& placement, const Numbers& value);

  // Throws std::invalid_argument, with the nearest known name.
  Adjustable(SceneObject& object, std::string_view name);

  // Throws std::invalid_argument if the numbers are not of its kind.
  void Check(const Numbers& value) const;
  // Does nothing once the object or the component is gone.
  void Set(const Numbers& value) const;

  // Null for a name that has nothing to do with placement.
  static SetPlacement FindInPlacement(std::string_view name);
  static std::vector<std::string_view> NamesOnObject();

 private:
  Ref<SceneObject> object_;
  SetPlacement set_placement_ = nullptr;  // none for `active`
  Ref<Component> component_;
  const RecordField* field_ = nullptr;  // none for `enabled`
};

}  // namespace OrvikGames::Tamsic
