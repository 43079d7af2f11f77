/*
 * Joins observers to sources and carries values, errors and ends between them. A connection starts
 * at the bottom and climbs: an operator puts a fresh copy of its step above the observer it was
 * given, until a source made by MakeSource runs its subscribe function behind a Gate. Values then
 * come down the same chain. The receiver at the bottom passes one SubscriptionCore up through the
 * chain, so disposing it ends the parts added above and silences the receiver below. An end
 * without an error is handled as a null exception pointer in both the gate and the receivers.
 */
#include "engine/reactive/stream_core.h"

#include <mutex>

#include "engine/log/log.h"

#include "junction.h"

namespace OrvikGames::Tamsic {
namespace {

// Ends something that is held elsewhere.
class WeakLink final : public IDisposable {
 public:
  explicit WeakLink(const Shared<IDisposable>& target) : target_(target) {}
  void Dispose() override {
    // The target is held weakly, so a link kept in a subscription does not keep it alive. If it is
    // gone, there is nothing left to end.
    if (const auto target = target_.lock()) target->Dispose();
  }
  bool IsDisposed() const override { return target_.expired(); }

 private:
  const std::weak_ptr<IDisposable> target_;
};

// Stands between a hand-written stream and its observer. Whatever the stream goes on holding or sending, nothing
// follows an end, and what the observer holds is free as soon as the subscription has ended.
class Gate final : public ObserverCore, public SignalQueue {
 public:
  Gate(Shared<ObserverCore> below, Shared<SubscriptionCore> subscription, BoxValue box)
      : below_(std::move(below)), box_(box) {
    SetSubscription(std::move(subscription));
  }

  void OnNext(const void* value) noexcept override { Receive({value, box_, 0}); }
  void OnError(const std::exception_ptr& error) noexcept override { Receive({error, 0}); }
  void OnCompleted() noexcept override { OnError(nullptr); }
  void Dispose() override { Close(); }

 private:
  // A signal without a value is an end. It takes the observer out, so a signal handled later finds
  // none and is dropped. The calls are made after mutex_ is released and on a shared pointer of
  // their own, so a Dispose meanwhile cannot free the observer under the call.
  void Handle(StreamSignal& signal) noexcept override {
    const auto below = signal.value ? Below() : Close();
    if (!below) return;
    if (signal.value) return below->OnNext(signal.value);
    below->OnEnd(signal.error);
  }

  Shared<ObserverCore> Below() {
    const std::lock_guard lock(mutex_);
    return below_;
  }
  Shared<ObserverCore> Close() {
    const std::lock_guard lock(mutex_);
    return std::exchange(below_, nullptr);
  }

  std::mutex mutex_;
  Shared<ObserverCore> below_;
  const BoxValue box_;
};

}  // namespace

void SubscriptionCore::Dispose() {
  parts_.Dispose();
  Silence();
}

void SubscriptionCore::Silence() {
  silent_ = true;
  // The subscription can outlive its receiver, and then has just itself to silence.
  if (const auto receiver = receiver_.lock()) receiver->silent_ = true;
}

// Takes over the value; destroy is what frees it in the end, so it has to match the way the value
// was made.
Boxed MakeBoxed(const void* value, void (*destroy)(const void*)) {
  return Boxed(value, destroy);
}

StepCore::~StepCore() = default;

void StepCore::OnError(const std::exception_ptr& error) noexcept {
  if (!ended_) Fail(error);
}

void StepCore::OnCompleted() noexcept {
  if (!ended_) Complete();
}

void StepCore::Fail(const std::exception_ptr& error) {
  // Set before the call down, since that call may lead back here; OnError and OnCompleted then
  // drop the second end.
  ended_ = true;
  below_->OnError(error);
}

void StepCore::Complete() {
  ended_ = true;
  below_->OnCompleted();
}

Shared<SourceCore> MakeOperator(Shared<SourceCore> source, std::unique_ptr<StepCore> model) {
  class Source final : public SourceCore {
   public:
    Source(Shared<SourceCore> above, std::unique_ptr<StepCore> model)
        : above_(std::move(above)), model_(std::move(model)) {}

    void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override {
      // The model stays untouched and each connection works on its own copy, so observers do not
      // share a step's state. below_ must be set before the source above connects, as that may
      // send values at once.
      auto step = model_->Copy();
      step->below_ = std::move(observer);
      above_->Connect(std::move(step), subscription);
    }

   private:
    const Shared<SourceCore> above_;
    const std::unique_ptr<StepCore> model_;
  };
  return std::make_shared<Source>(std::move(source), std::move(model));
}

Shared<SourceCore> MakeSource(BoxValue box,
                              std::function<Subscription(const Shared<ObserverCore>& observer)> subscribe) {
  class Source final : public SourceCore {
   public:
    Source(BoxValue box, std::function<Subscription(const Shared<ObserverCore>&)> subscribe)
        : box_(box), subscribe_(std::move(subscribe)) {}

    void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override {
      const auto gate = std::make_shared<Gate>(std::move(observer), subscription, box_);
      try {
        subscription->Add(subscribe_(gate));
      } catch (...) {
        // What subscribe_ throws becomes the observer's error. It goes through the gate, which
        // drops it if the stream has already ended.
        gate->OnError(std::current_exception());
      }
      // Added after a throw as well. The subscription can close the gate through this link without
      // owning it.
      subscription->Add(std::make_shared<WeakLink>(gate));
    }

   private:
    const BoxValue box_;
    const std::function<Subscription(const Shared<ObserverCore>&)> subscribe_;
  };
  return std::make_shared<Source>(box, std::move(subscribe));
}

ReceiverCore::ReceiverCore() : subscription_(std::make_shared<SubscriptionCore>()) {}

ReceiverCore::~ReceiverCore() {
  subscription_->Silence();
}

Shared<SubscriptionCore> ReceiverCore::Connect(const Shared<ReceiverCore>& self, SourceCore& source) {
  // Set before connecting: the source may send or end while Connect is still running, and a
  // Dispose at that point has to find the receiver.
  self->subscription_->receiver_ = self;
  source.Connect(self, self->subscription_);
  return self->subscription_;
}

void ReceiverCore::OnError(const std::exception_ptr& error) noexcept {
  if (IsDisposed()) return;
  // Both sides are marked silent before the handler runs, and the parts are disposed after it, so
  // the handler still runs with them in place.
  subscription_->Silence();
  HandleEnd(error);
  subscription_->Dispose();
}

void ReceiverCore::OnCompleted() noexcept {
  OnError(nullptr);
}

Shared<SubscriptionCore> PassOn(SourceCore& source, Shared<ObserverCore> observer) {
  class Relay final : public ReceiverCore {
   public:
    explicit Relay(Shared<ObserverCore> observer) : observer_(std::move(observer)) {}
    void OnNext(const void* value) noexcept override {
      if (!IsDisposed()) observer_->OnNext(value);
    }

   private:
    void HandleEnd(const std::exception_ptr& error) noexcept override { observer_->OnEnd(error); }

    const Shared<ObserverCore> observer_;
  };
  // The relay brings a subscription of its own, so this connection can be ended apart from
  // whatever subscription the observer belongs to.
  return ReceiverCore::Connect(std::make_shared<Relay>(std::move(observer)), source);
}

SubscriberCore::SubscriberCore() = default;
SubscriberCore::~SubscriberCore() = default;

Subscription SubscriberCore::Connect(std::unique_ptr<SubscriberCore> self, SourceCore& source) {
  // The unique pointer turns into a shared one here, which the weak receiver_ and the source both
  // need.
  return Subscription(ReceiverCore::Connect(std::move(self), source));
}

Subscription SubscriberCore::Connect(std::unique_ptr<SubscriberCore> self, SourceCore& source, ErrorHandler on_error,
                                     std::function<void()> on_completed) {
  // Must be in place before connecting, since the source may end at once.
  self->end_handlers_ = std::make_unique<EndHandlers>(EndHandlers{std::move(on_error), std::move(on_completed)});
  return Connect(std::move(self), source);
}

void SubscriberCore::HandleEnd(const std::exception_ptr& error) noexcept {
  // Without a handler a completion passes silently, while an error is logged. This method is
  // noexcept, so the handlers run inside Log::Guard instead of being called bare.
  if (!error) {
    if (end_handlers_ && end_handlers_->on_completed) Log::Guard(end_handlers_->on_completed);
  } else if (end_handlers_ && end_handlers_->on_error) {
    Log::Guard([&] { end_handlers_->on_error(error); });
  } else {
    Log::Exception(error);
  }
}

// Belongs inside a catch block; elsewhere std::current_exception is null.
void SubscriberCore::LogThrown() noexcept {
  Log::Exception(std::current_exception());
}

}  // namespace OrvikGames::Tamsic
