#pragma once

#include <vector>

#include "api/records/accounts.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IAccountLinkingViewService;
class IErrorService;
class IGameConfig;
class IPlatformLoginService;
class ITamsicApi;
struct PlatformOptions;

// Has the platform's sign-in lead to the account that is played.
class SignInLink final : public IDisposable, public HasNeeds {
 public:
  // If it leads to another one already, the player chooses; but he is asked only once about the same accounts.
  void Make();
  // Whatever it has led to before.
  void Save();
  // Signs out, too.
  Observable<Unit> Remove();
  // What the tokens lead to, each account once.
  Observable<std::vector<AccountConfig>> FindAccounts(const std::vector<AccountToken>& tokens, bool include_current);
  // Whoever relies on the sign-in must know that it would bring back another account.
  const Property<bool>& LeadsElsewhere() const { return leads_elsewhere_; }

  void Dispose() override { looking_.Dispose(), saving_.Dispose(); }

 private:
  // Else the next try would fail as well.
  AnyOperator RenewExpiredToken();
  void Settle(const std::vector<AccountConfig>& accounts);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IAccountLinkingViewService> choice_{this};
  Need<IErrorService> errors_{this};
  Need<IGameConfig> game_config_{this};
  Need<IPlatformLoginService> platform_login_{this};
  Need<const PlatformOptions> platform_options_{this};

  Property<bool> leads_elsewhere_;
  SubscriptionSlot looking_, saving_;
};

}  // namespace OrvikGames::Tamsic
