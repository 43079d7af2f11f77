/*
 * Puts streams under concurrent use and checks that observers still get values one at a time, in
 * order and without loss. A helper releases two threads together to make overlaps likely;
 * callbacks use plain counters so that an overlap can show as a wrong total. The last test hands
 * values from a worker to the main thread through frames of the loop.
 */
#include <algorithm>
#include <atomic>
#include <functional>
#include <latch>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/time/manual_time.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int rounds = 5000;

// The calling thread does the work as number 0 and a second thread as number 1. The latch holds
// both until they are ready, and the join lets the work capture the caller's locals by reference.
void OnTwoThreads(const std::function<void(int thread)>& work) {
  std::latch start(2);
  const auto run = [&](int thread) {
    start.arrive_and_wait();
    work(thread);
  };
  std::thread other(run, 1);
  run(0);
  other.join();
}

// The observers are not thread-safe on purpose: their calls must not overlap.
TEST(Threads, ValuesFromTwoThreadsGoOutOneAfterTheOther) {
  Subject<int> subject, second;
  const std::vector<Observable<int>> streams = {
      subject,
      Merge(subject, second),
      subject | FlatMap([](int value) { return Return(value); }),
      CombineLatest(subject | StartWith(0), second | StartWith(0), [](int value, int) { return value; }) | Skip(1),
  };
  for (const auto& stream : streams) {
    int heard = 0;
    // Scan's running sum and the counter are unprotected, so overlapping calls could lose
    // increments and leave fewer than the expected 10000.
    const auto subscription = (stream | Scan(0, std::plus<>())).Subscribe([&] { ++heard; });
    OnTwoThreads([&](int thread) {
      // Thread 1 feeds the second subject for the merged stream, so two sources meet there;
      // elsewhere both threads publish to the same subject.
      for (int i = 0; i < rounds; ++i) (thread && &stream == &streams[1] ? second : subject).OnNext(1);
    });
    EXPECT_EQ(heard, 2 * rounds);
  }
}

TEST(Threads, AHandWrittenStreamMayBeFedFromSeveralThreads) {
  std::vector<Observer<int>> observers;
  int sum = 0;
  const auto subscription = Create<int>([&](const Observer<int>& observer) {
                              observers.push_back(observer);
                              return Subscription();
                            }).Subscribe([&](int value) { sum += value; });
  OnTwoThreads([&](int) {
    for (int i = 0; i < rounds; ++i) observers[0].OnNext(1);
  });
  EXPECT_EQ(sum, 2 * rounds);
}

TEST(Threads, ObserversComeAndGoWhileAnotherThreadPublishes) {
  BehaviourSubject<int> subject(0);
  const auto shared = subject | Map([](int value) { return value; }) | Publish(0) | RefCount();
  OnTwoThreads([&](int thread) {
    for (int i = 1; i <= rounds; ++i) {
      if (thread == 0) {
        subject.OnNext(i);
        continue;
      }
      // The other thread may be inside the callback when the subscription ends, so the callback owns what it uses.
      const auto last = std::make_shared<std::atomic<int>>(-1);
      // Odd passes listen to the subject itself. Even ones go through the shared stream, which
      // this thread alone uses, so it connects and disconnects on each of them while the other
      // thread publishes.
      const auto subscription = (i % 2 ? Observable<int>(subject) : shared).Subscribe([last](int value) {
        // The exchange stores the new value and returns the previous one; values may repeat but
        // must not go back.
        EXPECT_GE(value, last->exchange(value));
      });
      EXPECT_GE(*last, 0);
    }
  });
  EXPECT_FALSE(subject.HasObservers());
}

TEST(Threads, TheMainThreadHearsInOrderWhatWorkersPublish) {
  MainLoop loop(std::make_shared<ManualTime>());
  Subject<int> subject;
  std::vector<int> heard;
  const auto subscription = (subject | ObserveOnMainThread()).Subscribe([&](int value) {
    EXPECT_TRUE(loop.IsMainThread());
    heard.push_back(value);
  });
  // Published on the main thread with nothing queued, so it is heard before any frame runs.
  subject.OnNext(0);
  EXPECT_EQ(heard.size(), 1u);
  std::thread worker([&] {
    for (int i = 1; i <= rounds; ++i) subject.OnNext(i);
  });
  while (heard.size() < rounds) loop.RunFrame();
  // The loop above stops at 5000 values, and the initial 0 is one of them, so the worker's last
  // value may still be queued.
  worker.join();
  subject.OnNext(rounds + 1);  // waits behind what is still queued
  loop.RunFrame();
  // The values 0 to 5001 make 5002.
  EXPECT_EQ(heard.size(), rounds + 2u);
  subject.OnNext(rounds + 2);  // nothing is queued, so this one need not wait
  EXPECT_EQ(heard.size(), rounds + 3u);
  EXPECT_TRUE(std::is_sorted(heard.begin(), heard.end()));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
