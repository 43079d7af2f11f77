/*
 * Brings back an account at the first start and later keeps it linked to the platform's sign-in.
 * The first start is left to the retrieval object. Later, LinkAccount looks up the accounts behind
 * the device and the sign-in, and Link decides whether to save, ask or do nothing.
 */
#pragma once

#include <vector>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "frontend/accounts/i_account_service.h"

namespace OrvikGames::Tamsic {

class AccountRetrieval;
class GameStateRepository;
class IAccountLinkingViewService;
class IDialogService;
class IErrorService;
class IGameConfig;
class IGameStateService;
class IPlatformLoginService;
class ITamsicApi;
class Scenes;
struct AccountConfig;
struct PlatformOptions;

class AccountService final : public IAccountService, public IDisposable, public HasNeeds {
 public:
  // The first start is marked as under way before the scene loads, because the models made for it
  // copy that mark.
  Ref<Scene> ShowAccountRetrieval() override;
  void AttemptAutoLogin() override;
  Observable<Unit> AccountRetrievalDone() const override;

  bool AutomaticallyLink() const override { return true; }
  void LinkAccount() override;
  void SaveAccount() override;
  Observable<Unit> DeleteSavedAccount() override;
  void ShowAccountLogin() override;

  void Dispose() override { search_.Dispose(), saving_.Dispose(), login_.Dispose(), removals_.Dispose(); }

 private:
  // With A present, {B} does nothing and {A} is saved. {A, B} brings up the choice if B was not
  // offered before, except in a battle; if both were, A is saved only if it was the one chosen.
  void Link(const std::vector<AccountConfig>& accounts);

  Need<AccountRetrieval> retrieval_{this};
  Need<IAccountLinkingViewService> choice_{this};
  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<IGameStateService> game_state_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<const PlatformOptions> platform_options_{this};
  Need<Scenes> scenes_{this};
  Need<Scene> home_{this};

  SubscriptionSlot search_, saving_, login_;
  // A removal goes on until it ends or this object is disposed of, even if its caller stops
  // listening.
  Subscriptions removals_;
};

}  // namespace OrvikGames::Tamsic
