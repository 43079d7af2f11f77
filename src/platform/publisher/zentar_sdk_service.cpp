/*
 * Brings the publisher's library, the attribution service and the game's own server together
 * behind one service. Purchases, milestones and the finished tutorial go to both outside services,
 * while consent answers and user attributes go to the game's server. The tracking question runs
 * from an optional explanation through the status query to OnTrackingAnswer, which closes the
 * dialog, saves that the flow is done and releases those who wait. Requests to the server are
 * gathered in reports_, so that Dispose can end them.
 */
#include "zentar_sdk_service.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "api/send_report.h"
#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "platform/ad_tracking_permission_model.h"
#include "platform/i_attribution_event_handler.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/i_dialog_service.h"

#include "user_attributes.h"

namespace OrvikGames::Tamsic {
namespace {

// By which the attribution service knows these events.
constexpr char login_token[] = "r7mxq2", first_open_token[] = "b4vn8k", purchase_token[] = "z3hd5u",
               tutorial_token[] = "y6cw1e";

// One milestone with the name that each of the two services knows it by. FirstPurchase, for
// instance, is "FirstStorePurchase" to the one and "firstPurchase" to the other.
struct MilestoneNames {
  Milestone milestone;
  const char *publisher, *attribution;
};

// TrackMilestone takes the row it finds here, so a new Milestone needs its row before it is
// tracked.
constexpr MilestoneNames milestones[] = {
    {Milestone::FirstPurchase, "FirstStorePurchase", "firstPurchase"},
    {Milestone::ThirdPurchase, "ThirdStorePurchase", "thirdPurchase"},
    {Milestone::PurchaseValueTen, "PurchaseValueTen", "purchaseValue10"},
    {Milestone::PurchaseValueTwenty, "PurchaseValueTwenty", "purchaseValue20"},
    {Milestone::PurchaseValueFifty, "PurchaseValueFifty", "purchaseValue50"},
    {Milestone::PurchaseValueHundred, "PurchaseValueHundred", "purchaseValue100"},
    {Milestone::PlayerLevelThree, "PlayerLevel3", "levelThree"},
    {Milestone::PlayerLevelFive, "PlayerLevel5", "levelFive"},
    {Milestone::CampaignBattleStarted, "CampaignBattleStarted", "campaignBattle"},
};

}  // namespace

void ZentarSdkService::LoginWithPlatformUser(const std::string& platform_user_id) {
  zentar_sdk_->SetPlatformUser(platform_user_id);
  // Comes before the login event because the id is attached when an event is tracked. In the other
  // order, the login would go out without it.
  attribution_->SetCustomerUserId(platform_user_id);
  attribution_->HandlerTrackEvent(login_token);
  // True means that the first opening has already been reported. The first login thus sends two
  // events, and later ones send the login alone.
  if (game_config_->Current().first_open) return;
  attribution_->HandlerTrackEvent(first_open_token);
  game_config_->Change().first_open = true;
}

void ZentarSdkService::ShowUserAgreementPopup(std::function<void(bool is_accepted)> on_consented) {
  // Each call builds a new agreement, as the Android one takes a single Check. It is kept in the
  // vector because its pending callbacks point back to it.
  user_agreements_.push_back((*build_user_agreement_)(/*current_version=*/0, /*has_flipped_buttons=*/false));
  user_agreements_.back()->Check(std::move(on_consented));
}

// From the explanation to the phone's answer. Players may press twice on the way, but they answer once.
struct ZentarSdkService::PermissionFlow {
  std::weak_ptr<IDialog> dialog;  // none if the player reads no explanation
  bool is_over = false;
};

void ZentarSdkService::ShowAdTrackingPermission(bool should_show_popup) {
  const auto flow = std::make_shared<PermissionFlow>();
  // Without an explanation the flow has no dialog to close later, and no "shown_popup" is
  // reported.
  if (!should_show_popup) return AskForPermission(flow);
  ReportConsent({{"action", "shown_popup"}});
  const auto model = std::make_shared<AdTrackingPermissionModel>();
  // The model holds this handler and the handler holds the flow. The flow holds the dialog only
  // weakly, or the dialog, its model and the flow could keep one another alive.
  model->proceed_clicked = [this, flow] { AskForPermission(flow); };
  flow->dialog = dialogs_->ShowDialog(DialogOf(ContentSceneNames::ad_tracking_permission_screen, Return(model)));
}

// Each press comes here and may start a request of its own. They share one flow, which is how
// OnTrackingAnswer knows that an answer has already been taken.
void ZentarSdkService::AskForPermission(const Shared<PermissionFlow>& flow) {
  RequestAdTrackingPermission([this, flow](ZentarAttAuthorizationStatus status) { OnTrackingAnswer(*flow, status); });
}

void ZentarSdkService::RequestAdTrackingPermission(IZentarAttManager::Listener on_result) {
  att_manager_->GetTrackingAuthorizationStatus([this, on_result](ZentarAttAuthorizationStatus status) {
    // An answer the phone already has, such as Denied, is passed straight on. Only NotDetermined
    // leads to a request, whose result goes to the same listener.
    if (status != ZentarAttAuthorizationStatus::NotDetermined) return on_result(status);
    att_manager_->RequestTrackingAuthorization(on_result);
  });
}

void ZentarSdkService::OnTrackingAnswer(PermissionFlow& flow, ZentarAttAuthorizationStatus status) {
  // The exchange gives the old value: false for the first answer, which goes on, and true for a
  // second, which stops here before anything is reported twice.
  if (std::exchange(flow.is_over, true)) return;
  // The lock fails if there was no explanation or its dialog is already gone, and then there is
  // nothing to close.
  if (const auto dialog = flow.dialog.lock()) dialog->Close(DialogResult::Ok, /*skip_animation=*/true);
  logger_->InfoFormat("Ad Tracking Transparency returned status {0}", NameOf(status));
  // Saved before the signal below, so that whoever reacts to it already finds the flow marked as
  // done.
  game_config_->Change().att_flow_done = true;
  ad_tracking_finished_.OnNext({});
  ad_tracking_finished_.OnCompleted();
  // Only Authorized counts as a yes. Restricted, Denied and a NotDetermined that remains after the
  // request are all sent as "No".
  const char* const answer = status == ZentarAttAuthorizationStatus::Authorized ? "Yes" : "No";
  ReportConsent({{"action", "responded"}, {"tracking_consent_response", answer}});
  SendUserAttributes(*api_, {{"tracking_consent_response", answer}}).AddTo(reports_);
}

void ZentarSdkService::ReportConsent(const Json::Object& payload) {
  SendReport(*api_, "tracking_consent_popup", payload).AddTo(reports_);
}

void ZentarSdkService::TrackPurchase(double price, const std::string& currency, const std::string& item_id,
                                     int quantity) {
  zentar_sdk_->TrackPurchase(price, currency, item_id, quantity);
  // The extra parameters are text, so a quantity of 3 goes as "3" here, while the publisher's
  // library receives the number.
  attribution_->HandlerTrackEventRevenue(purchase_token, price, currency,
                                         {{"contentId", item_id}, {"quantity", std::to_string(quantity)}});
}

void ZentarSdkService::TrackMilestone(Milestone milestone) {
  const MilestoneNames& names = *std::ranges::find(milestones, milestone, &MilestoneNames::milestone);
  zentar_sdk_->TrackEvent(names.publisher);
  attribution_->HandlerTrackEvent(names.attribution);
}

void ZentarSdkService::TrackTutorialCompleted() {
  zentar_sdk_->TrackTutorialCompleted();
  attribution_->HandlerTrackEvent(tutorial_token);
}

void ZentarSdkService::UpdateDefaultUserAttributes() {
  // Without news no request is made, so calling this often costs no more than a question to the
  // library and a log line.
  if (!zentar_sdk_->HasNewTrackingUserAttributes()) {
    return logger_->Info(
        "ZentarSdkService::UpdateDefaultUserAttributes Not sending user attribute update, no new user attributes");
  }
  SendUserAttributes(*api_, zentar_sdk_->GetTrackingUserAttributes()).AddTo(reports_);
}

}  // namespace OrvikGames::Tamsic
