/*
 * Converts the messages of the join stream between their C++ structs and protobuf bytes. Encode
 * picks the response type by generation and, for the first, lets std::visit choose the Write
 * overload for the content; DecodeMessage tests which content is present and calls the matching
 * Read. State changes go through the templates in Wire for both generations, so just the prompts
 * and the end of the battle are spelled out here. A member added to one of these structs needs a
 * line in both its Write and its Read.
 */
#include "battle/connection/protocol/protocol.h"

#include "vaultor-grpc.pb.h"
#include "vaultor_v2.pb.h"
#include "wire.h"

namespace OrvikGames::Tamsic {
namespace {

namespace V1 = games::orvik::vaultor;
namespace V2 = games::orvik::vaultor::v2;

void Write(const StateChanged& batch, V1::JoinBattleResponse& response) {
  Wire::Write(batch, *response.mutable_state_changed());
}

void Write(const MoveRequired& prompt, V1::JoinBattleResponse& response) {
  // Asking for the mutable message marks it as present, so a prompt without attacks still decodes
  // as MoveRequired and not as an empty message.
  auto& attacks = *response.mutable_move_required()->mutable_available_attacks();
  for (const AttackType attack : prompt.available_attacks) attacks.Add(static_cast<int>(attack));
}

void Write(const PickCardsRequired& prompt, V1::JoinBattleResponse& response) {
  V1::PickCardsRequired& message = *response.mutable_pick_cards_required();
  message.mutable_active_cards()->Add(prompt.active_cards.begin(), prompt.active_cards.end());
  message.mutable_cards_available()->Add(prompt.cards_available.begin(), prompt.cards_available.end());
  message.set_num_cards_to_pick(prompt.num_cards_to_pick);
}

void Write(const BattleEnd& end, V1::JoinBattleResponse& response) {
  V1::BattleEnd& message = *response.mutable_battle_end();
  message.set_winning_team(end.winning_team);
  message.mutable_dead_members()->Add(end.dead_members.begin(), end.dead_members.end());
  for (const BattleEnd::TeamEnd& team : end.teams) {
    // Added before its cards are looked at, so a team without cards keeps its place in the list.
    V1::BattleEnd::TeamEnd& written_team = *message.add_teams();
    for (const BattleEnd::CharacterEnd& card : team.cards) {
      V1::BattleEnd::CharacterEnd& written = *written_team.add_cards();
      written.set_usefulness(card.usefulness);
      written.set_id(card.id);
      written.set_dead(card.dead);
    }
  }
  message.set_payload(end.payload);
}

MoveRequired Read(const V1::MoveRequired& message) {
  MoveRequired prompt;
  // The number is taken over as it is, even if AttackType has no name for it.
  for (const int attack : message.available_attacks()) prompt.available_attacks.push_back(AttackType{attack});
  return prompt;
}

PickCardsRequired Read(const V1::PickCardsRequired& message) {
  // The order must follow the members of PickCardsRequired. Both lists have the same type, so the
  // compiler would not notice a swap.
  return {Wire::ListOf<int>(message.active_cards()), Wire::ListOf<int>(message.cards_available()),
          message.num_cards_to_pick()};
}

BattleEnd Read(const V1::BattleEnd& message) {
  BattleEnd end = {message.winning_team(), Wire::ListOf<int>(message.dead_members()), {}, message.payload()};
  for (const V1::BattleEnd::TeamEnd& team : message.teams()) {
    auto& cards = end.teams.emplace_back().cards;
    for (const auto& card : team.cards()) cards.push_back({card.usefulness(), card.id(), card.dead()});
  }
  return end;
}

}  // namespace

std::string Encode(Generation generation, const BattleMessage& message) {
  if (generation == Generation::Second) {
    V2::JoinResponse response;
    // The second generation carries nothing but state changes; any other content makes std::get
    // throw std::bad_variant_access.
    Wire::Write(std::get<StateChanged>(message), *response.mutable_state_changed());
    return response.SerializeAsString();
  }
  V1::JoinBattleResponse response;
  std::visit([&](const auto& content) { Write(content, response); }, message);
  return response.SerializeAsString();
}

std::optional<BattleMessage> DecodeMessage(Generation generation, const std::string& bytes) {
  if (generation == Generation::Second) {
    const auto response = Wire::Parse<V2::JoinResponse>(bytes);
    if (response.has_state_changed()) return Wire::ConvertBatch(response.state_changed());
    return std::nullopt;
  }
  const auto response = Wire::Parse<V1::JoinBattleResponse>(bytes);
  if (response.has_state_changed()) return Wire::ConvertBatch(response.state_changed());
  if (response.has_move_required()) return Read(response.move_required());
  if (response.has_pick_cards_required()) return Read(response.pick_cards_required());
  if (response.has_battle_end()) return Read(response.battle_end());
  // The bytes were well-formed but held none of the known contents. The client's ReadOn passes
  // over such a message and asks for the next.
  return std::nullopt;
}

}  // namespace OrvikGames::Tamsic
