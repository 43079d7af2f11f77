/*
 * Shows the pack that is earned with kills: a countdown while it is locked, the progress once it
 * is not, and an animation for the state. Each change of the model goes through all of these in
 * turn.
 */
#include "frontend/store/packs/kill_pack_view_model.h"

#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/state_animations.h"
#include "ui/controls/progress_bar.h"

namespace OrvikGames::Tamsic {
namespace {

KillPackAnimState AnimationFor(KillPackState state) {
  switch (state) {
    case KillPackState::Locked:
      return KillPackAnimState::Locked;
    case KillPackState::Open:
      return KillPackAnimState::Open;
    case KillPackState::Unlocked:
      return KillPackAnimState::Unlocked;
    default:
      // A state without a look of its own is shown as loading.
      return KillPackAnimState::Loading;
  }
}

}  // namespace

void KillPackViewModel::Describe(Fields<KillPackViewModel>& fields) {
  fields.Inherit<ReturningPackView>()("progressText", &KillPackViewModel::progress_text_);
  fields("progressBar", &KillPackViewModel::progress_bar_);
}

void KillPackViewModel::OnModelChanged() {
  const auto& [state, deadline, player_kills, target_kills] = *Model();
  // Only a locked pack has something to wait for; the others pass no deadline.
  CountDownTo(state == KillPackState::Locked ? deadline : std::nullopt);
  if (state == KillPackState::Open || state == KillPackState::Unlocked) {
    progress_text_->SetUnlocalisedText(Format("{0}/{1}", player_kills, target_kills));
    // 3 kills of 10 give "3/10" and a bar at 0.3; the casts keep the fraction.
    progress_bar_->SetProgress(static_cast<float>(player_kills) / static_cast<float>(target_kills));
  }
  ShowState(AnimationFor(state), state == KillPackState::Open);
}

}  // namespace OrvikGames::Tamsic
