/*
 * Drives the season screen from outside: the tests set the season's arenas with Hold and the
 * player's save with PlayWith, then look at the models that CreateSeasonScreenModel streams. The
 * ladder in such a model is one flat list in which an arena is followed by its stages, so a row's
 * number counts arenas and stages together. Some tests take the model that is present at the
 * moment, others record the stream first and then change the arenas, the save or the time. The
 * save has to be set before a present value is read, because that model does not follow later
 * changes.
 */
#include "season_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class SeasonLaddersTest : public SeasonTest {
 protected:
  SeasonLaddersTest() { Hold(arenas); }

  // There must be a current season when this is called, since value() throws on an empty optional.
  Shared<const LiveEvent> Event() { return PresentValue(State().CurrentSeason()).value(); }
  Observable<Shared<SeasonScreenModel>> Screens() {
    // The event is looked up once, at the call, so a screen stays bound to the season that was
    // current when it was opened.
    return seasons_.Resolve<SeasonLadders>()->CreateSeasonScreenModel(Event(), nullptr);
  }
  // Each row as a letter: of an arena, whether it is locked, in progress, the player's own or completed; of a stage,
  // whether it is locked, claimable, or claimed. A mark stands where the way of the player ends.
  static std::string Drawn(const SeasonScreenModel& screen) {
    std::string drawn;
    for (const Shared<SeasonRowModel>& row : screen.ladder) {
      if (const auto* const arena = dynamic_cast<const SeasonArenaModel*>(row.get())) {
        const SeasonArenaModel::State& state = arena->state;
        // The order decides: an arena in progress is 'P' whatever its other flags say, and 'L' is
        // what remains when no other letter fits.
        drawn += state.in_progress ? 'P' : state.current_arena ? 'O' : arena->Completed() ? 'C' : 'L';
        drawn += state.path.ends_here ? "<" : "";
      } else if (const auto* const stage = dynamic_cast<const SeasonArenaStageModel*>(row.get())) {
        // Claimable is asked before claimed, and '.' is left for a stage that is neither.
        drawn += stage->IsClaimable() ? '!' : stage->state.reward_claimed ? 'v' : '.';
        drawn += stage->state.current_stage ? "<" : "";
      }
    }
    return drawn;
  }
};

TEST_F(SeasonLaddersTest, TheLadderShowsWhereThePlayerStands) {
  // The mark follows totalTrophyCount, while prizes may lie beyond it: with 1300 trophies and a
  // maximum of 1600 the way ends at row 5, yet row 6 is claimable. Claims missing from the save
  // count as not made, so [[true,false]] leaves both the second and the third stage open.
  const struct {
    const char* save;
    const char* drawn;
    // This need not be the marked row. Without a save the mark stands at row 0 and this is 1; with
    // 1100 trophies the mark stands at row 4 and this is 3.
    int current_row;
    bool has_claimable;
  } cases[] = {
      {"null", "P<...L...L.", 1, false},
      {R"({"totalTrophyCount":1300,"trophyTotalMax":1600,"rewardsClaimed":[[true,true,true]]})", "CvvvO!<!.L.", 5,
       true},
      {R"({"totalTrophyCount":1100,"trophyTotalMax":1100,"rewardsClaimed":[[true,false]]})", "Cv!!P<...L.", 3, true},
      {R"({"totalTrophyCount":2250,"trophyTotalMax":2250,"rewardsClaimed":[[true,true,true],[true,true,true],[true]]})",
       "CvvvCvvvOv<", 9, false},
      {R"({"totalTrophyCount":9000,"trophyTotalMax":9000})", "C!!!C!!!O!<", 9, true},
  };
  for (const auto& [save, drawn, current_row, has_claimable] : cases) {
    SCOPED_TRACE(save);
    PlayWith(save);
    const Shared<SeasonScreenModel> screen = PresentValue(Screens()).value();
    EXPECT_EQ(Drawn(*screen), drawn);
    EXPECT_EQ(screen->current_row, current_row);
    EXPECT_EQ(screen->has_claimable_rewards, has_claimable);
  }
}

// The expected numbers fit steps of 250 trophies: 50 / 250 = 0.2 in the first row, and 800 fills
// three rows and leaves (800 - 750) / 250 = 0.2 for the fourth.
TEST_F(SeasonLaddersTest, TheWayUpLeadsThroughEachRowInProportion) {
  const auto progress = [&](const std::string& trophies) {
    PlayWith(R"({"totalTrophyCount":)" + trophies + "}");
    const Shared<SeasonScreenModel> screen = PresentValue(Screens()).value();
    std::vector<float> progress;
    for (const Shared<SeasonRowModel>& row : screen->ladder) {
      const auto* const arena = dynamic_cast<const SeasonArenaModel*>(row.get());
      const auto* const stage = dynamic_cast<const SeasonArenaStageModel*>(row.get());
      // A row that is not an arena must be a stage, because the second pointer is used without a
      // check.
      progress.push_back(arena ? arena->state.path.progress : stage->state.path.progress);
    }
    return progress;
  };
  EXPECT_THAT(progress("50"), ElementsAre(0.2f, 0, 0, 0, 0, 0, 0, 0, 0, 0));
  EXPECT_THAT(progress("800"), ElementsAre(1, 1, 1, 0.2f, 0, 0, 0, 0, 0, 0));
  EXPECT_THAT(progress("1000"), ElementsAre(1, 1, 1, 1, 0, 0, 0, 0, 0, 0));
  // The arena and both stages open at 100, so no trophies lie between them. Such an empty span
  // must still give a plain 0 at 99 and a plain 1 at 100, not the result of a division by zero.
  Hold(R"({"unlockValue":100,"stages":[{"unlockValue":100},{"unlockValue":100}]})");
  EXPECT_THAT(progress("99"), ElementsAre(0, 0, 0));
  EXPECT_THAT(progress("100"), ElementsAre(1, 1, 1));
  Hold("");
  EXPECT_THAT(progress("100"), IsEmpty());
}

TEST_F(SeasonLaddersTest, WhatHasNotChangedKeepsItsModel) {
  PlayWith(R"({"totalTrophyCount":1300,"trophyTotalMax":1300})");
  // The recording starts between the two saves, so it holds one model for each.
  const Recording screens(Screens());
  PlayWith(R"({"totalTrophyCount":1330,"trophyTotalMax":1330})");
  ASSERT_THAT(screens.values, SizeIs(2));
  const std::vector<Shared<SeasonRowModel>>&before = screens.values[0]->ladder, &after = screens.values[1]->ladder;
  ASSERT_EQ(before.size(), after.size());
  // Going from 1300 to 1330 trophies moves the way only within row 5, so that row alone may get a
  // new model.
  for (std::size_t i = 0; i < before.size(); ++i) EXPECT_EQ(before[i] == after[i], i != 5) << i;
  const auto rewards = [](const SeasonRowModel& row) {
    return dynamic_cast<const SeasonArenaStageModel&>(row).rewards;
  };
  EXPECT_EQ(rewards(*before[5]), rewards(*after[5]));
}

TEST_F(SeasonLaddersTest, AnOpenLadderFollowsItsSeason) {
  PlayWith(R"({"totalTrophyCount":100})");
  const Recording screens(Screens());
  // Reads the newest model at each call, so the same lambda serves after each change.
  const auto drawn = [&] { return Drawn(*screens.values.back()); };
  EXPECT_EQ(drawn(), "P<...L...L.");
  // With 100 trophies the arena at 0 and the stage at 90 are both reached, so the mark moves to
  // the last row.
  Hold(R"({"unlockValue":0,"stages":[{"unlockValue":90}]})");
  EXPECT_EQ(drawn(), "O.<");
  // With the season gone the ladder returns to the event it was opened with, not to the arenas
  // held in between.
  Announce("");
  EXPECT_EQ(drawn(), "P<...L...L.") << "Whoever still looks at it sees it as it was.";
  // The end must show between 119 and 121 minutes, without any new announcement.
  Pass(119min);
  EXPECT_FALSE(screens.values.back()->has_ended);
  Pass(2min);
  EXPECT_TRUE(screens.values.back()->has_ended);
}

TEST_F(SeasonLaddersTest, OneStageOrAllOfThemAreClaimed) {
  PlayWith(R"({"totalTrophyCount":1300,"trophyTotalMax":1300})");
  const Shared<SeasonScreenModel> screen = PresentValue(Screens()).value();
  TakeRequests();
  // Row 5 is the first stage of the second arena: rows 0 to 3 are the first arena with its three
  // stages, and row 4 is the second arena. Hence arenaIndex 1 and stageIndex 0.
  dynamic_cast<const SeasonArenaStageModel&>(*screen->ladder[5]).on_arena_stage_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/s/claim"));
  EXPECT_EQ(Last().request.body, R"({"arenaIndex":1,"stageIndex":0,"claimAllStages":false})");
  // Settles the first claim, so that it is no longer pending when the next button is pressed.
  Refuse();
  screen->on_claim_all_clicked();
  EXPECT_EQ(Last().request.body, R"({"arenaIndex":0,"stageIndex":0,"claimAllStages":true})");
}

TEST_F(SeasonLaddersTest, ThePlayersPlaceIsTakenFromTheBoard) {
  const Recording screens(Screens());
  const auto place = [&] {
    return dynamic_cast<const SeasonArenaModel&>(*screens.values.back()->ladder.front()).state.leaderboard_position;
  };
  EXPECT_EQ(place(), std::nullopt);
  // The player is "me", so his place is 4 and not that of the entry above him. Once his entry is
  // missing, the place must vanish instead of keeping its old value.
  Rank(R"("s":{"entries":[{"playerId":"you","position":3},{"playerId":"me","position":4}]})");
  EXPECT_EQ(place(), 4);
  Rank(R"("s":{"entries":[{"playerId":"you","position":3}]})");
  EXPECT_EQ(place(), std::nullopt);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
