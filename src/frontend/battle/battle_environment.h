#pragma once

#include <string>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// The surroundings of the table, by the theme that the server names, or else by the enemy's faction.
class BattleEnvironment final : public Component {
 public:
  static void Describe(Fields<BattleEnvironment>& fields);

  // Ends when they are there.
  Routine InitialiseEnvironment(std::string theme_id, Faction faction_to_use);
  void DestroyEnvironment();
  // A sound that goes with them; empty for none.
  const std::string& AudioEvent() const { return audio_event_; }

 private:
  std::string audio_event_;
};

}  // namespace OrvikGames::Tamsic
