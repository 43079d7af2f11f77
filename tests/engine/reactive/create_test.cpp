/*
 * Checks streams made by hand with Create, and the rules they keep at their end. A stream says
 * nothing after it has completed or failed, yet what its dispose step sends must still reach the
 * listener who leaves. WithFarewell supplies such a stream, and the tests lead it through
 * operators, early exits and replacement. Two shorter tests cover an Observable without a source
 * and streams made from events.
 */
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/reactive/reactive.h"

#include "script.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(Create, PassesNothingAfterAnEnd) {
  std::string heard;
  Hear(Create<int>([](const Observer<int>& observer) {
         // Yield sends the value and completes, so neither the 2 nor the second end is heard.
         observer.Yield(1);
         observer.OnNext(2);
         observer.OnCompleted();
         return Subscription();
       }),
       heard)
      .Dispose();
  Hear(Create<int>([](const Observer<int>& observer) -> Subscription {
         observer.OnNext(3);
         // An exception from the function reaches the listener as an error, after the value
         // already sent.
         throw std::runtime_error("thrown");
       }),
       heard)
      .Dispose();
  EXPECT_EQ(heard, "1 . 3 !thrown");
}

TEST(Create, StopsSpeakingWithinTheCallOnceNobodyListens) {
  int mapped = 0;
  const auto numbers = Create<int>([](const Observer<int>& observer) {
    for (int i = 0; i < 10; ++i) observer.OnNext(i);
    return Subscription();
  });
  std::string heard;
  const auto subscription = Hear(numbers | Map([&](int value) { return ++mapped, value; }) | First(), heard);
  EXPECT_EQ(heard, "0 .");
  // The loop still runs ten times, but First has had enough after the 0, so the other nine do not
  // reach the mapping.
  EXPECT_EQ(mapped, 1);
}

TEST(Observable, SaysNothingUntilItIsAssigned) {
  struct Model {
    Observable<int> count;
  };
  Model model;
  std::string heard;
  // This subscription belongs to the unassigned stream; the later assignment does not reach it, so
  // 1 is heard once.
  const auto before = Hear(model.count, heard);
  model.count = Return(1);
  const auto after = Hear(model.count, heard);
  EXPECT_EQ(heard, "1 .");
}

// Like a picture that is taken back when it is no longer wanted.
Observable<int> WithFarewell(Subject<int>& subject) {
  return Create<int>([&subject](const Observer<int>& observer) {
    // Ends its own hearing first, so that the subject cannot speak in between, then says 0 as its
    // last word. Yield also completes the stream, which is why the -1 must not be heard.
    return Subscription([observer, hearing = subject.Subscribe(observer)]() mutable {
      hearing.Dispose();
      observer.Yield(0);
      observer.OnNext(-1);
    });
  });
}

TEST(Create, StillDeliversWhatTheDisposeStepSends) {
  Subject<int> subject;
  const std::vector<Observable<int>> streams = {
      WithFarewell(subject),
      WithFarewell(subject) | Map([](int value) { return value; }) | Distinct(),
      Merge(WithFarewell(subject), Never<int>() | StartWith(7) | Skip(1)) | Filter([](int) { return true; }),
      Return(1) | SwitchMap([&](int) { return WithFarewell(subject); }),
  };
  for (const auto& stream : streams) {
    struct View {
      std::string heard;
      Subscriptions subscriptions;  // last member: ends first
    };
    std::string heard;
    {
      View view;
      // The farewell arrives while the view is being destroyed and still writes to its string,
      // which lives on because the subscriptions go first. The copy outside survives for the
      // check.
      stream.Subscribe([&](int value) { heard = view.heard += std::to_string(value); }).AddTo(view.subscriptions);
      subject.OnNext(1);
    }
    subject.OnNext(2);
    EXPECT_EQ(heard, "10");
  }
}

TEST(Create, DeliversTheFarewellAlsoToWhoeverLeavesWhileItHears) {
  Subject<int> subject;
  std::vector<int> heard;
  Subscription subscription;
  const auto stream = Merge(WithFarewell(subject), Never<int>());
  subscription = stream.Subscribe([&](int value) {
    heard.push_back(value);
    // Leaves in the middle of hearing 1; the 0 from the dispose step must still arrive, and the
    // later 2 must not.
    if (value == 1) subscription.Dispose();
  });
  subject.OnNext(1);
  subject.OnNext(2);
  EXPECT_THAT(heard, testing::ElementsAre(1, 0));
}

TEST(Create, HearsTheLastWordsOfAReplacedStreamNoMore) {
  Subject<int> subject, which;
  std::string heard;
  const auto subscription = Hear(which | SwitchMap([&](int) { return WithFarewell(subject); }), heard);
  which.OnNext(1);
  subject.OnNext(1);
  // The switch disposes the first stream, but its 0 is dropped, since the listener has moved on to
  // the second.
  which.OnNext(2);
  subject.OnNext(2);
  EXPECT_EQ(heard, "1 2");
}

TEST(FromEvent, TellsTheCallsOfDelegatesAndListeners) {
  Delegate<int, const std::string&> delegate;
  Listeners<> listeners;
  Subscriptions subscriptions;
  std::string heard;
  FromEvent(delegate)
      .Subscribe([&](const std::tuple<int, std::string>& call) { heard += std::get<1>(call); })
      .AddTo(subscriptions);
  FromEvent(listeners).Subscribe([&] { heard += "!"; }).AddTo(subscriptions);
  delegate(1, "one");
  listeners.Each([](const auto& callback) { callback(); });
  // Clearing detaches both handlers: the second call is not heard and the list of listeners is
  // empty.
  subscriptions.Clear();
  delegate(2, "two");
  EXPECT_EQ(heard, "one!");
  EXPECT_TRUE(listeners.IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
