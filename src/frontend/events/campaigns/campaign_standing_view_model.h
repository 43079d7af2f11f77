/*
 * Declares the part of the campaign screen that shows difficulty and standing. It works on the
 * same model as the screen around it, and OnModelChanged spreads that model over the three Show
 * methods, which do not depend on each other's order.
 */
#pragma once

#include <vector>

#include "foundation/views/view_model.h"

#include "campaign_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class LocalisedText;
class TooltipHelper;

// How strong the enemy is by now, and where that has taken the player and his clan.
class CampaignStandingViewModel final : public ViewModelOf<CampaignScreenModel> {
 public:
  static void Describe(Fields<CampaignStandingViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  void ShowDifficulty();
  void ShowPosition();
  void ShowClan();

  // Needed because the right to see the leaderboard depends on the time as well as on the model.
  Need<const Clock> clock_{this};

  Ref<LocalisedText> difficulty_level_text_, victory_points_text_;
  Ref<SceneObject> boss_level_label_;
  // Each list is switched on or off as a whole.
  std::vector<Ref<SceneObject>> victory_points_objects_, leaderboard_objects_;
  Ref<Button> victory_point_info_button_, leaderboard_button_, reward_button_;
  Ref<LocalisedText> localised_position_text_, player_score_text_, clan_position_text_, clan_score_text_;
  Ref<SceneObject> clan_score_container_;
  std::vector<Ref<SceneObject>> clan_contribution_blocked_objects_;
  Ref<TooltipHelper> clan_score_tooltip_;
};

}  // namespace OrvikGames::Tamsic
