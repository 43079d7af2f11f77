/*
 * Works out all that a campaign's tile shows from one snapshot of its situation. The constructor
 * copies the plain facts, then TellPrizes settles what can be claimed, and for a stage TellStage
 * settles completion and the lock. TellStage reads what TellPrizes has set, so their order
 * matters. Nothing here follows later changes: a new situation calls for a new model.
 */
#include "campaign_summary_model.h"

#include "api/records/live_event_progress.h"
#include "frontend/events/campaigns/campaign_milestones.h"
#include "frontend/events/campaigns/event_campaign.h"

namespace OrvikGames::Tamsic {
namespace {

// Takes the wins of the last prize as those of the whole campaign, so prizes must be listed by
// rising wins: 3, 6 and 10 give 10. Without prizes it is 0, which locks nothing.
int WinsToComplete(const Campaign& campaign) {
  const auto& prizes = campaign.milestone_prizes;
  return prizes && !prizes->empty() ? prizes->back().wins_required : 0;
}

}  // namespace

std::optional<EventCampaign> StageBefore(const EventCampaign& event) {
  const ExplorationStage* const stage = event.live_event->StageAt(event.stage_index);
  if (!stage || !stage->requires_previous_stage_completion) return std::nullopt;
  // Stage indexes are consecutive, so a stage 2 that needs its predecessor leads to stage 1.
  return EventCampaign::In(event.live_event, *event.stage_index - 1);
}

// is_new and is_ranked read campaign_joined and standing, which must therefore stay declared
// before them in the header. With a hidden leaderboard a campaign is new until joined, otherwise
// until the player has a tier.
CampaignSummaryModel::CampaignSummaryModel(const EventCampaign& event, const CampaignSituation& situation)
    : title(event.campaign->title),
      subtitle(event.campaign->subtitle),
      background_id(event.campaign->asset_id),
      event_banner_text(event.campaign->event_banner),
      term(event.term),
      state(situation.state),
      campaign_joined(situation.save != nullptr),
      standing(CampaignStanding::Of(situation.board.get(), situation.player_id)),
      is_new(event.campaign->hide_leaderboard ? !campaign_joined : !standing.tier),
      is_ranked(standing.tier && !event.campaign->hide_leaderboard),
      energy(CampaignEnergy::Of(event, situation.save.get(), situation.use_starting_energy, situation.now)) {
  // Without matchmaking the default, asyncAI, stays.
  if (event.campaign->matchmaking) matchmaking_type = event.campaign->matchmaking->type;
  TellPrizes(event, situation);
  if (event.stage_index) TellStage(event, situation);
}

void CampaignSummaryModel::TellPrizes(const EventCampaign& event, const CampaignSituation& situation) {
  const bool has_ended = state == LiveEvent::State::Ended || state == LiveEvent::State::Finished;
  const LiveEventCampaignSaveData* const save = situation.save.get();
  const CampaignMilestones milestones = CampaignMilestones::Of(*event.campaign, save);
  const bool has_place = standing.player_score && !event.campaign->hide_leaderboard;
  // A prize for the place needs a score on a leaderboard that is shown, and a save that doesn't
  // mark it as collected.
  has_rewards_to_claim = has_ended && has_place && save && !save->prize_collected;
  has_milestone_rewards_to_claim = has_ended && milestones.HasClaimablePrize();
  has_claimed_all_prizes = has_ended && save && milestones.HasClaimedAll();

  show_milestone_progress = milestones.has_prizes && milestones.count > 0;
  // Progress is 0 only while a next prize exists and none is waiting to be claimed; once all are
  // claimed it is 1 as well.
  current_milestone_progress = milestones.Next() && !milestones.HasClaimablePrize() ? 0 : 1;
  current_milestone_tier = milestones.num_claimed;
  // A prize that can be claimed goes before the next one to win. With neither, this stays empty
  // and the tile shows that all are claimed.
  shown_milestone = milestones.last_claimable ? milestones.last_claimable : milestones.Next();
}

// A stage that still has a prize for the leaderboard has to be pressed once more. One without prizes for victories is
// fought to the end.
void CampaignSummaryModel::TellStage(const EventCampaign& event, const CampaignSituation& situation) {
  const CampaignMilestones milestones = CampaignMilestones::Of(*event.campaign, situation.save.get());
  // Doesn't wait for the end: a stage can be completed while in progress, and open again once it
  // has ended with a leaderboard prize to claim.
  stage_completed = milestones.count > 0 && milestones.HasClaimedAll() && !has_rewards_to_claim;
  stage_expired = state == LiveEvent::State::Finished || IsMissed();
  if (const std::optional<EventCampaign> before = StageBefore(event)) {
    // The lock looks at wins, not at claimed prizes: 4 wins of 10 keep it shut, 10 open it. A
    // stage before that was never joined counts as 0 wins.
    lock_wins = situation.save_before ? situation.save_before->num_wins : 0;
    lock_wins_required = WinsToComplete(*before->campaign);
    show_lock = lock_wins < lock_wins_required;
  }
}

}  // namespace OrvikGames::Tamsic
