#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct WarButtonModel;

// What the page of battles tells of the training cages.
struct TrainingSummaryModel {
  Shared<WarButtonModel> war_button;  // counts the prizes that wait
  int completed_factions = 0, total_factions = 0;
};

// For each faction there is a cage: battles of growing difficulty, fought with decks that are lent.
class ITrainingCagesService {
 public:
  virtual ~ITrainingCagesService() = default;

  // Yields when the answer has come.
  virtual Observable<Unit> RefreshTrainingCages() = 0;
  // Now, then at each change.
  virtual Observable<Shared<TrainingSummaryModel>> CreateTrainingSummaryModel() = 0;
  // The factions, one at a time; from there the player goes on to a cage's battles.
  virtual void ShowFactionSelectionScreen() = 0;
  // Both screens, where the player was before he went into battle.
  virtual void ReturnToBattleSelection() = 0;
};

}  // namespace OrvikGames::Tamsic
