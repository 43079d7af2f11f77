/*
 * Checks how ZentarSdkService passes events on to the publisher's library, the attribution handler
 * and the backend, and when AttributionReporterService reports milestones. The library's mock and
 * the attribution handler both write to the log, and the fixture collects its lines, so one list
 * shows what each was told and in which order. What went to the backend is read from the requests
 * that the fake http has kept. Tests take lines or reports after each step, which leaves the next
 * step with only its own.
 */
#include "platform/publisher/zentar_sdk_service.h"

#include "platform/ad_tracking_permission_model.h"
#include "platform/i_attribution_event_handler.h"
#include "platform/publisher/attribution_reporter_service.h"
#include "support/fake_dialogs.h"
#include "support/game_state_test.h"
#include "support/zentar_mocks.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum ZentarAttAuthorizationStatus;

// Writes into the same log as the mocks, so that a test sees the order.
struct LoggedAttribution final : IAttributionEventHandler {
  void SetCustomerUserId(const std::string& id) override { Log::Info("customer " + id); }
  void UpdatePushToken(const std::string&) override {}
  void HandlerTrackEvent(const std::string& name, const Parameters& parameters) override {
    Log::Info(name + TextOf(parameters));
  }
  void HandlerTrackEventRevenue(const std::string& name, double revenue, const std::string& currency,
                                const Parameters& parameters) override {
    Log::InfoFormat("{0} {1} {2}{3}", name, revenue, currency, TextOf(parameters));
  }
  void TrackAdRevenue(double, const std::string&) override {}

  // Adds " name=value" for each parameter, so an event without any is just its name. A purchase of
  // two gems ends in " contentId=gems quantity=2".
  static std::string TextOf(const Parameters& parameters) {
    std::string text;
    for (const auto& [name, value] : parameters) text += Format(" {0}={1}", name, value);
    return text;
  }
};

// A player who takes his time.
struct SlowAttManager final : IZentarAttManager {
  // What is already known is told within the call, whereas a request only keeps its listener until
  // the test answers in the player's place.
  void GetTrackingAuthorizationStatus(Listener listener) override { listener(known); }
  void ShowTrackingRestrictedAlert(Listener) override {}
  void RequestTrackingAuthorization(Listener listener) override { questions.push_back(std::move(listener)); }

  ZentarAttAuthorizationStatus known = NotDetermined;
  std::vector<Listener> questions;
};

// Replaces just the two methods about attributes. The rest stays with the mock and its lines in
// the log.
struct TalkativeSdk final : ZentarSdkMock {
  bool HasNewTrackingUserAttributes() override { return has_news; }
  Json::Object GetTrackingUserAttributes() override { return attributes; }

  bool has_news = true;
  Json::Object attributes;
};

class ZentarSdkServiceTest : public GameStateTest {
 protected:
  ZentarSdkServiceTest() {
    Bind<IAttributionEventHandler>(attribution_);
    Bind<IDialogService>(dialogs_);
    Bind<IZentarAttManager>(att_manager_);
    Bind<IZentarSdk>(sdk_);
    Bind<ZentarUserAgreementBuilder>(build_agreement_);
    // The fakes are bound before this, as the service takes them here. The service is bound only
    // afterwards, for whatever is injected later.
    services.Inject(service_);
    Bind<IZentarSdkService>(service_);
  }
  // The service was given the fakes of this fixture, so it is shut down while they still exist.
  ~ZentarSdkServiceTest() override { service_.Dispose(); }

  std::vector<std::string> TakeLines() { return std::exchange(lines_, {}); }
  // Without those of the publisher's library.
  std::vector<std::string> TakeAttributions() {
    // The library's lines are removed for good, so a later TakeLines will not find them either.
    std::erase_if(lines_, [](const std::string& line) { return line.starts_with("[ZentarSDKMock"); });
    return TakeLines();
  }
  // The bodies of what was sent to the backend since the last call.
  std::vector<std::string> TakeReports() {
    std::vector<std::string> bodies;
    // The requests stay in http.sent. The counter moves on with the loop, so each body is handed
    // out once.
    for (; taken < http.sent.size(); ++taken) bodies.push_back(http.sent[taken].request.body);
    return bodies;
  }

  LoggedAttribution attribution_;
  FakeDialogs dialogs_;
  SlowAttManager att_manager_;
  TalkativeSdk sdk_;
  ZentarUserAgreementBuilder build_agreement_ = [](int, bool) { return std::make_shared<ZentarUserAgreementMock>(); };
  ZentarSdkService service_;
  std::vector<std::string> lines_;
  const Subscription listening_ = Log::Listen([this](const LogMessage& message) { lines_.push_back(message.text); });
};

TEST_F(ZentarSdkServiceTest, ThePublisherAndTheAttributionServiceHearOfTheSameThings) {
  // The cases share one service and depend on their order: b4vn8k comes with the first login and
  // not with the second. Some names differ between the two receivers, such as PlayerLevel3 and
  // levelThree, and levels and tutorial steps go to the library alone.
  struct {
    std::function<void()> happen;
    std::vector<std::string> lines;
  } const cases[] = {
      {[&] { service_.LoginWithPlatformUser("p1"); },
       {"[ZentarSDKMock SetPlatformUserId] platformUserId: p1", "customer p1", "r7mxq2", "b4vn8k"}},
      {[&] { service_.LoginWithPlatformUser("p2"); },
       {"[ZentarSDKMock SetPlatformUserId] platformUserId: p2", "customer p2", "r7mxq2"}},
      {[&] { service_.TrackPurchase(4.99, "EUR", "gems", 2); },
       {"[ZentarSDKMock TrackPurchase] 2 gems, 4.99 EUR", "z3hd5u 4.99 EUR contentId=gems quantity=2"}},
      {[&] { service_.TrackMilestone(Milestone::PurchaseValueHundred); },
       {"[ZentarSDKMock TrackEvent] PurchaseValueHundred", "purchaseValue100"}},
      {[&] { service_.TrackMilestone(Milestone::PlayerLevelThree); },
       {"[ZentarSDKMock TrackEvent] PlayerLevel3", "levelThree"}},
      {[&] { service_.TrackPlayerLevel(7); }, {"[ZentarSDKMock TrackPlayerLevel] 7"}},
      {[&] { service_.TrackTutorialStep("name"); }, {"[ZentarSDKMock TrackTutorialStep] name"}},
      {[&] { service_.TrackTutorialCompleted(); }, {"[ZentarSDKMock TrackTutorialCompleted]", "y6cw1e"}},
  };
  for (const auto& [happen, lines] : cases) {
    happen();
    EXPECT_EQ(TakeLines(), lines);
  }
  // Set along the way, by which a later login can be told from the first.
  EXPECT_TRUE(settings.current.first_open);
}

TEST_F(ZentarSdkServiceTest, ThePlayersAnswerIsReportedOnceWhateverHeIsShown) {
  // Only Authorized is a "Yes". A player who has left the question undecided is reported as "No",
  // like one who refused.
  const std::pair<ZentarAttAuthorizationStatus, const char*> cases[] = {
      {Authorized, "Yes"}, {Denied, "No"}, {Restricted, "No"}, {NotDetermined, "No"}};
  for (const auto& [status, answer] : cases) {
    // The case before has set this to true, and each case needs a question of its own.
    settings.current.att_flow_done = false;
    service_.ShowAdTrackingPermission(false);
    EXPECT_THAT(TakeReports(), IsEmpty());
    ASSERT_EQ(att_manager_.questions.size(), 1u);
    // The second call with the same answer must add nothing: one event and one attribute are
    // expected, not two of each.
    for (int again = 0; again < 2; ++again) att_manager_.questions.front()(status);
    att_manager_.questions.clear();
    EXPECT_THAT(
        TakeReports(),
        ElementsAre(
            Format(
                R"({{"eventId":"tracking_consent_popup","payload":{{"action":"responded","tracking_consent_response":"{0}"}}}})",
                answer),
            Format(R"({{"attributes":[{{"attribute":"tracking_consent_response","value":"{0}"}}]}})", answer)));
    EXPECT_TRUE(settings.current.att_flow_done);
  }
  // The game has shown no dialog of its own in any of the cases.
  EXPECT_THAT(dialogs_.requests, IsEmpty());
}

TEST_F(ZentarSdkServiceTest, WhoeverWaitsForTheAnswerHearsOfItOnce) {
  // Waits from before the answer and gets one value and the end, although the permission is shown
  // twice. Whoever comes after the answer gets only the end, without a value.
  const Recording early(service_.AdTrackingPermissionDone());
  att_manager_.known = Denied;  // so nobody is asked
  service_.ShowAdTrackingPermission(false);
  service_.ShowAdTrackingPermission(false);
  const Recording late(service_.AdTrackingPermissionDone());
  EXPECT_EQ(early.values.size(), 1u);
  EXPECT_TRUE(early.is_completed);
  EXPECT_THAT(late.values, IsEmpty());
  EXPECT_TRUE(late.is_completed);
}

TEST_F(ZentarSdkServiceTest, TheBackendHearsOfNewAttributes) {
  service_.UpdateDefaultUserAttributes();  // new, but there are none
  EXPECT_THAT(TakeReports(), IsEmpty());
  // One value of each kind, to show how it becomes text: true turns into "True", 0.5 into "0.5"
  // and null into an empty text. The backend gets them in the order given here.
  sdk_.attributes = {{"source", "poster"}, {"adult", true}, {"days", 3}, {"share", 0.5}, {"nothing", nullptr}};
  service_.UpdateDefaultUserAttributes();
  EXPECT_THAT(TakeReports(),
              ElementsAre(R"({"attributes":[{"attribute":"source","value":"poster"},)"
                          R"({"attribute":"adult","value":"True"},{"attribute":"days","value":"3"},)"
                          R"({"attribute":"share","value":"0.5"},{"attribute":"nothing","value":""}]})"));
  // Asked for directly, the attributes keep their types and are not turned into text.
  EXPECT_EQ(service_.GetDefaultUserAttributes(), sdk_.attributes);
  // The attributes are still there, but without news none of them is sent.
  sdk_.has_news = false;
  service_.UpdateDefaultUserAttributes();
  EXPECT_THAT(TakeReports(), IsEmpty());
}

TEST_F(ZentarSdkServiceTest, EveryQuestionAboutTheTermsHasItsAnswer) {
  int accepted = 0;
  // A yes adds 1 and a no adds 0, so a sum of 2 needs both callbacks to have been called, each
  // with a yes.
  for (int i = 0; i < 2; ++i) service_.ShowUserAgreementPopup([&](bool is_accepted) { accepted += is_accepted; });
  EXPECT_EQ(accepted, 2);
}

TEST_F(ZentarSdkServiceTest, MilestonesAreReportedWhenThePlayerReachesThem) {
  AttributionReporterService reporter;
  services.Inject(reporter);
  // Each row is the player's whole state, and what is reported is the difference from the row
  // before. From 8 to 55 the total passes 10, 20 and 50 at once. The same 55 again brings nothing,
  // and going from 99 to 100 shows that reaching the amount is enough. The level milestones follow
  // the rank, levelThree at 2 and levelFive at 4.
  const struct {
    int rank, purchases, total, campaign_battles;
    std::vector<std::string> on_arrival, on_display;
  } profiles[] = {
      {1, 0, 8, 0, {}, {}},
      {1, 0, 55, 0, {"purchaseValue10", "purchaseValue20", "purchaseValue50"}, {}},
      {1, 0, 55, 0, {}, {}},
      {1, 1, 99, 0, {"firstPurchase"}, {}},
      {2, 2, 100, 0, {"purchaseValue100"}, {"levelThree"}},
      {3, 3, 200, 1, {"campaignBattle", "thirdPurchase"}, {}},
      {4, 4, 200, 2, {}, {"levelFive"}},
      {5, 4, 200, 2, {}, {}},
  };
  for (const auto& [rank, purchases, total, campaign_battles, on_arrival, on_display] : profiles) {
    const Shared<PlayerProfile> profile = ProfileWith(Format(
        R"("rank":{0},"valueTrackers":{{"storePurchases":{1},"storePurchaseTotal":{2},"campaignBattlesPlayed":{3}}})",
        rank, purchases, total, campaign_battles));
    // The same profile goes in twice. Purchases and battles are reported as soon as it is queued,
    // a level only when it is set as the profile on display.
    repository.QueuePlayerProfile(profile);
    EXPECT_EQ(TakeAttributions(), on_arrival);
    repository.SetPlayerProfile(profile);
    EXPECT_EQ(TakeAttributions(), on_display);
  }
  reporter.Dispose();
}

// What he had reached before is no news, and the menu may show his purchases much later.
TEST_F(ZentarSdkServiceTest, NoMilestoneIsReportedTwice) {
  AttributionReporterService reporter;
  services.Inject(reporter);
  // The first profile is only the starting point: 15 is past 10, yet nothing is reported. From
  // there 25 passes 20, and 50 reaches 50.
  const std::pair<const char*, std::vector<std::string>> totals[] = {
      {"15", {}}, {"25", {"purchaseValue20"}}, {"50", {"purchaseValue50"}}};
  for (const auto& [total, milestones] : totals) {
    // The profiles are queued and never set. The comparison must therefore be with the one queued
    // before, or else 50 would bring purchaseValue20 a second time.
    repository.QueuePlayerProfile(ProfileWith(Format(R"("valueTrackers":{{"storePurchaseTotal":{0}}})", total)));
    EXPECT_EQ(TakeAttributions(), milestones);
  }
  // The reporter is local to the test, while the repository it listens to belongs to the fixture
  // and lives longer.
  reporter.Dispose();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
