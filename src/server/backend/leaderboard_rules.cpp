/*
 * Ranks players by season trophies or contest scores, and clans by the sum of their members'
 * contest scores. Scores are gathered by id, InOrder turns them into positions, and BoardOf cuts
 * those into brackets while a callback fills in the names. The boards are worked out from the
 * state on each request, not kept. Standings, ClanFor and Covers are also open to other code, so a
 * change there reaches beyond these boards.
 */
#include <algorithm>

#include "api/records/leaderboards.h"
#include "server/world/events.h"

#include "clans.h"
#include "contests.h"
#include "profile.h"
#include "routes.h"
#include "seasons.h"

namespace OrvikGames::Tamsic::Server {
namespace {

std::optional<int> TrophiesOf(const Player& player, std::string_view season_id) {
  const std::optional<LiveEventSeasonSaveData> save = SeasonSaveOf(player, season_id);
  return save ? std::optional(save->total_trophy_count) : std::nullopt;
}

// A run counts first, even for an extra. Any other player without a run gets no score at all,
// which keeps him off the board instead of putting him at zero.
std::optional<int> ScoreIn(const Call& call, const Contest& contest, const Player& player) {
  if (const CampaignRun* const run = player.runs.Find(contest.id)) return ScoreOf(call, contest, *run);
  return player.is_extra ? std::optional(ScoreOfExtra(player, contest.id, 5)) : std::nullopt;
}

std::vector<Standing> InOrder(const Amounts& scores) {
  std::vector<Standing> standings;
  for (const auto& [id, score] : scores) standings.push_back({id, score});
  // Stable, so equal scores keep the order in which they were gathered, yet they get different
  // positions: 50, 80, 50 becomes 80 at 0 and the two 50s at 1 and 2.
  std::ranges::stable_sort(standings, std::greater(), &Standing::score);
  for (int position = 0; Standing & standing : standings) standing.position = position++;
  return standings;
}

// The first ten of each bracket, and the neighbours of one's own entry.
template <class Name>
LiveEventLeaderboard BoardOf(const std::vector<Standing>& standings, std::string_view own_id, Name name) {
  LiveEventLeaderboard board;
  // Null for a player without a standing. The brackets are filled all the same, but the list of
  // neighbours stays empty.
  const Standing* const own = With(standings, &Standing::id, own_id);
  const int count = static_cast<int>(standings.size());
  for (LeaderboardBracketData bracket : World::Brackets()) {
    // Read before the bracket is added, so the first one is tier 0.
    const int tier = static_cast<int>(board.brackets.size());
    World::SetPlaces(bracket, count);
    board.brackets.push_back({bracket});
    for (const Standing& standing : standings) {
      if (!Covers(bracket, standing.position)) continue;
      // Of 8 standings the best gets (100 * 1 + 7) / 8 = 13 per cent and the last 807 / 8 = 100.
      // The count cannot be zero here, since without standings this loop has no turn.
      LeaderboardEntry entry = {.profile = standing.id,
                                .score = standing.score,
                                .position = standing.position,
                                // Rounded up, since nobody is better than he is.
                                .percentile_position = (100 * (standing.position + 1) + count - 1) / count,
                                .tier = tier};
      name(entry);
      if (standing.position < bracket.position_min + 10) board.brackets.back().entries.push_back(entry);
      // Two places to either side of one's own, fewer at the ends of the board.
      if (own && std::abs(standing.position - own->position) <= 2) board.entries.push_back(entry);
    }
  }
  return board;
}

LiveEventLeaderboard PlayerBoard(const Call& call, std::string_view id) {
  return BoardOf(PlayerStandings(call, id), call.player_id, [&](LeaderboardEntry& entry) {
    entry.player_id = entry.profile;
    entry.player_name = DisplayNameOf(call.PlayerWith(entry.profile));
  });
}

LiveEventLeaderboard ClanBoard(const Call& call, const Contest& contest) {
  const Player& me = call.Me();
  const std::string own_id = ClanFor(call, contest, me);
  LiveEventLeaderboard board = BoardOf(ClanStandings(call, contest), own_id, [&](LeaderboardEntry& entry) {
    // Found without a check, because ClanStandings takes its ids from ClanFor, which returns only
    // clans that still exist.
    const Clan& clan = call.state.clans.Find(entry.profile)->clan;
    entry.clan_id = clan.clan_id;
    entry.clan_name = clan.name;
    entry.clan_icon = clan.display_info.icon;
  });
  // Whoever has left the clan since the contest began still gets its widget, but is not passed
  // along as a member.
  if (!own_id.empty()) board.player_clan = WidgetOf(call, own_id, me.IsIn(own_id) ? &me : nullptr);
  return board;
}

LiveEventsLeaderboardResponse GetLeaderboards(Call& call) {
  Leaderboards players, clans;
  for (const auto& [id, event] : call.events->live_events) {
    if (!IsListed(call, event)) continue;
    // A season's board goes by the id of the event, a contest's by its own id, both in the same
    // map.
    if (event.season) players[id] = PlayerBoard(call, id);
    for (const Contest& contest : ContestsOf(event)) {
      if (PhaseOf(call, contest.times) == Phase::Coming) continue;
      players[contest.id] = PlayerBoard(call, contest.id);
      if (contest.campaign.has_clan_leaderboard) clans[contest.id] = ClanBoard(call, contest);
    }
  }
  return {players, clans};
}

}  // namespace

std::vector<Standing> PlayerStandings(const Call& call, std::string_view board) {
  Amounts scores;
  // The id may name a contest or a season. What is not found as a contest is looked up among the
  // season saves.
  const std::optional<Contest> contest = ContestWith(call, board);
  for (const auto& [id, player] : call.state.players) {
    const std::optional<int> score = contest ? ScoreIn(call, *contest, player) : TrophiesOf(player, board);
    if (score) scores[id] = *score;
  }
  return InOrder(scores);
}

std::vector<Standing> ClanStandings(const Call& call, const Contest& contest) {
  Amounts scores;
  for (const auto& [id, player] : call.state.players) {
    // A member without a score adds 0, so his clan is listed even if nobody in it has played.
    if (const std::string clan_id = ClanFor(call, contest, player); !clan_id.empty())
      scores[clan_id] += ScoreIn(call, contest, player).value_or(0);
  }
  return InOrder(scores);
}

std::string ClanFor(const Call& call, const Contest& contest, const Player& player) {
  // Membership at the start of the contest decides, so a later change of clan moves no points. An
  // empty id stands for no clan, or for one that is gone.
  std::string clan_id = player.ClanAt(call.MomentOf(contest.times.active_start_time_offset));
  return call.state.clans.Contains(clan_id) ? clan_id : "";
}

// Works on its own copy, so the caller's campaign keeps the places it had.
Campaign WithPlaces(Campaign campaign, std::size_t players) {
  for (Prize& prize : campaign.prizes) World::SetPlaces(prize, static_cast<int>(players));
  World::SetPlaces(campaign.default_prize, static_cast<int>(players));
  return campaign;
}

Season WithPlaces(Season season, std::size_t players) {
  for (LeaderboardPrize& prize : season.leaderboard_prizes) World::SetPlaces(prize, static_cast<int>(players));
  return season;
}

bool Covers(const LeaderboardBracketData& bracket, int position) {
  // Positions count from 0 and both ends belong to the bracket. From 10 to -1 it covers 10 and
  // everything after; with a negative start it covers nothing.
  return bracket.position_min >= 0 && position >= bracket.position_min &&
         (position <= bracket.position_max || bracket.position_max < 0);
}

void AddLeaderboardRules(Routes& routes) {
  routes.Add("GET /live-events/v3/leaderboards", &GetLeaderboards);
}

}  // namespace OrvikGames::Tamsic::Server
