/*
 * Checks background work: results that come back to the main thread, and a single worker thread
 * with its queue, its timers and its two ways of ending. Work runs elsewhere, but results and
 * timers depend on frames of the main loop, so the tests run frames until something has arrived.
 * Promises hold a worker at a known point where the outcome would otherwise depend on timing.
 * Without AtEnd::Finish a thread drops what still waits; with it, the queue is worked off first.
 */
#include "engine/tasks/workers.h"

#include <atomic>
#include <future>
#include <memory>
#include <numeric>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/tasks/cancellation.h"
#include "engine/time/manual_time.h"
#include "support/frames.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class WorkersTest : public testing::Test {
 protected:
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
};

TEST_F(WorkersTest, AResultIsHeardOnTheMainThreadHoweverLateOneSubscribes) {
  Workers workers;
  std::thread::id worked_on;
  const Observable<int> result = workers.Run([&] {
    worked_on = std::this_thread::get_id();
    return 7;
  });

  std::vector<int> heard;
  const Subscription early = result.Subscribe([&](int value) {
    EXPECT_TRUE(loop_.IsMainThread());
    heard.push_back(value);
  });
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return !heard.empty(); }));
  EXPECT_NE(worked_on, std::this_thread::get_id());

  bool completed = false;
  // The result is already there, so value and end are heard within Subscribe, without another
  // frame.
  const Subscription late =
      result.Subscribe([&](int value) { heard.push_back(value); }, nullptr, [&] { completed = true; });
  EXPECT_THAT(heard, ElementsAre(7, 7));
  EXPECT_TRUE(completed);
}

TEST_F(WorkersTest, WhatWorkThrowsIsTheFailureOfItsStream) {
  Workers workers;
  std::string failure;
  const Subscription subscription =
      workers.Run([] { throw std::runtime_error("No such card."); })
          .Subscribe([] { FAIL(); }, [&](const std::exception_ptr& error) { failure = ToText(error); });
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return !failure.empty(); }));
  EXPECT_THAT(failure, testing::HasSubstr("No such card."));
}

TEST_F(WorkersTest, AThreadKeepsTheOrderWhateverActionsThrow) {
  std::vector<int> order;
  {
    // With Finish, the closing brace below waits for the whole queue. That is why the list can be
    // read afterwards without a lock.
    WorkerThread thread(Workers::AtEnd::Finish);
    for (int i = 0; i < 1000; ++i) {
      thread.Post([&order, i] { order.push_back(i); });
      // Four actions throw, after 0, 300, 600 and 900; each must neither end the thread nor cost a
      // later action.
      if (i % 300 == 0) thread.Post([] { throw std::runtime_error("logged"); });
    }
  }
  std::vector<int> expected(1000);
  std::iota(expected.begin(), expected.end(), 0);
  EXPECT_EQ(order, expected);
}

TEST_F(WorkersTest, TheEndStopsWhatRunsAndDropsWhatWaits) {
  WorkerThread thread;
  std::promise<void> started;
  std::promise<void> woken;
  bool ended = false;
  bool dropped_ran = false;
  thread.Post([&, stop = thread.Stopping()] {
    // The action below blocks until this callback wakes it, so it can end only if Dispose requests
    // a stop.
    const Subscription wake = OnStop(stop, [&] { woken.set_value(); });
    started.set_value();
    woken.get_future().wait();
    ended = true;
  });
  // Lines up behind the blocked action and so cannot have begun when the thread is disposed.
  const Subscription result = thread.Run([&] { dropped_ran = true; }).Subscribe([] { FAIL(); });
  // Without this wait, Dispose might come before the first action has begun and drop it too.
  started.get_future().wait();

  thread.Dispose();
  // The flag is a plain bool, so reading it here relies on Dispose having waited for the running
  // action.
  EXPECT_TRUE(ended);
  thread.Post([&] { dropped_ran = true; });
  // A poster may be kept longer than the thread; what it is given after the end is dropped, as
  // with Post. Disposing twice does no harm either.
  const auto post_late = thread.Poster();
  thread.Dispose();
  post_late([&] { dropped_ran = true; });
  loop_.RunFrame();
  EXPECT_FALSE(dropped_ran);
}

TEST_F(WorkersTest, ATimerFollowsTheClockOfTheMainLoop) {
  WorkerThread thread;
  std::atomic<bool> called = false;
  // Notes true only if the timer runs away from the main thread.
  const Subscription timer = thread.After(5s, [&] { called = !loop_.IsMainThread(); });
  // One millisecond short of the five seconds; the frame must not start the timer yet.
  time_->Advance(4999ms);
  loop_.RunFrame();
  EXPECT_FALSE(called);
  time_->Advance(1ms);
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return called.load(); }));
}

TEST_F(WorkersTest, ATimerLinesUpAndCanStillBeEndedThere) {
  std::vector<std::string> order;
  // Outside the block, so that the state of the timer can be checked once the thread has gone.
  Subscription ended, lasting;
  {
    WorkerThread thread(Workers::AtEnd::Finish);
    std::promise<void> busy;
    thread.Post([&, until = busy.get_future().share()] {
      until.wait();
      order.emplace_back("posted before");
    });
    ended = thread.After(1s, [&] { order.emplace_back("ended"); });
    lasting = thread.After(1s, [&] { order.emplace_back("timer"); });
    time_->Advance(1s);
    // Both timers fall due here and join the queue behind the blocked action, before the one
    // posted next.
    loop_.RunFrame();
    thread.Post([&] { order.emplace_back("posted after"); });
    // This timer is already queued; disposing it must still keep it from running.
    ended.Dispose();
    busy.set_value();
  }
  EXPECT_THAT(order, ElementsAre("posted before", "timer", "posted after"));
  EXPECT_TRUE(lasting.IsDisposed()) << "Groups would collect timers that have run.";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
