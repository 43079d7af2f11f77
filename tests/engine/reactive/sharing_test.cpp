/*
 * Checks how one run of a source is shared among several listeners, when that run starts and
 * stops, and what latecomers receive. The fixture wraps a source so that each subscription to it
 * raises a counter, which tells a shared run from a repeated one.
 */
#include "engine/reactive/sharing.h"

#include <string>

#include <gtest/gtest.h>

#include "script.h"

namespace OrvikGames::Tamsic {
namespace {

class SharingTest : public testing::Test {
 protected:
  // The count rises upon subscription, not when the stream is built, so it stays 0 until something
  // really starts the source.
  Observable<int> Counted(const Observable<int>& source) {
    return Defer([this, source] {
      ++runs_;
      return source;
    });
  }

  Sources sources_;
  Subscriptions subscriptions_;
  int runs_ = 0;
  std::string first_, second_, late_;
};

TEST_F(SharingTest, ShareLastRunsTheSourceOnceAndKeepsItsResult) {
  const auto shared = Counted(sources_.a) | ShareLast();
  EXPECT_EQ(runs_, 0);
  Hear(shared, first_).AddTo(subscriptions_);
  Hear(shared, second_).AddTo(subscriptions_);
  sources_.Play("a1 a2 a3 a.");
  Hear(shared, late_).AddTo(subscriptions_);
  for (const auto& heard : {first_, second_, late_}) EXPECT_EQ(heard, "3 .");
  EXPECT_EQ(runs_, 1);

  std::string at_once;
  // Here the source gives its value and completes while the first listener is still subscribing,
  // and the result must not be missed.
  Hear(Counted(Return(7)) | ShareLast(), at_once).Dispose();
  EXPECT_EQ(at_once, "7 .");
}

TEST_F(SharingTest, ASharedSourceIsHeardWhileAnybodyListens) {
  const auto shared = Counted(sources_.a) | Publish(0) | RefCount();
  // The subject at hand gives 0 on subscribing, and First then ends before the source would be
  // connected.
  Hear(shared | First(), first_).Dispose();
  EXPECT_EQ(runs_, 0);  // the value at hand was enough
  first_.clear();
  auto first = Hear(shared, first_);
  auto second = Hear(shared, second_);
  sources_.Play("a1");
  first.Dispose();
  EXPECT_TRUE(sources_.a.HasObservers());
  second.Dispose();
  EXPECT_FALSE(sources_.a.HasObservers());
  // The count of listeners had fallen to zero, so this one starts the source a second time. The
  // subject in between still keeps 1 from the earlier run, hence "1 2".
  Hear(shared, late_).AddTo(subscriptions_);
  sources_.Play("a2");
  EXPECT_EQ(first_, "0 1");
  EXPECT_EQ(late_, "1 2");
  EXPECT_EQ(runs_, 2);
}

// The steps of the start run once, when they are built, and give their result to whoever waits for them.
TEST_F(SharingTest, AConnectedStreamRunsForItsOwner) {
  // Connect starts the run without any listener and ties it to the group.
  const Observable<int> step = Counted(sources_.a) | PublishLast() | Connect(subscriptions_);
  EXPECT_EQ(runs_, 1);
  // The value is dropped in favour of the failure, which a later listener still receives.
  sources_.Play("a1 a!");
  const auto late = Hear(step, late_);
  EXPECT_EQ(late_, "!a");

  const Observable<int> dropped = Counted(sources_.b) | Publish() | Connect(subscriptions_);
  EXPECT_TRUE(sources_.b.HasObservers());
  subscriptions_.Clear();
  EXPECT_FALSE(sources_.b.HasObservers());
}

// A layer above adds subjects of its own in one line.
TEST_F(SharingTest, AStreamCanBePublishedThroughAnySubject) {
  // A template lambda deduces the element type from the source, so it can stand in a pipe like a
  // built-in operator.
  const auto reliable = []<class T>(const Observable<T>& source) {
    return Connectable<T>(source, ReliableSubject<T>());
  };
  const auto queued = sources_.a | reliable | Connect(subscriptions_);
  // Nobody listens yet; the reliable subject holds 1 and 2 for the first observer.
  sources_.Play("a1 a2");
  Hear(queued, first_).AddTo(subscriptions_);
  sources_.Play("a3 a.");
  EXPECT_EQ(first_, "1 2 3 .");
}

TEST_F(SharingTest, StartingTwiceRunsTheSourceOnce) {
  const auto published = Counted(sources_.a) | Publish();
  auto run = published.Start();
  // The run is already active, so this call must not subscribe to the source again.
  const auto second = published.Start();
  EXPECT_EQ(runs_, 1);
  run.Dispose();
  // After a disposal the same connectable can be started anew; after the source has completed, as
  // below, starting has no effect.
  run = published.Start();
  EXPECT_EQ(runs_, 2);
  sources_.Play("a.");
  const auto after_the_end = published.Start();
  EXPECT_EQ(runs_, 2);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
