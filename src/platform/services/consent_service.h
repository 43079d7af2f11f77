/*
 * Declares two ways to settle consent behind one interface: one asks a platform and waits, the
 * other agrees at once. Code that waits for Initialise or follows the consents works the same with
 * either.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "platform/i_consent_platform.h"
#include "platform/i_consent_service.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

class ConsentService final : public IConsentService, public IDisposable, public HasNeeds {
 public:
  Observable<Unit> Initialise() override;
  bool IsEnabled() const override { return true; }
  // Can also be called apart from Initialise; new answers reach the same two streams.
  void ShowFirstLayer() override;
  Observable<bool> GdprConsent() const override { return gdpr_consent_; }
  Observable<bool> GoogleAdsConsent() const override { return google_ads_consent_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void Apply(const std::vector<ServiceConsent>& consents);
  void End();

  Need<IConsentPlatform> platform_{this};
  Need<IGameLogger> logger_{this};

  // Subscribers receive the current value first and changes later. Both begin as true, so this is
  // what holds if the platform gives no answer in time.
  BehaviourSubject<bool> gdpr_consent_{true}, google_ads_consent_{true};
  LastValueSubject<Unit> decided_;
  bool is_started_ = false;
  // Apart from the other subscriptions, so that the timer can be stopped without ending the
  // platform's answer.
  SubscriptionSlot patience_;
  Subscriptions subscriptions_;  // last member: ends first
};

// Where nothing is collected.
class NoConsentService final : public IConsentService {
 public:
  Observable<Unit> Initialise() override;
  bool IsEnabled() const override { return false; }
  void ShowFirstLayer() override {}
  Observable<bool> GdprConsent() const override;
  Observable<bool> GoogleAdsConsent() const override;
};

}  // namespace OrvikGames::Tamsic
