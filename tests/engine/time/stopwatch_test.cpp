/*
 * Checks with a clock moved by hand that a stopwatch adds up the stretches between Start and Stop:
 * 2 s and 8 s count, 1 s and 4 s do not.
 */
#include "engine/time/stopwatch.h"

#include <gtest/gtest.h>

#include "engine/time/manual_time.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(Stopwatch, CountsOnlyWhileItRuns) {
  ManualTime time;
  Stopwatch stopwatch(time);
  time.Advance(1s);
  stopwatch.Start();
  time.Advance(2s);
  stopwatch.Stop();
  time.Advance(4s);
  stopwatch.Start();
  time.Advance(8s);
  EXPECT_EQ(stopwatch.Elapsed(), 10s);
  // Unlike Stop and Start, this drops the 10 s gathered so far.
  stopwatch.Restart();
  EXPECT_TRUE(stopwatch.IsRunning());
  EXPECT_EQ(stopwatch.Elapsed(), 0s);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
