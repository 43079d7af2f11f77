/*
 * Makes and redeems the codes that lead a player back to his account. A new code goes through a
 * chain: the last one is deleted, another is created and registered with the backend, and only
 * then is it kept in the game configuration, where Show() finds it. Redeeming asks the backend for
 * the accounts behind a code and has the player choose between them. The callbacks of the screen's
 * model start both.
 */
#include "restore_codes.h"

#include <utility>

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "ui/dialogs/dialog_content_root.h"

#include "account_answers.h"
#include "account_models.h"
#include "i_account_linking_view_service.h"

namespace OrvikGames::Tamsic {

Observable<Unit> RestoreCodes::CreateRestoreLink() {
  errors_->AddContextLog("AccountService::CreateRestoreLink");
  const auto create = [this](Unit) { return api_->CreateRestorationToken(); };
  const auto store = [this](const std::string& code) { return Store(code); };
  // Each step waits for the one before, and a failure ends the chain. If it comes after the
  // deletion, no code is stored, and the next try goes straight to creating one.
  return DeleteLast() | FlatMap(create) | FlatMap(store);
}

// One that the backend no longer knows is as good as deleted.
Observable<Unit> RestoreCodes::DeleteLast() {
  const std::string& code = game_config_->Current().user_restore_token;
  if (code.empty()) return Return(Unit());
  return api_->DeleteRestorationToken(TokenOfCode(code)) |
         InsteadOfRefusal({"invalid_restoration_token", "restoration_token_not_found"}, Unit()) |
         Do([this](Unit) { game_config_->Change().user_restore_token.clear(); });
}

// Until it leads to the account, it is of no use to the player.
Observable<Unit> RestoreCodes::Store(const std::string& code) {
  if (code.empty()) throw UselessAnswer("invalid_restoration_token");
  logger_->Info("User restore token created");
  const auto keep = [this, code](Unit) { game_config_->Change().user_restore_token = code; };
  return api_->UpsertRestorationToken(TokenOfCode(code)) | Do(keep);
}

Observable<Unit> RestoreCodes::RestoreAccount(const std::string& code) {
  errors_->AddContextLog("AccountService::RestoreAccount");
  // Returned as a failed stream, not thrown: a throw here would leave the function before the
  // caller has attached UseErrorService.
  if (code.empty()) return Fail<Unit>(std::make_exception_ptr(UselessAnswer("invalid_restoration_token")));
  const auto offer = [this](const RestoreAccountResponse& answer) {
    const std::vector<AccountConfig> accounts = DistinctAccounts(answer);
    // The current profile is asked for as well, so a single account is no other one to offer. With
    // two, say the present one and another, the choice is shown.
    if (accounts.size() < 2) throw UselessAnswer("restoration_token_not_found");
    errors_->AddContextLog("AccountService::RestoreAccount: Presenting account choice");
    linking_->PresentChoice(accounts);
    return Unit();
  };
  return api_->RestoreAccount({TokenOfCode(code)}, /*include_current_profile=*/true) | Map(offer);
}

// --- On the screen

Observable<Shared<UserAccountRestorationModel>> RestoreCodes::CreateUserAccountRestorationModel() {
  const auto model = std::make_shared<UserAccountRestorationModel>();
  model->on_create_link = [this] { CreateAndShow(); };
  model->on_restore = [this](const std::string& code) {
    return RestoreAccount(code) | UseLoadingCounter(*loading_) | UseErrorService(*errors_);
  };
  return Return(model);
}

// One at a time: a second one would delete the first, while the player writes that down.
void RestoreCodes::CreateAndShow() {
  // exchange returns the old value: the first press gets false and goes on, a second one gets true
  // and leaves. Finally resets it when the request ends.
  if (std::exchange(is_creating_, true)) return;
  (CreateRestoreLink() | UseLoadingCounter(*loading_) | Finally([this] { is_creating_ = false; }) |
   UseErrorService(*errors_))
      .Subscribe([this] { Show(); })
      .AddTo(subscriptions_);
}

void RestoreCodes::Show() {
  // Store() has kept the code by now, so the configuration holds the new one.
  const auto model = std::make_shared<RestoreTokenModel>(game_config_->Current().user_restore_token);
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::restore_token_screen, Return(model)));
}

}  // namespace OrvikGames::Tamsic
