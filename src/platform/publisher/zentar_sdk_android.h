/*
 * Puts the publisher's Java library behind the game's own interfaces. Calls without a result
 * become a method name with a list of arguments and go through Tell, while queries read their
 * result from Java at once. The tracking and agreement questions are answered later, through
 * listeners. The classes share no state, and each reaches Java through its own IAndroid.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "platform/i_android.h"
#include "platform/i_zentar_sdk.h"

namespace OrvikGames::Tamsic {

class Lifecycle;
class MainThreadDispatcher;

// The library as it is on Android phones.
class ZentarSdkAndroid final : public IZentarSdk, public HasNeeds {
 public:
  // The outer braces make the argument list and each inner pair makes one argument.
  void SetLogLevel(ZentarLogLevel level) override { Tell("setLogLevel", {{NameOf(level)}}); }
  void SetPlatformUser(const std::string& platform_user_id) override { Tell("setPlatformUser", {{platform_user_id}}); }
  void SetGameUserId(const std::string& game_user_id) override { Tell("setGameUserId", {{game_user_id}}); }
  // The payload is turned into JSON text, so Java receives two strings whatever the shape of the
  // payload.
  void TrackEvent(const std::string& event_name, const Json& payload) override {
    Tell("trackEvent", {{event_name}, {ToText(payload)}});
  }
  void TrackPlayerLevel(int player_level) override { Tell("trackPlayerLevel", {{player_level}}); }
  void TrackTutorialStep(const std::string& step_name) override { Tell("trackTutorialStep", {{step_name}}); }
  void TrackTutorialCompleted() override { Tell("trackTutorialCompleted", {}); }
  void TrackPurchase(double price, const std::string& currency, const std::string& item_id, int quantity) override {
    Tell("trackPurchase", {{price}, {currency}, {item_id}, {quantity}});
  }

  bool HasNewTrackingUserAttributes() override;
  Json::Object GetTrackingUserAttributes() override;
  std::string GetSdkVersion() override;
  std::string GetDebugInformation() override;

  // The library itself has no terms; see ZentarUserAgreementAndroid.
  static void CheckUserAgreement(const std::function<void(bool is_accepted)>& on_consented) { on_consented(true); }

 private:
  void Tell(const std::string& method, const AndroidArguments& arguments);
  const Shared<IAndroidObject>& Instance();

  Need<IAndroid> android_{this};
  // Empty until Instance() has filled it, so methods go through that and do not read this field
  // themselves.
  Shared<IAndroidObject> zentar_sdk_instance_;
};

// Keeps nothing between calls: each question carries its own listener, so several may be under way
// at once.
class ZentarAttManagerAndroid final : public IZentarAttManager, public HasNeeds {
 public:
  // Android has one question for all of them.
  void GetTrackingAuthorizationStatus(Listener listener) override;
  // No alert and no request is made here; both calls only read the status. A caller who asks again
  // after NotDetermined may therefore receive NotDetermined once more.
  void ShowTrackingRestrictedAlert(Listener listener) override { GetTrackingAuthorizationStatus(std::move(listener)); }
  void RequestTrackingAuthorization(Listener listener) override { GetTrackingAuthorizationStatus(std::move(listener)); }

 private:
  Need<IAndroid> android_{this};
  Need<MainThreadDispatcher> dispatcher_{this};
};

// One agreement question from its start to its answer. Check starts it, Refresh repeats it and the
// first answer ends it. Posted answers hold a bare pointer to this object, so its owner must keep
// it alive until they have run.
class ZentarUserAgreementAndroid final : public IZentarUserAgreement, public HasNeeds {
 public:
  ZentarUserAgreementAndroid(int version, bool has_flipped_buttons)
      : version_(version), has_flipped_buttons_(has_flipped_buttons) {}

  void Check(std::function<void(bool is_accepted)> listener) override;
  // Asks once more, while there is no answer.
  void Refresh();

 private:
  void OnInitialise() override;
  void UserAgreementFeedback(bool is_accepted);

  Need<IAndroid> android_{this};
  Need<Lifecycle> lifecycle_{this};
  Need<MainThreadDispatcher> dispatcher_{this};

  const int version_;
  const bool has_flipped_buttons_;
  // Set by the first Check and never cleared, which is how a second one is noticed.
  std::function<void(bool is_accepted)> on_consented_;
  // The listener is made once and handed to Java again with each Refresh.
  Shared<IAndroidObject> user_agreement_, internal_listener_;
  // Players who leave while they are asked find no question when they return. It lasts until they have answered.
  Subscription returns_;
};

}  // namespace OrvikGames::Tamsic
