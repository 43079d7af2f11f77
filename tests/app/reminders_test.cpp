/*
 * Checks which notifications are planned for the player, and that visiting the community earns
 * gems. Pending() turns the planned ones into sorted names, which the tests compare as lists. The
 * planning happens while the game runs, so the tests step until the expected state is reached
 * instead of checking right after the launch.
 */
#include "engine/device/lifecycle.h"
#include "frontend/community/i_community_service.h"
#include "frontend/reminders/i_local_notifications_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsSupersetOf;

// What calls the player back into the game, and what leads him out of it.
class RemindersWalkTest : public GameTest {
 protected:
  std::vector<std::string> Pending() const {
    std::vector<std::string> names;
    for (const PendingNotification& pending : client_->Get<ILocalNotificationsService>().PendingNotifications()) {
      names.push_back(NameOf(pending.id));
    }
    // Sorting lets two lists be compared whatever order the service gives them in.
    std::ranges::sort(names);
    return names;
  }
};

TEST_F(RemindersWalkTest, WhatThePlayerWaitsForIsKnownAgainAfterANewStart) {
  LaunchIntoMenu();
  const std::vector<std::string> awaited = {"CampaignEndingSoon", "CampaignStarted", "GachaSlotReady",
                                            "ObjectivesReady"};
  // Others may be planned too, so the four awaited names need only be among them. After the second
  // launch, the whole list must match.
  client_->StepUntil([&] { return testing::Matches(IsSupersetOf(awaited))(Pending()); });
  const std::vector<std::string> before = Pending();
  LaunchIntoMenu();
  client_->StepUntil([&] { return Pending() == before; });
}

TEST_F(RemindersWalkTest, DevelopersSeeWhatIsPlannedAndAddToIt) {
  LaunchIntoMenu();
  client_->SetWindowSize({500, 900});
  ToggleCheats();
  ClickCheat("+##Notifications");
  // The game's own plans are cleared first, so that exactly the two test entries remain.
  ClickCheat("Cancel All");
  ClickCheat("10 Seconds Since closed!");
  ClickCheat("1 Min Test");
  EXPECT_THAT(Pending(), testing::ElementsAre("Test_00", "Test_01"));
  client_->Get<Lifecycle>().SetFocused(false);
  // Eleven seconds without focus pass the ten-second notification but not the one-minute one.
  client_->StepFor(11s);
  EXPECT_EQ(Logged("Notification 10001: After closed!"), 1);
}

TEST_F(RemindersWalkTest, AVisitToThePlacesOfThePlayersPaysOnce) {
  LaunchIntoMenu();
  DeclineOffer();
  const int gems = Profile()->GetCurrency("GM");
  client_->Get<ICommunityService>().ShowCommunityScreen();
  client_->StepUntil([&] { return client_->IsShown("CommunityScreen") && client_->IsUsable("discordButton"); });
  client_->Click("discordButton");
  client_->StepUntil([&] { return Profile()->GetCurrency("GM") == gems + 10; });
  EXPECT_EQ(Logged("Would open https://tamsic.example/discord"), 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
