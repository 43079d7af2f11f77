/*
 * Puts pages side by side, each of the size of the parent.
 */
#include "ui/lists/page_strip.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void PageStrip::Describe(Fields<PageStrip>& fields) {
  fields("spacing", &PageStrip::spacing_);
}

void PageStrip::SetLayout(Axis axis) {
  const Vec2 window = Object().Parent()->GetRect().size;
  const float step = window.x + spacing_;
  // No spacing follows the last page: 3 pages of 300 with spacing 20 make 3 * 320 - 20 = 940.
  Object().SetSize({step * static_cast<float>(Arranged().size()) - spacing_, window.y});
  float offset = 0;
  for (const Ref<SceneObject>& page : Arranged()) {
    Place(*page, axis, offset, window.*Along(axis));
    if (axis == Axis::Horizontal) offset += step;
  }
}

}  // namespace OrvikGames::Tamsic
