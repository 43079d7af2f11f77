/*
 * Turns standings and event records into what the leaderboard and prize screens display. A model
 * is built once from the event, then SetStandings is called for each new set of standings and
 * renews what depends on them and on current_tab. After a change of tab SetStandings has to run
 * again, and Prizes has to be asked again, before the content matches.
 */
#include "board_models.h"

#include <algorithm>
#include <map>
#include <memory>
#include <utility>

#include "api/records/leaderboards.h"
#include "api/records/live_events.h"
#include "foundation/types/element_at.h"

#include "standings.h"

namespace OrvikGames::Tamsic {
namespace {

// Those that the board lists for the bracket, and others of whom it knows. The bracket's own go first.
std::map<int, const LeaderboardEntry*> EntriesOf(const LeaderboardBracket& bracket, const LiveEventLeaderboard& board) {
  // Positions count from 0 and a negative bound is open: 10 to -1 takes everyone from 10 on. With
  // both negative there is no range, and the bracket stays empty.
  const auto& [first, last] = std::pair(bracket.bracket.position_min, bracket.bracket.position_max);
  std::map<int, const LeaderboardEntry*> entries;
  if (first < 0 && last < 0) return entries;
  const auto add = [&](const LeaderboardEntry& entry) {
    // The map sorts by position, and emplace keeps the first entry for a position, so an entry of
    // the board can't replace one that the bracket lists itself. The pointers are valid only while
    // bracket and board live.
    if (!entry.profile.empty()) entries.emplace(entry.position, &entry);
  };
  std::ranges::for_each(bracket.entries, add);
  for (const LeaderboardEntry& entry : board.entries) {
    if (entry.position >= first && (last < 0 || entry.position <= last)) add(entry);
  }
  return entries;
}

// An event leaves out the prizes that it does not have.
bool WinsNothing(const Prize& prize) {
  const bool has_thing = prize.type != RewardType::None || !prize.card_id.empty() || !prize.pack.empty();
  return !has_thing && prize.gems == 0 && prize.coins == 0;
}

}  // namespace

BoardModel::BoardModel(const LiveEvent& live_event, const char* campaign_title, const char* season_title)
    : title(live_event.season ? season_title : campaign_title),
      start_time(live_event.active_start_time),
      end_time(live_event.active_end_time) {}

void BoardModel::SetStandings(const Standings& standings) {
  // The prompts concern only a player for whom no clan counts on this board. The join time is
  // compared with start_time, which for the prizes of a stage is the start of that stage.
  const bool counts_for_none = standings.ClanOnBoard().empty();
  show_joined_clan_late_prompt = counts_for_none && standings.clan_join_time && *standings.clan_join_time > start_time;
  show_join_clan_prompt = counts_for_none && standings.clan_id.empty();
  // Once set, this stays set for the life of the model; the report on a closed leaderboard reads
  // it.
  has_viewed_clan_tab |= current_tab == LeaderboardScreenTab::Clan;
}

LeaderboardModel::LeaderboardModel(const LiveEvent& live_event)
    : BoardModel(live_event, "CAMPAIGNS_LEADERBOARD", "SEASON_LEADERBOARD") {
  empty_leaderboard_text = "CAMPAIGNS_LEADERBOARD_EMPTY";
  if (!live_event.season) return;
  description = "SEASON_LEADERBOARD_DESC";
  empty_leaderboard_text = "SEASON_LEADERBOARD_EMPTY";
  empty_leaderboard_value = static_cast<int>(live_event.season->arenas.size());
}

void LeaderboardModel::SetStandings(const Standings& standings) {
  has_clan_tab = standings.clans != nullptr;
  // The tab must fall back before the base runs, which notes a viewed clan tab, and before the
  // board is chosen by it.
  if (!has_clan_tab) current_tab = LeaderboardScreenTab::Player;
  BoardModel::SetStandings(standings);
  rows.clear();
  player_entry = nullptr;
  const LiveEventLeaderboard* const board = standings.Board(current_tab);
  if (!board) return;
  for (int tier = 0; const LeaderboardBracket& bracket : board->brackets) {
    // Counted for brackets without a heading as well, so the others keep their number: if the
    // second is empty, the third is still 3.
    ++tier;
    const auto entries = EntriesOf(bracket, *board);
    if (!entries.empty() && bracket.bracket.position_min >= 0) {
      rows.push_back(std::make_shared<LeaderboardBracketModel>(tier));
    }
    for (const auto& [position, entry] : entries) rows.push_back(MakeEntry(*entry, bracket.bracket, standings));
  }
  const LeaderboardEntry* const own = standings.OwnEntry(current_tab);
  if (!own || own->profile.empty() || !own->tier) return;
  const LeaderboardBracket* const bracket = At(board->brackets, *own->tier);
  player_entry = MakeEntry(*own, bracket ? bracket->bracket : LeaderboardBracketData(), standings);
}

Shared<LeaderboardEntryModel> LeaderboardModel::MakeEntry(const LeaderboardEntry& entry,
                                                          const LeaderboardBracketData& bracket,
                                                          const Standings& standings) const {
  const auto model = std::make_shared<LeaderboardEntryModel>();
  model->is_clan = current_tab == LeaderboardScreenTab::Clan;
  model->display_name = model->is_clan ? entry.clan_name : entry.player_name;
  model->is_percentage = bracket.percentage_min > 0 || bracket.percentage_max > 0;
  model->position = model->is_percentage ? entry.percentile_position : entry.position + 1;
  model->score = entry.score;
  model->clan_icon = entry.clan_icon;
  model->is_player = standings.IsOwn(entry, current_tab);
  // Copied into each entry, so the callback must be set on the model before SetStandings.
  model->on_victory_point_info_clicked = on_victory_point_info_clicked;
  return model;
}

PrizesModel::PrizesModel(const LiveEvent& live_event, const ExplorationStage* stage)
    : BoardModel(live_event, "REWARDS_TITLE", "SEASON_LEADERBOARD_REWARDS_TITLE"),
      campaign_(stage ? stage->campaign : live_event.campaign),
      season_(live_event.season) {
  has_clan_tab = live_event.campaign && live_event.campaign->has_clan_leaderboard;
  if (!stage) return;
  start_time = stage->active_start_time;
  end_time = stage->active_end_time;
}

std::vector<Prize> PrizesModel::Prizes() const {
  std::vector<Prize> prizes;
  if (season_) {
    for (const LeaderboardPrize& prize : season_->leaderboard_prizes) prizes.push_back({prize});
  } else if (campaign_) {
    const bool is_for_clans = current_tab == LeaderboardScreenTab::Clan;
    prizes = is_for_clans ? campaign_->clan_leaderboard_prizes : campaign_->prizes;
    // The default prize goes last, and is dropped below like the others if it wins nothing.
    prizes.push_back(is_for_clans ? campaign_->clan_default_prize : campaign_->default_prize);
  }
  std::erase_if(prizes, WinsNothing);
  return prizes;
}

}  // namespace OrvikGames::Tamsic
