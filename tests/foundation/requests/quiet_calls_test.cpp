/*
 * Checks how QuietCalls queues calls: at most three run at once, and never two to one service.
 * Each source is deferred, so sent_ records when a call really starts. Completing, failing and
 * leaving each free a place.
 */
#include "foundation/requests/quiet_calls.h"

#include <deque>
#include <map>

#include <gmock/gmock.h>

#include "engine/reactive/reactive.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

class QuietCallsTest : public testing::Test {
 protected:
  // The first letter names the service.
  void Call(const std::string& name) {
    const auto send = [this, name] {
      sent_ += name + ' ';
      return Observable<Unit>(answers_[name]);
    };
    callers_.emplace_back(calls_.InTurn(name.substr(0, 1), Defer(send)));
  }
  std::string TakeSent() { return std::exchange(sent_, {}); }

  QuietCalls calls_;
  std::string sent_;
  std::map<std::string, Subject<Unit>> answers_;
  // A deque keeps its elements in place as it grows, so subscribed recordings do not move.
  std::deque<Recording<Unit>> callers_;
};

TEST_F(QuietCallsTest, ThreeAreUnderWayAtOnceAndOneToEachService) {
  for (const char* const name : {"a1", "a2", "b1", "c1", "c2", "d1", "e1"}) Call(name);
  EXPECT_EQ(TakeSent(), "a1 b1 c1 ");
  // a2 and c2 still wait for a1 and c1, so d1 overtakes them.
  answers_["b1"].OnCompleted();
  EXPECT_EQ(TakeSent(), "d1 ");
  answers_["a1"].OnError(std::make_exception_ptr(std::runtime_error("lost")));
  EXPECT_EQ(TakeSent(), "a2 ");
  EXPECT_TRUE(callers_[0].error);
  callers_[3].subscription.Dispose();
  EXPECT_EQ(TakeSent(), "c2 ") << "Whoever leaves makes room, too.";
  // e1 was still waiting, and without its caller it must not be sent when places come free.
  callers_[6].subscription.Dispose();
  for (const char* const name : {"a2", "c2", "d1"}) answers_[name].OnCompleted();
  EXPECT_EQ(TakeSent(), "");
  Call("a3");
  EXPECT_EQ(TakeSent(), "a3 ");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
