/*
 * Draws a BattleCardViewerModel and passes presses on to it. Configure borrows the card and binds
 * the view to its preview; OnStart connects the buttons; OnModelChanged draws the card, the notes
 * beside it and the status effects.
 */
#include "battle_card_viewer_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"

#include "card_3d_stand.h"

namespace OrvikGames::Tamsic {

void BattleCardViewerViewModel::Describe(Fields<BattleCardViewerViewModel>& fields) {
  using View = BattleCardViewerViewModel;
  fields.Inherit<CardNotes>()("card3dParent", &View::card_3d_parent_);
  fields("statusEffectSummaryLayout", &View::status_effect_summary_layout_);
  fields("noStatusEffectsLayout", &View::no_status_effects_layout_);
}

void BattleCardViewerViewModel::Configure() {
  // The card must be on the stand before a model arrives, since OnModelChanged calls Show, which
  // uses it without a check.
  Card3dStand::Configure(Object());
  BindTo(Object().GetContainer(), "BattleCardViewerPreview", Lifetime());
}

void BattleCardViewerViewModel::OnStart() {
  // Names the member and not a delegate of one model, as the view can be given another model
  // later.
  Forward(special_rule_button->Clicked(), &BattleCardViewerModel::on_special_rule_clicked);
  Forward(trait_button->Clicked(), &BattleCardViewerModel::on_primary_trait_clicked);
  Forward(secondary_trait_button->Clicked(), &BattleCardViewerModel::on_secondary_trait_clicked);
}

void BattleCardViewerViewModel::OnModelChanged() {
  const BattleCardViewerModel& model = *Model();
  card_3d_parent_->Show(model.card_model);
  ShowLevel(model.upgrade_level, model.rarity);
  ShowTraits(model.warlord_trait_asset_id, model.primary_trait_asset_id, model.secondary_trait_asset_id);
  // The layout for the rows may be absent from a scene; the one for no effects must be there.
  if (status_effect_summary_layout_) {
    status_effects_.Show(*status_effect_pool_, *status_effect_summary_layout_, model.status_effect_summaries);
  }
  no_status_effects_layout_->SetActive(model.status_effect_summaries.empty());
}

}  // namespace OrvikGames::Tamsic
