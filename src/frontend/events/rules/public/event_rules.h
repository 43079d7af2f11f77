#pragma once

#include <optional>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialogService;

// What is special about the battles of an event, and what they score. The index names a stage of an exploration, or an
// arena of a season.
class EventRules final : public HasNeeds {
 public:
  // Not asked for seasons, whose rules differ from arena to arena.
  bool HasEventModifiers(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) const;
  void ShowEventModifiersScreen(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) const;

  // Of battles that belong to no event.
  void ShowModifiersScreen(const std::optional<DecksConfig>& decks, const std::vector<std::string>& modifier_ids) const;
  // None where the score is not told.
  static std::optional<ClientScoring> GetVictoryPointScores(const VictoryPoints& victory_points,
                                                            const LiveEvent& live_event);
  void ShowVictoryPointInfoScreen(const std::optional<ClientScoring>& scoring) const;

 private:
  Need<IDialogService> dialogs_{this};
  Need<GameStateRepository> repository_{this};
};

}  // namespace OrvikGames::Tamsic
