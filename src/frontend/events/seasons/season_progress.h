#pragma once

namespace OrvikGames::Tamsic {

struct LiveEventSeasonSaveData;
struct Season;

// The backend only lists what was claimed; whatever it leaves out was not.
bool IsRewardClaimed(const LiveEventSeasonSaveData& save, int arena_index, int stage_index);

// What was reached once can be claimed until the season ends, also if trophies were lost since.
bool HasRewardsToClaim(const Season& season, const LiveEventSeasonSaveData& save);

}  // namespace OrvikGames::Tamsic
