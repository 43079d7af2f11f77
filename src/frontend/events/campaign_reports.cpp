/*
 * Opens the report on a finished campaign and waits until it is closed. The model is an observable
 * that joins the reward models for the player, those for his clan, and his profile, so it has its
 * first value once all three have one. Ranks and scores come from the award itself.
 */
#include "campaign_reports.h"

#include "api/records/player_events.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/rewards/reward_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/shown_dialog.h"

#include "campaign_report_model.h"

namespace OrvikGames::Tamsic {
namespace {

// Without its rewards.
CampaignReportModel ReportOf(const AwardItemsEvent& award, const PlayerProfile& profile) {
  // The clan is the one of the profile, while the clan's rank and score are those of the award.
  // The two can differ if the player has joined or left since. A clan with an empty id counts as
  // none.
  return {.campaign_title = award.tournament_name,
          .asset_id = award.campaign_asset_id,
          .personal_rank = award.tournament_position,
          .personal_score = award.tournament_score,
          .event_has_clan_rewards = award.has_clan_leaderboard,
          .is_in_clan = profile.clan && !profile.clan->clan.clan_id.empty(),
          .clan_rank = award.clan_tournament_position,
          .clan_score = award.clan_tournament_score};
}

}  // namespace

Routine CampaignReports::Show(Shared<const AwardItemsEvent> award) const {
  logger_->Info("LiveEventService.ProcessAwardEvent - Tournament award events received.");
  ShowDialogParameters parameters = DialogOf(ContentSceneNames::campaign_report, CreateModel(award));
  // That of another campaign may still be closing.
  parameters.allow_duplicates_in_queue = parameters.allow_duplicates_in_stack = true;
  return ShowUntilClosed(*dialogs_, std::move(parameters));
}

Observable<Shared<CampaignReportModel>> CampaignReports::CreateModel(const Shared<const AwardItemsEvent>& award) const {
  using Rewards = std::vector<Shared<RewardModel>>;
  // An award without a summary is treated like one with an empty list of rewards.
  const auto model_of = [this](const std::optional<std::vector<Reward>>& summary) {
    return CombineLatest(rewards_->CreateRewardModels(summary.value_or(std::vector<Reward>())));
  };
  // Holds the award by value, as the observable outlives this call. Each change builds a new model
  // instead of altering one that is already shown.
  const auto report = [award](const Rewards& own, const Rewards& of_clan, const Shared<const PlayerProfile>& profile) {
    const auto model = std::make_shared<CampaignReportModel>(ReportOf(*award, *profile));
    model->personal_rewards = own;
    model->clan_rewards = of_clan;
    return model;
  };
  // First() takes the profile once, so that later changes to it do not redraw an open report.
  return CombineLatest(model_of(award->tournament_prize_summary), model_of(award->clan_tournament_prize_summary),
                       repository_->LatestPlayerProfile() | First(), report);
}

}  // namespace OrvikGames::Tamsic
