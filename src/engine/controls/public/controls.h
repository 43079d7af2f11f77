#pragma once

namespace OrvikGames::Tamsic {

class ComponentTypes;

// What the player presses, types into and scrolls.
void AddControls(ComponentTypes& types);

}  // namespace OrvikGames::Tamsic
