/*
 * Joins several streams into one, either by passing on the values of streams that a stream brings,
 * or by putting values of several inputs together. Each way is a junction that listens to numbered
 * inputs and keeps its state between their signals; the number tells OnNext and OnCompleted whose
 * turn it is. The functions at the end wrap a junction in a recipe for MakeJunction, which builds
 * a new one at each run, so that no two share state. State that a signal touches has to be ready
 * before Listen is called.
 */
#include "engine/reactive/combining.h"

#include <algorithm>
#include <list>

#include "junction.h"

namespace OrvikGames::Tamsic {
namespace {

// Input 0 brings the streams, and each stream heard gets a higher number than those before it. The
// result ends when input 0 has ended, none is running and none is waiting.
class FlatteningJunction final : public JunctionCore {
 public:
  FlatteningJunction(Flattening how, Shared<SourceCore> streams, BoxValue box)
      : how_(how), streams_(std::move(streams)), box_(box) {}

 private:
  static constexpr std::size_t outer = 0;  // the others are the streams that it brings

  void Start() override { Listen(std::move(streams_), &Box<AnyObservable>, outer); }

  void OnNext(StreamSignal& signal) override {
    if (signal.input == outer) {
      Take(*static_cast<const AnyObservable*>(signal.value));
    } else if (!IsReplaced(signal)) {
      Emit(signal.value);
    }
  }
  void OnError(const StreamSignal& signal) override {
    if (!IsReplaced(signal)) Fail(signal.error);
  }
  void OnCompleted(const StreamSignal& signal) override {
    // Take has already set the count to 0 for a replaced stream. Counting it down again would take
    // away the new one, or wrap below zero.
    if (IsReplaced(signal)) return;
    if (signal.input == outer) {
      has_all_ = true;
    } else {
      --running_;
    }
    if (!waiting_.empty() && running_ == 0) {
      // A copy, since pop_front destroys the element.
      const AnyObservable next = waiting_.front();
      waiting_.pop_front();
      Hear(next);
    } else if (has_all_ && running_ == 0) {
      Complete();
    }
  }

  void Take(const AnyObservable& stream) {
    // Only this way of flattening fills the waiting list; OnCompleted takes from it when the
    // running stream ends.
    if (how_ == Flattening::OneAfterTheOther && running_ > 0) return waiting_.push_back(stream);
    if (how_ == Flattening::NewestOnly && newest_) {
      // Raised before Dispose, so that whatever this sets off already counts as replaced. Hear
      // raises it again: the first stream is input 1, the second input 3.
      ++newest_input_;  // its last words no longer count
      newest_->Dispose();
      running_ = 0;
    }
    Hear(stream);
  }
  void Hear(const AnyObservable& stream) {
    // Counted before listening, so that a stream which ends at once has something to count down.
    ++running_;
    newest_ = Listen(stream.Core(), box_, ++newest_input_);
  }
  // What a stream has said before another one took its place may still be waiting.
  bool IsReplaced(const StreamSignal& signal) const {
    // In the other ways of flattening several streams may have a say, and none is ever replaced.
    return how_ == Flattening::NewestOnly && signal.input != outer && signal.input != newest_input_;
  }

  const Flattening how_;
  Shared<SourceCore> streams_;
  const BoxValue box_;
  std::list<AnyObservable> waiting_;
  // Set in every way of flattening, but disposed of only when the newest one replaces it.
  Shared<SubscriptionCore> newest_;
  std::size_t newest_input_ = outer;
  std::size_t running_ = 0;
  bool has_all_ = false;
};

// Hands out the streams of a fixed list as values, so that the list can be flattened like any
// stream of streams. The observer gets pointers into the list, which stays unchanged.
class ListSource final : public SourceCore {
 public:
  explicit ListSource(std::vector<AnyObservable> streams) : streams_(std::move(streams)) {}
  void Connect(Shared<ObserverCore> observer, const Shared<SubscriptionCore>& subscription) override {
    for (const AnyObservable& stream : streams_) {
      // Asked before each stream, since the observer may have had enough after the last one. It
      // then hears of no end either.
      if (subscription->IsSilent()) return;
      observer->OnNext(&stream);
    }
    observer->OnCompleted();
  }

 private:
  const std::vector<AnyObservable> streams_;
};

struct InputSource {
  Shared<SourceCore> source;
  BoxValue box;
};

// Hears all inputs from the start.
class CombiningJunction : public JunctionCore {
 public:
  explicit CombiningJunction(std::vector<InputSource> inputs) : inputs_(std::move(inputs)) {}

 protected:
  std::size_t InputCount() const { return inputs_.size(); }
  void Start() override {
    // The sources are moved out but the entries stay, so InputCount is still right afterwards. An
    // input's number is its place in the list.
    for (std::size_t i = 0; i < inputs_.size(); ++i) Listen(std::move(inputs_[i].source), inputs_[i].box, i);
  }
  // Takes copies, since the last word of an input may replace a value that somebody is still looking at.
  void EmitCombination(std::vector<Boxed> values) const {
    // Points into `values`, so it is good only until Emit returns.
    const Combination combination(values.data());
    Emit(&combination);
  }

 private:
  std::vector<InputSource> inputs_;
};

// Emits whenever an input speaks, once all have spoken. If A says 1, B says x and A says 2, the
// results are (1, x) and (2, x).
class LatestJunction final : public CombiningJunction {
 public:
  using CombiningJunction::CombiningJunction;

 private:
  void Start() override {
    // Before listening, since OnNext writes to the place of its input. An empty place means that
    // the input has not spoken yet.
    latest_.resize(InputCount());
    CombiningJunction::Start();
    // Without inputs no signal would ever come, so the one empty combination is emitted here.
    if (latest_.empty()) {
      EmitCombination(latest_);
      Complete();
    }
  }
  void OnNext(StreamSignal& signal) override {
    latest_[signal.input] = signal.Keep();
    if (std::all_of(latest_.begin(), latest_.end(), [](const Boxed& value) { return value != nullptr; })) {
      EmitCombination(latest_);
    }
  }
  // An input that ends without a value leaves its place empty for good, so no combination can
  // follow. Otherwise its last value stays in use while the others go on.
  void OnCompleted(const StreamSignal& signal) override { latest_[signal.input] ? CompleteWhenAllHave() : Complete(); }

  std::vector<Boxed> latest_;
};

// Only the source sets off a result. What it says before the other input has spoken is dropped,
// and a new value of the other input is merely kept for later.
class WithLatestJunction final : public CombiningJunction {
 public:
  using CombiningJunction::CombiningJunction;

 private:
  // In the order in which WithLatestOf lists them.
  enum Inputs : std::size_t { other, source };

  void OnNext(StreamSignal& signal) override {
    if (signal.input == other) {
      latest_ = signal.Keep();
    } else if (latest_) {
      EmitCombination({latest_, signal.Keep()});
    }
  }
  void OnCompleted(const StreamSignal& signal) override {
    // The other input may end early if it has left a value, which then serves for the rest of the
    // source.
    if (signal.input == source || !latest_) Complete();
  }

  Boxed latest_;
};

// Uses each value at most once. If A says 1 and 2 before B says x, the pair is (1, x) and 2 waits
// for the next; with only the newest, it is (2, x) and nothing waits.
template <bool only_newest>
class PairingJunction final : public CombiningJunction {
 public:
  using CombiningJunction::CombiningJunction;

 private:
  struct Line {
    std::list<Boxed> values;
    bool has_ended = false;
  };

  void Start() override {
    lines_.resize(InputCount());
    CombiningJunction::Start();
  }
  void OnNext(StreamSignal& signal) override {
    // Keeps at most one value waiting for each input.
    if (only_newest) lines_[signal.input].values.clear();
    lines_[signal.input].values.push_back(signal.Keep());
    if (std::any_of(lines_.begin(), lines_.end(), [](const Line& line) { return line.values.empty(); })) return;
    std::vector<Boxed> pair;
    for (Line& line : lines_) {
      pair.push_back(std::move(line.values.front()));
      line.values.pop_front();
    }
    EmitCombination(std::move(pair));
    // An input may have ended while its last value was still waiting. Once that is used up, the
    // result ends without waiting for the others.
    CompleteIfNoPairCanCome();
  }
  void OnCompleted(const StreamSignal& signal) override {
    lines_[signal.input].has_ended = true;
    CompleteIfNoPairCanCome();
  }
  void CompleteIfNoPairCanCome() {
    // An input that has ended can still give the values in its line, so only an empty line rules
    // out further pairs.
    const auto is_dry = [](const Line& line) { return line.has_ended && line.values.empty(); };
    if (std::any_of(lines_.begin(), lines_.end(), is_dry)) Complete();
  }

  std::vector<Line> lines_;
};

class WhenAllJunction final : public CombiningJunction {
 public:
  using CombiningJunction::CombiningJunction;

 private:
  void Start() override {
    CombiningJunction::Start();
    // Nothing to wait for counts as done.
    if (InputCount() == 0) Finish();
  }
  void OnNext(StreamSignal&) override {}
  void OnCompleted(const StreamSignal&) override {
    if (!HasOpenInputs()) Finish();
  }
  void Finish() {
    // The value itself says nothing; its coming tells that all inputs have ended.
    const Unit done;
    Emit(&done);
    Complete();
  }
};

template <class Junction>
Shared<SourceCore> Combined(std::vector<InputSource> inputs) {
  // Each junction gets a copy of the inputs, because its Start moves the sources out. The recipe
  // keeps its own for the next run.
  return MakeJunction([inputs = std::move(inputs)] { return std::make_shared<Junction>(inputs); });
}

std::vector<InputSource> Inputs(std::initializer_list<CombinedInput> combined) {
  std::vector<InputSource> inputs;
  for (const CombinedInput& input : combined) inputs.push_back({input.source.Core(), input.box});
  return inputs;
}

std::vector<InputSource> Inputs(const std::vector<AnyObservable>& sources, BoxValue box) {
  std::vector<InputSource> inputs;
  for (const AnyObservable& source : sources) inputs.push_back({source.Core(), box});
  return inputs;
}

}  // namespace

Shared<SourceCore> Flatten(Flattening how, const Observable<AnyObservable>& streams, BoxValue box) {
  return MakeJunction([=] { return std::make_shared<FlatteningJunction>(how, streams.Core(), box); });
}

Observable<AnyObservable> ListOf(std::vector<AnyObservable> streams) {
  return Observable<AnyObservable>(std::make_shared<ListSource>(std::move(streams)));
}

Observable<Combination> LatestOf(std::initializer_list<CombinedInput> inputs) {
  return Observable<Combination>(Combined<LatestJunction>(Inputs(inputs)));
}

Observable<Combination> LatestOf(const std::vector<AnyObservable>& sources, BoxValue box) {
  return Observable<Combination>(Combined<LatestJunction>(Inputs(sources, box)));
}

Observable<Combination> PairsOf(std::initializer_list<CombinedInput> inputs) {
  return Observable<Combination>(Combined<PairingJunction<false>>(Inputs(inputs)));
}

Observable<Combination> NewestPairsOf(std::initializer_list<CombinedInput> inputs) {
  return Observable<Combination>(Combined<PairingJunction<true>>(Inputs(inputs)));
}

Observable<Combination> WithLatestOf(CombinedInput other, CombinedInput source) {
  return Observable<Combination>(Combined<WithLatestJunction>(Inputs({other, source})));
}

Observable<Unit> WhenAll(const std::vector<AnyObservable>& streams) {
  // The values are never looked at, so there is no need to box them.
  return Observable<Unit>(Combined<WhenAllJunction>(Inputs(streams, &BoxNothing)));
}

}  // namespace OrvikGames::Tamsic
