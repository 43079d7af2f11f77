/*
 * Ties the platform's sign-in to the account that is played, and unties it again. Make() asks the
 * backend which accounts the device and the sign-in lead to; Settle() then saves the link, has the
 * player choose, or goes by his earlier choice. The requests for looking and saving each have a
 * slot, so that Remove() can drop both before it deletes the link.
 */
#include "sign_in_link.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "frontend/accounts/i_account_linking_view_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "platform/i_platform_login_service.h"
#include "platform/platform_options.h"

#include "account_answers.h"

namespace OrvikGames::Tamsic {

void SignInLink::Make() {
  errors_->AddContextLog("AccountService::LinkAccount");
  std::vector<AccountToken> tokens = {TokenOfDevice(*game_config_)};
  if (const std::optional<AccountToken> token = platform_login_->IdToken()) tokens.push_back(*token);
  const auto link = [this](const std::vector<AccountConfig>& accounts) { Settle(accounts); };
  // The next sign-in tries again.
  looking_.Set(FindAccounts(tokens, /*include_current=*/true).Subscribe(link, [](const std::exception_ptr&) {}));
}

Observable<std::vector<AccountConfig>> SignInLink::FindAccounts(const std::vector<AccountToken>& tokens,
                                                                bool include_current) {
  return api_->RestoreAccount(tokens, include_current) | RenewExpiredToken() | Map(&DistinctAccounts);
}

AnyOperator SignInLink::RenewExpiredToken() {
  return DoOnError([this](const std::exception_ptr& error) {
    // The failed request is not repeated; the renewed token serves a later one. Other errors pass
    // through without a renewal.
    if (IsRefusal(error, {"gpgs_token_expired"})) platform_login_->RefreshTokens();
  });
}

void SignInLink::Settle(const std::vector<AccountConfig>& accounts) {
  leads_elsewhere_.Set(accounts.size() > 1);
  const AccountChoiceConfig& choice = game_config_->Current().account_choice;
  const auto was_offered = [&](const AccountConfig& account) {
    return std::ranges::count(choice.offered, account.profile_id) > 0;
  };
  if (accounts.size() < 2) return Save();
  // One account that was not offered before is enough to ask again. If A and B were offered,
  // finding A and B asks nothing, while A and C bring up the choice.
  if (!std::ranges::all_of(accounts, was_offered)) {
    errors_->AddContextLog("AccountService::LinkAccount: Presenting account choice");
    return choice_->PresentChoice(accounts);
  }
  // The sign-in follows the player to the account that he has chosen.
  if (choice.chosen == repository_->PlayerID()) Save();
}

void SignInLink::Save() {
  const std::optional<AccountToken> token = platform_login_->IdToken();
  if (!token) return;
  leads_elsewhere_.Set(false);
  errors_->AddContextLog("AccountService::SaveAccount");
  saving_.Set(api_->UpsertRestorationToken(*token).Subscribe([] {}, [](const std::exception_ptr&) {}));
}

Observable<Unit> SignInLink::Remove() {
  // What is still under way would restore it.
  looking_.Clear(), saving_.Clear();
  const std::optional<AccountToken> token = platform_login_->IdToken();
  const auto sign_out = [this](Unit) {
    if (PresentValue(platform_login_->LoggedIn()).value_or(false)) platform_login_->Login(/*silent=*/false);
    // The game would sign in by itself, and restore the link.
    game_config_->Change().platform_logins_shown = platform_options_->login_attempt_limit;
  };
  // Without a token there is nothing to delete, yet sign_out still runs. Capturing by reference
  // holds only because this is called before Remove() returns.
  const auto unlink = [&] { return token ? api_->DeleteRestorationToken(*token) : Return(Unit()); };
  // A token that the backend does not know counts as removed, so sign_out follows; after any other
  // failure it does not.
  return unlink() | RenewExpiredToken() |
         InsteadOfRefusal({"invalid_restoration_token", "restoration_token_not_found"}, Unit()) | Do(sign_out);
}

}  // namespace OrvikGames::Tamsic
