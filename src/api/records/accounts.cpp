/*
 * Ties the members of the account records to the JSON names that the backend uses, for requests
 * and answers alike. Each Describe hands its names and members to a Fields object, whose calls can
 * be chained. A changed name here changes what goes over the wire.
 */
#include "api/records/accounts.h"

namespace OrvikGames::Tamsic {

void PlayerLoginRequest::Describe(Fields<PlayerLoginRequest>& fields) {
  using Self = PlayerLoginRequest;
  // An empty token is written as null, not as an empty string, so the backend sees that there is
  // none and makes a new account.
  fields("authenticationToken", &Self::authentication_token, {.null_if_empty = true});
  fields("clientVersion", &Self::client_version)("defaultUserAttributes", &Self::default_user_attributes);
  fields("restorationId", &Self::restoration_id, {.null_if_empty = true});
}

void PlayerLoginResponse::Describe(Fields<PlayerLoginResponse>& fields) {
  using Self = PlayerLoginResponse;
  fields("newlyCreated", &Self::newly_created)("authenticationToken", &Self::authentication_token);
  fields("sessionTicket", &Self::session_ticket)("playerId", &Self::player_id)("debugEnabled", &Self::debug_enabled);
  fields("sessionExpiresIn", &Self::session_expires_in);
}

// These belong together: the signature covers the player, the bundle, the timestamp and the salt,
// and is checked with the key at the URL. Without one of them it cannot be verified.
void GameCenterIdentity::Describe(Fields<GameCenterIdentity>& fields) {
  using Self = GameCenterIdentity;
  fields("publicKeyUrl", &Self::public_key_url)("timestamp", &Self::timestamp)("signature", &Self::signature);
  fields("salt", &Self::salt)("playerId", &Self::player_id)("bundleId", &Self::bundle_id);
}

void AccountToken::Describe(Fields<AccountToken>& fields) {
  using Self = AccountToken;
  fields("source", &Self::source)("token", &Self::token)("identity", &Self::identity);
}

void RestoreAccountRequest::Describe(Fields<RestoreAccountRequest>& fields) {
  // Holds only the tokens; whether to include the current profile is not part of this record.
  fields("tokens", &RestoreAccountRequest::tokens);
}

void UpsertRestorationTokenRequest::Describe(Fields<UpsertRestorationTokenRequest>& fields) {
  // The value is a whole AccountToken, so the JSON nests one token in another: {"token":
  // {"source": ..., "token": ..., "identity": ...}}.
  fields("token", &UpsertRestorationTokenRequest::token);
}

void AccountConfig::Describe(Fields<AccountConfig>& fields) {
  using Self = AccountConfig;
  // This name ends in a capital ID, unlike playerId in the records above.
  fields("profileID", &Self::profile_id)("authenticationToken", &Self::authentication_token);
  fields("displayName", &Self::display_name)("rank", &Self::rank);
}

void RestoreAccountResponse::Describe(Fields<RestoreAccountResponse>& fields) {
  fields("accounts", &RestoreAccountResponse::accounts);
}

}  // namespace OrvikGames::Tamsic
