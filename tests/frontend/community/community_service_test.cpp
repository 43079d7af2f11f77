/*
 * Checks which community links the screen offers and what a visit sets off. A press opens the
 * address, reports the click and claims the reward; once the claim is settled, the profile is
 * fetched again. The tests hold on to the claim and answer or refuse it themselves, which shows
 * what happens while it is still pending.
 */
#include "frontend/community/community_service.h"

#include "engine/device/link_opener.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/loading_counter.h"
#include "frontend/community/community_screen_model.h"
#include "support/fake_dialogs.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class CommunityServiceTest : public GameStateTest {
 protected:
  CommunityServiceTest() {
    // The fakes and the overrides have to be in place before the service and its model are created
    // below.
    Bind<IDialogService>(dialogs_);
    Bind<ILoadingCounter>(loading_);
    Bind<const LinkOpener>(opener_);
    FollowProfiles();
    repository.QueuePlayerProfile(ProfileWith());
    // The second link is enabled but has no address, which must be enough to hide it.
    layers.SetOverrides({R"({"communityScreen":{"discordLink":{"isEnabled":true,"url":"https://discord"},
                                                "facebookLink":{"isEnabled":true,"url":""},
                                                "twitchLink":{"isEnabled":true,"url":"https://twitch"}}})"});
    service_ = services.Create<CommunityService>();
    model_ = PresentValue(service_->CreateCommunityScreenModel()).value();
  }

  // The request for a reward, after the report of the visit.
  FakeHttp::Exchange& Visit(const Delegate<>& link) {
    // One press sends two requests, the report and then the claim, hence the look at the last but
    // one. Taking the requests empties the list for the next check, while Last still gives the
    // claim.
    link();
    EXPECT_THAT(http.sent.at(http.sent.size() - 2).request.body, HasSubstr("social_link_click"));
    EXPECT_THAT(Last().request.address, HasSubstr("community-link-clicked"));
    TakeRequests();
    return Last();
  }

  std::vector<std::string> opened_;
  // Addresses are noted down instead of being opened. The service is declared after the fakes and
  // is therefore destroyed before them.
  const LinkOpener opener_{[this](const std::string& address) { opened_.push_back(address); }};
  FakeDialogs dialogs_;
  LoadingCounter loading_;
  Shared<CommunityService> service_;
  Shared<CommunityScreenModel> model_;
};

TEST_F(CommunityServiceTest, OffersThePlacesThatHaveAnAddress) {
  EXPECT_TRUE(model_->discord_link_enabled);
  EXPECT_FALSE(model_->facebook_link_enabled);
  EXPECT_TRUE(model_->twitch_link_enabled);
  // One link is switched off and the other is left out altogether. Neither may be offered by a
  // model made from now on.
  layers.SetOverrides({R"({"communityScreen":{"discordLink":{"isEnabled":false,"url":"https://discord"}}})"});
  model_ = PresentValue(service_->CreateCommunityScreenModel()).value();
  EXPECT_FALSE(model_->discord_link_enabled || model_->twitch_link_enabled);
}

TEST_F(CommunityServiceTest, ASecondPressClaimsNothingButAnotherPlaceCanBeVisitedMeanwhile) {
  // This claim stays unanswered for now, and the reference has to stay valid while further
  // requests are sent.
  FakeHttp::Exchange& first = Visit(model_->discord_link_clicked);
  // The second press opens the address and is reported again, but it makes no second claim while
  // the first is pending.
  model_->discord_link_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre(HasSubstr("track")));
  Visit(model_->twitch_link_clicked);
  EXPECT_THAT(opened_, ElementsAre("https://discord", "https://discord", "https://twitch"));
  first.Answer("{}");
  EXPECT_THAT(RequestsIn(1s), ElementsAre(HasSubstr("/players/v4/me/?fields="))) << "It brings the reward.";
}

TEST_F(CommunityServiceTest, OnlyOtherErrorsThanAnEarlierVisitAreForThePlayer) {
  // A reward that was given earlier is no error to the player; the profile is fetched as after a
  // success.
  Visit(model_->discord_link_clicked).Refuse("community_link_already_rewarded");
  EXPECT_THAT(RequestsIn(1s), ElementsAre(HasSubstr("/players/v4/me/?fields=")));
  EXPECT_THAT(errors.reports, IsEmpty());
  Visit(model_->twitch_link_clicked).Refuse("unknown_community");
  ASSERT_EQ(errors.reports.size(), 1u);
  EXPECT_EQ(errors.reports[0].code, "unknown_community");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
