/*
 * Adds, calls and removes callbacks in awkward orders: from inside a running call, from two
 * threads at once, and after the list or the delegate has gone. Listeners are called through Each,
 * a Delegate directly. In both cases a Subscription decides how long the callback lives, and
 * shared_ptr use counts show when its captures are freed.
 */
#include "engine/lifetime/listeners.h"

#include <string>
#include <thread>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

void Call(const Listeners<int>& listeners, int value) {
  listeners.Each([&](const auto& callback) { callback(value); });
}

TEST(Listeners, MayComeAndGoWhileTheyAreCalled) {
  Listeners<int> listeners;
  Subscriptions subscriptions;
  Subscription removed;
  std::vector<std::string> heard;
  const auto note = [&](std::string name) {
    return [&heard, name](int value) { heard.push_back(name + std::to_string(value)); };
  };
  listeners
      .Add([&](int value) {
        heard.push_back("first" + std::to_string(value));
        removed.Dispose();
        // A callback added during a round waits for the next one, so "added1" is never heard but
        // "added2" is. Without the test for 1, the second round would add yet another.
        if (value == 1) listeners.Add(note("added")).AddTo(subscriptions);
      })
      .AddTo(subscriptions);
  removed = listeners.Add(note("removed"));
  listeners.Add(note("last")).AddTo(subscriptions);
  Call(listeners, 1);
  Call(listeners, 2);
  EXPECT_THAT(heard, ElementsAre("first1", "last1", "first2", "last2", "added2"));
  subscriptions.Clear();
  EXPECT_TRUE(listeners.IsEmpty());
}

TEST(Listeners, FreeTheirCallbacksWhenEitherSideGoes) {
  const auto token = std::make_shared<int>();
  auto listeners = std::make_unique<Listeners<>>();
  Subscription removed = listeners->Add([token] {});
  removed.Dispose();
  EXPECT_EQ(token.use_count(), 1);
  const Subscription orphaned = listeners->Add([token] {});
  listeners.reset();
  EXPECT_EQ(token.use_count(), 1);
  EXPECT_TRUE(orphaned.IsDisposed());
}

TEST(Listeners, ComeAndGoFromSeveralThreads) {
  Listeners<int> listeners;
  std::atomic<int> sum = 0;
  const auto work = [&] {
    for (int i = 0; i < 1000; ++i) {
      // The subscription ends with each pass of the loop, so the list must be empty once both
      // threads are done.
      const auto subscription = listeners.Add([&](int value) { sum += value; });
      Call(listeners, 1);
    }
  };
  std::thread other(work);
  work();
  other.join();
  // Each thread hears at least its own callback in each of its 1000 calls, which makes 2000.
  // Callbacks of the other thread may add to that.
  EXPECT_GE(sum, 2000);
  EXPECT_TRUE(listeners.IsEmpty());
}

TEST(Delegate, CallsTheListenersThatItBeganWith) {
  struct Model {
    Delegate<int> on_click;
  };
  auto model = std::make_unique<Model>();
  std::vector<int> heard;
  EXPECT_FALSE(model->on_click);
  model->on_click += [&](int value) {
    // This destroys the delegate in the middle of its own call. The running closure must stay
    // alive, since the next line still uses its captures, and the second listener must still get
    // its turn.
    model.reset();
    heard.push_back(value);
  };
  model->on_click += [&](int value) { heard.push_back(value * 10); };
  EXPECT_TRUE(model->on_click);
  model->on_click(1);
  EXPECT_THAT(heard, ElementsAre(1, 10));
}

TEST(Delegate, LosesAListenerWithItsSubscriptionAlsoInCopies) {
  Delegate<> delegate;
  const auto token = std::make_shared<int>();
  int calls = 0;
  Subscription subscription = delegate.Add([&, token] {
    ++calls;
    subscription.Dispose();
  });
  const Delegate<> copy = delegate;
  copy();
  delegate();
  // The callback ends its own subscription when the copy is called, so the original has nothing
  // left to call.
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(token.use_count(), 1);
  EXPECT_FALSE(delegate);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
