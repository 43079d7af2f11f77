#include "share_of_room.h"

#include <algorithm>

#include "engine/layout/layout_element.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void ShareOfRoom::Describe(Fields<ShareOfRoom>& fields) {
  using Self = ShareOfRoom;
  fields("leastWidth", &Self::least_width_)("greatestWidth", &Self::greatest_width_)("spacing", &Self::spacing_);
  fields("greatestCount", &Self::greatest_count_)("row", &Self::row_);
}

void ShareOfRoom::Fit() {
  if (!Object().Parent()) return;
  const float room = Object().Parent()->GetRect().size.x - spacing_;
  const auto width_of = [&](int count) { return room / static_cast<float>(count) - spacing_; };
  int count = std::max(greatest_count_, 1);
  while (count > 1 && width_of(count) < least_width_) --count;
  const float width = std::clamp(width_of(count), least_width_, greatest_width_);
  Object().SetSize({width, Object().GetRect().size.y});
  row_->SetMinimum({width, -1});
}

}  // namespace OrvikGames::Tamsic
