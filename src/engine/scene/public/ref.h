#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <typeinfo>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {

class Component;
class SceneObject;

// A scene, an object or a component: something that can be destroyed while others still know of it. It stays in memory
// until the end of that frame, so plain pointers and references serve within a frame; across frames, keep a Ref.
class Referable : public ILogSubject {
 public:
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;
  ~Referable() override { MarkGone(); }

  bool IsGone() const { return !life_; }

  // How many are not gone: for whoever looks for what was left behind.
  static std::size_t LiveCount();

 protected:
  Referable();
  void MarkGone();

 private:
  friend class AnyRef;
  friend class TreeCopy;

  // Outlives its owner, and serves another one in its next generation.
  struct Life {
    std::uint64_t generation = 0;
    Referable* owner = nullptr;
    // While a tree is copied: what stands for the owner in the copy.
    Referable* copy = nullptr;
  };
  struct Lives;

  Life* life_;
};

// The untyped half of Ref.
class AnyRef {
 public:
  AnyRef() = default;
  // `target` is the owner itself, or one of its bases.
  AnyRef(const Referable* owner, void* target);

  explicit operator bool() const { return life_ && life_->generation == generation_; }
  // All references that are empty or gone are equal.
  bool operator==(const AnyRef& other) const { return Target() == other.Target(); }

  // While a tree is copied, a reference into it gives the same place in the copy. Any other stays as it is.
  AnyRef InCopy() const;

 protected:
  void* Target() const { return *this ? target_ : nullptr; }
  [[noreturn]] static void ThrowGone(const std::type_info& pointer_type);
  static SceneObject* GoneObject();

 private:
  void* target_ = nullptr;
  const Referable::Life* life_ = nullptr;
  std::uint64_t generation_ = 0;
};

// A reference to a scene, an object, a component or one of its interfaces, which is empty once that is gone. It owns
// nothing, and is as cheap to copy as three pointers.
//
// A call through an empty reference to an object or to a class of components reaches a stand-in: a new one on an object
// of its own, which is gone from the start, so nobody sees it and it never comes awake. The method runs all the same,
// with the real services, and what it returns can be used. So ask first where a call does more than draw, such as send
// a request. Nothing can stand in for a scene or an interface: there, the call throws.
template <class T>
class Ref final : public AnyRef {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : AnyRef(OwnerOf(target), target) {}
  Ref(T& target) : Ref(&target) {}
  template <class Derived>
  requires std::convertible_to<Derived*, T*> Ref(const Ref<Derived>& other) : Ref(other.Get()) {}

  T* Get() const { return static_cast<T*>(Target()); }
  T& operator*() const { return *operator->(); }
  T* operator->() const {
    if (T* const target = Get()) return target;
    if constexpr (std::same_as<T, SceneObject>) {
      return GoneObject();
    } else if constexpr (std::derived_from<T, Component> && std::default_initializable<T>) {
      return MakeStandIn(static_cast<T*>(nullptr));  // stands in component_type.h
    } else {
      ThrowGone(typeid(T*));
    }
  }

 private:
  static const Referable* OwnerOf(const T* target) { return dynamic_cast<const Referable*>(target); }
};

}  // namespace OrvikGames::Tamsic
