#pragma once

#include <optional>
#include <string>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class EventRewards;
class EventRules;
class IClansService;
class IDialogService;
class ITabProvider;
class ITamsicApi;
class LiveEventState;
struct BoardModel;
struct PrizesModel;
struct Standings;

// Who is ahead in an event, and what that wins: among players, and in campaigns among clans too.
class EventBoards final : public HasNeeds {
 public:
  // Explorations have none for the player to see.
  void ShowLeaderboard(const Shared<const LiveEvent>& live_event, const std::optional<ClientScoring>& scoring);
  // The stage is one of an exploration.
  void ShowPrizes(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index = std::nullopt);

  // Leads to the clans. Null while the menu is not there.
  void SetTabProvider(ITabProvider* tab_provider) { tab_provider_ = tab_provider; }

 private:
  // Those of the model's tab, and again whenever that changes.
  Observable<Standings> StandingsFor(BoardModel& model, const std::string& board_id, const std::string& location);
  Observable<Shared<PrizesModel>> WithPrizes(const Shared<PrizesModel>& model, const Standings& standings) const;
  void JoinClan(const std::string& location);

  Need<ITamsicApi> api_{this};
  Need<IClansService> clans_{this};
  Need<IDialogService> dialogs_{this};
  Need<EventRewards> rewards_{this};
  Need<EventRules> rules_{this};
  Need<LiveEventState> state_{this};
  ITabProvider* tab_provider_ = nullptr;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
