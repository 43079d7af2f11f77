#include "frontend/events/prizes/event_boards.h"

namespace OrvikGames::Tamsic {

void EventBoards::ShowLeaderboard(const Shared<const LiveEvent>&, const std::optional<ClientScoring>&,
                                  std::optional<int>) {}

void EventBoards::ShowPrizes(const Shared<const LiveEvent>&, std::optional<int>) {}

}  // namespace OrvikGames::Tamsic
