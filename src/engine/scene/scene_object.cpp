/*
 * Keeps a tree of objects and leads their components through life. A change to an object's flags
 * runs down the tree as is_shown_, gathers the components it affects, and only then calls them.
 * Ending goes in steps: components are disabled, then ended, then references are cut and the
 * memory is handed to the stage, which frees it later. Parents own their children through raw
 * pointers, passed on by Adopt() and MarkTreeGone(). Since callbacks may alter the tree, child
 * lists are copied before callbacks run over them.
 */
#include "engine/scene/scene_object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/loop/main_loop.h"
#include "engine/scene/scene.h"
#include "engine/scene/stage.h"
#include "engine/scene/template.h"

#include "tree_copy.h"

namespace OrvikGames::Tamsic {

SceneObject::~SceneObject() {
  components_.clear();
  for (SceneObject* const child : children_) delete child;
}

SceneObject& SceneObject::Gone() {
  static SceneObject gone(nullptr);
  gone.BeGone();
  return gone;
}

void SceneObject::BeGone() {
  is_ending_ = true;
  is_active_ = false;
  MarkGone();
}

std::string SceneObject::Path() const {
  if (!parent_) return name_;
  // An object without a name is left out: an 'Icon' in an unnamed child of a parentless 'Panel'
  // gives 'Panel/Icon'.
  return name_.empty() ? parent_->Path() : Format("{0}/{1}", parent_->Path(), name_);
}

Scene* SceneObject::GetScene() const {
  return parent_ ? parent_->GetScene() : scene_;
}

Container& SceneObject::GetContainer() const {
  const Scene* const scene = GetScene();
  if (!scene) throw std::logic_error(Format("'{0}' is in no scene.", Path()));
  return scene->GetContainer();
}

Stage& SceneObject::GetStage() const {
  return stage_ ? *stage_ : Stage::Current();
}

// --- Life

void SceneObject::SetActive(bool active) {
  if (is_ending_ || std::exchange(is_active_, active) == active) return;
  UpdateShown();
}

// All flags are set before the first callback, and each component is then asked what is due by now: so callbacks may
// show, hide and destroy at will.
void SceneObject::UpdateShown() {
  std::vector<Component*> affected;
  SpreadShown(affected);
  for (Component* const component : affected) component->Wake();
  for (Component* const component : affected) component->Settle();
  if (parent_) parent_->MarkLayout();
}

void SceneObject::SpreadShown(std::vector<Component*>& affected) {
  // Without a parent only the top of a scene can be shown, so a tree that is in no scene never is.
  // An active child of a hidden parent stays hidden.
  const bool shown = is_active_ && !is_dormant_ && !is_ending_ && (parent_ ? parent_->is_shown_ : scene_ != nullptr);
  // Below an object whose state stays as it was nothing has to change, since children look only at
  // their parent's is_shown_ and their own flags.
  if (std::exchange(is_shown_, shown) == shown) return;
  for (const auto& component : components_) affected.push_back(component.get());
  for (SceneObject* const child : children_) child->SpreadShown(affected);
}

void SceneObject::CollectComponents(std::vector<Component*>& components) const {
  for (const auto& component : components_) components.push_back(component.get());
  for (const SceneObject* const child : children_) child->CollectComponents(components);
}

void SceneObject::BringUp() {
  std::vector<Component*> components;
  CollectComponents(components);
  // Wire() runs for the whole tree before this call wakes anything. If one throws, is_dormant_ is
  // still set and nothing has been shown.
  for (Component* const component : components) component->Wire();
  is_dormant_ = false;
  UpdateShown();
}

void SceneObject::Destroy() {
  if (is_ending_ || !parent_) return;
  DisableComponents();
  EndComponents();
  if (IsGone()) return;  // a callback has destroyed something above
  SceneObject& parent = *std::exchange(parent_, nullptr);
  std::erase(parent.children_, this);
  MarkTreeGone();
  parent.MarkLayout();
  parent.Tell(&Component::OnChildrenChanged);
}

void SceneObject::DestroyAfter(Duration span) {
  const auto timer = std::make_shared<Subscription>();  // held by its own action until that has run
  *timer = MainLoop::Current().After(span, ClockKind::Game, [timer, object = Ref(this)] { object->Destroy(); });
}

// Also those that are in the middle of a callback, or that a hidden parent has yet to disable.
void SceneObject::DisableComponents() {
  is_ending_ = true;
  std::vector<Component*> components;
  // Only the flags matter here. The list is thrown away because it holds just the components whose
  // object was shown until now, and those already hidden are needed too.
  SpreadShown(components);
  components.clear();
  CollectComponents(components);
  for (Component* const component : components) {
    if (!component->ShouldRun()) component->Disable();
  }
}

void SceneObject::EndComponents() {
  is_ending_ = true;
  // Nothing comes or goes any more, neither a component nor a child; but a child may still leave.
  for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->End();
  // Walks a copy, since End() may destroy or move a child. One that was destroyed is only buried,
  // so its parent_ can still be read, and no longer equals this.
  for (SceneObject* const child : std::vector(children_)) {
    if (child->parent_ == this) child->EndComponents();
  }
}

// Takes ownership of this object, so the caller must first remove it from its parent's list, or it
// would be deleted twice. References end at once, while the memory lasts until the stage frees it.
void SceneObject::MarkTreeGone() {
  BeGone();
  for (auto& component : std::exchange(components_, {})) stage_->Bury(std::move(component));
  for (SceneObject* const child : std::exchange(children_, {})) {
    child->parent_ = nullptr;
    child->MarkTreeGone();
  }
  stage_->Bury(std::unique_ptr<SceneObject>(this));
}

// --- The tree

void SceneObject::SetParent(SceneObject& parent, Keep keep) {
  if (is_ending_ || parent.is_ending_ || !parent_ || parent_ == &parent) return;
  if (parent.IsWithin(*this)) throw std::logic_error(Format("'{0}' cannot lie within itself.", Path()));
  // Both are measured under the old parent, as the new one may give other values; they are put
  // back below if the placement is to be kept.
  const Matrix to_world = ToWorld();
  const Vec2 size = GetRect().size;
  if (is_shown_) stage_->MarkChanged();
  // The callbacks below may destroy either object, so both are held by reference and parent_ is
  // asked again before the last call.
  const Ref<SceneObject> old_parent = parent_, self = this;
  old_parent->MarkLayout();
  std::erase(parent_->children_, this);
  parent.Adopt(std::unique_ptr<SceneObject>(this));
  MarkStale();
  if (keep == Keep::WorldPlacement) {
    SetSize(size);
    SetWorldPose(to_world.ToPose());
  }
  MarkResized();
  UpdateShown();
  old_parent->Tell(&Component::OnChildrenChanged);
  self->TellBelow(&Component::OnParentChanged);
  if (self->parent_) self->parent_->Tell(&Component::OnChildrenChanged);
}

// The components may change while they are told.
void SceneObject::Tell(void (Component::*callback)()) {
  if (!is_shown_) return;
  std::vector<Ref<Component>> told;
  for (const auto& component : components_) told.push_back(component.get());
  for (const Ref<Component>& component : told) {
    if (component && component.Get()->is_running_) Log::Guard([&] { (component.Get()->*callback)(); });
  }
}

void SceneObject::TellBelow(void (Component::*callback)()) {
  Tell(callback);
  std::vector<Ref<SceneObject>> below;
  for (SceneObject* const child : children_) below.push_back(child);
  for (const Ref<SceneObject>& child : below) child->TellBelow(callback);
}

std::size_t SceneObject::SiblingIndex() const {
  if (!parent_) return 0;
  return static_cast<std::size_t>(std::ranges::find(parent_->children_, this) - parent_->children_.begin());
}

void SceneObject::SetSiblingIndex(std::size_t index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  // Clamped to the last place, and counted after the removal: in A, B, C, moving A to 9 becomes 2,
  // the erase leaves B, C, and the insert gives B, C, A.
  index = std::min(index, siblings.size() - 1);
  if (siblings[index] == this) return;
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + static_cast<std::ptrdiff_t>(index), this);
  if (!is_shown_) return;
  stage_->MarkChanged();
  parent_->MarkLayout();
  parent_->Tell(&Component::OnChildrenChanged);
}

bool SceneObject::IsWithin(const SceneObject& ancestor) const {
  return this == &ancestor || (parent_ && parent_->IsWithin(ancestor));
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
  child->parent_ = this;
  children_.push_back(child.get());
  return *child.release();
}

SceneObject& SceneObject::AddChild(std::string_view name) {
  if (is_ending_) return Gone();
  SceneObject& child = Adopt(std::unique_ptr<SceneObject>(new SceneObject(stage_)));
  child.name_ = name;
  child.is_shown_ = is_shown_;
  MarkLayout();
  Tell(&Component::OnChildrenChanged);
  return child;
}

SceneObject& SceneObject::AddCopy(const SceneObject& original, const CopyOptions& options) {
  if (is_ending_ || original.IsGone()) return Gone();
  SceneObject& copy = Adopt(TreeCopy::Of(original));
  // Dormant until BringUp(), so that the active flag and the position are set before any component
  // can run. Should wiring fail, the half-made copy is destroyed before the error goes on.
  copy.is_dormant_ = true;
  copy.is_active_ = options.active.value_or(original.is_active_);
  if (options.world_position) copy.SetWorldPosition(*options.world_position);
  try {
    copy.BringUp();
  } catch (...) {
    copy.Destroy();
    throw;
  }
  Tell(&Component::OnChildrenChanged);
  return copy;
}

SceneObject& SceneObject::AddCopy(const Template& original, const CopyOptions& options) {
  return AddCopy(original.Root(), options);
}

SceneObject* SceneObject::Search(Hidden hidden, const std::function<bool(const SceneObject&)>& test) const {
  if (hidden == Hidden::Skip && !is_shown_) return nullptr;
  if (test(*this)) return const_cast<SceneObject*>(this);
  for (const SceneObject* const child : children_) {
    if (SceneObject* const found = child->Search(hidden, test)) return found;
  }
  return nullptr;
}

// Looks for the first name level by level, so the nearest match wins, hidden or not. The rest of
// the path is then sought at any depth below that match alone; other objects of the same name are
// not tried. 'Panel/Icon' finds an Icon deep inside the first Panel, while 'Panel/' finds nothing,
// as its second name is empty.
SceneObject* SceneObject::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  if (name.empty()) return nullptr;
  std::vector<const SceneObject*> deeper;
  const SceneObject* parent = this;
  for (std::size_t next = 0;; parent = deeper[next++]) {
    for (SceneObject* const child : parent->children_) {
      if (child->name_ == name) return slash == path.npos ? child : child->Find(path.substr(slash + 1));
      if (!child->children_.empty()) deeper.push_back(child);
    }
    if (next == deeper.size()) return nullptr;
  }
}

std::vector<std::string_view> SceneObject::NamesBelow() const {
  std::vector<std::string_view> names;
  Search(Hidden::Include, [&](const SceneObject& object) {
    // False keeps Search() going through the whole tree. The views point into the objects' names
    // and last no longer than those.
    if (&object != this && !object.name_.empty()) names.push_back(object.name_);
    return false;
  });
  return names;
}

// --- Components

Component* SceneObject::GetComponent(const ComponentType& type) const {
  const auto found = std::ranges::find(components_, &type, &Component::type_);
  return found == components_.end() ? nullptr : found->get();
}

Component& SceneObject::Append(std::unique_ptr<Component> component, const ComponentType& type) {
  component->object_ = this;
  component->type_ = &type;
  return *components_.emplace_back(std::move(component));
}

Component& SceneObject::Attach(const ComponentType& type) {
  // Where a type has a rival test, a rival of the same type is given back instead of a second one,
  // and any other is refused. A type without a test can be attached repeatedly. Missing companions
  // are attached before the component itself.
  for (const auto& other : components_) {
    if (!type.rules_.is_rival_ || !type.rules_.is_rival_(*other)) continue;
    if (other->type_ == &type) return *other;
    throw std::invalid_argument(Format("An object cannot have both {0} and {1}.", other->type_->Name(), type.Name()));
  }
  for (const auto companion : type.rules_.companions_) {
    if (!GetComponent(companion())) Attach(companion());
  }
  return Append(Make(type), type);
}

std::unique_ptr<Component> SceneObject::Make(const ComponentType& type) {
  return std::unique_ptr<Component>(type.make_());
}

Component& SceneObject::AddComponent(const ComponentType& type, bool enabled) {
  if (is_ending_) return Component::MakeStandIn(type);
  const std::size_t old_count = components_.size();
  Component& component = Attach(type);
  std::vector<Component*> added;
  for (std::size_t i = old_count; i < components_.size(); ++i) added.push_back(components_[i].get());
  // Nothing was added if Attach() found the component there already; its enabled state is then
  // left alone. Companions do not take this flag.
  if (!added.empty()) component.is_enabled_ = enabled;
  try {
    for (Component* const one : added) one->Wire();
  } catch (...) {
    for (Component* const one : added) one->Destroy();
    throw;
  }
  for (Component* const one : added) one->Wake();
  for (Component* const one : added) one->Settle();
  return component;
}

void SceneObject::Remove(Component& component) {
  component.End();
  if (is_ending_) return;  // it goes with the others
  const auto place = std::ranges::find(components_, &component, &std::unique_ptr<Component>::get);
  stage_->Bury(std::move(*place));
  components_.erase(place);
}

// --- Layout

void SceneObject::MarkLayout() {
  if (is_shown_ && !std::exchange(is_layout_marked_, true)) stage_->layout_marks_.push_back(this);
}

void SceneObject::SetOutOfSight(bool out_of_sight) {
  if (std::exchange(is_out_of_sight_, out_of_sight) != out_of_sight && is_shown_) stage_->MarkChanged();
}

void SceneObject::SetLeaving(bool leaving) {
  if (std::exchange(is_leaving_, leaving) != leaving && parent_) parent_->MarkLayout();
}

void SceneObject::MarkResized() {
  if (is_shown_ && !std::exchange(is_resize_marked_, true)) stage_->resize_marks_.push_back(this);
}

// Those below can only have changed with it if they stretch, or on their own, and then they are marked themselves.
void SceneObject::CollectResized(std::vector<Ref<SceneObject>>& resized) {
  const Vec2 size = GetRect().size;
  // While hidden, the object keeps its old told_size_, so a change made meanwhile can still be
  // noticed later.
  if (!is_shown_ || std::exchange(told_size_, size) == size) return;
  resized.push_back(this);
  for (SceneObject* const child : children_) {
    if (child->placement_.anchor_min != child->placement_.anchor_max) child->CollectResized(resized);
  }
}

}  // namespace OrvikGames::Tamsic
