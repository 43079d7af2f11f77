#pragma once

#include <stop_token>
#include <vector>

#include "engine/routines/routines.h"
#include "engine/scene/component.h"
#include "foundation/helpers/coro_queue.h"
#include "frontend/battle/deployment/card_selection_view_model.h"

#include "battle_inputs.h"

namespace OrvikGames::Tamsic {

class BattleRoundsViewModel;
class BattleTutorial;
class IBattleService;

// Lets the player put cards onto the board.
class DeploymentPrompt final : public Component {
 public:
  static void Describe(Fields<DeploymentPrompt>& fields);

  // Ends when all are there, or something else has to be shown first.
  Routine Ask(BattleRoundsViewModel& battle, Shared<const BattleInput> input, std::stop_token token);

 private:
  void OnDisable() override { card_selection_->Deactivate(); }

  void Open(BattleRoundsViewModel& battle, const PickCardsInputPayload& choice);
  void Send(BattleRoundsViewModel& battle, const Shared<const BattleInput>& input, std::vector<int> cards);
  static Routine ShowCards(BattleRoundsViewModel& battle, std::vector<int> cards);

  Need<IBattleService> battles_{this};

  Ref<CardSelectionViewModel> card_selection_;
  Ref<BattleTutorial> tutorial_;

  CoroQueue<std::vector<int>> changes_;
  bool is_done_ = false;
};

}  // namespace OrvikGames::Tamsic
