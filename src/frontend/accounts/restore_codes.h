#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IAccountLinkingViewService;
class IDialogService;
class IErrorService;
class IGameConfig;
class IGameLogger;
class ILoadingCounter;
class ITamsicApi;
struct UserAccountRestorationModel;

// The codes that a player writes down, to find his account again on another device. An account has one at a time.
class RestoreCodes final : public IDisposable, public HasNeeds {
 public:
  // A new code, in place of the last one.
  Observable<Unit> CreateRestoreLink();
  // Offers the account that the code leads to. Fails if there is no other.
  Observable<Unit> RestoreAccount(const std::string& code);
  Observable<Shared<UserAccountRestorationModel>> CreateUserAccountRestorationModel();

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  Observable<Unit> DeleteLast();
  Observable<Unit> Store(const std::string& code);
  void CreateAndShow();
  void Show();

  Need<ITamsicApi> api_{this};
  Need<IGameConfig> game_config_{this};
  Need<IAccountLinkingViewService> linking_{this};
  Need<IDialogService> dialogs_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};

  bool is_creating_ = false;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
