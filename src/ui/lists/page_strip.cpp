#include "ui/lists/page_strip.h"

namespace OrvikGames::Tamsic {

void PageStrip::SetLayout(Axis axis) {
  const Vec2 window = Object().Parent()->GetRect().size;
  const auto count = static_cast<float>(Arranged().size());
  Object().SetSize({window.x * count, window.y});
  float offset = 0;
  for (const Ref<SceneObject>& page : Arranged()) {
    Place(*page, axis, offset, window.*Along(axis));
    if (axis == Axis::Horizontal) offset += window.x;
  }
}

}  // namespace OrvikGames::Tamsic
