#pragma once

#include <stop_token>
#include <vector>

#include "engine/routines/routines.h"
#include "engine/scene/component.h"
#include "foundation/helpers/coro_queue.h"
#include "frontend/battle/deployment/card_selection_view_model.h"

#include "battle_inputs.h"

namespace OrvikGames::Tamsic {

class BattleDisplay;
class BattleRoundsViewModel;
class BattleTutorial;
class IBattleService;

// Lets the player put cards onto the board.
class DeploymentPrompt final : public Component {
 public:
  static void Describe(Fields<DeploymentPrompt>& fields);

  // Ends when all are there, or something else has to be shown first.
  Routine Ask(BattleRoundsViewModel& battle, Shared<const BattleInput> input, std::stop_token token);
  // A card of the hand was pressed.
  Observable<Shared<const CardModel>> CardClicked() const;

 private:
  void OnDisable() override { card_selection_->Deactivate(); }

  void Open(const PickCardsInputPayload& choice);
  void Send(BattleRoundsViewModel& battle, const Shared<const BattleInput>& input, std::vector<int> cards);
  Routine ShowCards(std::vector<int> cards);

  Need<IBattleService> battles_{this};

  Ref<BattleDisplay> display_;
  Ref<CardSelectionViewModel> card_selection_;
  Ref<BattleTutorial> tutorial_;

  CoroQueue<std::vector<int>> changes_;
  bool is_done_ = false;
};

}  // namespace OrvikGames::Tamsic
