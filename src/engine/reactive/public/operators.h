#pragma once

#include <cstddef>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The untyped halves of the operators below.
Shared<SourceCore> Precede(Shared<SourceCore> source, BoxValue box, Boxed first);
Shared<SourceCore> ReplaceFailure(Shared<SourceCore> source, BoxValue box,
                                  std::function<Shared<SourceCore>(const std::exception_ptr&)> handle);

// Where an operator passes on what it makes of a value.
template <class R>
class Emit {
 public:
  explicit Emit(const StepCore& step) : step_(step) {}

  void operator()(const R& value) {
    // Of several results, the first may end the subscription.
    if (has_emitted_ && step_.IsDisposed()) return;
    has_emitted_ = true;
    step_.Below().OnNext(&value);
  }

 private:
  const StepCore& step_;
  bool has_emitted_ = false;
};

template <class T, class R, class Handle>
class HandlingStep final : public StepCore {
 public:
  explicit HandlingStep(const Handle& handle) : handle_(handle) {}

  void OnNext(const void* value) noexcept override {
    if (HasEnded()) return;
    try {
      handle_(*static_cast<const T*>(value), Emit<R>(*this));
    } catch (...) {
      Fail(std::current_exception());
    }
  }
  std::unique_ptr<StepCore> Copy() const override { return std::unique_ptr<StepCore>(new HandlingStep(handle_)); }

 private:
  Handle handle_;
};

// The way to write an operator that looks at one value at a time: `handle` is given the value and an Emit<R>, to be
// called for each result. Every subscription gets its own copy of it, so it may keep state. What it throws fails the
// stream.
//
//   // Drops what is missing and unpacks the rest.
//   auto UnpackOptional() {
//     return []<class T>(const Observable<std::optional<T>>& source) {
//       return HandleEach<T>(source, [](const std::optional<T>& value, Emit<T> emit) {
//         if (value) emit(*value);
//       });
//     };
//   }
template <class R, class T, class Handle>
Observable<R> HandleEach(const Observable<T>& source, const Handle& handle) {
  return Observable<R>(source, std::unique_ptr<StepCore>(new HandlingStep<T, R, Handle>(handle)));
}

// `f` may also be a member: Map(&PlayerProfile::rank), for records and for pointers to them.
template <class F>
auto Map(F f) {
  return [f = std::move(f)]<class T>(const Observable<T>& source) {
    using R = std::remove_cvref_t<std::invoke_result_t<F&, const T&>>;
    return HandleEach<R>(source, [f](const T& value, Emit<R> emit) mutable { emit(std::invoke(f, value)); });
  };
}

// For who cares that something has happened, and not what.
inline auto ToUnit() {
  return Map([](const auto&) { return Unit(); });
}

template <class F>
auto Filter(F accepts) {
  return [accepts = std::move(accepts)]<class T>(const Observable<T>& source) {
    return HandleEach<T>(source, [accepts](const T& value, Emit<T> emit) mutable {
      if (std::invoke(accepts, value)) emit(value);
    });
  };
}

// The value that an operator saw last; each copy starts anew. It is a std::optional without the many templates, which
// would cost the build more than the whole operator.
template <class T>
class LastSeen {
 public:
  LastSeen() {}
  LastSeen(const LastSeen&) {}
  LastSeen& operator=(const LastSeen&) = delete;
  ~LastSeen() {
    if (has_value_) value_.~T();
  }

  // Returns whether the value differs from the one before.
  template <class Equal>
  bool Replace(const T& value, Equal& equal) {
    if (!has_value_) {
      new (&value_) T(value);
      has_value_ = true;
    } else if (equal(value_, value)) {
      return false;
    } else {
      value_ = value;
    }
    return true;
  }

 private:
  union {
    T value_;
  };
  bool has_value_ = false;
};

struct EqualValues {
  template <class T>
  bool operator()(const T& left, const T& right) const {
    return left == right;
  }
};

// For shared records that are news only when their content differs: Distinct(EqualContent()).
struct EqualContent {
  template <class T>
  bool operator()(const Shared<T>& left, const Shared<T>& right) const {
    return left == right || (left && right && *left == *right);
  }
};

// Passes on what differs from the value before it. Records are compared by their members, shared pointers by identity:
// a refreshed record passes although it is equal.
template <class Equal = EqualValues>
auto Distinct(Equal equal = {}) {
  return [equal = std::move(equal)]<class T>(const Observable<T>& source) {
    return HandleEach<T>(source, [equal, last = LastSeen<T>()](const T& value, Emit<T> emit) mutable {
      if (last.Replace(value, equal)) emit(value);
    });
  };
}

// Folds the values into one that grows, and passes it on each time: `add` makes the next state of the last one and a
// value.
template <class State, class F>
auto Scan(State initial, F add) {
  return [initial = std::move(initial), add = std::move(add)]<class T>(const Observable<T>& source) {
    return HandleEach<State>(source, [state = initial, add](const T& value, Emit<State> emit) mutable {
      state = add(std::move(state), value);
      emit(state);
    });
  };
}

// A value and the one before it.
template <class T>
struct Change {
  T previous, current;
};

// Tells each value together with the one before it, from the second one on.
inline auto Pairwise() {
  return []<class T>(const Observable<T>& source) {
    return HandleEach<Change<T>>(source, [last = std::optional<T>()](const T& value, Emit<Change<T>> emit) mutable {
      const std::optional<T> previous = std::exchange(last, value);
      if (previous) emit({*previous, value});
    });
  };
}

// Does something with each value on its way.
template <class F>
auto Do(F action) {
  return [action = std::move(action)]<class T>(const Observable<T>& source) {
    return HandleEach<T>(source, [action](const T& value, Emit<T> emit) mutable {
      CallWith(action, value);
      emit(value);
    });
  };
}

// The first value, then the end.
AnyOperator First();

AnyOperator Skip(std::size_t count);

template <class V>
auto StartWith(V value) {
  return [value = std::move(value)]<class T>(const Observable<T>& source) {
    return Observable<T>(Precede(source.Core(), &Box<T>, BoxOf<T>(value)));
  };
}

// Goes on with the stream that `handle` makes of the failure. If it returns nothing, the stream completes; if it
// throws, the stream fails with that.
template <class F>
auto Catch(F handle) {
  return [handle = std::move(handle)]<class T>(const Observable<T>& source) {
    return Observable<T>(ReplaceFailure(source.Core(), &Box<T>, [handle](const std::exception_ptr& error) mutable {
      if constexpr (std::is_void_v<std::invoke_result_t<F&, const std::exception_ptr&>>) {
        handle(error);
        return Shared<SourceCore>();
      } else {
        const Observable<T>& next = handle(error);
        return next.Core();
      }
    }));
  };
}

// Does something with a failure on its way.
AnyOperator DoOnError(std::function<void(const std::exception_ptr&)> action);

// Holds something for the time of each subscription. It is taken before the source is subscribed to, and ended just
// after the end was passed on. What `take` throws fails the stream.
AnyOperator Using(std::function<Subscription()> take);

// Does something once each subscription is over, be it completed, failed or disposed.
AnyOperator Finally(std::function<void()> action);

// Hears the stream wherever `post` runs the actions that it is given, one after the other. What comes where `is_there`
// says yes passes at once, unless something before it is still on its way.
AnyOperator ObserveThrough(std::function<void(std::function<void()>)> post, std::function<bool()> is_there = nullptr);

// Subscribes anew after a failure, up to so many times in all. A call that is to be repeated must sit inside Defer().
//
// If the source failed inside the subscribing call, the next attempt waits for the next frame: neither the stack grows
// nor does the frame hang.
AnyOperator Retry(std::size_t attempts = std::numeric_limits<std::size_t>::max());

// The same for each value of the stream that `ask` makes of the failure. Completes once that stream and all attempts
// have.
AnyOperator RetryAfter(std::function<AnyObservable(const std::exception_ptr&)> ask);

}  // namespace OrvikGames::Tamsic
