#pragma once

#include <concepts>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "engine/lifetime/subscription.h"
#include "engine/log/log.h"  // those who handle a failure need ToText()
#include "engine/reactive/stream_core.h"

namespace OrvikGames::Tamsic {

// What streams of events carry when the event alone says it all.
struct Unit {
  bool operator==(const Unit&) const = default;
};

// The giving end of one subscription, as hand-written streams see it. Any thread may use it, also for a last word from
// the step that ends the subscription; after that and after an end, nothing passes.
template <class T>
class Observer {
 public:
  explicit Observer(Shared<ObserverCore> core) : core_(std::move(core)) {}

  void OnNext(const T& value) const { Hold()->OnNext(&value); }
  void OnError(const std::exception_ptr& error) const { Hold()->OnError(error); }
  void OnCompleted() const { Hold()->OnCompleted(); }

  // Answers a request: its one value, then the end.
  void Yield(const T& value) const {
    const auto core = Hold();
    core->OnNext(&value);
    core->OnCompleted();
  }

  const Shared<ObserverCore>& Core() const { return core_; }

 private:
  // Whoever hears the call may end the subscription, and with it the object that holds this observer.
  Shared<ObserverCore> Hold() const { return core_; }

  Shared<ObserverCore> core_;
};

// A stream of any type. Its members are not inline, since every step of every stream in the client would repeat them.
class AnyObservable {
 public:
  // A stream that never says anything, until something is assigned: for the fields of models.
  AnyObservable();
  explicit AnyObservable(Shared<SourceCore> core);
  // What becomes of the source when each subscription goes through a copy of the step.
  AnyObservable(const AnyObservable& source, std::unique_ptr<StepCore> step);
  AnyObservable(const AnyObservable& other);
  AnyObservable& operator=(const AnyObservable& other);
  ~AnyObservable();

  const Shared<SourceCore>& Core() const { return core_; }

 private:
  Shared<SourceCore> core_;
};

// What a callback for values of T can be called with. It may leave out the value.
template <class F, class T>
concept ValueHandler = std::invocable<F&, const T&> || std::invocable<F&>;

template <class F, class T>
void CallWith(F& handler, const T& value) {
  if constexpr (std::invocable<F&, const T&>) {
    handler(value);
  } else {
    handler();
  }
}

template <class T, class Next>
class Subscriber final : public SubscriberCore {
 public:
  explicit Subscriber(Next next) : next_(std::move(next)) {}

  void OnNext(const void* value) noexcept override {
    if (IsDisposed()) return;
    try {
      CallWith(next_, *static_cast<const T*>(value));
    } catch (...) {
      LogThrown();
    }
  }

 private:
  Next next_;
};

// A stream of values that somebody can subscribe to. Copies are cheap and stand for the same stream.
//
// Values arrive inside the call that publishes them, in the order of the subscriptions. A callback may publish,
// subscribe and dispose at will. What it throws is logged; it goes on hearing. A failure without a handler is logged
// and ends that subscription only. Disposing does not wait for a callback that runs on another thread.
template <class T>
class Observable : public AnyObservable {
 public:
  using Value = T;
  using AnyObservable::AnyObservable;

  // Every subscription needs an owner: profile.Subscribe(...).AddTo(subscriptions_).
  template <ValueHandler<T> Next>
  Subscription Subscribe(Next on_next) const {
    return SubscriberCore::Connect(MakeSubscriber(std::move(on_next)), *Core());
  }
  template <ValueHandler<T> Next>
  Subscription Subscribe(Next on_next, SubscriberCore::ErrorHandler on_error,
                         std::function<void()> on_completed = nullptr) const {
    return SubscriberCore::Connect(MakeSubscriber(std::move(on_next)), *Core(), std::move(on_error),
                                   std::move(on_completed));
  }
  // Runs a stream for what it does on its way.
  Subscription Subscribe() const {
    return Subscribe([] {});
  }
  Subscription Subscribe(const Observer<T>& observer) const { return Subscription(PassOn(*Core(), observer.Core())); }

 private:
  template <class Next>
  static std::unique_ptr<SubscriberCore> MakeSubscriber(Next&& next) {
    return std::unique_ptr<SubscriberCore>(new Subscriber<T, Next>(std::move(next)));
  }
};

// Applies an operator: profile | Map(...) | Distinct(). An operator is anything that can be called with the source and
// returns a stream, so every layer can add its own.
template <class T, class Operator>
auto operator|(const Observable<T>& source, const Operator& apply) {
  return apply(source);
}

// An operator that need not know what flows through it.
class AnyOperator {
 public:
  using Apply = std::function<Shared<SourceCore>(const Shared<SourceCore>& source, BoxValue box)>;

  explicit AnyOperator(Apply apply) : apply_(std::move(apply)) {}

  template <class T>
  Observable<T> operator()(const Observable<T>& source) const {
    return Observable<T>(apply_(source.Core(), &Box<T>));
  }
  Shared<SourceCore> operator()(const Shared<SourceCore>& source, BoxValue box) const { return apply_(source, box); }

 private:
  Apply apply_;
};

// A stream written by hand: `subscribe` is called for each subscriber with its Observer<T>, and returns the
// Subscription that ends it. What `subscribe` throws fails the stream.
template <class T, std::invocable<const Observer<T>&> F>
Observable<T> Create(F subscribe) {
  return Observable<T>(MakeSource(&Box<T>, [subscribe = std::move(subscribe)](const Shared<ObserverCore>& observer) {
    return subscribe(Observer<T>(observer));
  }));
}

}  // namespace OrvikGames::Tamsic
