/*
 * Checks when the first profile or a refresh starts the publisher's services, and that their
 * failures hold up neither the launch nor the player.
 */
#include "startup/player_profile_cache.h"

#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using PlayerProfileCacheTest = GameStateTest;

TEST_F(PlayerProfileCacheTest, OnlyTheFirstProfileOrARefreshStartsTheServicesThatNeedThePlayer) {
  const auto profile = ProfileWith(R"("zentarCredentials":{"platformUserId":"p","password":"secret"})");
  profile->id = "me";
  PlayerProfileCache cache;
  services.Inject(cache);

  cache.InitialiseServices(*profile, false);
  EXPECT_TRUE(Recording(repository.WhenInitComplete(InitFlags::ServerProfile)).is_completed);
  Last().Answer(R"({"appId":"app"})");
  cache.InitialiseServices(*profile, false);
  // The ads start only after the answer that names the app. The second call with the same profile
  // adds nothing, and the exchange empties the list for the next part.
  EXPECT_THAT(std::exchange(publisher.calls, {}), ElementsAre("login p", "attributes", "ads app me p False"));

  cache.InitialiseServices(*profile, true);
  // The refresh repeats the login and the attributes, but without an app id no ads start, and the
  // refusal is logged instead of reported.
  Last().Refuse("no_ads");
  EXPECT_THAT(publisher.calls, ElementsAre("login p", "attributes"));
  EXPECT_THAT(client.log.Take(), ElementsAre(HasSubstr("no_ads")));
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(PlayerProfileCacheTest, NobodyIsKeptOutByThePublishersLibrary) {
  PlayerProfileCache cache;
  services.Inject(cache);
  publisher.is_out_of_order = true;
  cache.InitialiseServices(*ProfileWith(), false);
  EXPECT_TRUE(Recording(repository.WhenInitComplete(InitFlags::ServerProfile)).is_completed);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
