/*
 * Walks a player through the page of live events by clicks, and checks what is shown against the
 * saves in the player's profile. Each test enters as one of the local players and moves the world
 * on with server shortcuts. Take passes a shortcut to the server and has the client fetch events
 * and profile again, so that checks on Progress see the new state. Waiting for dialogs, closing
 * them and going through awards is left to the helpers of the base fixture.
 */
#include "api/records/live_event_progress.h"

#include "events_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The page of events, as a player goes through it. Its window is wide, so that all parts can be seen side by side.
class EventListTest : public LiveEventsWalkTest {
 protected:
  void Enter(const char* player) { LiveEventsWalkTest::Enter(player, "tabs/LiveEventScreen", {1440, 810}); }
  // Null if there is no save for the id and also if the save has no campaign, so the tests read it
  // as "has not joined". The pointer leads into the save itself, so ask for it again after a
  // refresh instead of keeping it.
  const LiveEventCampaignSaveData* Progress(const char* id) const {
    const LiveEventSaveData* const save = Profile()->live_events.Find(id);
    return save && save->campaign ? &*save->campaign : nullptr;
  }
};

TEST_F(EventListTest, AMissionPaysTierByTierAndThenExplainsItself) {
  Enter(LocalPlayers::past_tutorial);
  EXPECT_LT(client_->PlaceOf("Old Scars").x, client_->PlaceOf("Sails of Smoke").x) << "All missions are in sight.";
  client_->Click("Darken the Sky");
  SeeAwards();
  // Read after the awards, when equal tiers mean that nothing is left to claim. That is why the
  // second click on the same mission opens its screen.
  const LiveEventMissionSaveData& mission = *Profile()->live_events.Find("mission_volleys")->mission;
  EXPECT_EQ(mission.last_tier_claimed, mission.current_tier);
  client_->Click("Darken the Sky");
  AwaitDialog("MissionScreen");
  EXPECT_TRUE(Shows("Defeat bodyguards and win battles."));
  Close("MissionScreen");
}

TEST_F(EventListTest, ACampaignWhosePrizesAreAllClaimedIsTickedAndGoesOn) {
  Enter(LocalPlayers::clanless);
  client_->Click("Sails of Smoke");
  AwaitDialog("CampaignScreen");
  Close("CampaignScreen");
  // Nine shortcuts go to the server alone and the tenth goes through Take, so ten are taken with a
  // single refresh.
  for (int wins = 1; wins < 10; ++wins) Server().Take(Shortcut::GiveVictories);
  Take(Shortcut::GiveVictories);
  EXPECT_FALSE(client_->IsShown("milestonesClaimed"));
  const Recording claim(client_->Get<ITamsicApi>().LiveEvents().ClaimMilestonePrizes("campaign_smoke", {}));
  Await([&] { return claim.HasEnded(); });
  const Recording profile(client_->Get<GameStateRepository>().RefreshPlayerProfile());
  SeeAwards();
  EXPECT_TRUE(client_->IsShown("milestonesClaimed"));
  EXPECT_TRUE(client_->IsUsable("Continue"));
}

TEST_F(EventListTest, AnExplorationLeadsOnFromStageToStage) {
  Enter(LocalPlayers::clanless);
  EXPECT_TRUE(Shows("Ends in"));
  EXPECT_FALSE(client_->IsUsable("Wax Hollow"));
  client_->Click("Whistling Gap");
  AwaitDialog("CampaignScreen");
  Close("CampaignScreen");
  ASSERT_TRUE(Progress("road_salt_1"));

  for (int wins = 0; wins < 3; ++wins) Take(Shortcut::GiveVictories);
  EXPECT_TRUE(client_->IsUsable("Wax Hollow"));
  client_->Click("Wax Hollow");
  AwaitDialog("CampaignScreen");
  Close("CampaignScreen");
  EXPECT_TRUE(Progress("road_salt_2"));

  Take(Shortcut::EndEvents);
  EXPECT_FALSE(client_->IsUsable("Pilgrim's End"));
  // One click on the first stage brings the awards of both stages that were joined.
  client_->Click("Whistling Gap");
  SeeAwards();
  EXPECT_TRUE(Progress("road_salt_1")->prize_collected);
  EXPECT_TRUE(Progress("road_salt_2")->prize_collected);
}

TEST_F(EventListTest, WhoeverCannotJoinReadsWhyAndMayTryAgain) {
  Enter(LocalPlayers::clanless);
  client_->Tolerate("RequestException");
  {
    // With times = 1 the fault answers a single request to enter, so the second click below can
    // get through.
    const Subscription fault = SwitchOn({.kind = Fault::Error, .path = "/enter", .times = 1, .code = "stage_locked"});
    client_->Click("Sails of Smoke");
    Await([&] { return Shows("Complete the stage before this one first."); });
    client_->StepFor(1s);
  }
  EXPECT_FALSE(Progress("campaign_smoke"));
  client_->Back();
  client_->StepFor(2s);
  client_->Click("Sails of Smoke");
  AwaitDialog("CampaignScreen");
  EXPECT_TRUE(Progress("campaign_smoke"));
}

TEST_F(EventListTest, WhatHasExpiredIsDismissed) {
  Enter(LocalPlayers::past_tutorial);
  Take(Shortcut::EndEvents);
  Take(Shortcut::ExpireEvents);
  // Expiry alone leaves the event on the page. It goes once the player has clicked it.
  client_->Click("Sails of Smoke");
  Await([&] { return !client_->IsShown("Sails of Smoke"); });
}

}  // namespace
}  // namespace OrvikGames::Tamsic
