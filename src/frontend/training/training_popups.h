#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IDialogService;
class ITamsicApi;
struct CageStanding;

// What can be read about a faction and about a battle. The backend hears which of it is.
class TrainingPopups final : public IDisposable, public HasNeeds {
 public:
  // The location is the screen from which the player has come.
  void ShowFaction(const CageStanding& cage, const char* location);
  void ShowBriefing(const CageStanding& cage, int battle);

  void Dispose() override { reports_.Dispose(); }

 private:
  Need<ITamsicApi> api_{this};
  Need<IDialogService> dialogs_{this};
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
