#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class EventRewards;
class IDeckEditService;
class IDialogService;
class ILoadingCounter;
class ITamsicApi;
class TrainingPopups;
class TrainingSelection;
struct BattlePipModel;
struct BattleSelectionModel;
struct SelectedBattle;

// The screen on which the player chooses a battle of the selected cage, goes there, and takes his prizes.
class BattleSelection final : public HasNeeds {
 public:
  void ShowScreen();
  // Of the selected battle: now, then at each change. Empty while there is none.
  Observable<Shared<BattleSelectionModel>> CreateBattleSelectionModel();

 private:
  Shared<BattleSelectionModel> ModelOf(const SelectedBattle& selected);
  Shared<BattlePipModel> PipOf(const SelectedBattle& selected, int index) const;
  void SetCallbacks(BattleSelectionModel& model, const SelectedBattle& selected);
  void Claim(const SelectedBattle& selected);

  Need<EventRewards> rewards_{this};
  Need<IDeckEditService> decks_{this};
  Need<IDialogService> dialogs_{this};
  Need<ILoadingCounter> loading_{this};
  Need<ITamsicApi> api_{this};
  Need<PlayerRequests, DrawnProfile::Latest> requests_{this};
  Need<TrainingPopups> popups_{this};
  Need<TrainingSelection> selection_{this};
};

}  // namespace OrvikGames::Tamsic
