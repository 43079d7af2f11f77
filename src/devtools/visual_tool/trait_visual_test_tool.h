#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/routines/routines.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/card_view_model.h"
#include "frontend/battle/visuals/trait_visual_line.h"

namespace OrvikGames::Tamsic {

class BattleEffectVisualiser;
class BattleTeamViewModel;
class Camera;
class ICameraProvider;
struct TraitVisualConfig;

// Fills both boards of a scene without a battle, and plays single visuals on them. Of traits, lines and rules, each new
// one takes the place of the one that plays.
class TraitVisualTestTool final : public Component, public ICardViewModelLocator {
 public:
  using Cards = std::vector<Ref<CardViewModel>>;

  static void Describe(Fields<TraitVisualTestTool>& fields);

  Cards PlayerCards() const { return CardsOf(player_team_view_model_); }
  Cards EnemyCards() const { return CardsOf(enemy_team_view_model_); }
  CardViewModel* LocateCard(std::string_view uid) const override;

  // Afterwards the targets have the status effect, if there is one.
  void RunTraitVisual(Ref<CardViewModel> source, std::string trait_id, Cards targets,
                      std::optional<StatusEffect> target_status_effect = {});
  // Nothing for a trait without a line.
  void RunTraitLine(const Ref<CardViewModel>& source, const Ref<CardViewModel>& target, const TraitVisualConfig& trait);
  void SetStatusEffectValue(Ref<CardViewModel> card, StatusEffect status_effect, int value);
  void PlayStatusEffectActivateAnim(const Ref<CardViewModel>& card, StatusEffect status_effect, Cards targets,
                                    std::string animation_trigger = {});
  void ClearAllStatusEffects(Ref<CardViewModel> card);
  void RunSpecialRuleVisual(bool is_player, std::string trait_id, Cards targets);
  // Each from 100, by this much.
  void PlayStatChangeAnim(const Ref<CardViewModel>& card, std::optional<int> wounds, std::optional<int> melee,
                          std::optional<int> ranged, std::optional<int> psychic);
  // The card's team gains on all its multipliers what the other one loses.
  void PlayOutflankAnim(Ref<CardViewModel> card, std::string trait_id);
  void RunBattleEffectVisual(std::string battle_effect_id);
  void StopBattleEffects();
  // On the bars of both teams.
  void RunAttackBarEffectVisual(const std::vector<AttackType>& attack_types, const std::string& effect_id);
  void StopAttackBarEffects();

 private:
  using Change = std::function<void(CardModel& card)>;

  void OnStart() override;

  static Cards CardsOf(const Ref<BattleTeamViewModel>& team);
  const Ref<BattleTeamViewModel>& TeamOf(bool is_player) const;
  void SetUpTeam(bool is_player);
  void Replace(RoutineHandle& running, Routine next);

  // One after the other, so that none undoes another one.
  RoutineHandle Move(Ref<CardViewModel> card, Change change);
  Routine MoveAfter(RoutineHandle last, Ref<CardViewModel> card, Change change);
  Routine ShowTrait(Ref<CardViewModel> source, TraitModel trait, Cards targets,
                    std::optional<StatusEffect> target_status_effect);
  Routine ShowOutflanking(Ref<CardViewModel> card, TraitModel trait);
  // All three become 1 and this change.
  Routine ShowMultipliers(Ref<BattleTeamViewModel> team, float change, AttackModificationSourceModel source);

  Need<ICameraProvider> camera_provider_{this};
  Need<TraitVisualLine::Pool> line_renderer_pool_{this};

  Ref<Camera> main_camera_;
  Ref<BattleTeamViewModel> player_team_view_model_, enemy_team_view_model_;
  Ref<BattleEffectVisualiser> battle_effect_visualiser_;

  RoutineHandle trait_routine_, special_rule_routine_, last_move_;
  SubscriptionSlot line_;
};

}  // namespace OrvikGames::Tamsic
