/*
 * Implements four platform interfaces in memory so that services can be tested without a phone.
 * Where an answer takes time, the fake returns a subject, and the test later sends a value, an
 * error or a completion through it. Subjects kept in a deque come into being when the service
 * asks, so a test may touch the last one only after that. Calls without an answer are turned into
 * short texts that tests compare.
 */
#pragma once

#include <deque>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "platform/i_attribution_library.h"
#include "platform/i_consent_platform.h"
#include "platform/i_games_sign_in.h"
#include "platform/i_rewarded_video_network.h"

// The libraries of a phone. They note what they are told, and answer when the test says so.

namespace OrvikGames::Tamsic {

constexpr char gdpr_template[] = "H1Vl5NidjWX", google_ads_template[] = "S1_9Vsuj-Q";

struct FakeConsentPlatform final : IConsentPlatform {
  Observable<ConsentStatus> Initialise() override { return status; }
  // Makes a new subject for each call, so layers.back() belongs to the screen shown last, and an
  // empty deque means that nobody was asked.
  Observable<std::vector<ServiceConsent>> ShowFirstLayer() override { return layers.emplace_back(); }
  bool IsInitialised() const override { return is_initialised; }
  std::vector<AdProviderConsent> AdProviders() const override { return providers; }
  std::optional<std::string> CountryCode() const override {
    // Fails in this one method; the others go on answering.
    if (is_broken) throw std::runtime_error("The platform is broken.");
    return country;
  }

  Subject<ConsentStatus> status;
  // A deque leaves its elements in place when one is added at the end.
  std::deque<Subject<std::vector<ServiceConsent>>> layers;
  bool is_initialised = true, is_broken = false;
  std::vector<AdProviderConsent> providers;
  std::optional<std::string> country;
};

struct FakeSignIn final : IGamesSignIn {
  void Configure(bool, bool) override {}
  void Activate() override {}
  bool IsAuthenticated() const override { return is_authenticated; }
  Observable<bool> Authenticate() override {
    // Counted when the method is called, whereas the answer is made inside Defer, on subscription.
    ++attempts;
    return Defer([this]() -> Observable<bool> { return answers.emplace_back(); });
  }
  void SignOut() override { is_authenticated = false; }
  // Carries the number of the latest attempt, whether that succeeded or not, so a test can see
  // when the token was read: after a third attempt it is "token 3".
  std::string IdToken() const override { return Format("token {0}", attempts); }

  // Answers the latest attempt, so there must have been one.
  void Answer(bool success) {
    // A failure leaves a player who was signed in as he is. The flag is set before the answer goes
    // out, so whoever receives it sees the new state.
    is_authenticated |= success;
    answers.back().Yield(success);
  }

  bool is_authenticated = false;
  int attempts = 0;
  std::deque<LastValueSubject<bool>> answers;
};

struct FakeAttributionLibrary final : IAttributionLibrary {
  void SetGlobalCallbackParameter(const std::string& key, const std::string& value) override {
    calls.push_back(key + '=' + value);
  }
  void TrackEvent(const AttributionEvent& event) override {
    std::string call = "event " + event.token;
    if (event.revenue) call += Format(" for {0} {1}", event.revenue->amount, event.revenue->currency);
    for (const auto& [key, value] : event.callback_parameters) call += ' ' + key + '=' + value;
    calls.push_back(call);
  }
  void TrackThirdPartySharing(const std::vector<SharingOption>& options) override {
    std::string call = "sharing";
    for (const SharingOption& option : options) call += ' ' + option.key + '=' + option.value;
    calls.push_back(call);
  }
  void TrackAdRevenue(const std::string&, const AttributedRevenue& revenue) override {
    calls.push_back(Format("video for {0} {1}", revenue.amount, revenue.currency));
  }
  void SetPushToken(const std::string& token) override { calls.push_back("push " + token); }

  // Hands over the lines and leaves the list empty for the next expectation.
  std::vector<std::string> Take() { return std::exchange(calls, {}); }

  std::vector<std::string> calls;
};

struct FakeVideoNetwork : IRewardedVideoNetwork {
  void Start(const std::string& app, const std::string& player, const std::string& platform_user) override {
    Note(Format("network {0} {1} {2}", app, player, platform_user));
  }
  void ValidateIntegration() override { Note("validate"); }
  void SetConsent(bool is_given) override { Note(Format("consent {0}", is_given)); }
  void SetPaused(bool is_paused) override { Note(Format("paused {0}", is_paused)); }
  bool HasVideo() const override { return has_video; }
  bool IsCapped(const std::string& placement) const override { return placement == "capped"; }
  void ShowVideo(const std::string& placement) override { Note("show " + placement); }
  Observable<RewardedVideoEvent> Events() const override { return events; }

  // Does nothing here; a derived fake overrides it to record the calls together with those of
  // other interfaces.
  virtual void Note(const std::string&) {}

  Subject<RewardedVideoEvent> events;
  bool has_video = true;
};

}  // namespace OrvikGames::Tamsic
