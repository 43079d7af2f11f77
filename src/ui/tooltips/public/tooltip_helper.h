#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/scene/component_type.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

class EventTrigger;

using TooltipCreater = std::function<TooltipHandle()>;

// Lets a widget explain itself, when it is clicked or for as long as it is held:
//
//   <TooltipHelper tooltipText="GEMS_EXPLAINED" openOnHold="true"/>
class TooltipHelper final : public Component {
 public:
  static void Describe(Fields<TooltipHelper>& fields);
  static void Declare(ComponentRules& rules);

  // For a widget whose explanation depends on what it shows: `create` is called with each press of the trigger, and
  // what it has shown goes with the finger, or with the owner.
  static void CreateTooltipEvents(EventTrigger& trigger, Component& owner, TooltipCreater create);

  // From the next time on.
  void SetText(std::string text) { tooltip_text_ = std::move(text); }

 private:
  void OnStart() override;

  Need<ITooltipService> tooltips_{this};
  std::string tooltip_text_;
  // What it points at; without one, its own object.
  Ref<SceneObject> target_rect_;
  bool blocking_ = false, open_on_hold_ = false;
  TooltipPositioningType tooltip_positioning_ = TooltipPositioningType::Auto;
};

}  // namespace OrvikGames::Tamsic
