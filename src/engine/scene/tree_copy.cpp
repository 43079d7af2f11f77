/*
 * Copies a tree in two passes: CopyShape makes the objects and components, then CopyFields fills
 * in the fields. Between them the link from an original to its counterpart is kept in the
 * original's life_->copy, so a tree can be copied by one call at a time.
 */
#include "tree_copy.h"

namespace OrvikGames::Tamsic {

// References can point anywhere in the tree, so the fields follow when everything has its counterpart.
std::unique_ptr<SceneObject> TreeCopy::Of(const SceneObject& original) {
  // Clears the links on return and also when copying throws; otherwise they would lead to a copy
  // that may be gone.
  struct Forget {
    ~Forget() { ForgetCopy(original); }
    const SceneObject& original;
  } forget{original};
  auto copy = CopyShape(original);
  CopyFields(original, *copy);
  return copy;
}

std::unique_ptr<SceneObject> TreeCopy::CopyShape(const SceneObject& original) {
  std::unique_ptr<SceneObject> copy(new SceneObject(original.stage_));
  original.life_->copy = copy.get();
  if (!original.name_.empty()) copy->name_ = original.name_;
  if (!original.tag_.empty()) copy->tag_ = original.tag_;
  copy->file_ = original.file_;
  copy->placement_ = original.placement_;
  copy->is_active_ = original.is_active_;
  copy->components_.reserve(original.components_.size());
  // One for one and in the same order, as with the children below, because CopyFields pairs both
  // by index.
  for (const auto& component : original.components_) {
    Component& made = copy->Append(SceneObject::Make(component->Type()), component->Type());
    made.is_enabled_ = component->is_enabled_;
    component->life_->copy = &made;
  }
  copy->children_.reserve(original.children_.size());
  for (const SceneObject* const child : original.children_) copy->Adopt(CopyShape(*child));
  return copy;
}

// Both trees must have the same shape, as CopyShape leaves them; the indices are not checked.
void TreeCopy::CopyFields(const SceneObject& original, SceneObject& copy) {
  for (std::size_t i = 0; i < original.components_.size(); ++i) {
    const Component* const component = original.components_[i].get();
    component->Type().GetFields().Copy(dynamic_cast<const void*>(component),
                                       dynamic_cast<void*>(copy.components_[i].get()));
  }
  for (std::size_t i = 0; i < original.children_.size(); ++i) CopyFields(*original.children_[i], *copy.children_[i]);
}

void TreeCopy::ForgetCopy(const SceneObject& original) {
  original.life_->copy = nullptr;
  for (const auto& component : original.components_) component->life_->copy = nullptr;
  for (const SceneObject* const child : original.children_) ForgetCopy(*child);
}

}  // namespace OrvikGames::Tamsic
