/*
 * Checks which calls the attribution handler makes on the library, in what order, and what it does
 * when the consent platform fails. The fakes hold the state: a test sets country, providers or
 * consent on them, sends an event through the handler, and compares the text lines the library has
 * noted. Taking those lines empties the list, so an expectation covers what came since the
 * previous one.
 */
#include "platform/services/attribution_event_handler.h"
#include "platform/services/consent_service.h"
#include "support/container_of.h"
#include "support/log_book.h"

#include "fake_phone.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct FakeConsent final : IConsentService {
  Observable<Unit> Initialise() override { return Return(Unit()); }
  bool IsEnabled() const override { return true; }
  void ShowFirstLayer() override {}
  Observable<bool> GdprConsent() const override { return Return(true); }
  Observable<bool> GoogleAdsConsent() const override { return google_ads; }

  // Starts as given, and a test changes it with OnNext between two events.
  BehaviourSubject<bool> google_ads{true};
};

class AttributionTest : public testing::Test {
 protected:
  AttributionTest() {
    ContainerOf<IAttributionLibrary, IConsentPlatform, IConsentService, IGameLogger>(library_, platform_, consent_,
                                                                                     log_)
        .Inject(handler_);
  }

  LogBook log_;
  FakeAttributionLibrary library_;
  FakeConsentPlatform platform_;
  FakeConsent consent_;
  // Declared last so that it is destroyed first, before the objects injected into it.
  AttributionEventHandler handler_;
};

TEST_F(AttributionTest, EventsSayWhoThePlayerIsOnceThatIsKnown) {
  // While the platform is not initialised, the events below go out with no sharing line before
  // them.
  platform_.is_initialised = false;
  handler_.HandlerTrackEvent("open", {});
  handler_.SetCustomerUserId("me");
  handler_.HandlerTrackEventRevenue("buy", 4.5, "EUR", {{"item", "gems"}, {"count", "2"}});
  handler_.TrackAdRevenue(0.25, "USD");
  // An empty token is not passed on: the expected lines hold "push device" alone.
  handler_.UpdatePushToken("");
  handler_.UpdatePushToken("device");
  EXPECT_THAT(library_.Take(), ElementsAre("event open", "game_user_id=me", "event buy for 4.5 EUR item=gems count=2",
                                           "video for 0.25 USD", "push device"));
}

TEST_F(AttributionTest, EachEventTellsWhatThePlayerAllowsAndWhetherTheLawAsksForThat) {
  // The "gb" row has 2822 once as true and once as false, and expects ad_user_data=0. The "US" row
  // grants 7 alone and expects 0 as well.
  const struct {
    std::optional<std::string> country;
    std::vector<AdProviderConsent> providers;
    bool personal;
    const char* expected;
  } cases[] = {
      {{}, {}, true, "sharing eea=0 ad_personalization=1 ad_user_data=0"},
      {" gr ", {{2822, true}}, true, "sharing eea=0 ad_personalization=1 ad_user_data=1"},
      {" el ", {}, false, "sharing eea=1 ad_personalization=0 ad_user_data=1"},  // as it was
      {"gb", {{2822, true}, {7, true}, {2822, false}}, true, "sharing eea=1 ad_personalization=1 ad_user_data=0"},
      {"US", {{7, true}}, true, "sharing eea=0 ad_personalization=1 ad_user_data=0"},
  };
  for (const auto& [country, providers, personal, expected] : cases) {
    platform_.country = country;
    platform_.providers = providers;
    consent_.google_ads.OnNext(personal);
    handler_.HandlerTrackEvent("open", {});
    EXPECT_THAT(library_.Take(), ElementsAre(expected, "event open")) << country.value_or("nowhere");
  }
}

TEST_F(AttributionTest, NoEventIsLostWithTheConsents) {
  platform_.is_broken = true;
  handler_.HandlerTrackEvent("open", {});
  // CountryCode throws here, so the sharing line is missing, but the event still arrives and the
  // error goes to the log.
  EXPECT_THAT(library_.Take(), ElementsAre("event open"));
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr("broken")));
  EXPECT_THAT(log_.Take(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
