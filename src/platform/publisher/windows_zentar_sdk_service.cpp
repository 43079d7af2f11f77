/*
 * Serves desktops, where no question about tracking is asked and the attributes come from the
 * device's own facts.
 */
#include "windows_zentar_sdk_service.h"

#include "engine/device/device.h"
#include "engine/reactive/reactive.h"

#include "user_attributes.h"

namespace OrvikGames::Tamsic {

// Yields at once, so that whoever waits for the answer goes on.
Observable<Unit> WindowsZentarSdkService::AdTrackingPermissionDone() const {
  return Return(Unit());
}

Json::Object WindowsZentarSdkService::GetDefaultUserAttributes() {
  const DeviceFacts facts = device_->Facts();
  return {{"client_version", facts.app.version},
          {"device_model", facts.model},
          {"device_platform", facts.platform},
          {"device_platform_version", facts.system},
          {"utc_offset", static_cast<double>(facts.utc_offset.count())}};
}

void WindowsZentarSdkService::UpdateDefaultUserAttributes() {
  // The subscription is kept in reports_, so the request does not depend on this call's scope.
  SendUserAttributes(*api_, GetDefaultUserAttributes()).AddTo(reports_);
}

}  // namespace OrvikGames::Tamsic
