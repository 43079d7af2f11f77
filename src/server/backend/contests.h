#pragma once

#include "api/records/live_event_progress.h"

#include "call.h"
#include "decks.h"

// What the rules of events, battles and leaderboards share.
namespace OrvikGames::Tamsic::Server {

// Those of a day of the world, but for what had to end early.
LiveEventsResponse EventsOn(int day, const State& state);

enum class Phase { Coming, Running, Ended };

// For times as the world has them.
Phase PhaseOf(const Call& call, const LiveEventTimes& times);
// An event is listed from its announcement on; once it has ended, only for those who still have something to claim.
bool IsListed(const Call& call, const LiveEvent& event);
// Null if there is none.
template <class Accepts>
const LiveEvent* RunningEvent(const Call& call, Accepts accepts) {
  for (const auto& [id, event] : call.events->live_events) {
    if (accepts(event) && PhaseOf(call, event) == Phase::Running) return &event;
  }
  return nullptr;
}

// A campaign, or one stage of an exploration.
struct Contest {
  const std::string& id;
  const LiveEventTimes& times;
  const Campaign& campaign;
  const LiveEvent& event;
  const ExplorationStage* stage_before = nullptr;  // to be completed, if there is one
};

// None for the other kinds of event.
std::vector<Contest> ContestsOf(const LiveEvent& event);
// The next one, if its prize can be claimed.
const MilestonePrize* ReachedMilestone(const Campaign& campaign, const LiveEventCampaignSaveData& save);
// None if its event is forgotten.
std::optional<Contest> ContestWith(const Call& call, std::string_view id);
// By its own id, or by that of its exploration and the number of its stage.
Contest FindContest(const Call& call, std::string_view id, const std::optional<ExplorationRequest>& stage);
// The player's run, with the energy that has come back. Whoever has none yet pays to begin it, and gets a deck for it.
CampaignRun& Join(Call& call, const Contest& contest);
// Where nobody could lead the player's deck so far. Somebody may by now.
void BeginMissingDecks(const Call& call);
// Fills up the energy that has come back since.
void Recharge(const Call& call, const Contest& contest, CampaignRun& run);
// A victory counts by the difficulty that was beaten, and raises it. Returns its points.
int AddVictory(const Call& call, const Contest& contest);
// What all victories of a run have brought.
int ScoreOf(const Call& call, const Contest& contest, const CampaignRun& run);

// For each mission that is running. The cards that it favours bring more.
void AddMissionScore(const Call& call, const BattleDeck& deck, int points);

OrderedMap<std::string, LiveEventSaveData> SaveDataOf(const Call& call, const Player& player);
// So that a player's part of the state does not grow with the years.
void ForgetOldEvents(const Call& call, Player& player);

// The extras take part in everything, each with a luck of their own.
int ScoreOfExtra(const Player& extra, std::string_view board, int unit);

// A place on a leaderboard.
struct Standing {
  std::string id;  // of a player or of a clan
  int score = 0, position = 0;
};

// The best first. A board has the id of its season or contest.
std::vector<Standing> PlayerStandings(const Call& call, std::string_view board);
std::vector<Standing> ClanStandings(const Call& call, const Contest& contest);
// With the places that their prizes go to among so many players.
Campaign WithPlaces(Campaign campaign, std::size_t players);
Season WithPlaces(Season season, std::size_t players);
// The clan for which the player's score counts: that in which the contest found him. Empty for none.
std::string ClanFor(const Call& call, const Contest& contest, const Player& player);
bool Covers(const LeaderboardBracketData& bracket, int position);

}  // namespace OrvikGames::Tamsic::Server
