/*
 * Turns the parameter types of a function into a constant table of what each asks for, and turns
 * what was found back into those types. CallSignatureOf picks the parameters apart, and each one's
 * InjectedParameter gives a Dependency through Asks() and a typed value through Take(). In
 * between, everything travels as Shared<void>, so a found pointer must have started as a pointer
 * to exactly the type asked for.
 */
#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/container/binding_id.h"
#include "engine/container/named.h"
#include "engine/lifetime/subscription.h"

// How the container reads from the type of a function what it needs.

namespace OrvikGames::Tamsic {

class Container;

using SharedObjects = std::vector<Shared<void>>;

// What one parameter asks for.
struct Dependency {
  // Take() relies on the form: a Reference is dereferenced and so must be found, a Pointer may be
  // null, an Owner shares the ownership, and a List points to SharedObjects rather than to one
  // object.
  enum class Form { Reference, Pointer, Owner, List };

  // The type of the contract's pointers, since most classes only declare what they need.
  const std::type_info* contract;
  Form form;
  bool constant;
  // A function and not a value, so that the tables can be constants although the BindingId is made
  // only when Id() is called.
  BindingId (*id)() = nullptr;

  BindingId Id() const { return id ? id() : BindingId(); }
};

template <class T>
constexpr Dependency DependencyOn(Dependency::Form form, BindingId (*id)() = nullptr) {
  // `const IClock&` and `IClock&` ask for the same contract, typeid(IClock*), and differ only in
  // `constant`.
  return {&typeid(std::remove_const_t<T>*), form, std::is_const_v<T>, id};
}

// What a parameter asks for, and how it takes what was found.
template <class T>
struct InjectedParameter {
  // Depends on T, so that it fails only when a parameter matches none of the forms below, such as
  // a class taken by value.
  static_assert(sizeof(T*) == 0, "Take a dependency as T&, T*, Named<T, id>, Shared<T> or std::vector<Shared<T>>.");
};

template <class T>
struct InjectedParameter<T&> {
  static constexpr Dependency Asks() { return DependencyOn<T>(Dependency::Form::Reference); }
  static T& Take(const Shared<void>& found) { return *static_cast<T*>(found.get()); }
};

template <class T>
struct InjectedParameter<T*> {
  static constexpr Dependency Asks() { return DependencyOn<T>(Dependency::Form::Pointer); }
  static T* Take(const Shared<void>& found) { return static_cast<T*>(found.get()); }
};

template <class T, ConstantId id>
struct InjectedParameter<Named<T, id>> {
  static constexpr Dependency Asks() {
    // The id is a template argument, so the lambda captures nothing and converts to a plain
    // function pointer.
    return DependencyOn<T>(Dependency::Form::Reference, [] { return BindingId(id.value); });
  }
  static Named<T, id> Take(const Shared<void>& found) { return Named<T, id>(*static_cast<T*>(found.get())); }
};
// Without this, the reference would match T& and ask for a contract of type Named. The same holds
// for the two other const references below.
template <class T, ConstantId id>
struct InjectedParameter<const Named<T, id>&> : InjectedParameter<Named<T, id>> {};

template <class T>
struct InjectedParameter<Shared<T>> {
  static constexpr Dependency Asks() { return DependencyOn<T>(Dependency::Form::Owner); }
  static Shared<T> Take(const Shared<void>& found) { return std::static_pointer_cast<T>(found); }
};
template <class T>
struct InjectedParameter<const Shared<T>&> : InjectedParameter<Shared<T>> {};

template <class T>
struct InjectedParameter<std::vector<Shared<T>>> {
  static constexpr Dependency Asks() { return DependencyOn<T>(Dependency::Form::List); }
  static std::vector<Shared<T>> Take(const Shared<void>& found) {
    std::vector<Shared<T>> list;
    // The contract is that of one element, but `found` holds the whole list and must not be null.
    // No elements give an empty vector.
    for (const auto& object : *static_cast<const SharedObjects*>(found.get())) {
      list.push_back(std::static_pointer_cast<T>(object));
    }
    return list;
  }
};
template <class T>
struct InjectedParameter<const std::vector<Shared<T>>&> : InjectedParameter<std::vector<Shared<T>>> {};

// The types of a function. The object of a method is its first parameter.
template <class Returned, class... Params>
struct CallSignature {
  using Result = Returned;
  using Indices = std::index_sequence_for<Params...>;
  // Stands in the order of the parameters, the same that Indices counts: (IClock&, Shared<IShop>)
  // gives a Reference at 0 and an Owner at 1.
  static constexpr std::array<Dependency, sizeof...(Params)> dependencies = {InjectedParameter<Params>::Asks()...};
};

// These overloads are only named in decltype and need no bodies.
template <class Result, class... Params>
CallSignature<Result, Params...> ReadCallSignature(Result (*)(Params...));
template <class Result, class Class, class... Params>
CallSignature<Result, Class&, Params...> ReadCallSignature(Result (Class::*)(Params...));
// A const method also asks for its object as Class&, without const.
template <class Result, class Class, class... Params>
CallSignature<Result, Class&, Params...> ReadCallSignature(Result (Class::*)(Params...) const);

template <class Result, class First, class... Rest>
CallSignature<Result, Rest...> WithoutFirst(CallSignature<Result, First, Rest...>);

// The call operator reads as a method, with the lambda itself as first parameter, which is
// dropped: [](IClock&) leaves just IClock&. A generic lambda has no single operator to read and
// does not match.
template <class Lambda>
auto ReadCallSignature(const Lambda&) -> decltype(WithoutFirst(ReadCallSignature(&Lambda::operator())));

template <class Function>
using CallSignatureOf = decltype(ReadCallSignature(std::declval<Function>()));
// The same for a function whose first argument comes from elsewhere.
template <class Function>
using RestOfCallSignature = decltype(WithoutFirst(std::declval<CallSignatureOf<Function>>()));

}  // namespace OrvikGames::Tamsic
