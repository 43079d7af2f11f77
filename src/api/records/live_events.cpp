/*
 * Turns live event data from the server into records and works out when events and their stages
 * run. The Describe functions pair each JSON key with a member, and nested records are described
 * by their own Describe. Times arrive as offsets in seconds, so a freshly read LiveEvent needs
 * CalculateTimes before its absolute moments are read; that call also reaches the stages of an
 * exploration. StageAt and IdAt then look up a stage by an optional index, and IdAt builds on
 * StageAt. The request records near the end carry claims and seen marks in the other direction.
 */
#include "api/records/live_events.h"

#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {

using std::chrono::seconds;

// Adds each offset to the same now, so the gaps between the four moments are kept: offsets of 60
// and 3600 give a start one minute after now and an end 3540 seconds after that start. The offsets
// themselves are left alone, so a second call replaces the moments instead of adding to them, but
// a later now shifts them all. Pass the moment that the offsets were measured from.
void LiveEventTimes::CalculateTimes(Instant now) {
  start_time = now + seconds(start_time_offset);
  end_time = now + seconds(end_time_offset);
  active_start_time = now + seconds(active_start_time_offset);
  active_end_time = now + seconds(active_end_time_offset);
}

// Hands the same now to all stages, so their windows stay comparable with each other and with the
// event that owns them.
void Exploration::CalculateTimes(Instant now) {
  for (ExplorationStage& stage : stages) stage.CalculateTimes(now);
}

void LiveEvent::CalculateTimes(Instant now) {
  // The qualified name picks the base version. A plain CalculateTimes(now) would find this
  // function again and recurse without end.
  LiveEventTimes::CalculateTimes(now);
  // An event without an exploration has no stage times to fill, so the null check is part of the
  // normal path.
  if (exploration) exploration->CalculateTimes(now);
}

// Gives null when the event has no exploration or the caller has no index, so callers can pass on
// an unset index without testing it first. The index is dereferenced only after both checks have
// passed. The result points into the exploration's own list, so it must not outlive that list.
const ExplorationStage* LiveEvent::StageAt(std::optional<int> index) const {
  return exploration && index ? At(exploration->stages, *index) : nullptr;
}

// Falls back to the event's own id when StageAt finds no stage or the stage has an empty id. With
// an event "e1" whose stage 0 has the id "s1" and stage 1 an empty one, index 0 gives "s1", while
// index 1 or no index gives "e1". The result refers to a stored string, not a copy, so don't keep
// it longer than the event.
const std::string& LiveEvent::IdAt(std::optional<int> stage_index) const {
  const ExplorationStage* const stage = StageAt(stage_index);
  // The null test has to come first, since stage->id is read right after it.
  return stage && !stage->id.empty() ? stage->id : id;
}

void Describe(EnumNames<LiveEventType>& names) {
  using enum LiveEventType;
  // Campaign, Mission, Season, Exploration and Battlepass are also record types in this namespace.
  // The using enum above makes the bare names mean the enum values inside this function.
  names(Campaign, "Campaign")(Mission, "Mission")(Season, "Season")(Exploration, "Exploration");
  names(Battlepass, "Battlepass")(Unknown, "Unknown");
}

void Describe(EnumNames<TrophyMigrationMethod>& names) {
  // Unlike the table above, this one ends with WrittenByName, which applies to the table as a
  // whole. Put new values before it.
  names(TrophyMigrationMethod::Weighted, "Weighted")(TrophyMigrationMethod::Flat, "Flat").WrittenByName();
}

// Only the offsets have keys. The absolute moments are local results of CalculateTimes and are not
// part of the exchanged data.
void LiveEventTimes::Describe(Fields<LiveEventTimes>& fields) {
  using Self = LiveEventTimes;
  fields("startTimeOffset", &Self::start_time_offset)("endTimeOffset", &Self::end_time_offset);
  fields("activeStartTimeOffset", &Self::active_start_time_offset);
  fields("activeEndTimeOffset", &Self::active_end_time_offset);
}

void MilestonePrize::Describe(Fields<MilestonePrize>& fields) {
  // Takes over the keys of Reward, so a milestone prize is written as one flat object with
  // winsRequired beside the reward's own keys.
  fields.Inherit<Reward>();
  fields("winsRequired", &MilestonePrize::wins_required);
}

void CardFilter::Describe(Fields<CardFilter>& fields) {
  using Self = CardFilter;
  fields("factionTypes", &Self::faction_types)("bodyTypes", &Self::body_types)("rarityTypes", &Self::rarity_types);
  fields("attackTypes", &Self::attack_types);
}

void CuratedDeck::Describe(Fields<CuratedDeck>& fields) {
  fields("level", &CuratedDeck::level)("isBoss", &CuratedDeck::is_boss);
}

void MatchmakingConfig::Describe(Fields<MatchmakingConfig>& fields) {
  fields("type", &MatchmakingConfig::type)("curatedDecks", &MatchmakingConfig::curated_decks);
}

void Campaign::Describe(Fields<Campaign>& fields) {
  using Self = Campaign;
  fields("title", &Self::title)("subtitle", &Self::subtitle)("description", &Self::description);
  fields("assetId", &Self::asset_id)("upsellPack", &Self::upsell_pack)("upsellStarterPack", &Self::upsell_starter_pack);
  fields("startingEnergy", &Self::starting_energy)("maxEnergy", &Self::max_energy);
  fields("energyPerBattle", &Self::energy_per_battle)("energyRechargeTime", &Self::energy_recharge_time);
  fields("boostedCardsTitle", &Self::boosted_cards_title)("boostedCardIds", &Self::boosted_card_ids);
  // The two card filters are separate numbered keys, not a list, so a third one would need its own
  // member and key.
  fields("prizes", &Self::prizes)("defaultPrize", &Self::default_prize)("cardFilter0", &Self::card_filter0);
  fields("cardFilter1", &Self::card_filter1)("maxStrikes", &Self::max_strikes)("resetPrice", &Self::reset_price);
  fields("milestonePrizes", &Self::milestone_prizes)("entryCost", &Self::entry_cost)("matchmaking", &Self::matchmaking);
  fields("hideLeaderboard", &Self::hide_leaderboard)("decks", &Self::decks);
  fields("gameplayModifiers", &Self::gameplay_modifiers)("eventBanner", &Self::event_banner);
  // The clan prizes repeat the pair of prizes and defaultPrize above under their own keys, so a
  // change to one pair does not carry over to the other.
  fields("clanLeaderboardPrizes", &Self::clan_leaderboard_prizes)("clanDefaultPrize", &Self::clan_default_prize);
  fields("hasClanLeaderboard", &Self::has_clan_leaderboard)("scoringTemplate", &Self::scoring_template);
  fields("energyRechargeMethod", &Self::energy_recharge_method);
}

void MissionRewardStage::Describe(Fields<MissionRewardStage>& fields) {
  using Self = MissionRewardStage;
  // "Target" starts with a capital, unlike the keys around it. The text is the key itself and is
  // not derived from the member's name, so don't adjust it for style.
  fields("Target", &Self::target)("items", &Self::items)("currency", &Self::currency)("type", &Self::type);
  fields("id", &Self::id)("count", &Self::count);
}

void Mission::Describe(Fields<Mission>& fields) {
  using Self = Mission;
  fields("title", &Self::title)("subtitle", &Self::subtitle)("description", &Self::description);
  fields("campaignName", &Self::campaign_name)("goal", &Self::goal);
  fields("scoreModifierKeywords", &Self::score_modifier_keywords)("scoreModifierBoost", &Self::score_modifier_boost);
  fields("rewards", &Self::rewards);
}

void ExplorationStage::Describe(Fields<ExplorationStage>& fields) {
  using Self = ExplorationStage;
  // A stage has its own time window through LiveEventTimes, which is what lets
  // Exploration::CalculateTimes treat it like a small event. It also has its own id, the one IdAt
  // prefers, and its own campaign.
  fields.Inherit<LiveEventTimes>();
  fields("id", &Self::id)("campaign", &Self::campaign);
  fields("requiresPreviousStageCompletion", &Self::requires_previous_stage_completion);
}

void Exploration::Describe(Fields<Exploration>& fields) {
  fields("title", &Exploration::title)("stages", &Exploration::stages);
}

void SeasonArenaStage::Describe(Fields<SeasonArenaStage>& fields) {
  using Self = SeasonArenaStage;
  fields("title", &Self::title)("unlockValue", &Self::unlock_value)("unlockRewards", &Self::unlock_rewards);
}

void SeasonArena::Describe(Fields<SeasonArena>& fields) {
  using Self = SeasonArena;
  fields("title", &Self::title)("subtitle", &Self::subtitle)("description", &Self::description);
  fields("assetId", &Self::asset_id)("unlockValue", &Self::unlock_value)("showLeaderboard", &Self::show_leaderboard);
  fields("stages", &Self::stages)("seasonEndReward", &Self::season_end_reward);
  fields("gameplayModifiers", &Self::gameplay_modifiers);
}

void Season::Describe(Fields<Season>& fields) {
  // trophyMigrationMethod uses the names listed in the TrophyMigrationMethod table above, so a new
  // method has to be added there too.
  fields("trophyMigrationMethod", &Season::trophy_migration_method)("arenas", &Season::arenas);
  fields("leaderboardPrizes", &Season::leaderboard_prizes)("decks", &Season::decks);
  fields("contributingFactionCount", &Season::contributing_faction_count);
  fields("trophyResetMultiplier", &Season::trophy_reset_multiplier);
  fields("trophyStartingMinimum", &Season::trophy_starting_minimum);
  fields("trophyResetMinimum", &Season::trophy_reset_minimum)("trophyResetMaximum", &Season::trophy_reset_maximum);
  fields("isTamsic", &Season::is_tamsic)("hideTrophies", &Season::hide_trophies)("hideArena", &Season::hide_arena);
}

void BattlepassReward::Describe(Fields<BattlepassReward>& fields) {
  fields.Inherit<Reward>();
  fields("upsellReward", &BattlepassReward::upsell_reward);
}

void BattlepassRewardTrackLevel::Describe(Fields<BattlepassRewardTrackLevel>& fields) {
  // The innermost step of the nesting: a battlepass holds reward tracks, a track holds levels, and
  // a level holds tiers.
  fields("tiers", &BattlepassRewardTrackLevel::tiers);
}

void BattlepassRewardTrack::Describe(Fields<BattlepassRewardTrack>& fields) {
  using Self = BattlepassRewardTrack;
  fields("id", &Self::id)("title", &Self::title)("startsUnlocked", &Self::starts_unlocked);
  fields("unlockPack", &Self::unlock_pack)("levels", &Self::levels);
  // Battlepass has keys with these same two names. They are separate members, and nothing here
  // copies one to the other or decides which one wins.
  fields("levelUnlocksPerInterval", &Self::level_unlocks_per_interval);
  fields("startingLevelUnlocks", &Self::starting_level_unlocks);
}

void BattlepassTreasury::Describe(Fields<BattlepassTreasury>& fields) {
  using Self = BattlepassTreasury;
  fields("pointsPerTier", &Self::points_per_tier)("tierUnlockInterval", &Self::tier_unlock_interval);
  fields("numTiers", &Self::num_tiers)("description", &Self::description);
}

void Battlepass::Describe(Fields<Battlepass>& fields) {
  using Self = Battlepass;
  fields("title", &Self::title)("rewardTracks", &Self::reward_tracks);
  fields("tierPointRequirements", &Self::tier_point_requirements);
  fields("levelUnlocksPerInterval", &Self::level_unlocks_per_interval);
  fields("levelUnlockInterval", &Self::level_unlock_interval)("startingLevelUnlocks", &Self::starting_level_unlocks);
  fields("treasury", &Self::treasury)("assetId", &Self::asset_id)("description", &Self::description);
  fields("perks", &Self::perks)("purchaseAssetId", &Self::purchase_asset_id)("tiersPerLevel", &Self::tiers_per_level);
  fields("isUncapped", &Self::is_uncapped)("initialXP", &Self::initial_xp);
}

void LiveEvent::Describe(Fields<LiveEvent>& fields) {
  using Self = LiveEvent;
  fields.Inherit<LiveEventTimes>();
  // Each kind of event has its own key for its details. There is no key for a LiveEventType, so
  // the kind can't be read from a field of this table.
  fields("id", &Self::id)("campaign", &Self::campaign)("mission", &Self::mission)("season", &Self::season);
  fields("exploration", &Self::exploration)("battlepass", &Self::battlepass);
}

void VictoryPoint::Describe(Fields<VictoryPoint>& fields) {
  fields("difficultyLevel", &VictoryPoint::difficulty_level)("points", &VictoryPoint::points);
}

void ClientScoring::Describe(Fields<ClientScoring>& fields) {
  fields("description", &ClientScoring::description)("values", &ClientScoring::values);
}

void VictoryPoints::Describe(Fields<VictoryPoints>& fields) {
  fields("defaultScoringTemplate", &VictoryPoints::default_scoring_template);
  fields("clientScoring", &VictoryPoints::client_scoring);
}

void LiveEventsResponse::Describe(Fields<LiveEventsResponse>& fields) {
  fields("liveEvents", &LiveEventsResponse::live_events)("victoryPoints", &LiveEventsResponse::victory_points);
}

// The response has no fields to read, but it still gets a Describe like the other records. The
// parameter is unnamed because nothing uses it.
void LiveEventsRewardClaimResponse::Describe(Fields<LiveEventsRewardClaimResponse>&) {}

void LiveEventMarkAsSeenRequest::Describe(Fields<LiveEventMarkAsSeenRequest>& fields) {
  fields("eventIds", &LiveEventMarkAsSeenRequest::event_ids);
}

void ClaimSeasonArenaStageRequest::Describe(Fields<ClaimSeasonArenaStageRequest>& fields) {
  using Self = ClaimSeasonArenaStageRequest;
  fields("arenaIndex", &Self::arena_index)("stageIndex", &Self::stage_index)("claimAllStages", &Self::claim_all_stages);
}

void ClaimBattlepassRequest::Describe(Fields<ClaimBattlepassRequest>& fields) {
  using Self = ClaimBattlepassRequest;
  fields("levelIndex", &Self::level_index)("tierIndex", &Self::tier_index);
  // The option in braces belongs to rewardTrackId alone and asks for null in place of an empty id.
  // The other keys of this request keep the default handling.
  fields("rewardTrackId", &Self::reward_track_id, {.null_if_empty = true})("claimAll", &Self::claim_all);
  fields("claimTreasury", &Self::claim_treasury);
}

void ExplorationRequest::Describe(Fields<ExplorationRequest>& fields) {
  // A single stage index is all this record carries; it does not name the event that the stage
  // belongs to.
  fields("stageIndex", &ExplorationRequest::stage_index);
}

}  // namespace OrvikGames::Tamsic
