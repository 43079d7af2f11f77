/*
 * Plays the flights with which the home menu shows what a battle has brought, and checks the
 * counts and slots that they leave behind. One fake object takes the handlers that the page
 * registers, starts the routines these return and counts one landing sound. The fixture builds a
 * page of pack slots, kill pack, battle pass and two season tiles, and each test calls a handler,
 * steps the client and reads the view models. A new profile then puts back what the flights had
 * changed for show. Handlers belong to the page on stage, so they have to be read from the fake
 * after that page has been shown.
 */
#include "api/records/player_events.h"
#include "assets/install.h"
#include "engine/routines/routines.h"
#include "engine/ui/canvas.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/install.h"
#include "frontend/events/battlepass/battlepass_progress_widget_view_model.h"
#include "frontend/events/battlepass/install.h"
#include "frontend/events/seasons/install.h"
#include "frontend/events/seasons/season_summary_view_model.h"
#include "frontend/home/flights/install.h"
#include "frontend/navigation/install.h"
#include "frontend/navigation/war_button.h"
#include "frontend/store/packs/gacha_slot_view_model.h"
#include "frontend/store/packs/install.h"
#include "frontend/store/packs/kill_pack_view_model.h"
#include "frontend/store/shop/install.h"
#include "game/state/i_network_time_service.h"
#include "support/fake_dialogs.h"
#include "support/fake_live_events.h"
#include "support/fake_packs.h"
#include "support/fake_store.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

// Keeps how the menu plays what battles bring.
struct Features final : FakeLiveEvents, FakePacks, IAudioService, IRoutineRunner {
  // Adds one for the landing sound and zero for other sounds, so the count equals the skulls heard
  // to land.
  void TriggerEvent(int id) override { landings += id == HashAudioEventId("ui_skullsmall_land"); }
  // Dereferences an optional, so a routine may start only between the fixture's constructor and
  // its TearDown.
  RoutineHandle StartRoutine(Routine routine) override { return routines->Start(std::move(routine)); }

  void SetBattleRewardHandlers(BattleRewardHandlers handlers) override { rewards = std::move(handlers); }
  void SetTrophiesAwardedHandler(TrophiesFunc handler) override { trophies_won = std::move(handler); }
  void SetTrophiesRemovedHandler(TrophiesFunc handler) override { trophies_lost = std::move(handler); }

  int landings = 0;
  BattleRewardHandlers rewards;
  TrophiesFunc trophies_won, trophies_lost;
  // Optional so that TearDown can drop the runner, and the flights in it, while the page they move
  // still exists.
  std::optional<RoutineRunner> routines;
};

class FlightsTest : public StageTest {
 protected:
  FlightsTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install : {InstallAssets, InstallBattlepass, InstallControls, InstallFlights, InstallNavigation,
                                 InstallPacks, InstallSeasons, InstallShop}) {
        game.ComponentsOf(install);
      }
      // One object serves under four contracts, so the sounds and routines of the page reach the
      // same fake that holds its handlers. It is registered by address and stays the fixture's
      // own.
      game.Instance(&features_).As<IAudioService, IGachaService, ILiveEventService, IRoutineRunner>();
      game.Instance<IDialogService*>(&dialogs_);
      game.Instance<IStoreService*>(&store_);
    };
    Container& services = Client().GetEngine().Services();
    // The state and the runner are made before the bindings and the page, because the bindings
    // take pointers into the state and a flight needs the runner.
    state_.emplace();
    features_.routines.emplace();
    services.Bind(&state_->repository).AddTo(bound_);
    services.Bind<INetworkTimeService>(state_->services.Resolve<INetworkTimeService>().get()).AddTo(bound_);
    ShowPage();
  }

  // The order runs from user to used: flights first, then the scene, then the bindings, and last
  // the state into which those bindings point.
  void TearDown() override {
    features_.routines.reset();
    Get<Scenes>().Unload("Test");
    bound_.Dispose();
    state_.reset();
    StageTest::TearDown();
  }

  // What battles bring lies over the places to which it flies.
  void ShowPage() {
    // The object names are also the paths in the controller's attributes, so renaming one means
    // changing both. Only slot1 lies apart from the other slots, 400 units off.
    Show(R"(
        <object name="page" anchor="fill">
          <object name="slot0"><GachaSlotViewModel awardPosition="."/></object>
          <object name="slot1" y="-400"><GachaSlotViewModel awardPosition="."/></object>
          <object name="slot2"><GachaSlotViewModel awardPosition="."/></object>
          <object name="slot3"><GachaSlotViewModel awardPosition="."/></object>
          <object name="killPack"><KillPackViewModel/><progressBar name="progressBar"/></object>
          <object name="battlepass"><BattlepassProgressWidgetViewModel/><progressBar name="progressBar"/></object>
          <object name="rankedSummary"><SeasonSummaryViewModel/><include file="events/arenas/trophy" name="trophyIcon"/></object>
          <object name="tamsicSummary"><SeasonSummaryViewModel/><include file="events/arenas/trophy" name="trophyIcon"/></object>
          <include file="home/flights/rewards">
            <RewardController gachaViewModels="slot0, slot1, slot2, slot3" killPackViewModels="killPack"
                              battlepassProgressWidgetViewModels="battlepass" killsEndPosition="killPack/progressBar"
                              battlepassXpEndPosition="battlepass/progressBar"
                              seasonSummaryViewModel="rankedSummary" trophyEndPosition="rankedSummary/trophyIcon"
                              tamsicSeasonSummaryViewModel="tamsicSummary"
                              tamsicTrophyEndPosition="tamsicSummary/trophyIcon"/>
          </include>
        </object>)");
    for (const char* const slot : {"slot0", "slot1", "slot2", "slot3"}) {
      The<GachaSlotViewModel>(slot).SetModel(std::make_shared<GachaSlotModel>());
    }
    // Kept by the fixture so that a test can compare it with the model that the view model holds
    // during a flight.
    kills_ = std::make_shared<KillPackModel>(KillPackModel{.state = KillPackState::Unlocked, .target_kills = 100});
    The<KillPackViewModel>("killPack").SetModel(kills_);
    The<BattlepassProgressWidgetViewModel>("battlepass").SetModel(std::make_shared<BattlepassProgressWidgetModel>());
    for (const char* const tile : {"rankedSummary", "tamsicSummary"}) {
      // Both tiles start from 100 trophies, and the expected counts below are worked out from that
      // number.
      The<SeasonSummaryViewModel>(tile).SetModel(std::make_shared<SeasonSummaryModel>(
          SeasonSummaryModel{.trophy_count = 100, .war_button = std::make_shared<WarButtonModel>()}));
    }
  }

  RoutineHandle Play(Routine flight) { return features_.StartRoutine(std::move(flight)); }
  void PlayToEnd(Routine flight) {
    const RoutineHandle handle = Play(std::move(flight));
    // Ten seconds bound the wait, for flights that end early as well as for those that run their
    // full course.
    Client().StepUntil([&] { return handle.HasEnded(); }, 10s);
  }
  Routine Trophies(int delta, int score_delta, bool is_tamsic = false) {
    const auto event = std::make_shared<TrophiesAwardedEvent>();
    event->trophy_delta = delta;
    event->trophy_score_delta = score_delta;
    event->trophy_faction = "Vharn";
    event->is_tamsic = is_tamsic;
    // The sign of the delta picks the handler: 7 goes to the one for trophies won, -7 to the one
    // for trophies lost, and 0 would go there too. The routine is only returned here, and Play or
    // PlayToEnd starts it.
    return (delta > 0 ? features_.trophies_won : features_.trophies_lost)(event);
  }
  // Stands for the server's word after a battle. The two frames give the new profile time to reach
  // the view models.
  void SetProfile() {
    state_->repository.SetPlayerProfile(ProfileWith());
    Client().Step(2);
  }

  // These readers ask the view model for its present model each time, because a flight or a
  // profile may have put another one in place.
  int Kills() { return The<KillPackViewModel>("killPack").Model()->player_kills; }
  int PassPoints() { return The<BattlepassProgressWidgetViewModel>("battlepass").Model()->current_progress; }
  int TrophiesOf(const char* tile) { return The<SeasonSummaryViewModel>(tile).Model()->trophy_count; }
  const GachaSlotModel& Slot(const char* name) { return *The<GachaSlotViewModel>(name).Model(); }

  Features features_;
  FakeDialogs dialogs_;
  FakeStore store_;
  std::optional<GameState> state_;
  Subscriptions bound_;
  // The kill pack's own.
  Shared<KillPackModel> kills_;
};

TEST_F(FlightsTest, APackFliesIntoItsSlotAndStaysThereUntilTheProfileTellsOfIt) {
  const RoutineHandle flight = Play(features_.rewards.award_gacha_pack("PACK", 1));
  Client().StepFor(1s);
  // After a whole second the pack is still on its way, which gives the accidents test below its
  // measure for a flight cut short.
  EXPECT_EQ(Slot("slot1").state, GachaSlotState::Invalid);
  Client().StepUntil([&] { return flight.HasEnded(); }, 5s);
  EXPECT_EQ(Slot("slot1").state, GachaSlotState::Awarded);
  EXPECT_EQ(Slot("slot1").pack_id, "PACK");
  EXPECT_FALSE(Object("rewards").Find("itemImage"));
  SetProfile();
  EXPECT_EQ(Slot("slot1").state, GachaSlotState::Invalid);

  // The slots run from 0 to 3, so -1 and 4 are the nearest numbers outside on either side. An
  // empty pack id is refused even for slot 0, which exists and is free.
  for (const int slot : {-1, 4}) PlayToEnd(features_.rewards.award_gacha_pack("PACK", slot));
  PlayToEnd(features_.rewards.award_gacha_pack("", 0));
  EXPECT_EQ(Slot("slot0").state, GachaSlotState::Invalid) << "There was no room for it.";
  EXPECT_FALSE(Object("rewards").Find("itemImage"));
}

TEST_F(FlightsTest, EachSkullCountsWhereItLandsWhoeverElseSeesTheModel) {
  // With this tile off, the points for the pass at the end of the test have no place to land and
  // must add no sound.
  Object("battlepass").SetActive(false);
  const RoutineHandle flight = Play(features_.rewards.award_kills(3));
  // Count and sound are compared at each step, so three kills have to arrive as 1, 2 and 3 with
  // one landing apiece, not as one jump to 3.
  for (const int kills : {1, 2, 3}) {
    Client().StepUntil([&] { return Kills() == kills; }, 2s);
    EXPECT_EQ(features_.landings, kills);
  }
  Client().StepUntil([&] { return flight.HasEnded(); }, 2s);
  EXPECT_EQ(Kills(), 3);
  EXPECT_EQ(PassPoints(), 0);
  // The view shows 3 while the shared model still says 0: a flight must not write into a model
  // that others may hold. The next profile brings the view back to 0.
  EXPECT_EQ(kills_->player_kills, 0);
  SetProfile();
  EXPECT_EQ(Kills(), 0);

  // Where there is nothing to count, nothing flies.
  kills_->state = KillPackState::Locked;
  PlayToEnd(features_.rewards.award_kills(3));
  PlayToEnd(features_.rewards.award_battlepass_xp(3));
  EXPECT_EQ(features_.landings, 3);
}

TEST_F(FlightsTest, ManyPointsForThePassComeInFewSkulls) {
  Object("killPack").SetActive(false);
  PlayToEnd(features_.rewards.award_battlepass_xp(1000));
  EXPECT_EQ(PassPoints(), 1000);
  // Fewer than 50 landings for 1000 points means that a skull carries more than 20 points on
  // average, and yet the sum has to come out exactly.
  EXPECT_LT(features_.landings, 50);
}

TEST_F(FlightsTest, TrophiesChangeTheCountOfTheirSeasonAndNeverBeyondTheEvent) {
  // The count follows the score delta: 7 trophies with a score of 4 end at 104, and -7 with a
  // score of 0 stay at 100. The row with 31 expects 130, one less than the plain sum. The row with
  // two billion would not end in time if each trophy flew alone.
  const struct {
    int delta, score_delta, count;
  } cases[] = {{7, 7, 107}, {7, 4, 104}, {-7, -7, 93}, {-7, 0, 100}, {31, 31, 130}, {2'000'000'000, 50, 150}};
  for (const auto& [delta, score_delta, count] : cases) {
    SCOPED_TRACE(delta);
    PlayToEnd(Trophies(delta, score_delta, /*is_tamsic=*/true));
    EXPECT_EQ(TrophiesOf("tamsicSummary"), count);
    SetProfile();
    // Back at 100, so the next case starts from the same count and the rows can stand in any
    // order.
    EXPECT_EQ(TrophiesOf("tamsicSummary"), 100);
  }
  EXPECT_EQ(TrophiesOf("rankedSummary"), 100);
}

// What nobody sees has landed at once, and the menu goes on.
TEST_F(FlightsTest, WhateverHidesAFlightEndsIt) {
  // The patience is the time a flight may still take after the accident. For the hidden ones it is
  // 600ms, so with the 200ms before it a pack has 800ms, less than the second after which an
  // undisturbed one is still in the air.
  const struct {
    const char* name;
    std::function<void()> happen;
    Duration patience;
  } accidents[] = {{"a dialog", [&] { The<Canvas>("canvas").SetEnabled(false); }, 600ms},
                   {"another tab",
                    [&] {
                      Object("page").SetLocalPosition({1080, 0, 0});
                    },
                    600ms},
                   {"a hidden page", [&] { Object("page").SetActive(false); }, 600ms},
                   {"a lost template", [&] { Object("rewards").Find("arc")->Parent()->Destroy(); }, 5s},
                   {"another window",
                    [&] {
                      Client().SetWindowSize({480, 270});
                    },
                    5s},
                   {"a long frame", [&] { Client().Step(1, 1h); }, 5s}};
  for (const auto& [name, happen, patience] : accidents) {
    SCOPED_TRACE(name);
    // Some accidents destroy parts of the page, so each starts with a new one. The frame between
    // unloading and showing lets the old page go first.
    Get<Scenes>().Unload("Test");
    Client().Step();
    ShowPage();
    // Three kinds of flight run side by side, so an accident must end them all. These trophies are
    // not Tamsic ones and count on the ranked tile.
    const RoutineHandle flights[] = {Play(features_.rewards.award_kills(5)), Play(Trophies(5, 5)),
                                     Play(features_.rewards.award_gacha_pack("PACK", 1))};
    Client().StepFor(200ms);
    happen();
    Client().StepUntil([&] { return std::ranges::all_of(flights, &RoutineHandle::HasEnded); }, patience);
    // The outcome is that of a flight which arrived: 100 and 5 make 105, and the pack lies in its
    // slot.
    EXPECT_EQ(TrophiesOf("rankedSummary"), 105);
    EXPECT_EQ(Slot("slot1").state, GachaSlotState::Awarded);
    // Undoes the turned window, so the next accident begins with an upright one.
    Client().SetWindowSize({270, 480});
  }
}

TEST_F(FlightsTest, TheServicesGoOnWhenTheMenuIsGone) {
  const RoutineHandle flight = Play(features_.rewards.award_kills(5));
  Client().StepFor(200ms);
  Object("page").Destroy();
  Client().Step(2);
  EXPECT_TRUE(flight.HasEnded());
  // The page takes its handlers back when it goes. One that is still set would make the whole
  // expression true.
  EXPECT_FALSE(features_.rewards.award_kills || features_.trophies_won || features_.trophies_lost);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
