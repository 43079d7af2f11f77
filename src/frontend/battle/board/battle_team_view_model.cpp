/*
 * Shows one team, its cards in their slots and its panel, and plays the way from one team model to
 * the next. model_ is the state on show: new models are compared with it, and it is replaced only
 * in SetModel, which is also the last step of a transition. ShowBattleActions plays what the
 * warlord and the cards do and leaves model_ as it is; TransitionToModel then plays the readies
 * and the changes on the board. Cards are matched by uid and looked up among the children of the
 * slots, so no separate list has to be kept in step.
 */
#include "frontend/battle/board/battle_team_view_model.h"

#include <algorithm>

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvases.h"
#include "frontend/battle/board/card_interaction_visualiser.h"
#include "frontend/battle/visuals/face_enemy_effect.h"
#include "frontend/battle/visuals/line_point_effect.h"
#include "frontend/battle/visuals/one_shot_effect.h"
#include "frontend/battle/visuals/play.h"
#include "frontend/battle/visuals/visual_databases.h"

namespace OrvikGames::Tamsic {
namespace {

using CardModels = std::vector<Shared<const CardModel>>;

// The panel lights up before anything comes from there.
constexpr Duration special_rule_lead = std::chrono::milliseconds(250);

// Null if there is none.
template <class Model>
Shared<const Model> ModelAt(const std::vector<Shared<const Model>>& models, std::size_t index) {
  // A negative index becomes a huge size_t on the way in and so gives null as well.
  return index < models.size() ? models[index] : nullptr;
}

bool Holds(const CardModels& cards, std::string_view uid) {
  return std::ranges::any_of(cards, [&](const auto& card) { return card && card->uid == uid; });
}

// Takes the handles by value, because callers return this routine and their own vectors are gone
// by the time it waits. The order of waiting does not matter, as it ends only after the last one.
Routine WaitForAll(std::vector<RoutineHandle> routines) {
  for (const RoutineHandle& routine : routines) co_await routine;
}

// The pointer belongs to the team model, so it is good only while teams keeps that model alive.
const CardModel* FindWarlord(const BattleTeamViewModel::TeamModels& teams, std::string_view uid) {
  for (const auto& team : teams) {
    if (team && team->warlord && team->warlord->uid == uid) return team->warlord.get();
  }
  return nullptr;
}

// Traits are compared by id, and an empty id matches nothing.
bool IsSpecialRule(const std::optional<TraitModel>& trait, const CardModel& warlord) {
  return trait && warlord.special_rule && !trait->id.empty() && trait->id == warlord.special_rule->id;
}

// A part without a value leaves its multiplier unchanged.
void Add(AttackMultipliers& multipliers, const AttackMultipliersDelta& delta) {
  multipliers.melee += delta.melee.value_or(0);
  multipliers.ranged += delta.ranged.value_or(0);
  multipliers.psychic += delta.psychic.value_or(0);
}

// The deck still counts the cards that are on their way from there.
Shared<const TeamModel> BeforeArrivals(const TeamModel& team, std::ptrdiff_t count) {
  const auto model = std::make_shared<TeamModel>(team);
  model->num_cards_in_deck += static_cast<int>(count);
  return model;
}

// Null if there is none, or it has no id.
const ActiveEffectModel* EffectOf(const Shared<const CardModel>& card) {
  const ActiveEffectModel* const effect = card ? card->active_effect.get() : nullptr;
  return effect && !effect->uid.empty() ? effect : nullptr;
}

// Null if nothing new has fired.
const ActiveEffectModel* NewWarlordEffect(const TeamModel& before, const TeamModel& now) {
  // Effects are told apart by uid, so one that is still in the model from last time does not fire
  // again. The result points into now.
  const ActiveEffectModel *const old_effect = EffectOf(before.warlord), *const effect = EffectOf(now.warlord);
  return effect && old_effect && effect->uid == old_effect->uid ? nullptr : effect;
}

// The active flag is the mark of arrival: LetCardsArrive sets it card by card, and SetModel sets
// it for whatever is left.
bool HasYetToArrive(const Ref<CardViewModel>& card) {
  return card && !card->Object().IsActive();
}

}  // namespace

void BattleTeamViewModel::Describe(Fields<BattleTeamViewModel>& fields) {
  using Self = BattleTeamViewModel;
  fields("cardSlots", &Self::card_slots_)("uiPanelViewModel", &Self::ui_panel_view_model_);
  fields("traitVisualDatabase", &Self::trait_visual_database_)("tokenVisualDatabase", &Self::token_visual_database_);
}

// model_ is read at the moment of the click, so listeners get the warlord of the latest model.
void BattleTeamViewModel::OnAwake() {
  ui_panel_view_model_->WarlordClicked()
      .Subscribe([this](Unit) {
        if (model_->warlord) on_card_clicked_.OnNext(model_->warlord);
      })
      .AddTo(Lifetime());
}

// Jumps to the model without animation. It can follow a transition that was stopped half-way,
// since it destroys what does not belong, puts each card in its slot, centres it there and makes
// it visible.
void BattleTeamViewModel::SetModel(Shared<const TeamModel> model) {
  model_ = std::move(model);
  const auto [cards, leaving] = Arrange(*model_);
  for (const Ref<CardViewModel>& card : leaving) card->Object().Destroy();
  for (std::size_t i = 0; i < cards.size(); ++i) {
    if (!cards[i]) continue;
    CardViewModel& card = *cards[i];
    if (card.Object().Parent() != &card_slots_[i]->Object()) card_slots_[i]->ReparentCardToSlot(card);
    // The index is valid because Arrange fills a place only where the team has a card model for
    // it.
    card.SetModel(model_->active_cards[i]);
    card.Object().SetLocalPosition({});
    card.Object().SetActive(true);
  }
  ui_panel_view_model_->SetModel(model_);
}

// Whatever lies there belongs to the board, also what a transition has left behind that was stopped half-way.
BattleTeamViewModel::Cards BattleTeamViewModel::CardsInSlots() const {
  Cards cards;
  for (const Ref<CardSlot>& slot : card_slots_) {
    if (!slot) continue;
    for (const SceneObject* const object : slot->Object().Children()) {
      if (CardViewModel* const card = object->GetComponent<CardViewModel>()) cards.emplace_back(card);
    }
  }
  return cards;
}

// Matches the team's cards with those on the board. If A, B and C lie there and the team now has B
// and D, cards holds B and a new D, and leaving holds A and C. Known cards are not moved yet: B
// stays in its old slot until SetModel or MoveCards puts it in the new one.
BattleTeamViewModel::Arrangement BattleTeamViewModel::Arrange(const TeamModel& team) {
  // The cards on the board are gathered before new ones are made, so a new card cannot end up
  // among those that leave.
  Arrangement result = {.cards = Cards(card_slots_.size()), .leaving = CardsInSlots()};
  for (std::size_t i = 0; i < card_slots_.size(); ++i) {
    const auto model = ModelAt(team.active_cards, i);
    if (!card_slots_[i] || !model || model->uid.empty()) continue;
    const auto known =
        std::ranges::find(result.leaving, model->uid, [](const auto& card) { return card->Model()->uid; });
    if (known == result.leaving.end()) {
      result.cards[i] = NewCard(*card_slots_[i]);
    } else {
      // The entry is copied before it is erased, since erasing invalidates known. Once erased it
      // cannot be matched again, so a uid that came twice would get a second card.
      result.cards[i] = *known;
      result.leaving.erase(known);
    }
    result.cards[i]->SetCardLocator(card_locator_);
    result.cards[i]->SetReadyRenderer(ready_renderer_);
    result.cards[i]->EnablePreviewClick(true);
  }
  return result;
}

CardViewModel& BattleTeamViewModel::NewCard(CardSlot& slot) {
  CardViewModel& card = slot.NewCard();
  // The model is asked for at the click, so the listener gets what the card shows then, not what
  // it had when it was made.
  card.OnClick().Subscribe([this, &card](Unit) { on_card_clicked_.OnNext(card.Model()); }).AddTo(Lifetime());
  return card;
}

// Compares slot by slot against model_ and plays nothing, so it can be asked before
// ShowBattleActions.
bool BattleTeamViewModel::HasPendingBattleActions(const TeamModel& new_model) const {
  if (NewWarlordEffect(*model_, new_model)) return true;
  for (std::size_t i = 0; i < model_->active_cards.size(); ++i) {
    const auto card = model_->active_cards[i], next = ModelAt(new_model.active_cards, i);
    if (card && next && card->HasPendingActions(*next)) return true;
  }
  return false;
}

// Plays the warlord's effect first, then the cards one after the other in slot order. model_ is
// not replaced, so TransitionToModel still finds the old state to start from.
Routine BattleTeamViewModel::ShowBattleActions(Shared<const TeamModel> new_model) {
  co_await ShowWarlordEffect(new_model);
  // A copy, so that the loop keeps its cards even if model_ is replaced during one of the waits.
  const CardModels cards = model_->active_cards;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    const auto next = ModelAt(new_model->active_cards, i);
    if (!IsSameCard(cards[i], next) || !cards[i]->HasPendingActions(*next)) continue;
    // The old card with only its latest actions taken from the new one. Its other values stay as
    // they were, so they change later, in TransitionToModel.
    const auto acting = std::make_shared<CardModel>(*cards[i]);
    acting->active_effect = next->active_effect;
    acting->last_attack = next->last_attack;
    acting->last_ready = next->last_ready;
    const Ref<CardViewModel> card = LocateCard(acting->uid);
    // If the team has a batch of multiplier changes, ShowReadies plays the readies, and the card
    // is told to leave them out.
    co_await Play(card, card->TransitionToModel(acting, !new_model->attack_multiplier_modifications));
  }
}

// His rule fires, or the team's tokens are spent.
Routine BattleTeamViewModel::ShowWarlordEffect(Shared<const TeamModel> new_model) {
  // The effect lives inside new_model, which this routine holds by its own pointer, so it outlasts
  // the waits below. It also proves that the new model has a warlord.
  const ActiveEffectModel* const effect = NewWarlordEffect(*model_, *new_model);
  if (!effect) co_return;
  const Cards targets = LocateCards(card_locator_, effect->targets);
  if (IsSpecialRule(effect->trait, *new_model->warlord)) co_await AnimateSpecialRule(*effect->trait, targets);
  if (!effect->token_effect.empty()) co_await AnimateTokenEffect(effect->token_effect, targets);
}

// The panel animation and the short lead come in any case. The configured delay is waited for only
// if an icon effect, a line or a target effect will follow it.
Routine BattleTeamViewModel::AnimateSpecialRule(TraitModel trait, Cards targets) {
  ui_panel_view_model_->TriggerWarlordSpecialRuleAnim();
  co_await WaitFor(special_rule_lead, ClockKind::Game);
  if (!trait_visual_database_) co_return;
  const TraitVisualConfig& look = trait_visual_database_->Get(trait.effect_id);
  const bool is_seen_on_targets = !targets.empty() && (look.line_effect || look.target_effect);
  if (!look.special_rule_icon_effect_template && !is_seen_on_targets) co_return;
  co_await WaitFor(FromSeconds(look.line_delay), ClockKind::Game);

  const Vec3 from = OnTable(ui_panel_view_model_->SpecialRuleLineTransform());
  if (look.special_rule_icon_effect_template) {
    LinePointEffect::TriggerCopy(*look.special_rule_icon_effect_template, Object(), from);
  }
  // The lines and the hits are set going before any is awaited, so they overlap, and the routine
  // lasts as long as the longest of them.
  const auto lines = DrawLines(look, from, targets);
  std::vector<RoutineHandle> hits;
  for (const Ref<CardViewModel>& target : targets) {
    hits.push_back(Play(target, target->SpawnTraitEffect(look.target_effect, look.target_effect_delay,
                                                         look.target_effect_block_time, look.target_effect_attach)));
  }
  for (const Observable<Unit>& line : lines) co_await EndOf(line);
  for (const RoutineHandle& hit : hits) co_await hit;
}

// The effect on the counter and the lines to the targets run side by side, and the routine ends
// when both are done.
Routine BattleTeamViewModel::AnimateTokenEffect(std::string token_effect_id, Cards targets) {
  if (!token_visual_database_) co_return;
  const TokenVisualConfig& look = token_visual_database_->Get(token_effect_id);
  const Ref<SceneObject> counter = ui_panel_view_model_->TokenLineTransform();
  const auto lines = DrawLines(look, OnTable(counter), targets);
  const RoutineHandle effect = Play(Ref(*this), SpawnTokenEffect(look, counter));
  for (const Observable<Unit>& line : lines) co_await EndOf(line);
  co_await effect;
}

Routine BattleTeamViewModel::SpawnTokenEffect(const TokenVisualConfig& look, Ref<SceneObject> token_counter) {
  if (!token_counter || !look.token_icon_effect_template) co_return;
  if (look.token_effect_delay > 0) co_await WaitFor(FromSeconds(look.token_effect_delay), ClockKind::Game);
  // The copy is added inactive, so it can be turned to the right side before PlayOneShot takes
  // over.
  const Ref<SceneObject> effect = AddTokenEffect(look, *token_counter);
  if (FaceEnemyEffect* const facing = effect->GetComponent<FaceEnemyEffect>()) {
    facing->SetTeam(/*is_enemy_team=*/!model_->IsPlayerTeam());
  }
  co_await PlayOneShot(effect, look.token_effect_block_time);
}

// On the counter, or on the table where that is seen.
SceneObject& BattleTeamViewModel::AddTokenEffect(const TokenVisualConfig& look, SceneObject& token_counter) const {
  const Template& original = *look.token_icon_effect_template;
  // An attached effect becomes a child of the counter and moves with it. Any other goes to the top
  // of the scene and stays where the counter was at that moment.
  if (look.token_effect_attach) return token_counter.AddCopy(original, {.active = false});
  SceneObject& effect =
      Object().GetScene()->Top().AddCopy(original, {.active = false, .world_position = OnTable(token_counter)});
  // The copy was given only a position, so the counter's rotation has to be carried over
  // separately.
  effect.Set(&Placement::rotation, token_counter.ToWorld().ToPose().rotation);
  return effect;
}

// Serves both trait and token looks, which therefore need the same names for their line fields.
// Missing targets are skipped, so there may be fewer lines than targets, and none at all without a
// line effect.
template <class Look>
std::vector<Observable<Unit>> BattleTeamViewModel::DrawLines(const Look& look, Vec3 from, const Cards& targets) {
  std::vector<Observable<Unit>> lines;
  for (const Ref<CardViewModel>& target : targets) {
    if (!target || !look.line_effect) continue;
    const Vec3 to = target->GetTraitLinePosition(look.target_line_point, model_->team_index);
    lines.push_back(look.reverse_line ? line_renderer_pool_->DrawLine(to, from, look.line_effect)
                                      : line_renderer_pool_->DrawLine(from, to, look.line_effect));
  }
  return lines;
}

// The place is dereferenced, so it has to exist.
Vec3 BattleTeamViewModel::OnTable(const Ref<SceneObject>& place_in_ui) const {
  return TraitVisualLine::GetPosition(*place_in_ui, /*is_in_ui=*/true, *canvases_);
}

// Each stage is awaited before the next begins: readies, panel, cards that leave, cards that
// change slots, arrivals, changes to the cards. Leaving comes before moving, so that a slot is
// clear when another card hops into it. model_ keeps the old state until the final SetModel, which
// the comparison in ShowReadies depends on. A team that is not among the models ends the routine
// at once.
Routine BattleTeamViewModel::TransitionToModel(TeamModels new_models, int team_idx, bool wait_for_ready_anim) {
  const auto new_model = ModelAt(new_models, team_idx);
  if (!new_model) co_return;
  co_await ShowReadies(new_models, new_model);

  const Arrangement arrangement = Arrange(*new_model);
  // Arrange has just made the new cards, so the panel starts with the deck as it was before any of
  // them left it.
  const auto panel_model = BeforeArrivals(*new_model, std::ranges::count_if(arrangement.cards, HasYetToArrive));
  co_await Play(ui_panel_view_model_, ui_panel_view_model_->TransitionToModel(panel_model, wait_for_ready_anim));

  co_await RemoveCards(arrangement.leaving, new_model);
  co_await MoveCards(arrangement.cards);
  co_await LetCardsArrive(arrangement.cards, new_model);
  co_await UpdateCards(arrangement.cards, new_model);
  SetModel(new_model);
}

Routine BattleTeamViewModel::ShowReadies(TeamModels teams, Shared<const TeamModel> new_model) {
  const auto batch = new_model->attack_multiplier_modifications;
  // A batch that the current model already carries has been shown and is not played again.
  if (!IsNews(model_->attack_multiplier_modifications, batch)) co_return;
  // A working copy of the old model takes the changes one at a time, so the panel follows each
  // ready. A melee multiplier of 2 with changes of 1 and 2 shows as 3, then as 5.
  TeamModel ready_model = *model_;
  for (const AttackMultiplierModificationModel& change : batch->modifications) {
    Add(ready_model.attack_multipliers, change.delta);
    co_await Play(Ref(*this), ShowReady(change, teams, *new_model));
    const auto panel_model = std::make_shared<TeamModel>(ready_model);
    co_await Play(ui_panel_view_model_, ui_panel_view_model_->TransitionToModel(panel_model, true));
  }
}

// Picks the one animation that fits the source, the most specific first: a warlord's special rule,
// another card, a team, and last the end of the round. If nothing fits, an empty routine comes
// back and the caller goes straight on to the panel.
Routine BattleTeamViewModel::ShowReady(const AttackMultiplierModificationModel& change, const TeamModels& teams,
                                       const TeamModel& team) {
  if (!ready_renderer_) return {};
  const auto source = change.source.value_or(AttackModificationSourceModel());
  // The animation shows the intended change, while ShowReadies adds the delta itself to the panel,
  // and the two may differ.
  const AttackMultipliersDelta& delta = change.intended_delta;
  if (!source.card_id.empty()) {
    const CardModel* const warlord = FindWarlord(teams, source.card_id);
    if (warlord && IsSpecialRule(source.trait, *warlord)) {
      return ready_renderer_->ShowSpecialRuleReady(delta, team.team_index, warlord->team_index, *source.trait);
    }
    // Without a locator the card is null, and the renderer still gets the change and the trait.
    const Ref<CardViewModel> card = card_locator_ ? card_locator_->LocateCard(source.card_id) : nullptr;
    return ready_renderer_->ShowReady(delta, team.team_index, card, source.trait);
  }
  if (source.team_index) {
    return ready_renderer_->ShowReady(delta, team.team_index, *source.team_index, source.trait);
  }
  return team.end_of_turn ? ready_renderer_->ShowEndOfRoundReady(delta, team.team_index) : Routine();
}

// Those that go back to the hand just leave; the others die, one after the other.
Routine BattleTeamViewModel::RemoveCards(Cards leaving, Shared<const TeamModel> new_model) {
  for (const Ref<CardViewModel>& card : leaving) {
    // The card still carries its old model here, and its uid is looked up in the new hand.
    const bool dies = !Holds(new_model->hand, card->Model()->uid);
    if (dies) co_await Play(card, card->ShowKill());
    card->Object().Destroy();
  }
}

// Starts the hops together and returns a routine that waits for them. Cards that already lie in
// their slot are left out.
Routine BattleTeamViewModel::MoveCards(Cards cards) {
  std::vector<RoutineHandle> hops;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    if (!cards[i] || !card_slots_[i] || cards[i]->Object().Parent() == &card_slots_[i]->Object()) continue;
    // Has to be read before the card gets its new parent, or the hop would not start from the old
    // place.
    const Vec3 from = cards[i]->Object().WorldPosition();
    card_slots_[i]->ReparentCardToSlot(*cards[i]);
    hops.push_back(cards[i]->GetInteractionVisualiser()->Shuffle(from, card_slots_[i]->Object().WorldPosition()));
  }
  return WaitForAll(std::move(hops));
}

Routine BattleTeamViewModel::LetCardsArrive(Cards cards, Shared<const TeamModel> new_model) {
  for (std::size_t i = 0; i < cards.size(); ++i) {
    if (!HasYetToArrive(cards[i])) continue;
    // With 12 cards in the new deck and two on their way, the panel has shown 14 so far. It drops
    // to 13 as the first card sets out and to 12 with the second.
    const auto still_to_come = std::count_if(cards.begin() + i + 1, cards.end(), HasYetToArrive);
    ui_panel_view_model_->SetModel(BeforeArrivals(*new_model, still_to_come));
    const Ref<CardViewModel> card = cards[i];
    card->SetModel(new_model->active_cards[i]);
    card->Object().SetActive(true);
    co_await Play(card, card->ShowArrival());
    // Whatever the arrival did to the position, the card comes to rest at the origin of its slot.
    card->Object().SetLocalPosition({});
  }
}

// The cards change side by side. Those that have just arrived go through this too, with the model
// they already have.
Routine BattleTeamViewModel::UpdateCards(Cards cards, Shared<const TeamModel> new_model) {
  std::vector<RoutineHandle> changes;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    if (!cards[i]) continue;
    // Readies in a batch were already played by ShowReadies, so the cards handle them only when
    // there is no batch.
    const bool process_ready = !new_model->attack_multiplier_modifications;
    changes.push_back(Play(cards[i], cards[i]->TransitionToModel(new_model->active_cards[i], process_ready)));
  }
  return WaitForAll(std::move(changes));
}

// Null for an index out of range, negative ones included, and for a slot that is not set.
CardSlot* BattleTeamViewModel::GetSlot(int slot_index) const {
  return slot_index >= 0 && slot_index < std::ssize(card_slots_) ? card_slots_[slot_index].Get() : nullptr;
}

// An empty uid finds nothing, even if a card on the board has an empty one too.
CardViewModel* BattleTeamViewModel::LocateCard(std::string_view uid) const {
  for (const Ref<CardViewModel>& card : CardsInSlots()) {
    if (!uid.empty() && card->Model()->uid == uid) return card.Get();
  }
  return nullptr;
}

}  // namespace OrvikGames::Tamsic
