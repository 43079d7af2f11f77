/*
 * Shows or hides a linked object by the screen's orientation. Enabling and every update run the
 * same check, so a turned window is followed without an event.
 */
#include "adapative_layout.h"

#include "engine/draw/screen.h"
#include "engine/layout/layout_element.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void AdapativeLayout::AdapativeLayoutConfig::Describe(Fields<AdapativeLayoutConfig>& fields) {
  fields("isEnabled", &AdapativeLayoutConfig::is_enabled);
}

void AdapativeLayout::Describe(Fields<AdapativeLayout>& fields) {
  fields("portraitConfig", &AdapativeLayout::portrait_config_);
  fields("landscapeConfig", &AdapativeLayout::landscape_config_)("layoutObject", &AdapativeLayout::layout_object_);
}

void AdapativeLayout::Follow() {
  const bool is_enabled = (screen_->IsLandscape() ? landscape_config_ : portrait_config_).is_enabled;
  layout_object_->SetActive(is_enabled);
  // An ignored element takes no room in the layout. It is looked up on this component's own
  // object, not on layout_object_, and may be missing.
  if (LayoutElement* const element = Object().GetComponent<LayoutElement>()) element->SetIgnored(!is_enabled);
}

}  // namespace OrvikGames::Tamsic
