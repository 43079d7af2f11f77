/*
 * Draws a campaign's summary onto a tile that comes from a pool. Each new model runs through
 * OnModelChanged, which hands every group of widgets to its own Show method. As a tile is reused
 * for other campaigns, these methods switch widgets off as well as on, so nothing stays from the
 * model before. A press goes back to the model's own delegate, and the pool calls Release when the
 * tile is returned.
 */
#include "campaign_summary_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/campaigns/energy_pip_view_model.h"
#include "frontend/events/prizes/leaderboard_place.h"
#include "frontend/rewards/reward_view_model.h"
#include "ui/controls/progress_bar.h"

#include "event_timer.h"

namespace OrvikGames::Tamsic {
namespace {

using enum LiveEvent::State;

// The first match wins. Finished comes first, as such a campaign can only be dismissed, and prizes
// come before the question of joining. An ended campaign that was never joined reads as expired
// here, and CanBePressed disables its button.
const char* KeyOfButton(const CampaignSummaryModel& campaign) {
  if (campaign.state == Finished) return "DISMISS";
  if (campaign.HasSomethingToClaim()) return "CAMPAIGN_CLAIM";
  if (campaign.IsMissed()) return "CAMPAIGN_EXPIRED";
  if (!campaign.campaign_joined) return "CAMPAIGN_JOIN";
  return campaign.has_claimed_all_prizes ? "STAGE_COMPLETE" : "CAMPAIGN_CONTINUE";
}

}  // namespace

// Ties each name to the field it fills. The names are plain strings that the compiler can't check
// against their users, so a name changed here must be changed there too.
void CampaignSummaryViewModel::Describe(Fields<CampaignSummaryViewModel>& fields) {
  using Self = CampaignSummaryViewModel;
  fields("button", &Self::button_)("titleText", &Self::title_text_)("subtitleText", &Self::subtitle_text_);
  fields("comingSoonLayout", &Self::coming_soon_layout_)("activeCampaignLayout", &Self::active_campaign_layout_);
  fields("activeButtonText", &Self::active_button_text_)("backgroundImage", &Self::background_image_);
  fields("activeTimer", &Self::active_timer_)("pvpLayout", &Self::pvp_layout_)("eventBanner", &Self::event_banner_);
  fields("eventBannerText", &Self::event_banner_text_)("newCampaignBanner", &Self::new_campaign_banner_);
  fields("positionLayout", &Self::position_layout_)("localisedRankingText", &Self::localised_ranking_text_);
  fields("energyLayout", &Self::energy_layout_)("energyRow", &Self::energy_row_);
  fields("dailyEnergy", &Self::daily_energy_)("energyText", &Self::energy_text_);
  fields("milestoneProgressContainer", &Self::milestone_progress_container_);
  fields("milestoneProgress", &Self::milestone_progress_)("milestoneRank", &Self::milestone_rank_);
  fields("milestonePrizePreview", &Self::milestone_prize_preview_)("milestonesClaimed", &Self::milestones_claimed_);
  fields("lockImage", &Self::lock_image_)("lockText", &Self::lock_text_);
  fields("eventContainer", &Self::event_container_);
  fields("completionMessageContainer", &Self::completion_message_container_);
  fields("completionMessage", &Self::completion_message_);
}

// Connected once, by naming the member and not one model's delegate, so OnModelChanged has nothing
// to reconnect when the model is replaced.
void CampaignSummaryViewModel::OnStart() {
  Forward(button_->Clicked(), &CampaignSummaryModel::on_campaign_clicked);
}

// The Show methods touch separate widgets and read only the model, so none depends on another
// having run. A new widget needs to be set here for each model, or it keeps what the last campaign
// left.
void CampaignSummaryViewModel::OnModelChanged() {
  const CampaignSummaryModel& campaign = *Model();
  ShowKind();
  active_timer_->Show(campaign.term, campaign.state, campaign.HasSomethingToClaim());
  ShowButton();
  ShowStanding();
  ShowEnergy();
  ShowPrize();
  ShowStage();
}

void CampaignSummaryViewModel::ShowKind() const {
  const CampaignSummaryModel& campaign = *Model();
  title_text_->SetKeyOrText(campaign.title);
  subtitle_text_->SetKeyOrText(campaign.subtitle);
  background_image_->SetAsset(campaign.background_id, AssetType::CampaignBanner);
  // Only syncPvP shows this layout; a campaign without matchmaking has the default type and hides
  // it.
  pvp_layout_->SetActive(campaign.matchmaking_type == CampaignMatchmakingType::syncPvP);
  event_banner_->SetActive(!campaign.event_banner_text.empty());
  event_banner_text_->SetUnlocalisedText(campaign.event_banner_text);
}

void CampaignSummaryViewModel::ShowButton() const {
  const CampaignSummaryModel& campaign = *Model();
  // Exactly one of the two layouts is active, whatever the state.
  coming_soon_layout_->SetActive(campaign.state == ComingSoon);
  active_campaign_layout_->SetActive(campaign.state != ComingSoon);
  active_button_text_->SetLocalisedText(KeyOfButton(campaign));
  // A finished campaign of its own can still be pressed, to dismiss it. A finished stage can't: it
  // counts as expired, and ShowStage puts a message in its place.
  button_->SetInteractable(campaign.CanBePressed());
}

void CampaignSummaryViewModel::ShowStanding() const {
  const CampaignSummaryModel& campaign = *Model();
  // A prize to claim pushes the banner aside. This matters for a player who has joined but has no
  // tier, who still counts as new.
  new_campaign_banner_->SetActive(campaign.is_new && !campaign.HasSomethingToClaim());
  // Being ranked isn't enough: the standing must also have something to show. The text below is
  // filled either way, and hidden along with this layout.
  position_layout_->SetActive(campaign.is_ranked && campaign.standing.HasStanding());
  ShowPlace(*localised_ranking_text_, campaign.standing.position, campaign.standing.position_percentage);
}

void CampaignSummaryViewModel::ShowEnergy() const {
  const CampaignSummaryModel& campaign = *Model();
  const CampaignEnergy& energy = campaign.energy;
  // Energy is of use only where a battle can be fought, so it is hidden before the start, behind a
  // lock, and while a prize waits.
  const bool can_fight = campaign.state != ComingSoon && !campaign.HasSomethingToClaim() && !campaign.show_lock;
  // A maximum of 0 hides the whole layout, whichever of the two forms is chosen below.
  energy_layout_->SetActive(can_fight && energy.max_energy > 0);
  daily_energy_->SetActive(energy.IsDaily());
  energy_row_->Object().SetActive(!energy.IsDaily());
  // Daily energy is written as numbers, so 3 left of 5 reads "3/5"; other energy is drawn as pips.
  if (energy.IsDaily()) {
    energy_text_->SetUnlocalisedText(Format("{0}/{1}", energy.Available(), energy.max_energy));
  } else {
    energy_row_->Show(energy);
  }
}

void CampaignSummaryViewModel::ShowPrize() {
  const CampaignSummaryModel& campaign = *Model();
  milestone_progress_container_->SetActive(campaign.show_milestone_progress);
  milestone_progress_->SetProgress(campaign.current_milestone_progress);
  milestone_rank_->SetUnlocalisedText(ToText(campaign.current_milestone_tier));
  // The preview and the sign that all is claimed are opposites. A campaign without prizes has no
  // shown milestone either, but there show_milestone_progress is false and hides the container.
  milestone_prize_preview_->Object().SetActive(campaign.shown_milestone.has_value());
  milestones_claimed_->SetActive(!campaign.shown_milestone);
  if (milestone_prize_preview_) milestone_prize_.Follow(*milestone_prize_preview_, campaign.milestone_prize);
}

void CampaignSummaryViewModel::ShowStage() const {
  const CampaignSummaryModel& campaign = *Model();
  // Both flags stay false for a campaign outside an exploration, so its contents remain visible
  // even when it is finished.
  const bool is_over = campaign.stage_completed || campaign.stage_expired;
  lock_image_->SetActive(campaign.show_lock && !is_over);
  lock_text_->SetLocalisedText("STAGE_LOCKED",
                               {{"Wins", campaign.lock_wins}, {"Required", campaign.lock_wins_required}});
  event_container_->SetActive(!is_over);
  completion_message_container_->SetActive(is_over);
  // Completion goes before expiry: a finished stage with all its prizes claimed has both flags set
  // and reads as complete.
  if (is_over) completion_message_->SetLocalisedText(campaign.stage_completed ? "STAGE_COMPLETE" : "STAGE_EXPIRED");
}

void CampaignSummaryViewModel::Release() {
  // The stream stops first, so that no late prize can fill the preview again after its resources
  // are unloaded.
  milestone_prize_.Stop();
  milestone_prize_preview_->UnloadResources();
  background_image_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
