/*
 * Plays rewarded videos through the service by sending it the network's events, and checks what
 * reaches the network, the metrics, the attribution and the backend. One object plays the first
 * three parts and keeps a single list, which shows the order between them. A video runs from
 * PlayRewardedVideo through Opened and perhaps Rewarded to Closed, and the placements are then
 * fetched anew. Tests empty the recorded calls and requests before the part they look at.
 */
#include "engine/device/lifecycle.h"
#include "platform/i_attribution_event_handler.h"
#include "platform/services/consent_service.h"
#include "platform/services/rewarded_ad_service.h"
#include "support/fake_metrics.h"
#include "support/game_state_test.h"

#include "fake_phone.h"

namespace OrvikGames::Tamsic {
namespace {

using enum RewardedVideoEvent::Kind;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The ad network, and whoever else hears of a video. All note it in the same place.
struct Outside final : FakeVideoNetwork, IAttributionEventHandler, FakeMetrics {
  void Note(const std::string& call) override { calls.push_back(call); }

  void SetCustomerUserId(const std::string&) override {}
  void UpdatePushToken(const std::string&) override {}
  void HandlerTrackEvent(const std::string&, const Parameters&) override {}
  void HandlerTrackEventRevenue(const std::string&, double, const std::string&, const Parameters&) override {}
  void TrackAdRevenue(double revenue, const std::string& currency) override {
    // Lets a test make the attribution fail by sending a revenue above 1.
    if (revenue > 1) throw std::runtime_error("too much");
    calls.push_back(Format("revenue {0} {1}", revenue, currency));
  }
};

class RewardedAdTest : public GameStateTest {
 protected:
  RewardedAdTest() {
    // The service exists by now, so what its creation caused is thrown away.
    outside_.TakeCalls();
    TakeRequests();
  }

  void Tell(RewardedVideoEvent event) { outside_.events.OnNext(event); }
  // Returns the views reported since the last call, such as "played gems". Requests other than
  // POST are skipped, as they carry no view.
  std::vector<std::string> TakeViews() {
    std::vector<std::string> views;
    for (; reported_ < http.sent.size(); ++reported_) {
      if (http.sent[reported_].request.method != "POST") continue;
      Json payload = Json::Parse(http.sent[reported_].request.body)["payload"];
      views.push_back(Format("{0} {1}", *payload["action"].AsText(), *payload["ad_placement"].AsText()));
    }
    return views;
  }

  Outside outside_;
  NoConsentService consent_;
  Lifecycle lifecycle_;
  std::size_t reported_ = http.sent.size();
  const Shared<RewardedAdService> ads_ = [this] {
    // The same object is bound under three interfaces, all before the service is created.
    Bind<IRewardedVideoNetwork>(outside_);
    Bind<IAttributionEventHandler>(outside_);
    Bind<IMetricsService>(outside_);
    Bind<IConsentService>(consent_);
    Bind<Lifecycle>(lifecycle_);
    return services.Create<RewardedAdService>();
  }();
  const Recording<RewardedPlacement> rewarded_{ads_->AdRewarded()};
};

constexpr char placements_path[] = "/data/v1/ad-config";

TEST_F(RewardedAdTest, BeforeItsStartThereIsNoVideoAndAfterwardsOnlyWhereTheNetworkHasOne) {
  const auto is_available = [this](const char* placement) {
    return ads_->IsRewardedVideoAvailableForPlacement(placement);
  };
  // Not passed to the network before Init: the calls expected at the end hold "paused False" but
  // no "paused True".
  lifecycle_.SetPaused(true);
  EXPECT_FALSE(is_available("gems"));
  std::vector<bool> offers;
  // Calls back at once on subscription, which gives the false, and again after Init, which gives
  // the true.
  const Subscription offering = ads_->AdAvailability().Subscribe([&] { offers.push_back(is_available("gems")); });
  ads_->Init("app", "me", "us", true);
  EXPECT_THAT(offers, ElementsAre(false, true)) << "Whoever offers videos looks again.";
  EXPECT_TRUE(is_available("gems"));
  EXPECT_FALSE(is_available("capped"));
  // Asked anew for each query, so the change shows without an event.
  outside_.has_video = false;
  EXPECT_FALSE(is_available("gems"));
  lifecycle_.SetPaused(false);
  EXPECT_THAT(outside_.TakeCalls(), ElementsAre("network app me us", "validate", "paused False"));
}

TEST_F(RewardedAdTest, AVideoCountsOnceHoweverManyPlayersItWasStartedFor) {
  ads_->Init("app", "me", "us", false);
  // A second start must not lead to a second subscription, or the one video below would be counted
  // twice.
  ads_->Init("app", "you", "us", false);
  outside_.TakeCalls();
  ads_->PlayRewardedVideo("gems");
  EXPECT_FALSE(ads_->HasRewardFetched());
  Tell({Opened});
  // A video is open, so this request is dropped and no "show coins" appears.
  ads_->PlayRewardedVideo("coins");
  Tell({.kind = Rewarded, .placement = {"gems", "reward", 1}, .revenue = 0.5});
  Tell({Closed});
  EXPECT_THAT(TakeViews(), ElementsAre("played gems", "finished gems"));
  // The end of the video is not enough; the reward counts as fetched once HandleRewardFetched is
  // called.
  EXPECT_FALSE(ads_->HasRewardFetched());
  ads_->HandleRewardFetched();
  EXPECT_TRUE(ads_->HasRewardFetched());
  EXPECT_THAT(outside_.TakeCalls(), ElementsAre("start", "show gems", "revenue 0.5 USD", "stop"));
  EXPECT_EQ(rewarded_.values.size(), 1);
  EXPECT_EQ(TakeRequests().back(), placements_path);
}

TEST_F(RewardedAdTest, ARewardCountsWhateverBecomesOfItsRevenue) {
  // No revenue, so the attribution is not called, but the reward is told.
  Tell({.kind = Rewarded, .placement = {"gems"}});
  // The attribution throws for 2; the error is logged and the reward is told as well, which makes
  // two.
  Tell({.kind = Rewarded, .placement = {"gems"}, .revenue = 2});
  EXPECT_THAT(outside_.TakeCalls(), IsEmpty());
  EXPECT_EQ(rewarded_.values.size(), 2);
  EXPECT_THAT(client.log.Take(), ElementsAre(HasSubstr("too much")));
}

TEST_F(RewardedAdTest, AVideoThatIsLeftOrCannotBeLoadedIsNotTimed) {
  // Either course ends without a reward, so the timer is cancelled and not stopped. The second one
  // also shows that the first left nothing behind that blocks a new video.
  for (const std::vector<RewardedVideoEvent>& course :
       {std::vector<RewardedVideoEvent>{{Opened}, {Closed}}, {{LoadFailed}}}) {
    ads_->PlayRewardedVideo("gems");
    for (const RewardedVideoEvent& event : course) Tell(event);
    EXPECT_THAT(outside_.TakeCalls(), ElementsAre("start", "show gems", "cancel"));
    EXPECT_TRUE(ads_->HasRewardFetched()) << "There is nothing to wait for.";
    EXPECT_EQ(TakeRequests().back(), placements_path);
  }
  Tell({LoadFailed});
  EXPECT_THAT(outside_.TakeCalls(), IsEmpty()) << "Nobody has asked for that one.";
}

TEST_F(RewardedAdTest, ThePlacementsAreFetchedAnewWhenTheNextOneOpens) {
  // Stores two placements with these waiting times in seconds.
  const auto wait = [this](int first, int second) {
    repository.SetAdConfig({{{.next_available_offset = first}, {.next_available_offset = second}}});
  };
  // Zero means that nothing is waited for, so no request follows.
  wait(0, 0);
  EXPECT_THAT(RequestsIn(1s), IsEmpty());
  // The shorter wait counts, whatever its position: nothing within 29 s, then a request by 31 s.
  wait(600, 30);
  EXPECT_THAT(RequestsIn(29s), IsEmpty());
  EXPECT_THAT(RequestsIn(2s), ElementsAre(placements_path));
  // The answer sets the next wait to 5 s, so another request falls within the following 6.
  Last().Answer(R"({"placements":[{"placementId":"gems","nextAvailableOffset":5}]})");
  EXPECT_THAT(RequestsIn(6s), ElementsAre(placements_path));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
