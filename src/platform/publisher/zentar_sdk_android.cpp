/*
 * Carries the game's calls over to the Java library on Android and brings its answers back. Calls
 * on the main library object go through one cached instance: those without a result are handed to
 * the UI thread, the others read their result directly. Tracking and agreement answers come
 * through Java listeners implemented here, and are posted through the dispatcher before the game
 * hears of them.
 */
#include "zentar_sdk_android.h"

#include <utility>

#include "engine/device/lifecycle.h"
#include "engine/log/log.h"

#include "java_objects.h"
#include "main_thread_dispatcher.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char sdk_class[] = "com.zurirovarer.sdk.ZentarSDKApplication";
constexpr char tracking_class[] = "com.zurirovarer.attmanager.ZentarAttManager";
constexpr char tracking_listener[] = "com.zurirovarer.attmanager.IZentarAttAuthorizationStatusListener";
constexpr char agreement_class[] = "com.zurirovarer.useragreement.ZentarUserAgreement";
constexpr char agreement_listener[] = "com.zurirovarer.useragreement.IZentarUserAgreementListener";

// The strictest answer stands for one that nobody knows.
ZentarAttAuthorizationStatus StatusOf(const AndroidValue& answer) {
  // A value that is no integer becomes -1, which fails the range check and so ends as Restricted
  // with a warning.
  const auto number = answer.object->Call("getValue").plain.AsInteger().value_or(-1);
  // The check comes before the cast because the number is made in Java. It relies on Authorized
  // being the last enumerator and on the values running from 0 without gaps.
  if (number >= 0 && number <= static_cast<int>(ZentarAttAuthorizationStatus::Authorized))
    return static_cast<ZentarAttAuthorizationStatus>(number);
  Log::WarningFormat("ZentarAttManagerAndroid.GetTrackingAuthorizationStatus received invalid status {0}.", number);
  return ZentarAttAuthorizationStatus::Restricted;
}

}  // namespace

// These names cross to Java as text: SetLogLevel sends NameOf(level), so Warn arrives as "Warn",
// and a changed name changes what the library receives.
void Describe(EnumNames<ZentarLogLevel>& names) {
  using enum ZentarLogLevel;
  names(Undefined, "Undefined")(Debug, "Debug")(Info, "Info")(Warn, "Warn")(Error, "Error");
}

void Describe(EnumNames<ZentarAttAuthorizationStatus>& names) {
  using enum ZentarAttAuthorizationStatus;
  names(NotDetermined, "NotDetermined")(Restricted, "Restricted")(Denied, "Denied")(Authorized, "Authorized");
}

// Looks up the static field on first use and keeps the object. As long as the field gives null
// nothing is kept, and the next call looks again.
const Shared<IAndroidObject>& ZentarSdkAndroid::Instance() {
  if (!zentar_sdk_instance_) zentar_sdk_instance_ = android_->StaticField(sdk_class, "sdk").object;
  return zentar_sdk_instance_;
}

void ZentarSdkAndroid::Tell(const std::string& method, const AndroidArguments& arguments) {
  CallOnUiThread(*android_, Instance(), method, arguments);
}

// Compares with a JSON true, so a result that is missing or of another type counts as no news.
bool ZentarSdkAndroid::HasNewTrackingUserAttributes() {
  return Instance()->Call("hasNewTrackingUserAttributes").plain == Json(true);
}

Json::Object ZentarSdkAndroid::GetTrackingUserAttributes() {
  const Shared<IAndroidObject> attributes = Instance()->Call("getTrackingUserAttributes").object;
  // A null map from Java becomes an empty object, so callers need no null check.
  return attributes ? ReadMap(*attributes) : Json::Object();
}

std::string ZentarSdkAndroid::GetSdkVersion() {
  return *Instance()->Call("getSdkVersion").plain.AsText();
}

std::string ZentarSdkAndroid::GetDebugInformation() {
  return *Instance()->Call("getDebugInformation").object->Field("platformUserId").plain.AsText();
}

void ZentarAttManagerAndroid::GetTrackingAuthorizationStatus(Listener listener) {
  // The status is read inside the Java callback, and only the finished enum value is posted on.
  // The listener therefore runs where the dispatcher runs it, not on whatever thread Java used.
  const auto answer = [post = dispatcher_->FromAnyThread(), listener = std::move(listener)](
                          const std::string&, const AndroidArguments& arguments) {
    post([listener, status = StatusOf(arguments.at(0))] { listener(status); });
  };
  const AndroidValue context = android_->CurrentActivity()->Call("getApplicationContext");
  android_->CallStatic(tracking_class, "getTrackingAuthorizationStatus",
                       {{{}, android_->Implement(tracking_listener, answer)}, context});
}

void ZentarUserAgreementAndroid::OnInitialise() {
  user_agreement_ = android_->Create(agreement_class, {{version_}, {has_flipped_buttons_}});
}

// One object takes one check. on_consented_ stays set after the answer, so a second call is turned
// away even when the first is long over; another question needs another object.
void ZentarUserAgreementAndroid::Check(std::function<void(bool is_accepted)> listener) {
  if (!listener) return Log::Error("ZentarUserAgreement.CheckUserAgreement: invalid parameter: null");
  if (on_consented_) return Log::Warning("ZentarUserAgreement.CheckUserAgreement: called multiple times.");
  on_consented_ = std::move(listener);
  // Java reports both outcomes to one listener and tells them apart by the method name:
  // "onAccepted" gives true, and another name gives false.
  const auto answer = [this, post = dispatcher_->FromAnyThread()](const std::string& method, const AndroidArguments&) {
    post([this, is_accepted = method == "onAccepted"] { UserAgreementFeedback(is_accepted); });
  };
  // Refresh reads returns_ and passes internal_listener_ to Java, so both must be set before it is
  // first called below.
  internal_listener_ = android_->Implement(agreement_listener, answer);
  returns_ = lifecycle_->OnPaused([this](bool is_paused) {
    if (!is_paused) Refresh();
  });
  Refresh();
}

void ZentarUserAgreementAndroid::Refresh() {
  if (returns_.IsDisposed()) return;
  // The activity is fetched anew each time, since Android may have replaced it while the player
  // was away.
  user_agreement_->Call("check", {{{}, android_->CurrentActivity()}, {{}, internal_listener_}});
}

// Having been asked again, players may answer more than once.
void ZentarUserAgreementAndroid::UserAgreementFeedback(bool is_accepted) {
  if (returns_.IsDisposed()) return;
  // Ended before the callback runs, so a second answer that is already queued is dropped by the
  // check above, and a return to the game asks no more.
  returns_.Dispose();
  on_consented_(is_accepted);
}

}  // namespace OrvikGames::Tamsic
