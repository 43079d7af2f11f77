#include "api/records/live_event_progress.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The page of events, as a player goes through it. Its window is wide, so that all parts can be seen side by side.
class EventListTest : public GameTest {
 protected:
  void Enter(const char* player) {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}}, .player = player});
    client_->SetWindowSize({1440, 810});
    client_->StepFor(3s);
    DeclineOffer();
    client_->Click("tabs/LiveEventScreen");
    client_->StepFor(3s);
  }

  void Leave(const char* dialog) {
    client_->Back();
    client_->StepUntil([&] { return !client_->IsShown(dialog); }, 30s);
    client_->StepFor(1s);
  }
  void Await(const std::function<bool()>& condition) { client_->StepUntil(condition, 30s); }
  void AwaitCampaign() {
    Await([&] { return client_->IsShown("CampaignScreen"); });
    client_->StepFor(1s);
  }
  // Until the page can be pressed again.
  void SeeAllRewards(const char* tile) {
    client_->StepFor(3s);
    for (int presses = 0; presses < 30 && !IsOnTop(tile); ++presses) {
      for (const char* const button : {"Skip", "Onwards"}) {
        if (client_->IsShown(button)) client_->Click(button);
        client_->StepFor(2s);
      }
    }
  }
  bool IsOnTop(const char* tile) const { return client_->IsShown(tile) && !client_->IsShown("Onwards"); }

  void Take(Shortcut shortcut) {
    client_->Get<LocalCluster>().GetServer().GetBackend().Take(shortcut);
    client_->SetFocused(false);
    client_->SetFocused(true);
    client_->StepFor(3s);
  }
  const LiveEventCampaignSaveData* Progress(const char* id) const {
    const LiveEventSaveData* const save = Profile()->live_events.Find(id);
    return save && save->campaign ? &*save->campaign : nullptr;
  }
};

TEST_F(EventListTest, AMissionPaysTierByTierAndThenExplainsItself) {
  Enter(LocalPlayers::past_tutorial);
  client_->Click("Darken the Sky");
  SeeAllRewards("Darken the Sky");
  const LiveEventMissionSaveData& mission = *Profile()->live_events.Find("mission_volleys")->mission;
  EXPECT_EQ(mission.last_tier_claimed, mission.current_tier);
  client_->Click("Darken the Sky");
  Await([&] { return client_->IsShown("MissionScreen"); });
  client_->StepFor(1s);
  EXPECT_TRUE(Shows("Defeat bodyguards and win battles."));
  Leave("MissionScreen");
}

TEST_F(EventListTest, AnExplorationLeadsOnFromStageToStage) {
  Enter(LocalPlayers::clanless);
  EXPECT_TRUE(Shows("Ends in"));
  EXPECT_FALSE(client_->IsUsable("Wax Hollow"));
  client_->Click("Whistling Gap");
  AwaitCampaign();
  Leave("CampaignScreen");
  ASSERT_TRUE(Progress("road_salt_1"));

  for (int wins = 0; wins < 3; ++wins) Take(Shortcut::GiveVictories);
  EXPECT_TRUE(client_->IsUsable("Wax Hollow"));
  client_->Click("Wax Hollow");
  AwaitCampaign();
  Leave("CampaignScreen");
  EXPECT_TRUE(Progress("road_salt_2"));

  Take(Shortcut::EndEvents);
  EXPECT_FALSE(client_->IsUsable("Pilgrim's End"));
  client_->Click("Whistling Gap");
  SeeAllRewards("Whistling Gap");
  EXPECT_TRUE(Progress("road_salt_1")->prize_collected);
  EXPECT_TRUE(Progress("road_salt_2")->prize_collected);
}

TEST_F(EventListTest, WhoeverCannotJoinReadsWhyAndMayTryAgain) {
  Enter(LocalPlayers::clanless);
  client_->Tolerate("RequestException");
  {
    const Subscription fault = SwitchOn({.kind = Fault::Error, .path = "/enter", .times = 1, .code = "stage_locked"});
    client_->Click("Sails of Smoke");
    Await([&] { return Shows("Complete the stage before this one first."); });
    client_->StepFor(1s);
  }
  EXPECT_FALSE(Progress("campaign_smoke"));
  client_->Back();
  client_->StepFor(2s);
  client_->Click("Sails of Smoke");
  AwaitCampaign();
  EXPECT_TRUE(Progress("campaign_smoke"));
}

TEST_F(EventListTest, WhatHasExpiredIsDismissed) {
  Enter(LocalPlayers::past_tutorial);
  Take(Shortcut::EndEvents);
  Take(Shortcut::ExpireEvents);
  client_->Click("Sails of Smoke");
  Await([&] { return !client_->IsShown("Sails of Smoke"); });
}

}  // namespace
}  // namespace OrvikGames::Tamsic
