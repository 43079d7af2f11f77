/*
 * Shows a button as enabled, disabled or highlighted, from a configuration entry and from what the
 * code has asked for. OnEnable joins the two streams, and Apply passes the result on to the
 * colours, the canvas group or button, the highlight and the animator. The state shown last is
 * remembered, so that animation triggers are set only on a change.
 */
#include "ui/controls/configurable_button.h"

#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "foundation/config/i_config_service.h"
#include "foundation/config/json_pointer.h"

namespace OrvikGames::Tamsic {

void ConfigurableButton::Configuration::Describe(Fields<Configuration>& fields) {
  fields("disabled", &Configuration::is_disabled)("highlighted", &Configuration::is_highlighted);
}

void ConfigurableButton::Describe(Fields<ConfigurableButton>& fields) {
  using Self = ConfigurableButton;
  fields("configPath", &Self::config_path_)("isInteractable", &Self::starts_interactable_);
  fields("alphaOverrides", &Self::alpha_overrides_)("colorOverrides", &Self::color_overrides_);
  fields("colorDisabled", &Self::color_disabled_)("colorEnabled", &Self::color_enabled_);
  fields("alphaDisabled", &Self::alpha_disabled_)("alphaEnabled", &Self::alpha_enabled_);
  fields("highlight", &Self::highlight_);
}

bool ConfigurableButton::IsInteractable() const {
  const CanvasGroup* const group = CanvasGroupComponent();
  // The wish alone is not enough, because the configuration may have disabled the button, which
  // shows only in the group or the button itself. A canvas group takes precedence over the button,
  // as it does in Apply.
  return is_interactable_.Value() && (group ? group->IsInteractable() : Ref(ButtonComponent())->IsInteractable());
}

void ConfigurableButton::SetInteractable(const Ref<Button>& button, bool interactable) {
  auto* const configurable = button ? button->Object().GetComponent<ConfigurableButton>() : nullptr;
  // Where a ConfigurableButton is present the wish must go through it, as a value set on the plain
  // button would be overwritten by the next Apply.
  configurable ? configurable->SetInteractable(interactable) : button->SetInteractable(interactable);
}

Observable<Unit> ConfigurableButton::Clicked() const {
  return Ref(ButtonComponent())->Clicked();
}

CanvasGroup* ConfigurableButton::CanvasGroupComponent() const {
  return Object().GetComponent<CanvasGroup>();
}

Button* ConfigurableButton::ButtonComponent() const {
  return Object().GetComponent<Button>();
}

void ConfigurableButton::OnEnable() {
  const auto combine = [](const Configuration& configured, bool is_wanted) {
    // Either side can disable, and neither can enable against the other: an entry that is not
    // disabled, with a wish of false, still gives a disabled button. The highlight comes from the
    // configuration alone.
    return Configuration{configured.is_disabled || !is_wanted, configured.is_highlighted};
  };
  const std::string path = JSONPointer::Join({"/frontend/buttons", config_path_});
  CombineLatest(config_service_->GetConfig<Configuration>(path), is_interactable_, combine)
      .Subscribe([this](const Configuration& state) { Apply(state); })
      .AddTo(EnablePeriod());
}

void ConfigurableButton::Apply(const Configuration& state) {
  Fade(state.is_disabled);
  CanvasGroup* const group = CanvasGroupComponent();
  group ? group->SetInteractable(!state.is_disabled) : Ref(ButtonComponent())->SetInteractable(!state.is_disabled);
  // Disabled beats highlighted: with both set, the highlight is hidden.
  SetHighlighted(state.is_highlighted && !state.is_disabled);
  // The exchange stores the new state and compares it with the old one, so an equal state that
  // arrives again sets no trigger.
  if (std::exchange(shown_.is_disabled, state.is_disabled) != state.is_disabled) {
    state.is_disabled ? Trigger("interactableDisabled", "interactableEnabled")
                      : Trigger("interactableEnabled", "interactableDisabled");
  }
  // Published last, so that listeners find the button already changed.
  button_interactable_.OnNext(!state.is_disabled);
}

void ConfigurableButton::Fade(bool is_disabled) {
  const float alpha = is_disabled ? alpha_disabled_ : alpha_enabled_;
  for (const Ref<Graphic>& graphic : color_overrides_)
    graphic->SetColour(is_disabled ? color_disabled_ : color_enabled_);
  for (const Ref<Graphic>& graphic : alpha_overrides_) graphic->SetAlpha(alpha);
  // Without graphics of its own to fade, the whole group is faded, so such a button needs a
  // CanvasGroup on its object.
  if (alpha_overrides_.empty()) Ref(CanvasGroupComponent())->SetAlpha(alpha);
}

void ConfigurableButton::SetHighlighted(bool highlighted) {
  if (std::exchange(shown_.is_highlighted, highlighted) == highlighted) return;
  // Copied from the template at the first change that needs it, unless one was assigned in the
  // fields. Later changes only switch it on or off.
  if (!highlight_) {
    highlight_ = Object().AddCopy(*assets_->Get<Template>("widgets/highlight"));
    highlight_->SetSiblingIndex(0);
  }
  highlight_->SetActive(highlighted);
  highlighted ? Trigger("highlightEnabled", "highlightDisabled") : Trigger("highlightDisabled", "highlightEnabled");
}

// Several changes within one frame lead to the last one.
void ConfigurableButton::Trigger(std::string_view trigger, std::string_view opposite) {
  const Ref<Animator> animator = Object().GetComponent<Animator>();
  animator->ResetTrigger(opposite);
  animator->SetTrigger(trigger);
}

}  // namespace OrvikGames::Tamsic
