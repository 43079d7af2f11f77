#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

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

}  // namespace OrvikGames::Tamsic
