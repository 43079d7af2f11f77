/*
 * Decides whether two answers of the backend say the same, although their moments differ by a few
 * seconds. For the timed records, MomentsOf() lists the moments to be compared with tolerance, and
 * WithoutOffsets() makes a copy without the offsets for an exact comparison; AreTimedSame()
 * demands both. Mission and season saves are compared exactly.
 */
#include "same_moments.h"

#include <algorithm>
#include <vector>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"

namespace OrvikGames::Tamsic {
namespace {

// The limit itself no longer counts as the same: moments 4 s apart agree, those 5 s apart differ.
// So sameness does not carry on: 0 s agrees with 4 s and 4 s with 8 s, but 0 s not with 8 s.
constexpr Duration tolerance = 5s;

std::vector<Instant> MomentsOf(const LiveEventTimes& times) {
  return {times.start_time, times.end_time, times.active_start_time, times.active_end_time};
}

std::vector<Instant> MomentsOf(const LiveEvent& event) {
  // The cast picks the overload for plain times; without it this function would call itself
  // without end.
  std::vector<Instant> moments = MomentsOf(static_cast<const LiveEventTimes&>(event));
  if (!event.exploration) return moments;
  for (const ExplorationStage& stage : event.exploration->stages) {
    const std::vector<Instant> more = MomentsOf(static_cast<const LiveEventTimes&>(stage));
    moments.insert(moments.end(), more.begin(), more.end());
  }
  return moments;
}

std::vector<Instant> MomentsOf(const LiveEventCampaignSaveData& save) {
  return save.recharge_times;
}

std::vector<Instant> MomentsOf(const LiveEventBattlepassSaveData& save) {
  std::vector<Instant> moments;
  for (const auto& [track, moment] : save.tracks_unlocked) moments.push_back(moment);
  return moments;
}

void ForgetOffsets(LiveEventTimes& times) {
  times.start_time_offset = times.end_time_offset = times.active_start_time_offset = times.active_end_time_offset = 0;
}

LiveEvent WithoutOffsets(LiveEvent event) {
  ForgetOffsets(event);
  if (event.exploration) {
    for (ExplorationStage& stage : event.exploration->stages) ForgetOffsets(stage);
  }
  return event;
}

LiveEventCampaignSaveData WithoutOffsets(LiveEventCampaignSaveData save) {
  save.recharge_time_offsets.clear();
  return save;
}

LiveEventBattlepassSaveData WithoutOffsets(LiveEventBattlepassSaveData save) {
  // The tracks stay as keys, so one more unlocked track is still a difference.
  for (auto& [track, offset] : save.tracks_unlocked_offsets) offset = 0;
  return save;
}

template <class Timed>
bool AreTimedSame(const Timed& left, const Timed& right) {
  // AreSame is overloaded and cannot be passed by name, hence the lambda.
  const auto are_same = [](Instant one, Instant other) { return AreSame(one, other); };
  // Lists of different length are unequal, so an added stage or recharge counts as a change. The
  // copies are made only if the moments agree.
  return std::ranges::equal(MomentsOf(left), MomentsOf(right), are_same) &&
         WithoutOffsets(left) == WithoutOffsets(right);
}

}  // namespace

bool AreSame(Instant left, Instant right) {
  return std::max(left, right) - std::min(left, right) < tolerance;
}

bool AreSame(const LiveEvent& left, const LiveEvent& right) {
  return AreTimedSame(left, right);
}

bool AreSame(const LiveEventBattlepassSaveData& left, const LiveEventBattlepassSaveData& right) {
  return AreTimedSame(left, right);
}

bool AreSame(const LiveEventCampaignSaveData& left, const LiveEventCampaignSaveData& right) {
  return AreTimedSame(left, right);
}

bool AreSame(const LiveEventMissionSaveData& left, const LiveEventMissionSaveData& right) {
  return left == right;
}

bool AreSame(const LiveEventSeasonSaveData& left, const LiveEventSeasonSaveData& right) {
  return left == right;
}

}  // namespace OrvikGames::Tamsic
