/*
 * Finds out at launch what the player allows and publishes it in two streams. Initialise starts
 * the platform and a timer; the status then goes to Apply directly, or the player is asked first
 * through ShowFirstLayer. Answers, errors and the timeout all lead to End, which releases those
 * who wait on decided_.
 */
#include "consent_service.h"

#include <utility>

#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

// The services by which the platform knows what the game asks about.
constexpr char gdpr_template[] = "H1Vl5NidjWX", google_ads_template[] = "S1_9Vsuj-Q";
// The launch waits for an answer, and the platform may never give one.
constexpr Duration patience = 8s;

}  // namespace

Observable<Unit> ConsentService::Initialise() {
  // A second call starts nothing and waits for the same decision.
  if (std::exchange(is_started_, true)) return decided_;
  const auto answer = [this](const ConsentStatus& status) {
    // The timer covers only the platform's start. A player who is then asked may read for longer
    // than 8 seconds.
    patience_.Clear();
    if (status.must_be_collected) return ShowFirstLayer();
    Apply(status.consents);
  };
  const auto give_up = [this](const std::exception_ptr& error) {
    logger_->ErrorFormat("ConsentService: The platform has not started: {0}", error);
    End();
  };
  // Set before the platform starts, so that an answer given within Subscribe finds a timer to
  // clear.
  patience_.SubscribeTo(Timer(patience), [this] { End(); });
  platform_->Initialise().Subscribe(answer, give_up).AddTo(subscriptions_);
  return decided_;
}

// Also when that has come to nothing, the game goes on.
void ConsentService::ShowFirstLayer() {
  const auto give_up = [this](const std::exception_ptr& error) {
    logger_->ErrorFormat("ConsentService: The player could not be asked: {0}", error);
    End();
  };
  platform_->ShowFirstLayer()
      .Subscribe([this](const std::vector<ServiceConsent>& consents) { Apply(consents); }, give_up, [this] { End(); })
      .AddTo(subscriptions_);
}

// The values are published before End, so whoever waits for the decision finds them in place. A
// service that is missing from the list keeps its former value.
void ConsentService::Apply(const std::vector<ServiceConsent>& consents) {
  for (const ServiceConsent& consent : consents) {
    if (consent.template_id == gdpr_template) {
      gdpr_consent_.OnNext(consent.status);
    } else if (consent.template_id == google_ads_template) {
      google_ads_consent_.OnNext(consent.status);
    } else {
      logger_->InfoFormat("ConsentService: Nothing here needs the consent for {0}.", consent.template_id);
    }
  }
  End();
}

void ConsentService::End() {
  patience_.Clear();
  decided_.Yield({});
}

Observable<Unit> NoConsentService::Initialise() {
  return Return(Unit());
}

Observable<bool> NoConsentService::GdprConsent() const {
  return Return(true);
}

Observable<bool> NoConsentService::GoogleAdsConsent() const {
  return Return(true);
}

}  // namespace OrvikGames::Tamsic
