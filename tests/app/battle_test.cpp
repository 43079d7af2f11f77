/*
 * Plays battles from the menu to the field and back, against a server that the test can reach
 * into. The tests of PlayedBattleTest run twice, with legacy battles and without, while the last
 * two run once on the plain fixture. Between them they restart the client, cut its connection,
 * refuse its join or give up, and then check where the player finds himself. A battle outlives the
 * client that showed it, and the comparisons across a restart rest on that.
 */
#include <thread>

#include <gmock/gmock.h>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"

#include "battle_walk_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::HasSubstr;

class PlayedBattleTest : public BattleWalkTest, public testing::WithParamInterface<bool> {
 protected:
  // Tests with the parameter restart through here, since a plain Launch would not pass on which
  // kind of battle is meant.
  void Relaunch() { Launch({.legacy_battles = GetParam()}); }

  // Ends at the first choice that is not part of a conversation, so tests can count their own
  // choices from there.
  void BeginBattle() {
    Relaunch();
    Reach("To war");
    GoToBattle();
    AwaitChoice();
    while (IsSpokenTo()) Choose();
  }

  int Kills() const {
    // Subscribes anew at each call and takes the first value, so the profile has to be there at
    // once; the call does not wait for it.
    return Recording(client_->Get<GameStateRepository>().PlayerProfile()).values.at(0)->GetCurrency("KL");
  }
};
// The prefix is left empty and the parameter is named, so a test ends in /Legacy or /Present and
// not in a number.
INSTANTIATE_TEST_SUITE_P(, PlayedBattleTest, testing::Bool(),
                         [](auto& info) { return info.param ? "Legacy" : "Present"; });

TEST_P(PlayedBattleTest, ItIsPlayedToItsEndAcrossARestartAndItsKillsReachTheMenu) {
  BeginBattle();
  EXPECT_EQ(client_->Get<IBattleService>().UseLegacyInput(), GetParam());
  // Taken before any kill is made, for comparison with the balance in the menu.
  const int kills = Kills();
  for (int choice = 0; choice < 5; ++choice) Choose();
  // The texts on the screen stand for the state of the field. After the restart they must be the
  // same and in the same order.
  const std::vector<std::string> field = client_->Texts();

  Relaunch();
  AwaitChoice();
  EXPECT_EQ(client_->Texts(), field);

  while (!HasEnded()) Choose();
  client_->Click("onwardsButton");
  Reach("To war");
  // The menu can be there before the new balance is, so the test waits for it.
  client_->StepUntil([&] { return Kills() > kills; });
  const Recording profiles(client_->Get<GameStateRepository>().LatestPlayerProfile());
  client_->StepUntil([&] { return profiles.values.back()->events.empty(); });  // shown, and cleared on the server

  // Nothing has been shown of the next one yet, so there is no way back into it.
  GoToBattle();
  const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
  // Waits just until the battle is known to the client, and restarts before any of it is on the
  // screen.
  client_->StepUntil([&] { return battles.values.back() != nullptr; });
  LaunchIntoMenu();
}

TEST_P(PlayedBattleTest, WhoIsTornAwayFromTheOpeningFindsTheWayBack) {
  Relaunch();
  Reach("To war");
  GoToBattle();
  client_->StepUntil([&] { return client_->IsShown("versus"); });
  Relaunch();
  AwaitChoice();
  // Either first task will do; what matters is that the player is asked for something in the
  // battle.
  EXPECT_TRUE(MustAttack() || MustDeploy());
}

TEST_P(PlayedBattleTest, ALostConnectionIsMendedAndThePlayerSurrenders) {
  BeginBattle();
  // Has to come before the streams are ended, since the loss is reported as an error.
  client_->Tolerate("ConnectionLost");
  // The values are passed to the main thread, where the test reads them.
  const Recording connecting(client_->Get<IBattleService>().IsConnecting() | ObserveOnMainThread());
  client_->Get<LocalCluster>().GetServer().Battles().EndStreams({RpcCode::Unavailable});
  // Three values are the one at the start, the change to connecting and the change back.
  client_->StepUntil([&] { return connecting.values.size() >= 3; });
  AwaitChoice();
  Surrender();
  Reach("To war");
}

TEST_P(PlayedBattleTest, ARefusedJoinLeadsToTheMenuWithTheReason) {
  Relaunch();
  Reach("To war");
  // The fault lasts as long as this subscription, here to the end of the test, so it must be kept
  // in a variable.
  const Subscription refusal = client_->Get<LocalCluster>().GetServer().Battles().SwitchOn(
      {BattleFault::Refused, BattleRequest::Join, {}, BattleServer::Error(RpcCode::NotFound, "battle_not_found")});
  GoToBattle();
  client_->StepUntil([&] { return Shows("This battle is over, or never began."); });
  // The player reads a plain sentence, while the server's own code goes to the errors. Taking them
  // also accounts for them.
  EXPECT_THAT(client_->TakeErrors(), Contains(HasSubstr("battle_not_found")));
  client_->StepFor(1s);
  client_->Click("Continue");
  Reach("To war");
  // The menu must react again, with nothing left lying over it.
  client_->Click("nextScreen");
}

TEST_P(PlayedBattleTest, DevelopersHaveAPanelForTheConnection) {
  BeginBattle();
  ToggleCheats();
  ClickCheat("+##Vaultor");
  ClickCheat("Force Into Attack State");
  client_->StepUntil([&] { return MustAttack(); });
  ClickCheat("Disconnect");
  ToggleCheats();
  Reach("To war");
}

TEST_F(BattleWalkTest, WhoHasReturnedStaysWhereHeIsWhenHisRankRises) {
  LaunchIntoMenu();
  GoToBattle();
  AwaitChoice();
  Surrender();
  Reach("To war");
  client_->StepFor(3s);
  DeclineOffer();
  client_->Click("tabs/MainCardsCollectionControl");
  Server().Take(Shortcut::GiveRank);
  client_->StepUntil([&] { return client_->IsShown("RankUp"); });
  // Goes back once a second for as long as the rank screen is up, however many steps that takes.
  for (; client_->IsShown("RankUp"); client_->StepFor(1s)) client_->Back();
  client_->StepFor(3s);
  // The glow marks the chosen tab, so the rise in rank has not moved the player elsewhere.
  EXPECT_TRUE(client_->IsShown("tabs/MainCardsCollectionControl/glow"));
}

TEST_F(BattleWalkTest, AskedWhetherHeGoesBackThePlayerDoesWhatHeChooses) {
  LaunchIntoMenu();
  GoToBattle();
  AwaitChoice();
  while (IsSpokenTo()) Choose();
  Choose();
  const std::vector<std::string> field = client_->Texts();
  Launch();
  AwaitChoice();
  // Asks from within a running client. The button may exist behind the loading screen, so both
  // conditions have to hold before it is pressed.
  const auto ask = [this] {
    client_->Get<IGameStateService>().StartBattleReconnect();
    client_->StepUntil([&] { return client_->IsShown("dismissButton") && !client_->IsShown("loadingScreen"); });
    client_->StepFor(500ms);
  };
  ask();
  EXPECT_EQ(client_->TextOf("reconnectText"), "Open battle");
  client_->Click("reconnectButton");
  AwaitChoice();
  EXPECT_EQ(client_->Texts(), field);

  ask();
  client_->Click("dismissButton");
  Reach("To war");
  // His refusal outlasts a restart: the client opens in the menu and not in the battle.
  LaunchIntoMenu();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
