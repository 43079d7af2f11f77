#pragma once

#include <optional>

#include "api/records/backend_settings.h"
#include "api/records/live_events.h"
#include "api/records/training_cages.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

// Which bodyguards the editor offers where no rules decide: those of the warlord's faction, or of its allegiance.
enum class DeckFilter { FactionOnly, IncludeAllies };

// What a deck is for. Without anything it is for a casual battle.
struct DeckPurpose {
  Shared<const LiveEvent> live_event = {};
  bool friendly_pvp = false;
  std::optional<int> stage_index = {};
  std::optional<FriendlyPvpConfigResponse> friendly_pvp_config = {};
  std::optional<TrainingCageBattleDeckEdit> training_battle = {};
};

// The way into every battle that is fought with a deck of the player's own.
class IDeckEditService {
 public:
  virtual ~IDeckEditService() = default;

  virtual void SetFilter(DeckFilter filter_type) = 0;
  virtual void ShowDeckSummary(const DeckPurpose& purpose) = 0;
  virtual void ShowEditDeckScreen(const DeckPurpose& purpose) = 0;
};

}  // namespace OrvikGames::Tamsic
