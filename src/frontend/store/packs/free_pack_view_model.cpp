/*
 * Draws a free pack from its model: a countdown while it is locked, an animation for its state and
 * a button whose click goes to the model. The parts and the means to show them come from its
 * bases.
 */
#include "free_pack_view_model.h"

#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "foundation/views/state_animations.h"
#include "ui/controls/configurable_button.h"
#include "ui/controls/localised_timestamp.h"

namespace OrvikGames::Tamsic {
namespace {

FreePackAnimState AnimationFor(FreePackState state) {
  switch (state) {
    case FreePackState::Open:
      return FreePackAnimState::Open;
    case FreePackState::Unavailable:
      return FreePackAnimState::Unavailable;
    default:
      return FreePackAnimState::Locked;
  }
}

}  // namespace

void FreePackViewModel::OnStart() {
  // The override takes the place of the base's start, so that has to be called by hand.
  ReturningPackView::OnStart();
  Forward(open_button_->Clicked(), &FreePackModel::on_clicked);
}

void FreePackViewModel::OnModelChanged() {
  const FreePackModel& pack = *Model();
  // A deadline that is missing or has passed shows no countdown, even while the state is still
  // Locked.
  const bool counts_down = pack.state == FreePackState::Locked && pack.deadline > clock_->Now();
  CountDownTo(counts_down ? pack.deadline : std::nullopt);
  countdown_->Object().SetActive(counts_down);
  ShowState(AnimationFor(pack.state), pack.state == FreePackState::Open);
  Object().SetActive(pack.enabled);
}

}  // namespace OrvikGames::Tamsic
