#pragma once

#include <deque>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/container/container.h"

namespace OrvikGames::Tamsic {

// A type under which an object can be asked for.
struct BindingContract {
  // The type of its pointers, as in a Dependency.
  const std::type_info* type;
  bool constant;
  void* (*cast)(void* object);
};

// A binding, whatever the type of its objects.
struct BindingCore {
  void Add(const BindingContract& contract);
  void MakeEager();

  BindingContract own_class = {};
  // Gives nothing for an object that is not an IDisposable.
  void* (*as_disposable)(void* object) = nullptr;
  ObjectMaker maker = {};
  // Gives nothing for an object that names no needs, or was made by a function.
  HasNeeds* (*as_needy)(void* object) = nullptr;
  ObjectInitialiser initialiser = {};
  // What these two call, if not the class itself.
  Shared<void> make_function = nullptr;
  Shared<void> initialise_function = nullptr;

  std::vector<BindingContract> contracts = {};
  BindingId id = {};
  bool per_request = false;
  bool eager = false;
  // That of a single, once there is one.
  Shared<void> object = nullptr;
};

// The details of a binding. They complete the sentence that makes it.
template <class T>
class Binding {
 public:
  explicit Binding(BindingCore& core) : core_(core) {}

  // What the object can be asked for as. Without this it is known by its own class.
  template <class... Contracts>
  Binding As() {
    static_assert((std::is_convertible_v<T*, Contracts*> && ...), "The class does not implement the contract.");
    (core_.Add(contract<Contracts>), ...);
    return *this;
  }
  Binding WithId(const BindingId& id) {
    core_.id = id;
    return *this;
  }
  // A single is made together with the container, not at its first request.
  Binding Eager() {
    core_.MakeEager();
    return *this;
  }

 private:
  friend class Bindings;

  template <class To>
  static void* Cast(void* object) {
    return const_cast<std::remove_const_t<To>*>(static_cast<To*>(static_cast<T*>(object)));
  }
  template <class To>
  static constexpr BindingContract contract = {&typeid(std::remove_const_t<To>*), std::is_const_v<To>, &Cast<To>};

  static void* AsDisposable(void* object) {
    if constexpr (std::is_convertible_v<T*, IDisposable*>) {
      return Cast<IDisposable>(object);
    } else if constexpr (std::is_polymorphic_v<T> && !std::is_final_v<T>) {
      return dynamic_cast<IDisposable*>(static_cast<T*>(object));
    } else {
      return nullptr;
    }
  }

  BindingCore& core_;
};

// What a function returns, or an installer hands over: an object to share, the address of one that stays where it is,
// or a value to keep.
template <class T>
struct BoundObject {
  static_assert(!std::is_polymorphic_v<T>, "Hand a service over as a Shared<T> or by its address, not as a copy.");
  using Type = T;
  static Shared<void> Take(T value) { return MakeOwned<T>(std::move(value)); }
};
template <class T>
struct BoundObject<T*> {
  static_assert(std::is_class_v<T>, "Hand a text over as a std::string.");
  using Type = T;
  static Shared<void> Take(T* object) {
    return Shared<void>(Shared<void>(), const_cast<std::remove_const_t<T>*>(object));
  }
};
template <class T>
struct BoundObject<Shared<T>> {
  using Type = T;
  static Shared<void> Take(const Shared<T>& object) { return std::const_pointer_cast<std::remove_const_t<T>>(object); }
};

// The table from which a container is built:
//     bindings.Single<FtueService>().As<IFtueService, IConfigProvider>();
//     bindings.Single<DialogErrorHandler>().As<IErrorHandler>().WithId(ErrorHandlerType::Dialog);
//     bindings.Single(&CreateLogger);
//     bindings.Single([] { return std::make_shared<Inbox>(InboxType::Clan); }, &Inbox::Open).As<IInbox>();
//     bindings.PerRequest(&ITopBarService::CreateTopBarModel).WithId("TopBar");
//     bindings.Instance(options);
//
// A function can stand in for a class. Its parameters name its needs, and what
// it returns is ready for use: a Shared<T>, a value, or a pointer to something that outlives the container.
class Bindings {
 public:
  // One object for everybody.
  template <class T>
  Binding<T> Single() {
    return Binding<T>(AddClass<T>());
  }
  template <class Make>
  auto Single(Make make) {
    return Binding<Made<Make>>(AddFunction(std::move(make)));
  }
  // The second function initialises the object, which is its first parameter or the one that it is a method of. The
  // object is known by then, so it may need others that need it in turn.
  template <class Make, class Initialise>
  auto Single(Make make, Initialise initialise) {
    using T = Made<Make>;
    BindingCore& core = AddFunction(std::move(make));
    core.initialise_function = MakeOwned<Initialise>(std::move(initialise));
    core.initialiser = {RestOfCallSignature<Initialise>::dependencies,
                        [](void* function, void* object, const Shared<void>* found) {
                          CallInjected(RestOfCallSignature<Initialise>(), found, *static_cast<Initialise*>(function),
                                       *static_cast<T*>(object));
                        }};
    return Binding<T>(core);
  }

  // A new object for each request.
  template <class T>
  Binding<T> PerRequest() {
    BindingCore& core = AddClass<T>();
    core.per_request = true;
    return Binding<T>(core);
  }
  template <class Make>
  auto PerRequest(Make make) {
    BindingCore& core = AddFunction(std::move(make));
    core.per_request = true;
    return Binding<Made<Make>>(core);
  }

  // An object that is there already: a Shared<T>, a value, or a pointer to something that outlives the container.
  template <class Object>
  auto Instance(Object object) {
    using T = typename BoundObject<Object>::Type;
    BindingCore& core = Add(Binding<T>::template contract<T>, nullptr, {});
    core.object = BoundObject<Object>::Take(std::move(object));
    return Binding<T>(core).Eager();
  }

  // All bindings of another table, after those here.
  void Add(Bindings more);

  // A std::function that makes objects of class T: its arguments go to the constructor, the container adds the rest.
  template <class Function, class T = typename Function::result_type::element_type>
  auto Factory() {
    return Single([](Container& container) {
      return Function([&container](auto&&... arguments) {
        return container.Create<T>(std::forward<decltype(arguments)>(arguments)...);
      });
    });
  }

 private:
  friend class Container;

  template <class Make>
  using BoundBy = BoundObject<std::remove_cvref_t<typename CallSignatureOf<Make>::Result>>;
  template <class Make>
  using Made = typename BoundBy<Make>::Type;

  template <class T>
  BindingCore& AddClass() {
    constexpr auto make = [](void*, const Shared<void>*) { return MakeOwned<T>(); };
    BindingCore& core = Add(Binding<T>::template contract<T>, &Binding<T>::AsDisposable, {{}, make});
    if constexpr (std::is_convertible_v<T*, HasNeeds*>) {
      core.as_needy = [](void* object) -> HasNeeds* { return static_cast<T*>(object); };
    }
    return core;
  }

  template <class Make>
  BindingCore& AddFunction(Make make) {
    using T = Made<Make>;
    constexpr auto call = [](void* function, const Shared<void>* found) {
      return BoundBy<Make>::Take(CallInjected(CallSignatureOf<Make>(), found, *static_cast<Make*>(function)));
    };
    BindingCore& core =
        Add(Binding<T>::template contract<T>, &Binding<T>::AsDisposable, {CallSignatureOf<Make>::dependencies, call});
    core.make_function = MakeOwned<Make>(std::move(make));
    return core;
  }

  BindingCore& Add(const BindingContract& own_class, void* (*as_disposable)(void*), const ObjectMaker& maker);

  std::deque<BindingCore> cores_;
};

}  // namespace OrvikGames::Tamsic
