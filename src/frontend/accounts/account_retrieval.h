#pragma once

#include <vector>

#include "api/records/accounts.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class IErrorService;
class IGameConfig;
class IPlatformLoginService;
class SignInLink;

// The question of a first start: the player signs in and has his account back, or begins anew. Until there is an
// account, he can try either as often as he likes.
class AccountRetrieval final : public IDisposable, public HasNeeds {
 public:
  void Begin() { is_under_way_ = true; }
  void SignIn(bool silent);
  void BeginAnew();

  bool IsUnderWay() const { return is_under_way_; }
  Observable<bool> IsSearching() const { return is_searching_; }
  // Also to whoever comes later.
  Observable<Unit> Done() const { return done_; }

  void Dispose() override { attempt_.Dispose(); }

 private:
  void Search();
  Observable<Unit> Take(const std::vector<AccountConfig>& accounts);
  void End();

  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<SignInLink> link_{this};

  bool is_under_way_ = false;
  Property<bool> is_searching_{false};
  LastValueSubject<Unit> done_;
  SubscriptionSlot attempt_;
};

}  // namespace OrvikGames::Tamsic
