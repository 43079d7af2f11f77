#pragma once

namespace OrvikGames::Tamsic {

class ComponentTypes;

// Sparks, embers, dust: many small pictures that one component moves and draws.
void AddParticles(ComponentTypes& types);

}  // namespace OrvikGames::Tamsic
