#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class BattleSelection;
class EventRewards;
class IDialogService;
class TrainingPopups;
class TrainingSelection;
struct CageStanding;
struct FactionSelectionModel;

// The screen on which the player chooses a cage.
class FactionSelection final : public HasNeeds {
 public:
  void ShowScreen();
  // Of the selected cage: now, then at each change. Empty while there is none.
  Observable<Shared<FactionSelectionModel>> CreateFactionSelectionModel() const;

 private:
  Shared<FactionSelectionModel> ModelOf(const Shared<const CageStanding>& cage) const;

  Need<BattleSelection> battles_{this};
  Need<EventRewards> rewards_{this};
  Need<IDialogService> dialogs_{this};
  Need<TrainingPopups> popups_{this};
  Need<TrainingSelection> selection_{this};
};

}  // namespace OrvikGames::Tamsic
