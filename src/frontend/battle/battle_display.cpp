/*
 * Plays the difference between two battle states on the player's and the enemy's board. A
 * transition compares the new state with model_, announces a move, a surrender or a boost, lets
 * the boards act and move, shows the battle effects, and then hands the new model to SetModel,
 * which makes it the base of the next comparison. So model_ must hold a state before the first
 * transition. Prompts for the opponent take a separate path through AnnouncePrompt, with their own
 * memory in announced_prompt_.
 */
#include "battle_display.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "frontend/battle/hud/battle_effect_visualiser.h"
#include "frontend/battle/sequences/turn_indicator_view_model.h"

#include "battle_events.h"
#include "battle_tutorial.h"

namespace OrvikGames::Tamsic {
namespace {

// Null if the state does not ask this team. The last one may still hold a question, but nobody is asked any more.
const InputRequired* PromptFor(const BattleState& state, int team_index) {
  const InputRequired* const input = state.battle_end ? nullptr : state.input_required.get();
  return input && input->team_index == team_index ? input : nullptr;
}

// One card with a last_ready is enough, on whichever team, and the whole deck is searched, not
// just the cards on the board.
bool HasReadied(const BattleState& state) {
  return std::ranges::any_of(state.teams, [](const TeamState& team) {
    return std::ranges::any_of(team.player_deck, [](const CharacterState& card) { return card.last_ready != nullptr; });
  });
}

// Whether a card that stays where it is has changed a multiplier.
bool IsReadying(const TeamModel& before, const TeamModel& now) {
  // Slots that only one of the rows has are left out: with 2 cards before and 3 now, slots 0 and 1
  // are compared.
  const std::size_t count = std::min(before.active_cards.size(), now.active_cards.size());
  for (std::size_t slot = 0; slot < count; ++slot) {
    const Shared<const CardModel>&old_card = before.active_cards[slot], &card = now.active_cards[slot];
    // A new card in the slot does not count, even if it brings a last_ready with it.
    if (IsSameCard(old_card, card) && IsNews(old_card->last_ready, card->last_ready)) return true;
  }
  return false;
}

}  // namespace

void BattleDisplay::Describe(Fields<BattleDisplay>& fields) {
  using Self = BattleDisplay;
  fields("playerTeamViewModel", &Self::player_team_view_model_)("enemyTeamViewModel", &Self::enemy_team_view_model_);
  fields("battleEffectVisualiser", &Self::battle_effect_visualiser_)("events", &Self::events_);
  fields("tutorial", &Self::tutorial_)("turnIndicatorViewModel", &Self::turn_indicator_);
}

// Both boards get the same locator, so a lookup from either of them reaches the cards of both.
void BattleDisplay::OnEnable() {
  for (const Ref<BattleTeamViewModel>& board : {player_team_view_model_, enemy_team_view_model_}) {
    board->SetCardLocator(this);
  }
}

BattleTeamViewModel* BattleDisplay::GetTeamViewModel(int team_index) const {
  const auto& terms = builder_.GetTerms();
  if (team_index == terms.player_team_index) return player_team_view_model_.Get();
  return team_index == terms.enemy_team_index ? enemy_team_view_model_.Get() : nullptr;
}

CardViewModel* BattleDisplay::LocateCard(std::string_view uid) const {
  // The player's board is asked first, and the enemy's only if that finds nothing.
  CardViewModel* const card = player_team_view_model_->LocateCard(uid);
  return card ? card : enemy_team_view_model_->LocateCard(uid);
}

Observable<Shared<const CardModel>> BattleDisplay::CardClicked() const {
  return Merge(player_team_view_model_->OnCardClick(), enemy_team_view_model_->OnCardClick());
}

void BattleDisplay::SetPickingCards(bool is_picking) {
  // ShowBattleActions reads this flag too, or it would bring the controls back while the player
  // picks. Clearing it does not show them again by itself; that is left to the next team with
  // pending actions, or to a caller of ShowBattleControls.
  is_picking_cards_ = is_picking;
  if (is_picking) ShowBattleControls(false);
}

void BattleDisplay::ShowBattleControls(bool show) const {
  for (const Ref<BattleTeamViewModel>& board : {player_team_view_model_, enemy_team_view_model_}) {
    board->ShowBattleOnlyControls(show);
  }
}

void BattleDisplay::SetHideTrophies(bool hide) const {
  for (const Ref<BattleTeamViewModel>& board : {player_team_view_model_, enemy_team_view_model_}) {
    board->UiPanelViewModel()->SetHideTrophies(hide);
  }
}

// --- The state that is shown

BattleDisplay::TeamModels BattleDisplay::ModelsOf(const BattleModel& model) {
  // Has one entry for each team of the state, so that a position is also a team index. With the
  // player at 0, the enemy at 2 and another team at 1, entry 1 is null. The loops over the result
  // skip null entries and may then use GetTeamViewModel without a check.
  TeamModels teams;
  for (int index = 0; index < std::ssize(model.battle_state->teams); ++index) {
    const bool has_board = GetTeamViewModel(index) != nullptr;
    // The boost is that of model_, not of the model passed in. During a transition this is the
    // state still on show, while after SetModel both are the same.
    teams.push_back(has_board ? builder_.TeamFromModel(model, index, model_.battle_state->end_of_turn_boost) : nullptr);
  }
  return teams;
}

void BattleDisplay::SetModel(BattleModel model) {
  // Must come before ModelsOf, which reads the boost from model_.
  model_ = std::move(model);
  const BattleState& state = *model_.battle_state;
  pictures_.Load(state.character_data, builder_.Cards().traits);
  FollowWithMusic(state);
  const TeamModels teams = ModelsOf(model_);
  for (int index = 0; index < std::ssize(teams); ++index) {
    if (teams[index]) GetTeamViewModel(index)->SetModel(teams[index]);
  }
}

void BattleDisplay::FollowWithMusic(const BattleState& state) {
  const auto& terms = builder_.GetTerms();
  // A warlord on either side counts. Reporting false later does no harm, as the music remembers
  // the first one.
  const bool has_warlord =
      HasWarlordOnBoard(state, terms.player_team_index) || HasWarlordOnBoard(state, terms.enemy_team_index);
  music_.Follow(GetEnemyFaction(state, terms.enemy_team_index), has_warlord);
}

// The first state may not have been shown yet.
void BattleDisplay::StartMusic(Faction enemy_faction, const std::string& environment_audio_event) {
  // While the music is idle this only notes the faction, so that Start plays the right piece at
  // once. The false does not undo a warlord that SetModel has already reported.
  music_.Follow(enemy_faction, /*has_warlord=*/false);
  music_.Start(environment_audio_event);
}

void BattleDisplay::End(bool has_won) {
  music_.End(has_won);
  turn_indicator_->DisableAllTurnIndicators();
}

Routine BattleDisplay::ReturnTo(BattleModel model) {
  // Makes the state its own predecessor, so the transition at the end finds no new move, surrender
  // or boost in it. The tutorial steps passed over below are those that ShowTeams and
  // ShowBattleActions check, and so must be passed over before that transition starts.
  SetModel(model);
  const BattleState& state = *model.battle_state;
  if (HasReadied(state)) tutorial_->PassOver("ready");
  for (const Shared<const TeamModel>& team : ModelsOf(model)) {
    if (team) tutorial_->PassOver("showBattleActions", team.get());
  }
  if (HasWarlordOnBoard(state, builder_.GetTerms().player_team_index)) tutorial_->PassOver("warlordDeployment");
  // What lies on cards, bars and the field comes with a transition.
  return TransitionToModel(std::move(model));
}

Routine BattleDisplay::TransitionToModel(BattleModel new_model) {
  // Both states are held here for the whole routine, across its waits.
  const Shared<const BattleState> before = model_.battle_state, now = new_model.battle_state;
  FollowWithMusic(*now);  // a warlord is heard as he comes
  // The remembered team starts out empty, so the first transition sets the indicator even if
  // nothing else has changed.
  if (std::exchange(current_player_turn_, now->initiative_team) != now->initiative_team) {
    turn_indicator_->SetTurnIndicator(now->initiative_team == builder_.GetTerms().player_team_index);
  }
  if (IsNews(before->move_selected, now->move_selected)) {
    // The attack type has to be in new_model before ModelsOf builds the team models from it
    // further down.
    new_model.current_attack_type = now->move_selected->attack;
    co_await ShowMove(now);
  }
  if (IsNews(before->team_surrendered, now->team_surrendered)) co_await events_->HandleTeamSurrender(now);
  const bool has_boost = IsNews(before->end_of_turn_boost, now->end_of_turn_boost);
  // Comes after the move, so if one state brings both, the boost has the last word and no attack
  // type remains.
  if (has_boost) new_model.current_attack_type = AttackType::Invalid;
  const TeamState* const boosted = has_boost ? FindTeam(*now, now->end_of_turn_boost->team_index) : nullptr;
  // Otherwise the board shows it with all that has changed the multipliers.
  const bool shows_boost = boosted && !boosted->attack_multiplier_modifications;
  if (shows_boost) co_await ShowBoost(now);

  co_await ShowTeams(now, ModelsOf(new_model), shows_boost);
  if (battle_effect_visualiser_) {
    co_await battle_effect_visualiser_->TransitionToModel(BattleEffectsModel(new_model));
  }
  // Has to be last: ModelsOf, ShowStrikes and MoveBoards still need the old models to find out
  // what changed.
  SetModel(new_model);
}

// --- What has happened

Routine BattleDisplay::AnnouncePrompt(Shared<const BattleState> state) {
  const int enemy = builder_.GetTerms().enemy_team_index;
  const InputRequired* const prompt = PromptFor(*state, enemy);
  const bool attacks = prompt && prompt->type == InputRequired::pick_move;
  const bool deploys = prompt && prompt->type == InputRequired::pick_cards;
  // Done before the waits below, so that a reminder still pending does not pop up while hands are
  // being shown.
  if (!attacks) events_->EndOpponentsTurn();
  // With -1 no team is deploying, which puts away a banner still on show.
  const int deploying_team = deploys ? enemy : -1;
  co_await events_->HandleTeamDeploying(state, deploying_team);
  for (int index = 0; index < std::ssize(state->teams); ++index) co_await ShowHand(state, index);
  // Not by the state that is shown: who comes back is told, too.
  const bool is_new = IsNews(std::exchange(announced_prompt_, state->input_required), state->input_required);
  // The prompt is remembered above even when it is no attack or not for the enemy. The same prompt
  // in a later state therefore brings no second banner.
  if (attacks && is_new) co_await events_->TriggerYourTurnBanner(state, enemy);
}

Routine BattleDisplay::ShowMove(Shared<const BattleState> state) {
  co_await tutorial_->Check("");
  co_await events_->HandleMoveSelected(state);
}

Routine BattleDisplay::ShowBoost(Shared<const BattleState> state) {
  // This is no coroutine itself: it hands on the routine of the banner, so the reference into the
  // state is used only before the return. Without a board the routine is empty.
  const EndOfTurnBoost& boost = *state->end_of_turn_boost;
  const BattleTeamViewModel* const board = GetTeamViewModel(boost.team_index);
  if (!board) return {};
  MultiplierChanges boosts;
  // Every boosted type counts 1, so a boost of two attack types becomes two entries of 1 each.
  for (const AttackType type : boost.attack_types) boosts.emplace_back(type, 1.f);
  return events_->HandleEndOfTurnBoost(std::move(boosts), board->UiPanelViewModel());
}

Routine BattleDisplay::ShowTeams(Shared<const BattleState> state, TeamModels teams, bool waits_for_boost) {
  // The order matters to the viewer: the ready hint comes before anything moves, strikes start
  // without being waited for, actions finish before the boards move, and the warlord hint waits
  // until the boards have moved.
  if (HasReadied(*state)) co_await tutorial_->Check("ready");
  ShowStrikes(*state, teams);
  co_await ShowBattleActions(teams);
  co_await MoveBoards(teams, waits_for_boost);
  const bool leads = HasWarlordOnBoard(*state, builder_.GetTerms().player_team_index);
  if (leads) co_await tutorial_->Check("warlordDeployment");
}

void BattleDisplay::ShowStrikes(const BattleState& state, const TeamModels& teams) {
  for (int index = 0; index < std::ssize(teams); ++index) {
    if (!teams[index] || !teams[index]->strikes) continue;
    // The board still has its old model here. A strike is told when the count rises, as from 1 to
    // 2, but not when it stays at 2 or when the old model had no strikes at all.
    const std::optional<TeamStrikesModel>& before = GetTeamViewModel(index)->Model()->strikes;
    if (before && before->strikes < teams[index]->strikes->strikes) events_->HandleTeamStrike(state, index);
  }
}

// The team that has something to show begins.
Routine BattleDisplay::ShowBattleActions(TeamModels teams) {
  const int count = static_cast<int>(teams.size());
  int start = 0;
  while (start < count && !(teams[start] && GetTeamViewModel(start)->HasPendingBattleActions(*teams[start]))) ++start;
  // If no team has pending actions, start equals count and the controls stay as they are.
  if (start < count && !is_picking_cards_) ShowBattleControls(true);
  std::vector<RoutineHandle> actions;
  for (int step = 0; step < count; ++step) {
    // Wraps round, so each team has its turn once. With three teams and start 2 the order is 2, 0,
    // 1; with start 3, when nothing is pending, it is 0, 1, 2.
    const int index = (start + step) % count;
    if (!teams[index]) continue;
    // Started but not awaited, so the actions of the teams may overlap. Only the tutorial check
    // holds up the next team.
    actions.push_back(Routines().Start(GetTeamViewModel(index)->ShowBattleActions(teams[index])));
    co_await tutorial_->Check("showBattleActions", teams[index]);
  }
  for (const RoutineHandle& action : actions) co_await action.OrThrow();
}

Routine BattleDisplay::MoveBoards(TeamModels teams, bool waits_for_boost) {
  // Settled for all teams before the first board starts, since both boards must get the same
  // answer and the comparison needs their old models.
  bool waits_for_ready = waits_for_boost;
  for (int index = 0; index < std::ssize(teams); ++index) {
    waits_for_ready |= teams[index] && IsReadying(*GetTeamViewModel(index)->Model(), *teams[index]);
  }
  std::vector<RoutineHandle> moves;
  for (int index = 0; index < std::ssize(teams); ++index) {
    if (!teams[index]) continue;
    BattleTeamViewModel& board = *GetTeamViewModel(index);
    // Each board gets the models of all teams with its own index, and the boards move at the same
    // time; the loop below waits until the last is done.
    moves.push_back(Routines().Start(board.TransitionToModel(teams, index, waits_for_ready)));
  }
  for (const RoutineHandle& move : moves) co_await move.OrThrow();
}

// Face down, while the opponent picks from it.
Routine BattleDisplay::ShowHand(Shared<const BattleState> state, int team_index) {
  const BattleTeamViewModel* const board = GetTeamViewModel(team_index);
  const TeamData* const data = FindTeamData(*state, team_index);
  const Ref<TeamHandViewModel> hand = board ? board->UiPanelViewModel()->HandViewModel() : nullptr;
  if (!hand || !data) co_return;
  const InputRequired* const prompt = PromptFor(*state, team_index);
  // The player's own picking is not passed on as deploying.
  const bool is_deploying =
      prompt && prompt->type == InputRequired::pick_cards && team_index != builder_.GetTerms().player_team_index;
  const auto model = std::make_shared<TeamHandModel>(*data, state->teams[team_index], is_deploying);
  // Shared with the callback, which the model may keep and call after this routine has ended. It
  // is set before SetModel, so an animation that ends at once is noticed as well.
  const auto is_finished = std::make_shared<bool>(false);
  model->on_hand_animation_finished = [is_finished] { *is_finished = true; };
  hand->SetModel(model);
  // A hand that is switched off may never report an end, so the wait must not depend on the
  // callback alone.
  co_await Until([&hand, &is_finished] { return *is_finished || !hand->IsActiveAndEnabled(); });
}

}  // namespace OrvikGames::Tamsic
