#pragma once

#include <functional>
#include <string>

#include "engine/reactive/observable.h"
#include "engine/records/json.h"
#include "platform/i_zentar_sdk.h"

namespace OrvikGames::Tamsic {

// What players do that the publisher wants to count.
enum class Milestone {
  FirstPurchase,
  ThirdPurchase,
  PurchaseValueTen,
  PurchaseValueTwenty,
  PurchaseValueFifty,
  PurchaseValueHundred,
  PlayerLevelThree,
  PlayerLevelFive,
  CampaignBattleStarted,
};

// Tells the publisher about players and where they come from.
class IZentarSdkService {
 public:
  virtual ~IZentarSdkService() = default;

  virtual void LoginWithPlatformUser(const std::string& platform_user_id) = 0;
  // Calls back with whether the player accepts the publisher's terms.
  virtual void ShowUserAgreementPopup(std::function<void(bool is_accepted)> on_consented) = 0;

  // Asks the player whether he may be tracked, after a word of explanation if he is to read one.
  virtual void ShowAdTrackingPermission(bool should_show_popup) = 0;
  // Yields when he has answered, and completes. Whoever comes later only sees that it is over.
  virtual Observable<Unit> AdTrackingPermissionDone() const = 0;
  // The question alone.
  virtual void RequestAdTrackingPermission(IZentarAttManager::Listener on_result) = 0;

  virtual void TrackPurchase(double price, const std::string& currency, const std::string& item_id, int quantity) = 0;
  virtual void TrackMilestone(Milestone milestone) = 0;
  virtual void TrackPlayerLevel(int player_level) = 0;
  virtual void TrackTutorialStep(const std::string& step_name) = 0;
  virtual void TrackTutorialCompleted() = 0;

  // What goes with each login.
  virtual Json::Object GetDefaultUserAttributes() = 0;
  // Tells the backend if there are new ones.
  virtual void UpdateDefaultUserAttributes() = 0;
};

}  // namespace OrvikGames::Tamsic
