/*
 * Measures waits by letting the test's time pass between starting and stopping a timer, then reads
 * the durations from the requests sent to the backend. The position up to which requests were read
 * is kept between calls, so a report is seen once.
 */
#include "platform/services/metrics_service.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class MetricsTest : public GameStateTest {
 protected:
  // What the backend has heard since the last call: "LogIn 1500".
  std::vector<std::string> Reports() {
    std::vector<std::string> reports;
    for (; reported_ < http.sent.size(); ++reported_) {
      Json payload = Json::Parse(http.sent[reported_].request.body)["payload"];
      reports.push_back(Format("{0} {1}", *payload["action"].AsText(), payload["duration_milliseconds"]));
    }
    return reports;
  }

  // Starts behind the requests that the base fixture has already caused, and must stand before
  // metrics_.
  std::size_t reported_ = http.sent.size();
  const Shared<MetricsService> metrics_ = services.Create<MetricsService>();
};

TEST_F(MetricsTest, EachWaitIsReportedOnceAndThatForTheMenuBeginsWithTheGame) {
  Pass(1s);
  metrics_->StartTimer(Metric::GachaOpen);
  Pass(500ms);
  // Nobody started this timer: it runs from the creation of the service, 1000 + 500 = 1500 ms. The
  // second stop finds nothing running and stays silent, as does the one for AdReward below.
  metrics_->StopTimer(Metric::LogIn);
  metrics_->StopTimer(Metric::LogIn);
  Pass(250ms);
  metrics_->StopTimer(Metric::GachaOpen);
  metrics_->StopTimer(Metric::AdReward);
  EXPECT_THAT(Reports(), ElementsAre("LogIn 1500", "GachaOpen 750"));
  EXPECT_EQ(Json::Parse(Last().request.body)["eventId"], "action_duration");
  EXPECT_THAT(client.log.Take(), IsEmpty());
}

TEST_F(MetricsTest, ATimerThatIsStartedTwiceBeginsAnewAndOneThatIsCancelledReportsNothing) {
  metrics_->StartTimer(Metric::CardUpgrade);
  Pass(1s);
  // Logs a message and drops the first second, so the report says 300 and not 1300.
  metrics_->StartTimer(Metric::CardUpgrade);
  EXPECT_THAT(client.log.Take(), ElementsAre(HasSubstr("an already running timer: CardUpgrade")));
  Pass(300ms);
  metrics_->StopTimer(Metric::CardUpgrade);
  EXPECT_THAT(Reports(), ElementsAre("CardUpgrade 300"));

  metrics_->StartTimer(Metric::CardUpgrade);
  metrics_->CancelTimer(Metric::CardUpgrade);
  metrics_->StopTimer(Metric::CardUpgrade);
  EXPECT_THAT(Reports(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
