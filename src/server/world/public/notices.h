#pragma once

#include "api/records/backend_settings.h"
#include "api/records/clans.h"
#include "api/records/in_app_messages.h"

namespace OrvikGames::Tamsic::World {

// Switches every feature on.
const Json& RemoteConfig();
const DeviceConfigResponse& DeviceClasses();
const GetMessagesResponse& News();

const ClanArchetype& ClanRules();
const ClanIconsResponse& ClanIcons();
const ClanDedicationsResponse& ClanDedications();
// How long a clan must keep a dedication.
inline constexpr std::chrono::seconds dedication_term = 24h;

}  // namespace OrvikGames::Tamsic::World
