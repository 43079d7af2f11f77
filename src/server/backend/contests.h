#pragma once

#include "api/records/live_event_progress.h"

#include "call.h"

// What the rules of events, battles and leaderboards share.
namespace OrvikGames::Tamsic::Server {

enum class Phase { Coming, Running, Ended };

// For times as the world has them.
Phase PhaseOf(const Call& call, const LiveEventTimes& times);
// An event is listed from its announcement on; once it has ended, only for those who have taken part.
bool IsListed(const Call& call, const LiveEvent& event);

inline constexpr int campaign_score_for_victory = 10;

// A campaign, or one stage of an exploration.
struct Contest {
  const std::string& id;
  const LiveEventTimes& times;
  const Campaign& campaign;
};

// None for the other kinds of event.
std::vector<Contest> ContestsOf(const LiveEvent& event);
// By its own id, or by that of its exploration and the number of its stage.
Contest FindContest(std::string_view id, const std::optional<ExplorationRequest>& stage);
// The player's run, with the energy that has come back. Whoever has none yet pays to begin it.
CampaignRun& Join(Call& call, const Contest& contest);

OrderedMap<std::string, LiveEventSaveData> SaveDataOf(const Call& call, const Player& player);
std::optional<LiveEventSeasonSaveData> RankedSaveOf(const Player& player);
// Opens the tracks of the running battle pass that this item of the store is for.
void UnlockPassTracks(Player& player, std::string_view item_id);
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
