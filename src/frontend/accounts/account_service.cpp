#include "account_service.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scenes.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"
#include "platform/i_platform_login_service.h"
#include "platform/platform_options.h"
#include "ui/dialogs/dialog_content_root.h"

#include "account_answers.h"
#include "account_models.h"
#include "account_retrieval.h"
#include "i_account_linking_view_service.h"

namespace OrvikGames::Tamsic {

// --- The first start on a device

// The scene is there at once, since the caller takes it away again.
Ref<Scene> AccountService::ShowAccountRetrieval() {
  retrieval_->Begin();
  return scenes_->LoadAtOnce(ContentSceneNames::account_retrieval, {.parent = *home_});
}

void AccountService::AttemptAutoLogin() {
  if (platform_login_->AutoLogin()) retrieval_->RetrieveAccount(/*silent=*/true);
}

Observable<Unit> AccountService::AccountRetrievalDone() const {
  return retrieval_->Done();
}

// --- Later

void AccountService::LinkAccount() {
  errors_->AddContextLog("AccountService::LinkAccount");
  std::vector<AccountToken> tokens = {TokenOfDevice(*game_config_)};
  if (const std::optional<AccountToken> token = platform_login_->IdToken()) tokens.push_back(*token);
  const auto link = [this](const RestoreAccountResponse& answer) { Link(DistinctAccounts(answer)); };
  // The next sign-in tries again.
  search_.SubscribeTo(
      api_->RestoreAccount(tokens, /*include_current_profile=*/true) | RenewExpiredToken(*platform_login_), link,
      [](const std::exception_ptr&) {});
}

void AccountService::Link(const std::vector<AccountConfig>& accounts) {
  const AccountChoiceConfig& choice = game_config_->Current().account_choice;
  const auto was_offered = [&](const AccountConfig& account) {
    return std::ranges::count(choice.offered, account.profile_id) > 0;
  };
  const auto is_present = [&](const AccountConfig& account) { return account.profile_id == repository_->PlayerID(); };
  // An answer without the present account says nothing, and the sign-in may lead to somebody else.
  if (std::ranges::none_of(accounts, is_present)) return;
  if (accounts.size() == 1) return SaveAccount();
  retrieval_->SetLeadsElsewhere(true);
  if (!std::ranges::all_of(accounts, was_offered)) {
    // A battle would be lost meanwhile. The next menu looks again.
    if (PresentValue(game_state_->BattleSceneStartOptions()).value_or(nullptr)) return;
    errors_->AddContextLog("AccountService::LinkAccount: Presenting account choice");
    return choice_->PresentChoice(accounts);
  }
  // The sign-in follows the player to the account that he has chosen.
  if (choice.chosen == repository_->PlayerID()) SaveAccount();
}

void AccountService::SaveAccount() {
  const std::optional<AccountToken> token = platform_login_->IdToken();
  if (!token) return;
  retrieval_->SetLeadsElsewhere(false);
  errors_->AddContextLog("AccountService::SaveAccount");
  saving_.SubscribeTo(
      api_->UpsertRestorationToken(*token), [] {}, [](const std::exception_ptr&) {});
}

// Also for whoever has left the screen meanwhile.
Observable<Unit> AccountService::DeleteSavedAccount() {
  // What is still under way would restore it.
  search_.Clear(), saving_.Clear();
  const std::optional<AccountToken> token = platform_login_->IdToken();
  const auto sign_out = [this](Unit) {
    if (PresentValue(platform_login_->LoggedIn()).value_or(false)) platform_login_->Login(/*silent=*/false);
    // The game would sign in by itself, and restore the link.
    game_config_->Change().platform_logins_shown = platform_options_->login_attempt_limit;
  };
  return (token ? api_->DeleteRestorationToken(*token) : Return(Unit())) | RenewExpiredToken(*platform_login_) |
         InsteadOfRefusal({"invalid_restoration_token", "restoration_token_not_found"}, Unit()) | Do(sign_out) |
         PublishLast() | Connect(removals_);
}

// It has served once the player is signed in, or has the code that takes the place of that.
void AccountService::ShowAccountLogin() {
  const Shared<IDialog> dialog = dialogs_->ShowDialog(
      DialogOf(ContentSceneNames::account_login_screen, retrieval_->CreateAccountRetrievalModel()));
  if (!dialog) return;
  const auto is_code = [](const std::string& shown) { return shown == ContentSceneNames::restore_token_screen; };
  const Observable<bool> has_code = dialogs_->VisibleDialog() | Skip(1) | Map(is_code);
  login_.SubscribeTo(Merge(platform_login_->LoggedIn(), has_code) | Filter(std::identity()) | First(),
                     [dialog] { dialog->Close(DialogResult::Ok); });
}

}  // namespace OrvikGames::Tamsic
