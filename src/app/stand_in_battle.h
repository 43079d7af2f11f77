/*
 * Declares a scene component that queues battle messages, shows them in turn and sends the
 * player's choices back. Public are the hooks for the engine; the work is private and reached
 * through subscriptions, the routine and the named operations. The fields from steps_ onwards are
 * the state of one battle and change as steps run or buttons are pressed.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "battle/connection/state/battle_state.h"
#include "engine/reactive/observable.h"
#include "engine/scene/component.h"
#include "foundation/helpers/coro_queue.h"
#include "foundation/scenes/scene_init_manager.h"

namespace OrvikGames::Tamsic {

class CountdownProgressBar;
class IAudioService;
class IBattleService;
class IGameStateService;
class ISceneLoader;
class LocalisedText;
struct BattleStartOptions;

// In place of the battle's screen: the cards and their numbers, one state after the other, and a button for each
// choice.
class BareBattle final : public Component, public IActivationBehaviour {
 public:
  static void Describe(Fields<BareBattle>& fields);
  static void Declare(ComponentRules& rules);

  void Activation() override;

 private:
  void OnDestroy() override;

  void Join(const BattleStartOptions& options);
  template <class Message>
  void Follow(const Observable<Message>& messages);
  Routine ShowSteps();

  void Show(const Shared<const BattleState>& state);
  // The three overloads for messages turn them into the records that a state can carry too, so
  // both ways end in the same Offer or ShowEnd.
  void Show(const MoveRequired& message) { Offer(PickMoveInputPayload::FromMessage(message)); }
  void Show(const PickCardsRequired& message) { Offer(PickCardsInputPayload::FromMessage(message)); }
  void Show(const BattleEnd& message) { ShowEnd(BattleEndState::FromMessage(message)); }
  void ShowTeam(int index, SceneObject& view) const;
  void ShowCards(int team, const std::vector<int>& cards, SceneObject& row) const;
  void ShowEnd(const BattleEndState& end);
  // The controls are attacks_, hand_, leave_button_ or null.
  void ShowControls(const SceneObject* controls, std::string_view note);

  void ShowDeadline(const InputRequired& prompt);
  void Offer(const PickMoveInputPayload& choice);
  void Offer(const PickCardsInputPayload& choice);
  void Attack(const std::string& type);
  void Pick(const std::string& place);
  void Surrender();
  void Leave();

  Need<IBattleService> battles_{this};
  Need<IGameStateService> game_state_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IAudioService> audio_{this};
  Ref<SceneObject> enemy_, player_, attacks_, hand_, surrender_button_, leave_button_, reconnecting_;
  Ref<LocalisedText> note_text_;
  Ref<CountdownProgressBar> deadline_bar_;
  // How long each state stays.
  float step_seconds_ = 0;

  // Each step owns what it will show.
  CoroQueue<std::function<void()>> steps_;
  // Empty until the first state has been taken off the queue; ShowTeam and ShowCards need it.
  Shared<const BattleState> state_;
  // Stays -1 until Join, which lies below an update index of 0.
  int start_index_ = -1;
  bool has_ended_ = false;
  // Belongs to the latest prompt that a state put to the player.
  std::optional<std::string> prompt_id_;
  // The choices as they were offered, and the cards as they have been picked so far.
  PickMoveInputPayload offered_attacks_;
  // In picked_, -1 marks a free slot or a place in the hand that has been emptied.
  PickCardsInputPayload offered_cards_, picked_;
};

}  // namespace OrvikGames::Tamsic
