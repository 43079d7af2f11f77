#pragma once

#include <span>

#include <SDL_render.h>

namespace OrvikGames::Tamsic {

// Draws triangles into a surface of 32 bits as a graphics card would: from their exact corners, and blending the four
// nearest texels. SDL's software renderer rounds both, which tears the letters of whatever is turned or tilted. The
// texture, if there is one, is a streaming one of that renderer.
void DrawSmoothly(SDL_Surface& target, const SDL_Rect& clip, SDL_Texture* texture, const SDL_Vertex* vertices,
                  std::span<const int> indices);

}  // namespace OrvikGames::Tamsic
