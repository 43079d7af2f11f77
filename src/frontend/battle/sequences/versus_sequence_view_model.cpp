/*
 * Drives the versus screen by turns with its animator. A new model lays out both teams and fires
 * the first trigger; the clips then call back to hide the loading screen, start the cards and
 * report the end. The cards run in a loop on a timer, one stage at a time, until neither side has
 * one left, and then a second trigger starts the decision. The steps share the stage counter and
 * the slot that holds the pending timer.
 */
#include "versus_sequence_view_model.h"

#include "engine/animation/animator.h"
#include "engine/particles/particle_system.h"
#include "engine/reactive/timing.h"
#include "engine/scene/links.h"
#include "engine/ui/text.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "frontend/battle/visuals/visual_databases.h"

#include "team_view.h"

namespace OrvikGames::Tamsic {

void VersusSequenceViewModel::ParticleSystemColourConfig::Describe(Fields<ParticleSystemColourConfig>& fields) {
  using Self = ParticleSystemColourConfig;
  fields("particleSystem", &Self::particle_system);
  fields("successColour", &Self::success_colour)("failureColour", &Self::failure_colour);
}

void VersusSequenceViewModel::Describe(Fields<VersusSequenceViewModel>& fields) {
  using Self = VersusSequenceViewModel;
  fields("playerTeamView", &Self::player_team_view_)("enemyTeamView", &Self::enemy_team_view_);
  fields("animator", &Self::animator_)("cardAnimDelay", &Self::card_anim_delay_);
  fields("initiativeResultText", &Self::initiative_result_text_)("colourMapping", &Self::colour_mapping_);
  fields("particleSystemColourConfigs", &Self::particle_system_colour_configs_);
}

void VersusSequenceViewModel::Declare(ComponentRules& rules) {
  using Self = VersusSequenceViewModel;
  rules.Operation("IntroTransitionFinished", &Self::IntroTransitionFinished);
  rules.Operation("StartCardAnims", &Self::StartCardAnims).Operation("StartFlowFinished", &Self::StartFlowFinished);
}

void VersusSequenceViewModel::Verify(IMistakes& mistakes) const {
  if (!animator_) return;
  // These have to match the names in Declare, through which the clips reach the methods.
  for (const char* const event : {"IntroTransitionFinished", "StartCardAnims", "StartFlowFinished"}) {
    animator_->ExpectEvent(mistakes, event);
  }
}

void VersusSequenceViewModel::OnModelChanged() {
  const VersusSequenceModel& model = *Model();
  // A timer still pending from the previous model would otherwise go on to count stages against
  // the new decks.
  next_card_.Clear();
  player_team_view_->LayoutTeamView(model.player_name_plate_model, model.player_deck, hide_trophies_);
  enemy_team_view_->LayoutTeamView(model.enemy_name_plate_model, model.enemy_deck, hide_trophies_);
  const bool is_good_news = model.player_goes_first;
  initiative_result_text_->SetLocalisedText(is_good_news ? "BATTLE_FIRST_TURN_YOU" : "BATTLE_FIRST_TURN_OPPONENT",
                                            {{"OpponentName", model.enemy_deck.player_name}});
  if (colour_mapping_) {
    initiative_result_text_->TextComponent().SetGradient(is_good_news ? colour_mapping_->success_text_gradient
                                                                      : colour_mapping_->failure_text_gradient);
  }
  for (const ParticleSystemColourConfig& config : particle_system_colour_configs_) {
    config.particle_system->SetColours({is_good_news ? config.success_colour : config.failure_colour});
  }
  animator_->SetTrigger("PlayVersusSequence");
}

void VersusSequenceViewModel::IntroTransitionFinished() {
  scene_loader_->HideLoadingScreen(MainSceneNames::battle);
}

void VersusSequenceViewModel::StartCardAnims() {
  // PlayNextCardAnim increments before it uses the stage, so the first card gets stage 1.
  initiative_stage_ = 0;
  if (Model()) PlayNextCardAnim();
}

void VersusSequenceViewModel::StartFlowFinished() {
  // The local Shared keeps the model alive while its delegate runs, even if that replaces the
  // model.
  if (const Shared<VersusSequenceModel> model = Model()) model->on_versus_sequence_finished();
}

// Lets one card per side fly in, waits, adds its initiative and calls itself again through the
// timer. With 3 and 2 bodyguards, and card objects for them all, stages 1 and 2 show two cards,
// stage 3 shows one, and stage 4 finds none and ends the loop.
void VersusSequenceViewModel::PlayNextCardAnim() {
  ++initiative_stage_;
  const bool has_player_card = player_team_view_->PlayNextTeamCardAnim(Model()->player_deck, initiative_stage_);
  // Both sides are asked before either answer is tested; joining the calls with || would skip the
  // enemy's card whenever the player has one.
  const bool has_enemy_card = enemy_team_view_->PlayNextTeamCardAnim(Model()->enemy_deck, initiative_stage_);
  if (!has_player_card && !has_enemy_card) {
    UpdateAnimTotals();
    return animator_->SetTrigger("PlayDecisionSequence");
  }
  const auto go_on = [this] {
    UpdateAnimTotals();
    PlayNextCardAnim();
  };
  // The slot lets OnDisable and a new model cancel the wait, which matters because the callback
  // uses this.
  next_card_.SubscribeTo(Timer(FromSeconds(card_anim_delay_), ClockKind::Game), go_on);
}

void VersusSequenceViewModel::UpdateAnimTotals() const {
  player_team_view_->UpdateAnimTotal(Model()->player_deck, initiative_stage_);
  enemy_team_view_->UpdateAnimTotal(Model()->enemy_deck, initiative_stage_);
}

}  // namespace OrvikGames::Tamsic
