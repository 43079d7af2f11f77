#pragma once

#include "engine/container/bindings.h"
#include "engine/scene/scene.h"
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
  void OnDespawned(const Ref<Component>& item) final;
  void OnDestroyed(const Ref<Component>& item) final;

  Ref<SceneObject> original_parent_;
};

// A pool of views, such as the rows of a list:
//
//   class ClanWidgetViewModel::Pool final : public CustomComponentMemoryPool<ClanWidgetViewModel> {};
//
//   for (const Ref<ClanWidgetViewModel>& row : std::exchange(rows_, {})) pool_->Despawn(row);
//   for (const Shared<ClanWidgetModel>& clan : Model()->clans) {
//     ClanWidgetViewModel& row = pool_->Spawn();
//     row.Object().SetParent(*content_);
//     row.Object().SetSiblingIndex(rows_.size());
//     row.SetModel(clan);
//     rows_.push_back(row);
//   }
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
};

// A pool of views that is made with the container, and warms up from then on.
template <std::derived_from<ComponentPoolBase> Pool>
Binding<Pool> BindPool(Bindings& bindings, Shared<const Template> original, const PoolSettings& settings = {}) {
  const auto make = [original = std::move(original), settings](Container& container, Scene& scene) {
    const Shared<Pool> pool = container.Create<Pool>();
    const auto find = [](const SceneObject& copy) -> Component* { return copy.GetComponent<typename Pool::View>(); };
    pool->ConstructIn(scene, original, find, settings);
    return pool;
  };
  return bindings.Single(make).Eager();
}

}  // namespace OrvikGames::Tamsic
