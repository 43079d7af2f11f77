/*
 * Stands in for the publisher's SDK, its tracking permission and its user agreement. Calls that
 * report something write a tagged line to the log and keep nothing, so their course can be
 * followed there. Calls that ask something get a fixed answer: listeners are called before the
 * method returns, with NotDetermined for the tracking status and true for the agreement.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/log/log.h"
#include "platform/i_zentar_sdk.h"

namespace OrvikGames::Tamsic {

// The publisher's library where there is none: it says in the log what it is told, and answers at once.
struct ZentarSdkMock : IZentarSdk {
  void SetLogLevel(ZentarLogLevel level) override {
    Log::InfoFormat("[ZentarSDKMock SetLogLevel] : {0}", NameOf(level));
  }
  void SetPlatformUser(const std::string& platform_user_id) override {
    Log::InfoFormat("[ZentarSDKMock SetPlatformUserId] platformUserId: {0}", platform_user_id);
  }
  void SetGameUserId(const std::string& game_user_id) override {
    Log::InfoFormat("[ZentarSDKMock SetGameUserId] {0}", game_user_id);
  }
  void TrackEvent(const std::string& event_name, const Json& payload) override {
    // An event without a payload is logged as its bare name; otherwise a space and the payload as
    // text follow.
    Log::InfoFormat("[ZentarSDKMock TrackEvent] {0}{1}", event_name, payload.IsNull() ? "" : ' ' + ToText(payload));
  }
  void TrackPlayerLevel(int player_level) override {
    Log::InfoFormat("[ZentarSDKMock TrackPlayerLevel] {0}", player_level);
  }
  void TrackTutorialStep(const std::string& step_name) override {
    Log::InfoFormat("[ZentarSDKMock TrackTutorialStep] {0}", step_name);
  }
  void TrackTutorialCompleted() override { Log::Info("[ZentarSDKMock TrackTutorialCompleted]"); }
  void TrackPurchase(double price, const std::string& currency, const std::string& item_id, int quantity) override {
    Log::InfoFormat("[ZentarSDKMock TrackPurchase] {0} {1}, {2} {3}", quantity, item_id, price, currency);
  }

  // Stays true even after the attributes were fetched, so a caller that asks this first goes on to
  // GetTrackingUserAttributes, and finds them empty.
  bool HasNewTrackingUserAttributes() override { return true; }
  Json::Object GetTrackingUserAttributes() override {
    Log::Info("[ZentarSDKMock GetTrackingUserAttributes]");
    return {};
  }
  std::string GetSdkVersion() override { return "1.0"; }
  std::string GetDebugInformation() override {
    Log::Info("[ZentarSDKMock GetDebugInformation]");
    return "mockPlatformId";
  }
};

struct ZentarAttManagerMock : IZentarAttManager {
  void GetTrackingAuthorizationStatus(Listener listener) override {
    Log::Info("[ZentarAttManagerMock GetTrackingAuthorizationStatus]");
    // The call comes from within this method, so the caller must have its own state ready before
    // it asks.
    listener(ZentarAttAuthorizationStatus::NotDetermined);
  }
  void ShowTrackingRestrictedAlert(Listener listener) override {
    Log::Info("[ZentarAttManagerMock ShowRestrictedTrackingAlert]");
    // The alert changes nothing: the status is the same before and after it.
    listener(ZentarAttAuthorizationStatus::NotDetermined);
  }
  void RequestTrackingAuthorization(Listener listener) override {
    Log::Info("[ZentarAttManagerMock RequestTrackingAuthorization]");
    listener(ZentarAttAuthorizationStatus::NotDetermined);
  }
};

struct ZentarUserAgreementMock final : IZentarUserAgreement {
  void Check(std::function<void(bool is_accepted)> listener) override {
    Log::Info("[ZentarSDKMock.UserAgreementMock CheckUserAgreement]");
    listener(true);
  }
};

}  // namespace OrvikGames::Tamsic
