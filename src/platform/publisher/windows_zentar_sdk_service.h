/*
 * Fills the place of the publisher's service on desktops, so that callers need no platform checks.
 * Logins, agreements and tracking calls end here without effect, and a tracking request is
 * answered on the spot.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {

class IDevice;
class ITamsicApi;

// Desktops have no such library. The backend learns from the game itself what players play on.
class WindowsZentarSdkService final : public IZentarSdkService, public IDisposable, public HasNeeds {
 public:
  void LoginWithPlatformUser(const std::string&) override {}
  // The callback is dropped without being called, so nothing may wait for it here.
  void ShowUserAgreementPopup(std::function<void(bool is_accepted)>) override {}
  void ShowAdTrackingPermission(bool) override {}
  Observable<Unit> AdTrackingPermissionDone() const override;
  // Answers before it returns, on the caller's own stack. NotDetermined tells the caller that no
  // player has been asked.
  void RequestAdTrackingPermission(IZentarAttManager::Listener on_result) override {
    on_result(ZentarAttAuthorizationStatus::NotDetermined);
  }

  void TrackPurchase(double, const std::string&, const std::string&, int) override {}
  void TrackMilestone(Milestone) override {}
  void TrackPlayerLevel(int) override {}
  void TrackTutorialStep(const std::string&) override {}
  void TrackTutorialCompleted() override {}

  Json::Object GetDefaultUserAttributes() override;
  void UpdateDefaultUserAttributes() override;

  void Dispose() override { reports_.Dispose(); }

 private:
  Need<const IDevice> device_{this};
  Need<ITamsicApi> api_{this};
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
