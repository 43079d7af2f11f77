#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IDeviceConfigService;
struct Screen;

// Shows an object only while the window is upright, or only while it is wide.
class AdapativeLayout final : public Component {
 public:
  static void Describe(Fields<AdapativeLayout>& fields);

 private:
  struct AdapativeLayoutConfig {
    bool is_enabled = false;

    static void Describe(Fields<AdapativeLayoutConfig>& fields);
  };

  void OnEnable() override { Follow(); }
  void OnUpdate() override { Follow(); }
  void Follow();

  Need<const Screen> screen_{this};
  AdapativeLayoutConfig portrait_config_, landscape_config_;
  Ref<SceneObject> layout_object_;
};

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
