/*
 * Plays battle visuals on two made-up teams by giving the view models changed copies of their
 * models and starting their animations as routines. OnStart fills both teams, and cards can be
 * listed only after that. Changes to single cards queue up behind last_move_, so each builds on
 * the one before. Animations of traits, status effects and special rules instead go through
 * Replace, where a new one stops the one its handle holds. The models on show are never edited in
 * place.
 */
#include "trait_visual_test_tool.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/guid.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/hud/attack_bar_effect_visualiser.h"
#include "frontend/battle/hud/battle_effect_visualiser.h"
#include "frontend/battle/visuals/i_camera_provider.h"
#include "frontend/battle/visuals/visual_databases.h"

namespace OrvikGames::Tamsic {
namespace {

// These are also the places in the TeamModels that ShowMultipliers puts together, player first, so
// the numbers and that order must agree.
constexpr int player_index = 0, enemy_index = 1;
// The panel's labels name three cards on each side and have to change along with this.
constexpr int slot_count = 3;

// An effect id serves as the id of the trait.
TraitModel TraitOf(std::string id) {
  TraitModel trait;
  trait.id = trait.effect_id = std::move(id);
  return trait;
}

Shared<CardModel> TestCard(std::string id, int wounds, bool is_player) {
  const auto card = std::make_shared<CardModel>();
  card->id = std::move(id);
  // The cards of a team share one id, so only a new uid lets LocateCard tell them apart.
  card->uid = NewGuid();
  // Current and base values start equal: 30 and 30 for an active card, 100 and 100 for the
  // warlord.
  card->wounds = card->base_wounds = wounds;
  card->melee = card->base_melee = 12;
  card->current_attack_type = AttackType::Melee;
  card->attack_multipliers = {1, 1, 1};
  card->team_index = is_player ? player_index : enemy_index;
  card->is_player_team = is_player;
  // Both indexes are the same on every card; only team_index depends on the side.
  card->player_team_index = player_index;
  card->enemy_team_index = enemy_index;
  return card;
}

Shared<const TeamModel> TestTeam(bool is_player) {
  const auto team = std::make_shared<TeamModel>();
  team->team_index = is_player ? player_index : enemy_index;
  team->player_team_index = player_index;
  team->name = is_player ? "Player" : "Enemy";
  team->has_initiative = is_player;
  team->attack_multipliers = {1, 1, 1};
  const auto warlord = TestCard("CHAR_0100", 100, is_player);
  warlord->is_warlord = true;
  warlord->special_rule = TraitOf("WL_001");
  // The warlord is kept apart from active_cards, so CardsOf doesn't list it and the panel can't
  // choose it.
  team->warlord = warlord;
  for (int slot = 0; slot < slot_count; ++slot) team->active_cards.push_back(TestCard("CHAR_0001", 30, is_player));
  return team;
}

AttackMultipliersDelta ToAll(float change) {
  return {change, change, change};
}

}  // namespace

void TraitVisualTestTool::Describe(Fields<TraitVisualTestTool>& fields) {
  using Self = TraitVisualTestTool;
  fields("mainCamera", &Self::main_camera_)("playerTeamViewModel", &Self::player_team_view_model_);
  fields("enemyTeamViewModel", &Self::enemy_team_view_model_);
  fields("battleEffectVisualiser", &Self::battle_effect_visualiser_);
}

void TraitVisualTestTool::OnStart() {
  camera_provider_->Set(main_camera_);
  SetUpTeam(true);
  SetUpTeam(false);
}

void TraitVisualTestTool::SetUpTeam(bool is_player) {
  const Ref<BattleTeamViewModel>& team = TeamOf(is_player);
  // The tool itself is the locator for both teams, because its LocateCard searches both sides,
  // while a team searches its own.
  team->SetCardLocator(this);
  team->SetModel(TestTeam(is_player));
  team->ShowBattleOnlyControls(true);
}

const Ref<BattleTeamViewModel>& TraitVisualTestTool::TeamOf(bool is_player) const {
  return is_player ? player_team_view_model_ : enemy_team_view_model_;
}

// Keeps the order of active_cards, so the panel's "own 1" is the card that TestTeam added first.
TraitVisualTestTool::Cards TraitVisualTestTool::CardsOf(const Ref<BattleTeamViewModel>& team) {
  Cards cards;
  for (const Shared<const CardModel>& card : team->Model()->active_cards)
    cards.emplace_back(team->LocateCard(card->uid));
  return cards;
}

CardViewModel* TraitVisualTestTool::LocateCard(std::string_view uid) const {
  CardViewModel* const card = player_team_view_model_->LocateCard(uid);
  // The enemy team's answer is passed on as it is, so null means that neither team has the uid.
  return card ? card : enemy_team_view_model_->LocateCard(uid);
}

void TraitVisualTestTool::Replace(RoutineHandle& running, Routine next) {
  // The old routine is stopped before its handle is overwritten, as nothing could reach it
  // afterwards. Moves that it has already started have handles of their own and are not stopped
  // here.
  running.Stop();
  running = Routines().Start(std::move(next));
}

RoutineHandle TraitVisualTestTool::Move(Ref<CardViewModel> card, Change change) {
  // MoveAfter receives the old handle before the new one is stored, which forms a chain: of three
  // calls in a row, the third waits for the second and the second for the first.
  return last_move_ = Routines().Start(MoveAfter(last_move_, card, std::move(change)));
}

// The parameters are values, since the routine goes on after the call that started it has
// returned, and last_move_ has by then been given another handle.
Routine TraitVisualTestTool::MoveAfter(RoutineHandle last, Ref<CardViewModel> card, Change change) {
  co_await last;
  // Copied only after the wait, so that the copy has what the move before it changed. Copied
  // earlier, it would bring back the older state: after "Begin" for two effects, the first would
  // be lost.
  const auto model = std::make_shared<CardModel>(*card->Model());
  change(*model);
  co_await card->TransitionToModel(model, /*process_ready=*/false);
}

// --- Traits

void TraitVisualTestTool::RunTraitVisual(Ref<CardViewModel> source, std::string trait_id, Cards targets,
                                         std::optional<StatusEffect> target_status_effect) {
  Replace(trait_routine_,
          ShowTrait(source, TraitOf(std::move(trait_id)), std::move(targets), std::move(target_status_effect)));
}

Routine TraitVisualTestTool::ShowTrait(Ref<CardViewModel> source, TraitModel trait, Cards targets,
                                       std::optional<StatusEffect> target_status_effect) {
  // The trait replaces the whole list, so traits of earlier runs don't pile up on the card.
  const RoutineHandle moved = Move(source, [trait](CardModel& card) { card.active_traits = {trait}; });
  // Other moves may still be ahead in the queue; without this wait the animation could start
  // before the card has its trait.
  co_await moved;
  co_await source->TraitActivatedAnim(trait, targets);
  if (!target_status_effect) co_return;
  // These moves are queued but not awaited, so this routine can end before the targets show the
  // effect. If it is stopped during the animation, the targets don't get it at all.
  for (const Ref<CardViewModel>& target : targets) SetStatusEffectValue(target, *target_status_effect, 1);
}

void TraitVisualTestTool::RunTraitLine(const Ref<CardViewModel>& source, const Ref<CardViewModel>& target,
                                       const TraitVisualConfig& trait) {
  // Clearing comes before the checks, so a call for a trait without a line still removes the
  // earlier line.
  line_.Clear();
  if (!trait.line_effect || !source || !target) return;
  // Reversing swaps the cards but not the points: the line then starts on the target card, at
  // source_line_point. The team index remains that of the source card in both cases.
  const Ref<CardViewModel>&start = trait.reverse_line ? target : source, &end = trait.reverse_line ? source : target;
  const int team_index = source->Model()->team_index;
  line_.SubscribeTo(line_renderer_pool_->DrawLine(start->GetTraitLinePosition(trait.source_line_point, team_index),
                                                  end->GetTraitLinePosition(trait.target_line_point, team_index),
                                                  trait.line_effect));
}

void TraitVisualTestTool::RunSpecialRuleVisual(bool is_player, std::string trait_id, Cards targets) {
  const Ref<BattleTeamViewModel>& team = TeamOf(is_player);
  const TraitModel rule = TraitOf(std::move(trait_id));
  const auto model = std::make_shared<TeamModel>(*team->UiPanelViewModel()->Model());
  // Copying the team copies only the pointer to its warlord. The warlord needs a copy of its own,
  // or the new rule would also appear in the model that is still in use.
  const auto warlord = std::make_shared<CardModel>(*model->warlord);
  warlord->special_rule = rule;
  model->warlord = warlord;
  // Only the UI panel gets this model, at once and before the animation starts; the team's own
  // model is not set here.
  team->UiPanelViewModel()->SetModel(model);
  Replace(special_rule_routine_, team->AnimateSpecialRule(rule, std::move(targets)));
}

// --- Status effects and figures

void TraitVisualTestTool::SetStatusEffectValue(Ref<CardViewModel> card, StatusEffect status_effect, int value) {
  // Only the sign matters: 1 and 5 both set the effect, 0 and -1 remove it. The change runs later,
  // so it captures values and no references.
  Move(card, [status_effect, is_active = value > 0](CardModel& model) {
    const std::string id = NameOf(status_effect);
    if (is_active) {
      model.status_effects[id] = {.overlay_id = status_effect};
    } else {
      model.status_effects.Erase(id);
    }
  });
}

void TraitVisualTestTool::PlayStatusEffectActivateAnim(const Ref<CardViewModel>& card, StatusEffect status_effect,
                                                       Cards targets, std::string animation_trigger) {
  // Uses the same handle as the traits, so it stops a trait's animation and a later trait stops
  // this one.
  Replace(trait_routine_,
          card->StatusEffectActivatedAnim(status_effect, std::move(targets), std::move(animation_trigger)));
}

void TraitVisualTestTool::ClearAllStatusEffects(Ref<CardViewModel> card) {
  // Goes through the queue too, so it also removes effects whose moves were requested just before.
  Move(card, [](CardModel& model) { model.status_effects = {}; });
}

void TraitVisualTestTool::PlayStatChangeAnim(const Ref<CardViewModel>& card, std::optional<int> wounds,
                                             std::optional<int> melee, std::optional<int> ranged,
                                             std::optional<int> psychic) {
  std::vector<CardViewModel::StatChange> changes;
  for (const auto& [id, change] :
       {std::pair("wounds", wounds), {"melee", melee}, {"ranged", ranged}, {"psychic", psychic}}) {
    // Tests whether a change is given, not whether it is zero: -7 goes from 100 to 93, 0 from 100
    // to 100, and an empty one is left out.
    if (change) changes.push_back({id, 100, 100 + *change});
  }
  Routines().Start(card->AnimateStatChanges(std::move(changes)));
}

// --- Teams and the field

void TraitVisualTestTool::PlayOutflankAnim(Ref<CardViewModel> card, std::string trait_id) {
  Replace(trait_routine_, ShowOutflanking(card, TraitOf(std::move(trait_id))));
}

// Sets both teams back to 1, shows the trait, then takes the other team to 0.8 and the card's own
// team to 1.2. Without the reset, a second run would start from the values the first one left.
Routine TraitVisualTestTool::ShowOutflanking(Ref<CardViewModel> card, TraitModel trait) {
  const bool is_player = card->Model()->is_player_team;
  const Ref<BattleTeamViewModel> own = TeamOf(is_player), other = TeamOf(!is_player);
  const Cards no_targets;
  const AttackModificationSourceModel by_card = {.card_id = card->Model()->uid, .trait = trait};
  // The gain of the card's team is put down to the other team, by its index, while the other
  // team's loss is put down to the card.
  const AttackModificationSourceModel by_team = {.team_index = other->Model()->team_index, .trait = trait};
  co_await ShowMultipliers(other, 0, by_card);
  co_await ShowMultipliers(own, 0, by_card);
  co_await ShowTrait(card, trait, no_targets, std::nullopt);
  co_await ShowMultipliers(other, -0.2f, by_card);
  co_await ShowMultipliers(own, 0.2f, by_team);
}

Routine TraitVisualTestTool::ShowMultipliers(Ref<BattleTeamViewModel> team, float change,
                                             AttackModificationSourceModel source) {
  const auto model = std::make_shared<TeamModel>(*team->Model());
  // Set outright and not added to the present values, so repeated calls don't add up: -0.2 gives
  // 0.8 each time.
  model->attack_multipliers = {1 + change, 1 + change, 1 + change};
  // The copy may still carry the modifications of an earlier call; with a change of 0 it has to
  // end up without any.
  model->attack_multiplier_modifications = nullptr;
  if (change != 0) {
    const AttackMultiplierModifications batch = {.id = NewGuid()};
    const auto modifications = std::make_shared<AttackMultiplierModificationsModel>(batch, CardData());
    modifications->modifications.push_back({ToAll(change), ToAll(change), source});
    model->attack_multiplier_modifications = modifications;
  }
  // By their indexes.
  BattleTeamViewModel::TeamModels teams = {player_team_view_model_->Model(), enemy_team_view_model_->Model()};
  // The transition takes the models of both teams, so the changed one replaces its old self: for
  // the enemy team, the entry at 1.
  teams[model->team_index] = model;
  co_await team->TransitionToModel(teams, model->team_index, /*wait_for_ready_anim=*/true);
}

void TraitVisualTestTool::RunBattleEffectVisual(std::string battle_effect_id) {
  // No handle is kept, so a second effect does not stop the first; StopBattleEffects is there for
  // that.
  Routines().Start(battle_effect_visualiser_->ShowBattleEffect(std::move(battle_effect_id)));
}

void TraitVisualTestTool::StopBattleEffects() {
  Routines().Start(battle_effect_visualiser_->StopBattleEffects());
}

void TraitVisualTestTool::RunAttackBarEffectVisual(const std::vector<AttackType>& attack_types,
                                                   const std::string& effect_id) {
  for (AttackBarEffectVisualiser* const bars : Object().FindAllBelow<AttackBarEffectVisualiser>()) {
    // Each pair of visualiser and type gets its own routine, so they run side by side: two
    // visualisers and three types make six.
    for (const AttackType type : attack_types) Routines().Start(bars->ShowAttackBarEffect(type, effect_id));
  }
}

void TraitVisualTestTool::StopAttackBarEffects() {
  for (AttackBarEffectVisualiser* const bars : Object().FindAllBelow<AttackBarEffectVisualiser>()) {
    Routines().Start(bars->StopAttackBarEffects());
  }
}

}  // namespace OrvikGames::Tamsic
