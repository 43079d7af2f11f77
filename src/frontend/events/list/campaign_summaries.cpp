/*
 * Builds the stream of models behind each campaign tile and carries out what a press on the tile
 * asks for. Saves, leaderboard, player, configuration and time are combined, and each change among
 * them yields a whole new model. That model carries a click handler leading back to OnClicked,
 * which picks one action from the state the player saw. Joins and reports outlive the click, so
 * their subscriptions are kept here until Dispose.
 */
#include "campaign_summaries.h"

#include "api/records/live_event_progress.h"
#include "api/send_report.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/campaigns/campaign_energy.h"
#include "frontend/events/campaigns/campaign_screens.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"

namespace OrvikGames::Tamsic {
namespace {

using enum LiveEvent::State;
using CampaignSave = Shared<const LiveEventCampaignSaveData>;
using Leaderboard = Shared<const LiveEventLeaderboard>;

// Without an entry fee and with energy from the start, there is nothing to decide.
bool IsJoinedAtOnce(const EventCampaign& campaign, const CampaignSummaryModel& summary) {
  // A missing starting energy becomes -1 and fails the test, while 0 or more passes.
  return summary.state == InProgress && !summary.campaign_joined &&
         campaign.campaign->starting_energy.value_or(-1) >= 0 && campaign.campaign->entry_cost.empty();
}

}  // namespace

Observable<Shared<CampaignSummaryModel>> CampaignSummaries::CreateCampaignSummaryModel(
    const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) {
  // value() throws if there is no such campaign, so callers must make sure of it first.
  const EventCampaign campaign = EventCampaign::In(live_event, stage_index).value();
  const std::optional<EventCampaign> before = StageBefore(campaign);
  // The prize streams are created once, here, and each model made later picks from the same ones.
  const auto make = [=, this, prizes = MilestonePrizesOf(*campaign.campaign)](
                        const CampaignSave& save, const Leaderboard& board, const std::string& player_id,
                        const CampaignConfiguration& config, const CampaignSave& save_before, LiveEvent::State state) {
    const CampaignSituation situation = {
        state, clock_->Now(), save, save_before, board, player_id, config.use_starting_energy};
    const auto summary = std::make_shared<CampaignSummaryModel>(campaign, situation);
    // shown_milestone is an index into the campaign's prizes, so 0 picks the first; without one,
    // milestone_prize stays unset.
    if (summary->shown_milestone) {
      summary->milestone_prize = prizes[static_cast<std::size_t>(*summary->shown_milestone)];
    }
    // The handler holds a plain pointer, since it is stored in the model itself: a shared one
    // would make the model own itself and never be freed.
    summary->on_campaign_clicked = [=, this, summary = summary.get()] { OnClicked(campaign, *summary); };
    return summary;
  };
  // The streams must stand in the order of the parameters of make. Nothing comes out until each
  // has given a value, which is why a campaign without a stage before it gets a stream of one null
  // save instead of none.
  return CombineLatest(state_->GetCampaignSaveData(campaign.id), state_->GetLeaderboard(campaign.id),
                       state_->GetPlayerID(), config_->GetConfig<CampaignConfiguration>("/liveEvents/campaigns"),
                       before ? state_->GetCampaignSaveData(before->id) : Return(CampaignSave()),
                       campaign.term.FollowState(*clock_), make);
}

std::vector<Observable<Shared<RewardModel>>> CampaignSummaries::MilestonePrizesOf(const Campaign& campaign) const {
  std::vector<Observable<Shared<RewardModel>>> prizes;
  // Adds one stream for each prize and skips none, so that positions here match the milestone
  // indexes. A missing list counts as empty.
  for (const MilestonePrize& prize : campaign.milestone_prizes.value_or(std::vector<MilestonePrize>())) {
    prizes.push_back(rewards_->CreateRewardModel(prize));
  }
  return prizes;
}

void CampaignSummaries::Dispose() {
  // Drops a join still under way, so its screen no longer opens, and the reports still held.
  joining_.Dispose();
  reports_.Dispose();
}

// Claims are for all stages of an exploration.
void CampaignSummaries::OnClicked(const EventCampaign& campaign, const CampaignSummaryModel& summary) {
  const std::string& event_id = campaign.live_event->id;
  // The order decides what a press does, one action at a time: with both kinds of prize open, the
  // first press claims the leaderboard's and a later one the milestones'. KeyOfButton in the tile
  // tests in a matching order, so change both together.
  if (summary.state == Finished) return void(requests_->DismissLiveEvent(event_id));
  if (summary.state != Ended) ReportView(campaign, summary);
  if (summary.has_rewards_to_claim) return void(requests_->ClaimPrize(event_id));
  if (summary.has_milestone_rewards_to_claim) return void(requests_->ClaimMilestonePrizes(event_id, std::nullopt));
  if (IsJoinedAtOnce(campaign, summary)) return Join(campaign);
  ShowScreen(campaign);
  // Reached only when the screen opens directly; claiming, dismissing and joining have returned
  // before.
  state_->UpdateLeaderboards();
  state_->UpdateLiveEvents();
}

void CampaignSummaries::ReportView(const EventCampaign& campaign, const CampaignSummaryModel& summary) {
  const bool is_coming = summary.state == ComingSoon;
  // Time is counted to the start while the campaign is coming, and to its end otherwise.
  const Instant next = is_coming ? campaign.term.start_date : campaign.term.end_date;
  const char* const status = summary.campaign_joined ? "continue" : is_coming ? "preview" : "join";
  // The cast cuts off fractions: 90.9 seconds left are reported as 90.
  const auto left = std::chrono::duration_cast<std::chrono::seconds>(next - clock_->Now());
  // The id is that of the event, so all stages of an exploration report the same one. A rank not
  // known yet is sent as 0.
  const Json::Object report = {{"campaign_id", campaign.live_event->id},
                               {"campaign_status", status},
                               {"time_remaining_seconds", left.count()},
                               {"player_rank", PresentValue(state_->GetRank()).value_or(0)}};
  SendReport(*api_, "view_campaign", report).AddTo(reports_);
}

// The screen is for those who take part, and what is shown of the player follows a little later than the answer.
void CampaignSummaries::Join(const EventCampaign& campaign) {
  constexpr Duration longest_wait = 5s;
  // First ends the wait at the first save that is not null, so later changes to it don't open the
  // screen again. The empty handler swallows a time-out, but sits inside the FlatMap and so does
  // not cover a failure of JoinCampaign itself.
  const auto await_save = [=, this](Unit) {
    return state_->GetCampaignSaveData(campaign.id) | Filter([](const CampaignSave& save) { return save != nullptr; }) |
           First() | TimeLimit(longest_wait) | Catch([](const std::exception_ptr&) {});
  };
  joining_.SubscribeTo(requests_->JoinCampaign(campaign.live_event->id, campaign.stage_index) | FlatMap(await_save),
                       [=, this] { ShowScreen(campaign); });
}

void CampaignSummaries::ShowScreen(const EventCampaign& campaign) {
  // Falls back to default victory points if none have arrived yet, so the screen needn't wait for
  // them.
  const VictoryPoints scoring = PresentValue(state_->GetVictoryPoints()).value_or(VictoryPoints());
  screens_->ShowCampaignScreen(campaign.live_event, EventRules::GetVictoryPointScores(scoring, *campaign.live_event),
                               campaign.stage_index);
}

}  // namespace OrvikGames::Tamsic
