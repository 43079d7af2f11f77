#pragma once

#include "engine/container/bindings.h"
#include "engine/content/assets.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "foundation/pools/memory_pool_base.h"

namespace OrvikGames::Tamsic {

// A pool of plain objects. `Params` are what Spawn() takes and hands to Reinitialize().
template <class T, class... Params>
class CustomMemoryPool : public CustomMemoryPoolBase<Shared<T>> {
 public:
  const std::type_info& ItemType() const final { return typeid(T); }

  Shared<T> Spawn(Params... params) {
    const Shared<T> item = this->GetInternal();
    Reinitialize(params..., *item);
    return item;
  }

 private:
  virtual void Reinitialize(Params..., T&) {}
};

extern template class CustomMemoryPoolBase<Ref<Component>>;

// The untyped half of the pools of views: those that wait are hidden, and lie where they were made.
class ComponentPoolBase : public CustomMemoryPoolBase<Ref<Component>> {
 public:
  // Its items are copies of the template, each known by the component that `find` picks. They wait in the scene.
  void ConstructIn(Scene& scene, Shared<const Template> original, Component* (*find)(const SceneObject& copy),
                   const PoolSettings& settings);

 private:
  void OnCreated(const Ref<Component>& item) final;
  void OnSpawned(const Ref<Component>& item) final;
  void OnQueued(const Ref<Component>& item) final { item->Object().SetLeaving(true); }
  void OnTakenBack(const Ref<Component>& item) final { item->Object().SetLeaving(false); }
  void OnDespawned(const Ref<Component>& item) final;
  void OnDestroyed(const Ref<Component>& item) final;

  virtual void Release(Component& item) = 0;

  Ref<SceneObject> original_parent_;
};

// A pool of views, such as the rows of a list; see PooledRows.
template <class T, class... Params>
class CustomComponentMemoryPool : public ComponentPoolBase {
 public:
  using View = T;

  const std::type_info& ItemType() const final { return typeid(T); }

  T& Spawn(Params... params) {
    T& item = static_cast<T&>(*GetInternal());
    Reinitialize(params..., item);
    return item;
  }

 private:
  virtual void Reinitialize(Params..., T&) {}
  // Before the view is hidden and goes back: to let go of pictures, and of rows from other pools.
  virtual void OnDespawned(T&) {}
  void Release(Component& item) final { OnDespawned(static_cast<T&>(item)); }
};

// A pool of views that is made with the container, and warms up from then on. Its items are copies of a template:
//     BindPool<ClanWidgetViewModel::Pool>(game, "clans/clanWidget", {.initial_size = 15});
template <std::derived_from<ComponentPoolBase> Pool>
Binding<Pool> BindPool(Bindings& bindings, std::string original, const PoolSettings& settings = {}) {
  const auto make = [original = std::move(original), settings](Container& container, Scene& scene, Assets& assets) {
    const Shared<Pool> pool = container.Create<Pool>();
    const auto find = [](const SceneObject& copy) -> Component* { return copy.GetComponent<typename Pool::View>(); };
    pool->ConstructIn(scene, assets.Get<Template>(original), find, settings);
    return pool;
  };
  return bindings.Single(make).Eager();
}

}  // namespace OrvikGames::Tamsic
