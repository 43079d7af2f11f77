/*
 * Sends the player's wishes for a slot to the backend and waits for the profile that shows their
 * effect. Opening also reveals the cards. If that request fails, the profile from before is
 * compared with later ones, since the pack may have been opened although the answer did not
 * arrive.
 */
#include "pack_requests.h"

#include "api/i_gacha_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/element_at.h"
#include "game/state/game_state_repository.h"
#include "platform/i_metrics_service.h"
#include "ui/popups/message_popup_view_model.h"

#include "award_reveals.h"
#include "lost_award.h"

namespace OrvikGames::Tamsic {

Observable<Unit> PackRequests::Unlock(int slot_index) {
  // Loading is shown until the new profile is there, so the slot is not seen in its old state in
  // between.
  return requests_->Send(Defer([=, this] { return api_->Gacha().UnlockCardPack({ToText(slot_index)}); }) |
                         FlatMap([this](Unit) { return requests_->AwaitProfile(); }) | UseLoadingCounter(*loading_));
}

Observable<Unit> PackRequests::Skip(int slot_index) {
  return requests_->Send(Defer([=, this] { return api_->Gacha().SkipUnlockTimer({ToText(slot_index)}); }) |
                         FlatMap([this](Unit) { return requests_->AwaitProfile(); }) | UseLoadingCounter(*loading_));
}

// The cards are shown while the profile is still on its way.
Observable<Unit> PackRequests::Open(int slot_index) {
  const auto open = [=, this] {
    // A watch left from an earlier failure would take the coming change for its own and show an
    // award twice.
    lost_.Clear();
    metrics_->StartTimer(Metric::GachaOpen);
    return api_->Gacha().OpenUserCardPack({ToText(slot_index), /*return_reward=*/true});
  };
  const auto show = [this](const AwardItemsEvent& award) {
    routines_->StartRoutine(reveals_->Reveal(std::make_shared<AwardItemsEvent>(award)));
  };
  // The profile is taken now, before anything is sent; later it might already contain the award.
  const auto look = [=, this, before = PresentValue(repository_->LatestPlayerProfile())](const auto& error) {
    if (!before) std::rethrow_exception(error);
    return LookWhetherOpened(slot_index, *before, error);
  };
  // The order matters. The timer is cancelled before Catch() can turn the failure into a success,
  // and loading ends before the last wait for the profile, so that it does not cover the cards.
  return requests_->Send(Defer(open) | DoOnError([this](const auto&) { metrics_->CancelTimer(Metric::GachaOpen); }) |
                         Do(show) | ToUnit() | Catch(look) | UseLoadingCounter(*loading_) |
                         FlatMap([this](Unit) { return requests_->AwaitProfile(); }));
}

// If the profile does not come either, or the pack is opened only later, the player still sees what was in it.
Observable<Unit> PackRequests::LookWhetherOpened(int slot_index, const Shared<const PlayerProfile>& before,
                                                 const std::exception_ptr& error) {
  const auto is_opened = [slot_index](const Shared<const PlayerProfile>& profile) {
    const std::optional<GachaSlot>* const slot = At(profile->gacha_slots, slot_index);
    // Only a pack with an unlock time can be opened. If the slot is empty or holds a pack without
    // one, the pressed pack is gone.
    return !slot || !*slot || !(*slot)->unlocks_at;
  };
  // Held in lost_ and not in the returned stream, so it goes on after the request has failed.
  // First() lets it show the pack only once.
  lost_.SubscribeTo(repository_->LatestPlayerProfile() | Filter(is_opened) | First(),
                    [=, this](const Shared<const PlayerProfile>& after) { ShowLost(*before, *after); });
  return requests_->AwaitProfile() | Do([=, this](Unit) {
           // The pack is still there, so the first error is reported after all.
           if (!is_opened(*PresentValue(repository_->LatestPlayerProfile()))) std::rethrow_exception(error);
         });
}

void PackRequests::ShowLost(const PlayerProfile& before, const PlayerProfile& after) const {
  const std::optional<AwardItemsEvent> award = AwardBetween(before, after);
  if (award) {
    routines_->StartRoutine(reveals_->Reveal(std::make_shared<AwardItemsEvent>(*award)));
  } else {
    // More than the pack may have changed, so the player learns that it was opened, but not what
    // was in it.
    dialogs_->ShowDialog(MessageDialog("PACK_OPENED_TITLE", "PACK_OPENED_TEXT"));
  }
}

}  // namespace OrvikGames::Tamsic
