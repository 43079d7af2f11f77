#pragma once

#include "frontend/reminders/i_local_notifications_service.h"

// The kinds of notifications that the player can switch off in the settings of his device.
namespace OrvikGames::Tamsic::ChannelIds {

inline constexpr char misc[] = "ChannelId_Misc";
inline constexpr char campaigns[] = "ChannelId_Campaigns";

constexpr const char* Of(LocalNotificationId id) {
  return id >= LocalNotificationId::CampaignEnergyRecharge && id <= LocalNotificationId::CampaignEndingSoon ? campaigns
                                                                                                            : misc;
}

}  // namespace OrvikGames::Tamsic::ChannelIds
