#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "engine/routines/routine.h"
#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

class ITabProvider;
enum class BattlepassUpsellReason;
struct AwardItemsEvent;
struct TrophiesAwardedEvent;

// What other features ask of the live events: campaigns, missions, explorations, seasons and the battle pass. Its call
// to action is the number of campaigns that are new to the player.
class ILiveEventService : public ITabCTAProvider {
 public:
  // Plays the trophies that a battle has won or lost.
  using TrophiesFunc = std::function<Routine(Shared<const TrophiesAwardedEvent> event)>;

  // These yield when the answer has come.
  virtual Observable<Unit> RefreshLiveEvents() = 0;
  virtual Observable<Unit> RefreshLeaderboards() = 0;

  // These end when the player has seen it all.
  virtual Routine RevealLiveEventContents(Shared<const AwardItemsEvent> event) = 0;
  virtual Routine HandleTrophiesAwardedEvent(Shared<const TrophiesAwardedEvent> event) = 0;
  // None while nobody can show it.
  virtual void SetTrophiesAwardedHandler(TrophiesFunc handler) = 0;
  virtual void SetTrophiesRemovedHandler(TrophiesFunc handler) = 0;

  // Why the battle pass should be offered, if at all: now, then at each change.
  virtual Observable<BattlepassUpsellReason> GetBattlepassUpsellReason() = 0;
  virtual void ShowBattlepassUpsellPopup(BattlepassUpsellReason reason) = 0;

  // What the battles of this event earn; none where that is not told.
  virtual std::optional<ClientScoring> GetVictoryPointScores(const VictoryPoints& victory_points,
                                                             const LiveEvent& event) const = 0;
  virtual void ShowVictoryPointInfoScreen(const std::optional<ClientScoring>& scoring) = 0;

  // The player's progress in a campaign, or in that of a stage: now, then at each change. Null before he has joined.
  virtual Observable<Shared<const LiveEventCampaignSaveData>> GetCampaignSaveData(const std::string& campaign_id) = 0;
  // What is special about the battles of an event, or of one of its stages.
  virtual bool HasEventModifiers(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) const = 0;
  virtual void ShowEventModifiersScreen(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) = 0;

  virtual std::vector<std::string> GetCTAEventsIDs() const = 0;
  // Null while the menu is not there.
  virtual void SetTabProvider(ITabProvider* tab_provider) = 0;
};

}  // namespace OrvikGames::Tamsic
