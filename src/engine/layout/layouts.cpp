/*
 * Finds out which objects need a layout because of what was marked, and arranges them from the
 * outermost inwards. Run() takes the marks in rounds, and for each root Arrange() lets a Pass
 * measure and place first the width, then the height. Parents of objects that have resized
 * themselves gather in outgrown_ and are marked for a further round, while marks made during a
 * round wait in deferred_ for BeginFrame(). The roots being arranged stand in under_way_, which
 * keeps Run() from starting inside a layout.
 */
#include "engine/layout/layouts.h"

#include <algorithm>
#include <utility>

#include "engine/layout/layout_element.h"
#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {
namespace {

// What is arranged may have to be arranged once more, for what it has made of others. Those who never agree go on with
// the next frame.
constexpr int most_rounds = 8;

template <class T>
T* FindEnabled(const SceneObject& object) {
  for (const auto& component : object.Components()) {
    T* const found = component->IsActiveAndEnabled() ? component->As<T>() : nullptr;
    if (found) return found;
  }
  return nullptr;
}

// Collects the components before it calls any, since a call may add or remove some. Those that are
// gone by their turn are passed over.
template <class T, class Call>
void CallEach(const SceneObject& object, Call call) {
  std::vector<Ref<Component>> called;
  for (const auto& component : object.Components()) {
    if (component->IsActiveAndEnabled() && component->As<T>()) called.push_back(component.get());
  }
  for (const Ref<Component>& component : called) {
    if (component) Log::Guard([&] { call(*component->As<T>()); });
  }
}

int DepthOf(const SceneObject& object) {
  int depth = 0;
  for (const SceneObject* parent = object.Parent(); parent; parent = parent->Parent()) ++depth;
  return depth;
}

}  // namespace

// One layout of an object and what lies below it. What has neither changed nor been given another size is left alone.
class Layouts::Pass {
 public:
  // Those whose children have given themselves another size, and so need another place.
  explicit Pass(std::vector<Ref<SceneObject>>& outgrown) : outgrown_(outgrown) {}

  void Measure(SceneObject& object, Axis axis) {
    // Measuring goes down only through marked objects, which is why TakeMarked() marks the whole
    // way up to the root.
    if (!object.has_new_layout_ || !object.IsActiveInHierarchy() || !FindEnabled<ILayoutElement>(object)) return;
    // Children come first, since a group builds its answer from theirs. The size is read anew at
    // each step, as a call may change the list.
    for (std::size_t i = 0; i < object.Children().size(); ++i) Measure(*object.Children()[i], axis);
    CallEach<ILayoutElement>(object, [axis](ILayoutElement& element) { element.MeasureLayout(axis); });
  }

  void Place(SceneObject& object, Axis axis) {
    const auto side = Along(axis);
    const bool is_resized = object.arranged_size_.*side != object.GetRect().size.*side;
    if (!object.IsActiveInHierarchy() || !(object.has_new_layout_ || is_resized)) return;
    const bool is_measured = std::exchange(object.has_new_layout_, true);  // a new width asks for another height
    if (FindEnabled<ILayoutController>(object)) PlaceBelow(object, axis, is_measured);
    // Taken after the controllers, which may have resized the object itself; otherwise that would
    // count as a resize the next time.
    object.arranged_size_.*side = object.GetRect().size.*side;
    // The mark has to last through both axes: without it, the height would not be measured.
    if (axis == Axis::Vertical) object.has_new_layout_ = false;
  }

  static void MarkAll(SceneObject& object) {
    object.has_new_layout_ = true;
    for (SceneObject* const child : object.Children()) MarkAll(*child);
  }

 private:
  // What sizes the object itself comes before what shares that size out.
  void PlaceBelow(SceneObject& object, Axis axis, bool is_measured) {
    const auto place = [&](bool groups) {
      CallEach<ILayoutController>(object, [=](ILayoutController& controller) {
        if ((dynamic_cast<ILayoutGroup*>(&controller) != nullptr) == groups) controller.SetLayout(axis);
      });
    };
    // Read after the parent has placed this object, so only a change by its own controllers calls
    // for the parent again.
    const float given = object.GetRect().size.*Along(axis);
    place(false);
    place(true);
    if (object.Parent() && object.GetRect().size.*Along(axis) != given) outgrown_.push_back(object.Parent());
    for (std::size_t i = 0; i < object.Children().size(); ++i) {
      if (!is_measured) Measure(*object.Children()[i], axis);  // what is new below something that has only been resized
      Place(*object.Children()[i], axis);
    }
  }

  std::vector<Ref<SceneObject>>& outgrown_;
};

void Layouts::BeginFrame() {
  for (const Ref<SceneObject>& marked : std::exchange(deferred_, {})) marked->MarkLayout();
}

void Layouts::Run() {
  if (IsUnderWay()) return;
  bool has_begun = false;
  for (int round = 0; round < most_rounds; ++round) {
    stage_.TellResized();
    const std::vector<Ref<SceneObject>> roots = TakeMarked();
    if (roots.empty()) break;
    if (!std::exchange(has_begun, true)) before_.Each([](const auto& callback) { Log::Guard(callback); });
    for (const Ref<SceneObject>& root : roots) {
      // A root may be gone by now, or already arranged along with one further out, which has
      // cleared its mark.
      if (root && root->has_new_layout_) Arrange(*root);
    }
    for (const Ref<SceneObject>& marked : std::exchange(stage_.layout_marks_, {})) {
      marked->is_layout_marked_ = false;
      deferred_.push_back(marked);
    }
    // Comes after the marks of this round were set aside, or the parents would be deferred with
    // them instead of getting the next round.
    MarkOutgrown();
  }
  if (has_begun) after_.Each([](const auto& callback) { Log::Guard(callback); });
}

void Layouts::MarkOutgrown() {
  for (const Ref<SceneObject>& object : std::exchange(outgrown_, {})) object->MarkLayout();
}

// The objects to begin with, from the outermost inwards.
std::vector<Ref<SceneObject>> Layouts::TakeMarked() {
  std::vector<std::pair<int, Ref<SceneObject>>> roots;
  for (const Ref<SceneObject>& marked : std::exchange(stage_.layout_marks_, {})) {
    if (!marked) continue;
    marked->is_layout_marked_ = false;
    SceneObject* root = marked.Get();
    root->has_new_layout_ = true;
    // A change in a group may alter the size of the group and move the siblings, so the layout
    // begins above the topmost group in an unbroken chain.
    while (root->Parent() && FindEnabled<ILayoutGroup>(*root->Parent())) {
      root = root->Parent();
      root->has_new_layout_ = true;
    }
    if (FindEnabled<ILayoutController>(*root)) roots.emplace_back(DepthOf(*root), root);
  }
  // Compares depths only; roots of equal depth stay in the order in which they were found.
  std::ranges::stable_sort(roots, {}, &std::pair<int, Ref<SceneObject>>::first);
  std::vector<Ref<SceneObject>> sorted;
  for (const auto& [depth, root] : roots) sorted.push_back(root);
  return sorted;
}

void Layouts::Rebuild(SceneObject& object) {
  // An object that is being arranged is not begun again from its own callbacks, which might never
  // end.
  if (object.IsGone() || std::ranges::find(under_way_, &object) != under_way_.end()) return;
  Pass::MarkAll(object);
  Arrange(object);
  // Within another layout, the outer call marks them together with its own.
  if (!IsUnderWay()) MarkOutgrown();
}

void Layouts::Arrange(SceneObject& root) {
  // Tells before each step whether the root still exists, since a component called in the step
  // before may have destroyed it.
  const Ref<SceneObject> kept = root;
  under_way_.push_back(&root);
  Pass pass(outgrown_);
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    if (kept) pass.Measure(root, axis);
    if (kept) pass.Place(root, axis);
  }
  under_way_.pop_back();
}

}  // namespace OrvikGames::Tamsic
