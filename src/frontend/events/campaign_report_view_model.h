/*
 * Holds the objects of the report dialog and the reward rows that it has spawned. Model changes
 * fill the fields, while each enabling sets the medal anew.
 */
#pragma once

#include <vector>

#include "foundation/pools/pooled_rows.h"
#include "frontend/rewards/reward_view_model.h"

#include "campaign_report_model.h"

namespace OrvikGames::Tamsic {

class Animation;
class DownloadedSprite;
class LocalisedText;

// The dialog "CampaignReport".
class CampaignReportViewModel final : public ViewModelOf<CampaignReportModel> {
 public:
  static void Describe(Fields<CampaignReportViewModel>& fields);

 private:
  using Rewards = PooledRows<RewardViewModel::Pool>;

  void OnEnable() override;
  void OnModelChanged() override;
  // Part of OnModelChanged, which passes its report on.
  void ShowClan(const CampaignReportModel& report);

  Need<RewardViewModel::Pool> reward_pool_{this};
  // Both draw from the same pool but keep their rows apart, so that showing one list leaves the
  // other alone.
  Rewards personal_spawned_rewards_, clan_spawned_rewards_;

  Ref<DownloadedSprite> background_image_;
  // Of the first places; the others get a plain medal.
  Ref<Animation> celebration_;
  // Active together, for the first places only.
  std::vector<Ref<SceneObject>> honours_;
  Ref<LocalisedText> campaign_title_, personal_rank_, personal_score_, clan_rank_, clan_score_;
  Ref<SceneObject> personal_rewards_, clan_rewards_;
  Ref<SceneObject> clan_panel_, clan_rank_container_, clan_score_container_, clan_rewards_container_;
  Ref<SceneObject> join_clan_overlay_;
};

}  // namespace OrvikGames::Tamsic
