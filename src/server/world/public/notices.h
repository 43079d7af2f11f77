#pragma once

#include "api/records/backend_settings.h"
#include "api/records/clans.h"
#include "api/records/in_app_messages.h"

namespace OrvikGames::Tamsic::World {

// Switches every feature on. The lists of "/battle" are the tutorial's alone, since two lists would be merged entry by
// entry.
const Json& RemoteConfig();
const DeviceConfigResponse& DeviceClasses();
// In the language of this code, or else in English. Pictures are named as live assets.
GetMessagesResponse News(std::string_view language);

const ClanArchetype& ClanRules();
const ClanIconsResponse& ClanIcons();
const ClanDedicationsResponse& ClanDedications();
// How long a clan must keep a dedication.
inline constexpr std::chrono::seconds dedication_term = 24h;

}  // namespace OrvikGames::Tamsic::World
