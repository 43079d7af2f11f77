#pragma once

#include <optional>

#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct CampaignScreenModel;

// What the player can do on the screen of a campaign at a moment.
struct CampaignControls {
  static CampaignControls At(const CampaignScreenModel& campaign, Instant now);

  bool has_started = false, has_ended = false;
  // One of these is there at most: to fight, to join, or to go on after too many defeats.
  bool shows_war = false, shows_entry = false, shows_resume = false;
  bool can_fight = false, can_enter = false, can_see_board = false;
};

// What is told of energy that comes back once a day.
struct DailyEnergy {
  static DailyEnergy At(const CampaignScreenModel& campaign, Instant now);

  bool is_running = false;
  // None on the last day, and while the campaign does not run.
  std::optional<Instant> next_reset;
};

}  // namespace OrvikGames::Tamsic
