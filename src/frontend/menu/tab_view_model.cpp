/*
 * Turns each TabModel into the look of a tab button. Texts, badge and button follow each model,
 * while the animation state is set only for a reason, judged by the is_active_ of the model
 * before.
 */
#include "tab_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/state_animation.h"
#include "foundation/views/state_animations.h"

namespace OrvikGames::Tamsic {

void TabViewModel::Describe(Fields<TabViewModel>& fields) {
  fields("labelText", &TabViewModel::label_text_)("button", &TabViewModel::button_);
  fields("badge", &TabViewModel::badge_)("badgeText", &TabViewModel::badge_text_);
  fields("badgeTextOverride", &TabViewModel::badge_text_override_)("animation", &TabViewModel::animation_);
}

void TabViewModel::OnStart() {
  Forward(button_->Clicked(), &TabModel::on_tab_clicked);
}

void TabViewModel::OnModelChanged() {
  const TabModel& model = *Model();
  label_text_->SetLocalisedText(model.title);
  // The model's text alone decides whether there is a badge; an override only replaces the words
  // on it.
  badge_->SetActive(!model.badge_text.empty());
  badge_text_->SetUnlocalisedText(badge_text_override_.empty() ? model.badge_text : badge_text_override_);
  button_->SetInteractable(model.interactable);

  // is_active_ starts without a value, so the first model counts as a change even if it is
  // inactive. After that, active twice in a row returns here, unless instant is set.
  if (std::exchange(is_active_, model.active) == model.active && !model.instant) return;
  const TabAnimState look = model.active ? TabAnimState::Active : TabAnimState::Inactive;
  if (model.instant || !Object().IsActiveInHierarchy()) {
    animation_->SetAnimationStateInstant(look);
  } else {
    animation_->SetAnimationState(look);
  }
}

}  // namespace OrvikGames::Tamsic
