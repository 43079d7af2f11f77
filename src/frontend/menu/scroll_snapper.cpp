/*
 * Lays the menu's pages out in a strip, tells where the strip stands, and moves it by jump or by
 * glide. A drag stops the movement under way; letting go picks a target page, to which MoveTo
 * starts the glide. SetPosition is the way by which jumps and glides place the strip, and it also
 * decides which pages rest.
 */
#include "scroll_snapper.h"

#include <algorithm>
#include <cmath>

#include "engine/controls/scroll_view.h"
#include "engine/loop/clock.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// Less than a pixel of a page.
constexpr float a_hair = 1e-3f;

}  // namespace

void ScrollSnapper::Describe(Fields<ScrollSnapper>& fields) {
  fields("scrollRect", &ScrollSnapper::scroll_rect_);
  fields("snapSkipSpeed", &ScrollSnapper::snap_skip_speed_);
  fields("snapDurationSeconds", &ScrollSnapper::snap_duration_seconds_)("snapCurve", &ScrollSnapper::snap_curve_);
}

void ScrollSnapper::SetPages(std::vector<MenuPage> pages) {
  pages_ = std::move(pages);
  // At least 1, even without pages: the width below divides by it, and Clamp needs an upper bound
  // that is not below 0.
  snap_count_ = std::max(static_cast<int>(pages_.size()), 1);
  // Writes the anchors anew for the new count while the place stays the same.
  SetPosition(Position());
  const float width = 1 / static_cast<float>(snap_count_);
  for (std::size_t i = 0; i < pages_.size(); ++i) {
    const float left = static_cast<float>(i) * width;
    // Anchors are shares of the whole strip: of three pages, the second reaches from 1/3 to 2/3.
    pages_[i].object->SetPlacement({.anchor_min = {left, 0}, .anchor_max = {left + width, 1}});
  }
}

SceneObject& ScrollSnapper::Viewport() const {
  return *Object().Parent();
}

float ScrollSnapper::Position() const {
  const Placement& strip = Object().GetPlacement();
  const float width = Viewport().GetRect().size.x;
  // SetPosition writes anchors, while the offset holds what has moved the strip in units since.
  // With an anchor of -1 and an offset of -250 in a viewport 1000 wide, the place is 1 + 0.25 =
  // 1.25.
  return -strip.anchor_min.x - (width > 0 ? strip.OffsetMin().x / width : 0);
}

// By the anchors alone, which are the same in any window.
void ScrollSnapper::SetPosition(float position) {
  // With three pages at place 1, the anchors run from -1 to 2, so that the second page fills the
  // viewport.
  Object().SetPlacement({.anchor_min = {-position, 0}, .anchor_max = {static_cast<float>(snap_count_) - position, 1}});
  LetPagesRest();
}

void ScrollSnapper::LetPagesRest() {
  const float position = Position();
  for (std::size_t i = 0; i < pages_.size(); ++i) {
    // At 1.5, pages 1 and 2 are both half a page away and stay in sight; at 1, pages 0 and 2 are a
    // whole page away and rest.
    pages_[i].object->SetOutOfSight(std::abs(static_cast<float>(i) - position) > 1 - a_hair);
  }
}

int ScrollSnapper::Clamp(int page) const {
  return std::clamp(page, 0, snap_count_ - 1);
}

void ScrollSnapper::MoveTo(int page, bool immediate) {
  Stop();
  // Set before the strip moves, so that those who follow Page() learn the target at the start of a
  // glide.
  page_.Set(Clamp(page));
  const bool glides = !immediate && IsActiveAndEnabled();
  is_snapping_.Set(glides);
  if (!glides) return SetPosition(static_cast<float>(page_.Value()));
  movement_ = Routines().Start(Glide(page_.Value()));
}

void ScrollSnapper::Stop() {
  movement_.Stop();
  scroll_rect_->StopMovement();
}

// One movement may follow another, but between them the strip must not seem to rest: some wait for that moment to lead
// the player elsewhere.
void ScrollSnapper::OnBeginDrag() {
  Stop();
  is_dragging_.Set(true);
  is_snapping_.Set(false);
}

void ScrollSnapper::OnEndDrag() {
  // MoveTo raises is_snapping_ for the glide before is_dragging_ falls on the next line.
  MoveTo(GetSnapTarget(), false);
  is_dragging_.Set(false);
}

void ScrollSnapper::OnDisable() {
  // A movement cut short ends at once on page_, which during a glide is already its target.
  if (is_dragging_.Value() || is_snapping_.Value()) SetPosition(static_cast<float>(page_.Value()));
  is_dragging_.Set(false);
  is_snapping_.Set(false);
}

int ScrollSnapper::GetSnapTarget() const {
  const float position = Position(), speed = scroll_rect_->Velocity().x;
  float page = std::round(position);
  // A negative speed leads to the right. At 1.2, a fast fling goes to 2 or back to 1, by its
  // direction; a slow one is rounded to 1.
  if (std::abs(speed) >= snap_skip_speed_) page = speed < 0 ? std::floor(position) + 1 : std::ceil(position) - 1;
  int target = Clamp(static_cast<int>(page));
  // Back past whatever is locked, at the furthest to where the strip has rested.
  while (target != page_.Value() && pages_[target].is_locked) target += target < page_.Value() ? 1 : -1;
  return target;
}

Routine ScrollSnapper::Glide(int page) {
  const float start = Position(), way = static_cast<float>(page) - start;
  for (float progress = 0; progress < 1;) {
    progress += static_cast<float>(clock_->FrameSeconds(ClockKind::Real)) / snap_duration_seconds_;
    // The last step does not ask the curve, so the strip ends on the page even if the curve does
    // not end at 1.
    const float eased = progress < 1 ? snap_curve_.At(progress) : 1;
    SetPosition(start + way * eased);
    co_await NextFrame();
  }
  is_snapping_.Set(false);
}

}  // namespace OrvikGames::Tamsic
