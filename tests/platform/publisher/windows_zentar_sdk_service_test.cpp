/*
 * Checks WindowsZentarSdkService against a desktop with fixed facts: the exact body of the request
 * that tells the backend about the device, and the immediate answers to questions about ad
 * tracking.
 */
#include "platform/publisher/windows_zentar_sdk_service.h"

#include "engine/device/device.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

struct FakeDesktop final : IDevice {
  DeviceFacts Facts() const override {
    return {.app = {.version = "1.2.3", .package_id = {}},
            .utc_offset = 90min,
            .model = "Desk",
            .system = "Penguin 12",
            .platform = "Linux"};
  }
};

using WindowsZentarSdkServiceTest = GameStateTest;

TEST_F(WindowsZentarSdkServiceTest, TheBackendLearnsWhatThePlayerPlaysOn) {
  FakeDesktop desktop;
  // Bound before Inject, which is where the service is given what it depends on.
  Bind<IDevice>(desktop);
  WindowsZentarSdkService service;
  services.Inject(service);
  for (int again = 0; again < 2; ++again) {
    service.UpdateDefaultUserAttributes();
    // The offset is sent as a text in minutes, 90min as "90". The package id is not sent at all.
    EXPECT_EQ(Last().request.body, R"({"attributes":[{"attribute":"client_version","value":"1.2.3"},)"
                                   R"({"attribute":"device_model","value":"Desk"},)"
                                   R"({"attribute":"device_platform","value":"Linux"},)"
                                   R"({"attribute":"device_platform_version","value":"Penguin 12"},)"
                                   R"({"attribute":"utc_offset","value":"90"}]})");
  }
  // Facts that have not changed are sent again: two calls make two requests.
  EXPECT_EQ(TakeRequests().size(), 2u);
}

TEST_F(WindowsZentarSdkServiceTest, NobodyWaitsForAnAnswerAboutTracking) {
  WindowsZentarSdkService service;
  for (int again = 0; again < 2; ++again) {
    const Recording done(service.AdTrackingPermissionDone());
    EXPECT_EQ(done.values.size(), 1u);
    EXPECT_TRUE(done.is_completed);
  }
  // Starts empty, so a callback that has not run by the comparison below fails the test.
  std::optional<ZentarAttAuthorizationStatus> answer;
  service.RequestAdTrackingPermission([&](ZentarAttAuthorizationStatus status) { answer = status; });
  EXPECT_EQ(answer, ZentarAttAuthorizationStatus::NotDetermined);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
