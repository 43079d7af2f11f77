/*
 * Switches a list of scene objects on or off by the device's score. OnStart() follows the score
 * for the component's lifetime and passes each known one to Layout(), which treats all listed
 * objects alike.
 */
#include "platform/device_config_switch.h"

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "platform/i_device_config_service.h"

namespace OrvikGames::Tamsic {

void DeviceConfigSwitch::Describe(Fields<DeviceConfigSwitch>& fields) {
  fields("layoutObjects", &DeviceConfigSwitch::layout_objects_);
  fields("deviceScoreLowerBound", &DeviceConfigSwitch::device_score_lower_bound_);
  fields("deviceScoreUpperBound", &DeviceConfigSwitch::device_score_upper_bound_);
}

void DeviceConfigSwitch::OnStart() {
  const auto follow = [this](const std::optional<float>& score) {
    if (score) Layout(*score);
  };
  (device_config_service_->DeviceScore() | Distinct()).Subscribe(follow).AddTo(Lifetime());
}

void DeviceConfigSwitch::Layout(float device_score) {
  // Both bounds belong to the range: with 2 and 5, a score of 5 shows the objects and 5.1 hides
  // them.
  const bool is_within = device_score_lower_bound_ <= device_score && device_score <= device_score_upper_bound_;
  for (const Ref<SceneObject>& object : layout_objects_) object->SetActive(is_within);
}

}  // namespace OrvikGames::Tamsic
