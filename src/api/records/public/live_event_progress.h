/*
 * Keeps a player's progress in the live events, with one optional member for each kind of event in
 * LiveEventSaveData. The definitions in live_events.h say what can be won, and these records say
 * how far the player is and what he has collected. Energy recharges and unlocked tracks arrive as
 * offsets, so CalculateTimes has to run before their moments are read.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "api/records/live_events.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// What the player has done in the live events. It comes with the profile.

struct LiveEventCampaignSaveData {
  bool prize_collected = false;
  int team_id = 0, difficulty_level = 0, current_energy = 0, extra_energy = 0;
  std::vector<int> recharge_time_offsets;  // one for each missing point of energy
  // Made from the offsets above, so two missing points of energy give two moments.
  std::vector<Instant> recharge_times;
  int num_strikes = 0, milestone_prizes_claimed = 0, num_wins = 0;
  std::string clan_id;
  std::vector<std::string> defeated_characters;
  bool has_played_battle = false;

  static void Describe(Fields<LiveEventCampaignSaveData>& fields);

  void CalculateTimes(Instant now);
};

struct LiveEventMissionSaveData {
  int current_score = 0, current_tier = 0, last_tier_claimed = 0;

  static void Describe(Fields<LiveEventMissionSaveData>& fields);
};

struct LiveEventSeasonSaveData {
  int total_trophy_count = 0, trophy_total_max = 0;
  OrderedMap<Faction, int> faction_trophy_count;
  // The stage s of arena a is at [a][s]; check both sizes before indexing.
  std::vector<std::vector<bool>> rewards_claimed;  // by arena, then stage

  static void Describe(Fields<LiveEventSeasonSaveData>& fields);
};

struct LiveEventExplorationSaveData {
  OrderedMap<std::string, LiveEventCampaignSaveData> stages;

  static void Describe(Fields<LiveEventExplorationSaveData>& fields);
};

struct LiveEventBattlepassSaveData {
  // If level 3 of a track holds 0 and 1, those two tiers of that level are collected.
  OrderedMap<std::string, OrderedMap<int, std::vector<int>>> prizes_collected;  // the tiers by track, then level
  int xp_earned = 0, treasury_claimed = 0;
  OrderedMap<std::string, std::int64_t> tracks_unlocked_offsets;
  OrderedMap<std::string, Instant> tracks_unlocked;

  static void Describe(Fields<LiveEventBattlepassSaveData>& fields);

  void CalculateTimes(Instant now);
};

struct LiveEventSaveData {
  std::optional<LiveEventCampaignSaveData> campaign;
  std::optional<LiveEventMissionSaveData> mission;
  std::optional<LiveEventSeasonSaveData> season;
  std::optional<LiveEventExplorationSaveData> exploration;
  std::optional<LiveEventBattlepassSaveData> battlepass;
  bool seen = false;

  static void Describe(Fields<LiveEventSaveData>& fields);

  // Unknown when no member is set.
  LiveEventType GetEventType() const { return FirstKindOf(*this); }
  // Those of its kind.
  void CalculateTimes(Instant now);
};

}  // namespace OrvikGames::Tamsic
