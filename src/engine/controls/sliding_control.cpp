/*
 * Turns clicks and drags on a track into shares from 0 to 1, which derived controls receive
 * through Grab and Slide, and puts their parts where a share belongs. BeginDrag decides once
 * whether the drag is taken or left to an ancestor; leaves_drag_ keeps that answer for the Drag
 * and EndDrag that follow. Begin must come before Slide, because it tells the derived control
 * where the press was and sets is_sliding_, without which moves are ignored.
 */
#include "engine/controls/sliding_control.h"

#include <algorithm>

#include "engine/controls/drags.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;
using Direction = SlidingControl::Direction;

Axis AxisOf(Direction direction) {
  return direction == Direction::LeftToRight || direction == Direction::RightToLeft ? Axis::Horizontal : Axis::Vertical;
}

// Where a share of the track lies between its left and right, or between its bottom and top; and the other way round.
float Turned(Direction direction, float share) {
  return direction == Direction::RightToLeft || direction == Direction::TopToBottom ? 1 - share : share;
}

}  // namespace

void Describe(EnumNames<SlidingControl::Direction>& names) {
  using enum SlidingControl::Direction;
  names(LeftToRight, "LeftToRight")(RightToLeft, "RightToLeft");
  names(BottomToTop, "BottomToTop")(TopToBottom, "TopToBottom");
}

void SlidingControl::Describe(Fields<SlidingControl>& fields) {
  fields.Inherit<Control>()("direction", &SlidingControl::direction_)("track", &SlidingControl::track_);
}

// The image need not show anything: it catches a finger that comes down beside the track.
void SlidingControl::Declare(ComponentRules& rules) {
  rules.OnlyOne<Control>().Needs<Image>();
}

void SlidingControl::OnEnable() {
  Control::OnEnable();
  PlaceParts();
}

void SlidingControl::OnDisable() {
  Control::OnDisable();
  // A drag under way ends here, so that its later events move nothing if the control is enabled
  // again meanwhile.
  is_sliding_ = false;
}

bool SlidingControl::Handles(Kind kind) const {
  return Control::Handles(kind) || kind == Kind::Click || kind == Kind::PotentialDrag || kind == Kind::BeginDrag ||
         kind == Kind::Drag || kind == Kind::EndDrag;
}

void SlidingControl::OnPointer(const PointerEvent& event) {
  Control::OnPointer(event);
  if (event.kind == Kind::BeginDrag) {
    // A pull across the track, such as a vertical one on a horizontal slider, is left to an
    // ancestor that handles drags, for example a list that scrolls. Without such an ancestor the
    // control keeps it.
    const bool is_across = MainAxis(event.position - event.press_position) != AxisOf(direction_);
    leaves_drag_ = !IsUsable() || (is_across && FindHandler(Object().Parent(), event.kind));
    leaves_drag_ ? LetGo() : Begin(event);
  }
  const bool is_drag = event.kind == Kind::BeginDrag || event.kind == Kind::Drag || event.kind == Kind::EndDrag;
  // PotentialDrag goes on in any case: the finger has not shown its direction yet, so an ancestor
  // may still get the drag.
  if (event.kind == Kind::PotentialDrag || (is_drag && leaves_drag_)) return PassOn(*this, event);
  // A click does everything within one event: it begins, slides to the point and ends again below.
  if (event.kind == Kind::Click && IsUsable()) Begin(event);
  const bool is_moved = event.kind == Kind::Drag || event.kind == Kind::Click;
  const auto point = event.PositionIn(Track());
  // Where the pointer has no point on the track, this event is skipped and the sliding goes on.
  // EndDrag moves nothing; the last Drag counts.
  if (is_sliding_ && is_moved && point) Slide(ShareAt(*point));
  if (event.kind == Kind::EndDrag || event.kind == Kind::Click) is_sliding_ = false;
}

void SlidingControl::Begin(const PointerEvent& event) {
  const auto point = event.PositionIn(Track());
  is_sliding_ = point.has_value();
  // The finger has already travelled when a drag begins. Taking that off gives the point of the
  // press, so that the grip is measured there and the travel still counts as movement.
  if (point) Grab(*event.pressed, ShareAt(*point - event.TravelIn(Track())));
}

float SlidingControl::ShareAt(Vec2 point) const {
  const Rect& rect = Track().GetRect();
  const auto side = Along(AxisOf(direction_));
  // A length of at least 1 avoids dividing by zero on an empty track. On one 200 wide, 50 from the
  // left is 0.25, or 0.75 from right to left; points beyond the ends count as the ends.
  return Turned(direction_, std::clamp((point - rect.min).*side / std::max(rect.size.*side, 1.f), 0.f, 1.f));
}

void SlidingControl::Place(const Ref<SceneObject>& part, float from, float to, bool keeps_length) const {
  if (!part) return;
  const auto side = Along(AxisOf(direction_));
  // Turning swaps the order: 0.2 to 0.6 becomes 0.8 to 0.4, while the lower anchor has to be the
  // smaller.
  const auto [min, max] = std::minmax({Turned(direction_, from), Turned(direction_, to)});
  Placement placement = part->GetPlacement();
  placement.anchor_min.*side = min;
  placement.anchor_max.*side = max;
  // Without an offset the anchors alone decide the place along the track. A part that does not
  // keep its length spans exactly from one to the other; the side across the track stays as it
  // was.
  placement.anchored_position.*side = 0;
  if (!keeps_length) placement.size_delta.*side = 0;
  part->SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
