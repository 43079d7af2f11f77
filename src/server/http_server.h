#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <variant>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"

#include "incoming_request.h"

namespace OrvikGames::Tamsic {

// As much of a web server as the clients on this device and a browser need. One thread keeps all connections, and a few
// others work out the answers. So a client that is idle, slow, or waits for its answer costs no more than its
// connection.
class HttpServer final {
 public:
  struct Answer {
    std::string bytes;
    bool is_last = false;  // hangs up after this

    static Answer Of(int status, std::string_view type, std::string_view body, std::string_view more_headers = {});
  };
  // An answer, or how long to wait before asking for it again.
  using Reply = std::variant<Answer, Duration>;
  // Asked by one thread at a time, until it gives the answer. It goes when the client hangs up.
  using Call = std::function<Reply()>;
  // Must be quick: everybody waits for it.
  using Handler = std::function<Call(IncomingRequest request)>;

  // Listens on this device alone. Throws std::runtime_error if it cannot.
  HttpServer(int port, Handler handler);
  // Hangs up on everybody.
  ~HttpServer();

  const std::string& Address() const { return address_; }

  // Asks at once for all answers that are waited for. Any thread may call.
  void AskAgain();

 private:
  using Clock = std::chrono::steady_clock;
  class Descriptor {
   public:
    // Throws what the system says if there is none.
    explicit Descriptor(int number);
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    ~Descriptor();

    operator int() const { return number_; }

   private:
    const int number_;
  };
  struct Connection;

  // The work of the thread that keeps the connections.
  void Run();
  void Accept();
  bool DropQuietest();
  // As far as possible at once.
  void GoOn(Shared<Connection> connection);
  // Sends the last answer and receives the next request. Returns whether the client is still there.
  bool Exchange(Connection& client);
  Call NextCall(Connection& client);
  // Returns in how many milliseconds it is to be called again.
  int AskThoseWhoWait();
  void TakeReplies();
  // The work of all other threads, which answer the calls.
  void Work();

  void Ring() const;

  const Handler handler_;
  const std::size_t most_connections_;
  const Descriptor listener_, events_, bell_;
  std::string address_;
  std::atomic<bool> is_stopping_ = false;
  std::atomic<int> news_ = 0;  // how often AskAgain() was called

  // Only the thread that keeps the connections touches these.
  std::map<std::uint64_t, Shared<Connection>> connections_;
  std::uint64_t last_id_ = 0;

  std::mutex mutex_;  // for what the threads hand each other
  std::condition_variable work_;
  std::deque<Shared<Connection>> asked_;
  std::vector<std::pair<Shared<Connection>, Reply>> replies_;

  std::vector<std::thread> threads_;
};

}  // namespace OrvikGames::Tamsic
