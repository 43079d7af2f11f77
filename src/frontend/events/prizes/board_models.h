#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct Campaign;
struct ClanWidgetModel;
struct ExplorationStage;
struct LeaderboardBracketData;
struct LeaderboardEntry;
struct LiveEvent;
struct Prize;
struct PrizeItemModel;
struct Season;
struct Standings;

enum class LeaderboardScreenTab { Player, Clan };

// What the screens of an event's boards have in common: who is listed, until when, and what keeps the player's clan off
// the list.
struct BoardModel {
  BoardModel(const LiveEvent& live_event, const char* campaign_title, const char* season_title);

  void SetStandings(const Standings& standings);

  std::string title;
  Instant start_time, end_time;
  LeaderboardScreenTab current_tab = LeaderboardScreenTab::Player;
  bool has_clan_tab = false, has_viewed_clan_tab = false;
  bool show_joined_clan_late_prompt = false, show_join_clan_prompt = false;
  Delegate<LeaderboardScreenTab> on_tab_clicked;
  Delegate<> on_join_clan_clicked;
};

// Of a leaderboard: the heading of a bracket, or an entry.
struct LeaderboardRow {
  virtual ~LeaderboardRow() = default;
};

struct LeaderboardBracketModel final : LeaderboardRow {
  explicit LeaderboardBracketModel(int tier) : tier(tier) {}

  int tier;  // counted from 1
};

struct LeaderboardEntryModel final : LeaderboardRow {
  std::string display_name;
  // Counted from 1; or else a percentage.
  int position = 0;
  bool is_percentage = false;
  int score = 0;
  std::string clan_icon;
  bool is_player = false, is_clan = false;   // the player's own, or that of his clan
  Delegate<> on_victory_point_info_clicked;  // none if there is nothing to explain
};

struct LeaderboardModel final : BoardModel {
  explicit LeaderboardModel(const LiveEvent& live_event);

  // Shows those that the present tab lists.
  void SetStandings(const Standings& standings);

  // Why there is no entry of the player, and why there is none at all.
  std::string description, empty_leaderboard_text;
  int empty_leaderboard_value = 0;
  // Each bracket below its heading.
  std::vector<Shared<LeaderboardRow>> rows;
  Shared<LeaderboardEntryModel> player_entry;
  Delegate<> on_victory_point_info_clicked;

 private:
  Shared<LeaderboardEntryModel> MakeEntry(const LeaderboardEntry& entry, const LeaderboardBracketData& bracket,
                                          const Standings& standings) const;
};

struct PrizesModel final : BoardModel {
  // Those of one of the event's stages, if there is one.
  explicit PrizesModel(const LiveEvent& live_event, const ExplorationStage* stage = nullptr);

  // Those of the present tab.
  std::vector<Prize> Prizes() const;

  std::vector<Shared<PrizeItemModel>> prize_items;
  // For which the player still counts here, although he has left it; else null.
  Shared<ClanWidgetModel> former_clan;

 private:
  Shared<const Campaign> campaign_;
  Shared<const Season> season_;
};

}  // namespace OrvikGames::Tamsic
