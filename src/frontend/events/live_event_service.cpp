/*
 * Answers calls about live events by handing them on to the parts that keep state, rules, boards,
 * arenas and the battle pass. Two methods here decide something themselves:
 * RevealLiveEventContents picks the screen for an award, and HandleTrophiesAwardedEvent picks a
 * handler by the sign of the change. Both return an empty Routine when there is nothing to play.
 */
#include "live_event_service.h"

#include "api/records/player_events.h"
#include "engine/routines/routines.h"
#include "foundation/helpers/wrap_error.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/battlepass/battlepass_screens.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/state/live_event_state.h"

#include "campaign_reports.h"

namespace OrvikGames::Tamsic {

Observable<int> LiveEventService::TabCTAValue() const {
  return state_->CTACount();
}

Observable<Unit> LiveEventService::RefreshLiveEvents() {
  return state_->RefreshLiveEvents();
}

Observable<Unit> LiveEventService::RefreshLeaderboards() {
  return state_->RefreshLeaderboards();
}

Routine LiveEventService::RevealLiveEventContents(Shared<const AwardItemsEvent> event) {
  // An older backend only names the campaign.
  const LiveEventType otherwise = event->tournament_id.empty() ? LiveEventType::Unknown : LiveEventType::Campaign;
  // A type named by the event wins; the fallback, drawn from the tournament id, counts only when
  // the type is absent.
  const LiveEventType kind = event->live_event_type.value_or(otherwise);
  // A campaign with a negative position shows no report; it fails the season check too and ends in
  // the empty Routine.
  if (kind == LiveEventType::Campaign && event->tournament_position >= 0) return reports_->Show(event);
  if (kind == LiveEventType::Season) return arenas_->RevealSeasonRewards(event);
  return {};
}

Routine LiveEventService::HandleTrophiesAwardedEvent(Shared<const TrophiesAwardedEvent> event) {
  // Zero must leave first, or the test below would take it for a loss.
  if (event->trophy_delta == 0) return {};
  const TrophiesFunc& play = event->trophy_delta > 0 ? trophies_awarded_handler_ : trophies_removed_handler_;
  // A handler that was never set is empty and must not be called, so that case gives an empty
  // Routine. The Routine of a set one is wrapped together with the logger.
  return play ? WrapError(play(event), nullptr, logger_) : Routine();
}

Observable<BattlepassUpsellReason> LiveEventService::GetBattlepassUpsellReason() {
  return battlepass_->GetBattlepassUpsellReason();
}

void LiveEventService::ShowBattlepassUpsellPopup(BattlepassUpsellReason reason) {
  battlepass_->ShowBattlepassUpsellPopup(reason);
}

std::optional<ClientScoring> LiveEventService::GetVictoryPointScores(const VictoryPoints& victory_points,
                                                                     const LiveEvent& event) const {
  return EventRules::GetVictoryPointScores(victory_points, event);
}

void LiveEventService::ShowVictoryPointInfoScreen(const std::optional<ClientScoring>& scoring) {
  rules_->ShowVictoryPointInfoScreen(scoring);
}

Observable<Shared<const LiveEventCampaignSaveData>> LiveEventService::GetCampaignSaveData(
    const std::string& campaign_id) {
  return state_->GetCampaignSaveData(campaign_id);
}

bool LiveEventService::HasEventModifiers(const Shared<const LiveEvent>& live_event,
                                         std::optional<int> stage_index) const {
  return rules_->HasEventModifiers(live_event, stage_index);
}

void LiveEventService::ShowEventModifiersScreen(const Shared<const LiveEvent>& live_event,
                                                std::optional<int> stage_index) {
  rules_->ShowEventModifiersScreen(live_event, stage_index);
}

std::vector<std::string> LiveEventService::GetCTAEventsIDs() const {
  return state_->GetCTAEventsIDs();
}

void LiveEventService::SetTabProvider(ITabProvider* tab_provider) {
  boards_->SetTabProvider(tab_provider);
}

}  // namespace OrvikGames::Tamsic
