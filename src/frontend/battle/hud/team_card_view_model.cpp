/*
 * Plays the dealing or taking back of one card and reports the end of it once for each model.
 * OnModelChanged starts Play, or goes straight to AnimationFinished if nothing can be played.
 */
#include "frontend/battle/hud/team_card_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void TeamCardViewModel::Describe(Fields<TeamCardViewModel>& fields) {
  using Self = TeamCardViewModel;
  fields("cardBack", &Self::card_back_)("animationComponent", &Self::animation_component_);
  fields("showAnim", &Self::show_anim_)("hideAnim", &Self::hide_anim_);
  fields("perCardAnimDelay", &Self::per_card_anim_delay_);
}

void TeamCardViewModel::OnModelChanged() {
  const TeamCardModel& card = *Model();
  // Stopping the routine keeps it from reporting, so the earlier model's delegate is saved here
  // and called last, when the new state is complete.
  const Delegate<> earlier = std::exchange(on_finished_, card.on_card_animation_finished);
  routine_.Stop();
  card_back_->SetAsset(card.card_asset_id, AssetType::CardSleeve);
  clip_ = card.showing ? show_anim_ : hide_anim_;
  if (clip_ && animation_component_ && IsActiveAndEnabled()) {
    // With 5 cards and 0.1 s each, card 4 is dealt after 0.4 s but taken back after 0.
    const int order = card.showing ? card.card_index : card.num_of_cards - 1 - card.card_index;
    animation_component_->Stop();
    // Holds the first pose during the delay, which would otherwise show the previous one.
    animation_component_->Sample(*clip_, 0);
    routine_ = Routines().Start(Play(FromSeconds(per_card_anim_delay_ * static_cast<float>(order))));
  } else {
    AnimationFinished();
  }
  earlier();
}

Routine TeamCardViewModel::Play(Duration delay) {
  co_await WaitFor(delay, ClockKind::Game);
  animation_component_->PlayClip(clip_);
  co_await Until([this] { return !animation_component_->HasClipToFinish(); });
  AnimationFinished();
}

// The pose is the last one also if the clip was cut short.
void TeamCardViewModel::AnimationFinished() {
  if (clip_) animation_component_->Sample(*clip_, clip_->length);
  // Emptied before the call, so that OnDisable cannot report the same model again.
  std::exchange(on_finished_, {})();
}

}  // namespace OrvikGames::Tamsic
