/*
 * Draws a mission's tile from its model and passes clicks back to it. OnModelChanged sets the
 * texts, tier and timer, then leaves the bar and its caption to ShowProgress and the prize to
 * ShowReward. What the tile promises has to agree with Missions::OnClicked, which decides by the
 * same state and flag what a click does.
 */
#include "mission_summary_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/reward_view_model.h"
#include "ui/controls/progress_bar.h"

#include "event_timer.h"

namespace OrvikGames::Tamsic {

using enum LiveEvent::State;

void MissionSummaryViewModel::Describe(Fields<MissionSummaryViewModel>& fields) {
  using Self = MissionSummaryViewModel;
  fields.Inherit<MissionTierParts>()("button", &Self::button_);
  fields("titleText", &Self::title_text_)("descriptionText", &Self::description_text_);
  fields("progressText", &Self::progress_text_)("missionTimer", &Self::mission_timer_);
  fields("progressImage", &Self::progress_image_)("fillAmountOffset", &Self::fill_amount_offset_);
  fields("rewardParticleSystem", &Self::reward_particle_system_);
  fields("rewardCard", &Self::reward_card_)("rewardIcon", &Self::reward_icon_);
}

void MissionSummaryViewModel::OnStart() {
  // Given as a member rather than as a delegate, since each model brings its own.
  Forward(button_->Clicked(), &MissionSummaryModel::on_mission_clicked);
}

void MissionSummaryViewModel::OnModelChanged() {
  const MissionSummaryModel& mission = *Model();
  title_text_->SetKeyOrText(mission.title);
  description_text_->SetKeyOrText(mission.subtitle);
  ShowTier(mission.current_tier, mission.num_tiers);
  mission_timer_->Show(mission.term, mission.state, mission.has_rewards_to_claim);
  // Once the mission is finished a click dismisses it, so an unclaimed prize is no longer
  // advertised.
  reward_particle_system_->SetActive(mission.has_rewards_to_claim && mission.state != Finished);
  ShowProgress();
  ShowReward();
}

void MissionSummaryViewModel::ShowProgress() const {
  const MissionSummaryModel& mission = *Model();
  // A waiting prize fills the bar, whatever the share towards the next tier.
  progress_image_->SetProgress(mission.has_rewards_to_claim ? 1 : mission.Share(fill_amount_offset_));
  if (mission.state == ComingSoon) return progress_text_->SetLocalisedText("COMING_SOON");
  // Tested before the prize, as in OnClicked; the other way round, the caption would offer a claim
  // where a click dismisses.
  if (mission.state == Finished) return progress_text_->SetLocalisedText("DISMISS");
  if (mission.has_rewards_to_claim) return progress_text_->SetLocalisedText("CAMPAIGN_CLAIM");
  progress_text_->SetUnlocalisedText(Format("{0}/{1}", mission.current_score, mission.next_tier_score));
}

void MissionSummaryViewModel::ShowReward() {
  const MissionSummaryModel& mission = *Model();
  const bool has_reward = mission.num_tiers > 0;
  reward_card_->Object().SetActive(has_reward && mission.use_card_reward_model);
  reward_icon_->Object().SetActive(has_reward && !mission.use_card_reward_model);
  const Ref<RewardViewModel>& tile = mission.use_card_reward_model ? reward_card_ : reward_icon_;
  // Follow compares streams, not tiles. That is enough as long as a stream belongs to one tier,
  // and so to one kind of tile.
  if (tile) reward_.Follow(*tile, mission.reward_model);
}

void MissionSummaryViewModel::Release() {
  // Ends the stream first, so that it cannot fill the tile again after the unloading.
  reward_.Stop();
  reward_card_->UnloadResources();
  reward_icon_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
