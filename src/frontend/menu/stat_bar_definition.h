#pragma once

#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

class Sprite;

// The look of a stat bar.
struct StatBarDefinition final : DataAsset<StatBarDefinition> {
  Shared<const Sprite> left_icon, right_icon;
  // Without one, a bar keeps its own.
  Shared<const Sprite> background;
  bool show_left_icon = true, show_right_icon = true;
  // What is written on the icon, and what lies over it.
  bool show_icon_text = true, show_icon_overlay = false;

  static void Describe(Fields<StatBarDefinition>& fields);
};

}  // namespace OrvikGames::Tamsic
