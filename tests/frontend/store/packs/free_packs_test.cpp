/*
 * Checks the states of the packs that cost nothing: the one filled by kills, the timed one and the
 * one for a video. Profile, settings, placements and publisher are set through the fixture, and
 * the newest recorded model is compared. Time and events alone have to move a model on, as the
 * tests keep their recordings while the clock runs.
 */
#include "api/records/backend_settings.h"

#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class FreePacksTest : public PacksTest {
 protected:
  void SetPlacement(AdPlacement placement) {
    placement.placement_id = "AD_PACK";
    // Another enabled placement stands first, so the pack has to be found among several and not
    // simply taken from the front.
    repository.SetAdConfig({{{.enabled = true, .placement_id = "AD_GEMS"}, placement}});
  }
};

TEST_F(FreePacksTest, TheKillPackIsFilledOpenedAndRests) {
  using enum KillPackState;
  const struct {
    int kills, offset;
    KillPackState state;
  } cases[] = {{4, -5, Unlocked}, {10, -5, Open}, {12, 60, Locked}, {4, 60, Locked}};
  // The waiting time outweighs the kills: 12 of 10 are still Locked with 60 seconds to go. Once
  // the time is over, 4 kills give Unlocked and 10 give Open.
  for (const auto& [kills, offset, state] : cases) {
    SetProfile(Format(R"("wallet":{"KL":{0}},"timestampOffsets":{"PACK_KILL":{1}})", kills, offset));
    const auto pack = Recording(service_->CreateKillPackModel()).values.back();
    EXPECT_EQ(pack->state, state) << kills << " " << offset;
    EXPECT_EQ(pack->player_kills, kills);
    EXPECT_EQ(pack->target_kills, 10);
  }
  // With no pack on offer there is no target to tell, so the state is Loading and the target 0.
  store_.Offer({});
  const auto pack = Recording(service_->CreateKillPackModel()).values.back();
  EXPECT_EQ(pack->state, Loading);
  EXPECT_EQ(pack->target_kills, 0);
}

TEST_F(FreePacksTest, TheyOpenByThemselvesWhenTheirTimeHasCome) {
  Configure(R"({"freePack":{"isEnabled":true}})");
  SetPlacement({.enabled = true, .location = AdPlacementLocation::Objectives, .next_available_offset = 60});
  publisher.has_video.OnNext(true);
  SetProfile(R"("wallet":{"KL":10},"timestampOffsets":{"PACK_KILL":60,"PACK_TIMED_FREE":60})");
  const Recording kills(service_->CreateKillPackModel());
  const Recording free(service_->CreateFreePackModel()), video(service_->CreateAdFreePackModel());
  // 59 of the 60 seconds: all three are still locked. Two more bring the clock to 61, and they
  // open with no new profile.
  Pass(59s);
  EXPECT_EQ(kills.values.back()->state, KillPackState::Locked);
  EXPECT_EQ(free.values.back()->state, FreePackState::Locked);
  EXPECT_EQ(video.values.back()->state, FreePackState::Locked);
  Pass(2s);
  EXPECT_EQ(kills.values.back()->state, KillPackState::Open);
  EXPECT_EQ(free.values.back()->state, FreePackState::Open);
  EXPECT_EQ(video.values.back()->state, FreePackState::Open);
}

TEST_F(FreePacksTest, ThePackForAVideoNeedsAPlacementAndAVideo) {
  using enum AdPlacementLocation;
  const struct {
    AdPlacement placement;
    bool has_video;
    FreePackState state;
  } cases[] = {{{.enabled = true, .location = Store}, true, FreePackState::Invalid},
               {{.enabled = false, .location = Objectives}, true, FreePackState::Invalid},
               {{.enabled = true, .location = Objectives}, false, FreePackState::Unavailable},
               {{.enabled = true, .location = Objectives}, true, FreePackState::Open}};
  // One recording for all cases, so each case also checks the change from the one before.
  const Recording packs(service_->CreateAdFreePackModel());
  for (const auto& [placement, has_video, state] : cases) {
    SetPlacement(placement);
    publisher.has_video.OnNext(has_video);
    Pass(1s);
    EXPECT_EQ(packs.values.back()->state, state);
    // Without a video the pack is Unavailable but still enabled; a wrong location or a disabled
    // placement makes it Invalid and not enabled.
    EXPECT_EQ(packs.values.back()->enabled, state != FreePackState::Invalid);
  }
  // Works on the model of the last case, the one that is Open.
  packs.values.back()->on_clicked();
  EXPECT_THAT(publisher.calls, ElementsAre("video AD_PACK"));
}

TEST_F(FreePacksTest, AfterAVideoTheMenuWaitsForThePackButNotForEver) {
  SetPlacement({.enabled = true, .location = AdPlacementLocation::Objectives, .pack_asset_id = "PICTURE"});
  const auto is_loading = [this] { return PresentValue(loading_.IsLoading()).value(); };
  // A reward for some other placement neither blocks the menu nor leaves a pressed pack.
  publisher.rewarded.OnNext({.placement_name = "AD_GEMS"});
  EXPECT_FALSE(is_loading());
  EXPECT_FALSE(pressed_pack_->Take());

  publisher.rewarded.OnNext({.placement_name = "AD_PACK"});
  EXPECT_TRUE(is_loading());
  EXPECT_EQ(pressed_pack_->Take().value().picture, "PICTURE");
  // Taking the placements away does not end a wait that has begun; the fetched reward does.
  repository.SetAdConfig({});
  EXPECT_TRUE(is_loading());
  publisher.reward_fetched.OnNext(true);
  EXPECT_FALSE(is_loading());

  SetPlacement({.enabled = true, .location = AdPlacementLocation::Objectives});
  // Comes before the reward and so does not count as its arrival; the wait below ends by the 30
  // seconds alone.
  publisher.reward_fetched.OnNext(false);
  publisher.rewarded.OnNext({.placement_name = "AD_PACK"});
  EXPECT_TRUE(is_loading());
  Pass(30s);
  EXPECT_FALSE(is_loading());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
