#pragma once

#include "api/records/live_event_progress.h"

#include "call.h"

// What the rules of events, battles and leaderboards share.
namespace OrvikGames::Tamsic::Server {

enum class Phase { Coming, Running, Ended };

// For times as the world has them.
Phase PhaseOf(const Call& call, const LiveEventTimes& times);
// An event is listed from its announcement on; once it has ended, only for those who still have something to claim.
bool IsListed(const Call& call, const LiveEvent& event);

inline constexpr int campaign_score_for_victory = 10;
// The extras take part in everything, each with a luck of their own.
int ScoreOfExtra(const Player& extra, std::string_view board, int unit);

// A campaign, or one stage of an exploration.
struct Contest {
  const std::string& id;
  const LiveEventTimes& times;
  const Campaign& campaign;
};

// None for the other kinds of event.
std::vector<Contest> ContestsOf(const LiveEvent& event);
// The next one, if its prize can be claimed.
const MilestonePrize* ReachedMilestone(const Campaign& campaign, const LiveEventCampaignSaveData& save);
// None if its event is forgotten.
std::optional<Contest> ContestWith(const Call& call, std::string_view id);
// By its own id, or by that of its exploration and the number of its stage.
Contest FindContest(const Call& call, std::string_view id, const std::optional<ExplorationRequest>& stage);
// The player's run, with the energy that has come back. Whoever has none yet pays to begin it.
CampaignRun& Join(Call& call, const Contest& contest);

OrderedMap<std::string, LiveEventSaveData> SaveDataOf(const Call& call, const Player& player);
// So that a player's part of the state does not grow with the years.
void ForgetOldEvents(const Call& call, Player& player);

LiveEventSeasonSaveData WithTrophies(int total);
// The sum of the best factions, as many as count in the season.
int TrophyScore(const Season& season, const OrderedMap<Faction, int>& by_faction);
std::optional<LiveEventSeasonSaveData> SeasonSaveOf(const Player& player, std::string_view season_id);
// That of the ranked season which is running.
std::optional<LiveEventSeasonSaveData> RankedSaveOf(const Call& call, const Player& player);

// Null if the clock has gone back behind the founding.
const LiveEvent* RunningPass(const Call& call);
// Opens the tracks of the running battle pass that this item of the store is for.
void UnlockPassTracks(const Call& call, std::string_view item_id);
// Null if the player has no such deck, or one without a warlord.
const Character* WarlordOf(const Player& player, std::string_view deck_id);

// A place on a leaderboard.
struct Standing {
  std::string id;  // of a player or of a clan
  int score = 0, position = 0;
};

// The best first. A board has the id of its season or contest.
std::vector<Standing> PlayerStandings(const Call& call, std::string_view board);
std::vector<Standing> ClanStandings(const Call& call, std::string_view board);
bool Covers(const LeaderboardBracketData& bracket, int position);

}  // namespace OrvikGames::Tamsic::Server
