#include "ui/lists/pull_to_refresh.h"

#include <algorithm>

#include "engine/controls/scroll_view.h"
#include "engine/reactive/sources.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {

void PullToRefresh::Describe(Fields<PullToRefresh>& fields) {
  fields("indicator", &PullToRefresh::indicator_);
}

void PullToRefresh::Declare(ComponentRules& rules) {
  rules.Needs<ScrollView>();
}

Observable<Unit> PullToRefresh::Pulled() {
  return FromEvent(pulled_);
}

// The list springs back as soon as it is let go, so the distance is that of the frame before.
void PullToRefresh::OnLateUpdate() {
  if (!indicator_) return;
  const ScrollView& view = *Object().GetComponent<ScrollView>();
  const float height = indicator_->Object().GetRect().size.y;
  const bool was_held = std::exchange(is_held_, view.IsDragging());
  const bool is_pulled = was_held && !is_held_ && distance_ > height;
  distance_ = std::max(-view.ContentPosition().y, 0.f);
  indicator_->SetAlpha(std::min(distance_ / height, 1.f));
  if (is_pulled) pulled_();
}

}  // namespace OrvikGames::Tamsic
