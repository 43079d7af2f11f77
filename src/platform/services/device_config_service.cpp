/*
 * Publishes the class of this device anew whenever the backend's list or the player's override
 * changes. The latest of both goes through Choose, and its result feeds the configuration and the
 * score together. Until both sources have given a value, the two subjects stay empty.
 */
#include "device_config_service.h"

#include <algorithm>
#include <limits>

#include "engine/device/device.h"
#include "engine/reactive/reactive.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// Of a device that fits no class: more than any class has.
constexpr float unclassified = 2147483648.0F;

// The comparison with the memory is strict: of requirements 2000, 3000 and 4000, a memory of 4000
// gets 3000. Among equals the first wins. The pointer leads into configs, and is null when nothing
// fits.
const DeviceConfig* MostDemanding(const std::vector<DeviceConfig>& configs, int memory) {
  const DeviceConfig* best = nullptr;
  for (const DeviceConfig& config : configs) {
    const bool is_better = !best || config.memory_requirement > best->memory_requirement;
    if (config.memory_requirement < memory && is_better) best = &config;
  }
  return best;
}

}  // namespace

void DeviceConfigService::OnInitialise() {
  const auto choose = [this](const Shared<const DeviceConfigResponse>& response,
                             const std::optional<std::string>& wanted_id) {
    const DeviceConfig* const config = Choose(*response, wanted_id.value_or(""));
    // Copied, because the pointer leads into the response.
    return config ? std::optional(*config) : std::nullopt;
  };
  const auto publish = [this](const std::optional<DeviceConfig>& config) {
    config_.OnNext(config);
    score_.OnNext(config ? config->device_score : unclassified);
  };
  subscription_ =
      CombineLatest(repository_->DeviceConfigs(), repository_->DeviceConfigUserOverride() | Distinct(), choose)
          .Subscribe(publish);
}

const DeviceConfig* DeviceConfigService::Choose(const DeviceConfigResponse& response,
                                                const std::string& wanted_id) const {
  const DeviceFacts facts = device_->Facts();
  const std::string id = wanted_id.empty() ? response.overrides.ValueOr(facts.model, "") : wanted_id;
  // An id that no configuration has gives null; the memory is not asked instead.
  if (!id.empty()) {
    const auto named = std::ranges::find(response.configs, id, &DeviceConfig::id);
    return named != response.configs.end() ? &*named : nullptr;
  }
  // Unknown memory, 0 or less, counts as boundless, so the most demanding class is taken.
  return MostDemanding(response.configs,
                       facts.memory_megabytes > 0 ? facts.memory_megabytes : std::numeric_limits<int>::max());
}

}  // namespace OrvikGames::Tamsic
