/*
 * Compares records of the live events while overlooking small shifts of their moments. SameMoments
 * carries these comparisons over to shared pointers and optionals, so that a stream can drop
 * answers that bring nothing new.
 */
#pragma once

#include <optional>

#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct LiveEvent;
struct LiveEventBattlepassSaveData;
struct LiveEventCampaignSaveData;
struct LiveEventMissionSaveData;
struct LiveEventSeasonSaveData;

// The backend tells moments as whole seconds from now, so that no two answers agree on them.
bool AreSame(Instant left, Instant right);
bool AreSame(const LiveEvent& left, const LiveEvent& right);
bool AreSame(const LiveEventBattlepassSaveData& left, const LiveEventBattlepassSaveData& right);
bool AreSame(const LiveEventCampaignSaveData& left, const LiveEventCampaignSaveData& right);
bool AreSame(const LiveEventMissionSaveData& left, const LiveEventMissionSaveData& right);
bool AreSame(const LiveEventSeasonSaveData& left, const LiveEventSeasonSaveData& right);

// For Distinct().
struct SameMoments {
  template <class T>
  bool operator()(const Shared<T>& left, const Shared<T>& right) const {
    // The same object, or null twice, is settled by the pointers alone. Null against an object is
    // a difference, and nothing is dereferenced.
    return left == right || (left && right && AreSame(*left, *right));
  }
  template <class T>
  bool operator()(const std::optional<T>& left, const std::optional<T>& right) const {
    // Two empty ones are the same; the values are read only once both are known to exist.
    return left.has_value() == right.has_value() && (!left || AreSame(*left, *right));
  }
};

}  // namespace OrvikGames::Tamsic
