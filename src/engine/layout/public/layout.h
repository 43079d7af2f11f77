#pragma once

namespace OrvikGames::Tamsic {

class ComponentTypes;

// What files can lay out objects with.
void AddLayout(ComponentTypes& types);

}  // namespace OrvikGames::Tamsic
