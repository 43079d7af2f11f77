#pragma once

#include <string>

#include "api/records/live_events.h"
#include "engine/lifetime/delegate.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct WarButtonModel;

// What the tile of a season tells.
enum class SeasonLayout { Loading, Locked, ComingSoon, BuildUp, Started, Played, Ended, Expired };

// Where a season stands, and the player in it. Without a season, none has been announced.
struct SeasonSummaryModel {
  SeasonLayout Layout() const;

  bool has_season = false, season_played = false, seasons_unlocked = false, loading = false;
  LiveEvent::State state = LiveEvent::State::ComingSoon;
  int unlock_rank = 0;  // from 0
  bool is_tamsic = false, hide_trophies = false, hide_arena = false;
  int current_arena_index = -1;                                // in a season without arenas
  std::string current_arena_title, current_arena_description;  // keys, or the texts themselves
  int trophy_count = 0;
  bool has_rewards_to_claim = false;
  Instant season_start_date, season_expiry_date;
  Shared<WarButtonModel> war_button;
  Delegate<> on_season_trophy_clicked, on_season_war_clicked, on_season_clicked;
};

}  // namespace OrvikGames::Tamsic
