#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Tokens and tickets are the keys to an account: they are never logged or shown.

struct PlayerLoginRequest {
  std::string authentication_token;  // without one, the backend makes a new account
  std::string client_version;
  std::optional<Json::Object> default_user_attributes;
  std::string restoration_id;

  static void Describe(Fields<PlayerLoginRequest>& fields);
};

struct PlayerLoginResponse {
  bool newly_created = false;
  std::string authentication_token, session_ticket, player_id;
  bool debug_enabled = false;
  std::optional<int> session_expires_in;  // in seconds

  static void Describe(Fields<PlayerLoginResponse>& fields);
};

struct GameCenterIdentity {
  std::string public_key_url;
  std::int64_t timestamp = 0;
  Bytes signature, salt;
  std::string player_id, bundle_id;

  static void Describe(Fields<GameCenterIdentity>& fields);
};

// Something by which an account can be found again.
struct AccountToken {
  std::string source;  // "restore-token", "user-token" or "googleplay"
  std::string token;
  std::optional<GameCenterIdentity> identity;

  static void Describe(Fields<AccountToken>& fields);
};

struct RestoreAccountRequest {
  std::vector<AccountToken> tokens;

  static void Describe(Fields<RestoreAccountRequest>& fields);
};

struct UpsertRestorationTokenRequest {
  AccountToken token;

  static void Describe(Fields<UpsertRestorationTokenRequest>& fields);
};

struct AccountConfig {
  std::string profile_id, authentication_token, display_name;
  int rank = 0;

  static void Describe(Fields<AccountConfig>& fields);
};

struct RestoreAccountResponse {
  std::vector<AccountConfig> accounts;

  static void Describe(Fields<RestoreAccountResponse>& fields);
};

}  // namespace OrvikGames::Tamsic
