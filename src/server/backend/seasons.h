#pragma once

#include "api/records/live_event_progress.h"
#include "api/records/player_events.h"

#include "call.h"

// How the trophies of ranked and Tamsic seasons are won, counted, and carried over into the next one.
namespace OrvikGames::Tamsic::Server {

LiveEventSeasonSaveData WithTrophies(int total);
std::optional<LiveEventSeasonSaveData> SeasonSaveOf(const Player& player, std::string_view season_id);
// That of the ranked season which is running.
std::optional<LiveEventSeasonSaveData> RankedSaveOf(const Call& call, const Player& player);

// What the player begins it with: a share of what the season of this kind before it has brought.
LiveEventSeasonSaveData BeginSeason(const Call& call, const LiveEvent& season);
// For a battle with a deck of this faction, which cannot lose more than it has.
TrophiesAwardedEvent AddTrophies(const Call& call, const LiveEvent& season, Faction faction, int trophies);

}  // namespace OrvikGames::Tamsic::Server
