/*
 * Maps each request to the path and the protobuf message of its RPC method, and back. The table of
 * methods ties a generation and a kind to a name and to a pair of functions, instantiated from
 * EncodeAs and DecodeAs for one message type; these handle the join token and leave the rest to
 * the WriteRest and ReadRest overloads. The sender searches the table by generation and kind, the
 * receiver by path. In the second generation three kinds share one path, and there the payload
 * tells them apart.
 */
#include <algorithm>

#include "battle/connection/protocol/protocol.h"
#include "engine/text/format.h"

#include "vaultor-grpc.pb.h"
#include "vaultor_v2.pb.h"
#include "wire.h"

namespace OrvikGames::Tamsic {
namespace {

namespace V1 = games::orvik::vaultor;
namespace V2 = games::orvik::vaultor::v2;
using enum BattleRequest::Kind;
using enum Generation;

// Beyond the join token.

void WriteRest(const BattleRequest&, auto&) {}
// The fallback for messages with nothing more to carry. A specific overload must stand above
// EncodeAs and DecodeAs: one declared below them would not be found, and this one would silently
// take its place.
void ReadRest(const auto&, BattleRequest&) {}

void WriteRest(const BattleRequest& request, V1::MoveRequest& message) {
  // The number crosses over unchanged, so both enums must number the attacks alike. The second
  // generation sends the name instead.
  message.set_attack(static_cast<V1::AttackType>(request.attack));
}
void ReadRest(const V1::MoveRequest& message, BattleRequest& request) {
  request.attack = static_cast<AttackType>(message.attack());
}

void WriteRest(const BattleRequest& request, V1::PickCardsRequest& message) {
  message.mutable_cards()->Add(request.cards.begin(), request.cards.end());
}
void ReadRest(const V1::PickCardsRequest& message, BattleRequest& request) {
  request.cards = Wire::ListOf<int>(message.cards());
}

// Used in both directions. WriteRest does not check whether its search succeeds, so a kind that
// the method table sends as an ActionRequest needs an entry here.
constexpr std::pair<BattleRequest::Kind, std::string_view> action_types[] = {
    {Move, "pick_move"}, {PickCards, "pick_cards"}, {Concede, "concede"}};

// Picking cards 2 and 0, for example, gives the type "pick_cards" and active_cards [2, 0], beside
// the id and the game speed. A concession has no id, as it answers no prompt.
void WriteRest(const BattleRequest& request, V2::ActionRequest& message) {
  Json payload;
  if (request.kind != Concede) payload["id"] = ToJson(request.prompt_id);
  payload["type"] = std::ranges::find(action_types, request.kind, [](const auto& type) { return type.first; })->second;
  if (request.kind == Move) payload["attack_type"] = NameOf(request.attack);
  if (request.kind == PickCards) payload["active_cards"] = ToJson(request.cards);
  payload["game_speed_modifier"] = request.game_speed;
  Wire::Write(payload, *message.mutable_payload());
}
void ReadRest(const V2::ActionRequest& message, BattleRequest& request) try {
  Json payload = Wire::ValueToToken(message.payload());
  const auto* const type =
      std::ranges::find(action_types, payload["type"], [](auto& type) { return Json(type.second); });
  if (type == std::end(action_types)) throw JsonError("unknown type");
  // Replaces the kind that DecodeRequest took from the table, which is Move for any action.
  request.kind = type->first;
  request.prompt_id = FromJson<std::optional<std::string>>(payload["id"]);
  // The members are read whatever the type is, so a concession, which is written without
  // attack_type, relies on FromJson accepting what a missing key yields.
  request.attack = FromJson<AttackType>(payload["attack_type"]);
  request.cards = FromJson<std::vector<int>>(payload["active_cards"]);
  request.game_speed = FromJson<float>(payload["game_speed_modifier"]);
} catch (const JsonError& error) {
  throw RpcException({RpcCode::InvalidArgument, Format("The payload is no action: {0}", error.what())});
}

template <class Message>
std::string EncodeAs(const BattleRequest& request) {
  Message message;
  // Decided at compile time by whether the message has a join token, so the branch not taken need
  // not compile for that type.
  if constexpr (requires { message.join_token(); }) {
    message.set_join_token(request.join_token);
  } else {
    message.set_payload("Hello, world!");
  }
  WriteRest(request, message);
  return message.SerializeAsString();
}

template <class Message>
void DecodeAs(const std::string& bytes, BattleRequest& request) {
  const auto message = Wire::Parse<Message>(bytes);
  if constexpr (requires { message.join_token(); }) request.join_token = message.join_token();
  ReadRest(message, request);
}

struct Method {
  Generation generation;
  BattleRequest::Kind kind;
  std::string_view name;
  std::string (*encode)(const BattleRequest& request);
  void (*decode)(const std::string& bytes, BattleRequest& request);

  // Move gives "/games.orvik.vaultor.Vaultor/Move" in the first generation and
  // "/games.orvik.vaultor.v2.Vaultor/Action" in the second.
  std::string Path() const {
    return Format("/games.orvik.vaultor{0}.Vaultor/{1}", generation == First ? "" : ".v2", name);
  }
};

template <class Message>
constexpr Method Taking(Generation generation, BattleRequest::Kind kind, std::string_view name) {
  return {generation, kind, name, &EncodeAs<Message>, &DecodeAs<Message>};
}

constexpr Method methods[] = {
    Taking<V1::EchoMessage>(First, Echo, "Echo"),
    Taking<V1::JoinBattleRequest>(First, Join, "JoinBattle"),
    Taking<V1::MoveRequest>(First, Move, "Move"),
    Taking<V1::PickCardsRequest>(First, PickCards, "PickCards"),
    Taking<V1::ConcedeRequest>(First, Concede, "Concede"),
    Taking<V1::DestroyTokenRequest>(First, DestroyToken, "DestroyToken"),
    Taking<V2::EchoMessage>(Second, Echo, "Echo"),
    Taking<V2::JoinRequest>(Second, Join, "Join"),
    Taking<V2::ActionRequest>(Second, Move, "Action"),
    Taking<V2::ActionRequest>(Second, PickCards, "Action"),
    Taking<V2::ActionRequest>(Second, Concede, "Action"),
    Taking<V2::DestroyTokenRequest>(Second, DestroyToken, "DestroyToken"),
};

// The result is dereferenced unchecked: the table covers the six kinds in both generations, so the
// request just needs a valid generation.
const Method& MethodFor(const BattleRequest& request) {
  return *std::ranges::find_if(methods, [&](const Method& method) {
    return method.generation == request.generation && method.kind == request.kind;
  });
}

}  // namespace

std::string MethodOf(const BattleRequest& request) {
  return MethodFor(request).Path();
}

std::string Encode(const BattleRequest& request) {
  return MethodFor(request).encode(request);
}

std::optional<BattleRequest> DecodeRequest(std::string_view path, const std::string& bytes) {
  // For the shared Action path this finds the first of three entries. Any would do, as they have
  // the same decoder and it sets the kind itself.
  const Method* const method = std::ranges::find(methods, path, &Method::Path);
  if (method == std::end(methods)) return std::nullopt;
  BattleRequest request = {method->generation, method->kind};
  method->decode(bytes, request);
  return request;
}

}  // namespace OrvikGames::Tamsic
