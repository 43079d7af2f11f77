/*
 * Builds the streams and operators that follow the main loop's clocks and frames. Timer and the
 * frame streams register a callback with the loop that is current when they are subscribed to. The
 * operators are junctions that hear a source together with streams of moments, and tell these
 * apart by the input number of a signal. Delay, BufferBoxes and TimeLimit share that arrangement
 * through TimedJunction and Timed, while Debounce starts a timer of its own for each value.
 */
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
  // A period of at least 1 keeps the division in OnNext away from zero and the next due time ahead
  // of now.
  IntervalJunction(Duration period, ClockKind clock) : period_(std::max(period, Duration(1))), clock_(clock) {}

 private:
  void Start() override { Wait(period_); }
  void OnNext(StreamSignal&) override {
    const Duration now = MainLoop::Current().Clock().Time(clock_);
    // The schedule counts from the first tick as it really came, not from Start.
    if (std::exchange(is_first_, false)) due_ = now;
    // Moves to the next due time after now, so that lateness does not add up. With a period of 10
    // and a tick due at 110 that comes at 113, the next is due at 120, after a wait of 7. If it
    // comes at 137, the next is due at 140: the ticks in between are left out, not made up for.
    due_ += period_ * ((now - due_) / period_ + 1);
    Emit(&tick_);
    Wait(due_ - now);
  }
  // Each wait is a Timer of its own, and the end of one must not end the interval.
  void OnCompleted(const StreamSignal&) override {}

  void Wait(Duration span) { Listen(Timer(span, clock_).Core(), &BoxNothing, 0); }

  const Duration period_;
  const ClockKind clock_;
  const Unit tick_{};
  bool is_first_ = true;
  Duration due_{0};
};

// Hears its source, and a stream that says when its moments have come.
class TimedJunction : public JunctionCore {
 public:
  TimedJunction(Shared<SourceCore> source, BoxValue box, Observable<Unit> moments)
      : source_(std::move(source)), box_(box), moments_(std::move(moments)) {}

 protected:
  enum Inputs : std::size_t { source, moment };

  // Moves source_ away, so this can be called once per junction. ListenToMoments can be called
  // again and again, and listens anew each time.
  void ListenToSource() { Listen(std::move(source_), box_, source); }
  Shared<SubscriptionCore> ListenToMoments() { return Listen(moments_.Core(), &BoxNothing, moment); }

 private:
  Shared<SourceCore> source_;
  const BoxValue box_;
  const Observable<Unit> moments_;
};

class DelayJunction final : public TimedJunction {
 public:
  using TimedJunction::TimedJunction;

 private:
  void Start() override { ListenToSource(); }
  void OnNext(StreamSignal& signal) override {
    if (signal.input == source) return Put(signal.Keep());
    // Each entry has started its own wait of equal length, so a moment belongs to the oldest one.
    // With a delay of 20, values at 0 and 5 come out at 20 and 25.
    const Boxed value = std::move(waiting_.front());
    waiting_.pop_front();
    value ? Emit(value.get()) : Complete();
  }
  void OnCompleted(const StreamSignal& signal) override {
    // The end queues up behind the values and waits as long as they do. The ends of the moment
    // streams are ignored.
    if (signal.input == source) Put(nullptr);
  }

  void Put(Boxed value) {
    waiting_.push_back(std::move(value));
    ListenToMoments();
  }

  std::list<Boxed> waiting_;  // an empty one stands for the end
};

class BufferJunction final : public TimedJunction {
 public:
  using TimedJunction::TimedJunction;

 private:
  void Start() override {
    // The window opens before the source is heard, since the source may send at once.
    ListenToMoments();
    ListenToSource();
  }
  void OnNext(StreamSignal& signal) override {
    if (signal.input == moment) return EmitValues();
    values_.push_back(signal.Keep());
  }
  void OnCompleted(const StreamSignal&) override {
    // What has gathered since the last moment still goes out, ahead of the end.
    EmitValues();
    Complete();
  }

  void EmitValues() {
    // values_ is emptied before the list is emitted. A window without values emits an empty list.
    const std::vector<Boxed> values = std::exchange(values_, {});
    Emit(&values);
  }

  std::vector<Boxed> values_;
};

class TimeLimitJunction final : public TimedJunction {
 public:
  using TimedJunction::TimedJunction;

 private:
  void Start() override {
    // Comes before the source, whose first value needs waiting_ to dispose of it.
    waiting_ = ListenToMoments();
    ListenToSource();
  }
  void OnNext(StreamSignal& signal) override {
    // The limit holds for the first value alone. With a limit of 5, a first value at 3 meets it,
    // and the second may come at 60.
    if (signal.input == moment && !has_begun_) throw TimeLimitError();
    // A moment may still arrive after the first value, and then means nothing.
    if (signal.input == moment) return;
    if (!std::exchange(has_begun_, true)) waiting_->Dispose();
    Emit(signal.value);
  }
  void OnCompleted(const StreamSignal& signal) override {
    if (signal.input == source) Complete();
  }

  Shared<SubscriptionCore> waiting_;
  bool has_begun_ = false;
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
      // Timers are numbered from 1 upwards, so a moment from a replaced timer is recognised by its
      // old number and ignored. With a quiet time of 50 and values at 0 and 30, timer 1 is dropped
      // at 30 and timer 2 emits the second value at 80.
      timer_ = Listen(Timer(quiet_, clock_).Core(), &BoxNothing, ++newest_timer_);
    } else if (signal.input == newest_timer_) {
      EmitLatest();
    }
  }
  void OnCompleted(const StreamSignal& signal) override {
    if (signal.input != source) return;
    // A value still waiting for quiet goes out at once when the source ends.
    EmitLatest();
    Complete();
  }

  void EmitLatest() {
    // Taking the value out keeps it from being emitted twice, once by its timer and again at the
    // end.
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

// In this phase, so many frames after the running one.
Observable<Unit> AfterFrames(int count, FramePhase phase) {
  return Create<Unit>([count, phase](const Observer<Unit>& observer) {
    MainLoop& loop = MainLoop::Current();
    // The frame count is read on the main thread alone; elsewhere 0 stands in for it.
    const std::uint64_t this_frame = loop.IsMainThread() ? loop.Clock().FrameCount() : 0;
    return loop.On(phase, [observer, &loop, this_frame, left = count]() mutable {
      // A run of the phase in the subscribing frame does not count. With a count of 1 subscribed
      // in frame 7, a run later in frame 7 leaves it at 1, and the run in frame 8 yields. A count
      // of 0 yields at the next run, even in the same frame.
      if (loop.Clock().FrameCount() != this_frame) --left;
      if (left <= 0) observer.Yield({});
    });
  });
}

// An operator whose junctions are made from the source and one stream of moments.
template <class Junction>
AnyOperator Timed(const Observable<Unit>& moments) {
  return AnyOperator([moments](const Shared<SourceCore>& source, BoxValue box) {
    // The factory captures copies, so each junction it makes has its own source pointer to move
    // away and its own state.
    return MakeJunction([=] { return std::make_shared<Junction>(source, box, moments); });
  });
}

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
  return AfterFrames(1, FramePhase::Routines);
}

Observable<Unit> EveryFrame() {
  return EveryFrame(FramePhase::Routines);
}

Observable<Unit> EveryFrame(FramePhase phase) {
  return Create<Unit>([phase](const Observer<Unit>& observer) {
    // Uses OnNext where Timer uses Yield, since this stream goes on.
    return MainLoop::Current().On(phase, [observer] { observer.OnNext({}); });
  });
}

AnyOperator Delay(Duration span, ClockKind clock) {
  return Timed<DelayJunction>(Timer(span, clock));
}

AnyOperator DelayFrames(int count) {
  return DelayFrames(count, FramePhase::Routines);
}

AnyOperator DelayFrames(int count, FramePhase phase) {
  return Timed<DelayJunction>(AfterFrames(count, phase));
}

AnyOperator Debounce(Duration quiet, ClockKind clock) {
  return AnyOperator([quiet, clock](const Shared<SourceCore>& source, BoxValue box) {
    return MakeJunction([=] { return std::make_shared<DebounceJunction>(source, box, quiet, clock); });
  });
}

Observable<std::vector<Boxed>> BufferBoxes(const Shared<SourceCore>& source, BoxValue box, Duration window,
                                           ClockKind clock) {
  // The windows follow the interval, whether or not values arrive.
  return Observable<std::vector<Boxed>>(Timed<BufferJunction>(Interval(window, clock))(source, box));
}

AnyOperator TimeLimit(Duration limit, ClockKind clock) {
  return TimeLimit(Timer(limit, clock));
}

AnyOperator TimeLimit(const Observable<Unit>& timer) {
  return Timed<TimeLimitJunction>(timer);
}

AnyOperator ObserveOnMainThread() {
  // Looked up when the operator is made, not on subscribing, and captured by reference, so the
  // loop has to outlive the streams that use it.
  MainLoop& loop = MainLoop::Current();
  return ObserveThrough([&loop](std::function<void()> action) { loop.Post(std::move(action)); },
                        [&loop] { return loop.IsMainThread(); });
}

}  // namespace OrvikGames::Tamsic
