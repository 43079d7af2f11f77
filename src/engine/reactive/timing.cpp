#include "engine/reactive/timing.h"

#include <algorithm>
#include <functional>
#include <list>
#include <utility>

#include "engine/loop/main_loop.h"
#include "engine/reactive/operators.h"

#include "junction.h"

namespace OrvikGames::Tamsic {
namespace {

class IntervalJunction final : public JunctionCore {
 public:
  IntervalJunction(Duration period, ClockKind clock) : period_(std::max(period, Duration(1))), clock_(clock) {}

 private:
  void Start() override { Wait(period_); }
  void OnNext(StreamSignal&) override {
    const Duration now = MainLoop::Current().Clock().Time(clock_);
    if (std::exchange(is_first_, false)) due_ = now;
    due_ += period_ * ((now - due_) / period_ + 1);
    Emit(&tick_);
    Wait(due_ - now);
  }
  void OnCompleted(const StreamSignal&) override {}

  void Wait(Duration span) { Listen(Timer(span, clock_).Core(), &BoxNothing, 0); }

  const Duration period_;
  const ClockKind clock_;
  const Unit tick_{};
  bool is_first_ = true;
  Duration due_{0};
};

class DelayJunction final : public JunctionCore {
 public:
  DelayJunction(Shared<SourceCore> source, BoxValue box, Duration span, ClockKind clock)
      : source_(std::move(source)), box_(box), span_(span), clock_(clock) {}

 private:
  enum Inputs : std::size_t { source, timer };

  void Start() override { Listen(std::move(source_), box_, source); }
  void OnNext(StreamSignal& signal) override {
    if (signal.input == source) return Put(signal.Keep());
    const Boxed value = std::move(waiting_.front());
    waiting_.pop_front();
    value ? Emit(value.get()) : Complete();
  }
  void OnCompleted(const StreamSignal& signal) override {
    if (signal.input == source) Put(nullptr);
  }

  void Put(Boxed value) {
    waiting_.push_back(std::move(value));
    Listen(Timer(span_, clock_).Core(), &BoxNothing, timer);
  }

  Shared<SourceCore> source_;
  const BoxValue box_;
  const Duration span_;
  const ClockKind clock_;
  std::list<Boxed> waiting_;  // an empty one stands for the end
};

class DebounceJunction final : public JunctionCore {
 public:
  DebounceJunction(Shared<SourceCore> source, BoxValue box, Duration quiet, ClockKind clock)
      : source_(std::move(source)), box_(box), quiet_(quiet), clock_(clock) {}

 private:
  static constexpr std::size_t source = 0;  // all others are timers

  void Start() override { Listen(std::move(source_), box_, source); }
  void OnNext(StreamSignal& signal) override {
    if (signal.input == source) {
      latest_ = signal.Keep();
      if (timer_) timer_->Dispose();
      timer_ = Listen(Timer(quiet_, clock_).Core(), &BoxNothing, ++newest_timer_);
    } else if (signal.input == newest_timer_) {
      EmitLatest();
    }
  }
  void OnCompleted(const StreamSignal& signal) override {
    if (signal.input != source) return;
    EmitLatest();
    Complete();
  }

  void EmitLatest() {
    if (const Boxed value = std::exchange(latest_, nullptr)) Emit(value.get());
  }

  Shared<SourceCore> source_;
  const BoxValue box_;
  const Duration quiet_;
  const ClockKind clock_;
  Boxed latest_;
  Shared<SubscriptionCore> timer_;
  std::size_t newest_timer_ = source;
};

}  // namespace

Observable<Unit> Timer(Duration span, ClockKind clock) {
  return Create<Unit>([span, clock](const Observer<Unit>& observer) {
    return MainLoop::Current().After(span, clock, [observer] { observer.Yield({}); });
  });
}

Observable<Unit> Interval(Duration period, ClockKind clock) {
  return Observable<Unit>(MakeJunction([period, clock] { return std::make_shared<IntervalJunction>(period, clock); }));
}

Observable<Unit> AfterThisFrame() {
  return Create<Unit>([](const Observer<Unit>& observer) {
    MainLoop& loop = MainLoop::Current();
    const std::uint64_t this_frame = loop.IsMainThread() ? loop.Clock().FrameCount() : 0;
    return loop.On(FramePhase::Routines, [observer, &loop, this_frame] {
      if (loop.Clock().FrameCount() != this_frame) observer.Yield({});
    });
  });
}

Observable<Unit> EveryFrame() {
  return EveryFrame(FramePhase::Routines);
}

Observable<Unit> EveryFrame(FramePhase phase) {
  return Create<Unit>([phase](const Observer<Unit>& observer) {
    return MainLoop::Current().On(phase, [observer] { observer.OnNext({}); });
  });
}

AnyOperator Delay(Duration span, ClockKind clock) {
  return AnyOperator([span, clock](const Shared<SourceCore>& source, BoxValue box) {
    return MakeJunction([=] { return std::make_shared<DelayJunction>(source, box, span, clock); });
  });
}

AnyOperator Debounce(Duration quiet, ClockKind clock) {
  return AnyOperator([quiet, clock](const Shared<SourceCore>& source, BoxValue box) {
    return MakeJunction([=] { return std::make_shared<DebounceJunction>(source, box, quiet, clock); });
  });
}

AnyOperator ObserveOnMainThread() {
  MainLoop& loop = MainLoop::Current();
  return ObserveThrough([&loop](std::function<void()> action) { loop.Post(std::move(action)); },
                        [&loop] { return loop.IsMainThread(); });
}

}  // namespace OrvikGames::Tamsic
