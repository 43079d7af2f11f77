#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "server/backend/backend.h"
#include "server/battle_server.h"
#include "server/live_asset_server.h"

namespace OrvikGames::Tamsic {

// Something that goes wrong with calls, for a test to switch on.
struct Fault {
  enum Kind {
    Slow,            // the call arrives late, and has its effect then
    LateAnswer,      // the call has its effect at once, but the answer comes late
    Refused,         // the connection ends without any answer
    SessionExpired,  // of the backend, whatever the ticket
    Error,           // of the backend, with a code and parameters
    ErrorPage,       // of a proxy, in HTML
    CutOff,          // the call has its effect, but the connection ends in the middle of the answer
    Lost,            // or before it begins
    Nonsense,        // a success with any body
  };

  Kind kind;
  // It strikes the calls whose path, with its query, contains this; all, if it is empty.
  std::string path;
  // So many times; without a number, until it is switched off.
  std::optional<int> times;

  Duration delay = 5s;                            // Slow, LateAnswer: on the server's clock
  std::string code = "server-maintenance";        // Error
  Json params;                                    // Error
  std::string body = R"({"unfinished": [1, 2,)";  // Nonsense
};

// The backend and the live assets over HTTP, and the battles over gRPC: to this device alone, from threads of its own.
class LocalServer final {
 public:
  // Without a port, the system picks one. Throws if it cannot listen.
  explicit LocalServer(BackendOptions options, int port = 0);
  // Hangs up on everybody, at once.
  ~LocalServer();

  // Such as "http://127.0.0.1:40123".
  const std::string& Address() const;
  // Whether an address leads to this device, where alone such servers listen.
  static bool CanBeAt(std::string_view address);
  Backend& GetBackend() const;
  LiveAssetServer& LiveAssets();
  BattleServer& Battles();

  // How many calls of the backend wait for time to pass or for something to happen. All others are being answered.
  int HeldCalls() const;

  // From any thread. The fault lasts as long as the result; of two that fit, the older strikes. A slow call goes on as
  // soon as its fault is switched off.
  Subscription SwitchOn(Fault fault);

 private:
  class Machinery;

  const std::unique_ptr<Machinery> machinery_;
};

}  // namespace OrvikGames::Tamsic
