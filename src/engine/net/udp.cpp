/*
 * Sends one datagram to a host and tells the answer, or the problem, to an observer on the main
 * loop. For each subscription a detached thread looks up the name, sends and waits, and leaves its
 * outcome in a handover. The loop looks into that handover in its Queue phase, and a timer on the
 * loop leaves a problem there once the time is up.
 */
#include "engine/net/udp.h"

#include <cerrno>
#include <chrono>
#include <exception>
#include <memory>
#include <optional>
#include <stdexcept>
#include <system_error>
#include <thread>
#include <utility>

#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/loop/main_loop.h"

#include "handover.h"

namespace OrvikGames::Tamsic {
namespace {

struct Outcome {
  std::string answer = {};
  std::optional<std::string> problem = {};
};

template <class Result>
Result Check(Result result) {
  if (result < 0) throw std::system_error(errno, std::generic_category());
  return result;
}

// Owns one descriptor. A copy would close it twice, and if the constructor throws, the destructor
// does not run, so a negative handle is not closed.
class Socket {
 public:
  explicit Socket(const addrinfo& address)
      : handle_(Check(socket(address.ai_family, address.ai_socktype | SOCK_CLOEXEC, address.ai_protocol))) {}
  ~Socket() { close(handle_); }
  Socket(const Socket&) = delete;
  Socket& operator=(const Socket&) = delete;

  int Handle() const { return handle_; }

 private:
  const int handle_;
};

std::string Ask(const std::string& host, std::uint16_t port, const std::string& datagram, Duration time_limit) {
  addrinfo hints = {};
  hints.ai_socktype = SOCK_DGRAM;
  addrinfo* found = nullptr;
  const int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found);
  // These errors have their own numbers outside errno, so Check would not fit.
  if (error) throw std::runtime_error(gai_strerror(error));
  const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> address(found, &freeaddrinfo);

  const Socket socket(*address);
  // A connected socket drops what others send, and tells when nobody listens there.
  Check(connect(socket.Handle(), address->ai_addr, address->ai_addrlen));
  Check(send(socket.Handle(), datagram.data(), datagram.size(), 0));
  pollfd readable = {socket.Handle(), POLLIN, 0};
  // Rounded up, so that a limit of 0.4 ms waits for 1 ms and not 0. The result is not needed:
  // after a wait in vain, recv fails at once and Check throws.
  poll(&readable, 1, static_cast<int>(std::chrono::ceil<std::chrono::milliseconds>(time_limit).count()));
  // Room for the greatest length that a datagram can state, as recv drops what does not fit.
  std::string answer(65'535, '\0');
  answer.resize(Check(recv(socket.Handle(), answer.data(), answer.size(), MSG_DONTWAIT)));
  return answer;
}

}  // namespace

Observable<std::string> QueryUdp(std::string host, std::uint16_t port, std::string datagram, Duration time_limit) {
  return Create<std::string>([=](const Observer<std::string>& observer) {
    const auto handover = std::make_shared<Handover<Outcome>>();
    // A name look-up cannot be interrupted. So nobody waits for this thread, and it touches nothing but the handover.
    std::thread([=] {
      try {
        handover->Give({.answer = Ask(host, port, datagram, time_limit)});
      } catch (const std::exception& problem) {
        handover->Give({.problem = problem.what()});
      }
    }).detach();

    MainLoop& loop = MainLoop::Current();
    const auto waiting = std::make_shared<Subscriptions>();
    // This limit also covers the name look-up, which the one given to poll does not.
    waiting->Add(loop.After(time_limit, ClockKind::Real, [=] { handover->Give({.problem = "No answer in time."}); }));
    waiting->Add(loop.On(FramePhase::Queue, [=] {
      const std::optional<Outcome> outcome = handover->Take();
      if (!outcome) return;
      if (outcome->problem) return observer.OnError(std::make_exception_ptr(std::runtime_error(*outcome->problem)));
      observer.Yield(outcome->answer);
    }));
    return Subscription(waiting);
  });
}

}  // namespace OrvikGames::Tamsic
