/*
 * Shows the models of the screen and of its info dialog in their controls, and passes clicks back
 * to the handlers in the model. OnModelChanged fills the controls anew with each model and ends in
 * ShowRows. That compares the rows and the end time with those shown before, to decide whether the
 * list must be filled again and whether it must scroll.
 */
#include "battlepass_screen_view_model.h"

#include <utility>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/lists/layout_group_pooler.h"

namespace OrvikGames::Tamsic {

void BattlepassScreenViewModel::Describe(Fields<BattlepassScreenViewModel>& fields) {
  using Self = BattlepassScreenViewModel;
  fields("title", &Self::title_)("endTime", &Self::end_time_)("bannerSprite", &Self::banner_sprite_);
  fields("timeLeft", &Self::time_left_)("overText", &Self::over_text_);
  fields("headingLayout", &Self::heading_layout_)("content", &Self::content_);
  fields("claimAllButton", &Self::claim_all_button_)("callToAction", &Self::call_to_action_);
  fields("callToActionText", &Self::call_to_action_text_)("infoButton", &Self::info_button_);
  fields("activateButton", &Self::activate_button_)("battlepassActive", &Self::battlepass_active_);
}

void BattlepassScreenViewModel::OnStart() {
  Forward(claim_all_button_->Clicked(), &BattlepassScreenModel::on_claim_all);
  Forward(info_button_->Clicked(), &BattlepassScreenModel::on_info_clicked);
  Forward(activate_button_->Clicked(), &BattlepassScreenModel::on_activate_clicked);
}

void BattlepassScreenViewModel::OnModelChanged() {
  const BattlepassScreenModel& model = *Model();
  const bool has_pass = model.end_time != Instant::Least();
  // MakeScreen sets no end time when there is no event; the dialog then closes before a control is
  // filled.
  if (!has_pass) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  title_->SetUnlocalisedText(model.battlepass_title);
  end_time_->SetTimestamp(model.end_time);
  time_left_->SetActive(!model.is_over);
  over_text_->SetActive(model.is_over);
  banner_sprite_->SetAsset(model.asset_id, AssetType::CampaignBanner);
  headings_.Show(*heading_pool_, *heading_layout_, model.reward_track_headings);
  claim_all_button_->SetInteractable(model.rewards_available > 0);
  call_to_action_->SetActive(model.rewards_available > 0);
  call_to_action_text_->SetAmount(model.rewards_available);
  // MakeScreen adds this handler only while the pass runs, so the button is hidden outside that
  // time even if the track is still locked.
  activate_button_->Object().SetActive(!model.premium_active && model.on_activate_clicked);
  battlepass_active_->SetActive(model.premium_active);
  ShowRows();
}

// Where one pass follows another, its list begins anew.
void BattlepassScreenViewModel::ShowRows() {
  // The |= evaluates the exchange in any case, so shown_end_ is brought up to date even if a
  // scroll was wanted already.
  is_scroll_wanted_ |= std::exchange(shown_end_, Model()->end_time) != Model()->end_time;
  if (rows_.Models() != Model()->rows) rows_.Show(*content_, Model()->rows);
  // Comes after Show, as current_row is an index into the new rows. The test for rows stands
  // first, or the wish would be used up by a model without them.
  if (!Model()->rows.empty() && std::exchange(is_scroll_wanted_, false)) content_->ScrollTo(Model()->current_row);
}

void BattlepassInfoViewModel::Describe(Fields<BattlepassInfoViewModel>& fields) {
  fields("description", &BattlepassInfoViewModel::description_);
}

void BattlepassInfoViewModel::OnModelChanged() {
  description_->SetUnlocalisedText(Model()->description);
}

}  // namespace OrvikGames::Tamsic
