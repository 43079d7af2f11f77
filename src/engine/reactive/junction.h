#pragma once

#include <cstddef>
#include <exception>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/reactive/stream_core.h"

namespace OrvikGames::Tamsic {

// A value or, without one, the end of a stream.
struct StreamSignal {
  StreamSignal(const void* value, BoxValue box, std::size_t input) : value(value), box(box), input(input) {}
  StreamSignal(std::exception_ptr error, std::size_t input) : error(std::move(error)), input(input) {}

  // The value in a box, if there is one.
  const Boxed& Keep();

  const void* value = nullptr;
  BoxValue box = nullptr;
  std::exception_ptr error;
  std::size_t input;  // which of the streams that an operator hears
  Boxed kept;         // owns the value once the signal had to wait
};

// For streams of which only the signals count and not the values.
Boxed BoxNothing(const void*);

// Handles signals one after the other: those from another thread, or from inside the handling of an earlier one, wait
// for their turn. No lock is held meanwhile.
class SignalQueue {
 public:
  virtual ~SignalQueue() = default;

 protected:
  void Receive(StreamSignal signal) noexcept;
  virtual void Handle(StreamSignal& signal) noexcept = 0;

  void SetSubscription(Shared<SubscriptionCore> subscription) { subscription_ = std::move(subscription); }
  SubscriptionCore& GetSubscription() const { return *subscription_; }

 private:
  // Whether what a disposed source still sends must go out inside the running signal: after it, nobody listens.
  bool IsFarewell() const;

  Shared<SubscriptionCore> subscription_;
  std::mutex mutex_;
  std::list<StreamSignal> waiting_;
  std::thread::id handling_thread_;  // none while nothing is being handled
};

// An operator that hears several streams: side by side, one after the other, or a timer besides its source. Its steps
// never overlap, whatever the threads, so it needs no locks of its own. What a step throws fails the stream.
class JunctionCore : public SignalQueue, public std::enable_shared_from_this<JunctionCore> {
 public:
  void Begin(Shared<ObserverCore> below, const Shared<SubscriptionCore>& subscription);

 protected:
  // Subscribes to the streams. What they say inside that call comes after it.
  virtual void Start() = 0;
  virtual void OnNext(StreamSignal& signal) { Emit(signal.value); }
  virtual void OnError(const StreamSignal& signal) { Fail(signal.error); }
  virtual void OnCompleted(const StreamSignal&) { CompleteWhenAllHave(); }

  // Hears a further stream, whose signals bear this number. A junction keeps no source that it can do without: many
  // sources hold their observers, and so the junction.
  Shared<SubscriptionCore> Listen(Shared<SourceCore> source, BoxValue box, std::size_t input);

  void Emit(const void* value) const { below_->OnNext(value); }
  void Fail(const std::exception_ptr& error);
  void Complete();
  bool HasOpenInputs() const { return open_inputs_ > 0; }
  void CompleteWhenAllHave();

 private:
  class Input;

  void Handle(StreamSignal& signal) noexcept final;

  Shared<ObserverCore> below_;
  std::size_t open_inputs_ = 0;
  bool has_ended_ = false;
};

// A stream that gives each subscription a junction of its own.
Shared<SourceCore> MakeJunction(std::function<Shared<JunctionCore>()> make);

}  // namespace OrvikGames::Tamsic
