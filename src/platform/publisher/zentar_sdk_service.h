/*
 * Declares the service through which the game reaches the publisher's library, the tracking
 * question and attribution. Simple calls are forwarded on the spot. What takes longer leaves its
 * state here: agreements still waiting for an answer, the signal that the tracking question is
 * settled, and requests on their way to the server.
 */
#pragma once

#include <vector>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "platform/i_zentar_sdk.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {

class IAttributionEventHandler;
class IDialogService;
class IGameConfig;
class IGameLogger;
class ITamsicApi;

class ZentarSdkService final : public IZentarSdkService, public IDisposable, public HasNeeds {
 public:
  void LoginWithPlatformUser(const std::string& platform_user_id) override;
  void ShowUserAgreementPopup(std::function<void(bool is_accepted)> on_consented) override;
  void ShowAdTrackingPermission(bool should_show_popup) override;
  // Asks the phone and tells on_result alone. The explanation, the consent reports and the saved
  // flag belong to ShowAdTrackingPermission.
  void RequestAdTrackingPermission(IZentarAttManager::Listener on_result) override;
  // Gives one value and then completes. Subscribe before the question is asked, as a plain subject
  // does not repeat a value that has passed.
  Observable<Unit> AdTrackingPermissionDone() const override { return ad_tracking_finished_; }

  void TrackPurchase(double price, const std::string& currency, const std::string& item_id, int quantity) override;
  void TrackMilestone(Milestone milestone) override;
  void TrackPlayerLevel(int player_level) override { zentar_sdk_->TrackPlayerLevel(player_level); }
  void TrackTutorialStep(const std::string& step_name) override { zentar_sdk_->TrackTutorialStep(step_name); }
  void TrackTutorialCompleted() override;

  // Returns the attributes whether or not they are new, unlike UpdateDefaultUserAttributes, which
  // looks for news first.
  Json::Object GetDefaultUserAttributes() override { return zentar_sdk_->GetTrackingUserAttributes(); }
  void UpdateDefaultUserAttributes() override;

  void Dispose() override { reports_.Dispose(); }

 private:
  // Made anew for each showing and shared by its callbacks. It is no member, so a late answer to
  // one showing cannot end another.
  struct PermissionFlow;

  void AskForPermission(const Shared<PermissionFlow>& flow);
  void OnTrackingAnswer(PermissionFlow& flow, ZentarAttAuthorizationStatus status);
  void ReportConsent(const Json::Object& payload);

  Need<IZentarSdk> zentar_sdk_{this};
  Need<IZentarAttManager> att_manager_{this};
  Need<const ZentarUserAgreementBuilder> build_user_agreement_{this};
  Need<IAttributionEventHandler> attribution_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
  Need<ITamsicApi> api_{this};

  std::vector<Shared<IZentarUserAgreement>> user_agreements_;  // an answer may be long in coming
  Subject<Unit> ad_tracking_finished_;
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
