/*
 * Records the moment at which subscriptions end, alone, in a group or in a slot, by letting each
 * one write its name or raise a counter. The order of the names is what most tests compare. Many
 * of them call back into the group or slot while a member begins or ends, and the last one does
 * the same from three threads.
 */
#include "engine/lifetime/subscription.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class SubscriptionTest : public testing::Test {
 protected:
  // The returned subscription writes its name into ended_ when it ends. It captures the fixture,
  // so it must end before the fixture goes.
  Subscription Ending(std::string name) {
    return Subscription([this, name] { ended_.push_back(name); });
  }

  std::vector<std::string> ended_;
};

TEST_F(SubscriptionTest, EndsOnceWithItsOwnerOrWhenReplaced) {
  {
    Subscription subscription = Ending("a");
    subscription = Ending("b");
    EXPECT_THAT(ended_, ElementsAre("a"));
    const Subscription moved = std::move(subscription);
    // After the move the source holds nothing, so disposing of it must not end "b". That happens
    // when moved leaves the scope.
    subscription.Dispose();
    EXPECT_THAT(ended_, ElementsAre("a"));
  }
  EXPECT_THAT(ended_, ElementsAre("a", "b"));
}

TEST_F(SubscriptionTest, GroupEndsItsMembersInOrderAndThenWhateverComesLater) {
  Subscriptions group;
  Ending("a").AddTo(group);
  Ending("b").AddTo(group);
  group.Clear();
  Ending("c").AddTo(group);
  EXPECT_THAT(ended_, ElementsAre("a", "b"));
  group.Dispose();
  // Clear leaves the group usable, so "c" stayed in it until Dispose. A disposed group takes
  // nothing in any more and ends "d" at once.
  Ending("d").AddTo(group);
  EXPECT_THAT(ended_, ElementsAre("a", "b", "c", "d"));
}

// A member may clear its group, fill it again, or destroy its owner while it ends.
TEST_F(SubscriptionTest, GroupMayChangeWhileAMemberEnds) {
  auto group = std::make_unique<Subscriptions>();
  Subscription([&] {
    group->Clear();
    Ending("new").AddTo(*group);
  }).AddTo(*group);
  Ending("old").AddTo(*group);
  group->Clear();
  EXPECT_THAT(ended_, ElementsAre("old"));

  // The group still holds "new" from above, which therefore ends first. Then this member destroys
  // the group during its Clear, and "last" must end all the same.
  Subscription([&] { group.reset(); }).AddTo(*group);
  Ending("last").AddTo(*group);
  group->Clear();
  EXPECT_THAT(ended_, ElementsAre("old", "new", "last"));
}

TEST_F(SubscriptionTest, GroupForgetsWhatHasEndedByItself) {
  // Something that can end without its group knowing, unlike a Subscription that the group itself
  // disposes of.
  class Request final : public IDisposable {
   public:
    void Dispose() override { ended_ = true; }
    bool IsDisposed() const override { return ended_; }

   private:
    bool ended_ = false;
  };
  Subscriptions group;
  const auto running = std::make_shared<Request>();
  group.Add(running);
  std::vector<std::weak_ptr<Request>> finished;
  for (int i = 0; i < 1000; ++i) {
    const auto request = std::make_shared<Request>();
    group.Add(request);
    request->Dispose();
    finished.push_back(request);
  }
  // The loop keeps only weak pointers, so a request that is still alive is held by the group. It
  // may shed ended members in batches, but must not gather all 1000.
  EXPECT_LT(std::count_if(finished.begin(), finished.end(), [](const auto& request) { return !request.expired(); }),
            20);
  EXPECT_FALSE(group.IsEmpty());
  running->Dispose();
  EXPECT_TRUE(group.IsEmpty());
}

TEST_F(SubscriptionTest, SlotHoldsOneAndAfterItsDisposalNone) {
  SubscriptionSlot slot;
  const auto set = [&](const char* name) { slot.Set([&] { return Ending(name); }); };
  set("a");
  slot.Set([&] {
    // The old content is still running while the new one begins, hence nothing has ended here. "a"
    // ends once "b" is in place.
    EXPECT_THAT(ended_, ElementsAre());
    return Ending("b");
  });
  EXPECT_THAT(ended_, ElementsAre("a"));
  slot.Clear();
  // The content sets the slot again while Dispose is ending it. By then the slot must already
  // count as disposed, so that "inner" ends at once instead of being kept.
  slot.Set([&] { return Subscription([&] { set("inner"); }); });
  slot.Dispose();
  set("late");
  EXPECT_THAT(ended_, ElementsAre("a", "b", "inner", "late"));
}

// What begins may call back at once, and whoever hears that may already have another use for the slot.
TEST_F(SubscriptionTest, SlotKeepsWhatCameLastAlsoWhileItsContentBegins) {
  // The action meanwhile runs inside the outer Set, before "new" exists. The list ended holds what
  // is over when that Set returns, kept what ends only with the slot.
  struct Case {
    std::function<void(std::unique_ptr<SubscriptionSlot>& slot)> meanwhile;
    std::vector<std::string> ended, kept;
  };
  const auto fail = []() -> Subscription { throw std::runtime_error("It cannot begin."); };
  // In the first case "newer" is set while "new" begins. The later call wins, so "new" ends as
  // soon as it arrives. In the second the inner call fails and therefore claims nothing, so "new"
  // stays.
  const Case cases[] = {
      {[&](auto& slot) { slot->Set([&] { return Ending("newer"); }); }, {"old", "new"}, {"newer"}},
      {[&](auto& slot) { EXPECT_THROW(slot->Set(fail), std::runtime_error); }, {"old"}, {"new"}},
      {[](auto& slot) { slot->Clear(); }, {"old", "new"}, {}},
      {[](auto& slot) { slot->Dispose(); }, {"old", "new"}, {}},
      {[](auto& slot) { slot.reset(); }, {"old", "new"}, {}},
  };
  for (const Case& each : cases) {
    auto slot = std::make_unique<SubscriptionSlot>();
    slot->Set([&] { return Ending("old"); });
    slot->Set([&] {
      each.meanwhile(slot);
      return Ending("new");
    });
    // The exchange also empties the record, so the next comparison sees only what the end of the
    // slot adds.
    EXPECT_EQ(std::exchange(ended_, {}), each.ended);
    slot.reset();
    EXPECT_EQ(std::exchange(ended_, {}), each.kept);
  }
}

TEST(Subscriptions, EndEachMemberOnceWhateverTheThreads) {
  Subscriptions group;
  SubscriptionSlot slot;
  std::atomic<int> begun = 0, ended = 0;
  const auto next = [&] {
    ++begun;
    return Subscription([&] { ++ended; });
  };
  const auto work = [&] {
    for (int i = 0; i < 2000; ++i) {
      next().AddTo(group);
      slot.Set(next);
      if (i % 50 == 0) group.Clear();
    }
    // The first thread to get here disposes of both while the others may still be adding. Whatever
    // they add afterwards has to end at once, or the counters would differ.
    group.Dispose();
    slot.Dispose();
  };
  {
    // The jthreads join at the end of this scope, before the counters are compared.
    std::array<std::jthread, 3> threads;
    for (auto& thread : threads) thread = std::jthread(work);
  }
  // Three threads make 2000 rounds with two subscriptions each, one for the group and one for the
  // slot.
  EXPECT_EQ(begun, 12'000);
  EXPECT_EQ(ended, begun);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
