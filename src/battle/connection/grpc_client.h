#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "battle/connection/protocol/protocol.h"
#include "engine/rpc/channel.h"

namespace OrvikGames::Tamsic {

// The attempt is over, but not the battle: the stream was lost, or is no longer trusted.
struct ConnectionLost : std::runtime_error {
  ConnectionLost() : std::runtime_error("") {}
};

// Talks to the server of one battle, in one generation of the protocol. Answers are heard on the channel's thread, and
// what the server refuses fails with a RequestException. Once it has joined, any thread may call.
class GRPCClient final {
 public:
  GRPCClient(Shared<const Channel> channel, Generation generation)
      : channel_(std::move(channel)), generation_(generation) {}

  // Begins at once, and yields when the server has begun to answer. Throws the second time.
  Observable<Unit> JoinBattle(std::string join_token);
  // One at a time; none once the server has ended the stream. Fails with ConnectionLost if it was cut instead.
  Observable<std::optional<BattleMessage>> Receive() const;

  Observable<Unit> Move(std::optional<std::string> id, AttackType attack_type, float game_speed) const;
  Observable<Unit> PickCards(std::optional<std::string> id, std::vector<int> cards, float game_speed) const;
  Observable<Unit> ConcedeGame(float game_speed) const;
  Observable<Unit> BattleEndAck() const { return Send({.kind = BattleRequest::DestroyToken}); }
  Observable<Unit> Ping() const { return Send({.kind = BattleRequest::Echo}); }

  // Whether a call has failed because the server does not speak its generation.
  static bool IsUnimplemented(const std::exception_ptr& error);

 private:
  Observable<Unit> Send(BattleRequest request) const;

  const Shared<const Channel> channel_;
  const Generation generation_;
  Shared<IResponseStream> current_battle_stream_;
  std::string join_token_;
};

}  // namespace OrvikGames::Tamsic
