/*
 * Checks the summary tiles of the ranked and the Tamsic season: their layout, button, arena and
 * prizes, and what a press on the button sets off. A tile is a snapshot taken from a stream, so
 * the tests set clock, save and rank first and then ask for a new tile, or record the stream to
 * see it change by itself. Presses are judged by the requests sent and the decks opened, which are
 * emptied between steps so that each press is seen alone.
 */
#include "frontend/navigation/war_button.h"

#include "season_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A save like this stands for a player who has joined; "null" stands for one who has not.
constexpr char joined[] = R"({"totalTrophyCount":1300,"trophyTotalMax":1600})";

class SeasonTilesTest : public SeasonTest {
 protected:
  SeasonTilesTest() { Hold(arenas); }

  // The pointer inside may be null, as it is when seasons are switched off; value() only demands
  // that the stream has a present value.
  Shared<SeasonSummaryModel> Tile() { return PresentValue(tiles_.CreateRankedSummaryModel()).value(); }

  // Member initialisers run before the constructor's body, so the tiles are resolved before Hold
  // sets the arenas.
  SeasonTiles& tiles_ = *seasons_.Resolve<SeasonTiles>();
};

TEST_F(SeasonTilesTest, ATileTellsWhereTheSeasonStandsAndWhatCanBeDone) {
  using enum SeasonLayout;
  using enum WarButtonType;
  const struct {
    // Counted from the case before, not from the start: the cases run at 0, 0, 0, 1, 1, 2 and 3
    // hours, so they can't be reordered or dropped singly.
    Duration passed;
    const char* save;
    int rank;
    SeasonLayout layout;
    WarButtonModel button;
    std::vector<std::string> requests, decks;
  } cases[] = {
      {0s, joined, 4, Locked, {None}, {}, {}},
      {0s, "null", 5, BuildUp, {None}, {}, {}},
      {0s, joined, 5, BuildUp, {Red, "WAR"}, {}, {}},
      {1h, "null", 5, Started, {Orange, "CAMPAIGN_JOIN"}, {"/live-events/v3/s/enter"}, {}},
      {0s, joined, 5, Played, {Red, "WAR"}, {}, {"deck s"}},
      {1h, joined, 5, Ended, {Orange, "CAMPAIGN_CLAIM"}, {"/live-events/v3/s/claim"}, {}},
      {1h, joined, 5, Expired, {Orange, "DISMISS"}, {"/live-events/v3/s/dismiss"}, {}},
  };
  for (const auto& [passed, save, rank, layout, button, requests, decks] : cases) {
    SCOPED_TRACE(testing::Message() << static_cast<int>(layout) << " " << save);
    time_->Advance(passed);
    PlayWith(save, rank);
    const Shared<SeasonSummaryModel> tile = Tile();
    EXPECT_EQ(tile->Layout(), layout);
    EXPECT_EQ(*tile->war_button, button);
    // Throws away what the new time and save may have sent, so that only the press is compared.
    TakeRequests();
    tile->on_season_war_clicked();
    EXPECT_EQ(TakeRequests(), requests);
    // The exchange also empties the list for the next case.
    EXPECT_EQ(std::exchange(deck_edit_.opened, {}), decks);
    if (!requests.empty()) Refuse();
  }
}

// The tile is made at two hours, when the season can be claimed, and pressed at three, when a new
// tile would offer DISMISS. The press must do what the button said and still claim.
TEST_F(SeasonTilesTest, APressOnClaimNeverThrowsPrizesAway) {
  time_->Advance(2h);
  PlayWith(joined, 5);
  const Shared<SeasonSummaryModel> tile = Tile();
  EXPECT_EQ(tile->war_button->text, "CAMPAIGN_CLAIM");
  time_->Advance(1h);
  TakeRequests();
  tile->on_season_war_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/s/claim"));
  Refuse();
}

TEST_F(SeasonTilesTest, BothTilesNoticeByThemselvesWhenASeasonBeginsAndEnds) {
  // In seconds, "s" runs from 60 to 120 and is over at 180, while "t" runs from 90 to 150 and is
  // over at 300. The steps below stop two seconds behind a change, at 62, 92, 152 and 182.
  Announce(R"("s":{"id":"s","activeStartTimeOffset":60,"activeEndTimeOffset":120,"endTimeOffset":180,"season":{}},
              "t":{"id":"t","activeStartTimeOffset":90,"activeEndTimeOffset":150,"endTimeOffset":300,
                   "season":{"isTamsic":true}})");
  const Recording ranked(tiles_.CreateRankedSummaryModel()), tamsic(tiles_.CreateTamsicSummaryModel());
  const auto states = [&] { return std::pair(ranked.values.back()->state, tamsic.values.back()->state); };
  using enum LiveEvent::State;
  EXPECT_EQ(states(), std::pair(ComingSoon, ComingSoon));
  RequestsIn(62s);
  EXPECT_EQ(states(), std::pair(InProgress, ComingSoon));
  RequestsIn(30s);
  EXPECT_EQ(states(), std::pair(InProgress, InProgress));
  RequestsIn(60s);
  EXPECT_EQ(states(), std::pair(Ended, Ended));
  RequestsIn(30s);
  EXPECT_EQ(states(), std::pair(Finished, Ended));
  // An hour back lies before both beginnings, so both tiles must return to ComingSoon without a
  // new announcement.
  time_->SetNow(loop_.Clock().Now() - 1h);
  RequestsIn(2s);
  EXPECT_EQ(states(), std::pair(ComingSoon, ComingSoon)) << "The player has set his clock.";
}

TEST_F(SeasonTilesTest, ATileShowsTheArenaThatTheTrophiesReach) {
  // Prizes depend on trophyTotalMax: 250 is enough for one even with no trophies now. An arena is
  // reached at exactly its trophies, as 1000 gives index 1. A player below the first arena is
  // still shown that one, and -1 is kept for a season without arenas.
  const struct {
    const char *arenas, *save;
    int index;
    const char* title;
    bool has_rewards;
  } cases[] = {
      {arenas, "null", 0, "Pit", false},
      {arenas, R"({"totalTrophyCount":1000,"trophyTotalMax":1000,"rewardsClaimed":[[true,true,true]]})", 1, "Bog",
       false},
      {arenas, R"({"totalTrophyCount":0,"trophyTotalMax":250})", 0, "Pit", true},
      {arenas, R"({"totalTrophyCount":0,"trophyTotalMax":500,"rewardsClaimed":[[true]]})", 0, "Pit", true},
      {R"({"title":"High","unlockValue":100})", "null", 0, "High", false},
      {"", R"({"totalTrophyCount":900,"trophyTotalMax":900})", -1, "", false},
  };
  // These names hide the constant arenas of the fixture, so Hold gets the arenas of the case.
  for (const auto& [arenas, save, index, title, has_rewards] : cases) {
    SCOPED_TRACE(save);
    Hold(arenas);
    PlayWith(save);
    const Shared<SeasonSummaryModel> tile = Tile();
    EXPECT_EQ(tile->current_arena_index, index);
    EXPECT_EQ(tile->current_arena_title, title);
    EXPECT_EQ(tile->has_rewards_to_claim, has_rewards);
  }
}

TEST_F(SeasonTilesTest, WithoutASeasonTheNextOneIsComing) {
  Announce("");
  PlayWith("null", 7);
  // With no season announced the tile asks for rank 8, although rank 5 was enough for the running
  // season in the first test.
  EXPECT_EQ(Tile()->Layout(), SeasonLayout::Locked);
  EXPECT_EQ(Tile()->unlock_rank, 8);
  PlayWith("null", 8);
  EXPECT_EQ(Tile()->Layout(), SeasonLayout::ComingSoon);
  EXPECT_EQ(Tile()->war_button->type, WarButtonType::None);
  layers.SetOverrides({R"({"liveEvents":{"seasons":{"isEnabled":false}}})"});
  // Switched off, the stream still yields, but a null model; were it silent, Tile() would throw.
  EXPECT_EQ(Tile(), nullptr);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
