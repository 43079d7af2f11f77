/*
 * Names the stored fields of a stat bar's look, its three sprites and four switches, so that a
 * definition can be filled from an asset.
 */
#include "stat_bar_definition.h"

#include "engine/draw/texture.h"

namespace OrvikGames::Tamsic {

void StatBarDefinition::Describe(Fields<StatBarDefinition>& fields) {
  using Self = StatBarDefinition;
  fields("leftIcon", &Self::left_icon)("rightIcon", &Self::right_icon)("background", &Self::background);
  fields("showLeftIcon", &Self::show_left_icon)("showRightIcon", &Self::show_right_icon);
  fields("showIconText", &Self::show_icon_text)("showIconOverlay", &Self::show_icon_overlay);
}

}  // namespace OrvikGames::Tamsic
