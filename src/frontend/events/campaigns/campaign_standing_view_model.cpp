/*
 * Draws the enemy's level, the points to be won, and the standing of player and clan. It shares
 * the model of the campaign screen, which hands it over again at its own refreshes, so this view
 * needs no timer to notice a new phase. A change of model sets the buttons and the leaderboard
 * objects first, then the difficulty, the player's place and the clan's. The clock is used only to
 * decide whether the leaderboard can be seen.
 */
#include "campaign_standing_view_model.h"

#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/prizes/leaderboard_place.h"
#include "game/state/init_operators.h"
#include "ui/tooltips/tooltip_helper.h"

#include "campaign_controls.h"

namespace OrvikGames::Tamsic {

void CampaignStandingViewModel::Describe(Fields<CampaignStandingViewModel>& fields) {
  using Self = CampaignStandingViewModel;
  fields("difficultyLevelText", &Self::difficulty_level_text_)("bossLevelLabel", &Self::boss_level_label_);
  fields("victoryPointsObjects", &Self::victory_points_objects_)("victoryPointsText", &Self::victory_points_text_);
  fields("victoryPointInfoButton", &Self::victory_point_info_button_);
  fields("leaderboardObjects", &Self::leaderboard_objects_)("leaderboardButton", &Self::leaderboard_button_);
  fields("rewardButton", &Self::reward_button_)("localisedPositionText", &Self::localised_position_text_);
  fields("playerScoreText", &Self::player_score_text_)("clanPositionText", &Self::clan_position_text_);
  fields("clanScoreText", &Self::clan_score_text_)("clanScoreContainer", &Self::clan_score_container_);
  fields("clanContributionBlockedObjects", &Self::clan_contribution_blocked_objects_);
  fields("clanScoreTooltip", &Self::clan_score_tooltip_);
}

void CampaignStandingViewModel::OnStart() {
  // The rewards need both cards and store, so clicks are let through only when both are
  // initialised.
  Forward(reward_button_->Clicked() | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase | InitFlags::Store),
          &CampaignScreenModel::on_reward_clicked);
  Forward(leaderboard_button_->Clicked(), &CampaignScreenModel::on_leaderboard_clicked);
  Forward(victory_point_info_button_->Clicked(), &CampaignScreenModel::on_victory_point_info_clicked);
}

void CampaignStandingViewModel::OnModelChanged() {
  const bool can_see_board = CampaignControls::At(*Model(), clock_->Now()).can_see_board;
  // An empty callback also disables this button. The reward button depends on the time alone.
  leaderboard_button_->SetInteractable(can_see_board && Model()->on_leaderboard_clicked);
  reward_button_->SetInteractable(can_see_board);
  // Hiding the leaderboard is apart from can_see_board: the one removes the objects, the other
  // only disables the buttons.
  for (const Ref<SceneObject>& object : leaderboard_objects_) object->SetActive(!Model()->hide_leaderboard);
  ShowDifficulty();
  ShowPosition();
  ShowClan();
}

// With a difficulty_level of 4, an unfinished campaign shows level 5 and a finished one stays at
// 4.
void CampaignStandingViewModel::ShowDifficulty() {
  const CampaignScreenModel& campaign = *Model();
  // The next battle is fought one level higher, if there is one.
  const int level = campaign.difficulty_level + (campaign.has_finished_campaign ? 0 : 1);
  difficulty_level_text_->SetLocalisedParams({{"Level", level}});
  boss_level_label_->SetActive(campaign.boss_level);
  // Points are of use only for the leaderboard, so they vanish with it. The same flag guards the
  // reading of the optional value below.
  const bool scores = campaign.victory_points && !campaign.hide_leaderboard;
  for (const Ref<SceneObject>& object : victory_points_objects_) object->SetActive(scores);
  victory_points_text_->SetUnlocalisedText(scores ? Format("+{0}", *campaign.victory_points) : "");
  victory_point_info_button_->Object().SetActive(campaign.has_victory_point_info_popup);
}

void CampaignStandingViewModel::ShowPosition() {
  // Both forms of the place are passed on, since a bracket may count by rank or by percentage. The
  // clan's place has only a rank.
  ShowPlace(*localised_position_text_, Model()->position, Model()->position_percentage);
  // A player without a score sees 0, not an empty text.
  player_score_text_->SetAmount(Model()->player_score.value_or(0));
}

void CampaignStandingViewModel::ShowClan() {
  const CampaignScreenModel& campaign = *Model();
  // Needs a clan leaderboard and one that is not hidden. The texts inside are filled in either
  // way, so they are right once the container appears.
  clan_score_container_->SetActive(campaign.has_clan_leaderboard && !campaign.hide_leaderboard);
  ShowPlace(*clan_position_text_, campaign.clan_position);
  clan_score_text_->SetAmount(campaign.clan_score.value_or(0));
  const bool contributes = campaign.can_contribute_clan_leaderboard;
  // Whoever cannot contribute is told how to take part instead of what the score means, and the
  // blocked objects appear along with that.
  clan_score_tooltip_->SetText(contributes ? "TOOLTIP_EVENT_SCORE" : "PARTICIPATE_CLAN_LEADERBOARD");
  for (const Ref<SceneObject>& object : clan_contribution_blocked_objects_) object->SetActive(!contributes);
}

}  // namespace OrvikGames::Tamsic
