/*
 * Lets numbers set a property that is known by name. The constructor resolves the name once:
 * without a dot it is a part of the object's placement or its active state, with a dot it is a
 * component's type and then a field or the enabled state. An unknown name throws, and the message
 * is given the known ones. Check() tries a value without touching the object, and Set() applies
 * it.
 */
#include "engine/scene/adjustable.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/records/name_matching.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic {
namespace {

// Switches at one half, so a value that glides from 0 to 1 turns the flag on midway: 0.49 is off,
// 0.5 is on.
bool AsFlag(const Numbers& value) {
  return value.As<float>() >= 0.5f;
}

template <Vec2 Placement::*member, float Vec2::*axis>
void SetAxis(Placement& placement, const Numbers& value) {
  // The two member pointers are fixed at compile time, so each use is a plain function that fits
  // the table. For "width" it writes size_delta.x and leaves size_delta.y alone.
  placement.*member.*axis = value.As<float>();
}

void SetPosition(Placement& placement, const Numbers& value) {
  const Vec3 position = value.As<Vec3>();
  placement.anchored_position = position.Flat();
  // With fewer than three numbers the depth stays as it was.
  if (value.count == 3) placement.depth = position.z;
}

void SetAnchors(Placement& placement, const Numbers& value) {
  // Borders serves only as a group of four here: left and top become the lower anchor, right and
  // bottom the upper one.
  const Borders four = value.As<Borders>();
  placement.anchor_min = {four.left, four.top};
  placement.anchor_max = {four.right, four.bottom};
}

void SetMargins(Placement& placement, const Numbers& value) {
  const Borders margins = value.As<Borders>();
  Vec2 min = placement.OffsetMin(), max = placement.OffsetMax();
  // Margins count only along an axis whose anchors lie apart; on the other the offsets stay. With
  // anchors from 0 to 1 across, margins of 10 left and 20 right give offsets of 10 and -20.
  if (placement.anchor_min.x != placement.anchor_max.x) min.x = margins.left, max.x = -margins.right;
  if (placement.anchor_min.y != placement.anchor_max.y) min.y = margins.bottom, max.y = -margins.top;
  placement.SetOffsets(min, max);
}

void SetRotation(Placement& placement, const Numbers& value) {
  // A single number turns the object about the z axis alone.
  placement.rotation = value.count == 1 ? Vec3(0, 0, value.values[0]) : value.As<Vec3>();
}

void SetScale(Placement& placement, const Numbers& value) {
  // One number scales all axes, two leave z at 1: 2 gives (2, 2, 2), while 2 and 3 give (2, 3, 1).
  placement.scale = value.count == 1   ? Vec3(1, 1, 1) * value.values[0]
                    : value.count == 2 ? Vec3(value.As<Vec2>(), 1)
                                       : value.As<Vec3>();
}

struct PlacementPart {
  std::string_view name;
  void (*set)(Placement& placement, const Numbers& value);
};

constexpr PlacementPart placement_parts[] = {
    {"size", [](Placement& placement, const Numbers& value) { placement.size_delta = value.As<Vec2>(); }},
    {"position", &SetPosition},
    {"x", &SetAxis<&Placement::anchored_position, &Vec2::x>},
    {"y", &SetAxis<&Placement::anchored_position, &Vec2::y>},
    {"width", &SetAxis<&Placement::size_delta, &Vec2::x>},
    {"height", &SetAxis<&Placement::size_delta, &Vec2::y>},
    {"anchors", &SetAnchors},
    {"pivot", [](Placement& placement, const Numbers& value) { placement.pivot = value.As<Vec2>(); }},
    {"margins", &SetMargins},
    {"rotation", &SetRotation},
    {"scale", &SetScale},
};

// Returns whether the value is another one than before.
template <class T>
bool Assign(void* field, const T& value) {
  return field && std::exchange(*static_cast<T*>(field), value) != value;
}

// Without a field, it only tries whether the value fits.
bool SetField(const ValueType& type, void* field, const Numbers& value) {
  // Types are told apart by address, so each needs a single descriptor in the whole program. The
  // value is converted before Assign() looks at the field, which is why a trial with a null field
  // still meets a conversion that throws.
  if (&type == &value_type_of<float>) return Assign(field, value.As<float>());
  // Rounds first, so 2.6 becomes 3 and not 2.
  if (&type == &value_type_of<int>) return Assign(field, ToInt(std::round(value.As<float>())));
  if (&type == &value_type_of<bool>) return Assign(field, AsFlag(value));
  if (&type == &value_type_of<Vec2>) return Assign(field, value.As<Vec2>());
  if (&type == &value_type_of<Vec3>) return Assign(field, value.As<Vec3>());
  if (&type == &value_type_of<Colour>) return Assign(field, value.As<Colour>());
  throw std::invalid_argument("Numbers cannot set a field of this kind.");
}

}  // namespace

Adjustable::SetPlacement Adjustable::FindInPlacement(std::string_view name) {
  const auto part = std::ranges::find(placement_parts, name, &PlacementPart::name);
  return part == std::end(placement_parts) ? nullptr : part->set;
}

std::vector<std::string_view> Adjustable::NamesOnObject() {
  std::vector<std::string_view> names = {"active"};
  for (const PlacementPart& part : placement_parts) names.push_back(part.name);
  return names;
}

Adjustable::Adjustable(SceneObject& object, std::string_view name) {
  const std::size_t dot = name.find('.');
  if (dot == name.npos) {
    object_ = object;
    set_placement_ = FindInPlacement(name);
    if (!set_placement_ && name != "active") throw std::invalid_argument(UnknownName("field", name, NamesOnObject()));
    return;
  }
  // Only the first dot divides the name; any later one belongs to the key.
  const std::string_view type = name.substr(0, dot), key = name.substr(dot + 1);
  std::vector<std::string_view> known;
  for (const auto& component : object.Components()) {
    // The first component of this type is taken. The loop still goes on, to collect the names for
    // the message.
    if (!component_ && component->Type().Name() == type) component_ = component.get();
    known.push_back(component->Type().Name());
  }
  if (!component_) throw std::invalid_argument(UnknownName("component", type, known));
  const RecordType& fields = component_->Type().GetFields();
  field_ = fields.Find(key, LetterCase::Exact);
  // A component with a null field stands for its enabled state in Check() and Set(). A real field
  // called "enabled" would take precedence.
  if (!field_ && key != "enabled") throw std::invalid_argument(UnknownName("field", key, fields.Keys()));
}

void Adjustable::Check(const Numbers& value) const {
  Placement scratch;
  if (set_placement_) {
    set_placement_(scratch, value);
  } else {
    SetField(field_ ? *field_->type : value_type_of<bool>, nullptr, value);
  }
}

void Adjustable::Set(const Numbers& value) const {
  if (set_placement_) {
    // The setters change only their part, so they start from the current placement, and the whole
    // goes back at once.
    Placement placement = object_->GetPlacement();
    set_placement_(placement, value);
    object_->SetPlacement(placement);
  } else if (object_) {
    object_->SetActive(AsFlag(value));
  } else if (component_ && !field_) {
    component_->SetEnabled(AsFlag(value));
  } else if (component_ && SetField(*field_->type, field_->In(dynamic_cast<void*>(component_.Get())), value)) {
    // Reached only if the field now holds another value. The cast to void* above gives the start
    // of the complete object, whatever base class the pointer has.
    component_->MarkChanged();
    component_->OnAnimated();
  }
}

}  // namespace OrvikGames::Tamsic
