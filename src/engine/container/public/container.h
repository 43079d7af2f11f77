#pragma once

#include <memory>
#include <type_traits>
#include <typeindex>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/container/injection.h"
#include "engine/container/need.h"

namespace OrvikGames::Tamsic {

class Bindings;

// Holds the services of the game, or of one scene, and gives every object what it needs.
//
// A class names its needs as members (need.h), and a function as its parameters:
//     T&                       must be bound
//     T*                       may be missing
//     Named<T, "id">           must be bound under this text or enum value
//     Shared<T>                must be bound, and is owned by the object, too: never in a circle
//     std::vector<Shared<T>>   every binding of T, whatever its id
// Constructors take nothing but what the caller of Create passes on.
//
// Services may need each other in circles. So an object is made first and initialised second, after all that it needs;
// only in a circle does it meet something that is not initialised yet. What fails to initialise is tried again at its
// next request.
//
// What is made anew for each request lives as long as the object that got it.
//
// A container belongs to the main thread. It is bound in itself.
class Container final {
 public:
  explicit Container(Bindings bindings);
  // A container within another one, which answers for what this one lacks and must outlive it. What the parent makes
  // never sees the bindings here.
  Container(Container& parent, Bindings bindings);
  Container(const Container&) = delete;
  Container& operator=(const Container&) = delete;
  // Disposes, then frees, all that the container made, users before what they need. Of the instances that it was given,
  // it disposes those that are bound as IDisposable.
  ~Container();
  // The first half of that, for who has something of its own to free between the two.
  void Dispose();

  // The newest binding under an id. Throws if there is none.
  template <class T>
  Shared<T> Resolve(const BindingId& id = {}) {
    return std::static_pointer_cast<T>(Get(DependencyOn<T>(Dependency::Form::Owner), id).object);
  }
  // The same, but gives nothing if there is none.
  template <class T>
  Shared<T> Find(const BindingId& id = {}) {
    return std::static_pointer_cast<T>(Get(DependencyOn<T>(Dependency::Form::Pointer), id).object);
  }
  // For a contract that is known only at run time, by typeid(T*). The result points to the T.
  Shared<void> Find(std::type_index contract, const BindingId& id = {});
  // Every binding of T, whatever its id: those of the parent, then those here, the oldest first.
  template <class T>
  std::vector<Shared<T>> All() {
    return InjectedParameter<std::vector<Shared<T>>>::Take(Get(DependencyOn<T>(Dependency::Form::List), {}).object);
  }
  template <class T>
  bool IsBound(const BindingId& id = {}) const {
    return IsBound(typeid(std::remove_const_t<T>*), id);
  }
  bool IsBound(std::type_index contract, const BindingId& id = {}) const;

  // Makes an object from the caller's arguments and initialises it. Its class needs no binding.
  template <class T, class... Args>
  Shared<T> Create(Args&&... args) {
    const auto object = MakeOwned<T>(std::forward<Args>(args)...);
    if constexpr (std::is_convertible_v<T*, HasNeeds*>) Inject(*static_cast<T*>(object.get()), object);
    return std::static_pointer_cast<T>(object);
  }

  // Initialises an object that somebody else made. What is made anew for it lives as long as its owner; without one, as
  // long as the container.
  void Inject(HasNeeds& object, const Shared<void>& owner = nullptr);

  // Whether nothing that the object needs is missing here.
  bool HasAllFor(const HasNeeds& object) const;

  // Calls a function with what its parameters name, in the same forms as above.
  template <class Function>
  auto Call(Function function) {
    using Needed = CallSignatureOf<Function>;
    const Injection injection(*this, Needed::dependencies, nullptr);
    return CallInjected(Needed(), injection.Found(), function);
  }

  // Binds an object at run time, in place of what was bound here under the id. Ending the result unbinds it, unless
  // another object has taken its place.
  template <class T>
  Subscription Bind(Shared<T> object, const BindingId& id = {}) {
    return Bind(typeid(T*), std::move(object), id);
  }
  // The same for an object that ends the binding before it goes.
  template <class T>
  Subscription Bind(T* object, const BindingId& id = {}) {
    return Bind(typeid(T*), Shared<T>(Shared<void>(), object), id);
  }

 private:
  friend class Injection;

  struct Source;
  struct Entry;
  struct Registry;
  struct Found {
    Shared<void> object;
    bool is_new = false;
  };

  explicit Container(Container* parent);
  void Install(Bindings bindings);

  // Errors name the asker, by the type of its pointers.
  Found Get(const Dependency& dependency, const BindingId& id, const std::type_info* asker = nullptr);
  Found Get(Entry entry, bool constant, const std::type_info* asker);
  void AddAll(const Dependency& dependency, const std::type_info* asker, SharedObjects& list);

  Shared<void> MakeOnce(const Shared<Source>& source);
  Shared<void> MakeAnew(Source& source);
  Shared<void> Make(const Source& source);
  void Initialise(const Source& source, const Shared<void>& object);
  void Supply(const HasNeeds& object, AnyNeed* last, const Shared<void>& owner);
  // Holds an object as long as its owner, or where nobody knows when that ends, until the end.
  void KeepWith(const Shared<void>& owner, Shared<void> part);

  Subscription Bind(const std::type_info& contract, Shared<void> object, const BindingId& id);

  Container* const parent_;
  const Shared<Registry> registry_;
  // In the order in which they were initialised.
  std::vector<Shared<Source>> made_;
  std::vector<Shared<Source>> disposed_;
};

}  // namespace OrvikGames::Tamsic
