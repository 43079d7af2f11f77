/*
 * Declares the view that draws milestones, strikes and energy from a CampaignScreenModel.
 * OnModelChanged leads to the Show methods, and either ShowEnergy or ShowDailyEnergy runs, never
 * both. Services and pools come in through the Need members, the scene parts through Describe.
 */
#pragma once

#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/events/prizes/milestone_prize_view_model.h"
#include "ui/tooltips/i_tooltip_service.h"

#include "campaign_rows.h"
#include "campaign_screen_model.h"

namespace OrvikGames::Tamsic {

class Clock;
class EnergyRow;
class EventTrigger;
class LocalisedTimestamp;
class LocalisedText;
class ProgressBar;

// What the player has won in a campaign, and what he has left to fight with.
class CampaignProgressViewModel final : public ViewModelOf<CampaignScreenModel> {
 public:
  static void Describe(Fields<CampaignProgressViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  void ShowMilestones();
  void ShowStrikes();
  void ShowEnergy();
  // Called for daily campaigns alone; ShowEnergy serves the rest.
  void ShowDailyEnergy();

  Need<const Clock> clock_{this};
  Need<ITooltipService> tooltips_{this};
  Need<CampaignStrikeViewModel::Pool> strike_pool_{this};
  Need<MilestonePrizeViewModel::Pool> milestone_prize_pool_{this};

  Ref<SceneObject> milestone_prize_panel_, milestone_prize_container_, milestone_prize_overlay_, milestones_completed_;
  Ref<ProgressBar> milestone_progress_bar_;
  Ref<SceneObject> strike_panel_, strike_layout_;
  Ref<SceneObject> energy_panel_, energy_text_panel_;
  Ref<EnergyRow> energy_layout_;
  // May be unbound; OnStart then sets up no tooltip.
  Ref<EventTrigger> energy_tooltip_button_;
  Ref<LocalisedTimestamp> energy_countdown_, daily_reset_timer_;
  Ref<LocalisedText> daily_attempt_summary_;

  // Declared after the Need members, so the rows are destroyed before the pool handles above.
  PooledRows<CampaignStrikeViewModel::Pool> strikes_;
  PooledRows<MilestonePrizeViewModel::Pool> milestone_prizes_;
};

}  // namespace OrvikGames::Tamsic
