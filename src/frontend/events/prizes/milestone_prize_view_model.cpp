/*
 * Shows a milestone's prize as a tile with a bubble, and sends presses on its two buttons to the
 * model's delegates. The view keeps no state of its own: whether the bubble is open, or the prize
 * claimable or claimed, is read from the model at each change.
 */
#include "frontend/events/prizes/milestone_prize_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/reward_view_model.h"

namespace OrvikGames::Tamsic {

void MilestonePrizeViewModel::Describe(Fields<MilestonePrizeViewModel>& fields) {
  using View = MilestonePrizeViewModel;
  fields("prizePreview", &View::prize_preview_)("prizeClaimedIcon", &View::prize_claimed_icon_);
  fields("miniMilestonePrizeIcon", &View::mini_milestone_prize_icon_);
  fields("milestonePrizeIcon", &View::milestone_prize_icon_);
  fields("previewButton", &View::preview_button_)("claimButton", &View::claim_button_);
  fields("previewTitle", &View::preview_title_)("numWinsRequired", &View::num_wins_required_);
}

void MilestonePrizeViewModel::OnStart() {
  Forward(preview_button_->Clicked(), &MilestonePrizeModel::on_preview_clicked);
  Forward(claim_button_->Clicked(), &MilestonePrizeModel::on_claim_clicked);
}

void MilestonePrizeViewModel::OnModelChanged() {
  const MilestonePrizeModel& prize = *Model();
  // A press on the preview button does not open the bubble here. It shows once the model says so.
  prize_preview_->SetActive(prize.show_preview);
  // The tile and the bubble show the same reward, so both icons get the one model.
  mini_milestone_prize_icon_->SetModel(prize.reward_model);
  milestone_prize_icon_->SetModel(prize.reward_model);
  prize_claimed_icon_->SetActive(prize.prize_claimed);
  claim_button_->Object().SetActive(prize.can_claim);
  preview_title_->SetLocalisedText(prize.can_claim ? "CLAIM" : "ONE_TIME_REWARD");
  // The wins still missing matter only before the prize can be claimed, so a claimable or claimed
  // prize hides them.
  num_wins_required_->Object().SetActive(!prize.can_claim && !prize.prize_claimed);
  num_wins_required_->SetLocalisedParams({{"numWins", prize.wins_required_to_claim}});
}

// The pool calls this when a tile goes back. Both icons have been given the reward, so both must
// let go of it.
void MilestonePrizeViewModel::UnloadResources() const {
  mini_milestone_prize_icon_->UnloadResources();
  milestone_prize_icon_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
