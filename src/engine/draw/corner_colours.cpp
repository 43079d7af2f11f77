/*
 * Blends four corner colours into the one at a point within: along the top and bottom edges by
 * share.x, then from bottom to top by share.y, so that (0, 0) is the bottom left.
 */
#include "engine/draw/corner_colours.h"

#include "engine/geometry/numbers.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

void CornerColours::Describe(Fields<CornerColours>& fields) {
  fields("topLeft", &CornerColours::top_left)("topRight", &CornerColours::top_right);
  fields("bottomLeft", &CornerColours::bottom_left)("bottomRight", &CornerColours::bottom_right);
}

Colour CornerColours::At(Vec2 share) const {
  const Numbers top = Numbers::Of(top_left).Blend(Numbers::Of(top_right), share.x);
  const Numbers bottom = Numbers::Of(bottom_left).Blend(Numbers::Of(bottom_right), share.x);
  return bottom.Blend(top, share.y).As<Colour>();
}

}  // namespace OrvikGames::Tamsic
