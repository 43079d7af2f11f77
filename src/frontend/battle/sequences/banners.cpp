/*
 * Fills and plays the short banners of a battle, such as those for a turn, a deployment, a
 * surrender or a timeout. A model takes what it needs from the team's data, and setting it on its
 * view sets the texts and starts a clip. Two banners last longer than one clip: that of the
 * opponent's turn stays until Dismiss is called, and that of a deployment is shown by one model
 * and hidden by a later one.
 */
#include "frontend/battle/sequences/banners.h"

#include "battle/connection/state/battle_state.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/plates/name_plate_view_model.h"

namespace OrvikGames::Tamsic {

YourTurnModel::YourTurnModel(const TeamData& team, bool is_player)
    : name_plate(std::make_shared<NamePlateModel>("", team.customisations)), is_player(is_player) {
  // The plate's model has just been made for this banner, so no other plate loses its title.
  name_plate->player_title.clear();
}

// Null means that nobody is deploying, and makes the view hide the banner.
TeamDeployingModel::TeamDeployingModel(const TeamData* team)
    : player_name(team ? team->name : ""), deploying(team != nullptr) {}

TeamSurrenderedModel::TeamSurrenderedModel(const TeamData& team) : player_name(team.name) {}

MoveTimeoutModel::MoveTimeoutModel(const TeamData& team, bool is_player) : team_name(team.name), is_player(is_player) {}

void YourTurnViewModel::Describe(Fields<YourTurnViewModel>& fields) {
  fields.Inherit<BannerViewModel>();
  fields("namePlate", &YourTurnViewModel::name_plate_)("turnText", &YourTurnViewModel::turn_text_);
  fields("enemyClip", &YourTurnViewModel::enemy_clip_);
}

void YourTurnViewModel::OnModelChanged() {
  name_plate_->SetModel(Model()->name_plate);
  turn_text_->SetLocalisedText(Model()->is_player ? "BATTLE_YOUR_TURN" : "BATTLE_ENEMY_TURN");
  Play(Model()->is_player ? "" : enemy_clip_);
}

void OpponentsTurnViewModel::Describe(Fields<OpponentsTurnViewModel>& fields) {
  fields.Inherit<BannerViewModel>();
  fields("animInClip", &OpponentsTurnViewModel::anim_in_clip_);
  fields("animOutClip", &OpponentsTurnViewModel::anim_out_clip_);
}

void OpponentsTurnViewModel::OnModelChanged() {
  // Has to be cleared for each new model; otherwise a banner that was dismissed once could not be
  // dismissed again, and its clip for leaving would not play.
  is_dismissed_ = false;
  Play(anim_in_clip_);
}

void OpponentsTurnViewModel::Dismiss() {
  // The first call sets the flag and plays the clip; further calls find it set and do not start
  // the clip anew.
  if (!std::exchange(is_dismissed_, true)) Play(anim_out_clip_);
}

bool OpponentsTurnViewModel::IsPlaying() const {
  // Until it is dismissed, the banner counts as playing for as long as it is active, even when its
  // first clip is over. After that, the clip for leaving decides.
  return is_dismissed_ ? BannerViewModel::IsPlaying() : IsActiveAndEnabled();
}

void TeamDeployingViewModel::Describe(Fields<TeamDeployingViewModel>& fields) {
  fields.Inherit<BannerViewModel>();
  fields("nameText", &TeamDeployingViewModel::name_text_);
  fields("showAnim", &TeamDeployingViewModel::show_anim_)("hideAnim", &TeamDeployingViewModel::hide_anim_);
}

void TeamDeployingViewModel::OnModelChanged() {
  const bool deploying = Model()->deploying;
  // The text is left alone when hiding, since the name may be empty then and the old text is still
  // in view while the banner leaves.
  if (deploying) name_text_->SetLocalisedText("BATTLE_OPPONENT_DEPLOYING", {{"Name", Model()->player_name}});
  // Stores the new state and compares it with the old one. Two models in a row that deploy play
  // the clip once; the second changes the name and finishes at once.
  if (std::exchange(currently_showing_, deploying) == deploying) return Finish();
  Play(deploying ? show_anim_ : hide_anim_);
}

void TeamSurrenderedViewModel::Describe(Fields<TeamSurrenderedViewModel>& fields) {
  fields.Inherit<BannerViewModel>();
  fields("nameText", &TeamSurrenderedViewModel::name_text_);
}

void TeamSurrenderedViewModel::OnModelChanged() {
  name_text_->SetLocalisedText("BATTLE_OPPONENT_SURRENDERED", {{"Name", Model()->player_name}});
  Play();
}

void MoveTimeoutViewModel::Describe(Fields<MoveTimeoutViewModel>& fields) {
  fields.Inherit<BannerViewModel>();
  fields("timeoutText", &MoveTimeoutViewModel::timeout_text_);
}

void MoveTimeoutViewModel::OnModelChanged() {
  if (Model()->is_player) {
    timeout_text_->SetLocalisedText("OUT_OF_TIME");
  } else {
    timeout_text_->SetLocalisedText("OPPONENT_OUT_OF_TIME", {{"Opponent", Model()->team_name}});
  }
  Play();
}

}  // namespace OrvikGames::Tamsic
