#include "account_service.h"

#include "engine/device/link_opener.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scenes.h"
#include "foundation/config/i_config_service.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "platform/i_platform_login_service.h"
#include "ui/dialogs/dialog_content_root.h"

#include "account_models.h"
#include "account_retrieval.h"
#include "restore_codes.h"
#include "sign_in_link.h"

namespace OrvikGames::Tamsic {

void AccountService::OnInitialise() {
  config_->Keep("/legal", documents_).AddTo(subscriptions_);
}

// --- The first start on a device

// The scene is there at once, since the caller takes it away again.
Ref<Scene> AccountService::ShowAccountRetrieval() {
  retrieval_->Begin();
  return scenes_->LoadAtOnce(ContentSceneNames::account_retrieval, {.parent = *home_});
}

void AccountService::AttemptAutoLogin() {
  if (platform_login_->AutoLogin()) retrieval_->SignIn(/*silent=*/true);
}

Observable<Unit> AccountService::AccountRetrievalDone() const {
  return retrieval_->Done();
}

// --- The offer to sign in

Observable<Shared<AccountRetrievalModel>> AccountService::CreateAccountRetrievalModel() {
  return CombineLatest(
      platform_login_->LoggedIn() | Distinct(), retrieval_->IsSearching(), link_->LeadsElsewhere(),
      [this](bool logged_in, bool is_searching, bool) { return MakeRetrievalModel(logged_in, is_searching); });
}

Shared<AccountRetrievalModel> AccountService::MakeRetrievalModel(bool logged_in, bool is_searching) {
  const auto model = std::make_shared<AccountRetrievalModel>();
  model->service_name = platform_login_->GetName();
  model->service_icon = platform_login_->GetPlatformIcon();
  model->logged_in = logged_in;
  model->leads_elsewhere = link_->LeadsElsewhere().Value();
  model->is_searching = is_searching;
  model->finds_account = retrieval_->IsUnderWay();
  model->show_login = !platform_login_->AutoLogin();
  model->login_clicked = [this] { SignIn(); };
  model->new_player_clicked = [this] { retrieval_->BeginAnew(); };
  model->privacy_policy_clicked = [this] { links_->Open(documents_.privacy_policy); };
  model->terms_of_service_clicked = [this] { links_->Open(documents_.terms_of_services); };
  return model;
}

// Once the player has an account, the sign-in is joined to it as soon as he is signed in. If it leads to another one,
// he is asked again, whatever he has said before.
void AccountService::SignIn() {
  if (retrieval_->IsUnderWay()) return retrieval_->SignIn(/*silent=*/false);
  if (platform_login_->IdToken()) return;
  game_config_->Change().account_choice = {};
  platform_login_->Login(/*silent=*/false);
}

// --- Codes that the player keeps

Observable<Unit> AccountService::CreateRestoreLink() {
  return codes_->Create();
}

Observable<Unit> AccountService::RestoreAccount(const std::string& code) {
  return codes_->Restore(code);
}

// --- The platform's sign-in

void AccountService::LinkAccount() {
  link_->Make();
}

void AccountService::SaveAccount() {
  link_->Save();
}

Observable<Unit> AccountService::DeleteSavedAccount() {
  return link_->Remove();
}

void AccountService::ShowAccountLogin() {
  const Shared<AccountRetrievalModel> model = MakeRetrievalModel(/*logged_in=*/false, /*is_searching=*/false);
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
