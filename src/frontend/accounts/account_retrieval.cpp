#include "account_retrieval.h"

#include "api/i_tamsic_api.h"
#include "engine/device/link_opener.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"
#include "platform/i_platform_login_service.h"

#include "account_answers.h"
#include "account_models.h"
#include "i_account_linking_view_service.h"

namespace OrvikGames::Tamsic {

void AccountRetrieval::OnInitialise() {
  configuration_ = config_->Keep("/legal", documents_);
}

// --- The offer to sign in

Observable<Shared<AccountRetrievalModel>> AccountRetrieval::CreateAccountRetrievalModel() {
  return CombineLatest(platform_login_->LoggedIn() | Distinct(), is_searching_, leads_elsewhere_,
                       [this](bool logged_in, bool is_searching, bool leads_elsewhere) {
                         return MakeModel(logged_in, is_searching, leads_elsewhere);
                       });
}

Shared<AccountRetrievalModel> AccountRetrieval::MakeModel(bool logged_in, bool is_searching, bool leads_elsewhere) {
  const auto model = std::make_shared<AccountRetrievalModel>();
  model->service_name = platform_login_->GetName();
  model->service_icon = platform_login_->GetPlatformIcon();
  model->logged_in = logged_in;
  model->leads_elsewhere = leads_elsewhere;
  model->is_searching = is_searching;
  model->finds_account = is_under_way_;
  model->takes_code = !platform_login_->HasIdentities();
  model->show_login = !model->takes_code && !platform_login_->AutoLogin();
  model->login_clicked = [this] { SignIn(); };
  model->new_player_clicked = [this] { BeginAnew(); };
  model->privacy_policy_clicked = [this] { links_->Open(documents_.privacy_policy); };
  model->terms_of_service_clicked = [this] { links_->Open(documents_.terms_of_services); };
  return model;
}

// Once the player has an account, the sign-in is joined to it as soon as he is signed in. If it leads to another one,
// he is asked again, whatever he has said before.
void AccountRetrieval::SignIn() {
  if (is_under_way_) return RetrieveAccount(/*silent=*/false);
  if (platform_login_->IdToken()) return;
  game_config_->Change().account_choice = {};
  platform_login_->Login(/*silent=*/false);
}

// --- The first start

void AccountRetrieval::RetrieveAccount(bool silent) {
  if (is_searching_.Value()) return;
  if (PresentValue(platform_login_->LoggedIn()).value_or(false) || platform_login_->IdToken()) return Search();
  const auto check = [](bool is_logged_in) {
    if (!is_logged_in) throw UselessAnswer("platform_sign_in_failed");
  };
  attempt_.SubscribeTo(platform_login_->LoggedIn() | Skip(1) | First() | Do(check) | UseErrorService(*errors_),
                       [this] { Search(); });
  platform_login_->Login(silent);
}

void AccountRetrieval::Search() {
  std::vector<AccountToken> tokens;
  if (const std::optional<AccountToken> token = platform_login_->IdToken()) tokens.push_back(*token);
  tokens.push_back(TokenOfDevice(*game_config_));
  // With several accounts, the choice comes once there is one to play as.
  const auto take = [this](const std::vector<AccountConfig>& accounts) {
    if (accounts.size() > 1) throw UselessAnswer("several_accounts_found");
    return Take(accounts, "account_not_found");
  };
  attempt_.SubscribeTo(Find(tokens) | RenewExpiredToken(*platform_login_) | FlatMap(take) | UseErrorService(*errors_),
                       [this] { End(); });
}

Observable<Shared<UserAccountRestorationModel>> AccountRetrieval::CreateCodeEntryModel() {
  const auto model = std::make_shared<UserAccountRestorationModel>();
  model->on_restore = [this](const std::string& code) { return RestoreByCode(code); };
  return Return(model);
}

// Whoever chooses from several accounts comes back with a restart of the game.
Observable<Unit> AccountRetrieval::RestoreByCode(const std::string& code) {
  const auto take = [this](const std::vector<AccountConfig>& accounts) {
    if (!is_under_way_) return Empty<Unit>();  // the player has begun anew meanwhile
    if (accounts.size() < 2) return Take(accounts, "invalid_restoration_token");
    choice_->PresentChoice(accounts);
    return Empty<Unit>();
  };
  return Find({TokenOfCode(code)}) | FlatMap(take) | UseErrorService(*errors_) | Do([this](Unit) { End(); });
}

Observable<std::vector<AccountConfig>> AccountRetrieval::Find(const std::vector<AccountToken>& tokens) {
  const auto ask = [this, tokens] {
    is_searching_.Set(true);
    return api_->RestoreAccount(tokens, /*include_current_profile=*/false);
  };
  return Defer(ask) | Map(&DistinctAccounts) | Finally([this] { is_searching_.Set(false); });
}

// Without a token, the login would make a new account.
Observable<Unit> AccountRetrieval::Take(const std::vector<AccountConfig>& accounts, const char* code_if_none) {
  if (accounts.empty() || accounts.front().authentication_token.empty()) throw UselessAnswer(code_if_none);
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
