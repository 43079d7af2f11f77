/*
 * Checks when the ids of shop items in view are reported to the backend, and what follows from the
 * answer. Ids enter through services_.seen, menu_.in_sight picks the screen and
 * services_.is_at_rest says whether it has settled. MarkedIn then steps the client and returns the
 * request bodies sent meanwhile, while the tests themselves answer or lose each request, so that
 * they decide when a report counts.
 */
#include "api/records/backend_settings.h"
#include "frontend/menu/install.h"
#include "frontend/navigation/main_screen_definition.h"
#include "support/fake_menu.h"

#include "shop_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ShopCTAControllerTest : public ShopViewTest {
 protected:
  ShopCTAControllerTest() {
    // The base fixture's installer is copied into the lambda because install_ is being replaced; a
    // call through the member would run this lambda again without end.
    install_ = [this, install = install_](Installation& game) {
      install(game);
      game.ComponentsOf(InstallMenu);  // the definition of the shop's screen names its tab
      game.Instance(&menu_).As<IScrollSnapper, ITabProvider>();
      game.Single([this]() -> IConfigService* { return &State().config; });
      game.Single([this]() -> IRewardedAdService* { return &State().publisher; });
      game.Single([this]() -> ITamsicApi* { return &State().client.api; });
    };
    Client();
    Configure(R"({"isStoreCTAEnabled":true,"storeCTABatchTime":400})");
    const auto shop = Get<Assets>().Get<MainScreenDefinition>("tables/menuScreens/shop");
    // The shop's screen comes first in the list, so an in_sight of 0 means the shop and 1 means
    // elsewhere.
    menu_.tabs.OnNext({{shop}, {std::make_shared<MainScreenDefinition>()}});
    Show(R"(<object><ShopCTAController shopScreenDefinition="tables/menuScreens/shop"/></object>)");
  }

  void Configure(const std::string& frontend) { State().layers.SetOverrides({R"({"frontend":)" + frontend + '}'}); }
  // What the backend is told within this time.
  std::vector<std::string> MarkedIn(Duration span) {
    Client().StepFor(span);
    std::vector<std::string> bodies;
    // Reading starts at the first request not yet taken, and TakeRequests comes after the loop, so
    // the next call returns only later bodies.
    for (std::size_t i = State().taken; i < State().http.sent.size(); ++i) {
      bodies.push_back(State().http.sent[i].request.body);
    }
    State().TakeRequests();
    return bodies;
  }

  FakeMenu menu_;  // of two screens, of which the shop is the first
};

TEST_F(ShopCTAControllerTest, WhatIsInViewCountsOnceTheMenuRestsOnTheShop) {
  menu_.in_sight.OnNext(1);
  services_.seen.OnNext({"a", "b"});
  EXPECT_THAT(MarkedIn(2s), IsEmpty());
  services_.is_at_rest.OnNext(false);
  menu_.in_sight.OnNext(0);
  EXPECT_THAT(MarkedIn(2s), IsEmpty());
  services_.is_at_rest.OnNext(true);
  EXPECT_THAT(MarkedIn(300ms), IsEmpty());
  // This falls 300 ms into a batch of 400 ms, so both looks go out as one request, with "b" named
  // once.
  services_.seen.OnNext({"b", "c"});
  EXPECT_THAT(MarkedIn(200ms), ElementsAre(R"({"storeItemIds":["a","b","c"]})"));
  services_.seen.OnNext({"a", "c"});
  EXPECT_THAT(MarkedIn(2s), IsEmpty());
}

TEST_F(ShopCTAControllerTest, TheBadgesFollowAndAFailureIsTriedAgainWithTheNextLook) {
  Client().Tolerate("network_error");
  State().repository.SetAdConfig({{{.placement_id = "video"}}});
  services_.seen.OnNext({"pack"});
  MarkedIn(1s);
  State().Last().Lose();
  EXPECT_EQ(services_.refreshes, 0);
  // A lost request leaves the id unmarked, so the same look sends it again.
  services_.seen.OnNext({"pack"});
  EXPECT_THAT(MarkedIn(1s), ElementsAre(R"({"storeItemIds":["pack"]})"));
  State().Last().Answer("");
  EXPECT_EQ(services_.refreshes, 1);
  EXPECT_THAT(State().publisher.calls, IsEmpty());
  // "pack" has been accepted by now and stays out of the body. "video" is the id of an ad
  // placement, which is why the publisher is asked for its placements as well.
  services_.seen.OnNext({"pack", "video"});
  EXPECT_THAT(MarkedIn(1s), ElementsAre(R"({"storeItemIds":["video"]})"));
  State().Last().Answer("");
  EXPECT_EQ(services_.refreshes, 2);
  EXPECT_THAT(State().publisher.calls, ElementsAre("placements"));
}

TEST_F(ShopCTAControllerTest, EachConfigurationHasAWindowOfItsOwn) {
  Configure("{}");
  services_.seen.OnNext({"a"});
  EXPECT_THAT(MarkedIn(2s), IsEmpty());
  // A length of zero or less gives a window of between 900 and 1100 ms. The length doubles as the
  // item id, so each round has an id that was not sent before.
  for (const char* const length : {"0", "-5"}) {
    Configure(Format(R"({"isStoreCTAEnabled":true,"storeCTABatchTime":{0}})", length));
    services_.seen.OnNext({length});
    EXPECT_THAT(MarkedIn(900ms), IsEmpty()) << length;
    EXPECT_THAT(MarkedIn(200ms), testing::SizeIs(1)) << length;
    Configure("{}");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
