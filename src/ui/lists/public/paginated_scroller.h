#pragma once

#include <vector>

#include "engine/controls/scroll_view.h"
#include "engine/reactive/subject.h"
#include "foundation/pools/pooled_rows.h"
#include "ui/lists/page_indicator_view_model.h"

namespace OrvikGames::Tamsic {

// A carousel: a view that always comes to rest with a page in its middle. The pages are the children of its content
// that are not hidden. Each has a dot, which leads there.
class PaginatedScroller final : public ScrollView {
 public:
  static void Describe(Fields<PaginatedScroller>& fields);

  // The page nearest to the middle; none if there is no page.
  const BehaviourSubject<Ref<SceneObject>>& FocusedChild() const { return focused_child_; }
  // Whether the page on which it rests, or is about to, is the first one; and the last one.
  const BehaviourSubject<bool>& MinPage() const { return min_page_; }
  const BehaviourSubject<bool>& MaxPage() const { return max_page_; }

  // A hidden one is there when it is shown.
  void ScrollTo(SceneObject& page, bool instant = false);
  void ScrollToNext() { ScrollBy(1); }
  void ScrollToPrevious() { ScrollBy(-1); }
  void StopScroll() { goal_ = nullptr; }

 private:
  using Page = Ref<SceneObject>;

  void OnEnable() override;
  void OnStart() override;
  void OnDestroy() override;
  bool IsAtEnd(Axis axis, int direction) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void TurnWheel(Vec2 notches) override;
  void Glide() override;

  std::vector<Page> Pages() const;
  // How far the content has to move for the page to be in the middle.
  Vec2 WayTo(const SceneObject& page) const;
  // The page that will be nearest to the middle once the content has moved by so much.
  Page PageAfter(Vec2 moved) const;
  void ScrollBy(int pages);
  void StayOnPage();
  void GlideToGoal();

  void UpdateFocusedChild();
  void SpawnPageIndicators(const std::vector<Page>& pages);

  Need<const Clock> clock_{this};
  Need<Layouts> layouts_{this};
  Need<PageIndicatorViewModel::Pool> page_indicator_pool_{this};
  bool centre_child_after_drag_ = true, hide_single_page_indicator_ = false;
  Page starting_child_;
  Ref<SceneObject> page_indicator_layout_;

  Property<Page> focused_child_;
  Property<bool> min_page_, max_page_;
  // Where the content lies when the focused page is in the middle.
  Vec2 rest_;
  Page goal_;
  bool is_instant_ = false;

  PooledRows<PageIndicatorViewModel::Pool> page_indicators_;
  std::vector<Page> indicated_pages_;
  Page indicated_child_;
};

}  // namespace OrvikGames::Tamsic
