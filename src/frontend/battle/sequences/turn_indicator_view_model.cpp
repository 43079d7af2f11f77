/*
 * Fades one indicator in while the other fades out. Whether an indicator's object is active
 * decides if it needs a fade-out, so no turn is stored here.
 */
#include "frontend/battle/sequences/turn_indicator_view_model.h"

#include "engine/animation/animation.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void TurnIndicatorViewModel::Describe(Fields<TurnIndicatorViewModel>& fields) {
  using Self = TurnIndicatorViewModel;
  fields("playerTurnIndicator", &Self::player_turn_indicator_)("enemyTurnIndicator", &Self::enemy_turn_indicator_);
  fields("fadeInClip", &Self::fade_in_clip_)("fadeOutClip", &Self::fade_out_clip_)("idleClip", &Self::idle_clip_);
}

void TurnIndicatorViewModel::SetTurnIndicator(bool is_player_turn) const {
  PlayAnimation(player_turn_indicator_, is_player_turn);
  PlayAnimation(enemy_turn_indicator_, !is_player_turn);
}

void TurnIndicatorViewModel::DisableAllTurnIndicators() const {
  // Hides both at once, without a clip, so the next SetTurnIndicator plays only a fade-in.
  player_turn_indicator_->Object().SetActive(false);
  enemy_turn_indicator_->Object().SetActive(false);
}

void TurnIndicatorViewModel::PlayAnimation(const Ref<Animation>& player, bool active) const {
  if (active) {
    player->Object().SetActive(true);
    player->PlayClip(fade_in_clip_);
    // Queued rather than played, so that it does not cut the fade-in short.
    player->QueueClip(idle_clip_);
  } else if (player->Object().IsActive()) {
    player->PlayClip(fade_out_clip_);
  }
}

}  // namespace OrvikGames::Tamsic
