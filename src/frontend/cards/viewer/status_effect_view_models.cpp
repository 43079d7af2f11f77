/*
 * Puts the models of status effects on their views: the small one on a card and the screen that
 * explains it. The summary links its button once in OnStart, while OnModelChanged fills in all
 * that depends on the model, so a pooled view can take one model after another. When a summary
 * goes back to its pool, its icon is unloaded.
 */
#include "status_effect_view_models.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void StatusEffectSummaryViewModel::Describe(Fields<StatusEffectSummaryViewModel>& fields) {
  using View = StatusEffectSummaryViewModel;
  fields("statusEffectIcon", &View::status_effect_icon_)("button", &View::button_);
  fields("counterIcon", &View::counter_icon_)("counterText", &View::counter_text_);
}

void StatusEffectSummaryViewModel::OnStart() {
  // Names the member and not the delegate of one model, since the view is reused for others.
  Forward(button_->Clicked(), &StatusEffectSummaryModel::on_status_effect_clicked);
}

void StatusEffectSummaryViewModel::OnModelChanged() {
  const StatusEffectSummaryModel& model = *Model();
  status_effect_icon_->SetAsset(model.asset_id, AssetType::StatusEffectIcon);
  // Tests for presence, not value: a counter of 0 is still shown.
  counter_icon_->SetActive(model.counter.has_value());
  // Without a counter, 0 replaces the number that an earlier model left.
  counter_text_->SetAmount(model.counter.value_or(0));
}

void StatusEffectSummaryViewModel::Pool::OnDespawned(StatusEffectSummaryViewModel& effect) {
  effect.status_effect_icon_->UnloadResources();
}

void StatusEffectScreenViewModel::Describe(Fields<StatusEffectScreenViewModel>& fields) {
  using View = StatusEffectScreenViewModel;
  fields("titleText", &View::title_text_)("descriptionText", &View::description_text_);
  fields("statusEffectIcon", &View::status_effect_icon_);
}

void StatusEffectScreenViewModel::OnModelChanged() {
  // FilledText has already worked on these, so they go in as text and not as keys.
  title_text_->SetUnlocalisedText(Model()->title);
  description_text_->SetUnlocalisedText(Model()->description);
  status_effect_icon_->SetAsset(Model()->asset_id, AssetType::StatusEffectIcon);
}

}  // namespace OrvikGames::Tamsic
