/*
 * Offers attribution in two forms behind one interface: one sends events with the player's id and
 * consents, the other ignores its calls. The first remembers the id and the consents between
 * events, because they arrive at other times than the events do.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "platform/i_attribution_event_handler.h"

namespace OrvikGames::Tamsic {

class IAttributionLibrary;
class IConsentPlatform;
class IConsentService;
class IGameLogger;
struct AttributionEvent;

// Each event says what the player has allowed, since the law of some countries asks for that.
class AttributionEventHandler final : public IAttributionEventHandler, public IDisposable, public HasNeeds {
 public:
  // Only remembered here. Track hands it to the library with the next event, and passes over an
  // empty one.
  void SetCustomerUserId(const std::string& customer_user_id) override { customer_user_id_ = customer_user_id; }
  void UpdatePushToken(const std::string& push_token) override;
  void HandlerTrackEvent(const std::string& event_name, const Parameters& parameters) override;
  void HandlerTrackEventRevenue(const std::string& event_name, double revenue, const std::string& currency,
                                const Parameters& parameters) override;
  void TrackAdRevenue(double revenue, const std::string& currency) override;

  void Dispose() override { subscription_.Dispose(); }

 private:
  void OnInitialise() override;
  void Track(const AttributionEvent& event);
  // Call it inside a try, as Track does, so that a failure cannot hold back the event.
  void SendConsents();

  Need<IAttributionLibrary> library_{this};
  Need<IConsentPlatform> consent_platform_{this};
  Need<IConsentService> consent_{this};
  Need<IGameLogger> logger_{this};

  std::string customer_user_id_;
  // These hold until something is known. The first follows consent_ from initialisation on; the
  // second changes only when SendConsents finds Google among the providers. Until then, personal
  // ads count as allowed and the use of data as refused.
  bool google_ads_consent_ = true, ad_user_data_consent_ = false;
  Subscription subscription_;
};

// Desktops have no such service.
class WindowsAttributionEventHandler final : public IAttributionEventHandler {
 public:
  void SetCustomerUserId(const std::string&) override {}
  void UpdatePushToken(const std::string&) override {}
  void HandlerTrackEvent(const std::string&, const Parameters&) override {}
  void HandlerTrackEventRevenue(const std::string&, double, const std::string&, const Parameters&) override {}
  void TrackAdRevenue(double, const std::string&) override {}
};

}  // namespace OrvikGames::Tamsic
