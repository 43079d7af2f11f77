/*
 * Schedules and cancels the deletion of the player's account. Both requests run through Settle,
 * which checks a failure against a freshly fetched profile and asks for a restart once the outcome
 * is as wanted. The date in the profile is the shared state: it drives the configuration layer and
 * the model for cancelling.
 */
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
  // Starts from a null layer until the profile has spoken; subscribers share one subscription to
  // it.
  configuration_ = ScheduledDeletions() | Map(layer) | Publish(Shared<const Json>()) | RefCount();
}

Observable<Unit> AccountDeletionService::ScheduleDeletion() {
  return Settle(api_->ScheduleAccountDeletion(), /*schedules=*/true);
}

// Perhaps only the answer was lost, and what the player asked for is done.
Observable<Unit> AccountDeletionService::Settle(const Observable<Unit>& request, bool schedules) {
  const auto look = [=, this](const std::exception_ptr& error) {
    const auto check = [=](const Shared<PlayerProfile>& profile) {
      // If scheduling failed but the profile has a date, the request counts as done; without a
      // date the original error goes on. For cancelling it is the reverse.
      if (profile->scheduled_account_deletion.has_value() != schedules) std::rethrow_exception(error);
    };
    return repository_->FetchPlayerProfile() | Do(check) | ToUnit();
  };
  // The order matters: Catch comes first, so a failure that turns out to be done is not reported,
  // and the restart comes last, so it follows only success. The loading counter spans the second
  // look too.
  return request | Catch(look) | UseLoadingCounter(*loading_) | UseErrorService(*errors_) |
         Do([this](Unit) { engine_->RequestRestart(); });
}

Observable<Shared<CancelDeleteAccountModel>> AccountDeletionService::CreateCancelDeleteAccountModel() {
  const auto model = std::make_shared<CancelDeleteAccountModel>();
  model->on_cancel_clicked = [this] { CancelDeletion(); };
  // Nothing is emitted while no deletion is scheduled. A changed date updates the one model and
  // emits it again.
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
  // Sets the flag and reads its old value in one step, so a second press sends nothing while the
  // first request runs.
  if (std::exchange(is_cancelling_, true)) return;
  (Settle(api_->CancelAccountDeletion(), /*schedules=*/false) | Finally([this] { is_cancelling_ = false; }))
      .Subscribe()
      .AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
