#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IDeviceConfigService;

// Shows objects only on devices that score between the bounds. Until the score is known, they stay as they are.
class DeviceConfigSwitch final : public Component {
 public:
  static void Describe(Fields<DeviceConfigSwitch>& fields);

 private:
  void OnStart() override;
  void Layout(float device_score);

  Need<IDeviceConfigService> device_config_service_{this};
  std::vector<Ref<SceneObject>> layout_objects_;
  float device_score_lower_bound_ = 0, device_score_upper_bound_ = 0;
};

}  // namespace OrvikGames::Tamsic
