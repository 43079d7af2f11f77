/*
 * Defines the events and everything that hangs on them: campaigns, missions, seasons, explorations
 * and battle passes, with their prizes and the requests that claim them. A LiveEvent holds its
 * kinds in separate members, and FirstKindOf tells which is set. Times arrive as offsets in
 * LiveEventTimes, which events and the stages of an exploration both inherit, and CalculateTimes
 * has to run before the moments are read. The large parts are shared and constant, so copies of an
 * event point to the same campaign or season.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/amounts.h"
#include "api/records/deck_rules.h"
#include "api/records/rewards.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// The timed events, as the backend defines them. What the player has done in them is in live_event_progress.h.

enum class LiveEventType { Campaign, Mission, Season, Exploration, Battlepass, Unknown };

void Describe(EnumNames<LiveEventType>& names);

// For an event and for its save data, which both have one member for each kind.
template <class Kinds>
LiveEventType FirstKindOf(const Kinds& kinds) {
  // Works for optional members and shared pointers alike, as both can be tested as a condition.
  // The order decides if more than one is set: with a campaign and a mission the answer is
  // Campaign.
  if (kinds.campaign) return LiveEventType::Campaign;
  if (kinds.mission) return LiveEventType::Mission;
  if (kinds.season) return LiveEventType::Season;
  if (kinds.exploration) return LiveEventType::Exploration;
  // The last test also covers an event with no kind set, which callers have to expect as Unknown.
  return kinds.battlepass ? LiveEventType::Battlepass : LiveEventType::Unknown;
}

// When something is shown, and when within that it is active and can be played.
struct LiveEventTimes {
  int start_time_offset = 0, end_time_offset = 0, active_start_time_offset = 0, active_end_time_offset = 0;
  Instant start_time, end_time, active_start_time, active_end_time;

  static void Describe(Fields<LiveEventTimes>& fields);

  // The offsets count from when the answer was made, so `now` should be the moment at which it was
  // fetched; a later one would shift all four times.
  void CalculateTimes(Instant now);
};

struct MilestonePrize : Reward {
  int wins_required = 0;

  static void Describe(Fields<MilestonePrize>& fields);
};

struct CardFilter {
  std::vector<std::string> faction_types, body_types, rarity_types, attack_types;

  static void Describe(Fields<CardFilter>& fields);
};

struct CuratedDeck {
  int level = 0;
  bool is_boss = false;

  static void Describe(Fields<CuratedDeck>& fields);
};

struct MatchmakingConfig {
  CampaignMatchmakingType type = CampaignMatchmakingType::asyncAI;
  std::vector<CuratedDeck> curated_decks;

  static void Describe(Fields<MatchmakingConfig>& fields);
};

// Battles that cost energy, and lead to prizes or to strikes.
struct Campaign {
  std::string title, subtitle, description, asset_id, upsell_pack, upsell_starter_pack;
  // Optional, so a campaign that names no starting energy differs from one that starts at 0.
  std::optional<int> starting_energy;
  int max_energy = 0, energy_per_battle = 0;
  int energy_recharge_time = 0;  // seconds for one point
  std::string boosted_cards_title;
  std::vector<std::string> boosted_card_ids;
  std::vector<Prize> prizes;
  Prize default_prize;
  CardFilter card_filter0, card_filter1;
  int max_strikes = 0;
  Amounts reset_price;
  // Either absent or a list that may be empty; test for both before taking the first prize.
  std::optional<std::vector<MilestonePrize>> milestone_prizes;
  Amounts entry_cost;
  std::optional<MatchmakingConfig> matchmaking;
  bool hide_leaderboard = false;
  std::optional<DecksConfig> decks;
  std::vector<std::string> gameplay_modifiers;  // ids of traits
  std::string event_banner;
  std::vector<Prize> clan_leaderboard_prizes;
  Prize clan_default_prize;
  bool has_clan_leaderboard = false;
  std::string scoring_template;  // a key of VictoryPoints::client_scoring
  std::string energy_recharge_method;

  static void Describe(Fields<Campaign>& fields);
};

struct MissionRewardStage {
  int target = 0;
  Amounts items, currency;
  RewardType type = RewardType::None;
  std::string id;
  int count = 0;

  static void Describe(Fields<MissionRewardStage>& fields);
};

// A score to be raised from tier to tier.
struct Mission {
  std::string title, subtitle, description, campaign_name, goal;
  std::vector<std::string> score_modifier_keywords;
  float score_modifier_boost = 0;
  std::vector<MissionRewardStage> rewards;

  static void Describe(Fields<Mission>& fields);
};

struct ExplorationStage : LiveEventTimes {
  std::string id;
  // Shared and constant: the times of a stage can change, but its campaign cannot be changed
  // through it.
  Shared<const Campaign> campaign;
  // Makes the order of the stages matter, since it points to the one before.
  bool requires_previous_stage_completion = false;

  static void Describe(Fields<ExplorationStage>& fields);
};

// A chain of campaigns.
struct Exploration {
  std::string title;
  std::vector<ExplorationStage> stages;

  static void Describe(Fields<Exploration>& fields);

  // An exploration has no times of its own, so this concerns those that its stages inherit.
  void CalculateTimes(Instant now);
};

struct SeasonArenaStage {
  std::string title;
  int unlock_value = 0;  // in trophies
  std::vector<Reward> unlock_rewards;

  static void Describe(Fields<SeasonArenaStage>& fields);
};

struct SeasonArena {
  std::string title, subtitle, description, asset_id;
  // Arenas and their stages each have a threshold, both counted in trophies.
  int unlock_value = 0;  // in trophies
  bool show_leaderboard = false;
  std::vector<SeasonArenaStage> stages;
  std::vector<Reward> season_end_reward;
  std::vector<std::string> gameplay_modifiers;

  static void Describe(Fields<SeasonArena>& fields);
};

enum class TrophyMigrationMethod { Weighted, Flat };

void Describe(EnumNames<TrophyMigrationMethod>& names);

// Trophies lead from arena to arena.
struct Season {
  TrophyMigrationMethod trophy_migration_method = TrophyMigrationMethod::Weighted;
  std::vector<SeasonArena> arenas;
  std::vector<LeaderboardPrize> leaderboard_prizes;
  std::optional<DecksConfig> decks;
  int contributing_faction_count = 0;
  float trophy_reset_multiplier = 0;
  int trophy_starting_minimum = 0, trophy_reset_minimum = 0, trophy_reset_maximum = 0;
  bool is_tamsic = false, hide_trophies = false, hide_arena = false;

  static void Describe(Fields<Season>& fields);
};

// Copying one into a plain Reward drops upsell_reward, so keep the full type where the flag
// matters.
struct BattlepassReward : Reward {
  bool upsell_reward = false;

  static void Describe(Fields<BattlepassReward>& fields);
};

struct BattlepassRewardTrackLevel {
  std::vector<BattlepassReward> tiers;

  static void Describe(Fields<BattlepassRewardTrackLevel>& fields);
};

struct BattlepassRewardTrack {
  std::string id, title;
  bool starts_unlocked = false;
  std::string unlock_pack;
  std::vector<BattlepassRewardTrackLevel> levels;
  // Battlepass has members of the same names for the pass as a whole; take care which of the two
  // is read.
  int level_unlocks_per_interval = 0, starting_level_unlocks = 0;

  static void Describe(Fields<BattlepassRewardTrack>& fields);
};

struct BattlepassTreasury {
  int points_per_tier = 0, tier_unlock_interval = 0, num_tiers = 0;
  std::string description;

  static void Describe(Fields<BattlepassTreasury>& fields);
};

struct Battlepass {
  std::string title;
  std::vector<BattlepassRewardTrack> reward_tracks;
  std::vector<int> tier_point_requirements;
  int level_unlocks_per_interval = 0, level_unlock_interval = 0, starting_level_unlocks = 0;
  // A pass may have no treasury, so test this before using its points or tiers.
  std::optional<BattlepassTreasury> treasury;
  std::string asset_id, description, perks, purchase_asset_id;
  int tiers_per_level = 0;
  bool is_uncapped = false;
  int initial_xp = 0;

  static void Describe(Fields<Battlepass>& fields);
};

// Copies are cheap, since what is large in it is shared.
struct LiveEvent : LiveEventTimes {
  enum class State { ComingSoon, InProgress, Ended, Finished };

  std::string id;
  Shared<const Campaign> campaign;
  Shared<const Mission> mission;
  Shared<const Season> season;
  // Held by value, unlike the other kinds: CalculateTimes writes moments into the stages, which a
  // shared constant object would not allow. Copying an event therefore copies its stages, but not
  // their campaigns.
  std::optional<Exploration> exploration;
  Shared<const Battlepass> battlepass;

  static void Describe(Fields<LiveEvent>& fields);

  // Looks at which member is set, so an event without any gives Unknown.
  LiveEventType GetEventType() const { return FirstKindOf(*this); }
  // Its own, and those of its stages.
  void CalculateTimes(Instant now);

  // Null unless this is an exploration with such a stage.
  const ExplorationStage* StageAt(std::optional<int> index) const;
  // Under which the player's progress, his deck and the leaderboards are kept: that of the stage, if it has one.
  // Requests name the event and the stage.
  const std::string& IdAt(std::optional<int> stage_index) const;
};

struct VictoryPoint {
  // One pair for each difficulty: the points belong to the level beside them and not to a position
  // in the list.
  int difficulty_level = 0, points = 0;

  static void Describe(Fields<VictoryPoint>& fields);
};

struct ClientScoring {
  std::string description;
  std::vector<VictoryPoint> values;

  static void Describe(Fields<ClientScoring>& fields);
};

// Points are found in two steps: a campaign's scoring_template picks an entry of client_scoring,
// and the difficulty level then picks a pair among its values. Either can be missing, so check
// after each step.
struct VictoryPoints {
  std::string default_scoring_template;
  OrderedMap<std::string, ClientScoring> client_scoring;

  static void Describe(Fields<VictoryPoints>& fields);
};

struct LiveEventsResponse {
  OrderedMap<std::string, LiveEvent> live_events;
  VictoryPoints victory_points;

  static void Describe(Fields<LiveEventsResponse>& fields);
};

// Has no members, so what was won cannot be read from it.
struct LiveEventsRewardClaimResponse {
  static void Describe(Fields<LiveEventsRewardClaimResponse>& fields);
};

struct LiveEventMarkAsSeenRequest {
  // A list, so several events can be marked with one request.
  std::vector<std::string> event_ids;

  static void Describe(Fields<LiveEventMarkAsSeenRequest>& fields);
};

struct ClaimSeasonArenaStageRequest {
  // Positions in Season::arenas and then in that arena's stages, in the same order as
  // rewards_claimed of the save data.
  int arena_index = 0, stage_index = 0;
  bool claim_all_stages = false;

  static void Describe(Fields<ClaimSeasonArenaStageRequest>& fields);
};

struct ClaimBattlepassRequest {
  // With the track's id these name one prize, by the same steps of track, level and tier as
  // prizes_collected in the save data.
  int level_index = 0, tier_index = 0;
  std::string reward_track_id;
  bool claim_all = false, claim_treasury = false;

  static void Describe(Fields<ClaimBattlepassRequest>& fields);
};

struct ExplorationRequest {
  // Names the stage alone; the id of the event is not part of this record.
  int stage_index = 0;

  static void Describe(Fields<ExplorationRequest>& fields);
};

}  // namespace OrvikGames::Tamsic
