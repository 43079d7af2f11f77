#include "battle_rounds_view_model.h"

#include <algorithm>

#include "battle/connection/i_battle_service.h"
#include "battle/connection/state/legacy_messages.h"
#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/guid.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/wrap_error.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "frontend/battle/sequences/battle_end_view_model.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "attack_prompt.h"
#include "battle_tutorial.h"
#include "deployment_prompt.h"

namespace OrvikGames::Tamsic {
namespace {

// A server tells all that has happened at once. If it knows less than the player has seen, nobody waits for the rest.
constexpr Duration longest_replay_pause = 2s;

bool HasReadied(const BattleState& state) {
  return std::ranges::any_of(state.teams, [](const TeamState& team) {
    return std::ranges::any_of(team.player_deck, [](const CharacterState& card) { return card.last_ready != nullptr; });
  });
}

template <class Event>
bool IsNews(const Shared<const Event>& before, const Shared<const Event>& now) {
  return now && !HaveSameId(before, now);
}

// Whether a card that stays where it is has changed a multiplier.
bool IsReadying(const TeamModel& before, const TeamModel& now) {
  const std::size_t count = std::min(before.active_cards.size(), now.active_cards.size());
  for (std::size_t slot = 0; slot < count; ++slot) {
    const Shared<const CardModel>&old_card = before.active_cards[slot], &card = now.active_cards[slot];
    if (IsSameCard(old_card, card) && IsNews(old_card->last_ready, card->last_ready)) return true;
  }
  return false;
}

}  // namespace

void BattleRoundsViewModel::Describe(Fields<BattleRoundsViewModel>& fields) {
  using Self = BattleRoundsViewModel;
  fields("playerTeamViewModel", &Self::player_team_view_model_)("enemyTeamViewModel", &Self::enemy_team_view_model_);
  fields("attackPrompt", &Self::attack_prompt_)("deploymentPrompt", &Self::deployment_prompt_);
  fields("tutorial", &Self::tutorial_)("battleEndViewModel", &Self::battle_end_view_model_);
  fields("buttons", &Self::buttons_)("panels", &Self::panels_)("noteText", &Self::note_text_);
  fields("note", &Self::note_);
  fields("errorScreen", &Self::error_screen_)("errorInstanceId", &Self::error_instance_id_);
  fields("backgroundObjects", &Self::background_objects_);
}

void BattleRoundsViewModel::Activation() {
  dialogs_->Init({background_objects_});
}

Routine BattleRoundsViewModel::Cleanup() {
  dialogs_->Init({});
  co_await NextFrame();
}

void BattleRoundsViewModel::OnEnable() {
  FollowSurroundings();
  FollowServer();
  for (const Ref<BattleTeamViewModel>& board : {player_team_view_model_, enemy_team_view_model_}) {
    board->SetCardLocator(this);
  }
  buttons_->SurrenderButton()->Clicked().Subscribe([this] { ShowSurrenderDialog(); }).AddTo(EnablePeriod());
  panels_->SetActive(false);
  SetNote("");
  Routines().Start(WrapError(
      Run(), [this](const std::exception_ptr& error) { OnFailed(error); }, logger_));
}

void BattleRoundsViewModel::OnDisable() {
  clock_->SetScale(1);
  pictures_.Unload();
}

void BattleRoundsViewModel::FollowSurroundings() {
  const auto take_options = [this](const Shared<BattleStartOptions>& options) {
    BattleModelBuilder::Terms terms = builder_.GetTerms();
    terms.player_team_index = battles_->PlayerTeamIndex();
    terms.enemy_team_index = battles_->EnemyTeamIndex();
    terms.game_mode = options ? options->game_mode : GameMode::Campaign;
    builder_.SetTerms(terms);
    inputs_.Begin(terms.player_team_index);
    hide_trophies_ = options && options->hide_trophies;
    delta_skip_index_ = options ? options->start_index : -1;
  };
  battles_->BattleStartOptions().Subscribe(take_options).AddTo(EnablePeriod());
  const auto take_customisation = [this](const CustomisationConfiguration& customisation) {
    BattleModelBuilder::Terms terms = builder_.GetTerms();
    terms.warlord_frames_enabled = customisation.warlord_frames_enabled;
    builder_.SetTerms(terms);
  };
  config_->GetConfig<CustomisationConfiguration>("/customisation").Subscribe(take_customisation).AddTo(EnablePeriod());
  const auto take_ftue = [this](const FTUEConfiguration& ftue) { ftue_ = ftue; };
  config_->GetConfig<FTUEConfiguration>("/ftueConfig").Subscribe(take_ftue).AddTo(EnablePeriod());
  const auto take_cards = [this](const Shared<const CardData>& cards) { builder_.SetCardData(cards); };
  repository_->CardData().Subscribe(take_cards).AddTo(EnablePeriod());
}

void BattleRoundsViewModel::FollowServer() {
  const auto hear_state = [this](const Shared<const BattleState>& state) {
    pending_states_.push_back(state);
    inputs_.Hear(*state, battles_->UseLegacyInput());
    Interrupt();
  };
  (battles_->BattleState() | ObserveOnMainThread()).Subscribe(hear_state).AddTo(EnablePeriod());
  const auto hear_message = [this](const auto& message) {
    inputs_.Hear(message);
    if (inputs_.Open() != last_asked_) Interrupt();
  };
  (battles_->MoveRequired() | ObserveOnMainThread()).Subscribe(hear_message).AddTo(EnablePeriod());
  (battles_->PickCardsRequired() | ObserveOnMainThread()).Subscribe(hear_message).AddTo(EnablePeriod());
  const auto hear_end = [this](const BattleEnd& message) {
    const BattleEndState end = BattleEndState::FromMessage(message);
    pending_interactions_.push_back([this, end] { return EndBattle(end); });
    Interrupt();
  };
  (battles_->BattleEnd() | ObserveOnMainThread()).Subscribe(hear_end).AddTo(EnablePeriod());
}

void BattleRoundsViewModel::Interrupt() {
  std::exchange(interrupt_, {}).request_stop();
}

// --- The loop

Routine BattleRoundsViewModel::Run() {
  while (!has_ended_.Value()) {
    if (const Shared<const BattleState> state = TakeState()) {
      co_await Play(state);
    } else if (!pending_interactions_.empty()) {
      const std::function<Routine()> interaction = pending_interactions_.front();
      pending_interactions_.pop_front();
      co_await interaction();
    } else if (const Shared<const BattleInput> input = inputs_.Open(); input && has_started_.Value()) {
      co_await Ask(input);
    } else {
      co_await NextFrame();
    }
  }
}

void BattleRoundsViewModel::OnFailed(const std::exception_ptr& error) const {
  const std::string instance_id = NewGuid();
  logger_->ErrorFormat("BattleRoundsViewModel::Run: {0} ({1})", error, instance_id);
  error_instance_id_->SetUnlocalisedText(instance_id);
  error_screen_->SetActive(true);
  scene_loader_->HideLoadingScreen(MainSceneNames::battle);
}

Shared<const BattleState> BattleRoundsViewModel::TakeState() {
  while (!pending_states_.empty()) {
    const Shared<const BattleState> state = pending_states_.front();
    pending_states_.pop_front();
    if (state->update_index >= delta_skip_index_) return state;
    skipped_ = state;
    skipped_at_ = clock_->Time(ClockKind::Real);
  }
  const bool is_last = skipped_ && clock_->Time(ClockKind::Real) - skipped_at_ > longest_replay_pause;
  return is_last ? skipped_ : nullptr;
}

Routine BattleRoundsViewModel::Play(Shared<const BattleState> state) {
  skipped_ = nullptr;
  // Who comes back finds the battle as he has left it.
  const bool has_come_back = state->update_index <= std::exchange(delta_skip_index_, -1);
  const BattleModel model = {state, model_.current_attack_type};
  if (has_come_back) {
    SetModel(model);
    PassOverTutorial(model);
  }
  if (!has_started_.Value() && state->setup_finished) StartBattle();
  co_await ShowHands(state);
  if (!has_come_back) co_await TransitionToModel(model);
  battles_->SetLatestBattleIndex(state->update_index);

  const InputRequired* const input = state->input_required.get();
  const bool is_enemys_turn = input && input->team_index == builder_.GetTerms().enemy_team_index;
  SetNote(is_enemys_turn ? "BATTLE_THEIR_ROUND" : "");
  if (!state->battle_end) co_return;
  pending_interactions_.push_back([this, end = *state->battle_end] { return EndBattle(end); });
}

Routine BattleRoundsViewModel::Ask(Shared<const BattleInput> input) {
  const bool is_new = std::exchange(last_asked_, input) != input;
  const std::stop_token token = interrupt_.get_token();
  is_picking_cards_ = std::holds_alternative<PickCardsInputPayload>(input->choice);
  if (is_picking_cards_) {
    co_await deployment_prompt_->Ask(*this, input, token);
  } else {
    co_await attack_prompt_->Ask(*this, input, is_new, token);
  }
  is_picking_cards_ = false;
  SetNote("");
}

void BattleRoundsViewModel::StartBattle() {
  scene_loader_->HideLoadingScreen(MainSceneNames::battle);
  panels_->SetActive(true);
  has_started_.Set(true);
}

// What this state explains was explained before the player left.
void BattleRoundsViewModel::PassOverTutorial(const BattleModel& model) {
  const BattleState& state = *model.battle_state;
  if (HasReadied(state)) tutorial_->PassOver("ready");
  for (const Shared<const TeamModel>& team : ModelsOf(model)) {
    if (team) tutorial_->PassOver("showBattleActions", team.get());
  }
  if (HasWarlordOnBoard(state, builder_.GetTerms().player_team_index)) tutorial_->PassOver("warlordDeployment");
}

// --- What is shown

void BattleRoundsViewModel::SetModel(BattleModel model) {
  model_ = std::move(model);
  const BattleState& state = *model_.battle_state;
  pictures_.Load(state.character_data, builder_.Cards().traits);
  const auto& terms = builder_.GetTerms();
  const bool has_warlord =
      HasWarlordOnBoard(state, terms.player_team_index) || HasWarlordOnBoard(state, terms.enemy_team_index);
  music_.Begin(GetEnemyFaction(state, terms.enemy_team_index), has_warlord);
  const TeamModels teams = ModelsOf(model_);
  for (int index = 0; index < std::ssize(teams); ++index) {
    if (teams[index]) GetTeamViewModel(index)->SetModel(teams[index]);
  }
}

// Null where there is no board.
BattleRoundsViewModel::TeamModels BattleRoundsViewModel::ModelsOf(const BattleModel& model) {
  TeamModels teams;
  for (int index = 0; index < std::ssize(model.battle_state->teams); ++index) {
    const bool has_board = GetTeamViewModel(index) != nullptr;
    teams.push_back(has_board ? builder_.TeamFromModel(model, index, model_.battle_state->end_of_turn_boost) : nullptr);
  }
  return teams;
}

Routine BattleRoundsViewModel::TransitionToModel(BattleModel new_model) {
  const Shared<const BattleState> before = model_.battle_state, now = new_model.battle_state;
  if (IsNews(before->move_selected, now->move_selected)) new_model.current_attack_type = now->move_selected->attack;
  if (IsNews(before->end_of_turn_boost, now->end_of_turn_boost)) new_model.current_attack_type = AttackType::Invalid;
  if (HasReadied(*now)) co_await tutorial_->Check("ready");
  const TeamModels teams = ModelsOf(new_model);
  co_await ShowBattleActions(teams);
  co_await MoveBoards(teams);
  const bool leads = HasWarlordOnBoard(*now, builder_.GetTerms().player_team_index);
  if (leads) co_await tutorial_->Check("warlordDeployment");
  SetModel(new_model);
}

// The team that has something to show begins.
Routine BattleRoundsViewModel::ShowBattleActions(TeamModels teams) {
  const int count = static_cast<int>(teams.size());
  int start = 0;
  while (start < count && !(teams[start] && GetTeamViewModel(start)->HasPendingBattleActions(*teams[start]))) ++start;
  if (start < count && !is_picking_cards_) ShowBattleControls(true);
  std::vector<RoutineHandle> actions;
  for (int step = 0; step < count; ++step) {
    const int index = (start + step) % count;
    if (!teams[index]) continue;
    actions.push_back(Routines().Start(GetTeamViewModel(index)->ShowBattleActions(teams[index])));
    co_await tutorial_->Check("showBattleActions", teams[index]);
  }
  for (const RoutineHandle& action : actions) co_await action.OrThrow();
}

Routine BattleRoundsViewModel::MoveBoards(TeamModels teams) {
  bool waits_for_ready = false;
  for (int index = 0; index < std::ssize(teams); ++index) {
    waits_for_ready |= teams[index] && IsReadying(*GetTeamViewModel(index)->Model(), *teams[index]);
  }
  std::vector<RoutineHandle> moves;
  for (int index = 0; index < std::ssize(teams); ++index) {
    if (!teams[index]) continue;
    BattleTeamViewModel& board = *GetTeamViewModel(index);
    moves.push_back(Routines().Start(board.TransitionToModel(teams, index, waits_for_ready)));
  }
  for (const RoutineHandle& move : moves) co_await move.OrThrow();
}

// Face down, while the opponent picks from it.
Routine BattleRoundsViewModel::ShowHands(Shared<const BattleState> state) {
  for (int index = 0; index < std::ssize(state->teams); ++index) co_await ShowHand(state, index);
}

Routine BattleRoundsViewModel::ShowHand(Shared<const BattleState> state, int team_index) {
  const BattleTeamViewModel* const board = GetTeamViewModel(team_index);
  const TeamData* const data = FindTeamData(*state, team_index);
  const Ref<TeamHandViewModel> hand = board ? board->UiPanelViewModel()->HandViewModel() : nullptr;
  if (!hand || !data) co_return;
  const InputRequired* const input = state->input_required.get();
  const bool is_deploying = input && input->team_index == team_index && input->type == InputRequired::pick_cards &&
                            team_index != builder_.GetTerms().player_team_index;
  const auto model = std::make_shared<TeamHandModel>(*data, state->teams[team_index], is_deploying);
  const auto is_finished = std::make_shared<bool>(false);
  model->on_hand_animation_finished = [is_finished] { *is_finished = true; };
  hand->SetModel(model);
  co_await Until([&hand, &is_finished] { return !hand || *is_finished; });
}

BattleTeamViewModel* BattleRoundsViewModel::GetTeamViewModel(int team_index) const {
  const auto& terms = builder_.GetTerms();
  if (team_index == terms.player_team_index) return player_team_view_model_.Get();
  return team_index == terms.enemy_team_index ? enemy_team_view_model_.Get() : nullptr;
}

CardViewModel* BattleRoundsViewModel::LocateCard(std::string_view uid) const {
  CardViewModel* const card = player_team_view_model_->LocateCard(uid);
  return card ? card : enemy_team_view_model_->LocateCard(uid);
}

void BattleRoundsViewModel::ShowBattleControls(bool show) {
  for (const Ref<BattleTeamViewModel>& board : {player_team_view_model_, enemy_team_view_model_}) {
    board->ShowBattleOnlyControls(show);
  }
}

void BattleRoundsViewModel::SetNote(std::string_view key) const {
  note_->SetActive(!key.empty());
  if (!key.empty()) note_text_->SetLocalisedText(key);
}

// --- Answers

std::function<void()> BattleRoundsViewModel::AskAgainOnFailure(Shared<const BattleInput> input) {
  return [battle = Ref(this), input = std::move(input)] {
    if (battle) battle->inputs_.Reopen(*input);
  };
}

void BattleRoundsViewModel::OfferSurrender() const {
  buttons_->EnableSurrenderButton(true);
}

void BattleRoundsViewModel::ShowSurrenderDialog() {
  const Shared<IDialog> dialog = dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::surrender_confirmation,
                                                       .blur_background = true,
                                                       .fade_background = true});
  const auto on_closed = [this](DialogResult result) {
    if (result == DialogResult::Ok) Surrender();
  };
  if (dialog) dialog->Result().Subscribe(on_closed).AddTo(EnablePeriod());
}

// It counts as the answer to what is being asked.
void BattleRoundsViewModel::Surrender() {
  if (model_.battle_state->battle_end) return;
  const Shared<const BattleInput> input = inputs_.Open();
  if (input) inputs_.Answer(*input);
  battles_->ConcedeGame(input ? AskAgainOnFailure(input) : nullptr);
  Interrupt();
}

// --- The end

Routine BattleRoundsViewModel::EndBattle(BattleEndState battle_end) {
  logger_->Info("BattleEnd received - Activating End");
  if (!has_started_.Value()) StartBattle();
  has_ended_.Set(true);
  attack_prompt_->CloseForGood();
  SetNote("");
  const auto& terms = builder_.GetTerms();
  const bool has_won = battle_end.winning_team == terms.player_team_index;
  const auto state = std::make_shared<BattleState>(*model_.battle_state);
  const int losing_team = has_won ? terms.enemy_team_index : terms.player_team_index;
  if (FindTeam(*state, losing_team)) std::ranges::fill(state->teams[losing_team].active_cards, -1);
  const BattleModel cleared = {state, model_.current_attack_type};
  co_await TransitionToModel(cleared);

  logger_->Info("battleEndSignalled- Start.");
  music_.End(has_won);
  panels_->SetActive(false);
  battle_end_view_model_->Object().SetActive(true);
  co_await NextFrame();
  const BattleEndViewModel::Terms end_terms = {
      .show_skulls = DoesSpawnKillSkulls(*state, terms.game_mode),
      .player_team_index = terms.player_team_index,
      .enemy_team_index = terms.enemy_team_index,
      .skip_warlord_outro = !ftue_.warlord_popups_enabled || terms.game_mode == GameMode::FriendlyPvP,
      .hide_trophies = hide_trophies_};
  co_await battle_end_view_model_->ShowVisualisation(std::make_shared<BattleEndState>(battle_end), model_, end_terms);
  clock_->SetScale(1);
  battle_visualisation_finished_.OnNext({});
  logger_->Info("battleEndSignalled- End.");
}

}  // namespace OrvikGames::Tamsic
