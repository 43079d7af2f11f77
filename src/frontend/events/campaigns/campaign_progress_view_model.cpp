/*
 * Draws the player's progress in a campaign: milestone prizes, strikes and energy. A model change
 * redraws the three in turn, with the energy shown either as a row with a countdown or, for a
 * daily campaign, as a text with the time of the next reset. The clock is read during the redraw,
 * so what is chosen by the time is settled anew only with the next model change.
 */
#include "campaign_progress_view_model.h"

#include <algorithm>

#include "engine/controls/event_trigger.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/campaigns/energy_pip_view_model.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/controls/progress_bar.h"
#include "ui/tooltips/tooltip_helper.h"

#include "campaign_controls.h"

namespace OrvikGames::Tamsic {
namespace {

// There is no room for more.
constexpr int most_strikes = 12;

}  // namespace

void CampaignProgressViewModel::Describe(Fields<CampaignProgressViewModel>& fields) {
  using Self = CampaignProgressViewModel;
  fields("milestonePrizePanel", &Self::milestone_prize_panel_);
  fields("milestonePrizeContainer", &Self::milestone_prize_container_);
  fields("milestonePrizeOverlay", &Self::milestone_prize_overlay_);
  fields("milestonesCompleted", &Self::milestones_completed_)("milestoneProgressBar", &Self::milestone_progress_bar_);
  fields("strikePanel", &Self::strike_panel_)("strikeLayout", &Self::strike_layout_);
  fields("energyPanel", &Self::energy_panel_)("energyLayout", &Self::energy_layout_);
  fields("energyTooltipButton", &Self::energy_tooltip_button_)("energyCountdown", &Self::energy_countdown_);
  fields("energyTextPanel", &Self::energy_text_panel_)("dailyAttemptSummary", &Self::daily_attempt_summary_);
  fields("dailyResetTimer", &Self::daily_reset_timer_);
}

void CampaignProgressViewModel::OnStart() {
  // The button may be unbound; then there is no tooltip to set up.
  if (!energy_tooltip_button_) return;
  // Reads the model when the tooltip is shown rather than now, so the cost is the current one; it
  // falls back to 0 while there is no model.
  const auto explain = [this] {
    return tooltips_->ShowTooltip({.text = "TOOLTIP_ENERGY",
                                   .loc_params = {{"cost", Model() ? Model()->energy_per_battle : 0}},
                                   .target = energy_tooltip_button_->Object()});
  };
  TooltipHelper::CreateTooltipEvents(*energy_tooltip_button_, *this, explain);
}

void CampaignProgressViewModel::OnModelChanged() {
  ShowMilestones();
  ShowStrikes();
  const bool is_daily = Model()->IsDaily(), has_started = Model()->campaign_start_date <= clock_->Now();
  // Until the start it only gathers what the player begins with.
  energy_panel_->SetActive(!is_daily && has_started && Model()->max_energy + Model()->extra_energy > 0);
  // The text panel belongs to daily campaigns and the energy panel to the others, so at most one
  // is visible. Before the start, or with no energy capacity, a campaign that is not daily shows
  // neither.
  energy_text_panel_->SetActive(is_daily);
  if (is_daily) {
    ShowDailyEnergy();
  } else {
    ShowEnergy();
  }
}

void CampaignProgressViewModel::ShowMilestones() {
  milestone_prize_panel_->SetActive(!Model()->milestone_prizes.empty());
  milestone_progress_bar_->SetProgress(Model()->milestone_progress);
  milestone_prize_overlay_->SetActive(Model()->has_claimable_prize);
  milestones_completed_->SetActive(Model()->has_claimed_all_prizes);
  milestone_prizes_.Show(*milestone_prize_pool_, *milestone_prize_container_, Model()->milestone_prizes);
}

void CampaignProgressViewModel::ShowStrikes() {
  strike_panel_->SetActive(Model()->max_strikes > 0);
  std::vector<Shared<CampaignStrikeModel>> strikes;
  // With max_strikes 3 and num_strikes 1 this gives one active row and two inactive ones. With 20
  // and 15 the cap leaves 12 rows, all active. A maximum of 0 gives an empty list.
  for (int i = 0; i < std::min(Model()->max_strikes, most_strikes); ++i) {
    strikes.push_back(std::make_shared<CampaignStrikeModel>(CampaignStrikeModel{i < Model()->num_strikes}));
  }
  strikes_.Show(*strike_pool_, *strike_layout_, strikes);
}

void CampaignProgressViewModel::ShowEnergy() {
  energy_layout_->Show(*Model());
  const std::vector<Instant>& times = Model()->recharge_times;
  energy_countdown_->Object().SetActive(!times.empty());
  // For an empty list min_element gives the end iterator, which must not be dereferenced, hence
  // the test. Otherwise the earliest recharge counts: of 10:40 and 10:20 it takes 10:20.
  if (!times.empty()) energy_countdown_->SetTimestamp(*std::ranges::min_element(times));
}

void CampaignProgressViewModel::ShowDailyEnergy() {
  const DailyEnergy daily = DailyEnergy::At(*Model(), clock_->Now());
  if (daily.is_running) {
    daily_attempt_summary_->SetLocalisedText(
        "DAILY_ENERGY_SUMMARY", {{"attemptsCurrent", Model()->Available()}, {"attemptsTotal", Model()->max_energy}});
  } else {
    daily_attempt_summary_->SetLocalisedText("DAILY_ENERGY_ATTEMPTS", {{"attemptsTotal", Model()->max_energy}});
  }
  daily_reset_timer_->Object().SetActive(daily.next_reset.has_value());
  if (daily.next_reset) daily_reset_timer_->SetTimestamp(*daily.next_reset);
}

}  // namespace OrvikGames::Tamsic
