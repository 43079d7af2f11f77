/*
 * Turns presses or clicks on a widget into tooltips. OnStart picks one of two ways: a held tooltip
 * goes through CreateTooltipEvents, which ends it with the release, while a clicked one is shown
 * and its handle dropped, so that its end is left to others. Subscriptions last as long as the
 * owner, so both ways check whether it is enabled when the event comes.
 */
#include "ui/tooltips/tooltip_helper.h"

#include "engine/controls/event_trigger.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<TooltipPositioningType>& names) {
  using enum TooltipPositioningType;
  names(Auto, "Auto")(Above, "Above")(Below, "Below");
}

void TooltipHelper::Describe(Fields<TooltipHelper>& fields) {
  fields("tooltipText", &TooltipHelper::tooltip_text_)("targetRect", &TooltipHelper::target_rect_);
  fields("blocking", &TooltipHelper::blocking_)("openOnHold", &TooltipHelper::open_on_hold_);
  fields("tooltipPositioning", &TooltipHelper::tooltip_positioning_);
}

void TooltipHelper::Declare(ComponentRules& rules) {
  rules.Needs<EventTrigger>();
}

void TooltipHelper::CreateTooltipEvents(EventTrigger& trigger, Component& owner, TooltipCreater create) {
  const auto show = [&trigger, &owner, create = std::move(create)] {
    if (!owner.IsActiveAndEnabled()) return;
    // Finally runs both when First completes on the release and when the owner is disabled while
    // the finger is still down, so the tooltip does not outlast either.
    const auto clear = [tooltip = create()] { tooltip.Clear(); };
    (trigger.On(PointerEvent::Kind::Up) | First() | Finally(clear)).Subscribe().AddTo(owner.EnablePeriod());
  };
  // Of a release, only those hear who waited for one before the press.
  trigger.On(PointerEvent::Kind::Up).Subscribe().AddTo(owner.Lifetime());
  trigger.On(PointerEvent::Kind::Down).Subscribe(show).AddTo(owner.Lifetime());
}

void TooltipHelper::OnStart() {
  const auto show = [this] {
    // The fields are read when the tooltip is shown, not when the handler is made, which is why
    // SetText works on later ones.
    return tooltips_->ShowTooltip({.text = tooltip_text_,
                                   .target = target_rect_ ? target_rect_ : Ref(Object()),
                                   .positioning_type = tooltip_positioning_,
                                   .blocking = blocking_});
  };
  EventTrigger& trigger = *Object().GetComponent<EventTrigger>();
  if (open_on_hold_) return CreateTooltipEvents(trigger, *this, show);
  const auto show_if_enabled = [this, show] {
    if (IsEnabled()) show();
  };
  trigger.On(PointerEvent::Kind::Click).Subscribe(show_if_enabled).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
