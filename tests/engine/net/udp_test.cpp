/*
 * Sends UDP questions to loopback ports and watches what the subscriber is told: one answer and
 * then the end, or an error. The answering port works on a thread of its own, while the test runs
 * frames until the callbacks have fired.
 */
#include "engine/net/udp.h"

#include <optional>
#include <thread>

#include <gtest/gtest.h>

#include "support/frames.h"
#include "support/udp_port.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(QueryUdp, YieldsTheFirstAnswer) {
  MainLoop loop;
  const UdpPort port;
  std::thread server([&] { port.Answer([](const std::string& question) { return question + '!'; }); });
  std::vector<std::string> answers;
  bool completed = false;
  // The explicit length keeps the zero byte in the question; a plain literal would stop after the
  // first letter.
  const Subscription subscription =
      QueryUdp("127.0.0.1", port.Number(), std::string("a\0b", 3))
          .Subscribe([&](const std::string& answer) { answers.push_back(answer); }, nullptr, [&] { completed = true; });
  EXPECT_TRUE(RunFramesUntil(loop, [&] { return completed; }));
  EXPECT_EQ(answers, std::vector{std::string("a\0b!", 4)});
  server.join();
}

TEST(QueryUdp, FailsWhenNobodyAnswers) {
  MainLoop loop;
  const UdpPort silent;
  // The temporary port is gone at the end of this statement, which leaves a number where nobody
  // listens.
  const std::uint16_t closed = UdpPort().Number();
  const std::string unknown(64, 'x');  // too long for a name, so no server is asked
  struct Case {
    std::string host;
    std::uint16_t port;
    Duration time_limit;
  };
  // Silence can end only by the time limit, hence 20 ms; a minute for the other two lets the
  // failure itself come first.
  for (const auto& [host, port, time_limit] :
       {Case{"127.0.0.1", silent.Number(), 20ms}, Case{"127.0.0.1", closed, 1min}, Case{unknown, 1, 1min}}) {
    std::string problem;
    const Subscription subscription =
        QueryUdp(host, port, "?", time_limit)
            .Subscribe([] { ADD_FAILURE(); }, [&](const std::exception_ptr& error) { problem = ToText(error); });
    EXPECT_TRUE(RunFramesUntil(loop, [&] { return !problem.empty(); })) << host << port;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
