/*
 * Checks a queue that a routine can wait for and a wrapper that keeps a routine's failure from
 * spreading. Routines run up to their first wait when they are started and go on as the loop runs
 * frames, so each test counts frames exactly.
 */
#include <gmock/gmock.h>

#include "engine/loop/main_loop.h"
#include "engine/routines/routines.h"
#include "foundation/helpers/coro_queue.h"
#include "foundation/helpers/wrap_error.h"
#include "support/log_book.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class RoutineHelpersTest : public testing::Test {
 protected:
  MainLoop loop_;
  CoroQueue<int> queue_;
  std::vector<int> seen_;
  RoutineRunner routines_;
};

TEST_F(RoutineHelpersTest, AQueueWakesItsRoutineInTheNextFrameOnceForEachWait) {
  routines_.Start([&]() -> Routine {
    for (;;) {
      co_await queue_;
      seen_.push_back(queue_.Pop());
    }
  });
  queue_.Push(9);
  // The item is gone before the frame comes, so the routine must go on waiting instead of popping
  // from an empty queue.
  queue_.Clear();
  loop_.RunFrame();
  queue_.Push(1);
  // Each wait costs a frame even if an item is ready, so 1 and 2 arrive in two frames.
  queue_.Push(2);
  EXPECT_THAT(seen_, ElementsAre());
  loop_.RunFrame();
  EXPECT_THAT(seen_, ElementsAre(1));
  loop_.RunFrame();
  EXPECT_THAT(seen_, ElementsAre(1, 2));
  EXPECT_TRUE(queue_.KeepWaiting());
  EXPECT_THROW(queue_.Pop(), std::logic_error);
}

TEST_F(RoutineHelpersTest, PoppingByAPredicateTakesTheFirstThatFitsAndOtherwiseNothing) {
  for (const int item : {1, 2, 0, 2}) queue_.Push(item);
  EXPECT_EQ(queue_.Pop([](int item) { return item == 2; }), 2);
  // This 0 is the default of int and not the item 0, which stays in the queue.
  EXPECT_EQ(queue_.Pop([](int item) { return item == 7; }), 0);
  EXPECT_THAT(queue_.Queue(), ElementsAre(1, 0, 2));
}

Routine FailInThirdStep(std::vector<int>* steps) {
  for (const int step : {1, 2}) {
    steps->push_back(step);
    co_await NextFrame();
  }
  throw std::runtime_error("third");
}

TEST_F(RoutineHelpersTest, AWrappedRoutineThatFailsTellsLoggerAndCallbackAndEndsQuietly) {
  LogBook log;
  std::vector<std::string> logged_before;
  // Empties the log inside the callback, so finding the message there proves that the logger was
  // told first.
  const auto on_error = [&](const std::exception_ptr&) { logged_before = log.Take(); };
  const RoutineHandle told = routines_.Start(WrapError(FailInThirdStep(&seen_), on_error, &log));
  const RoutineHandle silent = routines_.Start(WrapError(FailInThirdStep(&seen_)));
  loop_.RunFrame();
  EXPECT_THAT(seen_, ElementsAre(1, 1, 2, 2));
  EXPECT_FALSE(told.HasEnded());
  loop_.RunFrame();
  EXPECT_THAT(logged_before, ElementsAre(HasSubstr("third")));
  for (const RoutineHandle& routine : {told, silent}) EXPECT_TRUE(routine.HasEnded() && !routine.Error());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
