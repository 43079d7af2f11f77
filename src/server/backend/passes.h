#pragma once

#include <vector>

#include "api/records/live_event_progress.h"

#include "call.h"

// The battle pass: how its points are earned, and which of its tiers are open.
namespace OrvikGames::Tamsic::Server {

// Null if it had to end early, or if the clock has gone back behind the founding.
const LiveEvent* RunningPass(const Call& call);
// From one rank before it opens, when it is seen on the page of battles. Until then, skulls pay for a pack.
bool HasPassInSight(const Player& player);
// What the player has of it; at first, its points to begin with.
LiveEventBattlepassSaveData& PassSaveOf(const Call& call, const LiveEvent& pass);

struct PassReward {
  const BattlepassRewardTrack& track;
  int level, tier;
  const BattlepassReward& reward;
};

// What the player has reached in the tracks that are his, and not taken yet.
std::vector<PassReward> PassRewardsFor(const Battlepass& pass, const LiveEventBattlepassSaveData& save);
int TreasuryTiersFor(const Battlepass& pass, const LiveEventBattlepassSaveData& save);

// For the running pass. Points count up to the last tier that is open, and only those that did are returned.
int AddPassPoints(const Call& call, int points);
// Opens the tracks of the running battle pass that this item of the store is for.
void UnlockPassTracks(const Call& call, std::string_view item_id);

}  // namespace OrvikGames::Tamsic::Server
