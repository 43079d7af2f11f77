#include "account_linking_view_service.h"

#include "api/i_api_provider.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/accounts/i_account_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "platform/i_zentar_sdk_service.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/confirmation_models.h"

#include "account_models.h"

namespace OrvikGames::Tamsic {

void AccountLinkingViewService::PresentChoice(const std::vector<AccountConfig>& accounts) {
  dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::account_choice_screen,
                        .focus = ShowsModel(CreateAccountChoiceModel(accounts)),
                        .blur_background = true,
                        .fade_background = true});
}

Shared<AccountChoiceModel> AccountLinkingViewService::CreateAccountChoiceModel(
    const std::vector<AccountConfig>& accounts) {
  const auto model = std::make_shared<AccountChoiceModel>();
  for (const AccountConfig& account : accounts) {
    const bool is_current = account.profile_id == repository_->PlayerID();
    const auto choose = [this, account] { ChooseAccount(account); };
    model->accounts.push_back(std::make_shared<AccountInfoModel>(
        is_current ? "ACCOUNT_LOCAL" : "", account.display_name, account.profile_id, account.rank, choose));
  }
  return model;
}

// Only an account that the backend lets in takes the place of the present one.
void AccountLinkingViewService::ChooseAccount(const AccountConfig& account) {
  errors_->AddContextLog("AccountLinkingViewService::ChooseAccount",
                         IErrorService::Pairs{{"profileID", account.profile_id}});
  if (account.authentication_token.empty()) return;
  const auto login = [this, account] {
    return provider_->Login(account.authentication_token, zentar_sdk_->GetDefaultUserAttributes());
  };
  const auto keep = [this, account](const PlayerLoginResponse&) { return Prefer(account); };
  choice_.Set(
      (Defer(login) | FlatMap(keep) | UseLoadingCounter(*loading_) | UseErrorService(*errors_)).Subscribe([this] {
        accounts_->SaveAccount();
        ConfirmAndRestart();
      }));
}

Observable<Unit> AccountLinkingViewService::Prefer(const AccountConfig& account) {
  game_config_->Change().Prefer({account.profile_id, account.authentication_token});
  return game_config_->Save();
}

// What the game knows of the former player must not mix with what it hears of this one.
void AccountLinkingViewService::ConfirmAndRestart() {
  const auto model = std::make_shared<ConfirmCancelModel>(ConfirmCancelModel{
      .localised_texts = {{"REDEEM_SUCCESS"}, {"OK"}, {}, {"SETTINGS_RESTORE_ACCOUNT"}}, .show_confirm_button = true});
  const Shared<IDialog> dialog = dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::are_you_sure_screen,
                                                       .focus = ShowsModel(model),
                                                       .blur_background = true,
                                                       .fade_background = true,
                                                       .allow_duplicates_in_stack = true});
  if (!dialog) return engine_->RequestRestart();
  choice_.Set(dialog->Result().Subscribe([this] { engine_->RequestRestart(); }));
}

}  // namespace OrvikGames::Tamsic
