/*
 * Serves HTTP on the loopback address with one epoll thread, which owns the connections, and a
 * pool of workers, which run the calls. The epoll thread cuts what it receives into requests, and
 * the handler turns each into a call. A worker asks the call and returns an answer or a pause,
 * after which the call is queued again. Queue and replies pass between the threads under one
 * mutex, and an eventfd wakes the epoll thread. A connection handles one request at a time, so the
 * next waits until the last answer is sent.
 */
#include "http_server.h"

#include <algorithm>
#include <cerrno>
#include <iterator>
#include <optional>
#include <span>
#include <stdexcept>
#include <system_error>

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/log/log.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

// Pictures are drawn on them, too.
constexpr int worker_count = 8;
// Marks the listener and the bell. Connection ids start at 1, so Run() finds no connection for
// these events and goes on to the replies and the door.
constexpr std::uint64_t no_connection = 0;

// Returns how many connections there may be: 2000, which are twenty for each of a hundred clients that start at once.
// That needs more files than a process may usually open. A fifth of them is for all else.
std::size_t MakeRoomForConnections() {
  constexpr rlim_t enough = 2500;
  rlimit files = {};
  getrlimit(RLIMIT_NOFILE, &files);
  // Raises the soft limit as far as the hard one allows, and leaves a higher one alone.
  files.rlim_cur = std::max(files.rlim_cur, std::min(files.rlim_max, enough));
  setrlimit(RLIMIT_NOFILE, &files);
  // If the limit stays at 1024, this gives 204 * 4 = 816.
  return std::min(files.rlim_cur, enough) / 5 * 4;
}

// Each thing is told once, when it happens: whoever hears of it goes on until there is nothing left.
void Watch(int events, int descriptor, std::uint32_t kinds, std::uint64_t id) {
  epoll_event event = {.events = kinds | EPOLLET, .data = {.u64 = id}};
  epoll_ctl(events, EPOLL_CTL_ADD, descriptor, &event);
}

// Returns at once. So Accept() can tell an empty queue from an accept4() that fails while somebody
// still waits.
bool IsSomebodyAtTheDoor(int listener) {
  pollfd door = {listener, POLLIN, 0};
  return poll(&door, 1, 0) > 0;
}

}  // namespace

HttpServer::Descriptor::Descriptor(int number) : number_(number) {
  if (number < 0) throw std::system_error(errno, std::generic_category());
}

HttpServer::Descriptor::~Descriptor() {
  // Closing a socket also takes it out of the epoll set, so erasing a connection is all it takes
  // to hang up.
  close(number_);
}

struct HttpServer::Connection {
  Connection(std::uint64_t id, int socket) : id(id), socket(socket) {}

  const std::uint64_t id;
  const Descriptor socket;
  std::string input, output;
  Clock::time_point last_sign = Clock::now();  // of the client
  bool has_left = false, is_last_output = false;

  Call call;              // for the request that is being answered
  bool is_asked = false;  // now, by a worker, to whom the call then belongs
  int news = 0;           // what there was when it was asked
  // Starts at the clock's epoch, which has passed, so a new call is asked without delay.
  Clock::time_point ask_at;
};

// Further headers must each bring their own line end, since the blank line before the body follows
// them directly.
HttpServer::Answer HttpServer::Answer::Of(int status, std::string_view type, std::string_view body,
                                          std::string_view more_headers) {
  return {Format("HTTP/1.1 {0} \r\nContent-Type: {1}\r\nContent-Length: {2}\r\n{3}\r\n", status, type, body.size(),
                 more_headers)
              .append(body)};
}

HttpServer::HttpServer(int port, Handler handler)
    : handler_(std::move(handler)),
      most_connections_(MakeRoomForConnections()),
      listener_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)),
      events_(epoll_create1(EPOLL_CLOEXEC)),
      bell_(eventfd(0, EFD_CLOEXEC)) {
  const int on = 1;
  setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in address = {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  auto* const any_address = reinterpret_cast<sockaddr*>(&address);
  if (bind(listener_, any_address, size) || listen(listener_, SOMAXCONN) || getsockname(listener_, any_address, &size))
    throw std::runtime_error(Format("The local server cannot listen on 127.0.0.1:{0}.", port));
  // Read back from the socket, since with port 0 the system chooses.
  address_ = Format("http://127.0.0.1:{0}", ntohs(address.sin_port));

  Watch(events_, listener_, EPOLLIN, no_connection);
  Watch(events_, bell_, EPOLLIN, no_connection);
  threads_.emplace_back([this] { Run(); });
  for (int i = 0; i < worker_count; ++i) threads_.emplace_back([this] { Work(); });
}

HttpServer::~HttpServer() {
  {
    const std::lock_guard lock(mutex_);
    // Set under the lock although it is atomic. Otherwise a worker could find it false and miss
    // the notification just before it begins to wait.
    is_stopping_ = true;
  }
  Ring();
  work_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

void HttpServer::AskAgain() {
  // Counted before the bell rings, so that the woken thread sees the new number.
  ++news_;
  Ring();
}

void HttpServer::Ring() const {
  // The counter need not be read back: with EPOLLET each write is a new event.
  eventfd_write(bell_, 1);
}

void HttpServer::Run() {
  while (!is_stopping_) {
    epoll_event events[64];
    // The calls that are due are queued before the thread sleeps, and the sleep lasts until the
    // next one is due.
    const int count = epoll_wait(events_, events, std::size(events), AskThoseWhoWait());
    for (const epoll_event& event : std::span(events, std::max(count, 0))) {
      const auto found = connections_.find(event.data.u64);
      if (found == connections_.end()) continue;
      if (event.events & (EPOLLRDHUP | EPOLLHUP | EPOLLERR)) found->second->has_left = true;
      GoOn(found->second);
    }
    TakeReplies();
    Accept();
  }
}

void HttpServer::Accept() {
  while (IsSomebodyAtTheDoor(listener_)) {
    const int socket = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket >= 0) {
      const int on = 1;
      setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
      const auto connection = std::make_shared<Connection>(++last_id_, socket);
      connections_.emplace(connection->id, connection);
      Watch(events_, socket, EPOLLIN | EPOLLOUT | EPOLLRDHUP, connection->id);
    }
    const bool is_full = socket < 0 || connections_.size() > most_connections_;
    // Room is made by dropping a connection, then the loop tries again. If none can be dropped,
    // those at the door wait for a later round.
    if (is_full && !DropQuietest()) return;
  }
}

bool HttpServer::DropQuietest() {
  Shared<Connection> quietest;
  for (const auto& [id, connection] : connections_) {
    // Whoever waits for an answer is quiet through no fault of its own and is passed over.
    if (!connection->call && (!quietest || connection->last_sign < quietest->last_sign)) quietest = connection;
  }
  if (quietest) connections_.erase(quietest->id);
  return quietest != nullptr;
}

// Taken by value, so that the connection and its id outlive the erasure from the map.
void HttpServer::GoOn(Shared<Connection> connection) {
  // While a worker has the call, nothing is touched. Between two asks it only matters whether the
  // client has left; without a call, bytes can flow.
  const bool is_there = connection->is_asked || (connection->call ? !connection->has_left : Exchange(*connection));
  if (!is_there) connections_.erase(connection->id);
}

bool HttpServer::Exchange(Connection& client) {
  while (!client.output.empty()) {
    const auto count = send(client.socket, client.output.data(), client.output.size(), MSG_NOSIGNAL);
    // EAGAIN means that the socket takes no more for now; EPOLLOUT brings the thread back here.
    if (count < 0) return errno == EAGAIN;
    client.output.erase(0, count);
    client.last_sign = Clock::now();
  }
  if (client.is_last_output) return false;
  // Looks into the input before receiving, since the last read may have brought more than one
  // request.
  while (!(client.call = NextCall(client))) {
    char bytes[1 << 14];
    const auto count = recv(client.socket, bytes, sizeof bytes, 0);
    // Zero means that the client has closed its side.
    if (count <= 0) return count < 0 && errno == EAGAIN;
    client.input.append(bytes, count);
    client.last_sign = Clock::now();
  }
  return true;
}

HttpServer::Call HttpServer::NextCall(Connection& client) try {
  std::optional<IncomingRequest> request = IncomingRequest::TakeFrom(client.input);
  if (!request) return nullptr;
  client.is_last_output = !request->keeps_connection;
  return handler_(std::move(*request));
} catch (const HttpRefusal& refusal) {
  Answer answer = Answer::Of(refusal.status, "text/plain", "");
  // After a malformed head there is no telling where the next request begins, so the connection
  // ends.
  answer.is_last = true;
  return [answer] { return answer; };
}

int HttpServer::AskThoseWhoWait() {
  const int news = news_;
  const Clock::time_point now = Clock::now();
  Clock::time_point next = now + 1s;
  for (const auto& [id, connection] : connections_) {
    if (!connection->call || connection->is_asked) continue;
    if (now < connection->ask_at && connection->news == news) {
      next = std::min(next, connection->ask_at);
      continue;
    }
    connection->is_asked = true;
    // The count from before the call is asked. An AskAgain() that comes meanwhile makes the
    // numbers differ, and the call is asked again despite its pause.
    connection->news = news;
    const std::lock_guard lock(mutex_);
    asked_.push_back(connection);
    work_.notify_one();
  }
  // Rounded up: a remainder of 0.4 ms would otherwise become 0 and keep the thread spinning.
  return static_cast<int>(std::chrono::ceil<std::chrono::milliseconds>(next - now).count());
}

void HttpServer::TakeReplies() {
  std::vector<std::pair<Shared<Connection>, Reply>> replies;
  {
    const std::lock_guard lock(mutex_);
    replies.swap(replies_);
  }
  for (auto& [connection, reply] : replies) {
    connection->is_asked = false;
    if (const Duration* const pause = std::get_if<Duration>(&reply)) {
      connection->ask_at = Clock::now() + *pause;
    } else {
      auto& answer = std::get<Answer>(reply);
      connection->call = nullptr;
      connection->ask_at = {};
      connection->output = std::move(answer.bytes);
      // Keeps the mark that NextCall() has set for a client that wants to close.
      connection->is_last_output |= answer.is_last;
    }
    // Input that already waits may cause no further event, so the exchange must be taken up here.
    GoOn(std::move(connection));
  }
}

void HttpServer::Work() {
  std::unique_lock lock(mutex_);
  for (;;) {
    work_.wait(lock, [this] { return is_stopping_ || !asked_.empty(); });
    if (is_stopping_) return;
    Shared<Connection> connection = std::move(asked_.front());
    asked_.pop_front();
    lock.unlock();
    // This answer stands if the call throws.
    Reply reply = Answer::Of(500, "text/plain", "");
    Log::Guard([&] { reply = connection->call(); });
    lock.lock();
    replies_.emplace_back(std::move(connection), std::move(reply));
    Ring();
  }
}

}  // namespace OrvikGames::Tamsic
