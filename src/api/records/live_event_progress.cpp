/*
 * Describes the saved progress of live events and turns its offsets in seconds into moments.
 * LiveEventSaveData is the way in: it asks GetEventType for the kind of event and calculates the
 * times of that part alone. The raw offsets have keys but the moments do not, so CalculateTimes
 * has to run after a record is read.
 */
#include "api/records/live_event_progress.h"

namespace OrvikGames::Tamsic {

using std::chrono::seconds;

void LiveEventCampaignSaveData::CalculateTimes(Instant now) {
  // Emptied first, since the loop appends and a second call would otherwise double the list.
  // Offsets of 60 and 120 give two moments, one and two minutes from now, in the same order.
  recharge_times.clear();
  for (const int offset : recharge_time_offsets) recharge_times.push_back(now + seconds(offset));
}

void LiveEventBattlepassSaveData::CalculateTimes(Instant now) {
  // Reset first, so a track that no longer has an offset does not keep its old moment.
  tracks_unlocked = {};
  for (const auto& [track, offset] : tracks_unlocked_offsets) tracks_unlocked[track] = now + seconds(offset);
}

// The part that GetEventType names must be present, as it is used without a check. Missions and
// seasons have no branch because nothing here calculates times for them.
void LiveEventSaveData::CalculateTimes(Instant now) {
  const LiveEventType kind = GetEventType();
  if (kind == LiveEventType::Campaign) campaign->CalculateTimes(now);
  if (kind == LiveEventType::Battlepass) battlepass->CalculateTimes(now);
  if (kind == LiveEventType::Exploration) {
    // Taken by reference, so the moments are stored in the event's own stages and not in copies.
    for (auto& [id, stage] : exploration->stages) stage.CalculateTimes(now);
  }
}

void LiveEventCampaignSaveData::Describe(Fields<LiveEventCampaignSaveData>& fields) {
  using Self = LiveEventCampaignSaveData;
  fields("prizeCollected", &Self::prize_collected)("teamId", &Self::team_id);
  fields("difficultyLevel", &Self::difficulty_level)("currentEnergy", &Self::current_energy);
  // "rechargeTimeOffsets" is described but recharge_times is not; the moments follow from the
  // offsets.
  fields("extraEnergy", &Self::extra_energy)("rechargeTimeOffsets", &Self::recharge_time_offsets);
  fields("numStrikes", &Self::num_strikes)("milestonePrizesClaimed", &Self::milestone_prizes_claimed);
  fields("numWins", &Self::num_wins)("clanId", &Self::clan_id)("defeatedCharacters", &Self::defeated_characters);
  fields("hasPlayedBattle", &Self::has_played_battle);
}

void LiveEventMissionSaveData::Describe(Fields<LiveEventMissionSaveData>& fields) {
  using Self = LiveEventMissionSaveData;
  fields("currentScore", &Self::current_score)("currentTier", &Self::current_tier);
  fields("lastTierClaimed", &Self::last_tier_claimed);
}

void LiveEventSeasonSaveData::Describe(Fields<LiveEventSeasonSaveData>& fields) {
  using Self = LiveEventSeasonSaveData;
  fields("totalTrophyCount", &Self::total_trophy_count)("trophyTotalMax", &Self::trophy_total_max);
  fields("factionTrophyCount", &Self::faction_trophy_count)("rewardsClaimed", &Self::rewards_claimed);
}

void LiveEventExplorationSaveData::Describe(Fields<LiveEventExplorationSaveData>& fields) {
  fields("stages", &LiveEventExplorationSaveData::stages);
}

void LiveEventBattlepassSaveData::Describe(Fields<LiveEventBattlepassSaveData>& fields) {
  using Self = LiveEventBattlepassSaveData;
  fields("prizesCollected", &Self::prizes_collected)("xpEarned", &Self::xp_earned);
  // Here too only the offsets have a key, and tracks_unlocked is rebuilt from them.
  fields("treasuryClaimed", &Self::treasury_claimed)("tracksUnlockedOffsets", &Self::tracks_unlocked_offsets);
}

void LiveEventSaveData::Describe(Fields<LiveEventSaveData>& fields) {
  using Self = LiveEventSaveData;
  // Each kind of event has its own key, and "seen" applies to the event as a whole.
  fields("campaign", &Self::campaign)("mission", &Self::mission)("season", &Self::season);
  fields("exploration", &Self::exploration)("battlepass", &Self::battlepass)("seen", &Self::seen);
}

}  // namespace OrvikGames::Tamsic
