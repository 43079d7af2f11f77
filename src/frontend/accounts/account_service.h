#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/observable.h"
#include "foundation/types/legal_document_urls.h"
#include "frontend/accounts/i_account_service.h"

namespace OrvikGames::Tamsic {

class AccountRetrieval;
class IConfigService;
class IDialogService;
class IGameConfig;
class IPlatformLoginService;
class LinkOpener;
class RestoreCodes;
class Scenes;
class SignInLink;
struct AccountRetrievalModel;

class AccountService final : public IAccountService, public IDisposable, public HasNeeds {
 public:
  Ref<Scene> ShowAccountRetrieval() override;
  void AttemptAutoLogin() override;
  Observable<Unit> AccountRetrievalDone() const override;

  Observable<Unit> CreateRestoreLink() override;
  Observable<Unit> RestoreAccount(const std::string& code) override;

  bool AutomaticallyLink() const override { return true; }
  void LinkAccount() override;
  void SaveAccount() override;
  Observable<Unit> DeleteSavedAccount() override;
  void ShowAccountLogin() override;

  Observable<Shared<AccountRetrievalModel>> CreateAccountRetrievalModel();

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  Shared<AccountRetrievalModel> MakeRetrievalModel(bool logged_in, bool is_searching);
  void SignIn();

  Need<AccountRetrieval> retrieval_{this};
  Need<RestoreCodes> codes_{this};
  Need<SignInLink> link_{this};
  Need<IGameConfig> game_config_{this};
  Need<IConfigService> config_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<IDialogService> dialogs_{this};
  Need<const LinkOpener> links_{this};
  Need<Scenes> scenes_{this};
  Need<Scene> home_{this};

  LegalDocumentUrls documents_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
