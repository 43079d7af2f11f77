#pragma once

#include "api/records/accounts.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "frontend/accounts/i_account_linking_view_service.h"

namespace OrvikGames::Tamsic {

class Engine;
class GameStateRepository;
class IAccountService;
class IApiProvider;
class IDialogService;
class IErrorService;
class IGameConfig;
class ILoadingCounter;
class IZentarSdkService;
struct AccountChoiceModel;

class AccountLinkingViewService final : public IAccountLinkingViewService, public IDisposable, public HasNeeds {
 public:
  void PresentChoice(const std::vector<AccountConfig>& accounts) override;
  void ChooseAccount(const AccountConfig& account) override;

  void Dispose() override { choice_.Dispose(); }

 private:
  Shared<AccountChoiceModel> CreateAccountChoiceModel(const std::vector<AccountConfig>& accounts);
  // First in the settings, so that the next start plays as this account.
  Observable<Unit> Prefer(const AccountConfig& account);
  void ConfirmAndRestart();

  Need<IApiProvider> provider_{this};
  Need<IAccountService> accounts_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IZentarSdkService> zentar_sdk_{this};
  Need<GameStateRepository> repository_{this};
  Need<Engine> engine_{this};

  SubscriptionSlot choice_;
};

}  // namespace OrvikGames::Tamsic
