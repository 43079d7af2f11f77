#pragma once

#include <concepts>
#include <exception>
#include <functional>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/lifetime/delegate.h"
#include "engine/lifetime/listeners.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The untyped halves of the streams below.
Shared<SourceCore> MakeReturn(Boxed value);
Shared<SourceCore> MakeEnd(std::exception_ptr error);
Shared<SourceCore> MakeNever();
Shared<SourceCore> MakeDeferred(std::function<AnyObservable()> make);

// One value, then the end.
template <class T>
Observable<T> Return(T value) {
  return Observable<T>(MakeReturn(BoxOf(std::move(value))));
}

template <class T>
Observable<T> Fail(std::exception_ptr error) {
  return Observable<T>(MakeEnd(std::move(error)));
}
template <class T, std::derived_from<std::exception> Error>
Observable<T> Fail(const Error& error) {
  return Fail<T>(std::make_exception_ptr(error));
}

// Only the end.
template <class T>
Observable<T> Empty() {
  return Observable<T>(MakeEnd(nullptr));
}

template <class T>
Observable<T> Never() {
  return Observable<T>(MakeNever());
}

// Calls `make` for each subscriber, and gives it the stream that this returns.
template <class F>
auto Defer(F make) {
  using T = typename std::remove_cvref_t<std::invoke_result_t<F&>>::Value;
  return Observable<T>(MakeDeferred([make = std::move(make)]() mutable -> AnyObservable { return make(); }));
}

// What a stream of events carries: a Unit, the one argument or all of them.
template <class... Args>
struct EventValue {
  using Type = std::tuple<std::remove_cvref_t<Args>...>;
};
template <class Arg>
struct EventValue<Arg> {
  using Type = std::remove_cvref_t<Arg>;
};
template <>
struct EventValue<> {
  using Type = Unit;
};

// The calls of a Delegate or of Listeners as a stream. Whoever subscribes must do so while the event is there; its end
// later does no harm.
template <template <class...> class Event, class... Args>
auto FromEvent(Event<Args...>& event) {
  using T = typename EventValue<Args...>::Type;
  return Create<T>([&event](const Observer<T>& observer) {
    return event.Add([observer](Args... args) { observer.OnNext(T{args...}); });
  });
}

}  // namespace OrvikGames::Tamsic
