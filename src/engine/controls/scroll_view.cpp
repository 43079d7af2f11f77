/*
 * Scrolls content by moving its anchored position, and keeps up to two scrollbars in step with it.
 * Pointer events are first sorted into those for this view and those for the handlers above. A
 * drag then sets the position at once and notes how far the content really went. The late update
 * turns that distance into a velocity or, while no finger holds the content, lets it glide or
 * spring back. Only if bounds or position differ from those last seen do the bars and the
 * subscribers hear of it.
 */
#include "engine/controls/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/controls/control_event.h"
#include "engine/controls/drags.h"
#include "engine/controls/scrollbar.h"
#include "engine/geometry/damping.h"
#include "engine/input/input.h"
#include "engine/layout/layouts.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

constexpr Axis both_axes[] = {Axis::Horizontal, Axis::Vertical};

// What moves faster than this, in units per second, is stopped by a press, which then clicks nothing.
constexpr float too_fast_to_click = 100;
// Closer to an edge than this, content is there.
constexpr float slack = 0.01f;
// Content that glides over an edge within a long frame must not shoot far beyond it.
constexpr float longest_step = 1 / 60.f;

}  // namespace

void Describe(EnumNames<ScrollView::Movement>& names) {
  using enum ScrollView::Movement;
  names(Unrestricted, "Unrestricted")(Elastic, "Elastic")(Clamped, "Clamped");
}

void Describe(EnumNames<ScrollView::ScrollbarVisibility>& names) {
  using enum ScrollView::ScrollbarVisibility;
  names(Permanent, "Permanent")(AutoHide, "AutoHide")(AutoHideAndExpandViewport, "AutoHideAndExpandViewport");
}

void ScrollView::Bar::Describe(Fields<Bar>& fields) {
  fields("scrollbar", &Bar::scrollbar)("visibility", &Bar::visibility)("spacing", &Bar::spacing);
}

void ScrollView::Describe(Fields<ScrollView>& fields) {
  fields("content", &ScrollView::content_)("viewport", &ScrollView::viewport_);
  fields("horizontal", &ScrollView::is_horizontal_)("vertical", &ScrollView::is_vertical_);
  fields("movement", &ScrollView::movement_)("elasticity", &ScrollView::elasticity_);
  fields("inertia", &ScrollView::has_inertia_)("decelerationRate", &ScrollView::deceleration_rate_);
  fields("wheelFactor", &ScrollView::wheel_factor_);
  fields("forwardUnusedEventsToContainer", &ScrollView::forwards_unused_events_);
  fields("horizontalBar", &ScrollView::horizontal_bar_)("verticalBar", &ScrollView::vertical_bar_);
}

// The image need not show anything: it catches the finger between the rows.
void ScrollView::Declare(ComponentRules& rules) {
  rules.OnlyOne<ScrollView>().Needs<Image>();
}

// The bounds are measured in the space of the viewport, which needs this order. Having no content
// is no mistake: drags, the wheel and the late update then do nothing.
void ScrollView::Verify(IMistakes& mistakes) const {
  if (content_ && !content_->IsWithin(Viewport())) mistakes.Add("The content must lie within the viewport.");
}

Vec2 ScrollView::ContentPosition() const {
  return content_->GetPlacement().anchored_position;
}

// Nothing is held to the edges here. Callers do that, or Glide() brings the content back once no
// finger holds it: at once when clamped, by the spring when elastic.
void ScrollView::SetContentPosition(Vec2 position) {
  const Vec2 present = ContentPosition();
  if (!is_horizontal_) position.x = present.x;
  if (!is_vertical_) position.y = present.y;
  content_->Set(&Placement::anchored_position, position);
}

// Rows that have just come or gone count.
void ScrollView::SetNormalisedPosition(Axis axis, float position) {
  layouts_->Run();
  const float way = Bounds().WayTo(axis, position);
  // The negated comparison turns away NaN as well as ways too short to matter. Neither stops a
  // glide.
  if (!(std::abs(way) > slack)) return;
  Vec2 moved = ContentPosition();
  moved.*Along(axis) += way;
  // This goes past SetContentPosition(), so an axis that does not scroll can be placed too.
  content_->Set(&Placement::anchored_position, moved);
  velocity_.*Along(axis) = 0;
}

Observable<Vec2> ScrollView::Changed() {
  return EventOf(*this, &ScrollView::changed_);
}

// --- The finger and the wheel

bool ScrollView::Handles(Kind kind) const {
  return kind == Kind::PotentialDrag || kind == Kind::BeginDrag || kind == Kind::Drag || kind == Kind::EndDrag ||
         kind == Kind::Wheel;
}

// The beginning of a drag decides for all of it, but each turn of the wheel is decided by itself.
// A press is passed on in any case, so that a view around this one catches its gliding content
// too.
void ScrollView::OnPointer(const PointerEvent& event) {
  if (event.kind == Kind::PotentialDrag) Catch();
  if (event.kind == Kind::BeginDrag) leaves_drag_ = LeavesToOthers(event.kind, event.position - event.press_position);
  const bool is_left = event.kind == Kind::Wheel ? LeavesToOthers(event.kind, event.wheel) : leaves_drag_;
  if (is_left || event.kind == Kind::PotentialDrag) return PassOn(*this, event);
  if (event.kind == Kind::BeginDrag) OnBeginDrag(event);
  if (event.kind == Kind::Drag) OnDrag(event);
  if (event.kind == Kind::EndDrag) OnEndDrag(event);
  if (event.kind == Kind::Wheel) TurnWheel(event.wheel);
}

// What does not scroll this way is for whoever is around; what would, but has all in sight, for a list that has more.
bool ScrollView::LeavesToOthers(Kind kind, Vec2 movement) const {
  const Axis axis = MainAxis(movement);
  if (!ScrollsAlong(axis)) return FindHandler(Object().Parent(), kind) != nullptr;
  if (NeedsScrolling(axis)) {
    // A drag moves the content with the finger, a wheel moves the view. One that goes equally along both axes stays.
    const int direction = (kind == Kind::Wheel) == (movement.*Along(axis) > 0) ? 1 : -1;
    // A finger going up takes the view towards the bottom, so its direction is -1; a wheel with a
    // positive y takes it to the top, so that is 1.
    return forwards_unused_events_ && std::abs(movement.x) != std::abs(movement.y) && IsAtEnd(axis, direction) &&
           FindHandler(Object().Parent(), kind);
  }
  // Here the axis scrolls, but all is in sight. The climb skips views that could not use the
  // movement either; if none can, it stays here, where elastic content can still be pulled.
  const ScrollView* around = this;
  do {
    around = around->Object().Parent()->FindAbove<ScrollView>();
  } while (around && !(around->ScrollsAlong(axis) && around->NeedsScrolling(axis)));
  return around != nullptr;
}

bool ScrollView::IsAtEnd(Axis axis, int direction) const {
  const float way = Bounds().WayTo(axis, direction > 0 ? 1 : 0);
  // To show its right or top end, content moves left or down, so that way is negative and its sign
  // is turned. Content pulled beyond the end gives less than 0 and counts as there.
  return (direction > 0 ? -way : way) <= slack;
}

void ScrollView::Catch() {
  leaves_drag_ = false;
  // Measured before the stop, and over both axes together: 80 along each make about 113, which is
  // too fast to click.
  if (velocity_.Length() > too_fast_to_click) input_->KeepFromClicking();
  StopMovement();
}

// The content stays under the point that was pressed, however late the first movement is heard of.
void ScrollView::OnBeginDrag(const PointerEvent&) {
  if (!content_) return;
  is_dragging_ = true;
  travelled_ = {};
  wanted_position_ = left_position_ = ContentPosition();
  dragged_ = {};
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!is_dragging_ || !content_) return;
  // Rows that come or go may have moved the content meanwhile.
  const Vec2 present = ContentPosition(), travelled = event.TravelIn(Viewport());
  // Adds only what is new: if the finger's whole way grew from 30 to 50 while new rows shifted the
  // content by 100, this grows by 120. It ignores the edges, so that the pull beyond one is worked
  // out afresh each time and does not add up.
  wanted_position_ = wanted_position_ + present - left_position_ + travelled - std::exchange(travelled_, travelled);
  Vec2 position = wanted_position_;
  const ScrollBounds bounds = Bounds();
  for (const Axis axis : both_axes) {
    const auto side = Along(axis);
    const float way_back = WayBack(bounds, axis, position.*side - present.*side);
    // First back to the edge, where clamped content stays. As the way back points inwards, taking
    // away its rubber band leads outwards again.
    position.*side += way_back;
    if (movement_ == Movement::Elastic && way_back != 0) {
      position.*side -= RubberBand(way_back, bounds.view.size.*side);
    }
  }
  SetContentPosition(position);
  // Read back, because an axis that does not scroll has stayed where it was. The velocity must
  // come from what the content really moved.
  left_position_ = ContentPosition();
  dragged_ = dragged_ + left_position_ - present;
}

// In a long frame, all of a flick may have come since the last late update.
void ScrollView::OnEndDrag(const PointerEvent&) {
  // With nothing new, the velocity stays as the last frames left it; one more sample of 0 would
  // slow the flick.
  if (is_dragging_ && dragged_ != Vec2()) FollowDrag();
  is_dragging_ = false;
}

void ScrollView::TurnWheel(Vec2 notches) {
  if (!content_) return;
  Vec2 delta = notches * -1;
  // Most wheels have one axis, which serves for either: down and to the right are onwards.
  if (!is_horizontal_ && MainAxis(notches) == Axis::Horizontal) delta.y = notches.x;
  // Notches of (0, -1) on a view that scrolls only sideways give -1 here, so at the default factor
  // the content goes 100 to the left.
  if (!is_vertical_ && MainAxis(notches) == Axis::Vertical) delta.x = notches.y;
  delta = delta * wheel_factor_;
  const ScrollBounds bounds = Bounds();
  // Elastic content may go beyond the edge here, and Glide() springs it back.
  if (movement_ == Movement::Clamped) {
    for (const Axis axis : both_axes) delta.*Along(axis) += WayBack(bounds, axis, delta.*Along(axis));
  }
  SetContentPosition(ContentPosition() + delta);
}

// --- From frame to frame

float ScrollView::WayBack(const ScrollBounds& bounds, Axis axis, float moved) const {
  // Callers can add the result without first asking about the movement or the axis.
  return movement_ != Movement::Unrestricted && ScrollsAlong(axis) ? bounds.WayBack(axis, moved) : 0;
}

void ScrollView::OnEnable() {
  for (const Axis axis : both_axes) {
    const Bar& bar = axis == Axis::Horizontal ? horizontal_bar_ : vertical_bar_;
    if (!bar.scrollbar) continue;
    // A bar tells of what SetValue() changes, not of what Show() does, so ShowBar() does not come
    // back here as a new position.
    bar.scrollbar->Changed()
        .Subscribe([this, axis](float value) { SetNormalisedPosition(axis, value); })
        .AddTo(EnablePeriod());
  }
}

void ScrollView::OnDisable() {
  StopMovement();
  is_dragging_ = false;
  // Makes the first late update after the next enabling run the layout and tell everyone afresh.
  seen_.reset();
}

void ScrollView::OnLateUpdate() {
  if (!content_) return;
  if (!seen_) layouts_->Run();  // nothing has its size yet
  is_dragging_ ? FollowDrag() : Glide();
  const Sight sight = {Bounds(), ContentPosition()};
  if (seen_ == sight) return;
  // Stored before anyone is told: if a subscriber moves the content, the next late update finds a
  // new difference.
  seen_ = sight;
  for (const Axis axis : both_axes) ShowBar(axis, sight.bounds);
  changed_({sight.bounds.NormalisedPosition(Axis::Horizontal), sight.bounds.NormalisedPosition(Axis::Vertical)});
}

void ScrollView::FollowDrag() {
  const float seconds = static_cast<float>(clock_->FrameSeconds(ClockKind::Real));
  // Taken out before the check for inertia, so that no distance is left for a later frame. A
  // resting finger gives 0, which wears the velocity down before it lets go.
  const Vec2 moved = std::exchange(dragged_, {});
  if (!has_inertia_) return;
  for (const auto side : {&Vec2::x, &Vec2::y}) velocity_.*side = FollowFinger(velocity_.*side, moved.*side, seconds);
}

void ScrollView::Glide() {
  const float seconds = static_cast<float>(clock_->FrameSeconds(ClockKind::Real));
  const ScrollBounds bounds = Bounds();
  Vec2 moved;
  for (const Axis axis : both_axes) {
    if (!ScrollsAlong(axis)) continue;
    // A frame of 0.04 seconds becomes steps of about 0.0167, 0.0167 and 0.0067. The bounds stay
    // those from before the frame; `moved` tells each step how far the content has come since.
    for (float left = seconds; left > 0; left -= longest_step) {
      GlideAlong(axis, bounds, moved.*Along(axis), std::min(left, longest_step));
    }
  }
  if (moved != Vec2()) SetContentPosition(ContentPosition() + moved);
}

void ScrollView::GlideAlong(Axis axis, const ScrollBounds& bounds, float& moved, float seconds) {
  float& speed = velocity_.*Along(axis);
  const float way_back = WayBack(bounds, axis, moved);
  if (movement_ == Movement::Elastic && std::abs(way_back) > slack) {
    moved = DampedStep(moved, moved + way_back, speed, elasticity_, seconds);
    return;
  }
  // At the default rate, 1000 units per second are about 135 a second later. Without inertia the
  // speed is gone at once, even one given by SetVelocity().
  speed = has_inertia_ ? SlowDown(speed, deceleration_rate_, seconds) : 0;
  moved += speed * seconds;
  // Elastic content may cross the edge with its speed; the spring takes over in the next step.
  const float beyond = movement_ == Movement::Clamped ? WayBack(bounds, axis, moved) : 0;
  if (std::abs(beyond) <= slack) return;
  moved += beyond;
  speed = 0;
}

void ScrollView::ShowBar(Axis axis, const ScrollBounds& bounds) {
  const bool is_horizontal = axis == Axis::Horizontal;
  const auto& [scrollbar, visibility, spacing] = is_horizontal ? horizontal_bar_ : vertical_bar_;
  if (!scrollbar) return;
  const auto side = Along(axis);
  // The handle shrinks while content is pulled beyond an edge: with a view of 400 and content of
  // 1000, a pull of 100 gives 0.3 instead of 0.4.
  scrollbar->Show(bounds.NormalisedPosition(axis),
                  (bounds.view.size.*side - std::abs(bounds.WayBack(axis))) / bounds.content.size.*side);
  if (visibility == ScrollbarVisibility::Permanent) return;
  SceneObject& bar = scrollbar->Object();
  bar.SetActive(bounds.NeedsScrolling(axis));
  if (visibility != ScrollbarVisibility::AutoHideAndExpandViewport || !viewport_) return;
  Placement placement = viewport_->GetPlacement();
  Vec2 min = placement.OffsetMin(), max = placement.OffsetMax();
  const Vec2 room = bar.IsActive() ? bar.GetRect().size + Vec2{spacing, spacing} : Vec2();
  // Each bar sets only its own edge of the viewport, replacing the offset there: a vertical one 20
  // wide with a spacing of 4 gives -24 on the right, and a hidden one 0.
  is_horizontal ? min.y = room.y : max.x = -room.x;
  placement.SetOffsets(min, max);
  viewport_->SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
