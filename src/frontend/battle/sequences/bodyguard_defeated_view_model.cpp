/*
 * Shows one card and passes the events of its clips on to the model's listeners. OnModelChanged
 * sets the picture and the strike and chooses the animator's trigger; the clips then call the
 * operations registered in Declare. The two that report an end test defeated in opposite ways, so
 * just one of them speaks for a given model.
 */
#include "bodyguard_defeated_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/animation/animator.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void BodyguardDefeatedViewModel::Describe(Fields<BodyguardDefeatedViewModel>& fields) {
  using View = BodyguardDefeatedViewModel;
  fields("animator", &View::animator_)("characterImage", &View::character_image_);
  fields("enemyStrike", &View::enemy_strike_)("allyStrike", &View::ally_strike_);
}

void BodyguardDefeatedViewModel::Declare(ComponentRules& rules) {
  rules.Operation("IntroAnimFinished", &BodyguardDefeatedViewModel::IntroAnimFinished)
      .Operation("DefeatedAnimFinished", &BodyguardDefeatedViewModel::DefeatedAnimFinished)
      .Operation("SpawnSkull", &BodyguardDefeatedViewModel::SpawnSkull);
}

void BodyguardDefeatedViewModel::OnModelChanged() {
  const BodyguardDefeatedModel& model = *Model();
  character_image_->SetAsset(model.bodyguard_id, AssetType::CharacterImage);
  enemy_strike_->SetActive(!model.ally);
  ally_strike_->SetActive(model.ally);
  // Here the trigger's name carries the outcome, so neither "Defeated" nor "StartAnim" is set.
  if (model.skip_animation) return animator_->SetTrigger(model.defeated ? "SkipAnimDefeated" : "SkipAnim");
  // Set before the trigger, so that the transition it starts already finds the right value.
  animator_->SetBool("Defeated", model.defeated);
  animator_->SetTrigger("StartAnim");
}

void BodyguardDefeatedViewModel::IntroAnimFinished() {
  // A defeated card stays silent here and reports from DefeatedAnimFinished, or its listeners
  // would be called too early.
  if (Model() && !Model()->defeated) Model()->on_bodyguard_anim_finished();
}

void BodyguardDefeatedViewModel::DefeatedAnimFinished() {
  if (Model() && Model()->defeated) Model()->on_bodyguard_anim_finished();
}

void BodyguardDefeatedViewModel::SpawnSkull() {
  if (Model()) Model()->on_spawn_skull();
}

}  // namespace OrvikGames::Tamsic
