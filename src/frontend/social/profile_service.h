/*
 * Declares a profile service that makes versus sequences and has no profile dialog to show.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/sources.h"
#include "frontend/social/i_profile_service.h"

namespace OrvikGames::Tamsic {

class IBattleService;
class IConfigService;

class ProfileService final : public IProfileService, public HasNeeds {
 public:
  // Yields at once, so a caller who waits for the dialog to close simply goes on.
  Observable<Unit> ShowPlayerProfile(const std::string&) override { return Return(Unit()); }
  Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState> battle_state) override;

 private:
  Need<IBattleService> battles_{this};
  Need<IConfigService> config_{this};
};

}  // namespace OrvikGames::Tamsic
