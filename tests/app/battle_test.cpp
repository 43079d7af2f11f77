#include <thread>

#include <gmock/gmock.h>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::HasSubstr;

class PlayedBattleTest : public GameTest, public testing::WithParamInterface<bool> {
 protected:
  void Relaunch() { Launch({.legacy_battles = GetParam()}); }

  void BeginBattle() {
    Relaunch();
    Reach("To war");
    GoToBattle();
    AwaitChoice();
    while (IsSpokenTo()) Choose();
  }

  bool MustAttack() const { return client_->IsShown("surrenderButton") && client_->IsUsable("surrenderButton"); }
  bool MustDeploy() const { return client_->IsShown("hand/cards"); }
  bool HasEnded() const { return client_->IsShown("onwardsButton"); }
  // The enemy's warlord has the first word, and the last.
  bool IsSpokenTo() const { return client_->IsShown("WarlordIntro/continueButton"); }

  // Game time races through what is shown, while the clock of the connection's limits crawls.
  void AwaitChoice() {
    client_->StepUntil([&] { return client_->Get<Scenes>().Find("Battle"); });
    const auto has_choice = [&] {
      const bool is_covered = client_->IsShown("loadingScreen") || client_->IsShown("reconnectScreen/container");
      return !is_covered && (MustAttack() || MustDeploy() || HasEnded() || IsSpokenTo());
    };
    for (int frame = 0; !has_choice(); ++frame) {
      client_->Get<LocalCluster>().GetServer().Battles().StopThinking();
      client_->Get<Clock>().SetScale(Clock::max_scale);  // the battle has a speed of its own
      if (frame == 60'000) throw DriverError("There is nothing to choose.");
      client_->Step(1, 1ms);
      std::this_thread::sleep_for(1ms);
    }
    client_->Get<Clock>().SetScale(Clock::max_scale);
    client_->Step(3, 1ms);
  }

  void Choose() {
    if (IsSpokenTo()) {
      client_->StepFor(1s);  // until he is there
      client_->Click("WarlordIntro/continueButton");
      client_->StepFor(1s);  // until it has gone
    } else if (MustDeploy()) {
      Deploy();
    } else {
      const char* const buttons[] = {"meleeAttackButton", "rangedAttackButton", "psychicAttackButton"};
      const char* const attack =
          *std::ranges::find_if(buttons, [&](const char* name) { return client_->IsUsable(name); });
      client_->Click(attack);
      client_->Step(5);
      client_->Click(attack);
    }
    AwaitChoice();
  }

  // The last card of the hand onto a free slot, since the first is the warlord. He goes to the middle, and whoever
  // stands there makes way.
  void Deploy() {
    std::string card;
    for (int index = 0; index < 7; ++index) {
      const std::string other = Format("card{0}", index);
      if (client_->IsShown(other) && (card.empty() || client_->PlaceOf(other).x > client_->PlaceOf(card).x)) {
        card = other;
      }
    }
    std::string target = "target1";
    for (const char* const slot : {"target0", "target1", "target2"}) {
      if (client_->IsShown(Format("{0}/assignArrow", slot))) target = slot;
    }
    client_->Drag(card, client_->PlaceOf(target + "/dropZone") - client_->PlaceOf(card));
  }

  int Kills() const {
    return Recording(client_->Get<GameStateRepository>().PlayerProfile()).values.at(0)->GetCurrency("KL");
  }
};
INSTANTIATE_TEST_SUITE_P(, PlayedBattleTest, testing::Bool(),
                         [](auto& info) { return info.param ? "Legacy" : "Present"; });

TEST_P(PlayedBattleTest, ItIsPlayedToItsEndAcrossARestartAndItsKillsReachTheMenu) {
  BeginBattle();
  EXPECT_EQ(client_->Get<IBattleService>().UseLegacyInput(), GetParam());
  const int kills = Kills();
  for (int choice = 0; choice < 5; ++choice) Choose();
  const std::vector<std::string> field = client_->Texts();

  Relaunch();
  AwaitChoice();
  EXPECT_EQ(client_->Texts(), field);

  while (!HasEnded()) Choose();
  client_->Click("onwardsButton");
  Reach("To war");
  client_->StepUntil([&] { return Kills() > kills; });
  const Recording profiles(client_->Get<GameStateRepository>().LatestPlayerProfile());
  client_->StepUntil([&] { return profiles.values.back()->events.empty(); });  // shown, and cleared on the server

  // Nothing has been shown of the next one yet, so there is no way back into it.
  GoToBattle();
  const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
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
  EXPECT_TRUE(MustAttack() || MustDeploy());
}

TEST_P(PlayedBattleTest, ALostConnectionIsMendedAndThePlayerSurrenders) {
  BeginBattle();
  client_->Tolerate("ConnectionLost");
  const Recording connecting(client_->Get<IBattleService>().IsConnecting() | ObserveOnMainThread());
  client_->Get<LocalCluster>().GetServer().Battles().EndStreams({RpcCode::Unavailable});
  client_->StepUntil([&] { return connecting.values.size() >= 3; });
  AwaitChoice();
  while (!MustAttack()) Choose();
  client_->Click("surrenderButton");
  client_->StepFor(1s);
  client_->Click("SurrenderConfirmation/confirmButton");
  AwaitChoice();
  while (!HasEnded()) Choose();
  client_->Click("onwardsButton");
  Reach("To war");
}

TEST_P(PlayedBattleTest, ARefusedJoinLeadsToTheMenuWithTheReason) {
  Relaunch();
  Reach("To war");
  const Subscription refusal = client_->Get<LocalCluster>().GetServer().Battles().SwitchOn(
      {BattleFault::Refused, BattleRequest::Join, {}, BattleServer::Error(RpcCode::NotFound, "battle_not_found")});
  GoToBattle();
  client_->StepUntil([&] { return Shows("This battle is over, or never began."); });
  EXPECT_THAT(client_->TakeErrors(), Contains(HasSubstr("battle_not_found")));
  client_->StepFor(1s);
  client_->Click("Continue");
  Reach("To war");
  client_->Click("nextScreen");
}

TEST_P(PlayedBattleTest, DevelopersHaveAPanelForTheConnection) {
  BeginBattle();
  client_->SetWindowSize({270, 800});  // with room for all of them
  ToggleCheats();
  ClickCheat("+##Vaultor");
  ClickCheat("Force Into Attack State");
  client_->StepUntil([&] { return MustAttack(); });
  ClickCheat("Disconnect");
  ToggleCheats();
  Reach("To war");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
