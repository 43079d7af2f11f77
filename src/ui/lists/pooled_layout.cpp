#include "ui/lists/pooled_layout.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/controls/control_event.h"
#include "engine/controls/scroll_view.h"
#include "engine/layout/layouts.h"
#include "engine/scene/links.h"
#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {
namespace {

// Items turn out larger or smaller than was thought, and then others have to come or go. Sizes that never settle go on
// with the next frame.
constexpr int most_rounds = 8;
// Closer to the end than this, the player is there, and so is an item at the beginning.
constexpr float slack = 1;

// How much larger the content is drawn than the view: all that the layout reckons with are lengths in the content.
float ScaleOf(const ScrollView& view, const SceneObject& content) {
  float scale = 1;
  for (const SceneObject* object = &content; object && object != &view.Viewport(); object = object->Parent()) {
    scale *= object->GetPlacement().scale.y;
  }
  return scale > 0 ? scale : 1;
}

}  // namespace

void PooledLayout::Describe(Fields<PooledLayout>& fields) {
  fields("content", &PooledLayout::content_)("margin", &PooledLayout::margin_);
}

void PooledLayout::Declare(ComponentRules& rules) {
  rules.OnlyOne<PooledLayout>();
}

void PooledLayout::SetChildCount(IItemSource& source, int count, int moved) {
  if (IsGone()) return;
  if (source_ != &source) DespawnAll(false);
  source_ = &source;
  const int first = FirstInSight();
  const float start = StartOf(first);
  count_ = count;
  OnCountChanged(moved);
  FitContent();
  if (first > 0 && count > 0) ScrollBy(StartOf(std::clamp(first + moved, 0, count)) - start);
  settled_ = {};
  is_stale_ = awaits_end_ = true;
}

void PooledLayout::Leave(const IItemSource& source) {
  if (source_ != &source) return;
  ForEachItem([](SceneObject& item, int) { item.Destroy(); });
  source_ = nullptr;
  items_.clear();
  shown_ = settled_ = {};
  count_ = 0;
}

Observable<ItemRange> PooledLayout::VisibleItemsChanged() {
  return EventOf(*this, &PooledLayout::visible_items_changed_);
}

Observable<Unit> PooledLayout::EndReached() {
  return EventOf(*this, &PooledLayout::end_reached_);
}

void PooledLayout::ScrollTo(int index) {
  ScrollView* const view = View();
  if (!view) return;
  view->StopMovement();
  const float start = StartOf(std::clamp(index, 0, count_)) - StartOf(0);
  ScrollBy(std::min(start, std::max(Length() - ViewLength(), 0.f)) - Position());
  settled_ = {};
}

// --- Where it is

ScrollView* PooledLayout::View() const {
  return Content().FindAbove<ScrollView>();
}

// Without a view, all is in sight.
float PooledLayout::ViewLength() const {
  const ScrollView* const view = View();
  return view ? view->Viewport().GetRect().size.*Along(Direction()) / ScaleOf(*view, Content()) : Length();
}

float PooledLayout::Position() const {
  const ScrollView* const view = View();
  if (!view) return 0;
  const auto side = Along(Direction());
  const auto& [seen, content] = ScrollBounds::Of(view->Viewport(), Content());
  const float way = BeginsAtMaximum() ? content.Max().*side - seen.Max().*side : seen.min.*side - content.min.*side;
  return way / ScaleOf(*view, Content());
}

void PooledLayout::ScrollBy(float distance) {
  ScrollView* const view = View();
  if (!view || distance == 0) return;
  distance *= ScaleOf(*view, Content());
  Vec2 position = view->ContentPosition();
  position.*Along(Direction()) += BeginsAtMaximum() ? distance : -distance;
  view->SetContentPosition(position);
}

// A view that was scrolled to an item begins there, whatever the last digits of its position say.
int PooledLayout::FirstInSight() const {
  const float position = Position() + slack;
  return ItemsBetween(position, position).first;
}

ItemRange PooledLayout::ItemsInReach() const {
  const float position = Position();
  return ItemsBetween(position - margin_, position + ViewLength() + margin_);
}

// --- From frame to frame

// The content grows away from where the list begins.
void PooledLayout::OnInitialise() {
  Placement placement = Content().GetPlacement();
  const auto side = Along(Direction());
  const float edge = BeginsAtMaximum() ? 1 : 0;
  placement.pivot.*side = placement.anchor_min.*side = placement.anchor_max.*side = edge;
  placement.anchored_position.*side = 0;
  Content().SetPlacement(placement);
}

void PooledLayout::OnLateUpdate() {
  if (!source_) return;
  const std::uint64_t revision = Object().GetStage().Revision();
  if (std::exchange(seen_revision_, revision) == revision && !is_stale_) return;
  layouts_->Run();
  FindBack();
  Arrange();
  for (int round = 0; round < most_rounds && Exchange(); ++round) {
    layouts_->Run();
    Arrange();
  }
}

// When so much has gone that the view has nothing left to show, the player need not watch it spring back all the way.
void PooledLayout::FindBack() {
  ScrollView* const view = View();
  if (!view || !view->Content()) return;
  const float way =
      ScrollBounds::Of(view->Viewport(), *view->Content()).WayBack(Direction()) / ScaleOf(*view, Content());
  if (std::abs(way) < ViewLength() && count_ > 0) return;
  view->StopMovement();
  ScrollBy(BeginsAtMaximum() ? way : -way);
}

// Items that come in before others push these aside only in the content, not on the screen. Whoever is at the end stays
// there.
void PooledLayout::Arrange() {
  if (is_stale_) return;
  const int kept = shown_.Contains(settled_.first) ? settled_.first : 0, first = std::max(FirstInSight(), kept);
  const float start = StartOf(first), length = Length(), position = Position();
  const bool is_at_end = position > slack && position + ViewLength() > length - slack;
  Measure();
  FitContent();
  ForEachItem([this](SceneObject& item, int index) { Place(item, index); });
  ScrollBy(is_at_end ? Length() - length : StartOf(first) - start);
  settled_ = shown_;
}

void PooledLayout::FitContent() {
  Vec2 size = Content().GetRect().size;
  size.*Along(Direction()) = Length();
  Content().SetSize(size);
}

// Whether there was anything to exchange.
bool PooledLayout::Exchange() {
  const ItemRange wanted = ItemsInReach();
  if (IsGone() || !source_ || (wanted == shown_ && !is_stale_)) return false;
  const auto stays = [&](int index) { return !is_stale_ && wanted.Contains(index); };
  ForEachItem([&](SceneObject& item, int index) {
    if (!stays(index)) source_->DespawnChild(item);
  });
  std::vector<Ref<SceneObject>> items;
  for (int i = wanted.first; i < wanted.end; ++i) {
    items.push_back(stays(i) && shown_.Contains(i) ? items_[i - shown_.first] : Spawn(i));
  }
  items_ = std::move(items);
  shown_ = wanted;
  is_stale_ = false;
  source_->EndExchange(false);
  TellOfExchange();
  return true;
}

Ref<SceneObject> PooledLayout::Spawn(int index) {
  Ref<SceneObject> item;
  Log::Guard([&] { item = source_->SpawnChild(index); });
  if (!item) return item;
  item->SetParent(Content());
  Place(*item, index);
  return item;
}

void PooledLayout::TellOfExchange() {
  visible_items_changed_(shown_);
  if (shown_.end == count_ && std::exchange(awaits_end_, false)) end_reached_();
}

void PooledLayout::ForEachItem(const std::function<void(SceneObject& item, int index)>& action) const {
  for (std::size_t i = 0; i < items_.size(); ++i) {
    if (items_[i]) action(*items_[i], shown_.first + static_cast<int>(i));
  }
}

void PooledLayout::DespawnAll(bool immediately) {
  if (!source_) return;
  ForEachItem([this](SceneObject& item, int) { source_->DespawnChild(item); });
  source_->EndExchange(immediately);
  items_.clear();
  shown_ = settled_ = {};
}

// The items outlive the list: their pool lends them to the next one.
void PooledLayout::OnDestroy() {
  DespawnAll(true);
}

}  // namespace OrvikGames::Tamsic
