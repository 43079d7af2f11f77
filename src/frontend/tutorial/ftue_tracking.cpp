/*
 * Keeps the list of complete stages from the latest profile while enabled, and on each press of
 * the button reports at most one action to the backend. The report goes straight to the API and
 * not through IFtueService, so it does not enter that service's set for this run.
 */
#include "ftue_tracking.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void FtueAction::Describe(Fields<FtueAction>& fields) {
  fields("action", &FtueAction::action)("associatedFtueStage", &FtueAction::associated_ftue_stage);
}

void FtueTracking::Describe(Fields<FtueTracking>& fields) {
  fields("actions", &FtueTracking::actions_);
}

void FtueTracking::OnEnable() {
  Button* const button = Object().GetComponent<Button>();
  // Without a button there is nothing to track, so the profile is not followed either.
  if (!button) return;
  repository_->PlayerProfile()
      .Subscribe(
          [this](const Shared<const PlayerProfile>& profile) { ftue_stages_complete_ = profile->ftue_stages_complete; })
      .AddTo(EnablePeriod());
  button->Clicked().Subscribe([this] { Track(); }).AddTo(EnablePeriod());
}

void FtueTracking::Track() {
  if (!ftue_stages_complete_) return;
  const auto is_open = [this](const FtueAction& action) { return !IsComplete(action.associated_ftue_stage); };
  const auto first = std::ranges::find_if(actions_, is_open);
  // If the action found is itself complete, the press reports nothing; later actions are not
  // tried.
  if (first == actions_.end() || IsComplete(first->action)) return;
  // The press may close the screen, and the report must go out all the same.
  api_->CompleteFtueStage(first->action, /*stage_skipped=*/false)
      .Subscribe([] {}, [](const std::exception_ptr&) {})
      .AddTo(Lifetime());
}

bool FtueTracking::IsComplete(const std::string& stage) const {
  // Reads the list without a check, so callers must first make sure that a profile has come, as
  // Track does.
  return std::ranges::count(*ftue_stages_complete_, stage) > 0;
}

}  // namespace OrvikGames::Tamsic
