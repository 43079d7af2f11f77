#pragma once

#include <array>
#include <vector>

#include "engine/ui/graphic.h"

namespace OrvikGames::Tamsic {

// Plain quads, each in a colour that its own one tints. A view fills it, as often as it likes: it keeps its memory.
class QuadGraphic final : public Graphic {
 public:
  static void Describe(Fields<QuadGraphic>& fields);

  void Clear();
  // Four corners in their order, in the space of its object.
  void Add(const std::array<Vec2, 4>& corners, Colour colour);

  void Draw(Painter& painter, Colour colour) override;

 private:
  std::vector<Corner> corners_;  // of two triangles each
};

}  // namespace OrvikGames::Tamsic
