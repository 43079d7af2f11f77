#include "ui/lists/paginated_scroller.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/controls/drags.h"
#include "engine/layout/layouts.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {
namespace {

// Closer to its place than this, a page is there.
constexpr float near_enough = 0.1f;

}  // namespace

void PaginatedScroller::Describe(Fields<PaginatedScroller>& fields) {
  fields.Inherit<ScrollView>()("centreChildAfterDrag", &PaginatedScroller::centre_child_after_drag_);
  fields("hideSinglePageIndicator", &PaginatedScroller::hide_single_page_indicator_);
  fields("startingChild", &PaginatedScroller::starting_child_);
  fields("pageIndicatorLayout", &PaginatedScroller::page_indicator_layout_);
}

// What was hidden on its way appears where it was to end.
void PaginatedScroller::OnEnable() {
  ScrollView::OnEnable();
  if (!goal_) goal_ = focused_child_.Value();
  is_instant_ = true;
}

void PaginatedScroller::OnStart() {
  Changed().Subscribe([this] { UpdateFocusedChild(); }).AddTo(Lifetime());
  if (!goal_) goal_ = starting_child_;
}

void PaginatedScroller::OnDestroy() {
  for (const auto& dot : page_indicators_.All()) page_indicator_pool_->QueueDespawn(dot, /*immediate=*/true);
}

// --- Where the pages are

auto PaginatedScroller::Pages() const -> std::vector<Page> {
  std::vector<Page> pages;
  for (SceneObject* const child : Content()->Children()) {
    if (child->CountsInLayout()) pages.push_back(child);
  }
  return pages;
}

Vec2 PaginatedScroller::WayTo(const SceneObject& page) const {
  const Vec2 middle = (Content()->LocalPosition() + page.LocalPosition()).Flat() + page.GetRect().Centre();
  const Vec2 way = Viewport().GetRect().Centre() - middle;
  return {ScrollsAlong(Axis::Horizontal) ? way.x : 0, ScrollsAlong(Axis::Vertical) ? way.y : 0};
}

auto PaginatedScroller::PageAfter(Vec2 moved) const -> Page {
  const std::vector<Page> pages = Pages();
  const auto distance = [&](const Page& page) { return (WayTo(*page) - moved).Length(); };
  return pages.empty() ? Page() : std::ranges::min(pages, {}, distance);
}

// --- On the way

void PaginatedScroller::ScrollTo(SceneObject& page, bool instant) {
  StopMovement();
  goal_ = page;
  is_instant_ = instant || !IsActiveAndEnabled();
  if (!IsActiveAndEnabled()) return;
  if (instant) Glide();
  UpdateFocusedChild();
}

void PaginatedScroller::ScrollBy(int count) {
  const std::vector<Page> pages = Pages();
  if (pages.empty()) return;
  const auto from = std::ranges::find(pages, goal_ ? goal_ : focused_child_.Value()) - pages.begin();
  ScrollTo(*pages[std::clamp<std::ptrdiff_t>(from + count, 0, std::ssize(pages) - 1)]);
}

// One that still glides to its last page is as good as there. Columns of pages begin at the top.
bool PaginatedScroller::IsAtEnd(Axis axis, int direction) const {
  const bool leads_on = (axis == Axis::Horizontal) == (direction > 0);
  return leads_on ? max_page_.Value() : min_page_.Value();
}

void PaginatedScroller::OnBeginDrag(const PointerEvent& event) {
  ScrollView::OnBeginDrag(event);
  StopScroll();
}

// To the page that is nearest to where the content would glide by itself.
void PaginatedScroller::OnEndDrag(const PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  if (!centre_child_after_drag_) return;
  if (const Page page = PageAfter(Velocity() / -std::log(DecelerationRate()))) ScrollTo(*page);
}

// One page at a time, however finely a wheel counts.
void PaginatedScroller::TurnWheel(Vec2 notches) {
  if (goal_ && goal_ != focused_child_.Value()) return;
  ScrollBy((MainAxis(notches) == Axis::Horizontal ? notches.x : -notches.y) > 0 ? 1 : -1);
}

void PaginatedScroller::Glide() {
  layouts_->Run();
  StayOnPage();
  if (Pages() != indicated_pages_) UpdateFocusedChild();
  if (goal_ && !goal_->CountsInLayout()) StopScroll();
  goal_ ? GlideToGoal() : ScrollView::Glide();
}

// The window may have another size, and other pages may have come or gone.
void PaginatedScroller::StayOnPage() {
  const Page page = focused_child_.Value();
  if (!page || !page->CountsInLayout()) return;
  const Vec2 rest = ContentPosition() + WayTo(*page), moved = rest - std::exchange(rest_, rest);
  if (moved.Length() > near_enough) SetContentPosition(ContentPosition() + moved);
}

// It slows down like content that glides by itself, and so goes on as the finger has left it.
void PaginatedScroller::GlideToGoal() {
  const auto seconds = static_cast<float>(clock_->FrameSeconds(ClockKind::Real));
  const Vec2 way = WayTo(*goal_);
  const bool arrives = std::exchange(is_instant_, false) || way.Length() < near_enough;
  const Vec2 step = arrives ? way : way * (1 - std::pow(DecelerationRate(), seconds));
  SetContentPosition(ContentPosition() + step);
  SetVelocity(arrives || seconds == 0 ? Vec2() : step / seconds);
  if (arrives) StopScroll();
}

// --- What is told of it

void PaginatedScroller::UpdateFocusedChild() {
  const std::vector<Page> pages = Pages();
  const Page focused = PageAfter({}), goal = goal_ ? goal_ : focused;
  if (focused) rest_ = ContentPosition() + WayTo(*focused);
  focused_child_.Set(focused);
  min_page_.Set(pages.empty() || goal == pages.front());
  max_page_.Set(pages.empty() || goal == pages.back());
  if (std::exchange(indicated_pages_, pages) != pages || std::exchange(indicated_child_, focused) != focused) {
    SpawnPageIndicators(pages);
  }
}

void PaginatedScroller::SpawnPageIndicators(const std::vector<Page>& pages) {
  if (!page_indicator_layout_) return;
  std::vector<Shared<PageIndicatorModel>> dots;
  for (const Page& page : pages) {
    dots.push_back(std::make_shared<PageIndicatorModel>());
    dots.back()->focused = page == focused_child_.Value();
    dots.back()->on_page_indicator_clicked = [this, page] { ScrollTo(*page); };
  }
  if (hide_single_page_indicator_ && dots.size() == 1) dots.clear();
  page_indicators_.Show(*page_indicator_pool_, *page_indicator_layout_, dots);
}

}  // namespace OrvikGames::Tamsic
