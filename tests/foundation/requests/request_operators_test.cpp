/*
 * Tests the loading counter and the operators that tie a request to it and to an error service.
 * The counter hands out handles and publishes whether one is open; the operators hold a handle for
 * each subscription, report failures and, if told to, subscribe again. Manual time and the loop
 * advance together, so that waits take no real time.
 */
#include "foundation/requests/request_operators.h"

#include <thread>

#include <gmock/gmock.h>

#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/time/manual_time.h"
#include "foundation/requests/loading_counter.h"
#include "support/error_desk.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

TEST(LoadingCounter, IsLoadingWhileAnyHandleIsOpenAndAHandleMayOutliveIt) {
  // Declared before the counter and so destroyed after it: this handle closes when its counter is
  // gone.
  Subscription last;
  LoadingCounter counter;
  const Recording states(counter.IsLoading());
  Subscription first = counter.Start(), second = counter.Start();
  first.Dispose();
  // Disposing the same handle again must not count, or loading would end while the second one is
  // open.
  first.Dispose();
  EXPECT_THAT(Recording(counter.IsLoading()).values, ElementsAre(true));
  second.Dispose();
  EXPECT_THAT(states.values, ElementsAre(false, true, false));
  last = counter.Start();
}

TEST(LoadingCounter, ObserversMayCallBackInAndWaitForOtherThreadsThatDo) {
  LoadingCounter counter;
  bool is_first = true;
  const Subscription meddler = (counter.IsLoading() | Skip(1)).Subscribe([&] {
    if (!std::exchange(is_first, false)) return;
    counter.Start().Dispose();
    // Joining inside the observer would hang if the counter held a lock while it notifies.
    std::jthread([&] { counter.Start().Dispose(); }).join();
    throw std::runtime_error("and what they throw is only logged");
  });
  const Recording states(counter.IsLoading());
  counter.Start().Dispose();
  // The nested handles open and close while the outer one is open, so they cause no change of
  // state.
  EXPECT_THAT(states.values, ElementsAre(false, true, false));
}

TEST(LoadingCounter, CountsRightAcrossThreads) {
  LoadingCounter counter;
  const Recording states(counter.IsLoading());
  // This handle keeps the count above zero while four threads open and close 2000 others, so a
  // miscount would show as a stray value or a missing false at the end.
  Subscription held = counter.Start();
  {
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) {
      threads.emplace_back([&] {
        for (int n = 0; n < 500; ++n) counter.Start().Dispose();
      });
    }
  }
  EXPECT_THAT(states.values, ElementsAre(false, true));
  held.Dispose();
  EXPECT_THAT(states.values, ElementsAre(false, true, false));
}

class RequestOperatorsTest : public testing::Test {
 protected:
  // Each run yields its number; the first ones then fail, a frame later.
  Observable<int> FailingRuns(int failures) {
    // Defer runs this for each subscription, so a retry raises runs_. With failures = 2, runs 1
    // and 2 yield their numbers and fail, and run 3 yields 3 and completes.
    return Defer([this, failures] {
      const auto fail = [](Unit) { return Fail<int>(RequestException("no", "refused")); };
      ++runs_;
      return Concat(Return(runs_), runs_ <= failures ? AfterThisFrame() | FlatMap(fail) : Empty<int>());
    });
  }

  // Advances in steps of 10 ms with a frame after each, so that a wait started by an earlier one
  // is also served within the span.
  void RunFor(Duration span) {
    for (; span > 0s; span -= 10ms) {
      time_->Advance(10ms);
      loop_.RunFrame();
    }
  }

  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  ErrorDesk errors_;
  int runs_ = 0;
};

TEST_F(RequestOperatorsTest, EachSubscriptionCountsAsLoadingUntilItEndsOrLeaves) {
  LoadingCounter counter;
  const Recording states(counter.IsLoading());
  Subject<int> source;
  const Observable<int> request = source | UseLoadingCounter(counter);
  EXPECT_THAT(states.values, ElementsAre(false));
  Recording leaves(request), stays(request);
  leaves.subscription.Dispose();
  EXPECT_THAT(states.values, ElementsAre(false, true));
  source.OnError(std::make_exception_ptr(RequestException("no")));
  EXPECT_THAT(states.values, ElementsAre(false, true, false));
}

TEST_F(RequestOperatorsTest, AFailureIsReportedAndTheStreamCompletesWithoutWaiting) {
  const Recording result(FailingRuns(1) | UseErrorService(errors_));
  RunFor(1s);
  EXPECT_THAT(result.values, ElementsAre(1));
  EXPECT_TRUE(result.is_completed);
  EXPECT_THAT(errors_.reports, ElementsAre(ErrorDisplay{.code = "refused", .description = "no"}));
}

TEST_F(RequestOperatorsTest, ARetryFollowsEachDismissalAtOnce) {
  const Recording result(FailingRuns(2) | UseErrorService(errors_, AfterError::Retry));
  for (const int run : {1, 2}) {
    RunFor(20s);
    ASSERT_EQ(runs_, run);
    errors_.dismissals.back().Yield({});
    ASSERT_EQ(runs_, run + 1);
  }
  EXPECT_THAT(result.values, ElementsAre(1, 2, 3));
  EXPECT_TRUE(result.is_completed);
  EXPECT_EQ(errors_.reports.size(), 2);
}

TEST_F(RequestOperatorsTest, NothingIsRetriedWithoutADismissalOrForSomebodyWhoHasLeft) {
  const auto request = FailingRuns(9) | UseErrorService(errors_, AfterError::Retry);
  Recording withdrawn(request), left(request);
  RunFor(1s);
  // A dismissal that ends without a value means no retry, so the request completes. The other one
  // yields after its caller has left, so runs_ stays at 2.
  errors_.dismissals[0].OnCompleted();
  left.subscription.Dispose();
  errors_.dismissals[1].Yield({});
  EXPECT_TRUE(withdrawn.is_completed);
  EXPECT_EQ(runs_, 2);
}

TEST_F(RequestOperatorsTest, RetriesThatNobodyPacesKeepAGrowingDistanceAndNeverGiveUp) {
  errors_.is_silent = true;
  const Recording result(FailingRuns(12) | UseErrorService(errors_, AfterError::Retry));
  // The first retry follows at once; only later ones wait.
  RunFor(100ms);
  EXPECT_EQ(runs_, 2);
  RunFor(10s);
  EXPECT_EQ(runs_, 7);  // after 0.25, 0.5, 1, 2 and 4 seconds more
  // Run 7 starts after about 7.75 s, which leaves some 52 s for the six runs up to 13. Doubling
  // further would take 8 + 16 + 32 = 56 s for three of them, so the wait has to stop growing.
  RunFor(50s);
  EXPECT_TRUE(result.is_completed);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
