/*
 * Holds the untyped operators, which build a new source around the one they are given. Those that
 * look at one value at a time are steps, copied for each subscription; those that subscribe again
 * or put something in front are junctions, made anew for each subscription. UsingSource and Mover
 * wrap the source or its observer instead. Some operators are only settings of others: Retry()
 * supplies the question for RetryAfter(), DoOnError() a handler for ReplaceFailure(), and
 * Finally() a subscription for Using().
 */
#include "engine/reactive/operators.h"

#include <atomic>

#include "engine/reactive/sources.h"
#include "engine/reactive/timing.h"

#include "junction.h"

namespace OrvikGames::Tamsic {
namespace {

class FirstStep final : public StepCore {
 public:
  void OnNext(const void* value) noexcept override {
    // Marked before the value goes out, since whoever hears it may make the source speak again
    // before Complete() is reached.
    if (std::exchange(taken_, true)) return;
    Below().OnNext(value);
    Complete();
  }
  std::unique_ptr<StepCore> Copy() const override { return std::make_unique<FirstStep>(); }

 private:
  bool taken_ = false;
};

class SkipStep final : public StepCore {
 public:
  explicit SkipStep(std::size_t count) : left_(count) {}
  void OnNext(const void* value) noexcept override {
    if (left_ == 0) return Below().OnNext(value);
    --left_;
  }
  // Hands on the count that is left, which is the full one as long as this step has heard nothing
  // itself. With 2, the first two values bring it to 0 and the third passes.
  std::unique_ptr<StepCore> Copy() const override { return std::make_unique<SkipStep>(left_); }

 private:
  std::size_t left_;
};

class UsingSource final : public SourceCore {
 public:
  UsingSource(Shared<SourceCore> source, std::function<Subscription()> take)
      : source_(std::move(source)), take_(std::move(take)) {}

  void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override {
    Subscription taken;
    try {
      // Comes before the source is connected, so if it throws, the observer hears the failure and
      // the source is never subscribed to.
      taken = take_();
    } catch (...) {
      return observer->OnError(std::current_exception());
    }
    source_->Connect(std::move(observer), subscription);
    subscription->Add(std::move(taken));  // behind the source, which may need it to the last
  }

 private:
  const Shared<SourceCore> source_;
  const std::function<Subscription()> take_;
};

// Sends signals through post_ and counts in moving_ those that have not run yet. The count is
// atomic because the sender and the posted action may be on different threads.
class Mover final : public ObserverCore, public std::enable_shared_from_this<Mover> {
 public:
  using Post = std::function<void(std::function<void()>)>;

  Mover(Shared<ObserverCore> observer, BoxValue box, Post post, std::function<bool()> is_there)
      : observer_(std::move(observer)), box_(box), post_(std::move(post)), is_there_(std::move(is_there)) {}

  void OnNext(const void* value) noexcept override {
    if (MayPass()) return observer_->OnNext(value);
    Move([value = box_(value)](ObserverCore& observer) { observer.OnNext(value.get()); });
  }
  void OnError(const std::exception_ptr& error) noexcept override {
    if (MayPass()) return observer_->OnEnd(error);
    Move([error](ObserverCore& observer) { observer.OnEnd(error); });
  }
  // A null error stands for completion, so both kinds of end take the same way and stay behind the
  // values posted before them.
  void OnCompleted() noexcept override { OnError(nullptr); }

 private:
  // Being in the right place is not enough: with two values still on their way, a third that
  // passed at once would overtake them. Without is_there_, everything is posted.
  bool MayPass() const { return is_there_ && moving_ == 0 && is_there_(); }

  void Move(std::function<void(ObserverCore&)> tell) {
    // Counted before posting, since post_ may run the action before it returns.
    ++moving_;
    post_([self = shared_from_this(), tell = std::move(tell)] {
      // Counted down before telling, so that what the observer causes from inside the last posted
      // call can pass at once. The captured self keeps the mover alive until then.
      --self->moving_;
      tell(*self->observer_);
    });
  }

  const Shared<ObserverCore> observer_;
  const BoxValue box_;
  const Post post_;
  const std::function<bool()> is_there_;
  std::atomic<int> moving_ = 0;
};

class PrecedingJunction final : public JunctionCore {
 public:
  PrecedingJunction(Shared<SourceCore> source, BoxValue box, Boxed first)
      : source_(std::move(source)), box_(box), first_(std::move(first)) {}

 private:
  // The source is heard first, since whoever gets the first value may make it speak.
  void Start() override {
    // What the source says inside this call waits until Start() returns, so the first value still
    // goes out ahead of it.
    Listen(std::move(source_), box_, 0);
    Emit(first_.get());
  }

  Shared<SourceCore> source_;
  const BoxValue box_;
  const Boxed first_;
};

class CatchJunction final : public JunctionCore {
 public:
  using Handle = std::function<Shared<SourceCore>(const std::exception_ptr&)>;

  CatchJunction(Shared<SourceCore> source, BoxValue box, Handle handle)
      : source_(std::move(source)), box_(box), handle_(std::move(handle)) {}

 private:
  enum Inputs : std::size_t { source, replacement };

  void Start() override { Listen(std::move(source_), box_, source); }
  void OnError(const StreamSignal& signal) override {
    if (signal.input == replacement) return Fail(signal.error);
    // If this throws, Handle() in the junction catches it and fails the stream with the new
    // exception. A failing replacement never gets here, so the handler is asked at most once.
    const auto next = handle_(signal.error);
    if (!next) return Complete();
    Listen(next, box_, replacement);
  }

  Shared<SourceCore> source_;
  const BoxValue box_;
  const Handle handle_;
};

// Goes round between three inputs: a failed attempt leads to a question, and each value of the
// answer leads to the next attempt, by way of a pause if the last attempt ended inside the
// subscribing call.
class RetryJunction final : public JunctionCore {
 public:
  using Ask = std::function<AnyObservable(const std::exception_ptr&)>;

  RetryJunction(Shared<SourceCore> source, BoxValue box, Ask ask)
      : source_(std::move(source)), box_(box), ask_(std::move(ask)) {}

 private:
  enum Inputs : std::size_t { attempt, answer, pause };

  void Start() override { Attempt(); }

  void OnNext(StreamSignal& signal) override {
    if (signal.input == attempt) return Emit(signal.value);
    if (signal.input == answer && failed_at_once_) {
      Listen(AfterThisFrame().Core(), &Box<Unit>, pause);
    } else {
      // Reached by the value of the pause as well as by an answer that needs none.
      Attempt();
    }
  }

  void OnError(const StreamSignal& signal) override {
    if (signal.input != attempt) return Fail(signal.error);
    // Only the arrival of an answer counts, so its values are not kept. The answer also holds the
    // stream open: the failure left 0 open inputs, this makes 1, a new attempt 2, and the end of
    // the answer 1 again.
    Listen(ask_(signal.error).Core(), &BoxNothing, answer);
  }

  // A subscription that is silent on return has ended during the call. Its failure is still
  // waiting in the queue at that point, so the flag is set before OnError() asks.
  void Attempt() { failed_at_once_ = Listen(source_, box_, attempt)->IsSilent(); }

  const Shared<SourceCore> source_;
  const BoxValue box_;
  const Ask ask_;
  bool failed_at_once_ = false;
};

}  // namespace

AnyOperator First() {
  return AnyOperator([](const Shared<SourceCore>& source, BoxValue) {  //
    return MakeOperator(source, std::make_unique<FirstStep>());
  });
}

AnyOperator Skip(std::size_t count) {
  return AnyOperator([count](const Shared<SourceCore>& source, BoxValue) {
    return MakeOperator(source, std::make_unique<SkipStep>(count));
  });
}

Shared<SourceCore> Precede(Shared<SourceCore> source, BoxValue box, Boxed first) {
  // Each junction gets its own copy of the source pointer and may move it away without taking it
  // from later subscriptions.
  return MakeJunction([source = std::move(source), box, first = std::move(first)] {
    return std::make_shared<PrecedingJunction>(source, box, first);
  });
}

Shared<SourceCore> ReplaceFailure(Shared<SourceCore> source, BoxValue box,
                                  std::function<Shared<SourceCore>(const std::exception_ptr&)> handle) {
  return MakeJunction([source = std::move(source), box, handle = std::move(handle)] {
    return std::make_shared<CatchJunction>(source, box, handle);
  });
}

AnyOperator DoOnError(std::function<void(const std::exception_ptr&)> action) {
  return AnyOperator([action = std::move(action)](const Shared<SourceCore>& source, BoxValue box) {
    // Rethrowing makes the junction fail with the same error. If the action throws, its exception
    // takes that place.
    return ReplaceFailure(source, box, [action](const std::exception_ptr& error) -> Shared<SourceCore> {
      action(error);
      std::rethrow_exception(error);
    });
  });
}

AnyOperator Using(std::function<Subscription()> take) {
  return AnyOperator([take = std::move(take)](const Shared<SourceCore>& source, BoxValue) {
    return std::make_shared<UsingSource>(source, take);
  });
}

AnyOperator Finally(std::function<void()> action) {
  return Using([action = std::move(action)] { return Subscription(action); });
}

AnyOperator ObserveThrough(std::function<void(std::function<void()>)> post, std::function<bool()> is_there) {
  return AnyOperator(
      [post = std::move(post), is_there = std::move(is_there)](const Shared<SourceCore>& source, BoxValue box) {
        // Each observer gets its own mover, so one subscription's signals on their way do not hold
        // up another's.
        return MakeSource(box, [=](const Shared<ObserverCore>& observer) {
          return Subscription(PassOn(*source, std::make_shared<Mover>(observer, box, post, is_there)));
        });
      });
}

AnyOperator Retry(std::size_t attempts) {
  // The first attempt counts too: with 3, two failures leave 2 and then 1 and are answered, and
  // the third reaches 0 and is passed on. Each junction copies this function along with its
  // counter, so subscriptions do not use up each other's attempts.
  return RetryAfter([left = attempts](const std::exception_ptr& error) mutable {
    if (--left == 0) std::rethrow_exception(error);
    return Return(Unit());
  });
}

AnyOperator RetryAfter(std::function<AnyObservable(const std::exception_ptr&)> ask) {
  return AnyOperator([ask = std::move(ask)](const Shared<SourceCore>& source, BoxValue box) {
    return MakeJunction([source, box, ask] { return std::make_shared<RetryJunction>(source, box, ask); });
  });
}

}  // namespace OrvikGames::Tamsic
