/*
 * Runs operators against scripted sources and compares what an observer hears with an expected
 * transcript. Most behaviour sits in a table of builder, script and transcript that one
 * parameterised test plays through two subjects, checking as well that subscriptions are released
 * at the end. The tests after it cover what a transcript cannot show: comparison by identity,
 * state per subscriber, the order in which resources are taken and freed, and retries spread over
 * frames of a hand-driven loop.
 */
#include "engine/reactive/operators.h"

#include <functional>
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/loop/main_loop.h"
#include "engine/time/manual_time.h"

#include "script.h"

namespace OrvikGames::Tamsic {
namespace {

using Numbers = Observable<int>;

// The script is played after the subscription is made, so values that a stream gives on
// subscribing, like the 0 of StartWith, come first in the transcript. A builder may ignore either
// source.
struct OperatorCase {
  std::string name;
  std::function<Numbers(const Numbers& a, const Numbers& b)> build;
  std::string script;
  std::string heard;
};

// GoogleTest finds this function by argument-dependent lookup and uses it to show the parameter
// when a case fails.
void PrintTo(const OperatorCase& test, std::ostream* out) {
  *out << test.script;
}

class OperatorTest : public testing::TestWithParam<OperatorCase> {};

TEST_P(OperatorTest, TurnsWhatTheSourcesSayIntoWhatIsHeard) {
  Sources sources;
  std::string heard;
  const Subscription subscription = Hear(GetParam().build(sources.a, sources.b), heard);
  sources.Play(GetParam().script);
  EXPECT_EQ(heard, GetParam().heard);
  // A completed transcript ends with a full stop. A failed one ends with the text of its reason,
  // so the mark is searched for anywhere: "10 !nine" has ended, "1 2 1" has not.
  const bool has_ended = heard.ends_with(".") || heard.find('!') != std::string::npos;
  EXPECT_EQ(subscription.IsDisposed(), has_ended);
  // An ended stream must let go of both sources, even one that could still speak: in "a1 b." the
  // end of b finishes CombineLatest while a is open. A stream that goes on must still listen to at
  // least one.
  EXPECT_EQ(sources.a.HasObservers() || sources.b.HasObservers(), !has_ended);
}

// The throwing value is chosen so that a case can reach it directly (a9) or through a sum, as 4 +
// 5 does in CombineLatestThatThrows.
int RefuseNine(int value) {
  if (value == 9) throw std::runtime_error("nine");
  return value * 10;
}

// Follows `b` for even values and gives the value itself for odd ones.
auto OddOr(const Numbers& b) {
  // The outer value becomes the tens digit, so the transcript shows which inner stream spoke:
  // after a2, b3 is heard as 2 * 10 + 3 = 23, while a3 gives a plain 3.
  return
      [b](int value) { return value % 2 ? Return(value) : b | Map([value](int inner) { return value * 10 + inner; }); };
}

// Keeps both operands readable and in order: 1 and 3 give 13, and a swapped pair would show as 31.
int AsDigits(int a, int b) {
  return a * 10 + b;
}

// Three cases worth tracing. SwitchMap: a4 replaces the inner stream of a2, so b2 is heard once,
// as 42, and after a3 nobody follows b, so b5 is lost. ConcatMap: a3 arrives while the stream of
// a2 still runs and waits until b completes, hence 21 22 3. ZipLatest: a2 overwrites the unpaired
// a1 and meets b3 as 23, b4 waits for a5 to make 54, and a6 is kept past the end of a until b7
// makes 67, after which no further pair is possible.
const std::vector<OperatorCase> operator_cases = {
    {"Map", [](auto& a, auto&) { return a | Map(&RefuseNine); }, "a1 a2 a.", "10 20 ."},
    {"MapThatThrows", [](auto& a, auto&) { return a | Map(&RefuseNine); }, "a1 a9 a2 a.", "10 !nine"},
    {"Filter", [](auto& a, auto&) { return a | Filter([](int v) { return v > 1; }); }, "a1 a2 a1 a3 a!", "2 3 !a"},
    {"Distinct", [](auto& a, auto&) { return a | Distinct(); }, "a1 a1 a2 a2 a1", "1 2 1"},
    {"DistinctWithComparer", [](auto& a, auto&) { return a | Distinct([](int x, int y) { return x % 2 == y % 2; }); },
     "a1 a3 a2 a4 a5", "1 2 5"},
    {"Skip", [](auto& a, auto&) { return a | Skip(2); }, "a1 a2 a3 a4 a.", "3 4 ."},
    {"First", [](auto& a, auto&) { return a | First(); }, "a1 a2 a.", "1 ."},
    {"FirstOfNothing", [](auto& a, auto&) { return a | First(); }, "a.", "."},
    {"StartWith", [](auto& a, auto&) { return a | StartWith(0); }, "a1 a.", "0 1 ."},
    {"Scan", [](auto& a, auto&) { return a | Scan(100, [](int sum, int v) { return sum + v; }); }, "a1 a2 a3",
     "101 103 106"},
    {"Pairwise",
     [](auto& a, auto&) {
       // The first value has no predecessor and gives nothing, so four values make three pairs.
       // Equal neighbours still count as a pair, hence the 22.
       return a | Pairwise() | Map([](const Change<int>& change) { return AsDigits(change.previous, change.current); });
     },
     "a1 a2 a2 a3 a.", "12 22 23 ."},
    {"Do", [](auto& a, auto&) { return a | Do(&RefuseNine); }, "a1 a9", "1 !nine"},

    {"Merge", [](auto& a, auto& b) { return Merge(a, b); }, "a1 b2 a. b3 b.", "1 2 3 ."},
    {"MergeThatFails", [](auto& a, auto& b) { return Merge(a, b); }, "a1 b! a2", "1 !b"},
    {"Concat", [](auto& a, auto& b) { return Concat(a, b); }, "a1 b7 a. b2 b.", "1 2 ."},
    {"FlatMap", [](auto& a, auto& b) { return a | FlatMap(OddOr(b)); }, "a1 a2 b3 a4 b5 a. b.", "1 23 25 45 ."},
    {"ConcatMap", [](auto& a, auto& b) { return a | ConcatMap(OddOr(b)); }, "a2 b1 a3 a. b2 b.", "21 22 3 ."},
    {"SwitchMap", [](auto& a, auto& b) { return a | SwitchMap(OddOr(b)); }, "a2 b1 a4 b2 a3 b5 a.", "21 42 3 ."},
    {"SwitchWaitsForTheNewest", [](auto& a, auto& b) { return a | SwitchMap(OddOr(b)); }, "a2 a4 a. b1 b.", "41 ."},
    {"Switch", [](auto& a, auto& b) { return a | Map(OddOr(b)) | Switch(); }, "a2 b1 a3 b2 a!", "21 3 !a"},

    {"CombineLatest", [](auto& a, auto& b) { return CombineLatest(a, b, &AsDigits); }, "a1 a2 b3 a4 a. b5 b.",
     "23 43 45 ."},
    {"CombineLatestThatThrows",
     [](auto& a, auto& b) { return CombineLatest(a, b, [](int x, int y) { return RefuseNine(x + y); }); }, "a4 b5 a1",
     "!nine"},
    {"CombineLatestWithoutHope", [](auto& a, auto& b) { return CombineLatest(a, b, &AsDigits); }, "a1 b.", "."},
    {"CombineLatestOfAList",
     [](auto& a, auto& b) {
       // Nothing comes out before both sources have spoken, so indexing both places of the vector
       // is sound. With a at 1, b2 gives 12 and b3 gives 13.
       return CombineLatest(std::vector{a, b}) | Map([](const std::vector<int>& v) { return AsDigits(v[0], v[1]); });
     },
     "a1 b2 b3", "12 13"},
    {"Zip", [](auto& a, auto& b) { return Zip(a, b, &AsDigits); }, "a1 a2 b3 a. b4 b5", "13 24 ."},
    {"ZipWithoutHope", [](auto& a, auto& b) { return Zip(a, b, &AsDigits); }, "a1 b2 b.", "12 ."},
    {"ZipLatest", [](auto& a, auto& b) { return ZipLatest(a, b, &AsDigits); }, "a1 a2 b3 b4 a5 a6 a. b7", "23 54 67 ."},
    {"ZipWithLatest", [](auto& a, auto& b) { return a | ZipWithLatest(b, &AsDigits); }, "a1 b2 a3 a4 b5 b. a6 a.",
     "32 42 65 ."},
    {"ZipWithLatestOfPresentValues", [](auto&, auto&) { return Return(1) | ZipWithLatest(Return(2), &AsDigits); }, "",
     "12 ."},
    {"ZipWithLatestWithoutHope", [](auto& a, auto& b) { return a | ZipWithLatest(b, &AsDigits); }, "a1 b.", "."},
    {"WhenAll",
     [](auto& a, auto& b) {
       // The transcript writes values with the stream operator, so the Unit is turned into a
       // number. The 7 appears once, after both sources have completed, and the value a1 leaves no
       // trace.
       return WhenAll({a, b}) | Map([](Unit) { return 7; });
     },
     "a1 a. b.", "7 ."},
    {"WhenAllThatFails",
     [](auto& a, auto& b) {
       // The failure of a is heard at once, without waiting for b, and no 7 comes before it.
       return WhenAll({a, b}) | Map([](Unit) { return 7; });
     },
     "a! b.", "!a"},

    {"Catch", [](auto& a, auto& b) { return a | Catch([b](const std::exception_ptr&) { return b; }); }, "a1 a! b2 b!",
     "1 2 !b"},
    {"CatchQuietly", [](auto& a, auto&) { return a | Catch([](const std::exception_ptr&) {}); }, "a1 a!", "1 ."},
    {"CatchThatThrows",
     [](auto& a, auto&) { return a | Catch([](const std::exception_ptr&) { throw std::runtime_error("worse"); }); },
     "a!", "!worse"},
    {"DoOnError", [](auto& a, auto&) { return a | DoOnError([](const std::exception_ptr&) {}); }, "a1 a!", "1 !a"},
    {"DoOnErrorThatThrows",
     [](auto& a, auto&) {
       // What the handler throws takes the place of the failure it was given, so the observer
       // hears the new reason, which here quotes the old one.
       return a | DoOnError([](const auto& error) { throw std::runtime_error("worse than " + Reason(error)); });
     },
     "a!", "!worse than a"},
};

// GoogleTest builds the test names from the case names, so these must be unique and made of
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(, OperatorTest, testing::ValuesIn(operator_cases),
                         [](const auto& test) { return test.param.name; });

TEST(Distinct, ComparesSharedRecordsByIdentityUnlessAskedForTheirContent) {
  const auto record = std::make_shared<const std::string>("x");
  const auto refreshed = std::make_shared<const std::string>("x");
  Subject<Shared<const std::string>> subject;
  int by_identity = 0, by_content = 0;
  Subscriptions subscriptions;
  (subject | Distinct()).Subscribe([&] { ++by_identity; }).AddTo(subscriptions);
  (subject | Distinct(EqualContent())).Subscribe([&] { ++by_content; }).AddTo(subscriptions);
  // By identity the second record is a repeat, which leaves record, refreshed and null: 3. By
  // content refreshed also equals record, which leaves "x" and null: 2. The last step makes the
  // comparer meet a null pointer beside a real one.
  for (const auto& value : {record, record, refreshed, Shared<const std::string>()}) subject.OnNext(value);
  EXPECT_EQ(by_identity, 3);
  EXPECT_EQ(by_content, 2);
}

TEST(Map, TakesMembersOfRecordsAndOfPointersToThem) {
  struct Profile {
    int rank;
  };
  std::string heard;
  // Return delivers while the subscription is being made, so disposing of it at once loses
  // nothing. The second call appends to the same text.
  Hear(Return(Profile{3}) | Map(&Profile::rank), heard).Dispose();
  Hear(Return(std::make_shared<const Profile>(Profile{4})) | Map(&Profile::rank), heard).Dispose();
  EXPECT_EQ(heard, "3 . 4 .");
}

TEST(Operators, GiveEachSubscriberAStateOfItsOwn) {
  Subject<int> subject;
  const Numbers sums = subject | Scan(0, std::plus<>()) | Distinct();
  std::string first, second;
  Subscriptions subscriptions;
  Hear(sums, first).AddTo(subscriptions);
  subject.OnNext(1);
  // The second listener joins after 1 has passed and must start its own sum at 0, so 2 gives it 2.
  // With a running total shared between subscribers it would hear 3.
  Hear(sums, second).AddTo(subscriptions);
  subject.OnNext(2);
  EXPECT_EQ(first, "1 3");
  EXPECT_EQ(second, "2");
}

TEST(HandleEach, StopsAmongTheResultsOfOneValueWhenTheSubscriptionEnds) {
  Subject<std::vector<int>> lists;
  // The handler loops over the whole list and does not look at whether anybody still listens, so
  // stopping has to happen inside emit.
  const auto numbers = HandleEach<int>(lists, [](const std::vector<int>& list, Emit<int> emit) {
    for (const int number : list) emit(number);
  });
  // What stands between the two must not run either: it may belong to an object that is gone by then.
  int mapped = 0;
  std::string heard;
  // First ends the subscription on the value 1, while the handler is still in its loop. The emits
  // of 2 and 3 must then stop short of Map, which the counter shows by staying at 1.
  const auto subscription = Hear(numbers | Map([&](int value) { return ++mapped, value; }) | First(), heard);
  lists.OnNext({1, 2, 3});
  EXPECT_EQ(heard, "1 .");
  EXPECT_EQ(mapped, 1);
}

TEST(Using, HoldsTheResourceFromBeforeTheStartUntilJustAfterTheEnd) {
  std::vector<std::string> steps;
  // Returns a callback that records the given step when it is called, not when it is made.
  const auto note = [&](std::string step) { return [&steps, step] { steps.push_back(step); }; };
  const auto take = [&] {
    steps.push_back("take");
    return Subscription(note("free"));
  };
  Subject<int> subject;
  // Defer runs its function upon subscription, so "start" marks the moment at which the source is
  // really subscribed to.
  const auto source = Defer([&] {
    steps.push_back("start");
    return Numbers(subject);
  });
  const auto stream = source | Using(take);

  const auto until_end = stream.Subscribe([] {}, nullptr, note("end"));
  subject.OnCompleted();
  EXPECT_THAT(steps, testing::ElementsAre("take", "start", "end", "free"));

  steps.clear();
  // A subject that does not end shows that disposal alone frees the resource, with no "end"
  // reported.
  Subject<int> endless;
  (endless | Using(take)).Subscribe().Dispose();
  EXPECT_THAT(steps, testing::ElementsAre("take", "free"));

  steps.clear();
  std::string heard;
  // If the resource cannot be taken, the observer gets the exception as a failure and the source
  // is not started, so no step is recorded.
  Hear(source | Using([]() -> Subscription { throw std::runtime_error("taken"); }), heard).Dispose();
  EXPECT_EQ(heard, "!taken");
  EXPECT_THAT(steps, testing::IsEmpty());
}

TEST(Finally, ActsOnceHoweverTheSubscriptionEnds) {
  Sources sources;
  std::string heard;
  // The leading space belongs to this text because it is appended directly, without the separator
  // that the transcript adds between its own words.
  const Numbers stream = sources.a | Finally([&] { heard += " over"; });
  Subscription dropped = Hear(stream, heard);
  dropped.Dispose();
  EXPECT_EQ(heard, " over");
  // Both listen to the same stream, each with its own final action. On a1 the first hears 1, ends
  // and runs its action before the second hears 1; a! then ends the second. Neither action runs
  // again when the variables go out of scope.
  const auto completed = Hear(stream | First(), heard), failed = Hear(stream, heard);
  sources.Play("a1 a!");
  EXPECT_EQ(heard, " over 1 . over 1 !a over");
}

// Retries are carried on by frames of the loop, so the tests run it by hand and can count attempts
// per frame.
class RetryTest : public testing::Test {
 protected:
  // Fails so many times and then gives the number of the attempt.
  Numbers Attempts(int failures) {
    // Defer makes each subscription a new attempt. With two failures, attempts 1 and 2 fail with
    // their number as the reason and attempt 3 returns 3. The counter belongs to the fixture, so a
    // second stream goes on counting unless it is reset.
    return Defer([this, failures] {
      return ++attempts_ > failures ? Return(attempts_) : Fail<int>(std::runtime_error(std::to_string(attempts_)));
    });
  }
  void RunFrames(int count) {
    for (int i = 0; i < count; ++i) loop_.RunFrame();
  }

  MainLoop loop_{std::make_shared<ManualTime>()};
  int attempts_ = 0;
  std::string heard_;
};

TEST_F(RetryTest, SubscribesAnewAndGivesUpAfterTheLastAttempt) {
  // The argument counts attempts in total and not repeats after the first. The failures in between
  // stay unheard.
  const auto success = Hear(Attempts(2) | Retry(3), heard_);
  RunFrames(5);
  EXPECT_EQ(heard_, "3 .");

  heard_.clear();
  attempts_ = 0;
  // The third attempt fails too and is the last allowed, so its reason is the one passed on.
  const auto failure = Hear(Attempts(3) | Retry(3), heard_);
  RunFrames(5);
  EXPECT_EQ(heard_, "!3");
}

TEST_F(RetryTest, TriesOnceAFrameWhatFailsAtOnce) {
  const auto subscription = Hear(Attempts(1'000'000) | Retry(), heard_);
  EXPECT_EQ(attempts_, 1);
  RunFrames(1);
  // The count is taken after one frame, so the test does not fix how many attempts that frame
  // holds; from there on, 100 frames must make exactly 100 more. An immediate retry would loop
  // without end on a source that fails at once.
  const int before = attempts_;
  RunFrames(100);
  EXPECT_EQ(attempts_, before + 100);
}

// A failure that the player has to dismiss before the request is sent again.
TEST_F(RetryTest, WaitsForTheAnswerToAFailure) {
  Sources sources;
  Subject<Unit> dismissed;
  std::vector<std::string> reports;
  // The returned stream decides when to go on: its value starts the next attempt. First limits
  // each question to one answer.
  const auto ask = [&](const std::exception_ptr& error) {
    reports.push_back(Reason(error));
    return dismissed | First();
  };
  // The first attempt listens to a and later ones to b, so the transcript shows which attempt is
  // being heard.
  const auto stream = Defer([&] { return ++attempts_ == 1 ? Numbers(sources.a) : Numbers(sources.b); });
  const auto subscription = Hear(stream | RetryAfter(ask), heard_);
  // b2 is published while the answer is still awaited. Nothing listens to b yet, so the value is
  // lost and the transcript goes from 1 to 3.
  sources.Play("a1 a! b2");
  EXPECT_THAT(reports, testing::ElementsAre("a"));
  dismissed.OnNext({});
  sources.Play("b3 b.");
  EXPECT_EQ(heard_, "1 3 .");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
