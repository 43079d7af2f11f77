/*
 * Plays a battle through one coroutine, Run, fed by subscriptions that are made in OnEnable. The
 * subscriptions only queue states and interactions or update the inputs; Run takes them one at a
 * time, states first, then interactions, then the open question. Interrupt stops the token that
 * the current prompt was given, which is how a newer state gets its turn. EndBattle sets
 * has_ended_, and that ends the loop.
 */
#include "battle_rounds_view_model.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "battle/connection/i_battle_service.h"
#include "battle/connection/state/legacy_messages.h"
#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/guid.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/helpers/wrap_error.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "frontend/battle/sequences/battle_end_view_model.h"
#include "frontend/battle/sequences/battle_start_view_model.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "attack_prompt.h"
#include "battle_display.h"
#include "battle_environment.h"
#include "battle_events.h"
#include "deployment_prompt.h"

namespace OrvikGames::Tamsic {
namespace {

// A server tells all that has happened at once. If it knows less than the player has seen, nobody waits for the rest.
constexpr Duration longest_replay_pause = 2s;

// Clock scale for PvP battles, set in StartBattle. The player gets no choice of speed there.
constexpr double pvp_speed = 2.4;

}  // namespace

void BattleRoundsViewModel::Describe(Fields<BattleRoundsViewModel>& fields) {
  using Self = BattleRoundsViewModel;
  fields("display", &Self::display_)("environment", &Self::environment_)("events", &Self::events_);
  fields("attackPrompt", &Self::attack_prompt_)("deploymentPrompt", &Self::deployment_prompt_);
  fields("battleStartViewModel", &Self::battle_start_view_model_);
  fields("battleEndViewModel", &Self::battle_end_view_model_)("buttons", &Self::buttons_)("panels", &Self::panels_);
  fields("gameSpeedModifier", &Self::game_speed_modifier_)("noteText", &Self::note_text_)("note", &Self::note_);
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
  FollowPresses();
  panels_->SetActive(false);
  SetNote("");
  // The loop starts after the subscriptions are in place. An exception from anything that Run
  // awaits ends up in OnFailed, and the loop does not go on after it.
  Routines().Start(WrapError(
      Run(), [this](const std::exception_ptr& error) { OnFailed(error); }, logger_));
}

void BattleRoundsViewModel::OnDisable() {
  // A battle can be left before EndBattle has put the scale back, so it is done here as well;
  // otherwise the PvP speed would stay on the clock.
  clock_->SetScale(1);
  environment_->DestroyEnvironment();
}

void BattleRoundsViewModel::FollowSurroundings() {
  const auto take_options = [this](const Shared<BattleStartOptions>& options) {
    // The terms are read, changed in part and written back, because the customisation below sets
    // another field of the same struct. Starting from empty terms would wipe what the other
    // subscription has set.
    BattleModelBuilder::Terms terms = display_->Builder().GetTerms();
    terms.player_team_index = battles_->PlayerTeamIndex();
    terms.enemy_team_index = battles_->EnemyTeamIndex();
    terms.game_mode = options ? options->game_mode : GameMode::Campaign;
    display_->Builder().SetTerms(terms);
    events_->Begin(terms.player_team_index, terms.enemy_team_index);
    inputs_.Begin(terms.player_team_index);
    is_pvp_ = options && options->is_pvp;
    hide_trophies_ = options && options->hide_trophies;
    delta_skip_index_ = options ? options->start_index : -1;
  };
  battles_->BattleStartOptions().Subscribe(take_options).AddTo(EnablePeriod());
  const auto take_customisation = [this](const CustomisationConfiguration& customisation) {
    BattleModelBuilder::Terms terms = display_->Builder().GetTerms();
    terms.warlord_frames_enabled = customisation.warlord_frames_enabled;
    display_->Builder().SetTerms(terms);
  };
  config_->GetConfig<CustomisationConfiguration>("/customisation").Subscribe(take_customisation).AddTo(EnablePeriod());
  config_->Keep("/battle", configuration_).AddTo(EnablePeriod());
  config_->Keep("/ftueConfig", ftue_).AddTo(EnablePeriod());
  config_->Keep("/speedModifier", speed_modifier_).AddTo(EnablePeriod());
  const auto take_cards = [this](const Shared<const CardData>& cards) { display_->Builder().SetCardData(cards); };
  repository_->CardData().Subscribe(take_cards).AddTo(EnablePeriod());
}

void BattleRoundsViewModel::FollowServer() {
  const auto hear_state = [this](const Shared<const BattleState>& state) {
    // The queues have no lock, so the handlers here are moved to the main thread first. The state
    // is queued before Interrupt, so that Run finds it as soon as the prompt gives way.
    pending_states_.push_back(state);
    inputs_.Hear(*state, battles_->UseLegacyInput());
    Interrupt();
  };
  (battles_->BattleState() | ObserveOnMainThread()).Subscribe(hear_state).AddTo(EnablePeriod());
  const auto hear_message = [this](const auto& message) {
    inputs_.Hear(message);
    // A message that leaves the same question open does not disturb the prompt that is asking it
    // already.
    if (inputs_.Open() != last_asked_) Interrupt();
  };
  (battles_->MoveRequired() | ObserveOnMainThread()).Subscribe(hear_message).AddTo(EnablePeriod());
  (battles_->PickCardsRequired() | ObserveOnMainThread()).Subscribe(hear_message).AddTo(EnablePeriod());
  const auto hear_end = [this](const BattleEnd& message) {
    const BattleEndState end = BattleEndState::FromMessage(message);
    // The end waits behind the queued states, so these are played first. It can be queued twice,
    // here and by Play for a state that carries battle_end; the first run sets has_ended_, and the
    // loop stops before the second.
    pending_interactions_.push_back([this, end] { return EndBattle(end); });
    Interrupt();
  };
  (battles_->BattleEnd() | ObserveOnMainThread()).Subscribe(hear_end).AddTo(EnablePeriod());
}

void BattleRoundsViewModel::FollowPresses() {
  buttons_->SurrenderButton()->Clicked().Subscribe([this] { ShowSurrenderDialog(); }).AddTo(EnablePeriod());
  const auto preview = [this](const Shared<const CardModel>& card) { ShowCardPreview(*card); };
  Merge(display_->CardClicked(), deployment_prompt_->CardClicked()).Subscribe(preview).AddTo(EnablePeriod());
}

void BattleRoundsViewModel::Interrupt() {
  // A stop source cannot be reset once it is stopped. A fresh one is therefore put in its place
  // first, so tokens handed out earlier are stopped while the next Ask gets one that is not.
  std::exchange(interrupt_, {}).request_stop();
}

// --- The loop

Routine BattleRoundsViewModel::Run() {
  while (!has_ended_.Value()) {
    if (const Shared<const BattleState> state = TakeState()) {
      co_await Play(state);
    } else if (!pending_interactions_.empty()) {
      // The local copy has to live until the await is over: a lambda that is a coroutine reads its
      // captures from the function object, not from its own frame. It is popped beforehand, since
      // handlers may add to the queue in the meantime.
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
  // The same id stands in the log and on the screen, so that what a player reports can be matched
  // with its log entry.
  error_instance_id_->SetUnlocalisedText(instance_id);
  error_screen_->SetActive(true);
  // The failure may come before StartBattle has hidden the loading screen, which would then cover
  // the error.
  scene_loader_->HideLoadingScreen(MainSceneNames::battle);
}

Shared<const BattleState> BattleRoundsViewModel::TakeState() {
  while (!pending_states_.empty()) {
    const Shared<const BattleState> state = pending_states_.front();
    pending_states_.pop_front();
    // With a skip index of 12, states 10 and 11 are set aside and 12 is returned. With -1, every
    // state from 0 up passes.
    if (state->update_index >= delta_skip_index_) return state;
    skipped_ = state;
    skipped_at_ = clock_->Time(ClockKind::Real);
  }
  // If the server stops at 10 although the player has seen 12, state 10 is handed out once more
  // than two seconds have passed since it was set aside. It stays in skipped_ until Play clears
  // it.
  const bool is_last = skipped_ && clock_->Time(ClockKind::Real) - skipped_at_ > longest_replay_pause;
  return is_last ? skipped_ : nullptr;
}

Routine BattleRoundsViewModel::Play(Shared<const BattleState> state) {
  skipped_ = nullptr;
  // Who comes back finds the battle as he has left it.
  const bool has_come_back = state->update_index <= std::exchange(delta_skip_index_, -1);
  const BattleModel model = {state, display_->Model().current_attack_type};
  if (has_come_back) display_->SetModel(model);
  // States that come before the setup is finished still go to the display below, but without the
  // opening.
  if (!has_started_.Value() && state->setup_finished) co_await StartBattle(state, has_come_back);
  co_await display_->AnnouncePrompt(state);
  if (has_come_back) {
    co_await display_->ReturnTo(model);
  } else {
    co_await display_->TransitionToModel(model);
  }
  // Recorded after the transition, so a state that is broken off halfway does not count as shown.
  // The opening state is the exception: StartBattle records it early.
  battles_->SetLatestBattleIndex(state->update_index);
  if (!state->battle_end) co_return;
  // Queued instead of awaited, so that newer states and interactions that are already waiting,
  // such as an open card preview, come before the end.
  pending_interactions_.push_back([this, end = *state->battle_end] { return EndBattle(end); });
}

Routine BattleRoundsViewModel::Ask(Shared<const BattleInput> input) {
  // Compares pointers. A question that was interrupted by a state and is then asked again is the
  // same object, so is_new is false the second time.
  const bool is_new = std::exchange(last_asked_, input) != input;
  // Taken before the first await, so an Interrupt at any time during the prompt reaches this
  // token.
  const std::stop_token token = interrupt_.get_token();
  const bool picks_cards = std::holds_alternative<PickCardsInputPayload>(input->choice);
  display_->SetPickingCards(picks_cards);
  if (picks_cards) {
    co_await deployment_prompt_->Ask(*this, input, token);
  } else {
    co_await attack_prompt_->Ask(*this, input, is_new, token);
  }
  display_->SetPickingCards(false);
  SetNote("");
}

Routine BattleRoundsViewModel::StartBattle(Shared<const BattleState> state, bool skip_intro_screen) {
  // Set before the first await, so the battle counts as started while its opening is still
  // running.
  has_started_.Set(true);
  // Whoever is torn away from the opening finds the way back into this battle.
  if (!skip_intro_screen) battles_->SetLatestBattleIndex(state->update_index);
  const int enemy = display_->Builder().GetTerms().enemy_team_index;
  const Faction faction = GetEnemyFaction(*state, enemy);
  logger_->InfoFormat("Environments: getting environment descriptor for faction {0}", NameOf(faction));
  const std::string theme_id = state->battle_context ? state->battle_context->theme_id : "";
  // Awaited before the music starts, because the audio event is read from the environment that has
  // been set up here.
  co_await environment_->InitialiseEnvironment(theme_id, faction);
  display_->StartMusic(faction, environment_->AudioEvent());
  if (!skip_intro_screen) {
    const bool is_friendly = display_->Builder().GetTerms().game_mode == GameMode::FriendlyPvP;
    const bool skips_warlord = !ftue_.warlord_popups_enabled || is_friendly;
    battle_start_view_model_->Object().SetActive(true);
    co_await battle_start_view_model_->ShowStates(state, enemy, skips_warlord, hide_trophies_);
    battle_start_view_model_->Object().SetActive(false);
  }
  scene_loader_->HideLoadingScreen(MainSceneNames::battle);
  display_->SetHideTrophies(hide_trophies_);
  panels_->SetActive(true);
  if (is_pvp_) clock_->SetScale(pvp_speed);
  // With the modifier enabled and unlocked, a PvP battle still gives false, and the scale set
  // above remains.
  const bool has_choice = speed_modifier_.is_enabled && configuration_.game_speed_modifier_unlocked && !is_pvp_;
  game_speed_modifier_->SetActive(has_choice);
}

void BattleRoundsViewModel::SetNote(std::string_view key) const {
  // An empty key hides the note and leaves its old text in place; the next key replaces it.
  note_->SetActive(!key.empty());
  if (!key.empty()) note_text_->SetLocalisedText(key);
}

// --- Answers

std::function<void()> BattleRoundsViewModel::AskAgainOnFailure(Shared<const BattleInput> input) {
  // The failure may be reported after this object is gone, so the reference is tested when the
  // function is called. The function holds the input itself, since nobody else may still have it
  // by then.
  return [battle = Ref(this), input = std::move(input)] {
    if (battle) battle->inputs_.Reopen(*input);
  };
}

void BattleRoundsViewModel::OfferSurrender() const {
  buttons_->EnableSurrenderButton(true);
}

// At the level that it has in the battle; where that is not told, as the player owns it.
Shared<CharacterModel> BattleRoundsViewModel::FindCharacter(const CardModel& card) const {
  const Shared<const Characters>& characters = display_->Model().battle_state->character_data;
  // A level of 3 is looked up in the battle's own table, a negative one in the profile. A card
  // with a level that is missing from the battle's table gives null and does not fall back to the
  // profile, whose level could be a different one.
  if (characters && card.upgrade_level >= 0) {
    const Shared<const Character>* const record = characters->Find(card.id);
    if (record) return std::make_shared<CharacterModel>((*record)->WithTextKeys(), card.upgrade_level, false, false);
    logger_->ErrorFormat("Character {0} not found in battle data", card.id);
    return nullptr;
  }
  const auto profile = PresentValue(repository_->PlayerProfile());
  const Shared<const Character>* const own = profile ? (*profile)->cards.Find(card.id) : nullptr;
  if (own) return std::make_shared<CharacterModel>(*own);
  logger_->ErrorFormat("Can't find character definition for {0} in local database", card.id);
  return nullptr;
}

// What comes next waits until it is closed.
void BattleRoundsViewModel::ShowCardPreview(const CardModel& card) {
  const Shared<CharacterModel> character = FindCharacter(card);
  if (!character) return;
  const Shared<IDialog> dialog = card_viewer_->ShowBattleCardViewer(character, std::make_shared<CardModel>(card));
  if (!dialog) return;
  // The dialog is open already; the interaction only waits for its result. Capturing the pointer
  // keeps the dialog alive until then.
  pending_interactions_.push_back([dialog]() -> Routine { co_await EndOf(dialog->Result()); });
}

void BattleRoundsViewModel::ShowSurrenderDialog() {
  const Shared<IDialog> dialog = dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::surrender_confirmation,
                                                       .blur_background = true,
                                                       .fade_background = true});
  if (!dialog) return;  // it is open already
  surrender_dialog_ = dialog;
  const auto on_closed = [this](DialogResult result) {
    if (result == DialogResult::Ok) Surrender();
  };
  dialog->Result().Subscribe(on_closed).AddTo(EnablePeriod());
}

// It counts as the answer to what is being asked.
void BattleRoundsViewModel::Surrender() {
  if (has_ended_.Value()) return;
  const Shared<const BattleInput> input = inputs_.Open();
  // Answered before the request is sent, so that the loop does not put the question again in the
  // meantime. If conceding fails, the callback reopens it. Without an open question there is
  // nothing to reopen, and no callback is given.
  if (input) inputs_.Answer(*input);
  battles_->ConcedeGame(input ? AskAgainOnFailure(input) : nullptr);
  attack_prompt_->Close();
  // Stops the deployment prompt too, which is not closed by name here.
  Interrupt();
}

// --- The end

Routine BattleRoundsViewModel::EndBattle(BattleEndState battle_end) {
  logger_->Info("BattleEnd received - Activating End");
  has_ended_.Set(true);
  // Abort is not Ok, so closing the dialog does not concede the game. Surrender would also return
  // at once, as has_ended_ is set by now.
  if (surrender_dialog_) surrender_dialog_->Close(DialogResult::Abort);
  // The end can come before any state has started the battle. The surroundings are then set up
  // without the intro, so that there is something to show the end in.
  if (!has_started_.Value()) co_await StartBattle(display_->Model().battle_state, /*skip_intro_screen=*/true);
  attack_prompt_->CloseForGood();
  events_->EndOpponentsTurn();
  SetNote("");
  const auto& terms = display_->Builder().GetTerms();
  const bool has_won = battle_end.winning_team == terms.player_team_index;
  // The displayed state is shared and const, so the cards are cleared in a copy.
  const auto state = std::make_shared<BattleState>(*display_->Model().battle_state);
  const int losing_team = has_won ? terms.enemy_team_index : terms.player_team_index;
  // With the player as team 0, the enemy as team 1 and team 1 winning, the active cards of team 0
  // become -1, and the transition below shows the board without them. The check keeps an index
  // without a team from being used.
  if (FindTeam(*state, losing_team)) std::ranges::fill(state->teams[losing_team].active_cards, -1);
  const BattleModel cleared = {state, display_->Model().current_attack_type};
  co_await display_->TransitionToModel(cleared);

  logger_->Info("battleEndSignalled- Start.");
  display_->End(has_won);
  panels_->SetActive(false);
  game_speed_modifier_->SetActive(false);
  clock_->SetScale(1);
  battle_end_view_model_->Object().SetActive(true);
  co_await NextFrame();
  const BattleEndViewModel::Terms end_terms = {
      .show_skulls = DoesSpawnKillSkulls(*state, terms.game_mode),
      .player_team_index = terms.player_team_index,
      .enemy_team_index = terms.enemy_team_index,
      .skip_warlord_outro = !ftue_.warlord_popups_enabled || terms.game_mode == GameMode::FriendlyPvP,
      .hide_trophies = hide_trophies_};
  co_await battle_end_view_model_->ShowVisualisation(std::make_shared<BattleEndState>(battle_end), display_->Model(),
                                                     end_terms);
  // Sent only when the end has been shown in full, whereas has_ended_ changes as soon as EndBattle
  // begins.
  battle_visualisation_finished_.OnNext({});
  logger_->Info("battleEndSignalled- End.");
}

}  // namespace OrvikGames::Tamsic
