/*
 * Follows the consent service from launch to a later change of mind, with a platform whose answers
 * the test sends by hand. Initialise gives a stream whose completion lets the launch go on, while
 * two further streams carry the consents. The platform's status decides whether a layer is shown,
 * and the answers to that layer then replace the consents.
 */
#include "platform/services/consent_service.h"
#include "support/container_of.h"
#include "support/game_state_test.h"

#include "fake_phone.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class ConsentTest : public LoopTest {
 protected:
  ConsentTest() { ContainerOf<IConsentPlatform, IGameLogger>(platform_, log_).Inject(service_); }

  // Initialises once more and looks whether the new stream is complete at once, so it tells the
  // state of this moment.
  bool IsDecided() { return Recording(service_.Initialise()).is_completed; }
  // To data processing, and to advertisements that are chosen for the player.
  std::pair<bool, bool> Given() const { return {gdpr_.values.back(), google_ads_.values.back()}; }

  LogBook log_;
  FakeConsentPlatform platform_;
  ConsentService service_;
  // Subscribed while the members are built, before the constructor's body injects the service, so
  // both getters have to work without the dependencies. They must stay below service_.
  const Recording<bool> gdpr_{service_.GdprConsent()}, google_ads_{service_.GoogleAdsConsent()};
};

TEST_F(ConsentTest, WhatThePlayerHasAnsweredBeforeIsNotAskedAgain) {
  const Recording launch(service_.Initialise());
  EXPECT_EQ(Given(), std::pair(true, true));
  EXPECT_FALSE(launch.is_completed);
  // The template that is listed twice ends up false, as its last entry says. The one for data
  // processing is not listed and keeps its true.
  platform_.status.OnNext({false, {{google_ads_template, true}, {"another", false}, {google_ads_template, false}}});
  EXPECT_EQ(Given(), std::pair(true, false));
  EXPECT_EQ(launch.values.size(), 1);
  EXPECT_TRUE(IsDecided());
  EXPECT_TRUE(platform_.layers.empty());
}

TEST_F(ConsentTest, TheLaunchWaitsAsLongAsThePlayerIsAskedAndHeCanChooseAnewLater) {
  const Recording launch(service_.Initialise());
  platform_.status.OnNext({true, {}});
  // The ten seconds after which a silent platform is given up do not apply while a layer is open.
  Pass(1h);
  EXPECT_FALSE(launch.is_completed);
  platform_.layers.back().OnNext({{gdpr_template, false}, {google_ads_template, true}});
  EXPECT_EQ(Given(), std::pair(false, true));
  EXPECT_TRUE(launch.is_completed);

  service_.ShowFirstLayer();
  platform_.layers.back().OnNext({{gdpr_template, true}, {google_ads_template, false}});
  EXPECT_EQ(Given(), std::pair(true, false));
  EXPECT_EQ(launch.values.size(), 1);
}

TEST_F(ConsentTest, APlatformThatFailsHoldsNoLaunch) {
  const Recording launch(service_.Initialise());
  platform_.status.OnError(std::make_exception_ptr(std::runtime_error("No network")));
  EXPECT_TRUE(launch.is_completed);
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr("No network")));
}

TEST_F(ConsentTest, APlatformThatNeverAnswersHoldsNoLaunch) {
  EXPECT_FALSE(IsDecided());
  Pass(10s);
  EXPECT_TRUE(IsDecided());
  // The launch has gone on already, but a late status still opens a layer, and its answer still
  // counts.
  platform_.status.OnNext({true, {}});
  platform_.layers.back().OnNext({{gdpr_template, false}});
  EXPECT_EQ(Given(), std::pair(false, true)) << "It has answered after all.";
}

TEST_F(ConsentTest, AScreenThatFailsOrClosesWithoutAnAnswerHoldsNoLaunch) {
  const Recording launch(service_.Initialise());
  platform_.status.OnNext({true, {}});
  // Closing without a value completes the launch and leaves both consents as they were.
  platform_.layers.back().OnCompleted();
  EXPECT_TRUE(launch.is_completed);
  service_.ShowFirstLayer();
  platform_.layers.back().OnError(std::make_exception_ptr(std::runtime_error("No window")));
  EXPECT_EQ(Given(), std::pair(true, true));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
