#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "engine/lifetime/subscription.h"

// The untyped half of the streams. Hundreds of value types flow through the client, so whatever does not need to know
// the type is written once, here and in the .cpp files, and the typed half stays thin.
//
// A subscription consists of two chains. Observers lead down, from the source to the callbacks, each held by what feeds
// it. The SubscriptionCore leads up, from the owner to the source, and holds no observer. So nothing holds itself:
// whichever end goes first, the callbacks are freed.

namespace OrvikGames::Tamsic {

// Hears a stream: any number of values, then at most one end. A value is passed as the address of a const T. The calls
// never overlap and never throw, and the caller keeps the observer alive meanwhile. Whoever hears an end at the bottom
// of a chain disposes the subscription, so those above need not.
class ObserverCore : public IDisposable {
 public:
  virtual void OnNext(const void* value) noexcept = 0;
  virtual void OnError(const std::exception_ptr& error) noexcept = 0;
  virtual void OnCompleted() noexcept = 0;
  // Without an error the stream has completed.
  void OnEnd(const std::exception_ptr& error) noexcept { error ? OnError(error) : OnCompleted(); }

  // For an observer that has taken something for the time of its subscription: lets go of it.
  void Dispose() override {}
  // Whether nobody listens any more, at the bottom of the chain.
  bool IsDisposed() const override { return false; }
};

class ReceiverCore;

// One subscription, as its owner and its source see it.
class SubscriptionCore final : public IDisposable {
 public:
  // Keeps what must end with the subscription; it ends in the order in which it was added.
  void Add(Shared<IDisposable> part) { parts_.Add(std::move(part)); }
  void Add(Subscription part) { parts_.Add(std::move(part)); }

  // The observers are cut off last, so that a farewell from the dispose step of a source still arrives.
  void Dispose() override;
  // Also when everything that fed the subscription has gone.
  bool IsDisposed() const override { return IsSilent() && parts_.IsEmpty(); }
  bool IsSayingFarewell() const { return !IsSilent() && parts_.IsDisposed(); }

  // Sources and operators pass nothing on to a subscription that is silent.
  bool IsSilent() const { return silent_; }
  void Silence();

 private:
  friend class ReceiverCore;

  Subscriptions parts_;
  std::atomic<bool> silent_ = false;
  std::weak_ptr<ReceiverCore> receiver_;
};

// Where a stream begins, or is changed on its way.
class SourceCore {
 public:
  virtual ~SourceCore() = default;

  // Feeds the observer. What ends the delivery goes into the subscription before the first value goes out, since a
  // value may end it.
  virtual void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) = 0;
};

// A value that is kept, whatever its type.
using Boxed = Shared<const void>;

Boxed MakeBoxed(const void* value, void (*destroy)(const void*));

template <class T>
void DestroyValue(const void* value) {
  delete static_cast<const T*>(value);
}

template <class T>
Boxed BoxOf(T value) {
  return MakeBoxed(new T(std::move(value)), &DestroyValue<T>);
}

// What untyped code needs to keep a value that it was shown.
using BoxValue = Boxed (*)(const void* value);

template <class T>
Boxed Box(const void* value) {
  return MakeBoxed(new T(*static_cast<const T*>(value)), &DestroyValue<T>);
}

class StepCore;

// A stream that runs each subscription to `source` through a copy of the model.
Shared<SourceCore> MakeOperator(Shared<SourceCore> source, std::unique_ptr<StepCore> model);

// One subscription on its way through an operator that holds nothing but its own state: hears the stream above and
// tells the observer below. Ends pass as they are; an operator overrides what it does differently.
class StepCore : public ObserverCore {
 public:
  ~StepCore() override;
  virtual std::unique_ptr<StepCore> Copy() const = 0;

  void OnError(const std::exception_ptr& error) noexcept override;
  void OnCompleted() noexcept override;
  bool IsDisposed() const override { return below_->IsDisposed(); }
  ObserverCore& Below() const { return *below_; }

 protected:
  // A value may end the stream while more of them are on their way.
  bool HasEnded() const { return ended_; }
  void Fail(const std::exception_ptr& error);
  void Complete();

 private:
  friend Shared<SourceCore> MakeOperator(Shared<SourceCore>, std::unique_ptr<StepCore>);

  Shared<ObserverCore> below_;
  bool ended_ = false;
};

// A stream written by hand; see Create().
Shared<SourceCore> MakeSource(BoxValue box,
                              std::function<Subscription(const Shared<ObserverCore>& observer)> subscribe);

// The end of a chain: hears the stream until it ends, and then ends the subscription.
class ReceiverCore : public ObserverCore {
 public:
  ReceiverCore();
  ~ReceiverCore() override;

  void OnError(const std::exception_ptr& error) noexcept final;
  void OnCompleted() noexcept final;
  bool IsDisposed() const final { return silent_.load(std::memory_order_relaxed); }

  static Shared<SubscriptionCore> Connect(const Shared<ReceiverCore>& self, SourceCore& source);

 private:
  friend class SubscriptionCore;

  // Without an error the stream has completed.
  virtual void HandleEnd(const std::exception_ptr& error) noexcept = 0;

  // The subscription knows this too, but every value would have to look there.
  std::atomic<bool> silent_ = false;
  const Shared<SubscriptionCore> subscription_;
};

// Tells the observer all that the source says.
Shared<SubscriptionCore> PassOn(SourceCore& source, Shared<ObserverCore> observer);

// Somebody's callbacks.
class SubscriberCore : public ReceiverCore {
 public:
  using ErrorHandler = std::function<void(const std::exception_ptr&)>;

  SubscriberCore();
  ~SubscriberCore() override;

  static Subscription Connect(std::unique_ptr<SubscriberCore> self, SourceCore& source);
  static Subscription Connect(std::unique_ptr<SubscriberCore> self, SourceCore& source, ErrorHandler on_error,
                              std::function<void()> on_completed);

 protected:
  static void LogThrown() noexcept;

 private:
  struct EndHandlers {
    ErrorHandler on_error;
    std::function<void()> on_completed;
  };

  void HandleEnd(const std::exception_ptr& error) noexcept final;

  // Few subscribers have any, and what a value passes on its way should fit into the processor's cache.
  std::unique_ptr<EndHandlers> end_handlers_;
};

}  // namespace OrvikGames::Tamsic
