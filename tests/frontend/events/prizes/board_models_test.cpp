/*
 * Standings are put into board models and the result is read back as short text, so that a whole
 * list can be compared with one string. The helpers build entries that fit a board of players as
 * well as one of clans, and turn rows into words such as "[1], 1 p0, 2 me!". In the data, places
 * and tiers count from 0; in the text they count from 1. Rows are read after SetStandings, so a
 * test that changes the tab calls it again first.
 */
#include "frontend/events/prizes/board_models.h"

#include <algorithm>

#include <gmock/gmock.h>

#include "api/records/leaderboards.h"
#include "api/records/live_events.h"
#include "engine/text/format.h"
#include "frontend/events/prizes/standings.h"

namespace OrvikGames::Tamsic {
namespace {

using enum LeaderboardScreenTab;
using Entries = std::vector<LeaderboardEntry>;

const Instant start = Instant() + 1000s;

LiveEvent Started(LiveEvent event = {}) {
  event.active_start_time = start;
  return event;
}

// Known by the place, or by another name.
LeaderboardEntry Entry(int position, std::string name = {}, std::optional<int> tier = {}) {
  if (name.empty()) name = "p" + ToText(position);
  // The percentile of 40 is far from the places in use, so "40%" in a result tells which of the
  // two numbers was shown.
  LeaderboardEntry entry = {.profile = "x", .position = position, .percentile_position = 40, .tier = tier};
  // One text serves as id and name of both player and clan, so the same entry can be matched with
  // "me" on one board and with "owls" on the other.
  entry.player_id = entry.player_name = entry.clan_id = entry.clan_name = name;
  return entry;
}

Entries Places(int first, int last) {
  Entries entries;
  for (int i = first; i <= last; ++i) entries.push_back(Entry(i));
  return entries;
}

std::string NameOf(const LeaderboardEntryModel& entry) {
  return Format("{0}{1} {2}{3}", entry.position, entry.is_percentage ? "%" : "", entry.display_name,
                entry.is_player ? "!" : "");
}

// The heading of a bracket as "[2]", and its entries.
std::string RowsOf(const LeaderboardModel& model) {
  std::string rows;
  for (const Shared<LeaderboardRow>& row : model.rows) {
    // A row is a heading if this cast succeeds. Otherwise it has to be an entry: the reference
    // cast below throws std::bad_cast for any third kind, so such a row fails the test instead of
    // being left out.
    const auto* const bracket = dynamic_cast<const LeaderboardBracketModel*>(row.get());
    rows += (rows.empty() ? "" : ", ") +
            (bracket ? Format("[{0}]", bracket->tier) : NameOf(dynamic_cast<const LeaderboardEntryModel&>(*row)));
  }
  return rows;
}

TEST(BoardModelsTest, ABracketListsItsOwnEntriesAndTheNeighboursOfThePlayer) {
  // The twin claims place 0, which p0 already holds, and is left out. The nameless one has an
  // empty profile and is passed over, while p0 from the neighbours is still listed.
  LeaderboardEntry nameless = Entry(1), twin = Entry(0, "twin");
  nameless.profile = "";
  // The last two numbers of a bracket are its first and last place, and -1 as the last leaves it
  // open. In the second case the brackets cover 0 and 3 onwards: of the neighbours 2 to 4, the one
  // at 2 falls into the gap, and 3 and 4 are shown as 4 and 5.
  const struct {
    std::vector<LeaderboardBracket> brackets;
    Entries entries;
    const char* rows;
  } cases[] = {{{{{0, 0, 0, 2}, Places(0, 2)}}, Places(1, 4), "[1], 1 p0, 2 p1, 3 p2"},
               {{{{0, 0, 0, 0}, {Entry(0)}}, {{0, 0, 3, -1}, {}}}, Places(2, 4), "[1], 1 p0, [2], 4 p3, 5 p4"},
               {{{{0, 0, 0, 1}, {Entry(0)}}}, {twin, Entry(1, "me")}, "[1], 1 p0, 2 me!"},
               {{{{0, 0, 0, 1}, {nameless}}}, {Entry(0)}, "[1], 1 p0"},
               {{{{0, 10, 0, 1}, {Entry(0)}}}, {}, "[1], 40% p0"},
               {{{{0, 0, -1, 1}, {Entry(0)}}}, {}, "1 p0"},
               {{{{0, 0, -1, -1}, {Entry(0)}}}, {Entry(1)}, ""},
               {{{{0, 0, 0, 1}, {}}}, {Entry(5)}, ""},
               {{}, {Entry(5)}, ""}};
  // A second number of 10 makes the row show its percentile. A first place of -1 takes away the
  // heading but keeps the entry, -1 at both ends drops the bracket, and a bracket without rows
  // gets no heading.
  for (const auto& [brackets, entries, rows] : cases) {
    const auto board = std::make_shared<LiveEventLeaderboard>(LiveEventLeaderboard{brackets, entries});
    LeaderboardModel model(Started());
    model.SetStandings({.players = board, .player_id = "me"});
    EXPECT_EQ(RowsOf(model), rows);
  }
}

// The tier, not the place, picks the bracket that decides how the place is shown: place 3 lies in
// the first bracket, yet tier 1 gives "40%". A tier beyond the brackets, such as 9, falls back to
// the plain place. Without a tier nothing is pinned.
TEST(BoardModelsTest, ThePlayersOwnEntryIsPinned) {
  const struct {
    LeaderboardEntry own;
    const char* pinned;
  } cases[] = {{Entry(3, "me", 0), "4 me!"},     {Entry(3, "me", 1), "40% me!"},
               {Entry(3, "me", 9), "4 me!"},     {Entry(3, "me"), "none"},
               {Entry(3, "another", 0), "none"}, {{.position = 3, .player_id = "me", .tier = 0}, "none"}};
  for (const auto& [own, pinned] : cases) {
    const LiveEventLeaderboard board = {{{{0, 0, 0, 9}, {}}, {{0, 50, 10, -1}, {}}}, {Entry(2), own}};
    LeaderboardModel model(Started());
    model.SetStandings({.players = std::make_shared<LiveEventLeaderboard>(board), .player_id = "me"});
    EXPECT_EQ(model.player_entry ? NameOf(*model.player_entry) : "none", pinned);
  }
}

TEST(BoardModelsTest, TheClansHaveABoardOfTheirOwn) {
  const auto players = std::make_shared<LiveEventLeaderboard>(LiveEventLeaderboard{{{{0, 0, 0, 9}, {}}}, Places(0, 1)});
  const LiveEventLeaderboard clans = {
      {{{0, 0, 0, 9}, {Entry(0), Entry(1, "owls", 0)}}}, {Entry(1, "owls", 0)}, ClanWidget{.clan_id = "owls"}};
  LeaderboardModel model(Started());
  model.SetStandings({.players = players, .player_id = "owls"});
  EXPECT_FALSE(model.has_clan_tab);

  const Standings standings = {.players = players, .clans = std::make_shared<LiveEventLeaderboard>(clans)};
  model.SetStandings(standings);
  EXPECT_TRUE(model.has_clan_tab);
  EXPECT_EQ(RowsOf(model), "[1], 1 p0, 2 p1");
  model.current_tab = Clan;
  // The same standings are set again so that the rows are those of the tab just chosen. They carry
  // no player_id: the "!" now comes from the clan in player_clan.
  model.SetStandings(standings);
  EXPECT_EQ(RowsOf(model), "[1], 1 p0, 2 owls!");
  EXPECT_EQ(NameOf(*model.player_entry), "2 owls!");
  model.SetStandings({.players = players});
  EXPECT_EQ(RowsOf(model), "[1], 1 p0, 2 p1") << "It has gone, and with it the way back.";
}

TEST(BoardModelsTest, WhoCountsForNoClanIsToldWhy) {
  const struct {
    const char *clan_on_board, *clan;
    std::optional<Instant> joined;
    bool is_late, should_join;
  } cases[] = {{"", "", {}, false, true},
               {"", "owls", start + 1s, true, false},
               {"", "owls", start - 1s, false, false},
               {"owls", "owls", start + 1s, false, false},
               {"bats", "", {}, false, false}};
  // A clan on the board settles the matter: with "bats" there neither prompt shows, though the
  // player has no clan now. Without one, joining at start + 1s is too late and at start - 1s is
  // not.
  for (const auto& [clan_on_board, clan, joined, is_late, should_join] : cases) {
    LiveEventLeaderboard clans;
    if (*clan_on_board) clans.player_clan = ClanWidget{.clan_id = clan_on_board};
    PrizesModel model(Started());
    model.SetStandings(
        {.clans = std::make_shared<LiveEventLeaderboard>(clans), .clan_id = clan, .clan_join_time = joined});
    EXPECT_EQ(model.show_joined_clan_late_prompt, is_late) << clan_on_board << ' ' << clan;
    EXPECT_EQ(model.show_join_clan_prompt, should_join) << clan_on_board << ' ' << clan;
  }
}

TEST(BoardModelsTest, ASeasonSaysWhoItsBoardIsFor) {
  const LiveEvent season = {.season = std::make_shared<Season>(Season{.arenas = std::vector<SeasonArena>(7)})};
  const LeaderboardModel model(season);
  EXPECT_EQ(model.title, "SEASON_LEADERBOARD");
  EXPECT_EQ(model.description, "SEASON_LEADERBOARD_DESC");
  EXPECT_EQ(model.empty_leaderboard_text, "SEASON_LEADERBOARD_EMPTY");
  EXPECT_EQ(model.empty_leaderboard_value, 7);
  EXPECT_EQ(PrizesModel(season).title, "SEASON_LEADERBOARD_REWARDS_TITLE");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
