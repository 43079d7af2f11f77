#include "frontend/events/rules/event_rules.h"

namespace OrvikGames::Tamsic {

bool EventRules::HasEventModifiers(const Shared<const LiveEvent>&, std::optional<int>) const {
  return false;
}

void EventRules::ShowEventModifiersScreen(const Shared<const LiveEvent>&, std::optional<int>) const {}

std::optional<ClientScoring> EventRules::GetVictoryPointScores(const VictoryPoints&, const LiveEvent&) {
  return {};
}

void EventRules::ShowVictoryPointInfoScreen(const std::optional<ClientScoring>&) const {}

}  // namespace OrvikGames::Tamsic
