#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

// Marks what scrolls on a screen of the menu: places on the screen are counted from its upper edge.
class ScrollingContent final : public Component {};

}  // namespace OrvikGames::Tamsic
