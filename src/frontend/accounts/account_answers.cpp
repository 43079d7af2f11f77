/*
 * Builds the tokens with which accounts are looked up, and sorts out what comes back. The two
 * token makers differ in their source, which tells a code typed by the player from the token kept
 * in the game's configuration.
 */
#include "account_answers.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"
#include "platform/i_platform_login_service.h"

namespace OrvikGames::Tamsic {

AccountToken TokenOfDevice(const IGameConfig& game_config) {
  return {.source = "restore-token", .token = game_config.Current().restoration_token, .identity = {}};
}

AccountToken TokenOfCode(const std::string& code) {
  return {.source = "user-token", .token = code, .identity = {}};
}

std::vector<AccountConfig> DistinctAccounts(const RestoreAccountResponse& response) {
  std::vector<AccountConfig> accounts;
  for (const AccountConfig& account : response.accounts) {
    // Keeps the first account for each profile and the order of the response: profiles A, B, A
    // give A, B.
    if (std::ranges::count(accounts, account.profile_id, &AccountConfig::profile_id) == 0) accounts.push_back(account);
  }
  return accounts;
}

// The message is the same for each; only the code tells one case from another.
RequestException UselessAnswer(const char* code) {
  return RequestException("A request exception occurred.", code);
}

// Asks for new tokens on this one refusal only, and does not repeat the request itself.
AnyOperator RenewExpiredToken(IPlatformLoginService& platform_login) {
  return DoOnError([&platform_login](const std::exception_ptr& error) {
    if (IsRefusal(error, {"gpgs_token_expired"})) platform_login.RefreshTokens();
  });
}

}  // namespace OrvikGames::Tamsic
