/*
 * Plays the result screen of a battle. A new model sets the texts, colours and rewards at once,
 * and lays out hidden cards and places for skulls. AnimateNextCard then reveals one card and hooks
 * itself to the end of that card's animation, so the cards follow one another until the fan is
 * through. On its way, a card may send a skull, which flies to its place and makes the skull there
 * appear. Two cursors, current_card_ and current_skull_, run through the spawned objects and have
 * to be reset whenever those are made anew.
 */
#include "battle_end_sequence_view_model.h"

#include <utility>

#include "engine/animation/animator.h"
#include "engine/controls/button.h"
#include "engine/localisation/text_tables.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/links.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/battle/visuals/visual_databases.h"
#include "ui/controls/ui_path_follower.h"
#include "ui/mappings/id_mappings.h"

#include "bodyguard_defeated_view_model.h"
#include "card_fan.h"

namespace OrvikGames::Tamsic {
namespace {

void DestroyAll(std::vector<Ref<SceneObject>>& objects) {
  // The list is emptied before the first object goes, so it holds nothing that is already
  // destroyed.
  for (const Ref<SceneObject>& object : std::exchange(objects, {})) object->Destroy();
}

}  // namespace

void BattleEndSequenceViewModel::Describe(Fields<BattleEndSequenceViewModel>& fields) {
  using View = BattleEndSequenceViewModel;
  fields("resultText", &View::result_text_)("resultSubtitle", &View::result_subtitle_);
  fields("resultBanner", &View::result_banner_)("resultBannerOverlay", &View::result_banner_overlay_);
  fields("colourMapping", &View::colour_mapping_)("particleSystems", &View::particle_systems_);
  fields("victoryParticleColour", &View::victory_particle_colour_);
  fields("defeatParticleColour", &View::defeat_particle_colour_);
  fields("onwardsButton", &View::onwards_button_)("vpInfoButton", &View::vp_info_button_);
  fields("animator", &View::animator_)("cardLayout", &View::card_layout_)("cardTemplate", &View::card_template_);
  fields("skullLayout", &View::skull_layout_)("bodyguardSkullLayout", &View::bodyguard_skull_layout_);
  fields("bodyguardSkullTemplate", &View::bodyguard_skull_template_);
  fields("warlordSkullAnimator", &View::warlord_skull_animator_);
  fields("bodyguardSkullParticleTemplate", &View::bodyguard_skull_particle_template_);
  fields("warlordSkullParticleTemplate", &View::warlord_skull_particle_template_);
  fields("trophyLayout", &View::trophy_layout_)("trophyCount", &View::trophy_count_);
  fields("trophyFactionIcon", &View::trophy_faction_icon_)("factionIconMapping", &View::faction_icon_mapping_);
  fields("vpLayout", &View::vp_layout_)("vpCount", &View::vp_count_)("cardDeathLayout", &View::card_death_layout_);
  fields("defeatedCardContainer", &View::defeated_card_container_);
}

void BattleEndSequenceViewModel::Declare(ComponentRules& rules) {
  rules.Operation("IntroAnimFinished", &BattleEndSequenceViewModel::IntroAnimFinished);
}

void BattleEndSequenceViewModel::OnStart() {
  Forward(onwards_button_->Clicked(), &BattleEndSequenceModel::on_end_sequence_finished);
  Forward(vp_info_button_->Clicked(), &BattleEndSequenceModel::on_victory_point_info_clicked);
}

void BattleEndSequenceViewModel::OnModelChanged() {
  // Set after a defeat as well: the result shows in texts and colours, not in another trigger.
  animator_->SetTrigger("VictorySequence");
  ShowResult();
  SpawnFan();
  SpawnSkulls();
  ShowRewards();
  SpawnLostCards();
}

void BattleEndSequenceViewModel::ShowResult() const {
  const bool won = Model()->battle_won;
  result_text_->SetLocalisedText(won ? "BATTLE_VICTORY" : "BATTLE_DEFEAT");
  // With 2 of 4 bodyguards killed, a defeat shows the partial text with the value 2. A victory
  // over the same team shows the full one with 4, since the model then counts survivors as
  // defeated. The third text is for an enemy who had no bodyguards.
  const char* const subtitle = !won                            ? "BATTLE_END_PARTIAL_VICTORY"
                               : Model()->BodyguardCount() > 0 ? "BATTLE_END_FULL_VICTORY"
                                                               : "BATTLE_END_WARLORD_ONLY";
  result_subtitle_->SetLocalisedText(subtitle, {{"Value", Model()->DefeatedBodyguardCount()}});
  if (colour_mapping_) {
    const UIColourMapping& colours = *colour_mapping_;
    result_banner_->SetColour(won ? colours.victory_banner_colour : colours.defeat_banner_colour);
    result_banner_overlay_->SetColour(won ? colours.victory_overlay_banner_colour
                                          : colours.defeat_overlay_banner_colour);
  }
  for (const Ref<ParticleSystem>& particles : particle_systems_) {
    particles->SetColours({won ? victory_particle_colour_ : defeat_particle_colour_});
  }
}

void BattleEndSequenceViewModel::SpawnFan() {
  // The copies of the previous model have to go first, or the fan would hold more cards than the
  // model and the cursor would point at old ones.
  DestroyAll(spawned_card_game_objects_);
  current_card_ = 0;
  if (!card_template_ || !card_layout_) return;
  for (std::size_t count = Model()->cards_defeated.size(); count > 0; --count) {
    // One copy for each defeated card, so an index fits both lists. They are inactive so as to
    // take their places in the fan unseen until their turn comes.
    spawned_card_game_objects_.emplace_back(card_layout_->Object().AddCopy(*card_template_, {.active = false}));
  }
  // Comes after the loop, since the layout needs the full number of cards to spread them.
  card_layout_->Spread(spawned_card_game_objects_);
}

void BattleEndSequenceViewModel::SpawnSkulls() {
  DestroyAll(spawned_skull_game_objects_);
  current_skull_ = 0;
  skull_layout_->SetActive(Model()->show_skulls);
  const int count = Model()->BodyguardCount();
  // Against a lone warlord, the row of bodyguards is hidden altogether.
  bodyguard_skull_layout_->SetActive(count > 0);
  for (int index = 0; bodyguard_skull_template_ && bodyguard_skull_layout_ && index < count; ++index) {
    spawned_skull_game_objects_.emplace_back(bodyguard_skull_layout_->AddCopy(*bodyguard_skull_template_));
  }
  // Takes back a Spawn that may be left from the previous model, so that it cannot follow the
  // Reset and show the warlord's skull too early.
  warlord_skull_animator_->ResetTrigger("Spawn");
  warlord_skull_animator_->SetTrigger("Reset");
}

void BattleEndSequenceViewModel::ShowRewards() const {
  const BattleEndSequenceModel& model = *Model();
  const auto show = [this](const Ref<LocalisedText>& text, const std::optional<int>& earned) {
    // Gains get a plus, while the sign of a loss is left to the formatted number: 12 becomes +12,
    // and 0 becomes +0. Without a value the old text stays, but then its layout is hidden.
    if (earned) text->SetUnlocalisedText((*earned < 0 ? "" : "+") + texts_->Amount(*earned));
  };
  // Tests whether there is a value, not whether it differs from 0, so a battle that earned 0
  // trophies still shows them.
  trophy_layout_->SetActive(model.trophies_earned && !model.hide_trophies);
  show(trophy_count_, model.trophies_earned);
  trophy_faction_icon_->Object().SetActive(model.faction != Faction::Invalid);
  if (faction_icon_mapping_) {
    trophy_faction_icon_->SetSprite(faction_icon_mapping_->GetIconForObjectiveId(NameOf(model.faction)));
  }
  vp_layout_->SetActive(model.vp_earned.has_value());
  show(vp_count_, model.vp_earned);
  vp_info_button_->Object().SetActive(model.has_victory_point_info_popup);
}

void BattleEndSequenceViewModel::SpawnLostCards() {
  DestroyAll(spawned_lost_card_game_objects_);
  // Decides about visibility alone; the cards below are made even if the layout is hidden.
  card_death_layout_->SetActive(Model()->show_defeated_cards && !Model()->cards_lost.empty());
  if (!card_template_ || !defeated_card_container_) return;
  for (const BattleEndSequenceModel::BasicCardData& lost : Model()->cards_lost) {
    SceneObject& card = defeated_card_container_->AddCopy(*card_template_);
    spawned_lost_card_game_objects_.emplace_back(card);
    // These cards take no part in the chain of the fan, so they skip the animation and appear in
    // their final state.
    const BodyguardDefeatedModel shown = {
        .bodyguard_id = lost.id, .defeated = lost.defeated, .skip_animation = true, .ally = true};
    if (auto* const view = card.GetComponent<BodyguardDefeatedViewModel>()) {
      view->SetModel(std::make_shared<BodyguardDefeatedModel>(shown));
    }
  }
}

void BattleEndSequenceViewModel::AnimateNextCard() {
  // The end of the chain, and also the way out when no fan could be made.
  if (current_card_ >= spawned_card_game_objects_.size()) return;
  const BattleEndSequenceModel::BasicCardData& data = Model()->cards_defeated[current_card_];
  // The cursor moves on before the view gets its model. Should the animation finish within
  // SetModel, the next call takes the next card and not this one again.
  const Ref<SceneObject> card = spawned_card_game_objects_[current_card_++];
  card->SetActive(true);
  auto* const view = card->GetComponent<BodyguardDefeatedViewModel>();
  if (!view) return;
  const auto model = std::make_shared<BodyguardDefeatedModel>();
  model->bodyguard_id = data.id;
  model->defeated = data.defeated;
  model->on_bodyguard_anim_finished += [this] { AnimateNextCard(); };
  if (Model()->show_skulls) {
    // Card and flag are captured by value, since the skull is sent after this method has returned.
    // Without skulls in the battle nothing is hooked up, and the card merely plays its animation.
    model->on_spawn_skull += [this, card, is_warlord = data.warlord] { SendSkull(*card, is_warlord); };
  }
  // Comes last, so that the callbacks are in place before the view can start to animate.
  view->SetModel(model);
}

// Takes its place at once, since the next skull may be on its way before this one has arrived.
void BattleEndSequenceViewModel::SendSkull(const SceneObject& card, bool is_warlord) {
  // The warlord has a single place of its own and leaves the cursor of the bodyguards alone.
  if (is_warlord) return Fly(warlord_skull_particle_template_, card, warlord_skull_animator_);
  // A skull for which there is no place left is dropped.
  if (current_skull_ >= spawned_skull_game_objects_.size()) return;
  const Ref<SceneObject>& place = spawned_skull_game_objects_[current_skull_++];
  Fly(bodyguard_skull_particle_template_, card, Ref(place->GetComponent<Animator>()));
}

void BattleEndSequenceViewModel::Fly(const Shared<const Template>& skull, const SceneObject& card,
                                     const Ref<Animator>& place) {
  UIPathFollower* const flight =
      skull ? UIPathFollower::SpawnTemplate(*skull, Object(), card.WorldPosition(), place->Object().WorldPosition(),
                                            /*destroy_on_complete=*/true)
            : nullptr;
  if (!flight) return;
  // The skull at the place appears just as the flying one is about to vanish, so that one seems to
  // become the other. The place is captured by value because the flight outlasts this call.
  flight->on_pre_destroy += [place] {
    // A Reset that is still pending would hide the skull again right after its Spawn.
    place->ResetTrigger("Reset");
    place->SetTrigger("Spawn");
  };
}

}  // namespace OrvikGames::Tamsic
