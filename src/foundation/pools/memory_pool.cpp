/*
 * Ties the pool's life cycle to the scene. The factory makes inactive copies of a template under
 * one home object, and the hooks that the base calls show a copy when it is handed out, then hide
 * it and move it home when it returns.
 */
#include "foundation/pools/memory_pool.h"

#include "engine/scene/template.h"

namespace OrvikGames::Tamsic {

template class CustomMemoryPoolBase<Ref<Component>>;

void ComponentPoolBase::ConstructIn(Scene& scene, Shared<const Template> original,
                                    Component* (*find)(const SceneObject& copy), const PoolSettings& settings) {
  const std::string view = TypeName(ItemType());
  if (!original || !find(original->Root())) {
    throw std::invalid_argument(Format("The pool needs a template with a {0} on its root.", view));
  }
  const Ref<SceneObject> home = scene.Top().AddChild(Format("{0} pool", view));
  // The factory runs long after this call, so it captures the template and the home by value.
  Construct([=]() -> Ref<Component> { return find(home->AddCopy(*original, {.active = false})); }, settings);
}

void ComponentPoolBase::OnCreated(const Ref<Component>& item) {
  item->Object().SetActive(false);
  original_parent_ = item->Object().Parent();
}

void ComponentPoolBase::OnSpawned(const Ref<Component>& item) {
  item->Object().SetActive(true);
}

void ComponentPoolBase::OnDespawned(const Ref<Component>& item) {
  // Guarded, so that a failing Release still leaves the view hidden and back home.
  Log::Guard([&] { Release(*item); });
  SceneObject& object = item->Object();
  object.SetActive(false);
  object.SetLeaving(false);
  if (original_parent_) object.SetParent(*original_parent_);
}

void ComponentPoolBase::OnDestroyed(const Ref<Component>& item) {
  item->Object().Destroy();
}

}  // namespace OrvikGames::Tamsic
