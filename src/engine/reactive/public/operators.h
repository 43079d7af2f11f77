#pragma once

#include <concepts>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// An operator that looks at one value at a time. Each subscription gets its own copy of `handle`, which may keep state;
// it is given the value and the observer below. What it throws fails the stream.
template <class R, class T, class Handle>
Observable<R> HandleEach(const Observable<T>& source, Handle handle) {
  class Operator final : public OperatorCore {
   public:
    Operator(Shared<ObserverCore> below, Handle handle) : OperatorCore(std::move(below)), handle_(std::move(handle)) {}

    void OnNext(const void* value) noexcept override {
      if (HasEnded()) return;
      try {
        handle_(*static_cast<const T*>(value), Below());
      } catch (...) {
        Fail(std::current_exception());
      }
    }

   private:
    Handle handle_;
  };

  return Observable<R>(MakeOperator(source.Core(), [handle = std::move(handle)](Shared<ObserverCore> below) {
    return std::make_shared<Operator>(std::move(below), handle);
  }));
}

template <class F>
auto Map(F f) {
  return [f = std::move(f)]<class T>(const Observable<T>& source) {
    using R = std::remove_cvref_t<std::invoke_result_t<F&, const T&>>;
    return HandleEach<R>(source, [f](const T& value, ObserverCore& below) mutable {
      const R result = f(value);
      below.OnNext(&result);
    });
  };
}

template <class F>
auto Filter(F accepts) {
  return [accepts = std::move(accepts)]<class T>(const Observable<T>& source) {
    return HandleEach<T>(source, [accepts](const T& value, ObserverCore& below) mutable {
      if (accepts(value)) below.OnNext(&value);
    });
  };
}

// Passes on what differs from the value before it. Records are compared by their members, shared pointers by identity:
// a refreshed record passes although it is equal.
template <class Equal = std::equal_to<>>
auto Distinct(Equal equal = {}) {
  return [equal = std::move(equal)]<class T>(const Observable<T>& source) {
    return HandleEach<T>(source, [equal, last = std::optional<T>()](const T& value, ObserverCore& below) mutable {
      if (last && equal(*last, value)) return;
      last = value;
      below.OnNext(&value);
    });
  };
}

}  // namespace OrvikGames::Tamsic
