#include "account_retrieval.h"

#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"
#include "platform/i_platform_login_service.h"

#include "account_answers.h"
#include "sign_in_link.h"

namespace OrvikGames::Tamsic {

void AccountRetrieval::SignIn(bool silent) {
  if (is_searching_.Value()) return;
  if (PresentValue(platform_login_->LoggedIn()).value_or(false) || platform_login_->IdToken()) return Search();
  const auto check = [](bool is_logged_in) {
    if (!is_logged_in) throw UselessAnswer("platform_sign_in_failed");
  };
  attempt_.Set(
      (platform_login_->LoggedIn() | Skip(1) | First() | Do(check) | UseErrorService(*errors_)).Subscribe([this] {
        Search();
      }));
  platform_login_->Login(silent);
}

void AccountRetrieval::Search() {
  std::vector<AccountToken> tokens;
  if (const std::optional<AccountToken> token = platform_login_->IdToken()) tokens.push_back(*token);
  tokens.push_back(TokenOfDevice(*game_config_));
  is_searching_.Set(true);
  const auto take = [this](const std::vector<AccountConfig>& accounts) { return Take(accounts); };
  attempt_.Set((link_->FindAccounts(tokens, /*include_current=*/false) | FlatMap(take) |
                Finally([this] { is_searching_.Set(false); }) | UseErrorService(*errors_))
                   .Subscribe([this] { End(); }));
}

// With several accounts, the choice comes once there is one to play as.
Observable<Unit> AccountRetrieval::Take(const std::vector<AccountConfig>& accounts) {
  if (accounts.size() > 1) throw UselessAnswer("several_accounts_found");
  // Without a token, the login would make a new account.
  if (accounts.empty() || accounts.front().authentication_token.empty()) throw UselessAnswer("account_not_found");
  game_config_->Change().Prefer({accounts.front().profile_id, accounts.front().authentication_token});
  return game_config_->Save();
}

// Also if an account was found, but could not be saved.
void AccountRetrieval::BeginAnew() {
  if (!is_under_way_) return;
  game_config_->Change().profiles.clear();
  End();
}

void AccountRetrieval::End() {
  is_under_way_ = false;
  attempt_.Clear();
  done_.Yield({});
}

}  // namespace OrvikGames::Tamsic
