#include "engine/net/udp.h"

#include <optional>
#include <thread>

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include "support/frames.h"

namespace OrvikGames::Tamsic {
namespace {

// A UDP socket on a port that the system picks.
class UdpPort {
 public:
  UdpPort() {
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    const auto generic = reinterpret_cast<sockaddr*>(&address);
    if (bind(socket_, generic, size) || getsockname(socket_, generic, &size)) std::abort();
    number_ = ntohs(address.sin_port);
  }
  ~UdpPort() { close(socket_); }

  std::uint16_t Number() const { return number_; }

  // Waits for a datagram and sends it back with a mark, twice.
  void Echo() const {
    char bytes[100];
    sockaddr_in from = {};
    socklen_t size = sizeof from;
    const auto generic = reinterpret_cast<sockaddr*>(&from);
    const timeval patience = {.tv_sec = 30, .tv_usec = 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    const auto count = recvfrom(socket_, bytes, sizeof bytes - 1, 0, generic, &size);
    if (count < 0) return;
    bytes[count] = '!';
    for (int i = 0; i < 2; ++i) sendto(socket_, bytes, count + 1, 0, generic, size);
  }

 private:
  const int socket_ = socket(AF_INET, SOCK_DGRAM, 0);
  std::uint16_t number_ = 0;
};

TEST(QueryUdp, YieldsTheFirstAnswer) {
  MainLoop loop;
  const UdpPort port;
  std::thread server([&] { port.Echo(); });
  std::vector<std::string> answers;
  bool completed = false;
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
  const std::uint16_t closed = UdpPort().Number();
  const std::string unknown(64, 'x');  // too long for a name, so no server is asked
  struct Case {
    std::string host;
    std::uint16_t port;
    Duration time_limit;
  };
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
