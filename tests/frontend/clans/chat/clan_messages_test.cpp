/*
 * Turns the JSON contents of messages into models, and checks the text key and player name of clan
 * events and that unreadable contents give no model.
 */
#include "frontend/clans/chat/clan_messages.h"

#include <gmock/gmock.h>

#include "frontend/clans/chat/clan_message_models.h"

namespace OrvikGames::Tamsic {
namespace {

ClanMessage MessageWith(std::string contents) {
  return {.message_id = "1", .contents = {.message = std::move(contents)}};
}

// The case of the type does not matter, as CLANLEFT shows, and an event without a player gives an
// empty name. A ban names the banned player, not the one who banned him. A role change picks its
// key by direction: elder to admin is a promotion, admin to member a demotion.
TEST(ClanMessagesTest, EachEventOfTheClanHasItsText) {
  const struct {
    const char *contents, *key, *player;
  } cases[] = {
      {R"({"type":"clanJoined","player":{"displayName":"Ivo"}})", "CLAN_JOINED_MESSAGE", "Ivo"},
      {R"({"type":"CLANLEFT","player":{"displayName":"Ivo"}})", "CLAN_LEFT_MESSAGE", "Ivo"},
      {R"({"type":"clanLeft"})", "CLAN_LEFT_MESSAGE", ""},
      {R"({"type":"clanBanCreated","sourcePlayer":{"displayName":"Tilly"},"bannedPlayer":{"displayName":"Ivo"}})",
       "CLAN_BANNED_MESSAGE", "Ivo"},
      {R"({"type":"clanRoleChanged","targetPlayer":{"displayName":"Ivo"},"oldPower":"elder","newPower":"admin"})",
       "CLAN_PROMOTED_MESSAGE", "Ivo"},
      {R"({"type":"clanRoleChanged","targetPlayer":{"displayName":"Ivo"},"oldPower":"admin","newPower":"member"})",
       "CLAN_DEMOTED_MESSAGE", "Ivo"},
  };
  for (const auto& [contents, key, player] : cases) {
    SCOPED_TRACE(contents);
    const auto model = std::dynamic_pointer_cast<ClanActionMessageModel>(CreateNewMessageModel(MessageWith(contents)));
    // A null model has to end the test here, since the next lines dereference it.
    ASSERT_TRUE(model);
    EXPECT_STREQ(model->key, key);
    EXPECT_EQ(model->player_name, player);
  }
}

// A known type is not enough: a text whose message is an object is turned down as a whole.
TEST(ClanMessagesTest, WhatCannotBeReadIsLeftOut) {
  for (const char* const contents : {"", "hello", "[]", "{}", R"({"type":5})", R"({"type":"weather"})",
                                     R"({"type":"text","message":{}})", R"({"type":"battleInvite","warId":[]})"}) {
    EXPECT_FALSE(CreateNewMessageModel(MessageWith(contents))) << contents;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
