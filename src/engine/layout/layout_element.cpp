/*
 * Combines what the components of an object say about its size along one axis, and lets a
 * LayoutElement state such sizes itself.
 */
#include "engine/layout/layout_element.h"

#include <algorithm>
#include <limits>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

LayoutSizes SizesOf(const SceneObject& object, Axis axis) {
  LayoutSizes sizes;
  struct {
    // Priorities are kept for each size, so one component may decide the minimum and another the
    // flexible size. The lowest int lets negative priorities count too.
    int minimum = std::numeric_limits<int>::min(), preferred = minimum, flexible = minimum;
  } priorities;
  const auto hear = [](float& size, int& heard, float said, int priority) {
    // A negative size is no statement. A higher priority replaces, an equal one keeps the larger:
    // 50 at priority 0, then 30 and 40 at 1, give 40.
    if (said < 0 || priority < heard) return;
    size = priority > heard ? said : std::max(size, said);
    heard = priority;
  };
  for (const auto& component : object.Components()) {
    const ILayoutElement* const element = component->IsActiveAndEnabled() ? component->As<ILayoutElement>() : nullptr;
    if (!element) continue;
    const LayoutSizes said = element->SizesAlong(axis);
    const int priority = element->LayoutPriority();
    hear(sizes.minimum, priorities.minimum, said.minimum, priority);
    hear(sizes.preferred, priorities.preferred, said.preferred, priority);
    hear(sizes.flexible, priorities.flexible, said.flexible, priority);
  }
  const float minimum = std::max(sizes.minimum, 0.f);
  return {minimum, std::max(sizes.preferred, minimum), std::max(sizes.flexible, 0.f)};
}

void LayoutElement::Describe(Fields<LayoutElement>& fields) {
  fields("minimum", &LayoutElement::minimum_)("preferred", &LayoutElement::preferred_);
  fields("flexible", &LayoutElement::flexible_)("priority", &LayoutElement::priority_);
  fields("ignored", &LayoutElement::is_ignored_)("content", &LayoutElement::content_);
}

void LayoutElement::Declare(ComponentRules& rules) {
  rules.OnlyOne<LayoutElement>();
}

LayoutSizes LayoutElement::SizesAlong(Axis axis) const {
  const auto side = Along(axis);
  float preferred = preferred_.*side;
  if (content_) {
    // The content limits the preferred size: 300 becomes 200 if the content wants 200, and stays
    // if it wants 500. The content must not lead back to this object, or the calls would never
    // end.
    const float wanted = SizesOf(*content_, axis).preferred;
    preferred = preferred < 0 ? wanted : std::min(preferred, wanted);
  }
  return {minimum_.*side, preferred, flexible_.*side};
}

}  // namespace OrvikGames::Tamsic
