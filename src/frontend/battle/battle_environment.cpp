/*
 * Loads the scene around the table and swaps it against a plain light. InitialiseEnvironment first
 * removes what is there, then picks a theme and loads its scene; DestroyEnvironment reverses this.
 * The name in environment_scene_ tells whether there is something to unload.
 */
#include "battle_environment.h"

#include <utility>

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "foundation/logging/i_game_logger.h"

#include "battle_theme_definition.h"

namespace OrvikGames::Tamsic {

void BattleEnvironment::Describe(Fields<BattleEnvironment>& fields) {
  fields("battleThemeDefinition", &BattleEnvironment::battle_theme_definition_);
  fields("plainLight", &BattleEnvironment::plain_light_);
}

Routine BattleEnvironment::InitialiseEnvironment(std::string theme_id, Faction faction_to_use) {
  // Also clears the sound, so leaving early below does not keep that of the previous surroundings.
  DestroyEnvironment();
  if (!battle_theme_definition_) {
    co_return logger_->Error(
        "Unable to load the environment data. Make sure to set a value to battleEnvironmentDefinition");
  }
  const BattleThemeDefinition& themes = *battle_theme_definition_;
  const BattleThemeDefinitionItem* item = &themes.GetEnvironmentOrDefault(theme_id, faction_to_use, *random_);
  // A theme whose scene does not exist falls back to the default. If that has none either, the
  // plain light stays on.
  if (!scenes_->Exists(item->environment_scene_name)) item = &themes.default_value;
  if (!scenes_->Exists(item->environment_scene_name)) co_return;
  audio_event_ = item->audio_event;
  environment_scene_ = item->environment_scene_name;
  logger_->InfoFormat("Loading scene: {0}", environment_scene_);
  const SceneOptions options = {.parent = Object().GetScene()};
  try {
    co_await scenes_->Load(environment_scene_, options);
    // Only after the load has succeeded; if it throws, the table keeps its light.
    plain_light_->SetActive(false);
  } catch (const std::exception&) {
    // The engine has logged why. The table is there without them.
  }
}

void BattleEnvironment::DestroyEnvironment() {
  audio_event_.clear();
  // Emptied before unloading, so a second call finds nothing to do.
  const std::string scene = std::exchange(environment_scene_, "");
  if (scene.empty()) return;
  logger_->InfoFormat("Unloading scene: {0}", scene);
  scenes_->Unload(scene);
  plain_light_->SetActive(true);
}

}  // namespace OrvikGames::Tamsic
