#include "account_linking_view_service.h"

#include <utility>

#include "api/i_api_provider.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/accounts/i_account_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "platform/i_platform_login_service.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/are_you_sure.h"

#include "account_answers.h"
#include "account_models.h"

namespace OrvikGames::Tamsic {
namespace {

// At the start of the game, the same refusals mean that a new account is made.
Observable<PlayerLoginResponse> TellRefusal(const std::exception_ptr& error) {
  if (!IsRefusal(error, {"invalid_authentication_token", "user_not_found"})) std::rethrow_exception(error);
  throw UselessAnswer("account_refused");
}

}  // namespace

void AccountLinkingViewService::PresentChoice(const std::vector<AccountConfig>& accounts) {
  const Shared<IDialog> question = dialogs_->ShowDialog(
      DialogOf(ContentSceneNames::account_choice_screen, Return(CreateAccountChoiceModel(accounts))));
  if (!question) return;
  question_ = question;
  offered_.clear();
  for (const AccountConfig& account : accounts) offered_.push_back(account.profile_id);
  asked_.SubscribeTo(question->Result(), [this](DialogResult result) {
    attempt_.Clear();  // the player has thought better of it
    game_config_->Change().account_choice = {offered_, result == DialogResult::Ok ? repository_->PlayerID() : ""};
  });
}

Shared<AccountChoiceModel> AccountLinkingViewService::CreateAccountChoiceModel(
    const std::vector<AccountConfig>& accounts) {
  const auto model = std::make_shared<AccountChoiceModel>();
  model->explanation = platform_login_->IdToken() ? "ACCOUNT_CHOICE_SIGN_IN" : "ACCOUNT_CHOICE_TEXT";
  for (const AccountConfig& account : accounts) {
    const bool is_current = account.profile_id == repository_->PlayerID();
    const auto choose = [this, account] { ChooseAccount(account); };
    model->accounts.push_back(std::make_shared<AccountInfoModel>(
        is_current ? "ACCOUNT_LOCAL" : "", account.display_name, account.profile_id, account.rank, choose));
  }
  return model;
}

// The question may have opened by itself, just as the player tapped on something else: so he hears first what he would
// leave behind.
void AccountLinkingViewService::ChooseAccount(const AccountConfig& account) {
  errors_->AddContextLog("AccountLinkingViewService::ChooseAccount",
                         IErrorService::Pairs{{"profileID", account.profile_id}});
  if (account.authentication_token.empty()) return;
  if (account.profile_id == repository_->PlayerID()) return KeepPresent();
  const char* const text = repository_->PlayerID().empty() ? "REDEEM_SUCCESS" : "ACCOUNT_CHOICE_WAY_BACK";
  const ConfirmCancelModel question = {
      .localised_texts = {{text}, {"OK"}, {"DIALOG_CANCEL"}, {"SETTINGS_RESTORE_ACCOUNT"}},
      .show_confirm_button = true,
      .show_cancel_button = true};
  attempt_.SubscribeTo(AskWhetherSure(*dialogs_, question), [this, account] { SignInTo(account); });
}

// Only an account that the backend lets in takes the place of the present one. Its session begins with the next start:
// until then, the screens still send what the present player has done.
void AccountLinkingViewService::SignInTo(const AccountConfig& account) {
  const auto take = [this, id = account.profile_id](const PlayerLoginResponse& answer) {
    Take({id, answer.authentication_token});
  };
  attempt_.SubscribeTo(provider_->TryLogin(account.authentication_token) | Catch(&TellRefusal) |
                           UseLoadingCounter(*loading_) | UseErrorService(*errors_),
                       take);
}

// What the game knows of the former player must not mix with what it hears of this one. So it begins anew.
void AccountLinkingViewService::Take(const ProfileConfig& profile) {
  asked_.Clear();
  PersistentGameConfig& settings = game_config_->Change();
  settings.Prefer(profile);
  settings.account_choice = {offered_, *profile.profile_id};
  attempt_.SubscribeTo(game_config_->Save() | UseErrorService(*errors_), [this] { engine_->RequestRestart(); });
}

void AccountLinkingViewService::KeepPresent() {
  accounts_->SaveAccount();
  if (const Shared<IDialog> question = std::exchange(question_, nullptr)) question->Close(DialogResult::Ok);
}

}  // namespace OrvikGames::Tamsic
