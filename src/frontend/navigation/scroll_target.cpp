/*
 * Works out how far a screen must scroll to reach a target, by adding up offsets from the target
 * up to the ScrollingContent around it.
 */
#include "frontend/navigation/scroll_target.h"

#include "engine/log/log.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "ui/lists/scrolling_content.h"
#include "ui/mappings/scroll_targets.h"

namespace OrvikGames::Tamsic {

void ScrollTarget::Describe(Fields<ScrollTarget>& fields) {
  fields("scrollTargetDefinition", &ScrollTarget::scroll_target_definition_);
}

// A definition has to be bound, as it modifies the offset of each level before that is added. The
// offset of the ScrollingContent itself is left out.
float ScrollTarget::GetScrollPosition() const {
  float position = 0;
  for (const SceneObject* object = &Object(); object; object = object->Parent()) {
    if (object->GetComponent<ScrollingContent>()) return position;
    position += scroll_target_definition_->ModifyPosition(object->GetPlacement().anchored_position.y);
  }
  Log::Warning("ScrollingContent not found in parent object when getting scroll target position!", this);
  return 0;
}

}  // namespace OrvikGames::Tamsic
