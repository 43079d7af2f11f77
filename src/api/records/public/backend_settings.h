#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/deck_rules.h"
#include "api/records/rewards.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// What the backend tells about itself, and its settings for advertisements, friendly battles and devices.

struct ServerInfo {
  std::string dev, cluster, version;

  static void Describe(Fields<ServerInfo>& fields);
};

struct RewardedAdConfiguration {
  std::string app_id;

  static void Describe(Fields<RewardedAdConfiguration>& fields);
};

// A reward for watching a video.
struct AdPlacement {
  bool enabled = false;
  AdPlacementLocation location = AdPlacementLocation::Store;
  std::string placement_id;
  std::vector<Reward> rewards;
  std::string heading, title, description, promotion_text, pack_asset_id;
  int next_available_offset = 0;
  bool seen = false, hide_pack_glow = false;
  Instant next_available_time;

  static void Describe(Fields<AdPlacement>& fields);

  void CalculateTimes(Instant now) { next_available_time = now + std::chrono::seconds(next_available_offset); }
  // Can be watched, and the player has not looked at it yet.
  bool IsNewAt(Instant now) const { return !seen && next_available_time <= now; }
};

struct AdConfigResponse {
  std::vector<AdPlacement> placements;

  static void Describe(Fields<AdConfigResponse>& fields);
};

struct FriendlyPvpConfigResponse {
  std::optional<DecksConfig> decks;
  std::vector<std::string> gameplay_modifiers;

  static void Describe(Fields<FriendlyPvpConfigResponse>& fields);
};

// A class of devices.
struct DeviceConfig {
  std::string id;
  float device_score = 0;
  int memory_requirement = 0;  // in megabytes

  static void Describe(Fields<DeviceConfig>& fields);
};

struct DeviceConfigResponse {
  std::vector<DeviceConfig> configs;
  OrderedMap<std::string, std::string> overrides;  // the class of a model

  static void Describe(Fields<DeviceConfigResponse>& fields);
};

}  // namespace OrvikGames::Tamsic
