#pragma once

#include <vector>

#include "api/records/accounts.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "foundation/types/legal_document_urls.h"
#include "frontend/accounts/i_account_service.h"

namespace OrvikGames::Tamsic {

class IAccountLinkingViewService;
class IConfigService;
class IDialogService;
class IErrorService;
class IGameConfig;
class ILoadingCounter;
class IPlatformLoginService;
class ITamsicApi;
class LinkOpener;
class RestoreCodes;
class Scenes;
struct AccountRetrievalModel;
struct PlatformOptions;

class AccountService final : public IAccountService, public IDisposable, public HasNeeds {
 public:
  Ref<Scene> ShowAccountRetrieval() override;
  void AttemptAutoLogin() override;
  Observable<Unit> AccountRetrievalDone() const override { return retrieval_finished_; }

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
  Shared<AccountRetrievalModel> MakeRetrievalModel(bool logged_in);
  void SignInAndRetrieve();
  void RetrieveAccount();
  Observable<Unit> TakeAccount(const std::vector<AccountConfig>& accounts);
  void EndRetrieval();

  // What the tokens lead to, each account once.
  Observable<std::vector<AccountConfig>> FindAccounts(const std::vector<AccountToken>& tokens, bool include_current);

  Need<ITamsicApi> api_{this};
  Need<RestoreCodes> codes_{this};
  Need<IGameConfig> game_config_{this};
  Need<IConfigService> config_{this};
  Need<IAccountLinkingViewService> linking_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<const PlatformOptions> platform_options_{this};
  Need<IDialogService> dialogs_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IErrorService> errors_{this};
  Need<const LinkOpener> links_{this};
  Need<Scenes> scenes_{this};
  Need<Scene> home_{this};

  LegalDocumentUrls documents_;
  LastValueSubject<Unit> retrieval_finished_;
  SubscriptionSlot retrieval_, linking_request_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
