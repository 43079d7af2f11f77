/*
 * Encodes requests and battle messages, compares them with bytes spelled out in the test, and
 * decodes those bytes back. Field and BytesOf build the expected bytes, the second by letting
 * protobuf turn JSON text into its own Value. In the first generation the requests tested here
 * have a method each; in the second, picking cards, moving and conceding share Action and travel
 * as a JSON value. Batches of deltas have the same bytes in both generations.
 */
#include "battle/connection/protocol/protocol.h"

#include <gmock/gmock.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/struct.pb.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/message_differencer.h>

#include "engine/rpc/rpc_status.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

using namespace std::string_literals;
using enum BattleRequest::Kind;
using enum Generation;

// Client and server share this code, so it is held against bytes and against the library's own JSON value.

std::string Field(int number, const std::string& content) {
  // The length below is written as a single byte, which a varint allows up to 127.
  EXPECT_LT(content.size(), 128u);
  // The low three bits hold wire type 2, length-delimited, so Field(1, "t") gives 0A 01 74. Field
  // numbers must stay below 16 for the tag to fit one byte.
  return std::string{static_cast<char>(number << 3 | 2), static_cast<char>(content.size())} + content;
}

google::protobuf::Value StandardValue(const std::string& json) {
  google::protobuf::Value value;
  EXPECT_TRUE(google::protobuf::util::JsonStringToMessage(json, &value).ok());
  return value;
}

std::string BytesOf(const std::string& json) {
  // Protobuf promises no order for map entries, so text whose bytes are compared has at most one
  // key in any object; larger maps are put together by hand.
  return StandardValue(json).SerializeAsString();
}

std::string Decoded(Generation generation, const std::string& bytes) {
  const std::optional<BattleMessage> message = DecodeMessage(generation, bytes);
  return message ? std::visit([](const auto& content) { return ToJsonText(content); }, *message) : "nothing";
}

TEST(ProtocolTest, RequestsGoToTheirMethodsInTheirForm) {
  const std::string token = Field(1, "t"), v1 = "games.orvik.vaultor.Vaultor/", v2 = "games.orvik.vaultor.v2.Vaultor/";
  // Numbers in the expected bytes follow their field types. Ranged is 10 02, field 2 as a plain
  // varint, while the cards 3 and -1 are packed and zigzag-encoded as 06 01.
  const std::tuple<BattleRequest, std::string, std::string> cases[] = {
      {{First, Echo}, v1 + "Echo", Field(1, "Hello, world!")},
      {{First, Join, "t"}, v1 + "JoinBattle", token},
      {{First, Move, "", AttackType::Ranged}, v1 + "Move", "\x10\x02"},
      {{First, PickCards, "", {}, {3, -1}}, v1 + "PickCards", "\x12\x02\x06\x01"},
      {{First, Concede, "t"}, v1 + "Concede", token},
      {{First, DestroyToken, "t"}, v1 + "DestroyToken", token},
      {{Second, Echo}, v2 + "Echo", Field(1, "Hello, world!")},
      {{Second, Join}, v2 + "Join", ""},
      {{Second, DestroyToken, "t"}, v2 + "DestroyToken", token},
  };
  // Taken by value because the method name is rewritten at the end of each round.
  for (auto [request, method, bytes] : cases) {
    EXPECT_EQ(MethodOf(request), '/' + method);
    EXPECT_EQ(Encode(request), bytes) << method;
    EXPECT_EQ(DecodeRequest('/' + method, bytes), request) << method;
    // The descriptor pool knows a method by its full dotted name, whereas the request path puts a
    // slash between service and method.
    std::ranges::replace(method, '/', '.');
    EXPECT_TRUE(google::protobuf::DescriptorPool::generated_pool()->FindMethodByName(method)) << "not in the schema";
  }
  // Action belongs to the second generation, so under the first one's service name it decodes to
  // no request.
  EXPECT_FALSE(DecodeRequest('/' + v1 + "Action", ""));
}

TEST(ProtocolTest, AnActionIsAStandardJsonValue) {
  // The picked cards write a missing id as null, while the concession has no id key at all. The
  // comparison below tells these two apart.
  const std::pair<BattleRequest, const char*> cases[] = {
      {{Second, PickCards, "", {}, {2, 0, 5}, {}, 1.5f},
       R"({"id":null,"type":"pick_cards","active_cards":[2,0,5],"game_speed_modifier":1.5})"},
      {{Second, Move, "", AttackType::Psychic, {}, "abc", 2},
       R"({"id":"abc","type":"pick_move","attack_type":"Psychic","game_speed_modifier":2})"},
      {{.generation = Second, .kind = Concede, .game_speed = 1}, R"({"type":"concede","game_speed_modifier":1})"},
  };
  for (const auto& [request, json] : cases) {
    const std::string bytes = Encode(request);
    EXPECT_EQ(MethodOf(request), "/games.orvik.vaultor.v2.Vaultor/Action");
    EXPECT_EQ(DecodeRequest(MethodOf(request), bytes), request);
    google::protobuf::Value payload;
    ASSERT_EQ(bytes[0], '\x12');
    // The payload starts after the tag and its length. The length takes a second byte when the
    // high bit of the first is set, which is enough for payloads up to 16383 bytes.
    ASSERT_TRUE(payload.ParseFromString(bytes.substr(bytes[1] & 0x80 ? 3 : 2)));
    // Compared as messages and not as bytes, because the entries of a map may be serialized in any
    // order.
    EXPECT_TRUE(google::protobuf::util::MessageDifferencer::Equals(payload, StandardValue(json)))
        << payload.DebugString();
  }
  for (const char* const json : {"5", R"({"type":"cheat"})", R"({"type":"pick_cards","active_cards":"all"})"}) {
    EXPECT_THROW(DecodeRequest(MethodOf(cases[0].first), Field(2, BytesOf(json))), RpcException) << json;
  }
}

TEST(ProtocolTest, BatchesAreAlikeInBothGenerationsAndTheirMapsKeepTheirOrder) {
  // On the wire a map is a repeated field of small messages with the key in field 1 and the value
  // in field 2, so writing them by hand fixes their order.
  const auto entry = [](const char* key, const std::string& value) {
    return Field(1, Field(1, key) + Field(2, value));
  };
  const std::string yes = BytesOf("true"), no = BytesOf("false");
  // In the first case 0A 0F opens a path element of 15 bytes, 1A 0D a string of 13, and 12 02 20
  // 01 is the value true. The removed indexes 3 and 1 are plain varints here, unlike the zigzag
  // card lists.
  const std::pair<std::string, const char*> cases[] = {
      {"\x0A\x0F\x1A\x0DsetupFinished\x12\x02\x20\x01", R"({"path":["setupFinished"],"value":true})"},
      {Field(1, BytesOf("2")) + Field(2, BytesOf(R"([null,0.5,"",[],{},{"k":false}])")),
       R"({"path":[2],"value":[null,0.5,"",[],{},{"k":false}]})"},
      {Field(3, entry("z", yes) + entry("a", Field(5, entry("y", no) + entry("b", yes))) + Field(2, "old")),
       R"({"DeltaType":"object","set":{"z":true,"a":{"y":false,"b":true}},"delete":["old"]})"},
      {Field(3, ""), R"({"DeltaType":"object"})"},
      {Field(4, Field(1, "\x03\x01") + Field(2, "\x08\x02" + Field(2, yes))),
       R"({"DeltaType":"array","remove":[3,1],"insert":[{"at":2,"value":true}]})"},
  };
  const auto in_batch = [](const std::string& delta) { return Field(1, "\x08\x01" + Field(2, delta)); };
  const auto batch_of = [](const char* delta) { return StateChanged{1, {FromJsonText<Delta>(delta)}}; };
  for (const Generation generation : {First, Second}) {
    for (const auto& [bytes, delta] : cases) {
      EXPECT_EQ(Encode(generation, batch_of(delta)), in_batch(bytes)) << delta;
      EXPECT_EQ(Decoded(generation, in_batch(bytes)), ToJsonText(batch_of(delta)));
    }
    // What we never write ourselves.
    EXPECT_EQ(Decoded(generation, in_batch(Field(1, BytesOf(R"("x")")))), ToJsonText(batch_of(R"({"path":["x"]})")));
    // A key sent twice takes its last value, as in any protobuf map.
    EXPECT_EQ(Decoded(generation, in_batch(Field(3, entry("k", yes) + entry("k", no)))),
              ToJsonText(batch_of(R"({"DeltaType":"object","set":{"k":false}})")));
    // Field 15 is unknown to the decoder, which gives no message instead of an error.
    EXPECT_EQ(Decoded(generation, "\x78\x01"), "nothing");
    // The length announces 25 bytes but one follows, so the input is cut short and must throw.
    EXPECT_THROW(DecodeMessage(generation, "\x0A\x19\x08"), RpcException);
  }
}

TEST(ProtocolTest, TheFirstGenerationHasMessagesForPromptsAndTheEnd) {
  // The float 0.5 is 00 00 00 3F in little-endian order, and the s suffix keeps its zero bytes
  // from ending the literal. An end with default values still writes its own empty field, which
  // tells the receiver that the message is there.
  const std::pair<BattleMessage, std::string> cases[] = {
      {MoveRequired{{AttackType::Melee, AttackType::Ranged}}, Field(2, "\x0A\x02\x01\x02")},
      {PickCardsRequired{{3, -1}, {4}, 1}, Field(3, "\x0A\x02\x06\x01\x12\x01\x04\x18\x01")},
      {BattleEnd{1, {2}, {{{{0.5f, "A", true}}}}, "{}"},
       Field(4, "\x08\x01\x12\x01\x02" + Field(3, Field(1, "\x0D\0\0\0\x3F"s + Field(2, "A") + "\x18\x01")) +
                    Field(4, "{}"))},
      {BattleEnd(), Field(4, "")},
  };
  for (const auto& [message, bytes] : cases) {
    EXPECT_EQ(Encode(First, message), bytes);
    EXPECT_TRUE(DecodeMessage(First, bytes) == message) << Decoded(First, bytes);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
