/*
 * Shows one team's side of the battle HUD by picking single values out of a stream of team models
 * and pushing them to their controls. SetModel publishes a model at once. TransitionToModel first
 * runs the strikes, the attack bar effect and the boost bars on the incoming model and publishes
 * it last, so the plain subscriptions catch up at the end. OnAwake makes those subscriptions,
 * while OnStart hooks up tooltips and clicks. The strikes and tokens views and the tooltip, card
 * viewer and audio services may be absent, so the code tests them before use.
 */
#include "frontend/battle/hud/team_panel_view_model.h"

#include <algorithm>
#include <tuple>

#include "assets/downloaded_assets.h"
#include "engine/animation/animator.h"
#include "engine/controls/button.h"
#include "engine/controls/event_trigger.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/letter_case.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/texts/localised_text.h"
#include "frontend/battle/hud/attack_bar_effect_visualiser.h"
#include "frontend/battle/hud/boost_bar_visual_controller.h"
#include "frontend/battle/hud/team_strikes_view_model.h"
#include "frontend/battle/hud/team_tokens_view_model.h"
#include "frontend/battle/visuals/play.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/plates/name_plate_view_model.h"
#include "ui/controls/countdown_progress_bar.h"
#include "ui/controls/mapped_sprite_image.h"
#include "ui/tooltips/tooltip_helper.h"

namespace OrvikGames::Tamsic {
namespace {

using TeamPointer = Shared<const TeamModel>;

// A team without a warlord gives an empty id, so losing the warlord still counts as a change and
// reaches the portrait.
std::string WarlordId(const TeamPointer& team) {
  return team->warlord ? team->warlord->id : "";
}

// Falls back to a default TraitModel both when there is no warlord and when the warlord has no
// rule, so callers test one id for emptiness instead of two nested values.
TraitModel SpecialRule(const TeamPointer& team) {
  return team->warlord ? team->warlord->special_rule.value_or(TraitModel()) : TraitModel();
}

// Neither on the board nor dead.
bool IsWarlordInDeck(const TeamPointer& team) {
  // Entries of active_cards can be null, because the builder stores nullptr for an index that the
  // deck does not have.
  const auto is_warlord = [](const auto& card) { return card && card->is_warlord; };
  // A team without a warlord gives false as well, so its portrait takes the deployed colour.
  return team->warlord && !team->warlord->IsDefeated() && std::ranges::none_of(team->active_cards, is_warlord);
}

}  // namespace

void TeamPanelViewModel::Describe(Fields<TeamPanelViewModel>& fields) {
  using Self = TeamPanelViewModel;
  fields("playerNamePlate", &Self::player_name_plate_)("trophyLayout", &Self::trophy_layout_);
  fields("trophyCount", &Self::trophy_count_)("trophyFactionIcon", &Self::trophy_faction_icon_);
  fields("warlordImage", &Self::warlord_image_)("warlordFrame", &Self::warlord_frame_);
  fields("warlordDeployedColour", &Self::warlord_deployed_colour_);
  fields("warlordTraitPanel", &Self::warlord_trait_panel_)("warlordTraitImage", &Self::warlord_trait_image_);
  fields("showTraitDetailsButton", &Self::show_trait_details_button_);
  fields("warlordPanelDisplayAnimator", &Self::warlord_panel_display_animator_);
  fields("cardsRemainingText", &Self::cards_remaining_text_)("meleeBoostBar", &Self::melee_boost_bar_);
  fields("rangedBoostBar", &Self::ranged_boost_bar_)("psychicBoostBar", &Self::psychic_boost_bar_);
  fields("combinedBarPosition", &Self::combined_bar_position_);
  fields("attackBarEffectVisualiser", &Self::attack_bar_effect_visualiser_);
  fields("inputDeadline", &Self::input_deadline_);
  fields("strikesViewModel", &Self::strikes_view_model_)("tokensViewModel", &Self::tokens_view_model_);
  fields("handViewModel", &Self::hand_view_model_);
  fields("battleOnlyControlsRootNode", &Self::battle_only_controls_root_node_);
}

// --- What is shown

template <class Part, class Show>
void TeamPanelViewModel::Follow(Part part, Show show) {
  (models_ | Map(part) | Distinct()).Subscribe(show).AddTo(Lifetime());
}

// Distinct keeps repeats of a part from reaching its handler, so a new model with the same strikes
// leaves the strikes view alone. The subscriptions are bound to Lifetime().
void TeamPanelViewModel::OnAwake() {
  FollowTeam();
  FollowWarlord();
  Follow(&TeamModel::input_deadline, [this](const auto& deadline) { ShowDeadline(deadline); });
  Follow(&TeamModel::strikes, [this](const auto& strikes) { ShowStrikes(strikes); });
  Follow(&TeamModel::tokens, [this](const auto& tokens) { ShowTokens(tokens); });
  // The handler reads Model() instead of its argument because UpdateBoostBar wants the whole team.
  // The bars jump here; after TransitionToModel they have already been sent to these values, so
  // the jump changes nothing.
  Follow(&TeamModel::attack_multipliers, [this](const auto&) {
    for (const AttackType type : all_attack_types) UpdateBoostBar(type, *Model(), false, /*instant=*/true);
  });
}

// Name, customisations and title travel as one tuple, so a change to several of them at once
// builds one name plate model and not three.
void TeamPanelViewModel::FollowTeam() {
  const auto identity = [](const TeamPointer& team) {
    return std::tuple(team->name, team->customisations, team->custom_title);
  };
  // make_from_tuple hands the parts to the NamePlateModel constructor in tuple order, so the tuple
  // above has to follow the order of the constructor's parameters.
  Follow(identity, [this](const auto& parts) {
    player_name_plate_->SetModel(std::make_shared<NamePlateModel>(std::make_from_tuple<NamePlateModel>(parts)));
  });
  // The count is ignored because visibility also hangs on hide_trophies_; ShowTrophies reads both
  // for itself.
  Follow(&TeamModel::trophy_count, [this](const auto&) { ShowTrophies(); });
  Follow(&TeamModel::faction, [this](Faction faction) { ShowFaction(faction); });
  Follow(&TeamModel::num_cards_in_deck, [this](int count) { cards_remaining_text_->SetAmount(count); });
}

void TeamPanelViewModel::FollowWarlord() {
  Follow(&WarlordId, [this](const std::string& id) { warlord_image_->SetAsset(id, AssetType::CharacterImage); });
  Follow(&IsWarlordInDeck, [this](bool is_in_deck) {
    // The portrait is tinted through the Image on the same object as warlord_image_, so that
    // object must carry both components.
    const Ref<Image> portrait = warlord_image_->Object().GetComponent<Image>();
    portrait->SetColour(is_in_deck ? Colour() : warlord_deployed_colour_);
  });
  Follow(&TeamModel::warlord_frame_asset_id, [this](const std::string& id) {
    warlord_frame_->SetAsset(id, AssetType::WarlordFrame, /*hide_if_empty_or_null=*/true);
  });
  Follow(&SpecialRule, [this](const TraitModel& rule) {
    // An empty id hides the panel, which covers a team without a warlord and a warlord without a
    // rule alike.
    warlord_trait_panel_->SetActive(!rule.id.empty());
    warlord_trait_image_->SetAsset(rule.asset_id, AssetType::TraitIcon);
  });
}

void TeamPanelViewModel::ShowDeadline(const std::optional<InputDeadlineModel>& deadline) const {
  // A missing deadline is sent on as a default one rather than skipped, so the values of the
  // previous countdown are overwritten. The binding follows the field order of InputDeadlineModel,
  // duration first, while SetDeadline takes the moment first.
  const auto [duration, moment, show_after] = deadline.value_or(InputDeadlineModel());
  input_deadline_->SetDeadline(moment, duration, show_after, /*use_network_time=*/true);
}

void TeamPanelViewModel::ShowStrikes(const std::optional<TeamStrikesModel>& strikes) const {
  if (!strikes_view_model_) return;
  strikes_view_model_->Object().SetActive(strikes.has_value());
  if (strikes) strikes_view_model_->SetModel(*strikes);
}

void TeamPanelViewModel::ShowTokens(const std::optional<TeamTokensModel>& tokens) const {
  if (!tokens_view_model_) return;
  tokens_view_model_->Object().SetActive(tokens.has_value());
  if (tokens) tokens_view_model_->SetModel(std::make_shared<TeamTokensModel>(*tokens));
}

// The flag is not part of the team model, so no subscription notices it and the trophies must be
// refreshed by hand. ShowTrophies dereferences Model(), so a team has to be set before this is
// called.
void TeamPanelViewModel::SetHideTrophies(bool hide) {
  hide_trophies_ = hide;
  ShowTrophies();
}

void TeamPanelViewModel::ShowTrophies() const {
  const std::optional<int> count = Model()->trophy_count;
  // Tests whether there is a count, not whether it is above zero: 0 trophies are shown as 0, and
  // only a missing count hides the layout.
  trophy_layout_->SetActive(count && !hide_trophies_);
  if (count) trophy_count_->SetAmount(*count);
}

void TeamPanelViewModel::ShowFaction(Faction faction) const {
  trophy_faction_icon_->Object().SetActive(faction != Faction::Invalid);
  // The sprite is looked up by what NameOf returns, so the sprites of this image must be keyed by
  // the same names.
  trophy_faction_icon_->SetSprite(NameOf(faction));
}

void TeamPanelViewModel::SetModel(Shared<const TeamModel> model) {
  models_.OnNext(std::move(model));
}

// Model() still gives the old team until the last line, so each animation gets its data from the
// incoming model directly. Strikes and attack bar effect play one after the other, then the bars,
// and only then do the subscriptions see the new team. The model must not be null.
Routine TeamPanelViewModel::TransitionToModel(Shared<const TeamModel> model, bool ready_anim_blocks) {
  if (strikes_view_model_ && model->strikes) {
    // ShowStrikes switches this object off for a team without strikes, so it has to be on again
    // before the first strikes can animate.
    strikes_view_model_->Object().SetActive(true);
    co_await Play(strikes_view_model_, strikes_view_model_->TransitionToModel(*model->strikes));
  }
  const AttackBarEffectModel effects(*model);
  co_await Play(attack_bar_effect_visualiser_, attack_bar_effect_visualiser_->TransitionToModel(effects));

  std::vector<RoutineHandle> bars;
  // SetFillValue is called on all the bars before the first wait, so they can fill side by side;
  // waiting inside this loop would fill them in turn.
  for (const AttackType type : all_attack_types) bars.push_back(UpdateBoostBar(type, *model, ready_anim_blocks, false));
  for (const RoutineHandle& bar : bars) co_await bar;
  SetModel(model);
}

// --- The bars

BoostBarDefinition TeamPanelViewModel::GetBoostBarForAttackType(AttackType attack_type) const {
  const Ref<BoostBarVisualController> bar = attack_type == AttackType::Melee     ? melee_boost_bar_
                                            : attack_type == AttackType::Ranged  ? ranged_boost_bar_
                                            : attack_type == AttackType::Psychic ? psychic_boost_bar_
                                                                                 : nullptr;
  // An unlinked bar and an attack type without one both give an empty definition, so Object() is
  // only asked of a bar that exists.
  if (!bar) return {};
  return {bar, bar->Object()};
}

// The team is a parameter because TransitionToModel fills the bars for a team that is not
// published yet. A type without a bar gives an empty handle.
RoutineHandle TeamPanelViewModel::UpdateBoostBar(AttackType attack_type, const TeamModel& model, bool wait_for_anim,
                                                 bool instant) const {
  const Ref<BoostBarVisualController> bar = GetBoostBarForAttackType(attack_type).boost_bar_visual;
  if (!bar) return {};
  return bar->SetFillValue(ForAttack(model.attack_multipliers, attack_type), wait_for_anim, instant);
}

// Runs from the lambda made in OnStart, so the boost is read from the team of that moment and not
// from the one present when the events were set up.
TooltipHandle TeamPanelViewModel::CreateTooltip(AttackType attack_type) const {
  const int boost = BoostBarVisualController::PercentOf(ForAttack(Model()->attack_multipliers, attack_type));
  // If NameOf gives Melee, the key is MELEE_SORT. TextKey marks it as a key, unlike the plain
  // number beside it.
  const std::string type = UpperCased(NameOf(attack_type)) + "_SORT";
  return tooltip_service_->ShowTooltip({.text = "TOOLTIP_READY_BARS",
                                        .loc_params = {{"DamageBoost", boost}, {"DamageType", TextKey(type)}},
                                        .target = GetBoostBarForAttackType(attack_type).bar_position});
}

// --- What can be pressed

void TeamPanelViewModel::OnStart() {
  for (const AttackType type : all_attack_types) {
    // Leaves only the loop, so the buttons below still work without a tooltip service.
    if (!tooltip_service_) break;
    const Ref<SceneObject> bar = GetBoostBarForAttackType(type).bar_position;
    EventTrigger* const trigger = bar->GetComponent<EventTrigger>();
    // The type is captured by value because the loop variable is gone when the tooltip opens.
    if (trigger) TooltipHelper::CreateTooltipEvents(*trigger, *this, [this, type] { return CreateTooltip(type); });
  }
  const Ref<Button> portrait = warlord_image_->Object().GetComponent<Button>();
  portrait->Clicked().Subscribe([this] { warlord_clicked_.OnNext({}); }).AddTo(Lifetime());
  show_trait_details_button_->Clicked().Subscribe([this] { ExplainSpecialRule(); }).AddTo(Lifetime());
}

void TeamPanelViewModel::ExplainSpecialRule() const {
  const std::string id = SpecialRule(Model()).id;
  if (id.empty() || !card_viewer_service_) return;
  // A non-empty id proves that there is a warlord, since SpecialRule gives an empty id without
  // one; hence no further check. A rule without stored parameters is shown with an empty set.
  card_viewer_service_->ShowTraitDisplayScreen({{id, Model()->warlord->trait_description_params.ValueOr(id, {})}},
                                               /*battle=*/true);
}

// Null when the panel has no tokens view, so callers have to test the result.
Ref<SceneObject> TeamPanelViewModel::TokenLineTransform() const {
  return tokens_view_model_ ? Ref(tokens_view_model_->Object()) : nullptr;
}

// Only the sound is optional: without an audio service the animation is still triggered.
void TeamPanelViewModel::TriggerWarlordSpecialRuleAnim() {
  if (audio_service_) audio_service_->TriggerEvent("battle_warlord_rule_activate");
  warlord_panel_display_animator_->SetTrigger("RuleActivated");
}

}  // namespace OrvikGames::Tamsic
