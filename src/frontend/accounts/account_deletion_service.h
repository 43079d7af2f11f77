/*
 * Schedules the deletion of an account and lets it be cancelled, and serves as a source of
 * configuration at the same time. Those who act on the account use the two streams of the deletion
 * interface, while the configuration side hands out a stored stream together with its weight.
 * Dispose ends the subscriptions held here.
 */
#pragma once

#include <optional>

#include "engine/container/need.h"
#include "foundation/config/i_config_provider.h"
#include "frontend/accounts/i_account_deletion_service.h"

namespace OrvikGames::Tamsic {

class Engine;
class GameStateRepository;
class IErrorService;
class ILoadingCounter;
class ITamsicApi;

class AccountDeletionService final : public IAccountDeletionService,
                                     public IConfigProvider,
                                     public IDisposable,
                                     public HasNeeds {
 public:
  Observable<Unit> ScheduleDeletion() override;
  Observable<Shared<CancelDeleteAccountModel>> CreateCancelDeleteAccountModel() override;

  // Heavier than all others that say where the game starts.
  int ConfigurationWeight() const override { return 110; }
  // Gives out the stream that the member holds at the time of the call.
  Observable<Shared<const Json>> Configuration() override { return configuration_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  Observable<std::optional<Instant>> ScheduledDeletions() const;
  Observable<Unit> Settle(const Observable<Unit>& request, bool schedules);
  void CancelDeletion();

  // These types are only declared in this header, so calls through the needs belong where their
  // full definitions are included.
  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};
  Need<Engine> engine_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};

  Observable<Shared<const Json>> configuration_;
  bool is_cancelling_ = false;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
