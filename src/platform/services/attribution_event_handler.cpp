/*
 * Passes the game's events to the attribution library together with the player's id and consents.
 * Both event methods meet in Track, which sets the id, sends the consents and then sends the
 * event. The consent for Google ads follows a subscription, while the one for user data is read
 * from the platform with each event. Ad revenue goes straight to the library without these steps.
 */
#include "attribution_event_handler.h"

#include <algorithm>
#include <string_view>

#include "engine/reactive/reactive.h"
#include "engine/text/letter_case.h"
#include "engine/text/split.h"
#include "foundation/logging/i_game_logger.h"
#include "platform/i_attribution_library.h"
#include "platform/i_consent_platform.h"
#include "platform/i_consent_service.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char partner[] = "google_dma", rewarded_videos[] = "rewarded_video";
constexpr int google_provider = 2822;

// Greece goes by the code that the European Union uses.
constexpr std::string_view eea_country_codes[] = {"AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR", "DE",
                                                  "EL", "HU", "IE", "IT", "LV", "LT", "LU", "MT", "NL", "PL", "PT",
                                                  "RO", "SK", "SI", "ES", "SE", "NO", "IS", "LI", "CH", "GB"};

// Spaces and letter case do not matter: " de " becomes "DE" and is found. An unknown country
// counts as not covered.
bool IsCovered(const std::optional<std::string>& country) {
  return country && std::ranges::count(eea_country_codes, UpperCased(std::string(Trim(*country)))) > 0;
}

std::string Flag(bool is_set) {
  return is_set ? "1" : "0";
}

}  // namespace

void AttributionEventHandler::OnInitialise() {
  subscription_ = consent_->GoogleAdsConsent().Subscribe([this](bool is_given) { google_ads_consent_ = is_given; });
}

// An empty token is passed over, so it does not replace one that the library already has.
void AttributionEventHandler::UpdatePushToken(const std::string& push_token) {
  if (!push_token.empty()) library_->SetPushToken(push_token);
}

void AttributionEventHandler::HandlerTrackEvent(const std::string& event_name, const Parameters& parameters) {
  Track({.token = event_name, .revenue = {}, .callback_parameters = parameters});
}

void AttributionEventHandler::HandlerTrackEventRevenue(const std::string& event_name, double revenue,
                                                       const std::string& currency, const Parameters& parameters) {
  // The amount and its currency travel together; for events without revenue that part stays empty.
  Track({.token = event_name, .revenue = {{revenue, currency}}, .callback_parameters = parameters});
}

// The event counts, whatever may be the matter with the player's consents.
void AttributionEventHandler::Track(const AttributionEvent& event) {
  // Set before the event, since a global parameter goes with what is tracked after it. Without an
  // id, the parameter is left alone.
  if (!customer_user_id_.empty()) library_->SetGlobalCallbackParameter("game_user_id", customer_user_id_);
  // A failure derived from std::exception ends in the log, and control goes on to TrackEvent.
  try {
    SendConsents();
  } catch (const std::exception& error) {
    logger_->WarningFormat("AttributionEventHandler: The consents were not sent: {0}", error.what());
  }
  library_->TrackEvent(event);
}

void AttributionEventHandler::SendConsents() {
  // Until the platform has started nothing is said about consents, and the event goes out without
  // them.
  if (!consent_platform_->IsInitialised()) return;
  for (const AdProviderConsent& provider : consent_platform_->AdProviders()) {
    // If the provider is not in the list, the last known value stays, which is false at the start.
    if (provider.id == google_provider) ad_user_data_consent_ = provider.is_given;
  }
  // A player in France who allows personal ads but not the use of data gives "eea" 1,
  // "ad_personalization" 1 and "ad_user_data" 0.
  library_->TrackThirdPartySharing({{partner, "eea", Flag(IsCovered(consent_platform_->CountryCode()))},
                                    {partner, "ad_personalization", Flag(google_ads_consent_)},
                                    {partner, "ad_user_data", Flag(ad_user_data_consent_)}});
}

void AttributionEventHandler::TrackAdRevenue(double revenue, const std::string& currency) {
  library_->TrackAdRevenue(rewarded_videos, {revenue, currency});
}

}  // namespace OrvikGames::Tamsic
