/*
 * Sends the player's actions in live events to the backend and brings the game up to date
 * afterwards. Each call is deferred and passed through Settled, which renews the events after
 * success and failure alike and awaits the profile after a success. The request service then sends
 * the whole; joining a campaign also measures the time and fetches the leaderboards.
 */
#include "frontend/events/state/live_event_requests.h"

#include "api/i_live_events_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "frontend/events/state/live_event_state.h"
#include "platform/i_metrics_service.h"

namespace OrvikGames::Tamsic {
namespace {

// Without a stage there is no body at all, which is not the same as stage 0.
std::optional<ExplorationRequest> BodyFor(std::optional<int> stage_index) {
  return stage_index ? std::optional(ExplorationRequest{*stage_index}) : std::nullopt;
}

}  // namespace

Observable<Unit> LiveEventRequests::ClaimPrize(const std::string& event_id,
                                               const std::optional<ClaimSeasonArenaStageRequest>& body) {
  // The call is only made on subscription. Id and body are captured by value, since the references
  // may be gone by then.
  return Send(Defer([=, this] { return api_->LiveEvents().ClaimPrizes(event_id, body) | ToUnit(); }));
}

Observable<Unit> LiveEventRequests::ClaimMilestonePrizes(const std::string& event_id, std::optional<int> stage_index) {
  return Send(Defer([=, this] { return api_->LiveEvents().ClaimMilestonePrizes(event_id, BodyFor(stage_index)); }));
}

Observable<Unit> LiveEventRequests::ClaimBattlepassPrizes(const std::string& event_id,
                                                          const ClaimBattlepassRequest& body) {
  return Send(Defer([=, this] { return api_->LiveEvents().ClaimBattlepassPrizes(event_id, body); }));
}

Observable<Unit> LiveEventRequests::DismissLiveEvent(const std::string& event_id) {
  return Send(Defer([=, this] { return api_->LiveEvents().Dismiss(event_id); }));
}

Observable<Unit> LiveEventRequests::EnterLiveEvent(const std::string& event_id, std::optional<int> stage_index) {
  return Send(Defer([=, this] { return api_->LiveEvents().Enter(event_id, BodyFor(stage_index)); }));
}

Observable<Unit> LiveEventRequests::JoinCampaign(const std::string& event_id, std::optional<int> stage_index) {
  const auto enter = [=, this] {
    // Inside the deferred part, so that the timer starts with the request and not while it is
    // being put together.
    metrics_->StartTimer(Metric::CampaignJoin);
    // Where his place is from now on.
    const auto fetch_boards = [this](Unit) { state_->UpdateLeaderboards(); };
    return api_->LiveEvents().Enter(event_id, BodyFor(stage_index)) | Do(fetch_boards);
  };
  // These handlers come after Settled, so the measured time includes the wait for the profile.
  return requests_->Send(Settled(Defer(enter)) | Do([this](Unit) { metrics_->StopTimer(Metric::CampaignJoin); }) |
                         DoOnError([this](const auto&) { metrics_->CancelTimer(Metric::CampaignJoin); }));
}

Observable<Unit> LiveEventRequests::ResetStrikes(const std::string& event_id, std::optional<int> stage_index) {
  return Send(Defer([=, this] { return api_->LiveEvents().ResetStrikes(event_id, BodyFor(stage_index)); }));
}

Observable<Unit> LiveEventRequests::Send(const Observable<Unit>& request) {
  return requests_->Send(Settled(request));
}

Observable<Unit> LiveEventRequests::Settled(const Observable<Unit>& request) {
  // What was refused may have been out of date.
  const auto renew = [this](const auto&) { state_->UpdateLiveEvents(); };
  const auto refresh = [this](Unit) { return requests_->AwaitProfile(); };
  // An error passes FlatMap by, so a refused request awaits no profile. The loading counter stands
  // last and thus covers the wait as well.
  return request | Do(renew) | DoOnError(renew) | FlatMap(refresh) | UseLoadingCounter(*loading_);
}

}  // namespace OrvikGames::Tamsic
