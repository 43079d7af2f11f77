/*
 * Plays the pages around the battle page against a server that is slow, answers with errors or
 * cuts the connection. The parameterised test walks a table of acts, each with a request path, a
 * way to open its page, a press and a counter read from the profile. It spoils one request,
 * presses twice, and presses again only if the counter has not moved. Counters are compared with
 * their value before the act, so the acts can share one launch. The last test leaves the choice of
 * presses to WildFingers.
 */
#include <algorithm>
#include <functional>
#include <vector>

#include "engine/loop/clock.h"
#include "foundation/requests/i_loading_counter.h"
#include "foundation/types/constants.h"
#include "frontend/community/i_community_service.h"
#include "frontend/training/i_training_cages_service.h"
#include "ui/dialogs/i_dialog_service.h"

#include "wild_fingers.h"

namespace OrvikGames::Tamsic {
namespace {

// Whatever goes wrong behind the page of battles, what the player presses there counts once, and he can go on.
class HomeTroubleTest : public WildGameTest {
 protected:
  void Enter() {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false},
                                              "liveEvents":{"battlepass":{"isEnabled":false}}})"}},
                    .player = LocalPlayers::past_tutorial});
    client_->StepFor(2s);
  }
  void Await(const char* control) {
    client_->StepUntil([&] { return client_->IsShown(control); }, 30s);
    client_->StepFor(1s);
  }
  void OpenObjectives() {
    client_->Click("Objectives");
    Await("ObjectivesScreen");
  }
  void OpenCage() {
    client_->Get<ITrainingCagesService>().ReturnToBattleSelection();
    Await("BattleSelectionScreen");
  }
  void OpenSettings() {
    client_->Click("settingsButton");
    Await("playerNameInputField");
  }
  void OpenCommunity() {
    client_->Get<ICommunityService>().ShowCommunityScreen();
    Await("CommunityScreen");
  }
};

class HomeFaultsTest : public HomeTroubleTest, public testing::WithParamInterface<Fault::Kind> {
 protected:
  struct Act {
    const char* path;
    std::function<void()> open, press;
    // What it changes by one, but by more if it counts twice.
    std::function<int()> count;
  };
  std::vector<Act> Acts();

  // As an impatient player does. Tells how often he read that something went wrong.
  int PressTwice(const Act& act) {
    act.press();
    client_->Step(3);
    try {
      act.press();
    } catch (const DriverError&) {
      // It is covered while the client waits for an answer.
    }
    return SeeAllThatComes();
  }

  // Plays on until things are calm and dismisses whatever comes. With nothing going on this takes
  // four seconds. A busy second sets quiet to 0, the loop raises it to 1, and three calm seconds
  // more end it.
  int SeeAllThatComes() {
    int errors = 0;
    for (int quiet = 0, seconds = 0; quiet < 4; ++quiet, ++seconds) {
      // Unlike quiet, seconds is never set back, so a client that loads without end fails here
      // instead of hanging the test.
      if (seconds == 120) throw DriverError("The player waits for ever.");
      client_->StepFor(1s);
      const bool has_error = client_->IsShown("error/dismissButton"), has_award = client_->IsShown("Gacha");
      if (has_error) client_->Click("error/dismissButton");
      if (has_award) client_->Back();
      errors += has_error;
      if (has_error || has_award || *PresentValue(client_->Get<ILoadingCounter>().IsLoading())) quiet = 0;
    }
    return errors;
  }

  void EnterName() {
    client_->Click("playerNameInputField");
    // Selects the old name, so that typing replaces it. Otherwise the result would not equal the
    // name that the counter in Acts() looks for.
    client_->PressKey({.key = Key{'a'}, .with_control = true});
    client_->Type("Scoundrel");
    client_->PressKey({Key::Enter});
  }
  // A slot waits while its next objective lies ahead on the client's clock. Claiming and
  // refreshing both send one slot into waiting, so they share this counter.
  int CountWaitingSlots() const {
    const Instant now = client_->Get<Clock>().Now();
    const auto waits = [now](const ObjectiveSlot& slot) { return slot.next_objective_time > now; };
    return static_cast<int>(std::ranges::count_if(Profile()->objective_slots, waits));
  }
  int CountPrizes() const {
    int prizes = 0;
    for (const auto& [id, cage] : Profile()->training_cages.cage_results) {
      prizes += static_cast<int>(std::ranges::count(cage.prizes_claimed, true));
    }
    return prizes;
  }
};

std::vector<HomeFaultsTest::Act> HomeFaultsTest::Acts() {
  // The inner lambda copies the pointer, because it is called long after click has returned.
  const auto click = [this](const char* button) { return [=, this] { client_->Click(button); }; };
  // Gems are counted in tens, one reward being ten: from 780 to 790 the count goes from 78 to 79,
  // and a second reward would make it 80.
  return {
      {"/claim-objective", [this] { OpenObjectives(); }, click("claimButton"), [this] { return CountWaitingSlots(); }},
      {"/refresh-objective", [this] { OpenObjectives(); }, click("refreshButton"),
       [this] { return CountWaitingSlots(); }},
      {"/training-cages/v1/claim", [this] { OpenCage(); }, click("rewardButton"), [this] { return CountPrizes(); }},
      {"/change-name", [this] { OpenSettings(); }, [this] { EnterName(); },
       [this] { return Profile()->display_name == "Scoundrel" ? 1 : 0; }},
      {"/community-link", [this] { OpenCommunity(); }, click("discordButton"),
       [this] { return Profile()->GetCurrency(CurrencyIds::gems) / 10; }},
  };
}

TEST_P(HomeFaultsTest, APressCountsOnceAndCanBeTriedAgain) {
  Enter();
  for (const char* const failure : {"RequestException", "JsonError"}) client_->Tolerate(failure);
  for (const Act& act : Acts()) {
    SCOPED_TRACE(act.path);
    const int before = act.count();
    act.open();
    {
      // The fault is used up by one request and ends with the block at the latest, so the later
      // try meets a healthy server.
      const Subscription fault = SwitchOn({.kind = GetParam(), .path = act.path, .times = 1});
      EXPECT_LE(PressTwice(act), 1);
    }
    // If the act has counted already, another press could claim the next prize or objective. If
    // not, the player's second try must work without an error.
    if (act.count() == before) {
      EXPECT_EQ(PressTwice(act), 0);
    }
    EXPECT_EQ(act.count(), before + 1);
    client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
    client_->StepFor(500ms);
  }
}

// Each kind of fault is a test with its own launch, since the acts use up what the profile offers.
INSTANTIATE_TEST_SUITE_P(Faults, HomeFaultsTest, testing::Values(Fault::Slow, Fault::Error, Fault::CutOff));

TEST_F(HomeTroubleTest, WildFingersAndABadNetworkBreakNothing) {
  const auto take = [this](Shortcut shortcut) { return [=, this] { Server().Take(shortcut); }; };
  const auto turn_to = [this](BattleMode mode) { return [=, this] { TurnTo(mode); }; };
  const WildFingers::Playground home = {
      .ways = {[this] { client_->Get<ITrainingCagesService>().ReturnToBattleSelection(); },
               [this] { client_->Get<ICommunityService>().ShowCommunityScreen(); }, turn_to(BattleMode::Casual),
               turn_to(BattleMode::Ranked), turn_to(BattleMode::Training), take(Shortcut::FulfilGoals),
               take(Shortcut::GiveRank), take(Shortcut::WinCageBattles), take(Shortcut::EndWaits)},
      .serious = {"objectivesButton", "settingsButton", "warButton", "claimButton", "refreshButton", "rewardButton",
                  "discordButton", "deployButton"}};
  Enter();
  PlayWildly(home, /*seed=*/1, /*deeds=*/70);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
