#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "platform/i_zentar_sdk.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {

class IAttributionEventHandler;
class IDialog;
class IDialogService;
class IGameConfig;
class IGameLogger;
class ITamsicApi;

class ZentarSdkService final : public IZentarSdkService, public IDisposable, public HasNeeds {
 public:
  void LoginWithPlatformUser(const std::string& platform_user_id) override;
  void ShowUserAgreementPopup(std::function<void(bool is_accepted)> on_consented) override;
  void ShowAdTrackingPermission(bool should_show_popup) override;
  Observable<Unit> AdTrackingPermissionDone() const override { return ad_tracking_finished_; }

  void TrackPurchase(double price, const std::string& currency, const std::string& item_id, int quantity) override;
  void TrackMilestone(Milestone milestone) override;
  void TrackPlayerLevel(int player_level) override { zentar_sdk_->TrackPlayerLevel(player_level); }
  void TrackTutorialStep(const std::string& step_name) override { zentar_sdk_->TrackTutorialStep(step_name); }
  void TrackTutorialCompleted() override;

  Json::Object GetDefaultUserAttributes() override { return zentar_sdk_->GetTrackingUserAttributes(); }
  void UpdateDefaultUserAttributes() override;

  void Dispose() override { reports_.Dispose(); }

 private:
  void RequestAdTrackingPermission();
  void ReportConsent(const Json::Object& payload);
  void OnTrackingAnswer(ZentarAttAuthorizationStatus status);

  Need<IZentarSdk> zentar_sdk_{this};
  Need<IZentarAttManager> att_manager_{this};
  Need<IZentarUserAgreement> user_agreement_{this};
  Need<IAttributionEventHandler> attribution_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
  Need<ITamsicApi> api_{this};

  Shared<IDialog> permission_dialog_;
  LastValueSubject<Unit> ad_tracking_finished_;
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
