/*
 * Checks the operators that move a stream onto a worker thread or limit how long it may stay
 * silent. The fixture subscribes on the worker and notes there what arrives, while the test sends
 * values and moves a manual clock. Posting an action and waiting for it serves as a barrier: once
 * it has run, whatever was queued before has run too, so the notes can be read without a lock.
 */
#include "engine/tasks/thread_operators.h"

#include <functional>
#include <future>
#include <optional>
#include <string>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/reactive/reactive.h"
#include "engine/time/manual_time.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class ThreadOperatorsTest : public testing::Test {
 protected:
  // Runs this on the thread and waits for it, and so for all that was there before.
  void OnThread(const std::function<void()>& action) {
    // The promise lives on this stack and is used by reference, which is sound because of the wait
    // below. The action must not throw, or set_value would be skipped and the wait would not end.
    std::promise<void> done;
    thread_->Post([&] {
      action();
      done.set_value();
    });
    done.get_future().wait();
  }

  // Subscribes on the thread, where it notes all that it hears.
  void Hear(const Observable<int>& stream) {
    OnThread([&] {
      subscription_ = stream.Subscribe(
          [&](int value) {
            if (loop_.IsMainThread()) heard_.emplace_back("on the wrong thread");
            heard_.push_back(std::to_string(value));
          },
          [&](const std::exception_ptr& error) { heard_.push_back(ToText(error)); },
          [&] { heard_.emplace_back("end"); });
    });
  }

  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  std::vector<std::string> heard_;
  Subscription subscription_;
  // Declared last and so destroyed first, before the notes and the subscription that its actions
  // use.
  std::optional<WorkerThread> thread_{std::in_place};
};

TEST_F(ThreadOperatorsTest, AStreamIsHeardOnTheThreadInItsOrder) {
  Subject<int> subject;
  Hear(subject | ObserveOn(*thread_));
  subject.OnNext(1);
  subject.OnNext(2);
  subject.OnCompleted();
  // An empty action is enough to wait until the three signals before it have been heard.
  OnThread([] {});
  EXPECT_THAT(heard_, ElementsAre("1", "2", "end"));
}

TEST_F(ThreadOperatorsTest, WhoDisposesOnTheThreadHearsNothingMore) {
  Subject<int> subject;
  const auto called_too_late = Map([](int value) {
    ADD_FAILURE() << "What this holds may be gone.";
    return value;
  });
  Hear(subject | ObserveOn(*thread_) | called_too_late);
  OnThread([&] {
    // Sent from the worker itself, the value still lines up behind the running action. The
    // disposal on the next line therefore comes first, and the value has to be dropped when its
    // turn comes.
    subject.OnNext(1);
    subscription_.Dispose();
  });
  OnThread([] {});
  EXPECT_THAT(heard_, ElementsAre());
}

TEST_F(ThreadOperatorsTest, AStreamMayGoOnAfterTheThread) {
  Subject<int> subject;
  Hear(subject | ObserveOn(*thread_));
  thread_.reset();
  // The stream outlives its thread; a value sent now has nowhere to run and is dropped without an
  // error.
  subject.OnNext(1);
  EXPECT_THAT(heard_, ElementsAre());
}

TEST_F(ThreadOperatorsTest, ATimeLimitEndsAStreamThatStaysSilent) {
  Subject<int> subject;
  Hear(subject | TimeLimit(2s, *thread_));
  time_->Advance(2s);
  // The manual clock only moves the time; the frame is what notices that the limit is due and
  // passes it to the thread.
  loop_.RunFrame();
  OnThread([] {});
  // The stream has already failed, so this value must not be heard after the error.
  subject.OnNext(1);
  OnThread([] {});
  EXPECT_THAT(heard_, ElementsAre(testing::HasSubstr("TimeLimitError")));
  EXPECT_FALSE(subject.HasObservers());
}

TEST_F(ThreadOperatorsTest, AnAnswerThatCameInTimeBeatsItsLimitHoweverBusyTheThreadWas) {
  Subject<int> subject;
  Hear(subject | TimeLimit(2s, *thread_));
  std::promise<void> busy;
  // Holds the worker back, so that both the value and the expired limit have to wait in its queue.
  thread_->Post([until = busy.get_future().share()] { until.wait(); });
  // Queued before the clock moves, so the answer counts as in time although the worker handles it
  // after the two seconds.
  subject.OnNext(1);
  time_->Advance(2s);
  loop_.RunFrame();
  busy.set_value();
  OnThread([] {});
  // Heard as well, which shows that the limit is over for good once a first value has come.
  subject.OnNext(2);
  OnThread([] {});
  EXPECT_THAT(heard_, ElementsAre("1", "2"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
