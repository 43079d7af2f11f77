#pragma once

#include "api/records/backend_settings.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "platform/i_device_config_service.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDevice;

// Chooses the class of this device: what the player wants, or what the backend says of its model, or what its memory
// allows.
class DeviceConfigService final : public IDeviceConfigService, public IDisposable, public HasNeeds {
 public:
  Observable<std::optional<DeviceConfig>> Config() const override { return config_; }
  Observable<std::optional<float>> DeviceScore() const override { return score_; }

  void Dispose() override { subscription_.Dispose(); }

 private:
  void OnInitialise() override;
  const DeviceConfig* Choose(const DeviceConfigResponse& response, const std::string& wanted_id) const;

  Need<GameStateRepository> repository_{this};
  Need<const IDevice> device_{this};

  BehaviourSubject<std::optional<DeviceConfig>> config_{{}};
  BehaviourSubject<std::optional<float>> score_{{}};
  Subscription subscription_;
};

}  // namespace OrvikGames::Tamsic
