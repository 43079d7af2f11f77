#pragma once

#include <array>
#include <cstddef>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/matrix.h"
#include "engine/scene/component.h"
#include "engine/scene/component_type.h"
#include "engine/scene/placement.h"
#include "engine/scene/ref.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Container;
class Scene;
class Template;

// Whether a search looks into objects that are not active in the hierarchy.
enum class Hidden { Skip, Include };
// What an object keeps when it gets a new parent.
enum class Keep { LocalPlacement, WorldPlacement };

struct CopyOptions {
  // As the original, unless told.
  std::optional<bool> active = {};
  std::optional<Vec3> world_position = {};
};

// A place in the tree of a scene, with a rectangle, children and components. Its parent owns it. Calls on an object
// that is gone do nothing, and what they would make is gone from the start.
class SceneObject final : public Referable {
 public:
  ~SceneObject() override;

  // Its id among those around it.
  const std::string& Name() const { return name_; }
  void SetName(std::string_view name) {
    if (!IsGone()) name_ = name;
  }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string_view tag) {
    if (!IsGone()) tag_ = tag;
  }
  // From its scene downwards: "Shop/canvas/buyButton".
  std::string Path() const;
  std::string LogName() const override { return Path(); }

  // None for templates, and for what is gone.
  Scene* GetScene() const;
  // That of its scene; throws if it is in none.
  Container& GetContainer() const;
  Stage& GetStage() const;

  // --- Life. Callbacks of the whole subtree run before these calls return.

  bool IsActive() const { return is_active_; }
  void SetActive(bool active);
  // Whether it and all above it are active.
  bool IsActiveInHierarchy() const { return is_shown_; }
  // Said of a page of which nothing can be seen for now. It goes on living, but is not drawn, and what would move in it
  // without end rests: looping clips, and particles.
  void SetOutOfSight(bool out_of_sight);
  bool IsOutOfSight() const { return is_out_of_sight_; }
  // Whether it or anything above it is.
  bool LiesOutOfSight() const { return is_out_of_sight_ || (parent_ && parent_->LiesOutOfSight()); }
  // Disables, then destroys: parents first, while their children still live. What a callback moves out survives.
  void Destroy();
  // Once so much game time has passed, whether it is shown then or not.
  void DestroyAfter(Duration span);

  // --- The tree. The order of the children is that of layout and drawing.

  // The root objects of a scene are the children of its Top(), which has no parent.
  SceneObject* Parent() const { return parent_; }
  // Becomes the last child, also in another scene. Nothing happens if either of the two is being destroyed.
  void SetParent(SceneObject& parent, Keep keep = Keep::LocalPlacement);
  // Whoever moves or destroys children on the way goes over a copy.
  const std::vector<SceneObject*>& Children() const { return children_; }
  std::size_t SiblingIndex() const;
  // An index beyond the end makes it the last.
  void SetSiblingIndex(std::size_t index);
  // Whether it is that object, or lies below it.
  bool IsWithin(const SceneObject& ancestor) const;

  SceneObject& AddChild(std::string_view name);
  // Adds a copy of an object with all below it. Components take over their described fields: references within the
  // original then point into the copy, and others stay. What an `Initialise` throws leaves no copy behind.
  SceneObject& AddCopy(const SceneObject& original, const CopyOptions& options = {});
  SceneObject& AddCopy(const Template& original, const CopyOptions& options = {});

  // --- Components

  // With its companions, and initialised before its first callback. Where only one may exist, gives the one that does.
  template <std::derived_from<Component> T>
  T& AddComponent(bool enabled = true) {
    return static_cast<T&>(AddComponent(ComponentTypeOf<T>(), enabled));
  }
  Component& AddComponent(const ComponentType& type, bool enabled = true);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

  // --- Finding. T is a class or an interface of components; they are found whether enabled or not.

  template <class T>
  T* GetComponent() const {
    for (const auto& component : components_) {
      if (T* const found = component->As<T>()) return found;
    }
    return nullptr;
  }
  // Of exactly this class.
  Component* GetComponent(const ComponentType& type) const;
  // On this object, or the nearest one above. To leave this one out, ask its parent.
  template <class T>
  T* FindAbove() const {
    for (const SceneObject* object = this; object; object = object->parent_) {
      if (T* const found = object->GetComponent<T>()) return found;
    }
    return nullptr;
  }
  // On this object or below it, depth first.
  template <class T>
  T* FindBelow(Hidden hidden = Hidden::Skip) const {
    const SceneObject* const object = Search(hidden, [](const SceneObject& o) { return o.GetComponent<T>(); });
    return object ? object->GetComponent<T>() : nullptr;
  }
  template <class T>
  std::vector<T*> FindAllBelow(Hidden hidden = Hidden::Skip) const {
    std::vector<T*> all;
    Search(hidden, [&](const SceneObject& object) {
      for (const auto& component : object.components_) {
        if (T* const found = component->As<T>()) all.push_back(found);
      }
      return false;
    });
    return all;
  }
  // The object of this name that lies least deep below, hidden or not. In "list/title", each name is looked for below
  // the one before it.
  SceneObject* Find(std::string_view path) const;
  std::vector<std::string_view> NamesBelow() const;
  // The first of this object and those below, depth first, for which the test holds. It must not change the tree.
  SceneObject* Search(Hidden hidden, const std::function<bool(const SceneObject&)>& test) const;

  // --- Placement. Writing what is already there marks nothing for layout or drawing.

  const Placement& GetPlacement() const { return placement_; }
  void SetPlacement(const Placement& placement);
  // Sets one member: object.Set(&Placement::pivot, {0, 1}).
  template <class T>
  void Set(T Placement::*member, const std::type_identity_t<T>& value) {
    Placement placement = placement_;
    placement.*member = value;
    SetPlacement(placement);
  }

  // In its own space, whose origin is the pivot.
  const Rect& GetRect() const { return Refresh().rect_; }
  // Keeps the anchors and the pivot.
  void SetSize(Vec2 size);
  // Of the pivot, in the space of the parent.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Vec3 WorldPosition() const { return ToWorld().origin; }
  void SetWorldPosition(Vec3 position);
  void SetWorldPose(const Pose& pose);

  const Matrix& ToWorld() const { return Refresh().to_world_; }
  Vec3 LocalToWorld(Vec3 point) const { return ToWorld().Point(point); }
  // The origin, where a scale of 0 leaves no answer.
  Vec3 WorldToLocal(Vec3 point) const;
  // Lower left, upper left, upper right, lower right.
  std::array<Vec3, 4> WorldCorners() const;

  // --- Layout; see engine/layout/layouts.h.

  // Something has changed that it, or what lies around it, is laid out by. Takes effect with the next layout.
  void MarkLayout();
  // Whether its parent makes room for it. A row that waits for its return to a pool is seen until then, but no longer
  // counts.
  bool CountsInLayout() const { return is_active_ && !is_leaving_; }
  void SetLeaving(bool leaving);

 private:
  static constexpr Vec2 unknown_size = {std::numeric_limits<float>::quiet_NaN(), 0};

  friend class AnyRef;
  friend class Component;
  friend class FieldReader;
  friend class Layouts;
  friend class Scene;
  friend class Stage;
  friend class TreeBuilder;
  friend class TreeCopy;

  explicit SceneObject(Stage* stage) : stage_(stage) {}
  static SceneObject& Gone();
  void BeGone();

  // These build a tree without any callback.
  static std::unique_ptr<Component> Make(const ComponentType& type);
  SceneObject& Adopt(std::unique_ptr<SceneObject> child);
  Component& Attach(const ComponentType& type);
  Component& Append(std::unique_ptr<Component> component, const ComponentType& type);
  // Initialises all components of a dormant tree, and then lets it wake.
  void BringUp();

  void CollectComponents(std::vector<Component*>& components) const;
  void UpdateShown();
  void SpreadShown(std::vector<Component*>& affected);
  void Remove(Component& component);
  void DisableComponents();
  void EndComponents();
  void MarkTreeGone();

  void Tell(void (Component::*callback)());
  void TellBelow(void (Component::*callback)());
  void MarkResized();
  void CollectResized(std::vector<Ref<SceneObject>>& resized);

  Rect ParentRect() const { return parent_ ? parent_->GetRect() : Rect(); }
  Vec2 AnchorPoint() const;
  void MarkStale();
  const SceneObject& Refresh() const {
    if (is_stale_) Recompute();
    return *this;
  }
  void Recompute() const;

  Stage* const stage_;
  SceneObject* parent_ = nullptr;
  Scene* scene_ = nullptr;  // only at the top
  std::vector<SceneObject*> children_;
  std::vector<std::unique_ptr<Component>> components_;
  std::string name_, tag_;
  // The one that has its element; none if code has added it.
  Shared<const std::string> file_;
  Placement placement_;
  bool is_active_ = true;
  bool is_shown_ = false;
  // It is being built or destroyed: nothing in it runs, whatever the flags say.
  bool is_dormant_ = false, is_ending_ = false;
  bool is_leaving_ = false, is_out_of_sight_ = false;
  // Waits for the next layout, or for that to look at its size.
  bool is_layout_marked_ = false, is_resize_marked_ = false;
  // Of the layout under way: it or something below has to be arranged anew.
  bool has_new_layout_ = false;
  // For which it was last arranged, and of which its components were last told.
  Vec2 arranged_size_ = unknown_size, told_size_ = unknown_size;
  // If so, all below are stale too.
  mutable bool is_stale_ = true;
  mutable Rect rect_;
  mutable Matrix to_world_;
};

}  // namespace OrvikGames::Tamsic
