#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "battle/connection/state/delta.h"
#include "battle/connection/state/legacy_messages.h"

namespace OrvikGames::Tamsic {

// What client and server of a battle say to each other, and how each generation of the protocol puts it on the wire.
// Bytes that are not what they should be throw an RpcException.

enum class Generation { First = 1, Second = 2 };
inline void Describe(EnumNames<Generation>& names) {
  names(Generation::First, "First")(Generation::Second, "Second");
}

// The trailers in which a server explains a failed call.
inline constexpr char error_code_trailer[] = "zvk-error-code", error_instance_trailer[] = "zvk-error-instance";

struct BattleRequest {
  enum Kind { Echo, Join, Move, PickCards, Concede, DestroyToken };

  Generation generation;
  Kind kind;
  std::string join_token;
  AttackType attack = AttackType::Invalid;  // Move
  std::vector<int> cards;                   // PickCards
  // The first generation has no room for these.
  std::optional<std::string> prompt_id;
  float game_speed = 0;

  bool operator==(const BattleRequest&) const = default;
};

// The whole path of the method that takes it.
std::string MethodOf(const BattleRequest& request);
std::string Encode(const BattleRequest& request);
// None for a method of neither generation.
std::optional<BattleRequest> DecodeRequest(std::string_view method, const std::string& bytes);

// A message of the stream that answers a join. The second generation has only the first kind.
using BattleMessage = std::variant<StateChanged, MoveRequired, PickCardsRequired, BattleEnd>;

std::string Encode(Generation generation, const BattleMessage& message);
// None for one that holds nothing that we know.
std::optional<BattleMessage> DecodeMessage(Generation generation, const std::string& bytes);

}  // namespace OrvikGames::Tamsic
