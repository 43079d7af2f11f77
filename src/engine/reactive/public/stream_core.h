#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>

#include "engine/lifetime/subscription.h"

// The untyped half of the streams. Hundreds of value types flow through the client, so whatever does not need to know
// the type is written once, here and in the .cpp files, and the typed half stays thin.

namespace OrvikGames::Tamsic {

// Hears a stream: any number of values, then at most one end. A value is passed as the address of a const T. The calls
// never overlap and never throw. Disposing an observer ends the subscription that feeds it.
class ObserverCore : public IDisposable {
 public:
  virtual void OnNext(const void* value) noexcept = 0;
  virtual void OnError(const std::exception_ptr& error) noexcept = 0;
  virtual void OnCompleted() noexcept = 0;
};

// Where a stream begins, or is changed on its way.
class SourceCore {
 public:
  virtual ~SourceCore() = default;
  // Disposing the result ends the delivery. A source may still send a farewell from that very step.
  virtual Shared<IDisposable> Subscribe(Shared<ObserverCore> observer) = 0;
};

// A value that is kept, whatever its type.
using Boxed = Shared<const void>;

// What untyped code needs to keep a value that it was shown.
using BoxValue = Boxed (*)(const void* value);

template <class T>
Boxed Box(const void* value) {
  return std::make_shared<const T>(*static_cast<const T*>(value));
}

// One subscription on its way through an operator: hears the stream above and tells the observer below. Ends pass as
// they are; an operator overrides what it does differently. Whoever hears an end disposes the subscription that brought
// it, so an operator need not dispose what has ended.
class OperatorCore : public ObserverCore {
 public:
  explicit OperatorCore(Shared<ObserverCore> below) : below_(std::move(below)) {}

  void OnError(const std::exception_ptr& error) noexcept override;
  void OnCompleted() noexcept override;
  void Dispose() override { above_.Dispose(); }
  bool IsDisposed() const override { return above_.IsDisposed(); }

  // Hears `source` in place of what was heard until now.
  static void Connect(const Shared<OperatorCore>& self, SourceCore& source);

 protected:
  ObserverCore& Below() const { return *below_; }
  SubscriptionSlot& Above() { return above_; }
  // A stream that delivers inside the call that subscribes to it cannot be told to stop, so operators stop listening.
  bool HasEnded() const { return ended_; }
  void Fail(const std::exception_ptr& error);
  void Complete();

 private:
  const Shared<ObserverCore> below_;
  SubscriptionSlot above_;
  bool ended_ = false;
};

// A stream that runs each subscription to `source` through an operator of its own.
Shared<SourceCore> MakeOperator(Shared<SourceCore> source,
                                std::function<Shared<OperatorCore>(Shared<ObserverCore> below)> make);

// A stream written by hand; see Create().
Shared<SourceCore> MakeSource(std::function<Subscription(const Shared<ObserverCore>& observer)> subscribe);

// The end of the line: somebody's callbacks.
class SubscriberCore : public ObserverCore {
 public:
  using ErrorHandler = std::function<void(const std::exception_ptr&)>;

  SubscriberCore(ErrorHandler on_error, std::function<void()> on_completed);

  void OnError(const std::exception_ptr& error) noexcept final;
  void OnCompleted() noexcept final;
  void Dispose() final;
  bool IsDisposed() const final { return silent_.load(std::memory_order_relaxed); }

  static Subscription Connect(const Shared<SubscriberCore>& self, SourceCore& source);

 private:
  struct EndHandlers {
    ErrorHandler on_error;
    std::function<void()> on_completed;
  };

  // Few subscribers have any, and what a value passes on its way should fit into the processor's cache.
  std::unique_ptr<EndHandlers> end_handlers_;
  SubscriptionSlot above_;
  std::atomic<bool> silent_ = false;
};

}  // namespace OrvikGames::Tamsic
