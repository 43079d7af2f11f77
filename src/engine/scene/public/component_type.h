#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/records/record.h"
#include "engine/scene/component.h"
#include "engine/text/demangle.h"

namespace OrvikGames::Tamsic {

// A method of a component that files can call by name, from the events of controls and of clips.
struct ComponentOperation {
  std::string_view name;
  std::function<void(Component& component, const std::string& argument)> call;
};

template <std::derived_from<Component> T>
const ComponentType& ComponentTypeOf();

// What a component says in its `Declare`. A class without one has that of its base.
class ComponentRules {
 public:
  // A companion, which is added first where the object lacks it.
  template <class Companion>
  ComponentRules& Needs() {
    companions_.push_back(&ComponentTypeOf<Companion>);
    return *this;
  }
  // An object has at most one component that is a T.
  template <class T>
  ComponentRules& OnlyOne() {
    is_rival_ = [](Component& other) { return other.As<T>() != nullptr; };
    return *this;
  }
  // The method takes a text, or nothing. The name must live as long as the program, as a literal does.
  template <class T, class Result, class... Argument>
  ComponentRules& Operation(std::string_view name, Result (T::*method)(Argument...)) {
    operations_.push_back({name, [method](Component& component, [[maybe_unused]] const std::string& argument) {
                             (static_cast<T&>(component).*method)(static_cast<Argument>(argument)...);
                           }});
    return *this;
  }

 private:
  friend class ComponentType;
  friend class SceneObject;

  std::vector<const ComponentType& (*)()> companions_;
  bool (*is_rival_)(Component& other) = nullptr;
  std::vector<ComponentOperation> operations_;
};

// What is known of one class of components, built once per process.
class ComponentType final {
 public:
  const std::string& Name() const { return name_; }
  // Their offsets count from the start of the whole object.
  const RecordType& GetFields() const { return fields_; }
  const std::vector<ComponentOperation>& Operations() const { return rules_.operations_; }

 private:
  friend class Component;
  friend class SceneObject;
  template <std::derived_from<Component> T>
  friend const ComponentType& ComponentTypeOf();

  struct Cast {
    bool was_tried = false;
    bool is_possible = false;
    std::ptrdiff_t offset = 0;
  };

  ComponentType(const std::type_info& type, Component* (*make)(),
                void (*describe)(RecordType& fields, ComponentRules& rules));

  const std::string name_;
  Component* (*const make_)();
  RecordType fields_;
  ComponentRules rules_;
  mutable std::vector<Cast> casts_;
};

// A class without a `Describe` of its own has the fields of its base.
template <class T, class Describer>
void DescribeComponent(RecordType& type, void (*describe)(Fields<Describer>&)) {
  Fields<T> fields(type);
  if constexpr (std::same_as<T, Describer>) {
    describe(fields);
  } else {
    fields.template Inherit<Describer>();
  }
}

template <std::derived_from<Component> T>
const ComponentType& ComponentTypeOf() {
  static const ComponentType& type = *new ComponentType(
      typeid(T), []() -> Component* { return new T(); },
      []([[maybe_unused]] RecordType& fields, [[maybe_unused]] ComponentRules& rules) {
        if constexpr (requires { &T::Describe; }) DescribeComponent<T>(fields, &T::Describe);
        if constexpr (requires { &T::Declare; }) T::Declare(rules);
      });
  return type;
}

// What an empty Ref<T> gives.
template <std::derived_from<Component> T>
T* MakeStandIn(T*) {
  return static_cast<T*>(&Component::MakeStandIn(ComponentTypeOf<T>()));
}

// The components that files can name, each by the name of its class.
class ComponentTypes final {
 public:
  template <class... T>
  void Add() {
    (Add(ComponentTypeOf<T>()), ...);
  }

  // Null if there is none.
  const ComponentType* Find(std::string_view name) const;
  std::vector<std::string_view> Names() const;

 private:
  void Add(const ComponentType& type);

  std::unordered_map<std::string_view, const ComponentType*> types_;
};

}  // namespace OrvikGames::Tamsic
