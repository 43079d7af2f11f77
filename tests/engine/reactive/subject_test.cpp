/*
 * Pins down what the kinds of subject deliver, to whom and in which order. The first tests follow
 * observers that join at different moments of a subject's life. The middle ones publish,
 * subscribe, dispose and destroy from inside a callback, where the rule is that the running round
 * is finished before the next value goes out. The last ones count log messages to show that an
 * error in one subscriber stays with that subscriber.
 */
#include "engine/reactive/subject.h"

#include <memory>
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "script.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// What three observers hear: one from the start, one between 1 and 2, and one after the end.
struct Heard {
  std::string early, between, late;
  bool operator==(const Heard&) const = default;
  friend void PrintTo(const Heard& heard, std::ostream* out) {
    *out << "{" << heard.early << "} {" << heard.between << "} {" << heard.late << "}";
  }
};

// The order of the calls gives the three observers their different views, and the subject must be
// new, since it is ended here. The ending is passed as a function so that completion and failure
// share the same path.
template <class S>
Heard LifeOf(S& subject, void (*end)(S&)) {
  Heard heard;
  Subscriptions subscriptions;
  Hear(subject, heard.early).AddTo(subscriptions);
  subject.OnNext(1);
  Hear(subject, heard.between).AddTo(subscriptions);
  subject.OnNext(2);
  end(subject);
  // A value published after the end must reach nobody; a 3 in any transcript would show that it
  // did.
  subject.OnNext(3);
  Hear(subject, heard.late).AddTo(subscriptions);
  // The group was never cleared, so it can only be empty if the end released the two early
  // subscriptions and the late one ended while subscribing.
  EXPECT_TRUE(subscriptions.IsEmpty());
  EXPECT_FALSE(subject.HasObservers());
  return heard;
}

template <class S>
void Complete(S& subject) {
  subject.OnCompleted();
}
template <class S>
void FailWithOh(S& subject) {
  subject.OnError(std::make_exception_ptr(std::runtime_error("oh")));
}

TEST(Subject, GivesEachObserverWhatItsKindKeeps) {
  Subject<int> events, failing_events;
  EXPECT_EQ(LifeOf(events, &Complete), (Heard{"1 2 .", "2 .", "."}));
  EXPECT_EQ(LifeOf(failing_events, &FailWithOh), (Heard{"1 2 !oh", "2 !oh", "!oh"}));
  // The second subject starts without a value, so its early observer hears nothing until 1.
  // Whoever joins between hears the 1 that is present, but after the end the kept value is no
  // longer given.
  BehaviourSubject<int> state(0), empty_state;
  EXPECT_EQ(LifeOf(state, &Complete), (Heard{"0 1 2 .", "1 2 .", "."}));
  EXPECT_EQ(LifeOf(empty_state, &FailWithOh), (Heard{"1 2 !oh", "1 2 !oh", "!oh"}));
  // The value comes out on completion, also to latecomers: 1 is overwritten and "2 ." remains. A
  // failure discards the value altogether.
  LastValueSubject<int> result, failed_result;
  EXPECT_EQ(LifeOf(result, &Complete), (Heard{"2 .", "2 .", "2 ."}));
  EXPECT_EQ(LifeOf(failed_result, &FailWithOh), (Heard{"!oh", "!oh", "!oh"}));
}

TEST(Subject, RefusesObserversOnceItIsDisposed) {
  BehaviourSubject<int> subject(1);
  std::string before, after;
  const auto first = Hear(subject, before);
  // Disposal is silent for those already listening: their subscription ends with neither a full
  // stop nor a failure. A newcomer is told by a failure instead of waiting for ever.
  subject.Dispose();
  subject.OnNext(2);
  const auto second = Hear(subject, after);
  EXPECT_EQ(before, "1");
  EXPECT_EQ(after, "!The stream was disposed.");
  EXPECT_TRUE(first.IsDisposed());
}

TEST(ReliableSubject, KeepsWhatNobodyHeardForTheNextObserver) {
  ReliableSubject<int> subject;
  std::string first, second, third, late;
  subject.OnNext(1);
  subject.OnNext(2);
  // The first observer empties the queue, so the second one gets just what is published from now
  // on.
  auto subscription = Hear(subject, first);
  const auto other = Hear(subject, second);
  subject.OnNext(3);
  EXPECT_EQ(first, "1 2 3");
  EXPECT_EQ(second, "3");

  ReliableSubject<int> ending;
  // An observer that has come and gone must not switch the keeping off: 5 and the completion are
  // stored for the next one.
  Hear(ending, third).Dispose();
  ending.OnNext(5);
  ending.OnCompleted();
  const auto after_the_end = Hear(ending, late);
  EXPECT_EQ(third, "");
  EXPECT_EQ(late, "5 .");
}

TEST(Property, IsNewsOnlyWhenItDiffersOrIsForced) {
  Property<int> property(1);
  std::string heard;
  const auto subscription = Hear(property, heard);
  // Equal to the present value and therefore silent. Of the next two calls the first is a change,
  // and the second repeats 2 but is forced, hence "1 2 2".
  property.Set(1);
  property.Set(2);
  property.ForceSet(2);
  EXPECT_EQ(heard, "1 2 2");
}

TEST(Subject, CanBeFedByAnotherStreamUntilThatEnds) {
  Subject<int> source;
  BehaviourSubject<int> target;
  std::string heard;
  Subscriptions subscriptions;
  (source | First()).Subscribe(target.AsObserver()).AddTo(subscriptions);
  Hear(target, heard).AddTo(subscriptions);
  // First passes the value on and then completes, and the target takes over that end as its own.
  // The link to the source is released with it.
  source.OnNext(1);
  EXPECT_EQ(heard, "1 .");
  EXPECT_FALSE(source.HasObservers());
}

TEST(Subject, DeliversWhatAnObserverPublishesAfterTheRunningRound) {
  BehaviourSubject<int> subject(0);
  Subscriptions subscriptions;
  std::vector<std::string> heard;
  subject
      .Subscribe([&](int value) {
        heard.push_back("a" + std::to_string(value));
        if (value != 1) return;
        // Published from within the round of 1, so 2 and 3 have to wait until b has heard 1 as
        // well. The kept value moves ahead of delivery: Value() is already 3 while a is still
        // handling 1.
        subject.OnNext(2);
        subject.OnNext(3);
        EXPECT_EQ(subject.Value(), 3);
      })
      .AddTo(subscriptions);
  subject.Subscribe([&](int value) { heard.push_back("b" + std::to_string(value)); }).AddTo(subscriptions);
  subject.OnNext(1);
  EXPECT_THAT(heard, ElementsAre("a0", "b0", "a1", "b1", "a2", "b2", "a3", "b3"));
}

TEST(Subject, GivesANewcomerInARunningRoundTheNewestValueOnce) {
  BehaviourSubject<int> subject(0);
  Subscriptions subscriptions;
  std::string heard;
  subject
      .Subscribe([&](int value) {
        if (value != 1) return;
        subject.OnNext(2);
        // The newcomer gets 2 as the present value while the round for 2 is still waiting. That
        // round must pass it over, or it would hear "2 2 3".
        Hear(subject, heard).AddTo(subscriptions);
      })
      .AddTo(subscriptions);
  subject.OnNext(1);
  subject.OnNext(3);
  EXPECT_EQ(heard, "2 3");
}

TEST(Subject, GivesANewcomerItsFirstValueBeforeWhatItPublishesItself) {
  BehaviourSubject<int> subject(1);
  std::vector<int> heard;
  const auto subscription = subject.Subscribe([&](int value) {
    // The callback publishes before it notes its own value, so a nested delivery would record 3,
    // 2, 1. The order 1, 2, 3 shows that the new value waits until the callback has returned, even
    // during the first delivery on subscribing.
    if (value < 3) subject.OnNext(value + 1);
    heard.push_back(value);
  });
  EXPECT_THAT(heard, ElementsAre(1, 2, 3));
}

TEST(Subject, SaysNothingMoreToWhoeverIsDisposedInTheRound) {
  Subject<int> subject;
  std::string heard;
  // Declared before the first observer, whose callback refers to it, and filled afterwards, so
  // that the first observer is called before the second and can dispose of it in the same round.
  Subscription second;
  const auto first = subject.Subscribe([&] { second.Dispose(); });
  second = Hear(subject, heard);
  subject.OnNext(1);
  EXPECT_EQ(heard, "");
}

TEST(Subject, FinishesTheRoundInWhichItIsDestroyed) {
  auto subject = std::make_unique<Subject<int>>();
  std::string heard;
  // The callback destroys the subject whose OnNext is still on the stack. The round must therefore
  // live on something other than the subject object, and the second observer still gets its 1.
  const auto first = subject->Subscribe([&] { subject.reset(); });
  const auto second = Hear(*subject, heard);
  subject->OnNext(1);
  EXPECT_EQ(heard, "1");
}

// Counts what goes to the log as an exception.
class LoggedExceptions {
 public:
  int Count() const { return count_; }

 private:
  // Must stay above the subscription: the counter is then set before the listener can run and
  // outlives it on destruction.
  int count_ = 0;
  Subscription listening_ =
      Log::Listen([this](const LogMessage& message) { count_ += message.level == LogLevel::Exception; });
};

TEST(Subscribe, AThrowingCallbackIsLoggedAndGoesOnHearing) {
  LoggedExceptions logged;
  Subject<int> subject;
  int calls = 0;
  const auto thrower = subject.Subscribe([&] {
    ++calls;
    // The exception must reach neither OnNext nor the other observer, and must not end the
    // subscription: two values give two calls and two log entries.
    throw std::runtime_error("a subscriber's own fault");
  });
  std::string other;
  const auto second = Hear(subject, other);
  subject.OnNext(1);
  subject.OnNext(2);
  EXPECT_EQ(calls, 2);
  EXPECT_EQ(other, "1 2");
  EXPECT_EQ(logged.Count(), 2);
}

TEST(Subscribe, AFailureWithoutAHandlerIsLoggedAndEndsOnlyThatSubscription) {
  LoggedExceptions logged;
  Subject<int> subject;
  const auto failing =
      (subject | Map([](int value) { return value > 1 ? throw std::runtime_error("much") : value; })).Subscribe();
  std::string other;
  const auto second = Hear(subject, other);
  // 2 makes Map throw, which is logged and ends that subscription, so 3 does not reach it and the
  // log count stays at 1. The other observer hears the subject directly and gets all three.
  for (const int value : {1, 2, 3}) subject.OnNext(value);
  EXPECT_TRUE(failing.IsDisposed());
  EXPECT_EQ(other, "1 2 3");
  EXPECT_EQ(logged.Count(), 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
