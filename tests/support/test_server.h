#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace OrvikGames::Tamsic {

// A web server on this device that sends exactly what a test tells it to, right or wrong.
class TestServer {
 public:
  // One connection, while it serves a request.
  class Connection {
   public:
    explicit Connection(int socket) : socket_(socket) {}

    // The request as it came, with its body.
    const std::string& Request() const { return request_; }
    // False once the client has hung up.
    bool Send(std::string_view bytes);
    void Close();
    // Returns when the client has hung up.
    void AwaitEnd();

   private:
    friend class TestServer;

    bool Receive();
    bool ReceiveMore();

    const int socket_;
    std::string request_, unread_;
  };
  using Handler = std::function<void(Connection&)>;

  // Calls the handler for each request, on the thread of its connection.
  explicit TestServer(Handler handler);
  // Hangs up on everybody.
  ~TestServer();

  std::string Address(std::string_view path = "/") const;
  std::string LastRequest() const;
  int ConnectionCount() const { return connection_count_; }

 private:
  void Accept();

  const Handler handler_;
  const int listener_;
  std::string port_;
  std::atomic<int> connection_count_ = 0;
  mutable std::mutex mutex_;
  std::string last_request_;
  std::vector<int> sockets_;
  std::vector<std::thread> threads_;
  std::thread acceptor_;
};

// A whole answer: the status with any further header lines, and the body.
std::string Answer(std::string_view head, std::string_view body = {});

// Sends the same bytes to everybody, or chooses them by the path that is asked for.
TestServer::Handler Always(std::string answer);
TestServer::Handler ByPath(std::map<std::string, std::string> answers);

}  // namespace OrvikGames::Tamsic
