/*
 * Tests the training cages from the backend's records up to the models of the screens. Open puts
 * cages into the repository and Play a profile with the player's flags; the services in rooms_
 * turn the two into models of the cage, the battle and the summary. The tests act through the
 * callbacks in those models, then fetch a new model and check it, the requests sent or what the
 * fakes have recorded. The screens share one choice of faction and battle through
 * TrainingSelection, so a step in one model shows in the next one fetched from the other.
 */
#include "api/records/training_cages.h"

#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/state/event_state_fixture.h"
#include "frontend/navigation/war_button.h"
#include "frontend/rewards/reward_model.h"
#include "frontend/training/battle_selection.h"
#include "frontend/training/faction_selection.h"
#include "frontend/training/training_cages_service.h"
#include "frontend/training/training_models.h"
#include "frontend/training/training_popups.h"
#include "frontend/training/training_selection.h"
#include "support/fake_collection.h"
#include "support/fake_deck_edit.h"
#include "support/fake_dialogs.h"
#include "support/fake_store.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

constexpr char three_battles[] = R"([{"reward":{"type":"Currency","id":"CN","count":1}},{},
                                     {"reward":{"type":"Currency","id":"GM","count":3}}])";

// Cages of three battles for Kessai and Hivrel, with prizes for the first and the last, and an empty one for Ossuan.
class TrainingTest : public EventStateTest {
 protected:
  // The fakes are bound before anything is resolved from rooms_. The requests of the set-up are
  // dropped at the end, so that a test's first TakeRequests holds only what the test has caused.
  TrainingTest() {
    Bind<ICollectionService>(collection_);
    Bind<IDeckEditService>(decks_);
    Bind<IDialogService>(dialogs_);
    Bind<IStoreService>(store_);
    FollowProfiles();
    Open({{"kessai", "Kessai", three_battles}, {"hivrel", "Hivrel", three_battles}, {"ossuan", "Ossuan", "[]"}});
    Play("");
    rooms_.Resolve<BattleSelection>();
    TakeRequests();
  }

  struct CageText {
    const char *id, *faction, *battles;
  };

  // Each cage becomes one member of a JSON object, with a comma before all but the first; battles
  // goes in unquoted because it is itself an array.
  void Open(const std::vector<CageText>& cages) {
    std::string all;
    for (const auto& [id, faction, battles] : cages) {
      all += Format(R"({0}"{1}":{{"title":"The {2}","faction":"{2}","battles":{3}}})", all.empty() ? "" : ",", id,
                    faction, battles);
    }
    repository.SetTrainingCages(
        FromJsonText<Shared<const TrainingCagesResponse>>(R"({"trainingCages":{)" + all + "}}"));
  }
  // The flags of his victories and of his prizes, in the cage of Kessai if nothing else is said.
  static std::string Save(const std::string& won, const std::string& claimed, const std::string& id = "kessai") {
    // The flags are pasted in as they stand, so "true,true" becomes the array [true,true] and an
    // empty text an empty array. The result is a bare member without outer braces, which is the
    // form that Play takes.
    return Format(R"("trainingCages":{{"cageResults":{{"{0}":{{"battlesWon":[{1}],"prizesClaimed":[{2}]}}}}}})", id,
                  won, claimed);
  }

  TrainingSelection& Selection() { return *rooms_.Resolve<TrainingSelection>(); }
  TrainingCagesService& Service() { return *rooms_.Resolve<TrainingCagesService>(); }
  auto Cages() { return rooms_.Resolve<FactionSelection>()->CreateFactionSelectionModel(); }
  auto Battles() { return rooms_.Resolve<BattleSelection>()->CreateBattleSelectionModel(); }
  Shared<FactionSelectionModel> Cage() { return PresentValue(Cages()).value(); }
  Shared<BattleSelectionModel> Battle() { return PresentValue(Battles()).value(); }
  Shared<TrainingSummaryModel> Summary() { return PresentValue(Service().CreateTrainingSummaryModel()).value(); }
  // As if from the cage's screen.
  int FirstBattle() {
    Cage()->on_faction_selected();
    return Battle()->battle_number;
  }

  FakeCollection collection_;
  FakeDeckEdit decks_;
  FakeDialogs dialogs_;
  FakeStore store_;
  // Declared after the fakes and so destroyed before them, while the fakes bound for its services
  // still exist.
  Container rooms_{house_, Rooms()};

 private:
  static Bindings Rooms() {
    Bindings rooms;
    rooms.Single<BattleSelection>();
    rooms.Single<EventRewards>();
    rooms.Single<FactionSelection>();
    rooms.Single<TrainingCagesService>();
    rooms.Single<TrainingPopups>();
    rooms.Single<TrainingSelection>();
    return rooms;
  }
};

// The battle to go on with is the first one won whose prize is unclaimed, else the first not yet
// won, else battle 1. With won true,true,false and claimed true,false that is 2; once the second
// prize is claimed too it is 3; with all won and claimed it is 1. Flags missing at the end of a
// list count as false, and a battle without a reward of its own, like the second, still counts as
// pending until it is claimed.
TEST_F(TrainingTest, TheFlagsOfTheBackendTellHowFarThePlayerIs) {
  const struct {
    const char *won, *claimed;
    int num_won, num_pending, next_battle;
    bool is_completed;
  } cases[] = {
      {"", "", 0, 0, 1, false},
      {"false,false,false", "", 0, 0, 1, false},
      {"true,true,false", "true,false", 2, 1, 2, false},
      {"true,true,false", "true", 2, 1, 2, false},
      {"true", "true", 1, 0, 2, true},
      {"true,true,false", "", 2, 2, 1, false},
      {"true,true,false", "true,true,false", 2, 0, 3, false},
      {"true,true,true", "true,true,false", 3, 1, 3, true},
      {"true,true,true", "true,true,true", 3, 0, 1, true},
      // There have been more battles once.
      {"true,true,true,true,false", "true,true,true,false,false", 3, 0, 3, false},
  };
  // In the last case four battles are won but the cage has three, so battles_completed is 3. The
  // battle to go on with would lie beyond the third, and 3 is chosen.
  for (const auto& [won, claimed, num_won, num_pending, next_battle, is_completed] : cases) {
    SCOPED_TRACE(Format("won {0}, claimed {1}", won, claimed));
    Play(Save(won, claimed));
    EXPECT_EQ(Cage()->battles_completed, num_won);
    EXPECT_EQ(FirstBattle(), next_battle);
    EXPECT_EQ(Summary()->war_button->num_cta, num_pending);
    // A count compared with a flag: only Kessai has results here, so it is 1 or 0. It follows the
    // saved list itself, which is complete if it has flags and none is false: a lone true counts,
    // five flags ending in false do not.
    EXPECT_EQ(Summary()->completed_factions, is_completed);
  }
  EXPECT_EQ(Summary()->total_factions, 3);
}

// A battle is open if it is the first or the one before it has been won. The brackets mark the
// selected battle. With the first won and nothing claimed, the first is [open won prize], the
// second open and the third shut.
TEST_F(TrainingTest, APipTellsWhetherItsBattleIsOpenAndWonAndWhetherThePrizeWaits) {
  const struct {
    const char *won, *claimed, *pips;
  } cases[] = {
      {"", "", "[open] shut shut "},
      {"true", "", "[open won prize] open shut "},
      {"true,false", "true", "open won [open] shut "},
      {"true,true,true", "true,false,true", "open won [open won prize] open won "},
  };
  for (const auto& [won, claimed, expected] : cases) {
    Play(Save(won, claimed));
    FirstBattle();
    const Shared<BattleSelectionModel> battle = Battle();
    std::string pips;
    for (const auto& pip : battle->battle_pips) {
      std::string text = pip->battle_available ? "open" : "shut";
      if (pip->battle_complete) text += " won";
      if (pip->pending_prize) text += " prize";
      pips += (pip->battle_selected ? '[' + text + ']' : text) + ' ';
    }
    EXPECT_EQ(pips, expected);
  }
}

// Moving about is not bound to what is open. Nothing is won here, yet the way back from battle 1
// leads to 3, the way on from there to 1, and the pip at index 1 to battle 2.
TEST_F(TrainingTest, TheWayFromBattleToBattleAndFromCageToCageIsARound) {
  const auto after = [this](auto step) {
    step();
    return Battle()->battle_number;
  };
  EXPECT_EQ(after([&] { Battle()->on_next_battle(false); }), 3);
  EXPECT_EQ(after([&] { Battle()->on_next_battle(true); }), 1);
  EXPECT_EQ(after([&] { Battle()->battle_pips.at(1)->on_battle_pip_clicked(); }), 2);

  std::vector<Faction> seen;
  for (const bool is_next : {true, true, true, false}) {
    Cage()->on_next_faction(is_next);
    seen.push_back(Cage()->faction);
  }
  EXPECT_THAT(seen, ElementsAre(Faction::Hivrel, Faction::Ossuan, Faction::Kessai, Faction::Ossuan));
}

TEST_F(TrainingTest, WhatIsNotThereIsNotSelected) {
  EXPECT_EQ(Cage()->faction, Faction::Kessai) << "The first one: Vigilar has no cage.";
  EXPECT_EQ(PresentValue(Selection().GetSelectedFaction()), Faction::Kessai);
  // SelectBattle counts from 0 and battle_number from 1. An index past the end is held to the last
  // battle, so 7 becomes index 2 and shows as 3.
  Selection().SelectBattle(7);
  EXPECT_EQ(Battle()->battle_number, 3);

  Selection().SelectFaction(Faction::Ossuan);
  EXPECT_EQ(Cage()->faction_title, "The Ossuan");
  EXPECT_THAT(Battle()->battle_pips, IsEmpty());
  EXPECT_FALSE(Battle()->can_enter);

  Open({});
  for (const bool is_next : {true, false}) Selection().SelectFactionBeside(Faction::Kessai, is_next);
  EXPECT_EQ(Cage()->faction, Faction::Invalid);
  EXPECT_EQ(Cage()->total_battles, 0);
  EXPECT_THAT(Battle()->battle_pips, IsEmpty());
}

TEST_F(TrainingTest, ThePlayerIsBackWhereHeHasFoughtLast) {
  Play(R"("trainingCages":{"lastFactionPlayed":"Hivrel",
                           "cageResults":{"hivrel":{"battlesWon":[true,true],"prizesClaimed":[true,false]}}})");
  Service().ReturnToBattleSelection();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("FactionSelectionScreen", "BattleSelectionScreen"));
  EXPECT_EQ(Cage()->faction, Faction::Hivrel);
  EXPECT_EQ(Battle()->battle_number, 2);

  // The player's own choice must outlast the next profile: that one differs in its rank but still
  // names Hivrel as the last faction, which is no reason to move the selection again.
  Selection().SelectFaction(Faction::Kessai);
  Play(R"("rank":2,"trainingCages":{"lastFactionPlayed":"Hivrel"})");
  EXPECT_EQ(Cage()->faction, Faction::Kessai) << "He has not fought since.";
}

TEST_F(TrainingTest, APrizeIsClaimedOnceAndThePlayerGoesOn) {
  Play(Save("true,true,true", ""));
  const Shared<BattleSelectionModel> first = Battle();
  first->on_reward_claimed();
  EXPECT_TRUE(Battle()->prize_claimed);
  EXPECT_EQ(Summary()->war_button->num_cta, 2);
  first->on_reward_claimed();
  Battle()->on_reward_claimed();
  EXPECT_THAT(TakeRequests(), ElementsAre("/training-cages/v1/claim/kessai/0"));
  EXPECT_TRUE(PresentValue(loading_.IsLoading()).value());
  Last().Answer("");
  EXPECT_EQ(Battle()->battle_number, 2);
  EXPECT_THAT(RequestsIn(100ms), ElementsAre(profile_call));
  Last().Answer(ProfileText(Save("true,true,true", "true")));
  EXPECT_FALSE(Battle()->battle_pips.front()->pending_prize);

  // Index 2 is the last battle. After its claim the selection stays there, whereas on_next_battle
  // would go round to the first.
  Selection().SelectBattle(2);
  Battle()->on_reward_claimed();
  EXPECT_THAT(TakeRequests(), ElementsAre("/training-cages/v1/claim/kessai/2"));
  Last().Answer("");
  EXPECT_EQ(Battle()->battle_number, 3) << "There is no next one.";
}

// A lost answer leaves open whether the backend has booked the claim. The model goes back to
// unclaimed, but a new claim is held back until a fresh profile has settled the matter; as that
// one still lists no prize, the same claim goes out again.
TEST_F(TrainingTest, AfterAFailedClaimThePrizeCanBeClaimedAgain) {
  errors.is_silent = true;
  Play(Save("true", ""));
  Battle()->on_reward_claimed();
  Last().Lose();
  EXPECT_FALSE(Battle()->prize_claimed);
  EXPECT_THAT(errors.reports, SizeIs(1));
  // Takes the profile call out of the way, so that the check below sees claims alone. It remains
  // the last request, and the next Last().Answer is its answer.
  RequestsIn(100ms);
  Battle()->on_reward_claimed();
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "First it must be known whether only the answer was lost.";
  EXPECT_FALSE(Battle()->prize_claimed);
  Last().Answer(ProfileText(Save("true", "")));
  Battle()->on_reward_claimed();
  EXPECT_THAT(TakeRequests(), ElementsAre("/training-cages/v1/claim/kessai/0"));
}

TEST_F(TrainingTest, ABattleIsEnteredWithItsOwnDeck) {
  EXPECT_FALSE(Battle()->prize_claimable);
  EXPECT_TRUE(Battle()->can_enter);
  Battle()->on_next_battle(true);
  EXPECT_FALSE(Battle()->can_enter);
  // The selection stays on the second battle, which the victory in the first has opened. The 1 in
  // the deck's name is that battle's index, counted from 0.
  Play(Save("true", ""));
  EXPECT_TRUE(Battle()->can_enter);
  Battle()->on_war_clicked();
  EXPECT_THAT(decks_.opened, ElementsAre("deck kessai 1"));
}

TEST_F(TrainingTest, TheLastPrizeIsThatOfTheCage) {
  const auto prize = [this] { return PresentValue(*Cage()->reward).value(); };
  EXPECT_EQ(prize()->asset_id, "GM");
  Play(Save("true,true,true", "true"));
  EXPECT_FALSE(prize()->claimed);
  Play(Save("true,true,true", "true,true,true"));
  EXPECT_TRUE(prize()->claimed);
  Selection().SelectFaction(Faction::Ossuan);
  EXPECT_FALSE(Cage()->reward);
}

TEST_F(TrainingTest, WhatThePlayerReadsIsReported) {
  Cage()->on_faction_popup();
  EXPECT_THAT(Last().request.body, testing::HasSubstr("faction_selection"));
  Battle()->on_faction_popup();
  EXPECT_THAT(Last().request.body, testing::HasSubstr("battle_selection"));
  Battle()->on_battle_popup();
  EXPECT_THAT(Last().request.body, testing::HasSubstr("battle_briefing_opened"));
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(),
              ElementsAre("AboutThisFaction", "AboutThisFaction", "BattleBriefing"));
}

TEST_F(TrainingTest, AProfileInWhichNothingHasChangedHereIsNoNews) {
  // Each recording gets one value when it subscribes. A profile that differs only in its rank must
  // not add a second.
  const Recording summaries(Service().CreateTrainingSummaryModel());
  const Recording cages(Cages());
  const Recording battles(Battles());
  Play(R"("rank":3)");
  EXPECT_THAT(summaries.values, SizeIs(1));
  EXPECT_THAT(cages.values, SizeIs(1));
  EXPECT_THAT(battles.values, SizeIs(1));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
