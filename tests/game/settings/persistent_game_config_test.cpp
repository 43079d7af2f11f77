/*
 * Checks how the list of stored accounts changes when one is preferred or removed, and when the
 * data tied to the first account goes with it. Each expectation starts from the same settings,
 * which are put back afterwards, and compares one line of text: the ids in order, then kept or
 * forgot.
 */
#include "game/settings/persistent_game_config.h"

#include <gmock/gmock.h>

namespace OrvikGames::Tamsic {
namespace {

class StoredAccountsTest : public testing::Test {
 protected:
  // The accounts in their order, and what has become of that which belongs to the player.
  std::string Accounts() const {
    std::string ids;
    for (const ProfileConfig& profile : settings_.profiles) ids += profile.profile_id.value_or("?") + ' ';
    return ids + (settings_.user_restore_token.empty() && !settings_.last_seen_message_timestamp ? "forgot" : "kept");
  }

  // The oldest clients knew no id.
  const ProfileConfig ada_{"Ada", "1"}, bo_{"Bo", "2"}, old_{{}, "3"};
  PersistentGameConfig settings_ = {
      .profiles = {ada_, bo_, old_}, .user_restore_token = "code", .last_seen_message_timestamp = Instant()};
};

TEST_F(StoredAccountsTest, WhatBelongsToAPlayerIsForgottenWhenAnotherComesFirst) {
  const auto after = [this](auto change) {
    PersistentGameConfig former = settings_;
    change(settings_);
    const std::string accounts = Accounts();
    settings_ = std::move(former);
    return accounts;
  };
  using Settings = PersistentGameConfig;
  EXPECT_EQ(after([&](Settings& settings) { settings.Prefer(ada_); }), "Ada Bo ? kept");
  // An account with an id is found by that alone, so a new token does not make another player of
  // her.
  EXPECT_EQ(after([&](Settings& settings) { settings.Prefer({"Ada", "renewed"}); }), "Ada Bo ? kept");
  EXPECT_EQ(after([&](Settings& settings) { settings.Prefer(settings.profiles[1]); }), "Bo Ada ? forgot");
  EXPECT_EQ(after([&](Settings& settings) { settings.Prefer(old_); }), "? Ada Bo forgot");
  // Without an id the token decides: 3 was moved to the front above, while 4 is unknown and added.
  EXPECT_EQ(after([&](Settings& settings) { settings.Prefer({{}, "4"}); }), "? Ada Bo ? forgot");
  EXPECT_EQ(after([&](Settings& settings) { settings.Remove(bo_); }), "Ada ? kept");
  EXPECT_EQ(after([&](Settings& settings) { settings.Remove(settings.profiles.front()); }), "Bo ? forgot");
  // Removing asks for id and token alike, and no account has Ada with 2.
  EXPECT_EQ(after([&](Settings& settings) { settings.Remove({"Ada", "2"}); }), "Ada Bo ? kept");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
