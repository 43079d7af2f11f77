#pragma once

#include <functional>
#include <string>
#include <thread>

#include <httplib.h>

namespace OrvikGames::Tamsic {

// The web server of the library, with connections of our own keeping: its own would delay every shutdown by seconds,
// and do not tell whether a client has hung up.
class HttpServer final : private httplib::Server {
 public:
  // That of the request which the calling thread is handling.
  class Connection {
   public:
    // False once the client has hung up, or the server is stopping.
    bool IsOpen() const;
    // Sends these bytes in place of the answer, and hangs up.
    void EndWith(std::string_view bytes) const;

   private:
    friend class HttpServer;

    // False if none comes for minutes, or if the server stops.
    bool AwaitRequest() const;

    int socket_ = -1, stop_signal_ = -1;
  };
  using Handler = std::function<void(const httplib::Request&, httplib::Response&, const Connection&)>;

  // Listens on this device alone. Throws std::runtime_error if it cannot.
  HttpServer(int port, Handler handler);
  ~HttpServer() override;

  const std::string& Address() const { return address_; }

 private:
  bool process_and_close_socket(socket_t socket) override;

  static thread_local Connection current_;

  std::string address_;
  int stop_signal_ = -1;  // readable from the moment at which the server stops
  std::thread listener_;
};

}  // namespace OrvikGames::Tamsic
