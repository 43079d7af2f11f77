#include "account_deletion_service.h"

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"
#include "game/state/initial_game_state.h"

namespace OrvikGames::Tamsic {

void AccountDeletionService::OnInitialise() {
  const auto layer = [](const std::optional<Instant>& time) { return StartInto("accountDeletion", time.has_value()); };
  configuration_ = ScheduledDeletions() | Map(layer) | Publish(Shared<const Json>()) | RefCount();
}

Observable<Unit> AccountDeletionService::ScheduleDeletion() {
  return api_->ScheduleAccountDeletion() | UseLoadingCounter(*loading_) | UseErrorService(*errors_) |
         Do([this](Unit) { engine_->RequestRestart(); });
}

Observable<Shared<CancelDeleteAccountModel>> AccountDeletionService::CreateCancelDeleteAccountModel() {
  const auto model = std::make_shared<CancelDeleteAccountModel>();
  model->on_cancel_clicked = [this] { CancelDeletion(); };
  return ScheduledDeletions() | UnpackNullable() | Map([model](Instant time) {
           model->scheduled_deletion_time = time;
           return model;
         });
}

Observable<std::optional<Instant>> AccountDeletionService::ScheduledDeletions() const {
  return repository_->PlayerProfile() | Map(&PlayerProfile::scheduled_account_deletion) | Distinct();
}

// After a failure the player is told, and can press again.
void AccountDeletionService::CancelDeletion() {
  if (std::exchange(is_cancelling_, true)) return;
  (api_->CancelAccountDeletion() | UseLoadingCounter(*loading_) | UseErrorService(*errors_) |
   Finally([this] { is_cancelling_ = false; }))
      .Subscribe([this] { engine_->RequestRestart(); })
      .AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
