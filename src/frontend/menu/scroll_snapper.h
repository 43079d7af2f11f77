#pragma once

#include <vector>

#include "engine/geometry/curve.h"
#include "engine/reactive/subject.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "frontend/navigation/i_frontend_controller.h"

namespace OrvikGames::Tamsic {

class Clock;
class ScrollView;

struct MenuPage {
  Ref<SceneObject> object;
  bool is_locked = false;  // no finger leads there
};

// The strip of the menu's screens, side by side and each as large as what shows them. It moves to a page when it is
// told to, and comes to rest on one when the player lets go of it.
//
// Places are counted in pages: 1.5 is half-way between the second and the third. So they hold in any window. All pages
// live, but those out of sight rest.
class ScrollSnapper final : public Component, public IScrollSnapper, public IDragListener {
 public:
  static void Describe(Fields<ScrollSnapper>& fields);

  // From the left. What was in sight stays in its place.
  void SetPages(std::vector<MenuPage> pages);
  float Position() const;
  // A page that is not there stands for the nearest.
  void MoveTo(int page, bool immediate);
  // The page on which it rests, or is about to: now, then at each change.
  const Property<int>& Page() const { return page_; }

  Observable<bool> IsSnapping() const override { return is_snapping_; }
  Observable<bool> IsDragging() const override { return is_dragging_; }
  Observable<int> ScreenInSight() const override { return page_; }

  void OnBeginDrag() override;
  void OnEndDrag() override;

 private:
  void OnDisable() override;
  // The player's finger moves the strip, too.
  void OnLateUpdate() override { LetPagesRest(); }

  SceneObject& Viewport() const;
  void SetPosition(float position);
  void LetPagesRest();
  int Clamp(int page) const;
  // Where the player has let it go.
  int GetSnapTarget() const;
  void Stop();
  Routine Glide(int page);

  Need<const Clock> clock_{this};
  Ref<ScrollView> scroll_rect_;
  // A fling that is faster, in units per second, leads on to the next page.
  float snap_skip_speed_ = 400;
  float snap_duration_seconds_ = 0.4f;
  Curve snap_curve_;

  int snap_count_ = 1;
  std::vector<MenuPage> pages_;
  Property<int> page_{0};
  Property<bool> is_snapping_{false}, is_dragging_{false};
  RoutineHandle movement_;
};

}  // namespace OrvikGames::Tamsic
