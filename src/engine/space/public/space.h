#pragma once

namespace OrvikGames::Tamsic {

class ComponentTypes;

// What stands in space: meshes, lines, and what the pointer hits there.
void AddSpace(ComponentTypes& types);

}  // namespace OrvikGames::Tamsic
