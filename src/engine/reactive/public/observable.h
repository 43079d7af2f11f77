#pragma once

#include <concepts>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/lifetime/subscription.h"
#include "engine/log/log.h"
#include "engine/reactive/stream_core.h"

namespace OrvikGames::Tamsic {

// What streams of events carry when the event alone says it all.
struct Unit {
  bool operator==(const Unit&) const = default;
};

// The giving end of one subscription, as hand-written streams see it.
template <class T>
class Observer {
 public:
  explicit Observer(Shared<ObserverCore> core) : core_(std::move(core)) {}

  void OnNext(const T& value) const { core_->OnNext(&value); }
  void OnError(const std::exception_ptr& error) const { core_->OnError(error); }
  void OnCompleted() const { core_->OnCompleted(); }

  // Answers a request: its one value, then the end.
  void Yield(const T& value) const {
    OnNext(value);
    OnCompleted();
  }

  const Shared<ObserverCore>& Core() const { return core_; }

 private:
  Shared<ObserverCore> core_;
};

// A stream of values that somebody can subscribe to. Copies are cheap and stand for the same stream.
//
// Values arrive inside the call that publishes them, in the order of the subscriptions. A callback may publish,
// subscribe and dispose at will. What it throws is logged; it goes on hearing. A failure without a handler is logged
// and ends that subscription only.
template <class T>
class Observable {
 public:
  using Value = T;

  explicit Observable(Shared<SourceCore> core) : core_(std::move(core)) {}

  // Every subscription needs an owner: profile.Subscribe(...).AddTo(subscriptions_).
  template <std::invocable<const T&> Next>
  Subscription Subscribe(Next on_next, SubscriberCore::ErrorHandler on_error = nullptr,
                         std::function<void()> on_completed = nullptr) const {
    return SubscriberCore::Connect(
        std::make_shared<Subscriber<Next>>(std::move(on_next), std::move(on_error), std::move(on_completed)), *core_);
  }
  // For streams whose values say nothing.
  template <std::invocable Next>
  requires(!std::invocable<Next, const T&>) Subscription
      Subscribe(Next on_next, SubscriberCore::ErrorHandler on_error = nullptr,
                std::function<void()> on_completed = nullptr)
  const {
    return Subscribe([on_next = std::move(on_next)](const T&) mutable { on_next(); }, std::move(on_error),
                     std::move(on_completed));
  }
  // Runs a stream for what it does on its way.
  Subscription Subscribe() const {
    return Subscribe([](const T&) {});
  }
  Subscription Subscribe(const Observer<T>& observer) const { return Subscription(core_->Subscribe(observer.Core())); }

  const Shared<SourceCore>& Core() const { return core_; }

 private:
  template <class Next>
  class Subscriber final : public SubscriberCore {
   public:
    Subscriber(Next next, ErrorHandler on_error, std::function<void()> on_completed)
        : SubscriberCore(std::move(on_error), std::move(on_completed)), next_(std::move(next)) {}

    void OnNext(const void* value) noexcept override {
      if (IsDisposed()) return;
      try {
        next_(*static_cast<const T*>(value));
      } catch (...) {
        Log::Exception(std::current_exception());
      }
    }

   private:
    Next next_;
  };

  Shared<SourceCore> core_;
};

// Applies an operator: profile | Map(...) | Distinct().
template <class T, class Operator>
requires std::invocable < const Operator&, const Observable<T>
& > auto operator|(const Observable<T>& source, const Operator& apply) {
  return apply(source);
}

// A stream written by hand: `subscribe` is called for each subscriber with its Observer<T>, and returns the
// Subscription that ends it. What `subscribe` throws fails the stream.
template <class T>
Observable<T> Create(std::function<Subscription(Observer<T>)> subscribe) {
  return Observable<T>(MakeSource([subscribe = std::move(subscribe)](const Shared<ObserverCore>& observer) {
    return subscribe(Observer<T>(observer));
  }));
}

}  // namespace OrvikGames::Tamsic
