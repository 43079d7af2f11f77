/*
 * Lines up the signals of several streams and runs a junction's steps on them one by one. Each
 * Input turns the calls of its stream into numbered signals for Receive(), which handles them or
 * lets them wait, and Handle() picks the step. Begin() sets the receiver and the subscription
 * before it sends the start signal, so what the sources say during Start() queues up behind it.
 */
#include "junction.h"

#include <limits>

namespace OrvikGames::Tamsic {
namespace {

constexpr std::size_t start = std::numeric_limits<std::size_t>::max();

}  // namespace

const Boxed& StreamSignal::Keep() {
  // Afterwards value points into the box, so a waiting signal no longer depends on the sender's
  // call. An end has no value and gets an empty box.
  if (value && !kept) {
    kept = box(value);
    value = kept.get();
  }
  return kept;
}

Boxed BoxNothing(const void*) {
  static const char nothing = 0;
  return {Boxed(), &nothing};
}

void SignalQueue::Receive(StreamSignal signal) noexcept {
  if (subscription_->IsSilent()) return;
  const std::thread::id nobody;
  std::unique_lock lock(mutex_);
  if (handling_thread_ != nobody) {
    const bool is_farewell = IsFarewell();
    lock.unlock();
    if (is_farewell) return Handle(signal);
    signal.Keep();  // outside the lock, since it runs the value's own code
    lock.lock();
  }
  // Asked again, since the handling may have finished during the boxing: a signal queued then
  // would find nobody to take it up.
  if (handling_thread_ != nobody) {
    waiting_.push_back(std::move(signal));
    return;
  }
  handling_thread_ = std::this_thread::get_id();
  lock.unlock();
  Handle(signal);
  std::list<StreamSignal> next;
  for (lock.lock(); !waiting_.empty(); lock.lock()) {
    next.splice(next.begin(), waiting_, waiting_.begin());
    lock.unlock();
    Handle(next.front());
    next.clear();
  }
  // Still under the lock that found the list empty, so no signal can slip in between and be
  // stranded.
  handling_thread_ = nobody;
}

bool SignalQueue::IsFarewell() const {
  return handling_thread_ == std::this_thread::get_id() && subscription_->IsSayingFarewell();
}

// Hears one of the streams for the junction.
class JunctionCore::Input final : public ReceiverCore {
 public:
  Input(Shared<JunctionCore> junction, BoxValue box, std::size_t number)
      : junction_(std::move(junction)), box_(box), number_(number) {}

  void OnNext(const void* value) noexcept override {
    if (!IsDisposed()) junction_->Receive({value, box_, number_});
  }

 private:
  void HandleEnd(const std::exception_ptr& error) noexcept override { junction_->Receive({error, number_}); }

  const Shared<JunctionCore> junction_;
  const BoxValue box_;
  const std::size_t number_;
};

void JunctionCore::Begin(Shared<ObserverCore> below, const Shared<SubscriptionCore>& subscription) {
  below_ = std::move(below);
  SetSubscription(subscription);
  Receive({nullptr, start});
}

Shared<SubscriptionCore> JunctionCore::Listen(Shared<SourceCore> source, BoxValue box, std::size_t input) {
  ++open_inputs_;
  const auto subscription = ReceiverCore::Connect(std::make_shared<Input>(shared_from_this(), box, input), *source);
  GetSubscription().Add(subscription);
  return subscription;
}

void JunctionCore::Handle(StreamSignal& signal) noexcept {
  if (has_ended_ || GetSubscription().IsSilent()) return;
  try {
    // Must be asked first: with neither value nor error, the start signal would pass for a
    // completion.
    if (signal.input == start) return Start();
    if (signal.value) return OnNext(signal);
    // Counted down before the step, which may listen anew: a sole input that fails takes the count
    // from 1 to 0, and its replacement back to 1.
    --open_inputs_;
    signal.error ? OnError(signal) : OnCompleted(signal);
  } catch (...) {
    Fail(std::current_exception());
  }
}

void JunctionCore::Fail(const std::exception_ptr& error) {
  has_ended_ = true;
  below_->OnError(error);
}

void JunctionCore::Complete() {
  has_ended_ = true;
  below_->OnCompleted();
}

void JunctionCore::CompleteWhenAllHave() {
  if (!HasOpenInputs()) Complete();
}

Shared<SourceCore> MakeJunction(std::function<Shared<JunctionCore>()> make) {
  class Source final : public SourceCore {
   public:
    explicit Source(std::function<Shared<JunctionCore>()> make) : make_(std::move(make)) {}
    void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override {
      // The temporary pointer lasts through Begin(); after that, the inputs keep the junction
      // alive.
      make_()->Begin(std::move(observer), subscription);
    }

   private:
    const std::function<Shared<JunctionCore>()> make_;
  };
  return std::make_shared<Source>(std::move(make));
}

}  // namespace OrvikGames::Tamsic
