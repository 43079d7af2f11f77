#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/content/asset.h"
#include "engine/geometry/numbers.h"
#include "engine/records/record.h"
#include "engine/scene/component_type.h"
#include "engine/scene/ref.h"

// The fields that only authored files can set. Whoever describes a component or a data asset includes this.
//
//   Shared<const Sprite>     an asset, by its name: "art/emblem"
//   Ref<SceneObject>         an object, by its name or path; "." is the component's own
//   Ref<Text>                the first component of this class or interface on that object; "row:Text" names the class
//   WiredCalls               what an event calls

namespace OrvikGames::Tamsic {

// An operation of one component, with the text that it is called with.
struct WiredCall {
  Ref<Component> target;
  const ComponentOperation* operation = nullptr;
  std::string argument;

  bool operator==(const WiredCall&) const = default;
  // The operation of the nearest component that has it, on the object or above. Throws std::invalid_argument.
  static WiredCall Find(const SceneObject& object, std::string_view operation, std::string_view argument);
  // Nothing happens if the target is gone; what it throws is logged.
  void operator()() const;
};

// Written as "Close; emblem.Play(clips/pulse)". The search for an operation begins at the object before the dot, or
// without one at that of the event.
struct WiredCalls {
  std::vector<WiredCall> calls;

  bool operator==(const WiredCalls&) const = default;
  void operator()() const;
};

struct LinkType {
  enum class To { Asset, Object, Component, Calls };

  To to;
  const AssetKind* asset = nullptr;
  void (*set_asset)(void* field, const Shared<const Asset>& asset) = nullptr;
  const std::type_info* component = nullptr;
  void* (*cast)(Component& component) = nullptr;
  // Of a class that says `using AddedByReferences = void;`, so that files need not: it is added to the object that a
  // reference names.
  const ComponentType& (*added)() = nullptr;
};

template <std::derived_from<Asset> T>
inline constexpr LinkType link_to_asset = {.to = LinkType::To::Asset,
                                           .asset = &asset_kind_of<T>,
                                           .set_asset = [](void* field, const Shared<const Asset>& asset) {
                                             *static_cast<Shared<const T>*>(field) =
                                                 std::static_pointer_cast<const T>(asset);
                                           }};

template <class T>
constexpr auto FindAddedType() -> const ComponentType& (*)() {
  if constexpr (requires { typename T::AddedByReferences; }) return &ComponentTypeOf<T>;
  return nullptr;
}

template <class T>
inline constexpr LinkType link_to = {.to = LinkType::To::Component,
                                     .component = &typeid(T),
                                     .cast = [](Component& component) -> void* { return component.As<T>(); },
                                     .added = FindAddedType<T>()};
template <>
inline constexpr LinkType link_to<SceneObject> = {.to = LinkType::To::Object};
template <>
inline constexpr LinkType link_to<WiredCalls> = {.to = LinkType::To::Calls};

template <class Stored>
constexpr ValueType LinkValue(const LinkType& link, void (*copy)(const void*, void*) = &CopyValue<Stored>) {
  return {.kind = ValueType::Kind::Link,
          .size = sizeof(Stored),
          .equal = &CompareValue<Stored>,
          .copy = copy,
          .link = &link};
}
void CopyRef(const void* from, void* to);
void CopyWiredCalls(const void* from, void* to);

template <std::derived_from<Asset> T>
inline constexpr ValueType value_type_of<Shared<const T>> = LinkValue<Shared<const T>>(link_to_asset<T>);
template <class T>
inline constexpr ValueType value_type_of<Ref<T>> = LinkValue<AnyRef>(link_to<T>, &CopyRef);
template <>
inline constexpr ValueType value_type_of<WiredCalls> = LinkValue<WiredCalls>(link_to<WiredCalls>, &CopyWiredCalls);

}  // namespace OrvikGames::Tamsic
