#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <span>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/container/dependency.h"

// How objects are made and initialised. Hundreds of classes pass through here, so each adds little more than constant
// tables, and whatever can do without its type does.

namespace OrvikGames::Tamsic {

// Deletes an object, then what was made for it alone.
struct PartsDeleter {
  void operator()(void* object);

  void (*destroy)(void* object);
  SharedObjects parts = {};
};
Shared<void> OwnObject(void* object, void (*destroy)(void* object));

// The result points to the new T. Types of their own for it and for its control block would take longer to build than
// all the rest of a binding.
template <class T, class... Args>
Shared<void> MakeOwned(Args&&... args) {
  T* const object = new T(std::forward<Args>(args)...);
  constexpr auto destroy = [](void* object) { delete static_cast<T*>(object); };
  if constexpr (requires { object->weak_from_this(); }) {
    return Shared<T>(object, PartsDeleter{destroy});
  } else {
    return OwnObject(object, destroy);
  }
}

// Finds what a call needs, in the order of the parameters, and holds it.
class Injection {
 public:
  // Errors name the asker, by the type of its pointers.
  Injection(Container& container, std::span<const Dependency> dependencies, const std::type_info* asker);
  ~Injection();

  const Shared<void>* Found() const { return found_.data(); }
  // What was made for this call alone, and is passed by reference, lives on with `owner`.
  void KeepWith(const Shared<void>& owner);

 private:
  Container& container_;
  SharedObjects found_;
  SharedObjects parts_;
};

// Calls a function with what the caller gives, then with what was found for the rest of its parameters.
template <class Result, class... Params, std::size_t... index, class Function, class... Given>
Result CallInjected(CallSignature<Result, Params...>, std::index_sequence<index...>,
                    [[maybe_unused]] const Shared<void>* found, Function& function, Given&... given) {
  return std::invoke(function, given..., InjectedParameter<Params>::Take(found[index])...);
}
template <class Needed, class Function, class... Given>
decltype(auto) CallInjected(Needed needed, const Shared<void>* found, Function& function, Given&... given) {
  return CallInjected(needed, typename Needed::Indices(), found, function, given...);
}

// How an object is made.
struct ObjectMaker {
  std::span<const Dependency> dependencies;
  Shared<void> (*call)(void* function, const Shared<void>* found);
};

// How a function initialises an object.
struct ObjectInitialiser {
  std::span<const Dependency> dependencies;
  void (*call)(void* function, void* object, const Shared<void>* found);
};

}  // namespace OrvikGames::Tamsic
