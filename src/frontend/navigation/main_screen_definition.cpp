/*
 * Ties the names used in a screen's data to the fields of its definition. Fields can be renamed
 * freely, but a changed string no longer matches data written with the old one.
 */
#include "frontend/navigation/main_screen_definition.h"

namespace OrvikGames::Tamsic {

void MainScreenDefinition::Describe(Fields<MainScreenDefinition>& fields) {
  using Screen = MainScreenDefinition;
  fields("sceneName", &Screen::scene_name)("tabPrefab", &Screen::tab_prefab)("screenTitle", &Screen::screen_title);
  fields("scrollTargetDefinition", &Screen::scroll_target_definition);
  fields("ftueScrollTargetDefinition", &Screen::ftue_scroll_target_definition);
  fields("scrollTargetMapping", &Screen::scroll_target_mapping)("activateOnLoad", &Screen::activate_on_load);
}

}  // namespace OrvikGames::Tamsic
