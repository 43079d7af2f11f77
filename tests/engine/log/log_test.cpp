/*
 * Sends messages through the static functions of Log and checks them at both outlets: the text on
 * standard error and the calls to listeners. Listeners are shared by the whole process, so each
 * test keeps its subscriptions local and leaves none behind. The threaded tests pin down that
 * calls do not overlap and that Dispose waits for a call that is under way.
 */
#include "engine/log/log.h"

#include <atomic>
#include <stdexcept>
#include <thread>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Card final : public ILogSubject {
 public:
  std::string LogName() const override { return "Card 7"; }
};

// A subject that fails while it is being named. The message must be printed all the same, without
// a name in brackets.
class Broken final : public ILogSubject {
 public:
  std::string LogName() const override { throw std::runtime_error("No name."); }
};

// Returns what write sends to standard error. An exception must not leave write, since the capture
// is ended only after it.
std::string Printed(const std::function<void()>& write) {
  testing::internal::CaptureStderr();
  write();
  return testing::internal::GetCapturedStderr();
}

TEST(Log, PrintsTheLevelTheTextAndTheSubject) {
  const Card card;
  EXPECT_EQ(Printed([&] { Log::Warning("Too heavy.", &card); }), "warning: Too heavy. [Card 7]\n");
  // Messages of the info level carry no prefix, unlike warnings and errors.
  EXPECT_EQ(Printed([] { Log::InfoFormat("{0} of {1}", 1, "two"); }), "1 of two\n");
  EXPECT_THAT(Printed([] { Log::Error("Lost.", std::make_unique<Broken>().get()); }), HasSubstr("error: Lost.\n"));
}

TEST(Log, GuardsAgainstWhatACallbackThrows) {
  bool went_well = true;
  EXPECT_EQ(Printed([&] { went_well = Log::Guard([] { throw std::runtime_error("No power."); }); }),
            "exception: std::runtime_error: No power.\n");
  EXPECT_FALSE(went_well);
  EXPECT_TRUE(Log::Guard([] {}));
}

TEST(Log, ServesAllListenersWhateverOneOfThemDoes) {
  std::vector<std::string> heard;
  Subscription leaving;
  // The listener ends itself during its own call. Dispose otherwise waits for a running call, so
  // here it must not, or it would wait for itself.
  leaving = Log::Listen([&](const LogMessage&) { leaving.Dispose(); });
  // A listener that logs must not be served its own message, which would go on without end. Hence
  // "Heard one" is missing from the list below.
  const Subscription writing = Log::Listen([](const LogMessage& message) { Log::Info("Heard " + message.text); });
  const Subscription throwing = Log::Listen([](const LogMessage&) { throw std::runtime_error("No power."); });
  const Subscription last = Log::Listen([&](const LogMessage& message) { heard.push_back(message.text); });
  Log::Info("one");
  Log::Info("two");
  EXPECT_THAT(heard, ElementsAre("one", "two"));
}

TEST(Log, CallsAListenerFromOneThreadAtATime) {
  int heard = 0;  // not atomic, since calls must not overlap
  const Subscription subscription = Log::Listen([&](const LogMessage&) { ++heard; });
  std::vector<std::thread> writers(4);
  for (std::thread& writer : writers) {
    writer = std::thread([] {
      for (int i = 0; i < 50; ++i) Log::Info("working");
    });
  }
  for (std::thread& writer : writers) writer.join();
  EXPECT_EQ(heard, 200);
}

TEST(Log, LetsARunningCallFinishBeforeASubscriptionHasEnded) {
  std::atomic<bool> has_begun = false;
  // A plain bool is enough, because Dispose returns only after the call that writes it.
  bool has_finished = false;
  Subscription subscription = Log::Listen([&](const LogMessage&) {
    has_begun = true;
    // The pause gives the main thread time to reach Dispose while the call is still running.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    has_finished = true;
  });
  std::thread writer([] { Log::Info("working"); });
  while (!has_begun) std::this_thread::yield();
  subscription.Dispose();
  EXPECT_TRUE(has_finished);
  writer.join();
}

// Inlined into the test, this function could lack a stack frame of its own, and the pattern below
// looks for its name.
[[gnu::noinline]] std::string StackOfAMessage() {
  std::string stack;
  const Subscription subscription = Log::Listen([&](const LogMessage& message) { stack = message.StackText(); });
  Log::Info("Where am I?");
  return stack;
}

TEST(Log, NamesTheCallerFirstInTheStack) {
  // The line of the calling function, with file and line number, must be followed directly by that
  // of TestBody. A line with just "main" comes later.
  EXPECT_THAT(StackOfAMessage(),
              testing::MatchesRegex(".*StackOfAMessage[^\n]*log_test.cpp:[0-9]+\\)\n[^\n]*TestBody.*\nmain\n.*"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
