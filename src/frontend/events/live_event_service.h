/*
 * Declares the class through which other code reaches live events by way of ILiveEventService. It
 * keeps no event data: calls go on to the needed parts, and the only state of its own is a pair of
 * trophy handlers, set from outside and chosen between when trophies change.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/container/need.h"
#include "frontend/contracts/i_live_event_service.h"

namespace OrvikGames::Tamsic {

// Forward declarations suffice, since the parts appear here only as arguments of Need; the source
// includes their full types to call them.
class ArenaScreens;
class BattlepassScreens;
class CampaignReports;
class EventBoards;
class EventRules;
class IGameLogger;
class LiveEventState;

// The one door to the rooms of this feature.
class LiveEventService final : public ILiveEventService, public HasNeeds {
 public:
  Observable<int> TabCTAValue() const override;
  Observable<Unit> RefreshLiveEvents() override;
  Observable<Unit> RefreshLeaderboards() override;
  Routine RevealLiveEventContents(Shared<const AwardItemsEvent> event) override;
  Routine HandleTrophiesAwardedEvent(Shared<const TrophiesAwardedEvent> event) override;
  // Setting a handler replaces the one before, so there is at most one for gains and one for
  // losses.
  void SetTrophiesAwardedHandler(TrophiesFunc handler) override { trophies_awarded_handler_ = std::move(handler); }
  void SetTrophiesRemovedHandler(TrophiesFunc handler) override { trophies_removed_handler_ = std::move(handler); }
  Observable<BattlepassUpsellReason> GetBattlepassUpsellReason() override;
  void ShowBattlepassUpsellPopup(BattlepassUpsellReason reason) override;
  std::optional<ClientScoring> GetVictoryPointScores(const VictoryPoints& victory_points,
                                                     const LiveEvent& event) const override;
  void ShowVictoryPointInfoScreen(const std::optional<ClientScoring>& scoring) override;
  Observable<Shared<const LiveEventCampaignSaveData>> GetCampaignSaveData(const std::string& campaign_id) override;
  bool HasEventModifiers(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) const override;
  void ShowEventModifiersScreen(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) override;
  std::vector<std::string> GetCTAEventsIDs() const override;
  void SetTabProvider(ITabProvider* tab_provider) override;

 private:
  Need<ArenaScreens> arenas_{this};
  Need<BattlepassScreens> battlepass_{this};
  Need<EventBoards> boards_{this};
  Need<EventRules> rules_{this};
  Need<IGameLogger> logger_{this};
  Need<CampaignReports> reports_{this};
  Need<LiveEventState> state_{this};

  // Either may stay unset; a change of trophies in that direction then plays nothing.
  TrophiesFunc trophies_awarded_handler_, trophies_removed_handler_;
};

}  // namespace OrvikGames::Tamsic
