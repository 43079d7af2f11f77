/*
 * Stands in where code needs live events but the test is not about them. Each query gives an empty
 * or false answer, and handlers, popups and screens are dropped without a record. It holds no
 * state, so a test that needs one answer to differ derives from it and overrides that method.
 */
#pragma once

#include "frontend/contracts/i_live_event_service.h"

namespace OrvikGames::Tamsic {

// There are no events.
struct FakeLiveEvents : ILiveEventService {
  Observable<int> TabCTAValue() const override { return {}; }
  Routine RevealLiveEventContents(Shared<const AwardItemsEvent>) override { return {}; }
  Routine HandleTrophiesAwardedEvent(Shared<const TrophiesAwardedEvent>) override { return {}; }
  Observable<BattlepassUpsellReason> GetBattlepassUpsellReason() override { return {}; }
  void ShowBattlepassUpsellPopup(BattlepassUpsellReason) override {}
  void SetTrophiesAwardedHandler(TrophiesFunc) override {}
  void SetTrophiesRemovedHandler(TrophiesFunc) override {}
  Observable<Unit> RefreshLiveEvents() override { return {}; }
  Observable<Unit> RefreshLeaderboards() override { return {}; }
  // The empty optional means no scoring for any points and event, and ShowVictoryPointInfoScreen
  // accepts such a value as well.
  std::optional<ClientScoring> GetVictoryPointScores(const VictoryPoints&, const LiveEvent&) const override {
    return {};
  }
  void ShowVictoryPointInfoScreen(const std::optional<ClientScoring>&) override {}
  Observable<Shared<const LiveEventCampaignSaveData>> GetCampaignSaveData(const std::string&) override { return {}; }
  // False for every event and stage, also when no stage is given.
  bool HasEventModifiers(const Shared<const LiveEvent>&, std::optional<int>) const override { return false; }
  void ShowEventModifiersScreen(const Shared<const LiveEvent>&, std::optional<int>) override {}
  std::vector<std::string> GetCTAEventsIDs() const override { return {}; }
  void SetTabProvider(ITabProvider*) override {}
};

}  // namespace OrvikGames::Tamsic
