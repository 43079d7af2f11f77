#pragma once

#include <string>

#include "api/records/clans.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialogService;

// The factions to which a clan can dedicate itself.
class ClanDedications final : public HasNeeds {
 public:
  // Empty for an id that is not known, or not yet.
  Observable<ClanDedication> Find(const Observable<std::string>& ids) const;
  void ShowClanDedicationInfo(const ClanDedication& dedication) const;

 private:
  Need<GameStateRepository> repository_{this};
  Need<IDialogService> dialogs_{this};
};

}  // namespace OrvikGames::Tamsic
