#pragma once

#include <functional>
#include <vector>

#include "engine/layout/layout_element.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

class Layouts;
class ScrollView;

// Items that follow each other, up to the one before `end`.
struct ItemRange {
  int first = 0, end = 0;

  bool operator==(const ItemRange&) const = default;
  bool Contains(int index) const { return index >= first && index < end; }
};

// Makes the items of a layout, and takes them back. As a rule it is a PooledList.
class IItemSource {
 public:
  virtual ~IItemSource() = default;
  // None leaves the item's place empty.
  virtual SceneObject* SpawnChild(int index) = 0;
  virtual void DespawnChild(SceneObject& item) = 0;
  // All of an exchange have been spawned. What was despawned for it is free; `immediately` if its parent is about to
  // go.
  virtual void EndExchange(bool immediately) = 0;
};

// The root of layouts that are far longer than the window: of their items, only those in or near sight exist. It lies
// on a scroll view, or on any object in the content of one.
//
// What the player looks at stays where it is, whatever comes, goes or changes its size before it, and also when the
// window gets another shape.
class PooledLayout : public Component {
 public:
  static void Describe(Fields<PooledLayout>& fields);
  static void Declare(ComponentRules& rules);

  // Asks for all items in sight anew, later in this frame. Those that it shows have moved on by so many places within
  // the list, since others have come before them. A player who still sees the first item will see also the new ones.
  void SetChildCount(IItemSource& source, int count, int moved = 0);
  int ChildCount() const { return count_; }
  // The source is gone.
  void Leave(const IItemSource& source);

  // Those that exist.
  ItemRange VisibleItems() const { return shown_; }
  int FirstInSight() const;
  Observable<ItemRange> VisibleItemsChanged();
  // The last item has come near: time to ask for more. Comes once for each SetChildCount().
  Observable<Unit> EndReached();
  // At the edge where the list begins, or as near to it as the end allows. Ends all movement.
  void ScrollTo(int index);

 protected:
  // Where the item lies, counted from the edge at which the list begins.
  virtual float StartOf(int index) const = 0;
  // Of all items.
  virtual float Length() const = 0;
  // Those of which a part lies between two such places.
  virtual ItemRange ItemsBetween(float from, float to) const = 0;
  virtual void OnCountChanged(int moved) = 0;
  // Finds out anew what the places depend on: the sizes of the items that are there, and the room for them.
  virtual void Measure() = 0;
  virtual void Place(SceneObject& item, int index) const = 0;

  virtual Axis Direction() const { return Axis::Vertical; }
  virtual bool IsBackwards() const { return false; }
  // At the top or at the right, where coordinates are largest.
  bool BeginsAtMaximum() const { return (Direction() == Axis::Vertical) != IsBackwards(); }

  // What the items lie in.
  SceneObject& Content() const { return content_ ? *content_ : Object(); }
  void ForEachItem(const std::function<void(SceneObject& item, int index)>& action) const;

  void OnInitialise() override;
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  ScrollView* View() const;
  float ViewLength() const;
  // How far the content has been scrolled.
  float Position() const;
  void ScrollBy(float distance);
  ItemRange ItemsInReach() const;
  void FindBack();
  void Arrange();
  void FitContent();
  bool Exchange();
  Ref<SceneObject> Spawn(int index);
  void TellOfExchange();
  void DespawnAll(bool immediately);

  Need<Layouts> layouts_{this};
  Ref<SceneObject> content_;
  // How far beyond the view there are items already.
  float margin_ = 200;

  IItemSource* source_ = nullptr;
  int count_ = 0;
  // Whether the items still belong to an earlier count.
  bool is_stale_ = false, awaits_end_ = false;
  // Of the stage. While that stands still, all is in its place.
  std::uint64_t seen_revision_ = 0;
  // Those that exist; and those of them that have had their place before.
  ItemRange shown_, settled_;
  std::vector<Ref<SceneObject>> items_;
  Delegate<ItemRange> visible_items_changed_;
  Delegate<> end_reached_;
};

}  // namespace OrvikGames::Tamsic
