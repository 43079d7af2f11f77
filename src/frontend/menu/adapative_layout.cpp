#include "adapative_layout.h"

#include "engine/draw/screen.h"
#include "engine/layout/layout_element.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/helpers/stream_helpers.h"
#include "platform/i_device_config_service.h"

namespace OrvikGames::Tamsic {

void AdapativeLayout::AdapativeLayoutConfig::Describe(Fields<AdapativeLayoutConfig>& fields) {
  fields("isEnabled", &AdapativeLayoutConfig::is_enabled);
}

void AdapativeLayout::Describe(Fields<AdapativeLayout>& fields) {
  fields("portraitConfig", &AdapativeLayout::portrait_config_);
  fields("landscapeConfig", &AdapativeLayout::landscape_config_)("layoutObject", &AdapativeLayout::layout_object_);
}

void AdapativeLayout::Follow() {
  const bool is_enabled = (screen_->IsLandscape() ? landscape_config_ : portrait_config_).is_enabled;
  layout_object_->SetActive(is_enabled);
  if (LayoutElement* const element = Object().GetComponent<LayoutElement>()) element->SetIgnored(!is_enabled);
}

void DeviceConfigSwitch::Describe(Fields<DeviceConfigSwitch>& fields) {
  fields("layoutObjects", &DeviceConfigSwitch::layout_objects_);
  fields("deviceScoreLowerBound", &DeviceConfigSwitch::device_score_lower_bound_);
  fields("deviceScoreUpperBound", &DeviceConfigSwitch::device_score_upper_bound_);
}

void DeviceConfigSwitch::OnStart() {
  (device_config_service_->DeviceScore() | UnpackNullable())
      .Subscribe([this](float score) { Layout(score); })
      .AddTo(Lifetime());
}

void DeviceConfigSwitch::Layout(float device_score) {
  const bool is_within = device_score_lower_bound_ <= device_score && device_score <= device_score_upper_bound_;
  for (const Ref<SceneObject>& object : layout_objects_) object->SetActive(is_within);
}

}  // namespace OrvikGames::Tamsic
