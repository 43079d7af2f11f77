/*
 * Checks what the player is shown of campaigns, seasons and battle passes, from the first prize to
 * the report at the end. Tests on LiveEventsTest hand made-up events to the game state repository,
 * refresh the profile and look at the dialogs that follow. Those on LiveEventsWalkTest click their
 * way through the menu instead and use shortcuts to end events, skip weeks or give trophies.
 * Results are read from the screen or from the saved profile, after enough steps for the dialogs
 * to settle.
 */
#include "api/i_live_events_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_events.h"
#include "engine/animation/animation.h"
#include "engine/scene/scene_object.h"
#include "engine/text/guid.h"
#include "frontend/contracts/i_live_event_service.h"

#include "events_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// An award for the winner, which tests copy and alter in the fields they care about. Positions
// count from zero, so 0 appears as "Place 1", and the score of 1250 appears as "1,250".
AwardItemsEvent Result() {
  AwardItemsEvent award;
  award.tournament_id = "smoke";
  award.tournament_name = "Sails of Smoke";
  award.tournament_position = 0;
  award.tournament_score = 1250;
  award.tournament_prize_summary = {{RewardType::Currency, CurrencyIds::gems, 30}};
  return award;
}

class LiveEventsTest : public LiveEventsWalkTest {
 protected:
  // Hides the Enter of the base fixture, which also takes a tab. The tests on LiveEventsWalkTest
  // below still call that one.
  void Enter(const std::string& player) {
    LaunchIntoMenu({.player = player});
    client_->SetWindowSize({540, 960});
    client_->StepFor(2s);
  }

  // As if the next profile told of it. The menu has time to show that.
  template <class Kind>
  void Tell(Kind event) {
    // The type comes from the static type of the argument, so callers need not set it. The event
    // is a copy, and the caller can tell the same one again under a new id.
    event.event_type = Kind::tag;
    event.id = NewGuid();  // the process remembers what it has shown, also for the next test
    GameStateRepository& repository = client_->Get<GameStateRepository>();
    repository.AddSyntheticEvent(std::make_shared<Kind>(event));
    // The event has to be in the repository before this refresh, which carries it to the
    // listeners.
    const Recording profile(repository.RefreshPlayerProfile());
    Await([&] { return profile.is_completed; });
    client_->StepFor(3s);
  }
  // Shows one award and compares the visible parts of the clan's half, listed in the fixed order
  // below with a space after each: all but the overlay give "rank score rewards ". It closes the
  // report again, so that calls can follow one another.
  void ExpectReport(bool has_clan_leaderboard, std::optional<int> clan_position, const std::string& shown_of_clan) {
    AwardItemsEvent award = Result();
    award.has_clan_leaderboard = has_clan_leaderboard;
    // One number serves as both position and score. Without it the clan has neither, and no prizes
    // either.
    award.clan_tournament_position = award.clan_tournament_score = clan_position;
    if (clan_position) award.clan_tournament_prize_summary = award.tournament_prize_summary;
    Tell(award);
    ASSERT_TRUE(client_->IsShown("CampaignReport"));
    EXPECT_EQ(client_->TextOf("campaignTitle"), "Sails of Smoke");
    EXPECT_EQ(client_->TextOf("medal/rank"), "Place 1");
    EXPECT_EQ(client_->TextOf("own/score"), "1,250");
    std::string shown;
    for (const char* const part : {"rank", "score", "rewards", "joinClanOverlay"}) {
      if (client_->IsShown(Format("CampaignReport/clan/{0}", part))) shown += std::string(part) + ' ';
    }
    EXPECT_EQ(shown, shown_of_clan);
    client_->Click("closeButton");
    client_->StepFor(1s);
    EXPECT_FALSE(client_->IsShown("CampaignReport"));
  }
};

TEST_F(LiveEventsTest, ACampaignReportTellsOfThePlayerAndOfHisClan) {
  Enter(LocalPlayers::past_tutorial);
  // The clan has a leaderboard but the award names no place for it, so its half stays empty.
  // Compare the player without a clan below, who gets the overlay in the same case.
  ExpectReport(/*has_clan_leaderboard=*/true, {}, "");
  ExpectReport(/*has_clan_leaderboard=*/true, 4, "rank score rewards ");
}

TEST_F(LiveEventsTest, OnlyThePlacesOfHonourAreCelebratedEachAnew) {
  Enter(LocalPlayers::past_tutorial);
  int celebrations = 0;
  const auto tell = [&](int position) {
    AwardItemsEvent award = Result();
    award.tournament_position = position;
    Tell(award);
    ASSERT_TRUE(client_->IsShown("CampaignReport"));
    // Positions 0, 1 and 2 are the places of honour: tell(2) is third place and has the laurel,
    // tell(3) is fourth and has not.
    EXPECT_EQ(client_->IsShown("laurel"), position < 3);
    // By now the celebration is over, and it must have left the medal at its natural size.
    EXPECT_EQ(client_->Find("CampaignReport/medal").GetPlacement().scale.x, 1);
    EXPECT_THAT(client_->CrampedTexts(), testing::IsEmpty());
    // Set after Tell has waited, this handler misses the celebration of its own report and counts
    // that of a later one. After tell(2) the count is therefore 0, the fourth place adds nothing,
    // and the win at tell(0) is counted by a handler from an earlier call, which makes 1.
    client_->Find("CampaignReport/result").GetComponent<Animation>()->OnFinished() = [&](const Clip&) {
      ++celebrations;
    };
    client_->Back();
    client_->StepFor(1s);
  };
  tell(2);
  EXPECT_EQ(celebrations, 0) << "It was over before anybody counted.";
  tell(3);
  EXPECT_EQ(celebrations, 0);
  tell(0);
  EXPECT_EQ(celebrations, 1);
}

TEST_F(LiveEventsTest, WhoeverHasNoClanIsToldWhatHeMisses) {
  Enter(LocalPlayers::clanless);
  ExpectReport(/*has_clan_leaderboard=*/true, {}, "joinClanOverlay ");
  // Without a clan leaderboard there is nothing to miss, so the overlay stays away as well.
  ExpectReport(/*has_clan_leaderboard=*/false, {}, "");
  // He has left it since.
  ExpectReport(/*has_clan_leaderboard=*/true, 4, "rank score rewards ");
}

TEST_F(LiveEventsTest, OnlyACampaignThatHasAPlaceIsReported) {
  Enter(LocalPlayers::past_tutorial);
  AwardItemsEvent without_place = Result(), mission = Result(), season = Result();
  // A negative position stands for no place at all; 0 would be the winner.
  without_place.tournament_position = -1;
  mission.live_event_type = LiveEventType::Mission;
  season.live_event_type = LiveEventType::Season;
  // Gives the season rewards to show, so that the missing SeasonRewards dialog is not merely due
  // to an empty award.
  season.rewards.emplace();
  for (const AwardItemsEvent& award : {without_place, mission, season}) {
    Tell(award);
    EXPECT_FALSE(client_->IsShown("CampaignReport") || client_->IsShown("SeasonRewards"));
  }
}

TEST_F(LiveEventsTest, WhatALostConnectionHeldBackAtTheLaunchComesWithTheNextTry) {
  LaunchAndHold({.player = LocalPlayers::past_tutorial});
  client_->Tolerate("RequestException");
  // Switched on before the launch goes on, so that the leaderboards are refused while the menu
  // loads. The player must still reach it, with a waiting text in place of an error.
  Subscription fault = SwitchOn({.kind = Fault::Refused, .path = "/leaderboards"});
  Reach("To war");
  TurnTo(BattleMode::Ranked);
  EXPECT_TRUE(Shows("The heralds are on their way…"));
  EXPECT_FALSE(Shows("No connection"));
  // Assigning an empty subscription ends the fault. Nothing is clicked before the wait below, so
  // the client has to try again by itself.
  fault = {};
  Await([&] { return !Shows("The heralds are on their way…"); });
  client_->Click("tabs/LiveEventScreen");
  Await([&] { return Shows("Sails of Smoke"); });
}

TEST_F(LiveEventsTest, TrophiesAreHandedToWhoeverPlaysThem) {
  Enter(LocalPlayers::past_tutorial);
  ILiveEventService& events = client_->Get<ILiveEventService>();
  std::string played;
  // Makes a handler that writes down its word and the change of trophies. The word is captured by
  // value, because the handler outlives this call, and the text by reference.
  const auto note = [&played](const char* what) {
    return [&played, what](Shared<const TrophiesAwardedEvent> event) -> Routine {
      played += what + ToText(event->trophy_delta);
      return {};
    };
  };
  const auto fight_for = [&](int trophies) {
    TrophiesAwardedEvent event;
    event.trophy_delta = trophies;
    Tell(event);
  };
  // No handler is set yet. This event must not be kept for the handlers set next, so no 5 appears
  // in the result.
  fight_for(5);
  events.SetTrophiesAwardedHandler(note("won "));
  events.SetTrophiesRemovedHandler(note(" lost "));
  // 30 goes to the first handler and gives "won 30", 0 goes to neither, and -7 goes to the second
  // and gives " lost -7".
  for (const int trophies : {30, 0, -7}) fight_for(trophies);
  EXPECT_EQ(played, "won 30 lost -7");
}

TEST_F(LiveEventsWalkTest, ACampaignIsFoughtClaimedAndReported) {
  // Reads the profile afresh at each call, so numbers from before a step must be stored to be
  // compared with those after it.
  const auto save = [&] { return Profile()->live_events.Find("campaign_smoke")->campaign.value(); };
  Enter(LocalPlayers::past_tutorial, "tabs/LiveEventScreen");
  client_->Click("Sails of Smoke");
  AwaitDialog("CampaignScreen");
  EXPECT_EQ(client_->TextOf("leaderboardButton/placeText"), "Top 32%");
  const int claimed = save().milestone_prizes_claimed;
  client_->Click("Take it");
  SeeAwards();
  EXPECT_EQ(save().milestone_prizes_claimed, claimed + 1);

  const int energy = save().current_energy, wins = save().num_wins;
  client_->Click("CampaignScreen/warButton");
  client_->StepFor(2s);
  client_->Click("deployButton");
  ReachBattle();
  // Leaves the first battle unfinished. Energy and wins were noted before it, so the checks
  // further down say that this battle and the won one together cost one energy and bring one win.
  client_->Get<IBattleService>().Disconnect();
  Reach("Sails of Smoke");
  WinCampaignBattle("campaign_smoke");
  EXPECT_EQ(client_->TextOf("vpCount"), "+15");
  client_->Click("onwardsButton");
  Reach("Sails of Smoke");
  EXPECT_EQ(save().current_energy, energy - 1);
  EXPECT_EQ(save().num_wins, wins + 1);
  client_->Click("Sails of Smoke");
  Await([&] { return client_->IsShown("CampaignScreen") && Shows("Take it"); });

  Enter(LocalPlayers::past_tutorial, "tabs/LiveEventScreen");
  // Once the campaign has ended, the same click opens its report instead of the campaign screen.
  Take(Shortcut::EndEvents);
  client_->Click("Sails of Smoke");
  AwaitDialog("CampaignReport");
  EXPECT_TRUE(client_->IsShown("CampaignReport/clan/rank"));
  SeeAwards();
  EXPECT_TRUE(save().prize_collected);
  EXPECT_FALSE(client_->IsShown("CampaignReport"));
}

TEST_F(LiveEventsWalkTest, AnEndThatComesEarlyLeadsBackToTheEvents) {
  Enter(LocalPlayers::past_tutorial, "tabs/LiveEventScreen");
  client_->Click("Sails of Smoke");
  AwaitDialog("CampaignScreen");
  // A prize is still unclaimed here, and yet the screen closes when the events end. The battle
  // pass in the next test behaves differently and stays until its rewards are taken.
  ASSERT_TRUE(Shows("Take it"));
  Take(Shortcut::EndEvents);
  EXPECT_FALSE(client_->IsShown("CampaignScreen"));
}

TEST_F(LiveEventsWalkTest, AnOpenPassIsFollowedByTheNext) {
  Enter(LocalPlayers::past_tutorial, "tabs/MainBattleControl");
  client_->Click("battlepass");
  SeeAwards();  // of the last one, which has ended
  client_->Click("battlepass");
  AwaitDialog("BattlepassScreen");
  client_->Tolerate("session-expired");
  // Skips past the end of the pass while its screen is open.
  for (int week = 0; week < 4; ++week) Take(Shortcut::SkipWeek);
  EXPECT_EQ(client_->TextOf("BattlepassScreen/title"), "Path of Embers") << "It still has rewards in it.";
  EXPECT_TRUE(client_->IsShown("overText"));
  // Taking what is left releases the old pass, and the same screen turns to the next one.
  client_->Click("claimAllButton");
  SeeAwards();
  EXPECT_EQ(client_->TextOf("BattlepassScreen/title"), "The Turning Tide");
  EXPECT_FALSE(client_->IsShown("overText"));
}

TEST_F(LiveEventsWalkTest, AStageOfASeasonPaysOnce) {
  Enter(LocalPlayers::clanless, "tabs/MainBattleControl");
  TurnTo(BattleMode::Ranked);
  client_->Click("warButton");
  client_->StepFor(3s);
  EXPECT_EQ(client_->TextOf("rankedSummary/trophyCountText"), "0");
  Take(Shortcut::GiveTrophies);
  client_->Click("rankedSummary/arenaButton");
  client_->StepFor(3s);
  // The button of a stage lies below the trophies that it asks for.
  const auto press_stage = [&] { client_->ClickAt(client_->PlaceOf("200") - Vec2{0, 39}); };
  // Vertical positions grow upwards, which is why the button below is reached by subtracting. The
  // place is looked up again at each press, as the list may have moved.
  press_stage();
  SeeAwards();
  EXPECT_TRUE(Shows("Claimed"));
  // The second press hits the claimed stage and must not open the award dialog again.
  press_stage();
  client_->StepFor(3s);
  EXPECT_FALSE(client_->IsShown("Gacha"));
  EXPECT_TRUE(Shows("Claim")) << "The others wait.";
}

TEST_F(LiveEventsWalkTest, TheBattlePassPaysOneRewardOrAllAndSellsItsTrack) {
  Enter(LocalPlayers::past_tutorial, "tabs/MainBattleControl");
  client_->Click("battlepass");
  SeeAwards();  // of the last one, which has ended
  client_->Click("battlepass");
  client_->StepFor(2s);
  client_->ClickAt(client_->PlaceOf("x100"));
  SeeAwards();
  EXPECT_TRUE(Shows("Claimed"));

  client_->Click("activateButton");
  client_->StepFor(2s);
  {
    // The fault refuses a single purchase and ends with this block, so the second press on the
    // same button goes through.
    const Subscription fault = SwitchOn({.kind = Fault::Refused, .path = "/buy", .times = 1});
    client_->Click("BattlepassUpsellPopup/purchaseButton");
    DismissError("No connection");
  }
  client_->StepFor(3s);
  client_->Click("BattlepassUpsellPopup/purchaseButton");  // which has come back
  AwaitDialog("Gacha");
  SeeAwards();
  EXPECT_TRUE(client_->IsShown("battlepassActive"));
  EXPECT_FALSE(client_->IsShown("BattlepassUpsellPopup"));
  EXPECT_TRUE(Shows("Claim"));
  client_->Click("claimAllButton");
  SeeAwards();
  // This relies on Shows comparing whole texts, since "Claimed" begins with the same letters.
  EXPECT_FALSE(Shows("Claim"));
}

TEST_F(LiveEventsWalkTest, TheBattlePassTakesItsOfferAlong) {
  Enter(LocalPlayers::clanless, "tabs/MainBattleControl");
  client_->Click("battlepass");
  client_->StepFor(1s);
  client_->Click("activateButton");
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("BattlepassUpsellPopup"));
  // The offer lies over the pass, and the end of the events has to close both.
  Take(Shortcut::EndEvents);
  EXPECT_FALSE(client_->IsShown("BattlepassUpsellPopup"));
  EXPECT_FALSE(client_->IsShown("BattlepassScreen"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
