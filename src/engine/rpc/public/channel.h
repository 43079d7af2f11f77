#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/log/log.h"
#include "engine/reactive/observable.h"
#include "engine/rpc/rpc_status.h"

namespace OrvikGames::Tamsic {

// A call that the server answers with many messages.
class IResponseStream {
 public:
  using Message = std::optional<std::string>;

  virtual ~IResponseStream() = default;

  // Yields once the server has begun to answer. So it does when the server refuses: only reading tells that.
  virtual Observable<Unit> Headers() const = 0;
  // The next message, or none after the last. One at a time.
  virtual Observable<Message> Next() = 0;
};

// A gRPC connection of its own to one server. Messages are bytes here, and a method is named by its whole path.
//
// Any thread may call. What comes of it is heard on the channel's own thread; a failure is an RpcException.
class Channel final {
 public:
  enum class Security { None, Tls };

  Channel(const std::string& host, int port, Security security);
  ~Channel();

  // Yields once the server has been reached, however long that takes.
  Observable<Unit> Connect() const;
  Observable<std::string> Call(std::string_view method, std::string request) const;
  // Begins at once, and lasts until the server ends it or the channel is shut down.
  Shared<IResponseStream> Open(std::string_view method, const std::string& request) const;

  // Fails all that is under way and all that comes later. Not from the channel's own thread, whose end it waits for.
  void Shutdown();

 private:
  class Core;
  class Exchange;

  const Shared<Core> core_;
};

// Hears what gRPC itself has to say, on any of its threads, in place of whoever did so far.
Subscription ListenToRpcLog(std::function<void(LogLevel level, std::string_view text)> listener);

}  // namespace OrvikGames::Tamsic
