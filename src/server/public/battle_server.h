#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "battle/connection/protocol/protocol.h"
#include "engine/lifetime/subscription.h"
#include "engine/rpc/rpc_status.h"
#include "engine/time/time.h"
#include "server/backend/refusal_code.h"

namespace OrvikGames::Tamsic {

class IMatchBook;

// Something that goes wrong with one kind of call, for a test to switch on. The call has no effect.
struct BattleFault {
  enum Kind {
    Unanswered,  // not even with headers
    Refused,     // with the status
    Ignored,     // but answered as if all were well
  };

  Kind kind;
  BattleRequest::Kind request;
  // So many times; without a number, until it is switched off.
  std::optional<int> times;
  RpcStatus status = {RpcCode::Unavailable};
};

// Runs the battles of a match book for clients on this device, from threads of its own. Any thread may call.
class BattleServer final {
 public:
  BattleServer(IMatchBook& matches, Shared<const ITimeSource> time);
  // Hangs up on everybody, at once.
  ~BattleServer();

  // The port that knows no generation newer than this. It is opened when it is first asked for, under the wanted number
  // if that is free.
  int PortFor(Generation generation, int wanted = 0);

  // The fault lasts as long as the result.
  Subscription SwitchOn(BattleFault fault);
  // Ends the stream of everybody who has joined. The battles go on.
  void EndStreams(const RpcStatus& status);
  // The server makes the moves that it is thinking about, for tests that have no time to wait.
  void StopThinking();

  // In the form in which it tells all its errors.
  static RpcStatus Error(RpcCode code, RefusalCode reason, std::string_view detail = {});

 private:
  class Machinery;
  const std::unique_ptr<Machinery> machinery_;
};

}  // namespace OrvikGames::Tamsic
