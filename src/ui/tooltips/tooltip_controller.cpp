/*
 * Sizes a tooltip's bubble and puts it above or below a target, with its pointer towards that
 * target. SetPosition just stores the request and marks the layout; SetLayout then runs for one
 * axis at a time, and its vertical pass does the placing. Places are worked out in the space of
 * the bubble's parent, into which InParent brings rectangles from the screen.
 */
#include "ui/tooltips/tooltip_controller.h"

#include <algorithm>

#include "engine/draw/screen.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {

void TooltipController::Describe(Fields<TooltipController>& fields) {
  fields("pointer", &TooltipController::pointer_)("border", &TooltipController::border_);
  fields("shiftBuffer", &TooltipController::shift_buffer_)("maxWidth", &TooltipController::max_width_);
  fields("besideParent", &TooltipController::beside_parent_);
}

void TooltipController::SetPosition(std::optional<Rect> target, TooltipPositioningType positioning_type) {
  target_ = target;
  positioning_type_ = positioning_type;
  pointer_->SetActive(target_.has_value());
  MarkLayout();
}

void TooltipController::SetLayout(Axis axis) {
  safe_area_ = InParent(screen_->SafeArea());
  const Rect room = {safe_area_.min + Vec2{border_, border_}, safe_area_.size - Vec2{border_, border_} * 2};
  const float most = axis == Axis::Horizontal ? std::min(max_width_, room.size.x) : room.size.y;
  Vec2 size = Object().GetRect().size;
  size.*Along(axis) = std::min(SizesOf(Object(), axis).preferred, most);
  Object().SetSize(size);
  // Placing needs both sizes, so the horizontal pass stops once the width is set.
  if (axis == Axis::Horizontal) return;
  if (beside_parent_) return PlaceBeside(Object().Parent()->GetRect(), room);
  if (target_) return PlaceBeside(InParent(*target_), room);
  Object().SetLocalPosition(Vec3(room.Centre()));
}

// Its parent gets a place of its own only when the bubble has one, and may move on.
void TooltipController::OnLateUpdate() {
  if (beside_parent_ && InParent(screen_->SafeArea()) != safe_area_) MarkLayout();
}

Rect TooltipController::InParent(const Rect& area) const {
  const SceneObject& parent = *Object().Parent();
  const Canvas& canvas = *parent.FindAbove<Canvas>();
  // A corner that cannot be brought into the parent's space counts as its origin.
  return Rect::Between(canvas.ScreenToLocal(parent, area.min).value_or(Vec2()),
                       canvas.ScreenToLocal(parent, area.Max()).value_or(Vec2()));
}

void TooltipController::PlaceBeside(const Rect& target, const Rect& room) {
  const Vec2 half = Object().GetRect().size / 2;
  const float reach = half.y * 2 + pointer_->GetRect().size.y;
  const float above = room.Max().y - target.Max().y, below = target.min.y - room.min.y;
  // Auto counts as Above. With a bubble 100 high and a pointer of 20, reach is 120: given 80 above
  // and 300 below, the first choice does not fit and the roomier side, below, is taken. On a tie,
  // below wins.
  const bool prefers_above = positioning_type_ != TooltipPositioningType::Below;
  const bool fits = (prefers_above ? above : below) >= reach;
  const bool is_above = fits ? prefers_above : above > below;

  const Vec2 place = {target.Centre().x, is_above ? target.Max().y + reach - half.y : target.min.y - reach + half.y};
  const Vec2 lowest = room.min + half, highest = room.Max() - half;
  const Vec2 middle = {Clamp(place.x, lowest.x, highest.x), Clamp(place.y, lowest.y, highest.y)};
  Object().SetLocalPosition(Vec3(middle));

  // Where the clamp has pushed the bubble sideways, the pointer moves back by the difference. With
  // half a width of 150 and a buffer of 30, a difference of -130 stops at -120, short of the
  // corner.
  const float edge = half.x - shift_buffer_, side = is_above ? 1.f : -1.f;
  pointer_->SetLocalPosition({Clamp(place.x - middle.x, -edge, edge), -side * half.y, 0});
  pointer_->Set(&Placement::scale, {1, side, 1});
}

}  // namespace OrvikGames::Tamsic
