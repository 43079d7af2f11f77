#pragma once

#include <optional>

#include "engine/geometry/colour.h"
#include "engine/reactive/subject.h"
#include "engine/routines/routine_runner.h"
#include "frontend/battle/hud/team_hand_view_model.h"
#include "frontend/battle/models/team_model.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

class Animator;
class AttackBarEffectVisualiser;
class BoostBarVisualController;
class Button;
class CountdownProgressBar;
class DownloadedSprite;
class IAudioService;
class ICardViewerService;
class LocalisedText;
class MappedSpriteImage;
class NamePlateViewModel;
class TeamStrikesViewModel;
class TeamTokensViewModel;

// One of the three bars. Both are empty where there is none.
struct BoostBarDefinition {
  Ref<BoostBarVisualController> boost_bar_visual;
  // Where lines to it end, in its middle.
  Ref<SceneObject> bar_position;
};

// Who a team is, and how it stands, beside its board. What has not changed from one model to the next stays as it is.
class TeamPanelViewModel final : public Component {
 public:
  static void Describe(Fields<TeamPanelViewModel>& fields);

  // Never null; an empty team at first.
  Shared<const TeamModel> Model() const { return models_.Value(); }
  void SetModel(Shared<const TeamModel> model);
  // Moves there, and ends with the new model.
  Routine TransitionToModel(Shared<const TeamModel> model, bool ready_anim_blocks);

  BoostBarDefinition GetBoostBarForAttackType(AttackType attack_type) const;
  // Stands for all three.
  Ref<SceneObject> GetCombinedBoostBarPosition() const { return combined_bar_position_; }
  // Where the lines of the warlord's rule and of tokens begin.
  Ref<SceneObject> SpecialRuleLineTransform() const { return warlord_trait_panel_; }
  Ref<SceneObject> TokenLineTransform() const;
  void TriggerWarlordSpecialRuleAnim();

  void SetHideTrophies(bool hide);

  // The portrait of the warlord was pressed.
  Observable<Unit> WarlordClicked() const { return warlord_clicked_; }
  const Ref<TeamHandViewModel>& HandViewModel() const { return hand_view_model_; }
  // Those that have no use while cards are being deployed.
  void ShowBattleOnlyControls(bool show) const { battle_only_controls_root_node_->SetActive(show); }

 private:
  void OnAwake() override;
  void OnStart() override;

  // Has `show` called with a part of each model, now and whenever that part has changed.
  template <class Part, class Show>
  void Follow(Part part, Show show);
  void FollowTeam();
  void FollowWarlord();

  void ShowDeadline(const std::optional<InputDeadlineModel>& deadline) const;
  void ShowStrikes(const std::optional<TeamStrikesModel>& strikes) const;
  void ShowTokens(const std::optional<TeamTokensModel>& tokens) const;
  void ShowTrophies() const;
  void ShowFaction(Faction faction) const;

  RoutineHandle UpdateBoostBar(AttackType attack_type, const TeamModel& model, bool wait_for_anim, bool instant) const;
  TooltipHandle CreateTooltip(AttackType attack_type) const;
  void ExplainSpecialRule() const;

  // A board may stand alone.
  OptionalNeed<IAudioService> audio_service_{this};
  OptionalNeed<ICardViewerService> card_viewer_service_{this};
  OptionalNeed<ITooltipService> tooltip_service_{this};

  Ref<NamePlateViewModel> player_name_plate_;
  Ref<SceneObject> trophy_layout_;
  Ref<LocalisedText> trophy_count_;
  Ref<MappedSpriteImage> trophy_faction_icon_;
  bool hide_trophies_ = false;

  Ref<DownloadedSprite> warlord_image_, warlord_frame_, warlord_trait_image_;
  Colour warlord_deployed_colour_ = {0.4f, 0.43f, 0.55f};
  Ref<Button> show_trait_details_button_;
  Ref<SceneObject> warlord_trait_panel_;
  Ref<Animator> warlord_panel_display_animator_;
  Ref<LocalisedText> cards_remaining_text_;

  Ref<BoostBarVisualController> melee_boost_bar_, ranged_boost_bar_, psychic_boost_bar_;
  Ref<SceneObject> combined_bar_position_;
  Ref<AttackBarEffectVisualiser> attack_bar_effect_visualiser_;

  Ref<CountdownProgressBar> input_deadline_;
  Ref<TeamStrikesViewModel> strikes_view_model_;
  Ref<TeamTokensViewModel> tokens_view_model_;
  Ref<TeamHandViewModel> hand_view_model_;
  Ref<SceneObject> battle_only_controls_root_node_;

  Subject<Unit> warlord_clicked_;
  BehaviourSubject<Shared<const TeamModel>> models_{std::make_shared<TeamModel>()};
};

}  // namespace OrvikGames::Tamsic
