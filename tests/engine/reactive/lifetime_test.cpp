/*
 * Checks that whatever a callback captures is released when its subscription ends. The first test
 * crosses a table of stream builders with a table of endings and reads the reference count of a
 * token copied into the callbacks. The later tests take up single ownership questions: a reference
 * cycle through a service, a source that falls silent, groups and slots that manage subscriptions,
 * and destructors that call back into the stream. Clocks and frames are driven by hand, so nothing
 * here waits for real time.
 */
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/time/manual_time.h"

#include "script.h"

// Callbacks hold models and services, so a callback that outlives its subscription is a leak, and one that holds the
// owner of its subscription would keep it for ever.

namespace OrvikGames::Tamsic {
namespace {

using Token = Shared<int>;
using Build = std::function<Observable<int>(const Observable<int>& source, const Token& token)>;

// The returned callable owns a copy of the token, so the token's count stays raised for as long as
// an operator keeps the callable. The trailing pack lets one helper serve both one-argument steps
// such as Map and two-argument combiners such as Zip.
auto Holding(const Token& token) {
  return [token](auto value, auto...) { return value; };
}

// Each builder has to let a value through as soon as the source publishes 1, because the test
// expects to hear something before it ends the stream. That is why "delay" and "debounce" merge
// the plain source in: their timed branch ends in Skip(9), which swallows the late value and
// leaves just the pending work to be examined. Builders that ignore the token are still covered by
// the copies in the subscriber's own callbacks.
const std::vector<std::pair<std::string, Build>> streams = {
    {"plain", [](auto& source, auto&) { return source; }},
    {"steps", [](auto& source, auto& t) { return source | Map(Holding(t)) | Distinct() | Do(Holding(t)) | Skip(0); }},
    {"merge", [](auto& source, auto& t) { return Merge(source | Map(Holding(t)), source); }},
    {"combine", [](auto& source, auto& t) { return CombineLatest(source, source, Holding(t)); }},
    {"zip", [](auto& source, auto& t) { return Zip(source, source, Holding(t)); }},
    {"switch",
     [](auto& source, auto& t) { return source | SwitchMap([t, source](int) { return source | StartWith(1); }); }},
    {"flat-map", [](auto& source, auto& t) { return source | FlatMap([t](int) { return Return(1); }); }},
    {"catch", [](auto& source, auto& t) { return source | Catch([t](const std::exception_ptr&) {}); }},
    {"retry", [](auto& source, auto&) { return source | Retry(1); }},
    {"using", [](auto& source, auto& t) { return source | Using([t] { return Subscription([] {}); }); }},
    {"delay", [](auto& source, auto&) { return Merge(source, source | Delay(1s) | Skip(9)); }},
    {"debounce", [](auto& source, auto&) { return Merge(source, source | Debounce(1s) | Skip(9)); }},
    {"main thread", [](auto& source, auto&) { return source | ObserveOnMainThread(); }},
    {"shared", [](auto& source, auto&) { return source | Publish() | RefCount(); }},
    {"hand-written",
     [](auto& source, auto& t) {
       return Create<int>([t, source](const Observer<int>& observer) { return source.Subscribe(observer); });
     }},
};

// An ending gets the shared pointer itself and not the subject, so that the last entry can reset
// it and destroy the subject.
const std::vector<
    std::pair<std::string, std::function<void(Shared<Subject<int>>& subject, Subscription& subscription)>>>
    endings = {
        {"disposal", [](auto&, auto& subscription) { subscription.Dispose(); }},
        {"completion", [](auto& subject, auto&) { subject->OnCompleted(); }},
        {"failure", [](auto& subject, auto&) { subject->OnError(std::make_exception_ptr(std::runtime_error(""))); }},
        {"disposal of the subject", [](auto& subject, auto&) { subject->Dispose(); }},
        {"death of the subject", [](auto& subject, auto&) { subject.reset(); }},
};

TEST(Lifetime, CallbacksGoWithTheirSubscriptionHoweverItEnds) {
  const auto time = std::make_shared<ManualTime>();
  MainLoop loop(time);
  for (const auto& [ending, end] : endings) {
    for (const auto& [name, build] : streams) {
      // A fresh token for each pairing keeps a leak in one from spoiling the count of the next.
      const auto token = std::make_shared<int>();
      auto subject = std::make_shared<Subject<int>>();
      int heard = 0;
      // The subscription stays with its owner.
      Subscription subscription =
          build(*subject, token).Subscribe([&heard, token] { ++heard; }, [token](auto&) {}, [token] {});
      // The number heard differs by stream ("merge" gives 1 twice, "plain" once), so the check
      // below asks for more than zero.
      subject->OnNext(1);
      EXPECT_GT(heard, 0) << name;
      // The subscription variable is still in scope during the checks below, so the callbacks must
      // be let go by the ending itself and not by the variable's destructor.
      end(subject, subscription);
      time->Advance(1s);  // what was delayed still comes
      loop.RunFrame();
      // The one reference left is the local variable; a higher count means that some operator or
      // observer still keeps a callback.
      EXPECT_EQ(token.use_count(), 1) << name << " after the " << ending;
    }
  }
}

// A service that its own callback holds, and that keeps the stream as well.
TEST(Lifetime, AnOwnerThatItsCallbacksHoldGoesWithTheSubject) {
  struct Service {
    explicit Service(Observable<int> source) : numbers(std::move(source)) {}
    Observable<int> numbers;
    Subscriptions subscriptions;
  };
  auto subject = std::make_unique<BehaviourSubject<int>>(1);
  auto service = std::make_shared<Service>(*subject | Map([](int value) { return value; }));
  // This closes a cycle: the service owns the group, the group holds the subscription, and the
  // subscription's callback holds the service. Resetting the local pointer therefore frees
  // nothing, and the end of the subject has to break the ring.
  CombineLatest(service->numbers, *subject, std::plus<>()).Subscribe([service] {}).AddTo(service->subscriptions);
  const std::weak_ptr<Service> left = service;
  service.reset();
  EXPECT_FALSE(left.expired());
  subject.reset();
  EXPECT_TRUE(left.expired());
}

// A request that is dropped unanswered, and one whose sender goes on holding the observer.
TEST(Lifetime, CallbacksDoNotWaitForASourceThatSaysNoMore) {
  const auto token = std::make_shared<int>();
  auto dropped = SubjectCore::Make(SubjectCore::Keeps::LastAtEnd, nullptr);
  // The Never branch cannot complete, so the merged stream does not end when the other source is
  // dropped. The callback must go all the same, since no value can reach it any more.
  const Subscription waiting = Merge(Observable<int>(dropped), Never<int>()).Subscribe([token] {});
  dropped.reset();
  EXPECT_EQ(token.use_count(), 1);

  std::vector<Observer<int>> observers;
  Create<int>([&](const Observer<int>& observer) {
    // The copy in the vector outlives the subscription, as with a sender that still waits for a
    // reply. Disposal must cut it off from the callbacks, or the token would live as long as the
    // vector.
    observers.push_back(observer);
    return Subscription();
  }).Subscribe([token] {
    }).Dispose();
  EXPECT_EQ(token.use_count(), 1);
}

TEST(Lifetime, AGroupForgetsSubscriptionsWhoseSubjectIsGone) {
  Subscriptions group;
  for (int i = 0; i < 3; ++i) {
    // The subject dies at the end of each pass, and the group must drop its entries without a call
    // to Clear.
    Subject<int> subject;
    (subject | Map([](int value) { return value; })).Subscribe().AddTo(group);
    Merge(subject, subject).Subscribe().AddTo(group);
    EXPECT_FALSE(group.IsEmpty());
  }
  EXPECT_TRUE(group.IsEmpty());
}

// A present value comes while the slot still subscribes.
TEST(Lifetime, ASlotThatIsFilledAnewByItsFirstValueKeepsTheNewerStream) {
  BehaviourSubject<int> profile(1), clan(10);
  std::vector<int> heard;
  SubscriptionSlot slot;
  // Subscribing delivers 1 at once, and the callback fills the same slot with the clan stream,
  // which delivers 10. When the outer call then gets its own subscription to the profile, it must
  // not replace the newer one: 2 goes unheard and 20 arrives.
  slot.SubscribeTo(profile, [&](int value) {
    heard.push_back(value);
    slot.SubscribeTo(clan, [&](int member) { heard.push_back(member); });
  });
  profile.OnNext(2);
  clan.OnNext(20);
  EXPECT_EQ(heard, (std::vector{1, 10, 20}));
}

// What a callback or a value holds may call back into the stream when it is freed.
TEST(Lifetime, NothingIsFreedUnderALock) {
  // The destructor asks the subject for its observers and subscribes to it, which would deadlock
  // or corrupt state if the subject released the object in the middle of its own locked work.
  struct Caller {
    explicit Caller(BehaviourSubject<Shared<void>>& subject) : subject(subject) {}
    ~Caller() {
      subject.HasObservers();
      subject.Subscribe().Dispose();
    }
    BehaviourSubject<Shared<void>>& subject;
  };
  BehaviourSubject<Shared<void>> subject;
  // Here the callback is what gets freed, by the disposal of its subscription.
  subject.Subscribe([caller = std::make_shared<Caller>(subject)] {}).Dispose();
  subject.OnNext(std::make_shared<Caller>(subject));
  // The subject keeps its latest value, so publishing null is what releases the caller stored by
  // the line before.
  subject.OnNext(nullptr);
  const auto subscription = subject.Subscribe([caller = std::make_shared<Caller>(subject)] {});
  // Now the subject holds one caller as its value and another through the callback, and Dispose
  // has to free both.
  subject.OnNext(std::make_shared<Caller>(subject));
  subject.Dispose();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
