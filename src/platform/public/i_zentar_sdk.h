#pragma once

#include <functional>
#include <string>

#include "engine/lifetime/subscription.h"
#include "engine/records/enum_names.h"
#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

enum class ZentarLogLevel { Undefined = -1, Debug, Info, Warn, Error };
void Describe(EnumNames<ZentarLogLevel>& names);

// Whether the player lets the publisher follow him through other programs.
enum class ZentarAttAuthorizationStatus { NotDetermined, Restricted, Denied, Authorized };
void Describe(EnumNames<ZentarAttAuthorizationStatus>& names);

// The publisher's library. What it is told is sent later.
class IZentarSdk {
 public:
  virtual ~IZentarSdk() = default;

  virtual void SetLogLevel(ZentarLogLevel level) = 0;
  virtual void SetPlatformUser(const std::string& platform_user_id) = 0;
  virtual void SetGameUserId(const std::string& game_user_id) = 0;
  virtual void TrackEvent(const std::string& event_name, const Json& payload = {}) = 0;
  virtual void TrackPlayerLevel(int player_level) = 0;
  virtual void TrackTutorialStep(const std::string& step_name) = 0;
  virtual void TrackTutorialCompleted() = 0;
  virtual void TrackPurchase(double price, const std::string& currency, const std::string& item_id, int quantity) = 0;

  virtual bool HasNewTrackingUserAttributes() = 0;
  virtual Json::Object GetTrackingUserAttributes() = 0;
  virtual std::string GetSdkVersion() = 0;
  virtual std::string GetDebugInformation() = 0;
};

// Its question whether it may track the player.
class IZentarAttManager {
 public:
  // Called on the main thread.
  using Listener = std::function<void(ZentarAttAuthorizationStatus status)>;

  virtual ~IZentarAttManager() = default;

  virtual void GetTrackingAuthorizationStatus(Listener listener) = 0;
  virtual void ShowTrackingRestrictedAlert(Listener listener) = 0;
  virtual void RequestTrackingAuthorization(Listener listener) = 0;
};

// One question whether the player accepts its terms.
class IZentarUserAgreement {
 public:
  virtual ~IZentarUserAgreement() = default;
  // Called on the main thread, with whether he does. It asks only once.
  virtual void Check(std::function<void(bool is_accepted)> listener) = 0;
};

using ZentarUserAgreementBuilder =
    std::function<Shared<IZentarUserAgreement>(int current_version, bool has_flipped_buttons)>;

}  // namespace OrvikGames::Tamsic
