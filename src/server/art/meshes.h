#pragma once

#include <string>

namespace OrvikGames::Tamsic::Art {

// Texts in the OBJ format. The meshes face the viewer once the client has mirrored them, as it does with all.

// Three units wide and four high, for the picture of a figure: it bulges towards the viewer by so many units.
std::string Relief(float depth);

// One unit across, with a bevelled edge, for the picture of a trait.
std::string Medal(int corner_count);

}  // namespace OrvikGames::Tamsic::Art
