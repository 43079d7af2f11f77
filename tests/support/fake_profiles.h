/*
 * Lets code ask for player profiles without a screen: the request succeeds at once and its id is
 * kept for the test, while the models for other screens come back empty.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/contracts/i_profile_service.h"

namespace OrvikGames::Tamsic {

// Shows nothing, and notes whose profile was asked for.
struct FakeProfiles : IProfileService {
  Observable<Unit> ShowPlayerProfile(const std::string& player_id) override {
    // Noted at the call and not on subscription, with repeats kept.
    shown_profiles.push_back(player_id);
    return Return(Unit());
  }
  Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState>) override { return {}; }
  Observable<Shared<NamePlateModel>> CreateNamePlateModel(const std::string&, bool) override { return {}; }
  Observable<Shared<YourTurnModel>> CreateYourTurnModel(const std::string&) override { return {}; }

  std::vector<std::string> shown_profiles;
};

}  // namespace OrvikGames::Tamsic
