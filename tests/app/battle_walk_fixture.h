#pragma once

#include <thread>

#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

// Fights as a player would, by what the screen offers.
class BattleWalkTest : public GameTest {
 protected:
  bool MustAttack() const { return client_->IsShown("surrenderButton") && client_->IsUsable("surrenderButton"); }
  bool MustDeploy() const { return client_->IsShown("hand/cards"); }
  bool HasEnded() const { return client_->IsShown("onwardsButton"); }
  // The enemy's warlord has the first word, and the last.
  bool IsSpokenTo() const { return client_->IsShown("WarlordIntro/continueButton"); }

  // One that shows something certain, by the name of its script.
  void StartMockBattle(const std::string& script) {
    const Recording matches(client_->Get<ITamsicApi>().MatchMaking().FindMockBattle({script, "deck_war"}));
    client_->StepUntil([&] { return matches.HasEnded(); }, 30s);
    client_->Get<IGameStateService>().StartBattle(std::make_shared<BattleStartOptions>(
        "deck_war", matches.values.at(0), GameMode::War, /*is_pvp=*/false, /*hide=*/false));
  }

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

  // As soon as it is his turn, and leaves.
  void Surrender() {
    while (!MustAttack()) Choose();
    client_->Click("surrenderButton");
    client_->StepFor(1s);
    client_->Click("SurrenderConfirmation/confirmButton");
    AwaitChoice();
    while (!HasEnded()) Choose();
    client_->Click("onwardsButton");
  }
};

}  // namespace OrvikGames::Tamsic
