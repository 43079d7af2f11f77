#include "http_server.h"

#include <stdexcept>

#include <fcntl.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char host[] = "127.0.0.1";
// Every open connection holds one, also while it is idle or waits for a change.
constexpr std::size_t thread_count = 64;
constexpr int idle_milliseconds = 120'000;

}  // namespace

thread_local HttpServer::Connection HttpServer::current_;

bool HttpServer::Connection::IsOpen() const {
  pollfd watched[] = {{socket_, POLLRDHUP}, {stop_signal_, POLLIN}};
  return poll(watched, 2, 0) <= 0;
}

bool HttpServer::Connection::AwaitRequest() const {
  pollfd watched[] = {{socket_, POLLIN}, {stop_signal_, POLLIN}};
  while (poll(watched, 2, idle_milliseconds) < 0 && errno == EINTR) continue;
  return watched[0].revents != 0 && watched[1].revents == 0;
}

void HttpServer::Connection::EndWith(std::string_view bytes) const {
  send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
  shutdown(socket_, SHUT_RDWR);
}

HttpServer::HttpServer(int port, Handler handler) {
  const httplib::Server::Handler handle = [handler = std::move(handler)](auto& request, auto& response) {
    handler(request, response, current_);
  };
  const std::string any_path = "[^]*";
  Get(any_path, handle).Post(any_path, handle).Put(any_path, handle).Delete(any_path, handle);
  set_tcp_nodelay(true).set_payload_max_length(1 << 20);
  // By default two servers could share a port, and each would get some of the calls.
  set_socket_options([](socket_t socket) {
    const int on = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  });
  new_task_queue = [] { return new httplib::ThreadPool(thread_count); };

  const int bound = port == 0 ? bind_to_any_port(host) : bind_to_port(host, port) ? port : -1;
  if (bound < 0) throw std::runtime_error(Format("The local server cannot listen on {0}:{1}.", host, port));
  // The library's queue of five would make a burst of connections wait for a second.
  ::listen(svr_sock_, SOMAXCONN);
  address_ = Format("http://{0}:{1}", host, bound);
  stop_signal_ = eventfd(0, EFD_CLOEXEC);
  listener_ = std::thread([this] { listen_after_bind(); });
}

HttpServer::~HttpServer() {
  eventfd_write(stop_signal_, 1);
  // The library's stop() does nothing while the listener has not begun yet.
  const socket_t listening = svr_sock_.exchange(INVALID_SOCKET);
  shutdown(listening, SHUT_RDWR);
  listener_.join();
  close(listening);
  close(stop_signal_);
}

bool HttpServer::process_and_close_socket(socket_t socket) {
  fcntl(socket, F_SETFD, FD_CLOEXEC);
  current_.socket_ = socket;
  current_.stop_signal_ = stop_signal_;
  bool is_closed = false;
  // The library would take a fifth of a second to compress the cards, for a way that leads nowhere.
  const auto uncompressed = [](httplib::Request& request) { request.headers.erase("Accept-Encoding"); };
  const auto serve = [&](httplib::Stream& stream) { return process_request(stream, false, is_closed, uncompressed); };
  while (!is_closed && current_.AwaitRequest()) {
    if (!httplib::detail::process_client_socket(socket, read_timeout_sec_, 0, write_timeout_sec_, 0, serve)) break;
  }
  close(socket);
  return true;
}

}  // namespace OrvikGames::Tamsic
