#pragma once

#include <optional>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IDialogService;
class ITabProvider;

// Who is ahead in an event, and what that wins. A stage of an exploration has a board of its own.
class EventBoards final : public HasNeeds {
 public:
  void ShowLeaderboard(const Shared<const LiveEvent>& live_event, const std::optional<ClientScoring>& scoring,
                       std::optional<int> stage_index = std::nullopt);
  void ShowPrizes(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index = std::nullopt);

  // Leads to the clans. Null while the menu is not there.
  void SetTabProvider(ITabProvider* tab_provider) { tab_provider_ = tab_provider; }

 private:
  Need<IDialogService> dialogs_{this};
  ITabProvider* tab_provider_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
