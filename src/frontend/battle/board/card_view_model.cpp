/*
 * Draws a card from its model and plays what happens to it between one model and the next.
 * SetModel draws at once, while TransitionToModel runs the animated steps in order and draws at
 * the end. Those steps find out what is new by comparing the coming model with model_, which
 * therefore stays the old one until Draw replaces it. Effects, overlays, pop-ups and movements are
 * left to other components, whose routines are run and awaited here. Pointer input tints the
 * picture, and the trait button opens an explanation.
 */
#include "frontend/battle/board/card_view_model.h"

#include <algorithm>
#include <ranges>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/controls/event_trigger.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/space/collider.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/board/attack_preview_view_model.h"
#include "frontend/battle/board/card_interaction_visualiser.h"
#include "frontend/battle/board/trait_icon_mesh.h"
#include "frontend/battle/models/card_attack_visualisation_options.h"
#include "frontend/battle/visuals/trait_visual_line.h"
#include "frontend/battle/visuals/visual_databases.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "ui/mappings/id_mappings.h"

#include "card_effects.h"
#include "card_overlays.h"
#include "stat_change_pop_ups.h"

namespace OrvikGames::Tamsic {
namespace {

// They lie over the picture, as strong as their alpha.
constexpr Colour pressed_tint = {0.1f, 0.1f, 0.1f, 0.3f}, released_tint = {1, 1, 1, 0};

// Caps what ExplainTraits hands on: of three active traits it takes the first two.
constexpr std::size_t shown_trait_count = 2;

}  // namespace

void CardViewModel::Describe(Fields<CardViewModel>& fields) {
  using Self = CardViewModel;
  fields("cardMini", &Self::card_mini_)("cardMiniRenderer", &Self::card_mini_renderer_);
  fields("cardMiniMesh", &Self::card_mini_mesh_)("standardCardMesh", &Self::standard_card_mesh_);
  fields("warlordCardMesh", &Self::warlord_card_mesh_)("bossCardMesh", &Self::boss_card_mesh_);
  fields("rarityColours", &Self::rarity_colours_)("wounds", &Self::wounds_)("cardHpText", &Self::card_hp_text_);
  fields("attackTypeVisualisation", &Self::attack_type_visualisation_);
  fields("attackFigures", &Self::attack_figures_)("meleeFigure", &Self::melee_figure_);
  fields("rangedFigure", &Self::ranged_figure_)("psychicFigure", &Self::psychic_figure_);
  fields("cardAttackVisualisationOptions", &Self::card_attack_visualisation_options_);
  fields("brokenStateOverlay", &Self::broken_state_overlay_)("killSkullImage", &Self::kill_skull_image_);
  fields("bodyguardSkullSprite", &Self::bodyguard_skull_sprite_)("warlordSkullSprite", &Self::warlord_skull_sprite_);
  fields("primaryTraitIconMesh", &Self::primary_trait_icon_mesh_);
  fields("secondaryTraitIconMesh", &Self::secondary_trait_icon_mesh_)("traitButton", &Self::trait_button_);
  fields("tertiaryTraitIconMesh", &Self::tertiary_trait_icon_mesh_);
  fields("topEdge", &Self::top_edge_)("bottomEdge", &Self::bottom_edge_);
  fields("statChangePopUps", &Self::stat_change_pop_ups_);
}

// OnAwake, Effects() and Overlays() dereference these components without a check, so they must
// stay required.
void CardViewModel::Declare(ComponentRules& rules) {
  rules.Needs<EventTrigger>().Needs<CardEffects>().Needs<CardOverlays>();
}

void CardViewModel::OnAwake() {
  EventTrigger& pointer = *Object().GetComponent<EventTrigger>();
  pointer.On(PointerEvent::Kind::Click).Subscribe([this] { Click(); }).AddTo(Lifetime());
  pointer.On(PointerEvent::Kind::Down).Subscribe([this] { OnPointerDown(); }).AddTo(Lifetime());
  pointer.On(PointerEvent::Kind::Up).Subscribe([this] { OnPointerUp(); }).AddTo(Lifetime());
  // Like the pointer subscriptions above, this one is tied to the lifetime of the card, because
  // the lambda holds a bare this.
  trait_button_->Clicked().Subscribe([this] { ExplainTraits(); }).AddTo(Lifetime());
}

// A transition still under way is stopped first, or it would later draw its own, older model over
// this one. The preview is started but not waited for.
void CardViewModel::SetModel(Shared<const CardModel> model) {
  transition_.Stop();
  ShowAttackPreview(*model);
  Draw(std::move(model));
}

void CardViewModel::Draw(Shared<const CardModel> model) {
  // The picture is requested only when the card becomes another one. This reads the old model, so
  // it must come before model_ is replaced, and model_ must point to a model even on the first
  // call.
  if (model->id != model_->id) card_mini_->SetAsset(model->id, AssetType::CharacterImage);
  model_ = std::move(model);
  const CardModel& card = *model_;
  card_mini_mesh_->SetSprite(card.is_event_warlord ? boss_card_mesh_
                             : card.is_warlord     ? warlord_card_mesh_
                                                   : standard_card_mesh_);
  if (rarity_colours_) card_mini_mesh_->SetColour(rarity_colours_->GetColourForId(NameOf(card.rarity)));
  wounds_->SetActive(!card.IsDefeated());
  card_hp_text_->SetText(Format("{0}", card.wounds));
  ShowAttackFigure(card);
  kill_skull_image_->Object().SetActive(card.will_reward_skulls);
  kill_skull_image_->SetSprite(card.is_warlord ? warlord_skull_sprite_ : bodyguard_skull_sprite_);
  // These two read model_ and not a parameter, so they must follow its replacement.
  ShowDefeat();
  ShowTraits();
}

// Takes the card as a parameter because Transition calls it with the coming model, while model_ is
// still the old one. The three separate figures are seen only if no attack type is current and the
// card is not defeated.
void CardViewModel::ShowAttackFigure(const CardModel& card) const {
  const auto& options = card_attack_visualisation_options_;
  if (options) attack_type_visualisation_->UpdateUI(card, *options);
  attack_figures_->SetActive(card.current_attack_type == AttackType::Invalid && !card.IsDefeated());
  melee_figure_->SetText(Format("{0}", card.melee));
  ranged_figure_->SetText(Format("{0}", card.ranged));
  psychic_figure_->SetText(Format("{0}", card.psychic));
}

void CardViewModel::ShowDefeat() {
  const bool is_defeated = model_->IsDefeated();
  // If the overlay already agrees with the model, nothing is done, so drawing a defeated card
  // again does not repeat the sound. Without an overlay, the picture keeps its colour and there is
  // no sound either.
  if (!broken_state_overlay_ || broken_state_overlay_->IsActive() == is_defeated) return;
  broken_state_overlay_->SetActive(is_defeated);
  card_mini_renderer_->OwnMaterial().Set("_Desaturate", is_defeated ? 1.f : 0.f);
  if (is_defeated) audio_service_->TriggerEvent("battle_card_limbo");
}

void CardViewModel::ShowTraits() {
  const std::vector<TraitModel> traits = model_->ActiveTraitsByLevel();
  const auto show = [&](TraitIconMesh& icon, std::size_t place) {
    // Places beyond the end of the list are hidden: with one active trait, place 0 is shown and
    // places 1 and 2 are not.
    icon.Object().SetActive(place < traits.size());
    if (place < traits.size()) icon.SetTrait(traits[place].asset_id, traits[place].mesh_id);
  };
  show(*primary_trait_icon_mesh_, 0);
  show(*secondary_trait_icon_mesh_, 1);
  show(*tertiary_trait_icon_mesh_, 2);
}

void CardViewModel::ExplainTraits() {
  std::vector<ExplainedTrait> traits;
  for (const TraitModel& trait : model_->ActiveTraitsByLevel() | std::views::take(shown_trait_count)) {
    traits.push_back({trait.id, model_->trait_description_params.ValueOr(trait.id, {})});
  }
  if (!traits.empty() && card_viewer_service_) card_viewer_service_->ShowTraitDisplayScreen(traits, /*battle=*/true);
}

// --- What happens to it

Routine CardViewModel::Play(Routine routine) {
  // Of a card that nobody sees, there is nothing to wait for.
  if (!IsActiveAndEnabled()) co_return;
  // The routine is started among the card's own routines and then awaited, so the caller goes on
  // only when it is over.
  const RoutineHandle playing = Routines().Start(std::move(routine));
  co_await playing;
}

// Only one transition runs at a time. A new one stops the one before, whose remaining steps and
// final Draw are dropped. An inactive card skips the animation and is drawn in its new state at
// once.
Routine CardViewModel::TransitionToModel(Shared<const CardModel> new_model, bool process_ready) {
  transition_.Stop();
  if (!IsActiveAndEnabled()) {
    Draw(std::move(new_model));
    co_return;
  }
  const RoutineHandle transition = Routines().Start(Transition(std::move(new_model), process_ready));
  // Kept so that SetModel or the next transition can stop this one while it is awaited below.
  transition_ = transition;
  co_await transition;
}

// The order matters: each step ends before the next begins, and Draw comes last because the steps
// before it still need the old model_ to compare with. If this is stopped halfway, model_ stays
// old, and the next transition compares with that again.
Routine CardViewModel::Transition(Shared<const CardModel> new_model, bool process_ready) {
  ShowAttackFigure(*new_model);
  co_await ShowAttackPreview(*new_model);
  co_await ShowActiveEffect(new_model->active_effect);
  co_await ShowAttack(*new_model);
  if (process_ready) co_await ShowLastReady(*new_model);
  co_await Overlays().TransitionToModel(new_model);
  co_await ShowStatChanges(*new_model);
  Draw(std::move(new_model));
}

RoutineHandle CardViewModel::ShowAttackPreview(const CardModel& new_model) {
  if (!IsActiveAndEnabled()) return {};
  // The exchange stores the new direction and compares the one before it in a single step, so a
  // direction is previewed once until it changes. An inactive card returns earlier and stores
  // nothing, which leaves the direction still to be shown when the card is active again.
  if (std::exchange(shown_direction_, new_model.attack_direction) == new_model.attack_direction) return {};
  return GetInteractionVisualiser()->ShowAttackPreview(new_model.attack_direction);
}

Routine CardViewModel::ShowActiveEffect(Shared<const ActiveEffectModel> effect) {
  const std::string_view shown = model_->active_effect ? std::string_view(model_->active_effect->uid) : "";
  // The uid tells whether an effect is new. One that the old model already had, or one without a
  // uid, is not played.
  if (!effect || effect->uid.empty() || effect->uid == shown) co_return;
  const std::vector<Ref<CardViewModel>> targets = LocateCards(card_locator_, effect->targets);
  // An effect may carry both a trait and a status effect. The trait then plays to its end before
  // the status effect begins, with the same targets.
  if (effect->trait && !effect->trait->id.empty()) co_await Effects().ActivateTrait(*effect->trait, targets);
  const auto& status_effect = effect->status_effect;
  if (!status_effect || status_effect->id.empty()) co_return;
  co_await Effects().ActivateStatusEffect(status_effect->overlay_id, targets, status_effect->animation_trigger);
}

// Target positions are read when the attack starts, so a target that moves afterwards is not
// followed.
RoutineHandle CardViewModel::ShowAttack(const CardModel& new_model) {
  const Shared<const CardAttack>& attack = new_model.last_attack;
  if (!IsNews(model_->last_attack, attack)) return {};
  std::vector<Vec3> positions;
  for (const Ref<CardViewModel>& target : LocateCards(card_locator_, attack->target_array)) {
    positions.push_back(target->Position());
  }
  return GetInteractionVisualiser()->ShowAttack(attack->attack_type, std::move(positions), attack->attack_visual_id);
}

// This is no coroutine: it compares with model_ right at the call and passes on either the routine
// of the effects or an empty one.
Routine CardViewModel::ShowLastReady(const CardModel& new_model) {
  const Shared<const LastReady>& ready = new_model.last_ready;
  if (!IsNews(model_->last_ready, ready)) return {};
  return Effects().ShowReady({{ready->type, ready->amount}}, ready->team_index, std::nullopt, ready_renderer_);
}

Routine CardViewModel::ShowStatChanges(const CardModel& new_model) {
  static constexpr std::pair<const char*, int CardModel::*> stats[] = {{"wounds", &CardModel::wounds},
                                                                       {"melee", &CardModel::melee},
                                                                       {"ranged", &CardModel::ranged},
                                                                       {"psychic", &CardModel::psychic}};
  std::vector<StatChange> changes;
  for (const auto& [id, stat] : stats) {
    // Values below zero count as zero. Wounds going from 3 to -2 are shown as 3 to 0, and going
    // from -1 to 0 is no change at all.
    const int before = std::max((*model_).*stat, 0), now = std::max(new_model.*stat, 0);
    if (before != now) changes.push_back({id, before, now});
  }
  return changes.empty() ? Routine() : AnimateStatChanges(std::move(changes));
}

// Rarity, rank and side come from model_, so the arriving card must have been given its model
// before this is called.
Routine CardViewModel::ShowArrival() {
  const RoutineHandle shown =
      GetInteractionVisualiser()->ShowArrival(model_->rarity, model_->is_warlord, model_->is_player_team);
  co_await shown;
}

Routine CardViewModel::ShowKill() {
  const RoutineHandle shown = GetInteractionVisualiser()->ShowKill(model_->is_warlord, model_->is_player_team);
  co_await shown;
}

Routine CardViewModel::ShowReady(MultiplierChanges changes, int team_index, std::optional<TraitModel> trait) {
  // Play ends without starting the routine if the card is inactive. The calls below rely on the
  // same check.
  return Play(Effects().ShowReady(std::move(changes), team_index, std::move(trait), ready_renderer_));
}

Routine CardViewModel::TraitActivatedAnim(TraitModel trait, std::vector<Ref<CardViewModel>> targets) {
  return Play(Effects().ActivateTrait(std::move(trait), std::move(targets)));
}

Routine CardViewModel::StatusEffectActivatedAnim(StatusEffect status_effect, std::vector<Ref<CardViewModel>> targets,
                                                 std::string animation_trigger) {
  return Play(Effects().ActivateStatusEffect(status_effect, std::move(targets), std::move(animation_trigger)));
}

Routine CardViewModel::SpawnTraitEffect(Shared<const Template> effect_template, float delay,
                                        std::optional<float> block_time, bool attach) {
  return Play(Effects().Spawn(std::move(effect_template), delay, block_time, attach));
}

Routine CardViewModel::AnimateStatChanges(std::vector<StatChange> stat_changes) {
  return Play(stat_change_pop_ups_->AnimateStatChanges(std::move(stat_changes), GetInteractionVisualiser()));
}

// Removes the overlays alone. Effects and pop-ups that are playing are not stopped by this.
void CardViewModel::ClearEffects() {
  Overlays().Clear();
}

CardEffects& CardViewModel::Effects() const {
  return *Object().GetComponent<CardEffects>();
}

CardOverlays& CardViewModel::Overlays() const {
  return *Object().GetComponent<CardOverlays>();
}

Ref<CardInteractionVisualiser> CardViewModel::GetInteractionVisualiser() const {
  return Object().GetComponent<CardInteractionVisualiser>();
}

Vec3 CardViewModel::Position() const {
  return Object().WorldPosition();
}

Vec3 CardViewModel::GetTraitLinePosition(TraitLineTarget line_target, int source_team_index) const {
  return TraitVisualLine::GetPosition(GetTraitLinePlace(line_target, source_team_index));
}

// Falls back on the card itself if the wanted part is missing or hidden, so a line has somewhere
// to go in either case. A line to the wounds of a defeated card ends at the card, because Draw has
// hidden wounds_.
SceneObject& CardViewModel::GetTraitLinePlace(TraitLineTarget line_target, int source_team_index) const {
  const auto place = [&]() -> Ref<SceneObject> {
    switch (line_target) {
      case TraitLineTarget::AttackStat:
        return attack_type_visualisation_ ? &attack_type_visualisation_->Object() : nullptr;
      case TraitLineTarget::WoundsStat:
        return wounds_;
      case TraitLineTarget::TraitIcon:
        return primary_trait_icon_mesh_ ? &primary_trait_icon_mesh_->Object() : nullptr;
      case TraitLineTarget::NearestEdge:
        // The player's side of the table is the lower one.
        return source_team_index == model_->player_team_index ? bottom_edge_ : top_edge_;
      default:
        return nullptr;
    }
  }();
  return place && place->IsActive() ? *place : Object();
}

void CardViewModel::OnPointerDown() {
  card_mini_renderer_->OwnMaterial().colour = pressed_tint;
}

void CardViewModel::OnPointerUp() {
  card_mini_renderer_->OwnMaterial().colour = released_tint;
}

// Hidden objects are included, so that a part shown later does not keep the old setting.
void CardViewModel::EnablePreviewClick(bool enabled) {
  for (Collider* const collider : Object().FindAllBelow<Collider>(Hidden::Include)) collider->SetEnabled(enabled);
}

}  // namespace OrvikGames::Tamsic
