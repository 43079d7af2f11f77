/*
 * Plays what a card does on the board: attacks, arrivals, deaths, wound changes, attack previews
 * and hops to another place. The Show calls and Shuffle start a coroutine and hand back its
 * handle, which is empty while the card is inactive. While a Move lives, home_ and home_rotation_
 * hold where the card belongs, and lunge_ or hop_ describes a way through world space. The
 * coroutines set that state, and OnLateUpdate turns it into a position each frame. When the last
 * Move ends, the card is put back home and its raised sorting order is given up.
 */
#include "frontend/battle/board/card_interaction_visualiser.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/loop/main_loop.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/letter_case.h"
#include "engine/ui/canvas.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/views/state_animation.h"
#include "frontend/battle/visuals/easing.h"
#include "frontend/battle/visuals/i_camera_provider.h"

namespace OrvikGames::Tamsic {
namespace {

// Above the board, and above the dust that rises from it.
constexpr int moving_order = 10;
// A card that never comes to rest holds up nobody for longer.
constexpr Duration longest_wait = std::chrono::seconds(2);

// A tent, not a parabola: it rises evenly to hop_height at t = 0.5 and falls evenly back to 0. At
// t = 0.25 it gives 0.25 * 2, half of hop_height. Outside 0 to 1 the result would be negative.
float HeightCurve(float t) {
  return std::min(t, 1 - t) * 2 * CardInteractionVisualiser::hop_height;
}

// Of those effects, which one kind of attack has.
Shared<const AttackEffect> EffectFor(AttackType type, const Shared<const AttackEffect>& melee,
                                     const Shared<const AttackEffect>& ranged,
                                     const Shared<const AttackEffect>& psychic) {
  switch (type) {
    case AttackType::Melee:
      return melee;
    case AttackType::Ranged:
      return ranged;
    case AttackType::Psychic:
      return psychic;
    // Null travels through EffectOf to Attack, which takes it as nothing to show.
    default:
      return nullptr;
  }
}

// Every mode but FirstTarget takes the mean, also those that hit all targets, because the card
// itself can lunge to one point only. Targets at x = 1 and x = 3 give x = 2. The check for an
// empty list also keeps the mean from dividing by zero.
Vec3 AimPoint(const std::vector<Vec3>& targets, MultiTargetMode mode) {
  if (targets.empty()) return {};
  if (mode == MultiTargetMode::FirstTarget) return targets.front();
  return std::accumulate(targets.begin(), targets.end(), Vec3()) * (1 / static_cast<float>(targets.size()));
}

// The enemy's definition may be left out, and then both sides look alike. The result refers to one
// of the arguments, so callers pass members and not temporaries.
const EffectDefinition& ForSide(bool is_player, const EffectDefinition& player,
                                const std::optional<EffectDefinition>& enemy) {
  return is_player || !enemy ? player : *enemy;
}

}  // namespace

// For as long as it lives, the card is drawn above all others. It ends with its routine, also where that is stopped.
class CardInteractionVisualiser::Move {
 public:
  // Moves may overlap, as when an attack begins during a hop. Only the first takes the rotation,
  // because by the time of a second one the card may be leaning. The home is written each time, so
  // the latest destination wins.
  Move(CardInteractionVisualiser& card, Vec3 home) : card_(card) {
    card_.home_ = home;
    if (card_.move_count_++ == 0) card_.home_rotation_ = card_.Object().GetPlacement().rotation;
    card_.SetSortingOrder(moving_order);
  }
  // From where it stands, or is on its way to.
  explicit Move(CardInteractionVisualiser& card)
      : Move(card, card.move_count_ > 0 ? card.home_ : card.Object().LocalPosition()) {}
  // A copy would count move_count_ down twice for one count up.
  Move(const Move&) = delete;
  Move& operator=(const Move&) = delete;
  ~Move() {
    // With two alive, the count goes from 2 to 1 and the card is left to the other one.
    if (--card_.move_count_ > 0) return;
    // Both ways are cleared before the card is placed, or the next OnLateUpdate would carry it off
    // again.
    card_.lunge_.reset();
    card_.hop_.reset();
    card_.Object().SetLocalPosition(card_.home_);
    card_.Object().Set(&Placement::rotation, card_.home_rotation_);
    card_.SetSortingOrder(std::nullopt);
  }

 private:
  CardInteractionVisualiser& card_;
};

void CardInteractionVisualiser::Describe(Fields<CardInteractionVisualiser>& fields) {
  using Self = CardInteractionVisualiser;
  fields("previewAttackIntName", &Self::preview_attack_int_name_);
  fields("attackPreviewWaitTime", &Self::attack_preview_wait_time_);
  fields("previewAttackDown", &Self::preview_attack_down_)("previewAttackUp", &Self::preview_attack_up_);
  fields("meleeAttackEffect", &Self::melee_attack_effect_)("rangedAttackEffect", &Self::ranged_attack_effect_);
  fields("psychicAttackEffect", &Self::psychic_attack_effect_);
  fields("healEffect", &Self::heal_effect_)("damageEffect", &Self::damage_effect_);
  fields("heavyDamage", &Self::heavy_damage_)("heavyDamageEffect", &Self::heavy_damage_effect_);
  fields("healthAndDamageEffectPosition", &Self::health_and_damage_effect_position_);
  fields("playerCardKilledEffect", &Self::player_card_killed_effect_);
  fields("playerCaptainKilledEffect", &Self::player_captain_killed_effect_);
  fields("enemyCardKilledEffect", &Self::enemy_card_killed_effect_);
  fields("enemyCaptainKilledEffect", &Self::enemy_captain_killed_effect_);
  fields("arrivalCommonPlayer", &Self::arrival_common_player_)("arrivalCommonEnemy", &Self::arrival_common_enemy_);
  fields("arrivalRarePlayer", &Self::arrival_rare_player_)("arrivalRareEnemy", &Self::arrival_rare_enemy_);
  fields("arrivalEpicPlayer", &Self::arrival_epic_player_)("arrivalEpicEnemy", &Self::arrival_epic_enemy_);
  fields("arrivalLegendaryPlayer", &Self::arrival_legendary_player_);
  fields("arrivalLegendaryEnemy", &Self::arrival_legendary_enemy_);
  fields("arrivalWarlordPlayer", &Self::arrival_warlord_player_);
  fields("arrivalWarlordEnemy", &Self::arrival_warlord_enemy_);
  fields("traitVisualDatabase", &Self::trait_visual_database_);
  fields("statusEffectVisualDatabase", &Self::status_effect_visual_database_);
  // No code here assigns normalised_distance_. FollowLunge reads it afresh each time, so whatever
  // drives the field moves the card along its lunge.
  fields("normalisedDistance", &Self::normalised_distance_)("lean", &Self::lean_);
}

// No code below calls these. They are offered by name, so a name must change together with
// whatever refers to it.
void CardInteractionVisualiser::Declare(ComponentRules& rules) {
  using Self = CardInteractionVisualiser;
  rules.Operation("TriggerAudioArrivalCommon", &Self::TriggerAudioArrivalCommon);
  rules.Operation("TriggerAudioArrivalRare", &Self::TriggerAudioArrivalRare);
  rules.Operation("TriggerAudioArrivalEpic", &Self::TriggerAudioArrivalEpic);
  rules.Operation("TriggerAudioArrivalLegendary", &Self::TriggerAudioArrivalLegendary);
  rules.Operation("TriggerAudioArrivalWarlord", &Self::TriggerAudioArrivalWarlord);
}

void CardInteractionVisualiser::TriggerAudioArrivalCommon() {
  audio_->TriggerEvent("battle_card_enter_common");
}

void CardInteractionVisualiser::TriggerAudioArrivalRare() {
  audio_->TriggerEvent("battle_card_enter_rare");
}

void CardInteractionVisualiser::TriggerAudioArrivalEpic() {
  audio_->TriggerEvent("battle_card_enter_epic");
}

void CardInteractionVisualiser::TriggerAudioArrivalLegendary() {
  audio_->TriggerEvent("battle_card_enter_legendary");
}

void CardInteractionVisualiser::TriggerAudioArrivalWarlord() {
  audio_->TriggerEvent("battle_card_enter_warlord");
}

void CardInteractionVisualiser::OnAwake() {
  state_animation_ = Object().GetComponent<StateAnimation>();
  animator_ = Object().GetComponent<Animator>();
  if (!camera_provider_) return;
  const auto follow = [this](Ref<Camera> camera) {
    camera_animator_ = camera ? camera->Object().GetComponent<Animator>() : nullptr;
  };
  // The subscription is tied to the lifetime of this component, because the lambda holds a bare
  // this. The current camera may change or be null, so its animator is looked up anew each time.
  camera_provider_->Current().Subscribe(follow).AddTo(Lifetime());
}

// --- Where the card is

CardInteractionVisualiser::Way CardInteractionVisualiser::Way::Between(Vec3 from, Vec3 to) {
  const Vec3 way = to - from;
  const float length = way.Length();
  // Points closer than 0.00001 have no usable direction, so it is zero instead of the result of
  // dividing by almost nothing. From (0, 0, 0) to (3, 0, 4) the length is 5 and the direction
  // (0.6, 0, 0.8).
  return {from, length > 1e-5f ? way * (1 / length) : Vec3(), length};
}

// An empty order takes back the one that Move has set. A card without a Canvas is left as it is.
void CardInteractionVisualiser::SetSortingOrder(std::optional<int> order) const {
  if (Canvas* const canvas = Object().GetComponent<Canvas>()) canvas->SetSortingOrder(order);
}

// After the clips of this frame.
void CardInteractionVisualiser::OnLateUpdate() {
  // Both ways write the world position, so a hop goes first and a lunge set at the same time is
  // not followed until the hop is over.
  if (hop_) return FollowHop();
  if (lunge_) FollowLunge();
}

void CardInteractionVisualiser::FollowLunge() {
  const Vec3 place = lunge_->At(normalised_distance_);
  // Only x and z come from the lunge. The present height is kept, so that it can be changed by
  // something else meanwhile.
  Object().SetWorldPosition({place.x, Object().WorldPosition().y, place.z});
  // A card that lies on the table has x and z of the world as its own x and y.
  const Pose lean = {.rotation = {lunge_->direction.z * lean_, -lunge_->direction.x * lean_, 0}};
  // It starts from home_rotation_ and not from the present rotation, which already contains the
  // lean of the frame before. Otherwise the lean would add up frame by frame.
  const Matrix turned = Matrix::Of({.rotation = home_rotation_}) * Matrix::Of(lean);
  Object().Set(&Placement::rotation, turned.ToPose().rotation);
}

void CardInteractionVisualiser::FollowHop() {
  // The limit makes the last step end exactly at the destination, however long the frame: with
  // 0.01 seconds left, one of 0.03 still stops at hop_seconds.
  hop_->seconds = std::min(hop_->seconds + MainLoop::Current().Clock().FrameSeconds(), hop_seconds);
  const float t = EaseOutCubic(static_cast<float>(hop_->seconds / hop_seconds));
  const Vec3 place = hop_->way.At(t);
  // The height counts from where the hop began, and HeightCurve(1) is 0, so the flight ends at its
  // starting height. The last Move to end then sets the exact home.
  Object().SetWorldPosition({place.x, hop_->way.from.y + HeightCurve(t), place.z});
  // This releases HopTo, so it comes after the final position is set.
  if (hop_->seconds >= hop_seconds) hop_.reset();
}

RoutineHandle CardInteractionVisualiser::Shuffle(Vec3 from_position, Vec3 to_position) {
  return Start(HopTo(from_position, to_position));
}

// There is one hop_ only, so a hop asked for during another waits for its turn. The destination
// becomes the home at once, and a hop that is cut short therefore leaves the card there and not
// halfway.
Routine CardInteractionVisualiser::HopTo(Vec3 from, Vec3 to) {
  co_await Until([this] { return !hop_; });
  const SceneObject* const slot = Object().Parent();
  // The home is a local position while the hop runs in world space, so the destination is
  // converted for the parent. Without a parent the two are the same.
  const Move move(*this, slot ? slot->WorldToLocal(to) : to);
  hop_ = Hop{Way::Between(from, to)};
  co_await Until([this] { return !hop_; });
}

// --- What it does

RoutineHandle CardInteractionVisualiser::Start(Routine routine) {
  // Of a card that nobody sees, there is nothing to wait for.
  return IsActiveAndEnabled() ? Routines().Start(std::move(routine)) : RoutineHandle();
}

// Attack, Die and Preview ask this first and end early if it fails. Their caller is not told, and
// the warning is the only trace.
bool CardInteractionVisualiser::CanAnimate() const {
  if (state_animation_ || animator_) return true;
  Log::WarningFormat(
      "Unable to show animation. Make sure to add a StateAnimation or Animator component to the card view model. "
      "Instance: {0}",
      Object().Name());
  return false;
}

// An unbound animator does not count as busy. Neither does a hop, so an attack may begin while the
// card is still in the air.
bool CardInteractionVisualiser::IsIdle() const {
  return !lunge_ && !(state_animation_ && state_animation_->IsStateInProgress()) &&
         !(animator_ && animator_->IsBound() && animator_->StateName() != "Idle");
}

Routine CardInteractionVisualiser::WaitUntilIdle() const {
  const Clock& clock = MainLoop::Current().Clock();
  // The end is fixed once, before waiting. After these 2 seconds of game time the caller goes on,
  // even if the card is still busy.
  const Duration end = clock.Time(ClockKind::Game) + longest_wait;
  co_await Until([this, &clock, end] { return IsIdle() || clock.Time(ClockKind::Game) >= end; });
}

Routine CardInteractionVisualiser::Play(const EffectDefinition& effect, Vec3 position, std::optional<Vec3> aim) const {
  EffectPlayParameterDefinition definition = {.source = Object(),
                                              .state_animation = state_animation_,
                                              .animator = animator_,
                                              .position = position,
                                              .camera_animator = camera_animator_};
  if (aim) {
    // During a lunge the card is somewhere on its way, so direction and distance count from where
    // it set out. The effects of one attack then agree, whenever each of them starts.
    const Vec3 start = lunge_ ? lunge_->from : Object().WorldPosition();
    definition.rotation = Matrix::Looking(*aim - start).ToPose().rotation;
    definition.distance = (*aim - start).Length();
  }
  return effect.Play(std::move(definition));
}

// A trait comes before a status effect, and either before the card's own effects. The fallback
// works for each attack type by itself: a trait with nothing but a melee effect gives that for
// Melee, while for Ranged the card's own ranged effect is used.
Shared<const AttackEffect> CardInteractionVisualiser::EffectOf(
    AttackType type, const std::optional<AttackVisualIdModel>& visual_id) const {
  const auto special = [&](const auto& config) {
    return EffectFor(type, config.melee_attack_effect, config.ranged_attack_effect, config.psychic_attack_effect);
  };
  Shared<const AttackEffect> effect;
  if (visual_id && !visual_id->trait_effect_id.empty() && trait_visual_database_) {
    effect = special(trait_visual_database_->Get(visual_id->trait_effect_id));
  } else if (visual_id && visual_id->status_effect_id != StatusEffect::invalid && status_effect_visual_database_) {
    effect = special(status_effect_visual_database_->Get(visual_id->status_effect_id));
  }
  return effect ? effect : EffectFor(type, melee_attack_effect_, ranged_attack_effect_, psychic_attack_effect_);
}

RoutineHandle CardInteractionVisualiser::ShowAttack(AttackType attack_type, std::vector<Vec3> target_positions,
                                                    std::optional<AttackVisualIdModel> visual_id) {
  return Start(Attack(attack_type, std::move(target_positions), std::move(visual_id)));
}

Routine CardInteractionVisualiser::Attack(AttackType type, std::vector<Vec3> targets,
                                          std::optional<AttackVisualIdModel> visual_id) {
  if (!CanAnimate()) co_return;
  // This must come before lunge_ is set below. IsIdle is false for as long as there is one, and
  // the attack would wait for itself.
  co_await WaitUntilIdle();
  const Shared<const AttackEffect> effect = EffectOf(type, visual_id);
  const MultiTargetMode mode = effect ? effect->multi_target_mode : MultiTargetMode::AveragePosition;
  // The one point of the lunge is kept as a list, so that the loops below can run over either this
  // or all targets.
  const std::vector<Vec3> aim = {AimPoint(targets, mode)};
  const bool hits_all = mode == MultiTargetMode::AllTargets || mode == MultiTargetMode::AllTargetsHitOnly;
  const Move move(*this);
  if (type != AttackType::Invalid) audio_->TriggerEvent(Format("battle_attack_{0}", LowerCased(NameOf(type))));
  // Without an effect the attack ends here. Its sound has been triggered by then, and the Move is
  // undone at once.
  if (!effect) co_return;

  lunge_ = Way::Between(Object().WorldPosition(), aim.front());
  std::vector<RoutineHandle> effects;
  // With three targets, AllTargets plays three attack effects and three hits, AllTargetsHitOnly
  // one and three, and the other modes one and one.
  for (const Vec3& target : mode == MultiTargetMode::AllTargets ? targets : aim) {
    effects.push_back(Start(Play(effect->attack_effect, lunge_->from, target)));
  }
  for (const Vec3& target : hits_all ? targets : aim) {
    effects.push_back(Start(Play(effect->hit_effect, target, target)));
  }
  // The effects already run side by side, so waiting for them in turn takes as long as the
  // longest. The Move, and with it the lunge, lasts until then.
  for (const RoutineHandle& each : effects) co_await each;
}

// Being a warlord overrules the rarity, so an unexpected rarity throws only for other cards.
const EffectDefinition& CardInteractionVisualiser::ArrivalOf(Rarity rarity, bool is_warlord, bool is_player) const {
  if (is_warlord) return ForSide(is_player, arrival_warlord_player_, arrival_warlord_enemy_);
  switch (rarity) {
    case Rarity::Common:
      return ForSide(is_player, arrival_common_player_, arrival_common_enemy_);
    case Rarity::Rare:
      return ForSide(is_player, arrival_rare_player_, arrival_rare_enemy_);
    case Rarity::Epic:
      return ForSide(is_player, arrival_epic_player_, arrival_epic_enemy_);
    case Rarity::Legendary:
      return ForSide(is_player, arrival_legendary_player_, arrival_legendary_enemy_);
    default:
      throw std::invalid_argument("Unexpected Rarity in PerformArrivalCoroutine()");
  }
}

RoutineHandle CardInteractionVisualiser::ShowArrival(Rarity rarity, bool is_warlord, bool is_player) {
  return Start(Arrive(rarity, is_warlord, is_player));
}

Routine CardInteractionVisualiser::Arrive(Rarity rarity, bool is_warlord, bool is_player) {
  // Looked up before the Move begins, so a rarity that throws leaves the card untouched.
  const EffectDefinition& arrival = ArrivalOf(rarity, is_warlord, is_player);
  const Move move(*this);
  if (is_player) animator_->SetTrigger("PlaceCardInSlot");
  co_await Play(arrival, Object().WorldPosition());
}

RoutineHandle CardInteractionVisualiser::ShowKill(bool is_warlord, bool is_player) {
  return Start(Die(is_warlord, is_player));
}

Routine CardInteractionVisualiser::Die(bool is_warlord, bool is_player) {
  if (!CanAnimate()) co_return;
  audio_->TriggerEvent(is_warlord ? "battle_death_warlord" : "battle_death_bodyguard");
  const EffectDefinition& death = is_warlord
                                      ? ForSide(is_player, player_captain_killed_effect_, enemy_captain_killed_effect_)
                                      : ForSide(is_player, player_card_killed_effect_, enemy_card_killed_effect_);
  const Move move(*this);
  co_await Play(death, Object().WorldPosition());
}

// Changes of other stats have no effect here and give an empty handle.
RoutineHandle CardInteractionVisualiser::ShowStatChange(int change, std::string_view stat) {
  return stat == "wounds" ? Start(ChangeWounds(change)) : RoutineHandle();
}

Routine CardInteractionVisualiser::ChangeWounds(int change) {
  audio_->TriggerEvent(change > 0 ? "battle_heal" : "battle_damage");
  // A threshold of 0 or less switches the heavy effect off. With 10, a change of -12 is heavy,
  // since 12 >= 10, and one of -9 is not.
  const bool is_heavy = heavy_damage_ > 0 && -change >= heavy_damage_;
  const EffectDefinition& effect = change > 0 ? heal_effect_ : is_heavy ? heavy_damage_effect_ : damage_effect_;
  const SceneObject& place = health_and_damage_effect_position_ ? *health_and_damage_effect_position_ : Object();
  co_await Play(effect, place.WorldPosition());
}

RoutineHandle CardInteractionVisualiser::ShowAttackPreview(CardAttackDirection direction) {
  return Start(Preview(direction));
}

Routine CardInteractionVisualiser::Preview(CardAttackDirection direction) {
  if (!CanAnimate()) co_return;
  const bool is_over = direction == CardAttackDirection::None;
  const EffectDefinition& effect = is_over ? preview_attack_down_ : preview_attack_up_;
  // A card with both components does both in turn: this effect plays to its end before the
  // animator is given its number.
  if (state_animation_) co_await Play(effect, Object().WorldPosition());
  if (preview_attack_int_name_.empty() || !animator_) co_return;
  // 0 ends the preview, 1 means upwards and -1 any other direction. The number is not taken back
  // when this routine ends.
  animator_->SetInt(preview_attack_int_name_, is_over ? 0 : direction == CardAttackDirection::Upwards ? 1 : -1);
  if (attack_preview_wait_time_ > 0) co_await WaitFor(FromSeconds(attack_preview_wait_time_), ClockKind::Game);
}

// The routines stop first, so that none of them goes on to drive the animator after it has been
// rebound.
void CardInteractionVisualiser::ResetState() {
  Routines().StopAll();
  animator_->Rebind();
}

}  // namespace OrvikGames::Tamsic
