#include "account_answers.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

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
