#include "account_service.h"

#include "api/i_tamsic_api.h"
#include "engine/device/link_opener.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scenes.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/accounts/i_account_linking_view_service.h"
#include "game/settings/i_game_config.h"
#include "platform/i_platform_login_service.h"
#include "platform/platform_options.h"
#include "ui/dialogs/dialog_content_root.h"

#include "account_answers.h"
#include "account_models.h"
#include "restore_codes.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char device_source[] = "restore-token";

}  // namespace

void AccountService::OnInitialise() {
  config_->Keep("/legal", documents_).AddTo(subscriptions_);
}

Observable<std::vector<AccountConfig>> AccountService::FindAccounts(const std::vector<AccountToken>& tokens,
                                                                    bool include_current) {
  const auto renew = [this](const std::exception_ptr& error) {
    if (IsRefusal(error, {"gpgs_token_expired"})) platform_login_->RefreshTokens();
    return Fail<RestoreAccountResponse>(error);
  };
  return api_->RestoreAccount(tokens, include_current) | Catch(renew) | Map(&DistinctAccounts);
}

// --- The first start on a device

Ref<Scene> AccountService::ShowAccountRetrieval() {
  scenes_->Load(ContentSceneNames::account_retrieval, {.parent = *home_}).Subscribe().AddTo(subscriptions_);
  return scenes_->Find(ContentSceneNames::account_retrieval);
}

void AccountService::AttemptAutoLogin() {
  if (platform_login_->AutoLogin() && !platform_login_->IdToken()) platform_login_->Login(/*silent=*/true);
  if (platform_login_->AutoLogin()) SignInAndRetrieve();
}

Observable<Shared<AccountRetrievalModel>> AccountService::CreateAccountRetrievalModel() {
  return platform_login_->LoggedIn() | Distinct() |
         Map([this](bool logged_in) { return MakeRetrievalModel(logged_in); });
}

Shared<AccountRetrievalModel> AccountService::MakeRetrievalModel(bool logged_in) {
  const auto model = std::make_shared<AccountRetrievalModel>();
  model->service_name = platform_login_->GetName();
  model->service_icon = platform_login_->GetPlatformIcon();
  model->logged_in = logged_in;
  model->show_login = !platform_login_->AutoLogin();
  model->login_clicked = [this] {
    if (!platform_login_->IdToken()) platform_login_->Login(/*silent=*/false);
    // Later, the sign-in is joined to the account that is played.
    if (game_config_->Current().profiles.empty()) SignInAndRetrieve();
  };
  model->new_player_clicked = [this] { EndRetrieval(); };
  model->privacy_policy_clicked = [this] { links_->Open(documents_.privacy_policy); };
  model->terms_of_service_clicked = [this] { links_->Open(documents_.terms_of_services); };
  return model;
}

void AccountService::SignInAndRetrieve() {
  retrieval_.Set(
      (platform_login_->LoggedIn() | Filter(std::identity()) | First()).Subscribe([this] { RetrieveAccount(); }));
}

void AccountService::RetrieveAccount() {
  std::vector<AccountToken> tokens;
  if (const std::optional<AccountToken> token = platform_login_->IdToken()) tokens.push_back(*token);
  tokens.push_back({.source = device_source, .token = game_config_->Current().restoration_token, .identity = {}});
  const auto take = [this](const std::vector<AccountConfig>& accounts) { return TakeAccount(accounts); };
  retrieval_.Set((FindAccounts(tokens, /*include_current=*/false) | FlatMap(take) | UseLoadingCounter(*loading_) |
                  UseErrorService(*errors_))
                     .Subscribe([this] { EndRetrieval(); }));
}

// With several accounts, the choice comes once there is one to play as.
Observable<Unit> AccountService::TakeAccount(const std::vector<AccountConfig>& accounts) {
  if (accounts.empty()) throw UselessAnswer("account_not_found");
  if (accounts.size() > 1) throw UselessAnswer("several_accounts_found");
  const AccountConfig& account = accounts.front();
  std::vector<ProfileConfig>& profiles = game_config_->Change().profiles;
  profiles.insert(profiles.begin(), {account.profile_id, account.authentication_token});
  return game_config_->Save();
}

void AccountService::EndRetrieval() {
  retrieval_.Clear();
  retrieval_finished_.Yield({});
}

Observable<Unit> AccountService::CreateRestoreLink() {
  return codes_->Create();
}

Observable<Unit> AccountService::RestoreAccount(const std::string& code) {
  return codes_->Restore(code);
}

// --- The platform's sign-in

void AccountService::LinkAccount() {
  errors_->AddContextLog("AccountService::LinkAccount");
  std::vector<AccountToken> tokens = {
      {.source = device_source, .token = game_config_->Current().restoration_token, .identity = {}}};
  if (const std::optional<AccountToken> token = platform_login_->IdToken()) tokens.push_back(*token);
  const auto link = [this](const std::vector<AccountConfig>& accounts) {
    if (accounts.size() < 2) return SaveAccount();
    errors_->AddContextLog("AccountService::LinkAccount: Presenting account choice");
    linking_->PresentChoice(accounts);
  };
  // The next sign-in tries again.
  linking_request_.Set(
      FindAccounts(tokens, /*include_current=*/true).Subscribe(link, [](const std::exception_ptr&) {}));
}

void AccountService::SaveAccount() {
  const std::optional<AccountToken> token = platform_login_->IdToken();
  if (!token) return;
  errors_->AddContextLog("AccountService::SaveAccount");
  api_->UpsertRestorationToken(*token).Subscribe([] {}, [](const std::exception_ptr&) {}).AddTo(subscriptions_);
}

Observable<Unit> AccountService::DeleteSavedAccount() {
  const std::optional<AccountToken> token = platform_login_->IdToken();
  const auto sign_out = [this](Unit) {
    if (PresentValue(platform_login_->LoggedIn()).value_or(false)) platform_login_->Login(/*silent=*/false);
    // The game would sign in by itself, and restore the link.
    game_config_->Change().platform_logins_shown = platform_options_->login_attempt_limit;
  };
  const auto unlink = [&] { return token ? api_->DeleteRestorationToken(*token) : Return(Unit()); };
  return unlink() | InsteadOfRefusal({"invalid_restoration_token", "restoration_token_not_found"}, Unit()) |
         Do(sign_out);
}

void AccountService::ShowAccountLogin() {
  const Shared<AccountRetrievalModel> model = MakeRetrievalModel(/*logged_in=*/false);
  const Shared<IDialog> dialog = dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::account_login_screen,
                                                       .focus = ShowsModel(model),
                                                       .blur_background = true,
                                                       .fade_background = true});
  if (!dialog) return;
  (platform_login_->LoggedIn() | Filter(std::identity()) | First())
      .Subscribe([dialog] { dialog->Close(DialogResult::Ok); })
      .AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
