/*
 * Lets the player choose between several accounts and moves the game to the chosen one.
 * PresentChoice opens the question, whose rows lead to ChooseAccount. The present account is
 * merely saved and the question closed; another one must be confirmed, let in by the backend and
 * stored before the game restarts.
 */
#pragma once

#include <string>
#include <vector>

#include "api/records/accounts.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

#include "i_account_linking_view_service.h"

namespace OrvikGames::Tamsic {

class Engine;
class GameStateRepository;
class IAccountService;
class IApiProvider;
class IDialog;
class IDialogService;
class IErrorService;
class IGameConfig;
class ILoadingCounter;
class IPlatformLoginService;
struct AccountChoiceModel;
struct ProfileConfig;

class AccountLinkingViewService final : public IAccountLinkingViewService, public IDisposable, public HasNeeds {
 public:
  void PresentChoice(const std::vector<AccountConfig>& accounts) override;
  void ChooseAccount(const AccountConfig& account) override;

  void Dispose() override { attempt_.Dispose(), asked_.Dispose(); }

 private:
  Shared<AccountChoiceModel> CreateAccountChoiceModel(const std::vector<AccountConfig>& accounts);
  void KeepPresent();
  void SignInTo(const AccountConfig& account);
  // The profile must have an id, which is read unchecked. The question is no longer listened to
  // from here on, since its result would stop the saving and overwrite the recorded choice.
  void Take(const ProfileConfig& profile);

  Need<IApiProvider> provider_{this};
  Need<IAccountService> accounts_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<GameStateRepository> repository_{this};
  Need<Engine> engine_{this};

  Shared<IDialog> question_;
  std::vector<std::string> offered_;  // the ids of those in it
  // All steps of a change, from confirmation to saving, go through attempt_, so clearing it stops
  // whichever is under way.
  SubscriptionSlot asked_, attempt_;
};

}  // namespace OrvikGames::Tamsic
