#pragma once

#include <string>
#include <vector>

#include "api/records/accounts.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "foundation/types/legal_document_urls.h"

namespace OrvikGames::Tamsic {

class IAccountLinkingViewService;
class IConfigService;
class IErrorService;
class IGameConfig;
class IPlatformLoginService;
class ITamsicApi;
class LinkOpener;
struct AccountRetrievalModel;
struct UserAccountRestorationModel;

// Offers the platform's sign-in, or where there is none, a code. At a first start the player has his account back by
// it, or begins anew; until there is an account, he can try either as often as he likes.
class AccountRetrieval final : public IDisposable, public HasNeeds {
 public:
  Observable<Shared<AccountRetrievalModel>> CreateAccountRetrievalModel();
  // Whoever relies on the sign-in must know that it would bring back another account.
  void SetLeadsElsewhere(bool leads_elsewhere) { leads_elsewhere_.Set(leads_elsewhere); }

  // --- The first start

  void Begin() { is_under_way_ = true; }
  void RetrieveAccount(bool silent);
  // Takes a code, and makes none.
  Observable<Shared<UserAccountRestorationModel>> CreateCodeEntryModel();
  // Also to whoever comes later.
  Observable<Unit> Done() const { return done_; }

  void Dispose() override { attempt_.Dispose(), configuration_.Dispose(); }

 private:
  void OnInitialise() override;
  Shared<AccountRetrievalModel> MakeModel(bool logged_in, bool is_searching, bool leads_elsewhere);
  void SignIn();
  void Search();
  Observable<Unit> RestoreByCode(const std::string& code);
  Observable<std::vector<AccountConfig>> Find(const std::vector<AccountToken>& tokens);
  // The first of them. Fails with the code if it cannot be played.
  Observable<Unit> Take(const std::vector<AccountConfig>& accounts, const char* code_if_none);
  void BeginAnew();
  void End();

  Need<ITamsicApi> api_{this};
  Need<IAccountLinkingViewService> choice_{this};
  Need<IConfigService> config_{this};
  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<const LinkOpener> links_{this};

  LegalDocumentUrls documents_;
  bool is_under_way_ = false;
  Property<bool> is_searching_{false}, leads_elsewhere_{false};
  LastValueSubject<Unit> done_;
  SubscriptionSlot attempt_;
  Subscription configuration_;
};

}  // namespace OrvikGames::Tamsic
