#include "account_answers.h"

#include <algorithm>

#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

AccountToken TokenOfDevice(const IGameConfig& game_config) {
  return {.source = "restore-token", .token = game_config.Current().restoration_token, .identity = {}};
}

std::vector<AccountConfig> DistinctAccounts(const RestoreAccountResponse& response) {
  std::vector<AccountConfig> accounts;
  for (const AccountConfig& account : response.accounts) {
    if (std::ranges::count(accounts, account.profile_id, &AccountConfig::profile_id) == 0) accounts.push_back(account);
  }
  return accounts;
}

RequestException UselessAnswer(const char* code) {
  return RequestException("A request exception occurred.", code);
}

}  // namespace OrvikGames::Tamsic
