/*
 * Plays the far end of a UDP exchange on the loopback address. The constructor binds the socket
 * and learns its port, which a test hands on through Number(); Answer then blocks for one datagram
 * and replies to its sender.
 */
#pragma once

#include <cstdint>
#include <cstdlib>
#include <functional>
#include <string>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace OrvikGames::Tamsic {

// A UDP socket on a port that the system picks.
class UdpPort {
 public:
  UdpPort() {
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    const auto generic = reinterpret_cast<sockaddr*>(&address);
    // Port 0 from the empty address asks for a free port, and getsockname then overwrites it with
    // the one given. A failed socket() ends here too, as bind refuses -1.
    if (bind(socket_, generic, size) || getsockname(socket_, generic, &size)) std::abort();
    number_ = ntohs(address.sin_port);
  }
  ~UdpPort() { close(socket_); }

  std::uint16_t Number() const { return number_; }

  // Waits for a datagram, and sends back what the function makes of it, twice.
  void Answer(const std::function<std::string(const std::string& question)>& make) const {
    char bytes[100];
    sockaddr_in from = {};
    socklen_t size = sizeof from;
    const auto generic = reinterpret_cast<sockaddr*>(&from);
    const timeval patience = {.tv_sec = 30, .tv_usec = 0};
    // Without a limit, a question that never comes would hang the test.
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    const auto count = recvfrom(socket_, bytes, sizeof bytes, 0, generic, &size);
    // Nothing came in time: make is not called and nothing is sent.
    if (count < 0) return;
    const std::string answer = make({bytes, static_cast<std::size_t>(count)});
    for (int i = 0; i < 2; ++i) sendto(socket_, answer.data(), answer.size(), 0, generic, size);
  }

 private:
  const int socket_ = socket(AF_INET, SOCK_DGRAM, 0);
  std::uint16_t number_ = 0;
};

}  // namespace OrvikGames::Tamsic
