/*
 * Shows how a campaign has ended: the player's own place, score and rewards, and below them the
 * part of his clan. OnModelChanged writes all of it and leaves the clan to ShowClan, which also
 * decides what of that part is visible. OnEnable deals with the medal alone, which is celebrated
 * for the first places.
 */
#include "campaign_report_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {
namespace {

// Ranks count from 0, so 0, 1 and 2 are honoured, which the player reads as places 1 to 3.
bool IsHonoured(const CampaignReportModel& report) {
  constexpr int places_of_honour = 3;
  return report.personal_rank < places_of_honour;
}

}  // namespace

void CampaignReportViewModel::Describe(Fields<CampaignReportViewModel>& fields) {
  using View = CampaignReportViewModel;
  fields("backgroundImage", &View::background_image_)("campaignTitle", &View::campaign_title_);
  fields("celebration", &View::celebration_)("honours", &View::honours_);
  fields("personalRank", &View::personal_rank_)("personalScore", &View::personal_score_);
  fields("personalRewards", &View::personal_rewards_)("clanPanel", &View::clan_panel_);
  fields("clanRank", &View::clan_rank_)("clanRankContainer", &View::clan_rank_container_);
  fields("clanScore", &View::clan_score_)("clanScoreContainer", &View::clan_score_container_);
  fields("clanRewards", &View::clan_rewards_)("clanRewardsContainer", &View::clan_rewards_container_);
  fields("joinClanOverlay", &View::join_clan_overlay_);
}

// The medal of a later place is just there, also if the last celebration was closed in its middle.
void CampaignReportViewModel::OnEnable() {
  const Shared<const Clip> clip = celebration_->DefaultClip();
  // The dialog can be enabled before it has a model, and then there is no rank to judge by.
  if (!Model() || !clip) return;
  // Sampling at the full length puts the medal into the last pose of the clip without playing it.
  IsHonoured(*Model()) ? celebration_->PlayClip(clip) : celebration_->Sample(*clip, clip->length);
}

void CampaignReportViewModel::OnModelChanged() {
  const CampaignReportModel& report = *Model();
  background_image_->SetAsset(report.asset_id, AssetType::CampaignBanner);
  campaign_title_->SetUnlocalisedText(report.campaign_title);
  personal_rank_->SetLocalisedParams({{"Tier", report.personal_rank + 1}});
  // Set for both outcomes, so that a view used again does not keep the honours of an earlier
  // report.
  for (const Ref<SceneObject>& honour : honours_) honour->SetActive(IsHonoured(report));
  personal_score_->SetAmount(report.personal_score);
  if (personal_rewards_) personal_spawned_rewards_.Show(*reward_pool_, *personal_rewards_, report.personal_rewards);
  ShowClan(report);
}

void CampaignReportViewModel::ShowClan(const CampaignReportModel& report) {
  // Without a rank the old text stays, but its container is hidden below.
  if (report.clan_rank) clan_rank_->SetLocalisedParams({{"Tier", *report.clan_rank + 1}});
  clan_score_->SetAmount(report.clan_score.value_or(0));
  if (clan_rewards_) clan_spawned_rewards_.Show(*reward_pool_, *clan_rewards_, report.clan_rewards);

  const bool has_clan_rewards = report.event_has_clan_rewards;
  // A player who has no clan sees what one would have brought him. If he has left a clan that took
  // part, could_join and has_taken_part both hold: the rank is shown, and the overlay is not. A
  // member whose clan has no rank sees no panel.
  const bool could_join = has_clan_rewards && !report.is_in_clan;
  const bool has_taken_part = has_clan_rewards && report.clan_rank;
  clan_panel_->SetActive(could_join || has_taken_part);
  clan_rank_container_->SetActive(has_taken_part);
  clan_score_container_->SetActive(has_clan_rewards && report.clan_score);
  clan_rewards_container_->SetActive(could_join || has_taken_part);
  join_clan_overlay_->SetActive(could_join && !report.clan_rank);
}

}  // namespace OrvikGames::Tamsic
