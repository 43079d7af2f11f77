/*
 * Keeps quads as a flat list of triangle corners, which Draw hands over untextured.
 */
#include "engine/ui/quad_graphic.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void QuadGraphic::Describe(Fields<QuadGraphic>& fields) {
  fields.Inherit<Graphic>();
}

void QuadGraphic::Clear() {
  corners_.clear();
  MarkChanged();
}

void QuadGraphic::Add(const std::array<Vec2, 4>& corners, Colour colour) {
  // The two triangles share the diagonal from 0 to 2, so each quad adds six corners.
  for (const int corner : {0, 1, 2, 0, 2, 3}) corners_.push_back({Vec3(corners[corner]), {}, colour});
  MarkChanged();
}

void QuadGraphic::Draw(Painter& painter, Colour colour) {
  painter.Triangles(nullptr, corners_, appearance_, {}, colour);
}

}  // namespace OrvikGames::Tamsic
