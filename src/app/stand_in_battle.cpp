/*
 * Plays a battle from the streams of IBattleService. Follow turns each message into a step of one
 * queue, and ShowSteps runs the steps one at a time, so that messages which arrive together are
 * still seen in turn. Show draws a state and decides which group of controls is visible. Attack
 * and Pick send the player's answer under prompt_id_, and the next state comes back through the
 * same queue. What is drawn comes from state_, the last state taken off the queue, which also
 * tells an answer's callback whether the battle has moved on.
 */
#include "stand_in_battle.h"

#include <algorithm>
#include <cmath>

#include "assets/downloaded_assets.h"
#include "battle/connection/i_battle_service.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "ui/controls/countdown_progress_bar.h"

namespace OrvikGames::Tamsic {
namespace {

// A server sends all that has happened at once. If it knows less than the player has seen, nobody waits for the rest.
constexpr Duration longest_replay = 5s;

// The view must have a child at the path, and that child a Text.
void Write(SceneObject& view, std::string_view path, std::string text) {
  view.Find(path)->GetComponent<Text>()->SetText(std::move(text));
}

// Fills one card's view. The name is looked up by the card's id, with the definition's name as the
// fallback, which is not localised in turn.
void ShowCard(const CharacterState& card, const Character& definition, SceneObject& view) {
  view.Find("portrait")->GetComponent<DownloadedSprite>()->SetAsset(card.id, AssetType::CharacterImage);
  view.Find("crown")->SetActive(definition.warlord);
  view.Find("nameText")
      ->GetComponent<LocalisedText>()
      ->SetLocalisedText(card.id, {}, definition.name, /*localise_fallback_string=*/false,
                         /*is_localisation_service=*/true);
  // A card without wounds shows the value of a default WoundsStat, so the badge never keeps the
  // number of the card drawn there before.
  Write(view, "wounds/badgeText", ToText(card.wounds.value_or(WoundsStat()).value));
  for (const AttackType type : all_attack_types) {
    // The name of the attack type doubles as the path of the child that shows its number.
    Write(view, NameOf(type), ToText(ForAttack(card, type).value_or(AttackStat()).value));
  }
}

}  // namespace

void BareBattle::Describe(Fields<BareBattle>& fields) {
  using Self = BareBattle;
  // The call returns something that takes the next pair, hence the chains.
  fields("enemy", &Self::enemy_)("player", &Self::player_)("attacks", &Self::attacks_)("hand", &Self::hand_);
  fields("surrenderButton", &Self::surrender_button_)("leaveButton", &Self::leave_button_);
  fields("deadlineBar", &Self::deadline_bar_)("reconnecting", &Self::reconnecting_)("noteText", &Self::note_text_)(
      "stepSeconds", &Self::step_seconds_);
}

// Makes the methods callable by name. Attack and Pick take their argument as text: the name of an
// attack type, and a place in the hand.
void BareBattle::Declare(ComponentRules& rules) {
  rules.Operation("Attack", &BareBattle::Attack).Operation("Pick", &BareBattle::Pick);
  rules.Operation("Surrender", &BareBattle::Surrender).Operation("Leave", &BareBattle::Leave);
}

// The message streams are followed before the start options, because Join may run as soon as
// options arrive and the first messages would otherwise find no listener.
void BareBattle::Activation() {
  ShowControls(leave_button_.Get(), "BATTLE_NONE");
  Follow(battles_->BattleState());
  Follow(battles_->MoveRequired());
  Follow(battles_->PickCardsRequired());
  Follow(battles_->BattleEnd());
  (battles_->IsConnecting() | ObserveOnMainThread())
      .Subscribe([this](bool is_connecting) { reconnecting_->SetActive(is_connecting); })
      .AddTo(Lifetime());
  // Empty options are passed over, as there is no match to join yet.
  const auto join = [this](const Shared<BattleStartOptions>& options) {
    if (options) Join(*options);
  };
  battles_->BattleStartOptions().Subscribe(join).AddTo(Lifetime());
  Routines().Start(ShowSteps());
}

void BareBattle::OnDestroy() {
  battles_->Dispose();
}

void BareBattle::Join(const BattleStartOptions& options) {
  // Set before joining, since Show and ShowSteps compare each state with it.
  start_index_ = options.start_index;
  // The loading screen goes at the first state that reaches start_index_, or longest_replay after
  // joining, or when joining fails, whichever comes first. The failure case matters because the
  // leave button lies on this screen.
  const auto uncover = [this] { scene_loader_->HideLoadingScreen(MainSceneNames::battle); };
  const auto on_joined = [this, uncover] {
    audio_->TriggerEvent("battle_start");
    Timer(longest_replay).Subscribe(uncover).AddTo(Lifetime());
  };
  battles_->JoinBattle(options.find_match_response, options.reconnecting)
      .Subscribe(on_joined, [uncover](const std::exception_ptr&) { uncover(); })
      .AddTo(Lifetime());
}

template <class Message>
void BareBattle::Follow(const Observable<Message>& messages) {
  // The step keeps its own copy of the message, as it may run long after this call. The type of
  // the message picks the overload of Show.
  const auto queue = [this](const Message& message) { steps_.Push([this, message] { Show(message); }); };
  (messages | ObserveOnMainThread()).Subscribe(queue).AddTo(Lifetime());
}

Routine BareBattle::ShowSteps() {
  for (;;) {
    // Waits until the queue has a step. Pop takes the step out before it runs, so a count of 0
    // inside Show means that nothing newer is waiting.
    co_await steps_;
    steps_.Pop()();
    // States up to start_index_ are caught up without a pause. With a start index of 12, states
    // 10, 11 and 12 follow at once, and state 13 stays for step_seconds_. Prompts and end messages
    // go by the latest state.
    const bool is_news = state_ && state_->update_index > start_index_;
    if (is_news) co_await WaitFor(FromSeconds(step_seconds_), ClockKind::Game);
  }
}

void BareBattle::Show(const Shared<const BattleState>& state) {
  state_ = state;
  // ShowTeam and ShowCards dereference the context and the character data, so an unfinished state
  // is kept in state_ but not drawn.
  const bool is_set_up = state->setup_finished && state->battle_context && state->character_data;
  if (!is_set_up) return;
  // Includes start_index_ itself, unlike the pause in ShowSteps: state 12 of the example there
  // lifts the loading screen.
  if (state->update_index >= start_index_) {
    scene_loader_->HideLoadingScreen(MainSceneNames::battle);
    battles_->SetLatestBattleIndex(state->update_index);
  }
  ShowTeam(battles_->PlayerTeamIndex(), *player_);
  ShowTeam(battles_->EnemyTeamIndex(), *enemy_);

  const bool has_initiative = state->initiative_team == battles_->PlayerTeamIndex();
  ShowControls(nullptr, has_initiative ? "BATTLE_YOUR_ROUND" : "BATTLE_THEIR_ROUND");
  const InputRequired* const prompt = state->input_required.get();
  // A prompt counts if it is for the player's team and no later step waits. During a replay, old
  // prompts are thus not offered again.
  const bool is_asked = prompt && prompt->team_index == battles_->PlayerTeamIndex() && steps_.Count() == 0;
  ShowDeadline(is_asked && !state->battle_end ? *prompt : InputRequired());
  if (state->battle_end) return ShowEnd(*state->battle_end);
  if (!is_asked) return;
  // Kept for Attack and Pick, which answer under this id.
  prompt_id_ = prompt->id;
  if (prompt->type == InputRequired::pick_move) Offer(FromJson<PickMoveInputPayload>(prompt->payload));
  if (prompt->type == InputRequired::pick_cards) Offer(FromJson<PickCardsInputPayload>(prompt->payload));
}

void BareBattle::ShowTeam(int index, SceneObject& view) const {
  Write(view, "playerText", state_->battle_context->team_data.at(index).name);
  ShowCards(index, state_->teams.at(index).active_cards, *view.Find("slots"));
}

// The cards are indices into the team's player_deck, with -1 for an empty slot. Children beyond
// the end of the list count as empty: for {4, -1} and three children, the first shows card 4 of
// the deck and the other two are hidden.
void BareBattle::ShowCards(int team, const std::vector<int>& cards, SceneObject& row) const {
  for (std::size_t place = 0; SceneObject* const view : row.Children()) {
    const int index = place < cards.size() ? cards[place++] : -1;
    view->SetActive(index >= 0);
    if (index < 0) continue;
    const CharacterState& card = state_->teams.at(team).player_deck.at(index);
    // An id without a definition is drawn as the empty character.
    ShowCard(card, *state_->character_data->ValueOr(card.id, Character::EmptyCharacter()), *view);
  }
}

// Reached both by a BattleEnd message and by a state that carries the end; a second call sets the
// same things again. It also changes what Leave does.
void BareBattle::ShowEnd(const BattleEndState& end) {
  has_ended_ = true;
  ShowControls(leave_button_.Get(), end.winning_team == battles_->PlayerTeamIndex() ? "BATTLE_WON" : "BATTLE_LOST");
}

// Shows one of the three groups and hides the others; null hides all three. Surrendering is
// possible only while there is a choice to make.
void BareBattle::ShowControls(const SceneObject* controls, std::string_view note) {
  for (const Ref<SceneObject>& any : {attacks_, hand_, leave_button_}) any->SetActive(any.Get() == controls);
  surrender_button_->SetActive(controls && controls != leave_button_.Get());
  note_text_->SetLocalisedText(note);
}

// Without one, the bar stays hidden.
void BareBattle::ShowDeadline(const InputRequired& prompt) {
  // A missing deadline becomes Unix second 0, which is long past, and a missing duration becomes
  // 0.
  deadline_bar_->SetDeadline(Instant::FromUnixSeconds(prompt.deadline.value_or(0)), prompt.duration.value_or(0),
                             prompt.show_after, /*use_network_time=*/true);
}

void BareBattle::Offer(const PickMoveInputPayload& choice) {
  offered_attacks_ = choice;
  ShowControls(attacks_.Get(), "BATTLE_PICK_MOVE");
  const TeamState& team = state_->teams.at(battles_->PlayerTeamIndex());
  for (const AttackType type : all_attack_types) {
    SceneObject& button = *attacks_->Find(NameOf(type));
    // An attack that is not available keeps its button, which cannot be pressed.
    button.GetComponent<Button>()->SetInteractable(std::ranges::count(choice.available_attacks, type) > 0);
    Write(button, "boostText", Format("× {0}", ForAttack(team.attack_multipliers.value(), type)));
  }
}

void BareBattle::Offer(const PickCardsInputPayload& choice) {
  // Pick changes picked_ alone, so offered_cards_ can start the choice afresh.
  picked_ = offered_cards_ = choice;
  ShowControls(hand_.Get(), "BATTLE_PICK_CARDS");
  ShowCards(battles_->PlayerTeamIndex(), choice.active_cards, *player_->Find("slots"));
  ShowCards(battles_->PlayerTeamIndex(), choice.cards_available, *hand_);
}

void BareBattle::Attack(const std::string& type) {
  // The buttons go before the answer is sent, so one prompt is not answered twice.
  ShowControls(nullptr, "BATTLE_YOUR_ROUND");
  battles_->PerformAttack(prompt_id_, ParseOrDefault(type, AttackType::Invalid), [this, asked = state_] {
    // The choice returns only if no newer state has been shown since the press; a newer one
    // decides for itself what is offered.
    if (state_ == asked) Offer(offered_attacks_);
  });
}

// Into the first slot that is free.
void BareBattle::Pick(const std::string& place) {
  const auto slot = std::ranges::find_if(picked_.active_cards, [](int index) { return index < 0; });
  // The taken card leaves -1 behind, so the other places in the hand keep their numbers. With
  // slots {3, -1, -1}, a hand of {5, 7} and two cards to pick, place 1 gives {3, 7, -1} and {5,
  // -1}. Place 0 then gives {3, 7, 5}, the count falls to 0, and the cards are sent.
  if (slot != picked_.active_cards.end()) *slot = std::exchange(picked_.cards_available.at(std::stoi(place)), -1);
  ShowCards(battles_->PlayerTeamIndex(), picked_.active_cards, *player_->Find("slots"));
  ShowCards(battles_->PlayerTeamIndex(), picked_.cards_available, *hand_);
  if (--picked_.num_cards_to_pick > 0) return;
  ShowControls(nullptr, "BATTLE_PICK_CARDS");
  battles_->PickCards(prompt_id_, picked_.active_cards, [this, asked = state_] {
    if (state_ == asked) Offer(offered_cards_);
  });
}

void BareBattle::Surrender() {
  battles_->ConcedeGame(nullptr);
}

// Before the end, for instance when no battle was joined, this goes straight to the front end;
// afterwards the service is told that the battle is completed.
void BareBattle::Leave() {
  leave_button_->SetActive(false);
  has_ended_ ? battles_->BattleCompleted() : game_state_->StartFrontend();
}

}  // namespace OrvikGames::Tamsic
