#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Clock;
class Image;

// Uncovers the image beside it from below, again and again: a buff that rises, or upside down a nerf that sinks.
class MaskOffset final : public Component {
 public:
  static void Describe(Fields<MaskOffset>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void OnStart() override;
  void OnUpdate() override;

  Need<const Clock> clock_{this};
  Ref<Image> image_;
  float anim_length_ = 1;  // in seconds
  double current_time_ = 0;
};

}  // namespace OrvikGames::Tamsic
