/*
 * Answers each question about accounts with an empty value or false and ignores every command, so
 * that code which needs an account service can run without a login being started or an account
 * being kept.
 */
#pragma once

#include "engine/reactive/reactive.h"
#include "frontend/accounts/i_account_service.h"

namespace OrvikGames::Tamsic {

class Scene;

// For tests in which nobody signs in.
struct FakeAccounts : IAccountService {
  Ref<Scene> ShowAccountRetrieval() override { return {}; }
  void AttemptAutoLogin() override {}
  Observable<Unit> AccountRetrievalDone() const override { return {}; }
  bool AutomaticallyLink() const override { return false; }
  void LinkAccount() override {}
  void SaveAccount() override {}
  Observable<Unit> DeleteSavedAccount() override { return {}; }
  void ShowAccountLogin() override {}
};

}  // namespace OrvikGames::Tamsic
