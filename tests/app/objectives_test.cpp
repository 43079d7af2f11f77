/*
 * Checks the objectives screen and the packs on it, the free one and the one for a video. The
 * fixture enters the menu as a chosen player and opens the screen; the tests then press, cause
 * network faults, or let time pass in long strides. Results are read from three sides: the
 * controls, the player's profile and the reports that reached the server.
 */
#include "api/records/player_events.h"
#include "engine/loop/clock.h"
#include "engine/text/guid.h"
#include "foundation/types/constants.h"
#include "frontend/store/packs/gacha_models.h"

#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class ObjectivesWalkTest : public PacksWalkTest {
 protected:
  void EnterScreen(const std::string& player) {
    Enter(player);
    Open();
  }
  void Open() {
    client_->Click("Objectives");
    Await([&] { return client_->IsShown("ObjectivesScreen"); });
    client_->StepFor(1s);
  }
  int Experience() const { return Profile()->GetCurrency(CurrencyIds::xp); }
};

TEST_F(ObjectivesWalkTest, WhatIsClaimedRaisesTheRankAndTheNextObjectiveComesInItsTime) {
  Enter(LocalPlayers::past_tutorial);
  EXPECT_TRUE(client_->IsShown("objectivesNotification"));
  Open();
  const int experience = Experience();
  const std::string progress = client_->TextOf("ObjectivesScreen/rankProgress/progressText");

  client_->Click("claimButton");
  Await([&] { return client_->IsShown("ObjectivesScreen/xpReward"); });
  EXPECT_FALSE(client_->IsShown("claimButton"));
  // Pressed again until the button goes, so one click that comes too early does no harm.
  Press("refreshButton", [&] { return !client_->IsShown("refreshButton"); });
  // The text on the screen and the profile are awaited one by one, as either may change first.
  Await([&] { return client_->TextOf("ObjectivesScreen/rankProgress/progressText") != progress; });
  Await([&] { return Experience() > experience; });

  // Ends the wait for the next objective at once, which brings the refresh button back and, in the
  // menu, the notification.
  Server().Take(Shortcut::EndWaits);
  Await([&] { return client_->IsShown("refreshButton"); });
  client_->Back();
  Await([&] { return !client_->IsShown("ObjectivesScreen"); });
  EXPECT_TRUE(client_->IsShown("objectivesNotification"));
}

TEST_F(ObjectivesWalkTest, ANewRankIsNotKeptWaitingByTheScreen) {
  EnterScreen(LocalPlayers::past_tutorial);
  const auto rank_up = std::make_shared<RankUpEvent>();
  rank_up->rank = 5;
  rank_up->id = NewGuid();  // the process remembers what it has shown, also for the next test
  // Goes straight into the client's repository; the server has given no rank. The event alone must
  // bring up the new screen in place of the open one.
  client_->Get<GameStateRepository>().AddSyntheticEvent(rank_up);
  Await([&] { return client_->IsShown("RankUp"); });
  EXPECT_FALSE(client_->IsShown("ObjectivesScreen"));
}

// --- The packs that come again

TEST_F(ObjectivesWalkTest, AFreePackSaysWhatCanBeDone) {
  EnterScreen(LocalPlayers::clanless);
  const Instant now = client_->Get<Clock>().Now();
  // Only the countdown differs between the two locked cases: an hour ahead it is shown, an hour
  // past it is not, though the pack stays idle in both.
  Expect<FreePackModel>("freePack", {{{FreePackState::Open, {}, true}, "usable readySign"},
                                     {{FreePackState::Locked, now + 1h, true}, "idle countdown"},
                                     {{FreePackState::Locked, now - 1h, true}, "idle"},
                                     {{FreePackState::Unavailable, {}, true}, "idle away"}});
}

TEST_F(ObjectivesWalkTest, ThePackForAVideoWaitsOnlyWhenTheVideoHasPaid) {
  EnterScreen(LocalPlayers::clanless);
  const auto watch = [&] {
    client_->Click("adFreePack");
    client_->StepFor(1s);
  };
  // Left before its end, this first video earns nothing, so the pack must stay usable.
  watch();
  client_->Click("leaveButton");
  client_->StepFor(2s);
  {
    // The fault lasts as long as this block, so the third video is paid for.
    const Subscription refusal = SwitchOn({.kind = Fault::Error, .path = "/watched"});
    watch();
    Wait(25s);  // the menu waits for the reward, but not for ever
  }
  EXPECT_TRUE(client_->IsUsable("adFreePack"));
  EXPECT_FALSE(client_->IsShown("Gacha"));

  watch();
  SeeAllCards();
  client_->StepFor(2s);
  EXPECT_FALSE(client_->IsUsable("adFreePack"));
  Wait(60s);
  EXPECT_TRUE(client_->IsUsable("adFreePack"));
}

TEST_F(ObjectivesWalkTest, TheFreePackComesAgainInItsTime) {
  EnterScreen(LocalPlayers::clanless);
  // Take loses one answer to the purchase and still expects a single pack, then the countdown; a
  // minute later the pack is free again.
  Take("freePack", Fault::CutOff);
  Wait(60s);
  EXPECT_TRUE(client_->IsUsable("freePack"));
}

TEST_F(ObjectivesWalkTest, AVideoPaysOnceWhateverTheNetworkDoes) {
  EnterScreen(LocalPlayers::past_tutorial);
  const auto can_watch = [&] { return client_->IsUsable("adFreePack") && client_->IsShown("adFreePack/readySign"); };
  for (const Fault::Kind kind : {Fault::CutOff, Fault::Refused}) {
    // Strikes only once, so a repeated request gets through. The exact count of cards below would
    // show a reward that was lost as well as one given twice.
    const Subscription fault = SwitchOn({.kind = kind, .path = "/watched", .times = 1});
    const int cards = Cards();
    client_->Click("adFreePack");
    SeeAllCards();
    client_->StepFor(5s);
    EXPECT_EQ(Cards(), cards + 5 + 1) << "one of them for the clan's dedication";
    EXPECT_FALSE(client_->IsShown("Gacha") || can_watch());

    Wait(60s);
    Await(can_watch);
  }
}

TEST_F(ObjectivesWalkTest, TheBackendLearnsHowLongThePlayerHasWaited) {
  EnterScreen(LocalPlayers::past_tutorial);
  client_->Click("adFreePack");
  SeeAllCards();
  const auto waits = [&] {
    std::vector<std::string> actions;
    for (const auto& report : Server().ReportsTo("/players/v2/me/track")) {
      Json event = report.contents;
      // Other events are tracked at the same address, so only those that report a duration are
      // kept.
      if (*event["eventId"].AsText() == "action_duration") actions.push_back(*event["payload"]["action"].AsText());
    }
    return actions;
  };
  // Waits for two reports; the comparison then asks for exactly these, the login first.
  Await([&] { return waits().size() >= 2; });
  EXPECT_THAT(waits(), testing::ElementsAre("LogIn", "AdReward"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
