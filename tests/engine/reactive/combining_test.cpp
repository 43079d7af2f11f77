/*
 * Checks operators that join several streams, above all the order in which values arrive. Hear
 * writes what a stream says into a string, and subjects let a test speak at a chosen moment. Some
 * tests publish to an input while a value is being delivered, since that is where values could be
 * lost or nested. The last two look at when streams are subscribed to and let go.
 */
#include "engine/reactive/combining.h"

#include <functional>
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "script.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

TEST(CombineLatest, SpeaksInsideTheSubscribingCallOnceEveryInputHasAValue) {
  BehaviourSubject<int> rank(3);
  BehaviourSubject<std::string> name("x");
  // Unlike the other two it starts without a value, which holds the combination back.
  BehaviourSubject<bool> missing;
  const auto join = [](int r, const std::string& n, bool m) { return n + std::to_string(r) + (m ? "!" : "?"); };
  std::string heard;
  Subscriptions subscriptions;
  Hear(CombineLatest(rank, name, missing, join), heard).AddTo(subscriptions);
  EXPECT_EQ(heard, "");
  missing.OnNext(true);
  EXPECT_EQ(heard, "x3!");
  // Now that all three have values, a second listener hears the result before Subscribe returns.
  Hear(CombineLatest(rank, name, missing, join), heard).AddTo(subscriptions);
  EXPECT_EQ(heard, "x3! x3!");
}

TEST(CombineLatest, TakesUpToSevenStreamsOrAList) {
  const auto one = Return(1);
  const auto sum = [](auto... values) { return (values + ...); };
  std::string heard;
  Hear(CombineLatest(one, one, sum), heard).Dispose();
  Hear(CombineLatest(one, one, one, sum), heard).Dispose();
  Hear(CombineLatest(one, one, one, one, sum), heard).Dispose();
  Hear(CombineLatest(one, one, one, one, one, sum), heard).Dispose();
  Hear(CombineLatest(one, one, one, one, one, one, sum), heard).Dispose();
  Hear(CombineLatest(one, one, one, one, one, one, one, sum), heard).Dispose();
  // An empty list does not wait for anything: it gives one empty vector, of size 0, and completes.
  Hear(CombineLatest(std::vector<Observable<int>>()) | Map(&std::vector<int>::size), heard).Dispose();
  EXPECT_EQ(heard, "2 . 3 . 4 . 5 . 6 . 7 . 0 .");
}

// A builder that finds its data out of date resets it by publishing to its own input.
TEST(CombineLatest, BuildsAnewAfterABuilderHasChangedAnInput) {
  BehaviourSubject<int> clan(1);
  BehaviourSubject<std::string> search("old");
  int built_for = 1;
  std::vector<std::string> steps;
  const auto models = CombineLatest(clan, search, [&](int id, const std::string& text) {
    steps.push_back("build " + text);
    // The exchange stores the new id before anything is published, so the builds that follow find
    // it up to date and do not reset the search again.
    if (std::exchange(built_for, id) != id) {
      search.OnNext("none");
      search.OnNext("new");
    }
    steps.push_back("built " + text);
    return text;
  });
  std::string heard;
  const auto subscription = Hear(models, heard);
  clan.OnNext(2);
  // The build for clan 2 still ends with the old text; the two texts it published are built
  // afterwards, one after the other.
  EXPECT_EQ(heard, "old old none new");
  EXPECT_THAT(steps, ElementsAre("build old", "built old", "build old", "built old", "build none", "built none",
                                 "build new", "built new"));
}

// Whoever hears a value publishes to the inputs: nothing is lost, and nothing comes inside the running delivery.
TEST(Combining, DeliversWhatAnObserverCausesAfterWhatItHears) {
  using Build = std::function<Observable<int>(Subject<int>&, Subject<int>&)>;
  struct Case {
    std::string name;
    Build build;
    std::string heard;
  };
  const std::vector<Case> cases = {
      {"merge", [](auto& a, auto& b) { return Merge(a, b); }, "(1) (2) (3) (4)"},
      {"combine", [](auto& a, auto& b) { return CombineLatest(a, b | StartWith(0), std::plus<>()); },
       "(1) (3) (4) (6)"},
      {"switch", [](auto& a, auto& b) { return a | SwitchMap([&b](int v) { return b | StartWith(v); }); },
       "(1) (2) (3) (4)"},
      {"flat-map", [](auto& a, auto& b) { return Merge(a | FlatMap([](int v) { return Return(v); }), b); },
       "(1) (2) (3) (4)"},
  };
  for (const auto& [name, build, expected] : cases) {
    Subject<int> a, b;
    std::string heard;
    bool has_answered = false;
    const auto subscription = build(a, b).Subscribe([&](int value) {
      // The bracket is closed only after the answers are sent, so a value delivered inside another
      // would show as nested brackets.
      heard += (heard.empty() ? "(" : " (") + std::to_string(value);
      // Only the first value is answered; otherwise the answers would cause answers without end.
      if (!std::exchange(has_answered, true)) {
        b.OnNext(2);
        b.OnNext(3);
        a.OnNext(name == "combine" ? 3 : 4);
      }
      heard += ")";
    });
    a.OnNext(1);
    EXPECT_EQ(heard, expected) << name;
  }
}

TEST(Concat, StartsAStreamOnlyWhenTheOneBeforeHasCompleted) {
  std::vector<std::string> steps;
  const auto step = [&](std::string name, const Observable<int>& stream) {
    // Defer runs its function on subscription, so the list of steps shows when Concat turns to a
    // stream.
    return Defer([&steps, name, stream] {
      steps.push_back(name);
      return stream;
    });
  };
  Subject<int> subject;
  const auto subscription = Concat(step("a", subject), step("b", Return(1)), step("c", Empty<int>())).Subscribe();
  EXPECT_THAT(steps, ElementsAre("a"));
  subject.OnCompleted();
  // The second and third streams complete at once, so a single end carries the chain through to
  // the last.
  EXPECT_THAT(steps, ElementsAre("a", "b", "c"));
}

TEST(WhenAll, DropsTheRestAfterTheFirstFailure) {
  Sources sources;
  const auto subscription =
      WhenAll({sources.a, sources.b, Return(std::string("any type"))}).Subscribe([] {}, [](auto&) {});
  EXPECT_TRUE(sources.b.HasObservers());
  sources.Play("a!");
  // The failure of the first source must also end the subscription to the second, which is still
  // running.
  EXPECT_FALSE(sources.b.HasObservers());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
