#pragma once

#include <string>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class Random;
class Scenes;
struct BattleThemeDefinition;

// The surroundings of the table, by the theme that the server names, or else by the enemy's faction. They are a scene
// of their own, within that of the battle.
class BattleEnvironment final : public Component {
 public:
  static void Describe(Fields<BattleEnvironment>& fields);

  // Ends when they are there, or cannot be had.
  Routine InitialiseEnvironment(std::string theme_id, Faction faction_to_use);
  void DestroyEnvironment();
  // A sound that goes with them; empty for none.
  const std::string& AudioEvent() const { return audio_event_; }

 private:
  Need<IGameLogger> logger_{this};
  Need<Random> random_{this};
  Need<Scenes> scenes_{this};
  Shared<const BattleThemeDefinition> battle_theme_definition_;
  Ref<SceneObject> plain_light_;  // of a table without surroundings
  std::string environment_scene_, audio_event_;
};

}  // namespace OrvikGames::Tamsic
