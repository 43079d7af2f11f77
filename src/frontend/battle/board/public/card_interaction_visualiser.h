#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/vectors.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/card_model.h"
#include "frontend/battle/visuals/visual_databases.h"

namespace OrvikGames::Tamsic {

class Animator;
class IAudioService;
class ICameraProvider;
class StateAnimation;

// Moves a card of the battle: it arrives, hops, strikes, is hit and dies. Each of these begins at once, and ends when
// the next thing may begin. Whatever ends it, the card lies in its place again.
//
// What happens in each case is up to the template; see content/battle/movingCard.xml. While the card moves, it is drawn
// above all others.
class CardInteractionVisualiser final : public Component {
 public:
  static constexpr double hop_seconds = 0.3;
  static constexpr float hop_height = 0.8f;

  static void Describe(Fields<CardInteractionVisualiser>& fields);
  static void Declare(ComponentRules& rules);

  // At these places of the world.
  RoutineHandle ShowAttack(AttackType attack_type, std::vector<Vec3> target_positions,
                           std::optional<AttackVisualIdModel> visual_id);
  RoutineHandle ShowArrival(Rarity rarity, bool is_warlord, bool is_player);
  RoutineHandle ShowAttackPreview(CardAttackDirection direction);
  // Only of "wounds" there is something to see.
  RoutineHandle ShowStatChange(int change, std::string_view stat);
  RoutineHandle ShowKill(bool is_warlord, bool is_player);
  // Hops from one slot to another, after those that it was told before.
  RoutineHandle Shuffle(Vec3 from_position, Vec3 to_position);
  // As if nothing had ever happened to it.
  void ResetState();

 private:
  class Move;
  // A straight way over the table.
  struct Way {
    Vec3 from, direction;
    float length = 0;

    static Way Between(Vec3 from, Vec3 to);
    Vec3 At(float share) const { return from + direction * (length * share); }
  };
  struct Hop {
    Way way;
    double seconds = 0;
  };

  void OnAwake() override;
  void OnLateUpdate() override;

  void SetSortingOrder(std::optional<int> order) const;
  void FollowLunge();
  void FollowHop();

  RoutineHandle Start(Routine routine);
  Routine Attack(AttackType type, std::vector<Vec3> targets, std::optional<AttackVisualIdModel> visual_id);
  Routine Arrive(Rarity rarity, bool is_warlord, bool is_player);
  Routine Preview(CardAttackDirection direction);
  Routine ChangeWounds(int change);
  Routine Die(bool is_warlord, bool is_player);
  Routine HopTo(Vec3 from, Vec3 to);

  bool CanAnimate() const;
  bool IsIdle() const;
  Routine WaitUntilIdle() const;
  Shared<const AttackEffect> EffectOf(AttackType type, const std::optional<AttackVisualIdModel>& visual_id) const;
  const EffectDefinition& ArrivalOf(Rarity rarity, bool is_warlord, bool is_player) const;
  // One that is aimed at something is turned that way.
  Routine Play(const EffectDefinition& effect, Vec3 position, std::optional<Vec3> aim = std::nullopt) const;

  // For the clips of arrivals, which know when the card lands.
  void TriggerAudioArrivalCommon();
  void TriggerAudioArrivalRare();
  void TriggerAudioArrivalEpic();
  void TriggerAudioArrivalLegendary();
  void TriggerAudioArrivalWarlord();

  Need<IAudioService> audio_{this};
  OptionalNeed<ICameraProvider> camera_provider_{this};

  // Of the animator's parameter.
  std::string preview_attack_int_name_ = "PreviewAttack";
  // In seconds.
  float attack_preview_wait_time_ = 0.15f;
  EffectDefinition preview_attack_down_, preview_attack_up_;
  Shared<const AttackEffect> melee_attack_effect_, ranged_attack_effect_, psychic_attack_effect_;
  EffectDefinition heal_effect_, damage_effect_;
  // From so many wounds on, in place of the latter.
  int heavy_damage_ = 0;
  EffectDefinition heavy_damage_effect_;
  Ref<SceneObject> health_and_damage_effect_position_;
  // What the enemy's side has not of its own looks as on the player's.
  EffectDefinition player_card_killed_effect_, player_captain_killed_effect_;
  std::optional<EffectDefinition> enemy_card_killed_effect_, enemy_captain_killed_effect_;
  EffectDefinition arrival_common_player_, arrival_rare_player_, arrival_epic_player_, arrival_legendary_player_,
      arrival_warlord_player_;
  std::optional<EffectDefinition> arrival_common_enemy_, arrival_rare_enemy_, arrival_epic_enemy_,
      arrival_legendary_enemy_, arrival_warlord_enemy_;
  Shared<const TraitVisualDatabase> trait_visual_database_;
  Shared<const StatusEffectVisualDatabase> status_effect_visual_database_;

  // These two are written by the clip of the attack: how far the card has come to where it strikes, from 0 to 1, and by
  // how many degrees it leans that way.
  float normalised_distance_ = 0, lean_ = 0;

  Ref<StateAnimation> state_animation_;
  Ref<Animator> animator_, camera_animator_;
  std::optional<Way> lunge_;
  std::optional<Hop> hop_;
  int move_count_ = 0;
  // How it lies when it does not move, in its slot.
  Vec3 home_, home_rotation_;
};

}  // namespace OrvikGames::Tamsic
