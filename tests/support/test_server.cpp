/*
 * Serves HTTP over loopback with one thread that accepts and one thread for each connection. A
 * connection thread cuts requests out of the byte stream, stores the latest for LastRequest and
 * calls the handler, which sends raw bytes back. Sockets are only shut down while threads run; the
 * destructor closes them after joining the threads.
 */
#include "support/test_server.h"

#include <cstdlib>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace OrvikGames::Tamsic {

bool TestServer::Connection::Send(std::string_view bytes) {
  while (!bytes.empty()) {
    // The system may take only part of the bytes, so the loop sends the rest. MSG_NOSIGNAL turns a
    // broken connection into an error result instead of a signal that would end the test program.
    const auto sent = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (sent <= 0) return false;
    bytes.remove_prefix(static_cast<std::size_t>(sent));
  }
  return true;
}

void TestServer::Connection::Close() {
  // Ends both directions and wakes a blocked recv, but keeps the descriptor, so its number cannot
  // be reused before the destructor closes it.
  shutdown(socket_, SHUT_RDWR);
}

void TestServer::Connection::AwaitEnd() {
  while (ReceiveMore()) {
  }
}

bool TestServer::Connection::Receive() {
  std::size_t head_size = 0;
  while ((head_size = unread_.find("\r\n\r\n")) == unread_.npos) {
    if (!ReceiveMore()) return false;
  }
  // Counts the blank line as part of the head: in "GET / HTTP/1.1" the end is found at 14, so the
  // head has 18 bytes.
  head_size += 4;
  constexpr std::string_view length = "\r\nContent-Length: ";
  const auto place = unread_.find(length);
  const std::size_t body_size =
      place < head_size ? std::strtoul(unread_.c_str() + place + length.size(), nullptr, 10) : 0;
  while (unread_.size() < head_size + body_size) {
    if (!ReceiveMore()) return false;
  }
  request_ = unread_.substr(0, head_size + body_size);
  // Bytes beyond this request stay in unread_ and begin the next one.
  unread_.erase(0, request_.size());
  return true;
}

bool TestServer::Connection::ReceiveMore() {
  char bytes[4096];
  const auto count = recv(socket_, bytes, sizeof bytes, 0);
  if (count > 0) unread_.append(bytes, static_cast<std::size_t>(count));
  return count > 0;
}

TestServer::TestServer(Handler handler) : handler_(std::move(handler)), listener_(socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in address = {};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  const auto generic = reinterpret_cast<sockaddr*>(&address);
  // The port was left at 0, so the system picks a free one, and getsockname writes it back into
  // address.
  if (bind(listener_, generic, size) || listen(listener_, 64) || getsockname(listener_, generic, &size)) std::abort();
  port_ = std::to_string(ntohs(address.sin_port));
  acceptor_ = std::thread([this] { Accept(); });
}

TestServer::~TestServer() {
  // Wakes the blocked accept. Once the acceptor is joined, nothing adds to sockets_ or threads_,
  // so the loops below can walk them without a lock.
  shutdown(listener_, SHUT_RDWR);
  acceptor_.join();
  for (const int socket : sockets_) shutdown(socket, SHUT_RDWR);
  for (std::thread& thread : threads_) thread.join();
  for (const int socket : sockets_) close(socket);
  close(listener_);
}

std::string TestServer::Address(std::string_view path) const {
  return "http://127.0.0.1:" + port_ + std::string(path);
}

std::string TestServer::LastRequest() const {
  const std::lock_guard lock(mutex_);
  return last_request_;
}

void TestServer::Accept() {
  for (;;) {
    const int socket = accept(listener_, nullptr, nullptr);
    if (socket < 0) return;
    ++connection_count_;
    sockets_.push_back(socket);
    threads_.emplace_back([this, socket] {
      Connection connection(socket);
      while (connection.Receive()) {
        {
          // Released before the handler runs, so a handler can call LastRequest without a
          // deadlock.
          const std::lock_guard lock(mutex_);
          last_request_ = connection.Request();
        }
        handler_(connection);
      }
      connection.Close();
    });
  }
}

std::string Answer(std::string_view head, std::string_view body) {
  return "HTTP/1.1 " + std::string(head) + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
         std::string(body);
}

TestServer::Handler Always(std::string answer) {
  return [answer = std::move(answer)](TestServer::Connection& connection) { connection.Send(answer); };
}

TestServer::Handler ByPath(std::map<std::string, std::string> answers) {
  return [answers = std::move(answers)](TestServer::Connection& connection) {
    const std::string& request = connection.Request();
    // For "GET /a HTTP/1.1" the first space is at 3, so begin is 4; the next is at 6, which leaves
    // "/a". The query is part of this key.
    const auto begin = request.find(' ') + 1;
    // Throws for a path that is not in the map, so list every path that the client will request.
    connection.Send(answers.at(request.substr(begin, request.find(' ', begin) - begin)));
  };
}

}  // namespace OrvikGames::Tamsic
