#pragma once

#include "engine/geometry/vectors.h"
#include "engine/reactive/subject.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/i_card_view_model_locator.h"
#include "frontend/battle/board/i_ready_renderer.h"
#include "frontend/battle/models/card_model.h"

namespace OrvikGames::Tamsic {

class AttackPreviewViewModel;
class Button;
class CardEffects;
class CardInteractionVisualiser;
class CardOverlays;
class DownloadedSprite;
class IAudioService;
class ICardViewerService;
class Image;
class Sprite;
class StatChangePopUps;
class Template;
class Text;
class TraitIconMesh;
enum class TraitLineTarget;
struct CardAttackVisualisationOptions;
struct IdToColourMapping;

// A card of the battle, on the board or in the hand. The container of the battle makes a new one for each request.
class CardViewModel final : public Component {
 public:
  static void Describe(Fields<CardViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Never null; an empty card at first.
  const Shared<const CardModel>& Model() const { return model_; }
  // Draws it at once. A transition that is under way ends.
  void SetModel(Shared<const CardModel> model);

  // All of these end with the card, and whoever waits for them goes on.

  // Plays what has changed, one thing after the other, and ends with the new model.
  Routine TransitionToModel(Shared<const CardModel> new_model, bool process_ready);
  Routine ShowArrival();
  Routine ShowKill();
  // It changes the multipliers of a team, by a trait or on its own.
  Routine ShowReady(MultiplierChanges changes, int team_index, std::optional<TraitModel> trait);

  // One of its traits fires, or a status effect that it has. Lines run to the targets, and something happens to them.
  Routine TraitActivatedAnim(TraitModel trait, std::vector<Ref<CardViewModel>> targets);
  Routine StatusEffectActivatedAnim(StatusEffect status_effect, std::vector<Ref<CardViewModel>> targets,
                                    std::string animation_trigger);
  // Plays an effect on this card. It ends after the block time, or else with the effect.
  Routine SpawnTraitEffect(Shared<const Template> effect_template, float delay, std::optional<float> block_time,
                           bool attach);
  struct StatChange {
    std::string id;  // "wounds", "melee", "ranged" or "psychic"
    int old_value = 0, new_value = 0;
  };
  Routine AnimateStatChanges(std::vector<StatChange> stat_changes);

  // Where others aim at it.
  Vec3 Position() const;
  // Where a line of an effect begins or ends, by the team that it comes from.
  SceneObject& GetTraitLinePlace(TraitLineTarget line_target, int source_team_index) const;
  Vec3 GetTraitLinePosition(TraitLineTarget line_target, int source_team_index) const;
  // Either may be null. They must outlive the card.
  void SetCardLocator(ICardViewModelLocator* locator) { card_locator_ = locator; }
  void SetReadyRenderer(IReadyRenderer* renderer) { ready_renderer_ = renderer; }
  // Empty if the template has none.
  Ref<CardInteractionVisualiser> GetInteractionVisualiser() const;

  Observable<Unit> OnClick() const { return on_click_; }
  // For whoever takes the pointer in its place.
  void Click() { on_click_.OnNext({}); }
  void OnPointerDown();
  void OnPointerUp();
  // Whether it takes the pointer itself.
  void EnablePreviewClick(bool enabled);

  // Takes off all that lies on it.
  void ClearEffects();

 private:
  void OnAwake() override;
  void OnDisable() override { shown_direction_ = CardAttackDirection::None; }

  void Draw(Shared<const CardModel> model);
  void ShowAttackFigure(const CardModel& card) const;
  void ShowDefeat();
  void ShowTraits();
  void ExplainTraits();

  // Runs it as the card's own.
  Routine Play(Routine routine);
  Routine Transition(Shared<const CardModel> new_model, bool process_ready);
  // What has changed on the way to that model. Each is empty if there is nothing to see.
  RoutineHandle ShowAttackPreview(const CardModel& new_model);
  Routine ShowActiveEffect(Shared<const ActiveEffectModel> effect);
  RoutineHandle ShowAttack(const CardModel& new_model);
  Routine ShowLastReady(const CardModel& new_model);
  Routine ShowStatChanges(const CardModel& new_model);
  CardEffects& Effects() const;
  CardOverlays& Overlays() const;

  Ref<DownloadedSprite> card_mini_;
  Ref<Image> card_mini_renderer_;
  Ref<Image> card_mini_mesh_;
  Shared<const Sprite> standard_card_mesh_, warlord_card_mesh_, boss_card_mesh_;
  Shared<const IdToColourMapping> rarity_colours_;
  // With its icon and its text.
  Ref<SceneObject> wounds_;
  Ref<Text> card_hp_text_;
  Ref<AttackPreviewViewModel> attack_type_visualisation_;
  // All three, while none is asked for.
  Ref<SceneObject> attack_figures_;
  Ref<Text> melee_figure_, ranged_figure_, psychic_figure_;
  Shared<const CardAttackVisualisationOptions> card_attack_visualisation_options_;
  Ref<SceneObject> broken_state_overlay_;
  Ref<Image> kill_skull_image_;
  Shared<const Sprite> bodyguard_skull_sprite_, warlord_skull_sprite_;
  // From the highest level down.
  Ref<TraitIconMesh> primary_trait_icon_mesh_, secondary_trait_icon_mesh_, tertiary_trait_icon_mesh_;
  Ref<Button> trait_button_;
  Ref<SceneObject> top_edge_, bottom_edge_;
  Ref<StatChangePopUps> stat_change_pop_ups_;

  Need<IAudioService> audio_service_{this};
  OptionalNeed<ICardViewerService> card_viewer_service_{this};
  Shared<const CardModel> model_ = std::make_shared<CardModel>();
  ICardViewModelLocator* card_locator_ = nullptr;
  IReadyRenderer* ready_renderer_ = nullptr;
  Subject<Unit> on_click_;
  // In which it is raised, also if that was cut short.
  CardAttackDirection shown_direction_ = CardAttackDirection::None;
  RoutineHandle transition_;
};

}  // namespace OrvikGames::Tamsic
