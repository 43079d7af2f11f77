/*
 * Plays the effects of a single card: a trait that fires, a status effect that acts, a change to
 * the attack multipliers. Traits and status effects take their look from a visual database, start
 * their parts side by side and end with the slowest part. Both draw their lines through
 * DrawTraitLines. The routines take targets and traits by value, since they outlive the call that
 * started them.
 */
#include "card_effects.h"

#include <algorithm>
#include <array>

#include "engine/animation/animation.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/renderer.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/visuals/face_enemy_effect.h"
#include "frontend/battle/visuals/one_shot_effect.h"
#include "frontend/battle/visuals/play.h"
#include "frontend/battle/visuals/visual_databases.h"

#include "card_overlays.h"

namespace OrvikGames::Tamsic {
namespace {

// Shows an object for as long as it lives, so also until the routine around it is stopped.
class Shown {
 public:
  explicit Shown(Ref<SceneObject> object) : object_(object) { object_->SetActive(true); }
  // A copy would hide the object on its own destruction while the other one still meant to show
  // it.
  Shown(const Shown&) = delete;
  Shown& operator=(const Shown&) = delete;
  ~Shown() { object_->SetActive(false); }

 private:
  const Ref<SceneObject> object_;
};

}  // namespace

void CardEffects::Describe(Fields<CardEffects>& fields) {
  using Self = CardEffects;
  fields("vfxOverlayRoot", &Self::vfx_overlay_root_)("traitVisualDatabase", &Self::trait_visual_database_);
  fields("statusEffectVisualDatabase", &Self::status_effect_visual_database_);
  fields("traitIconGlows", &Self::trait_icon_glows_)("borderGlow", &Self::border_glow_);
  fields("traitIconAnimation", &Self::trait_icon_animation_);
  fields("buffTriggerEffect", &Self::buff_trigger_effect_)("debuffTriggerEffect", &Self::debuff_trigger_effect_);
  fields("debuffTriggerAnim", &Self::debuff_trigger_anim_);
}

Routine CardEffects::ActivateTrait(TraitModel trait, Cards targets) {
  const std::vector<TraitModel> traits = Card().Model()->ActiveTraitsByLevel();
  // The place of the trait among the active ones picks the icon clip below. A trait that is not
  // among them plays nothing, not even the sound.
  const auto fired = std::ranges::find(traits, trait.id, &TraitModel::id);
  if (fired == traits.end() || !trait_visual_database_) co_return;
  audio_service_->TriggerEvent("battle_trait_activate");
  const TraitVisualConfig& config = trait_visual_database_->Get(trait.effect_id);
  LightUp(config);
  // The icon plays to its end before the overlay, the lines and the target effects start together.
  co_await PlayTraitIcon(fired - traits.begin(), traits.size());

  const std::array effects = {
      Routines().Start(Spawn(config.overlay, config.overlay_delay, std::nullopt, /*attach=*/true)),
      Routines().Start(DrawTraitLines(Lines(config), config.line_delay, targets)),
      Routines().Start(TriggerTargetEffects(config, targets))};
  for (const RoutineHandle& effect : effects) co_await effect;
}

void CardEffects::LightUp(const TraitVisualConfig& config) const {
  for (const Ref<Renderer>& glow : trait_icon_glows_) {
    if (glow) glow->OwnMaterial().Set("_TintColor", config.icon_highlight_colour);
  }
  if (border_glow_) border_glow_->OwnMaterial().Set("_TintColor", config.border_highlight_colour);
}

Routine CardEffects::PlayTraitIcon(std::size_t place, std::size_t trait_count) {
  static constexpr std::array clips = {"PrimaryTraitActivated", "SecondaryTraitActivated", "TertiaryTraitActivated"};
  // A lone trait has a clip of its own. Among several, place 0 gets the first clip and place 2 the
  // third, and any later place is held at the third as well.
  const std::string_view name = trait_count == 1 ? "TraitActivated" : clips[std::min(place, clips.size() - 1)];
  return PlayToEnd(trait_icon_animation_, trait_icon_animation_->FindClip(name));
}

// The lines start without delay and run during the block time. With 0.5 s of block time and lines
// that take 0.8 s, the routine lasts 0.8 s.
Routine CardEffects::ActivateStatusEffect(StatusEffect status_effect, Cards targets, std::string animation_trigger) {
  if (!status_effect_visual_database_) co_return;
  const StatusEffectVisualConfig& config = status_effect_visual_database_->Get(status_effect);
  Object().GetComponent<CardOverlays>()->Activate(status_effect, animation_trigger);
  const RoutineHandle lines = Routines().Start(DrawTraitLines(Lines(config), 0, std::move(targets)));
  if (config.activate_block_time > 0) co_await WaitFor(FromSeconds(config.activate_block_time), ClockKind::Game);
  co_await lines;
}

// Where a card is when the lines begin; it may be gone before they end.
Routine CardEffects::DrawTraitLines(Lines lines, float delay, Cards targets) {
  if (targets.empty() || !lines.definition || !line_renderer_pool_) co_return;
  if (delay > 0) co_await WaitFor(FromSeconds(delay), ClockKind::Game);
  // The model and the positions are read after the delay, so a card that moved in the meantime is
  // met where it is now.
  const int team_index = Card().Model()->team_index;
  std::vector<Observable<Unit>> drawn;
  for (const Ref<CardViewModel>& target : targets) {
    if (!target) continue;
    // Reversing swaps the cards but not the points: the source point is still taken on the card
    // where the line begins, the target point on the one where it ends.
    const CardViewModel &from = lines.reverse ? *target : Card(), &to = lines.reverse ? Card() : *target;
    drawn.push_back(line_renderer_pool_->DrawLine(from.GetTraitLinePosition(lines.source, team_index),
                                                  to.GetTraitLinePosition(lines.target, team_index), lines.definition));
  }
  for (const Observable<Unit>& line : drawn) co_await EndOf(line);
}

// Each target spawns the effect on itself, but the routines are started on this card.
Routine CardEffects::TriggerTargetEffects(const TraitVisualConfig& config, Cards targets) {
  std::vector<RoutineHandle> effects;
  for (const Ref<CardViewModel>& target : targets) {
    if (!target) continue;
    effects.push_back(
        Routines().Start(target->SpawnTraitEffect(config.target_effect, config.target_effect_delay,
                                                  config.target_effect_block_time, config.target_effect_attach)));
  }
  for (const RoutineHandle& effect : effects) co_await effect;
}

// The copy comes back inactive, with its side already set, and it is up to the caller to play it.
SceneObject& AddCardEffect(SceneObject& place, const Template& effect, const CardModel& card) {
  SceneObject& object = place.AddCopy(effect, {.active = false});
  if (FaceEnemyEffect* const facing = object.GetComponent<FaceEnemyEffect>()) facing->SetTeam(!card.is_player_team);
  return object;
}

Routine CardEffects::Spawn(Shared<const Template> effect_template, float delay, std::optional<float> block_time,
                           bool attach) {
  if (!vfx_overlay_root_ || !effect_template) co_return;
  if (delay > 0) co_await WaitFor(FromSeconds(delay), ClockKind::Game);
  SceneObject& effect = AddCardEffect(*vfx_overlay_root_, *effect_template, *Card().Model());
  // Otherwise it stays behind on the board when the card moves or goes.
  const Canvas* const board = Object().Parent()->FindAbove<Canvas>();
  // The effect is first made under the overlay root to take its place from there, then handed to
  // the canvas with its world placement kept. Without a canvas above, it stays with the card.
  if (!attach && board) effect.SetParent(board->Object(), Keep::WorldPlacement);
  co_await PlayOneShot(effect, block_time);
}

Routine CardEffects::ShowReady(MultiplierChanges changes, int team_index, std::optional<TraitModel> trait,
                               IReadyRenderer* renderer) {
  // Plays for gains as well as losses, before the sign of the change is looked at.
  debuff_trigger_anim_->Play();
  float sum = 0;
  // The sum over the attack types decides between the two effects: +2 and -3 give -1, a debuff,
  // while a sum of 0 counts as a buff.
  for (const auto& [type, amount] : changes) sum += amount;
  const bool has_trait = trait && !trait->id.empty() && trait_visual_database_;
  const TraitLineTarget source =
      has_trait ? trait_visual_database_->Get(trait->effect_id).source_line_point : TraitLineTarget::AttackStat;
  const Ref<SceneObject> effect = sum >= 0 ? buff_trigger_effect_ : debuff_trigger_effect_;
  // Lives until the routine ends or is stopped, so the effect stays up while the renderer is at
  // work. It is shown only when the change starts from the attack stat, which is also the case
  // without a known trait.
  const Shown shown(source == TraitLineTarget::AttackStat ? effect : nullptr);
  if (!renderer) co_return;
  const Ref<SceneObject> place = Card().GetTraitLinePlace(source, Card().Model()->team_index);
  // changes and trait are moved away here, so whatever needs them has to come before this line.
  co_await renderer->ShowReady(std::move(changes), team_index, place, std::move(trait));
}

}  // namespace OrvikGames::Tamsic
