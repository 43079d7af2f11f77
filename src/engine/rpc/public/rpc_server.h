#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/rpc/rpc_status.h"

namespace OrvikGames::Tamsic {

// A call as its server sees it. It may be kept, and answered later from any thread; once it has ended, nothing happens.
class ServerCall final {
 public:
  class Wire;

  ServerCall(std::string method, std::string request, std::weak_ptr<Wire> wire)
      : method_(std::move(method)), request_(std::move(request)), wire_(std::move(wire)) {}

  const std::string& Method() const { return method_; }
  const std::string& Request() const { return request_; }

  // Otherwise they go with the first message.
  void SendHeaders() const;
  void Write(std::string message) const;
  // After all that was written.
  void Finish(RpcStatus status = {}) const;

 private:
  std::string method_, request_;
  std::weak_ptr<Wire> wire_;
};

// Serves gRPC in plain text, to this device alone. The handler hears every call, on the server's own thread.
class RpcServer final {
 public:
  using Handler = std::function<void(const ServerCall& call)>;

  // Without a port, the system picks one. Throws if it cannot listen.
  RpcServer(int port, Handler handler);
  // Hangs up on everybody.
  ~RpcServer();

  int Port() const;

 private:
  class Machinery;

  const std::unique_ptr<Machinery> machinery_;
};

}  // namespace OrvikGames::Tamsic
