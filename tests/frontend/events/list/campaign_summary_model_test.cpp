/*
 * Checks what a campaign's entry in the list says, by building CampaignSummaryModel straight from
 * a stage and a CampaignSituation, with no services or streams between. Road supplies the stages,
 * SaveWith the player's progress and BoardWith the ranking, and SummaryOf puts them together. A
 * field left out of the situation is a case of its own: no save means that the player never
 * joined, and no save_before that the earlier stage was not played.
 */
#include "frontend/events/list/campaign_summary_model.h"

#include <gmock/gmock.h>

#include "api/records/leaderboards.h"
#include "api/records/live_event_progress.h"
#include "frontend/events/campaigns/event_campaign.h"

namespace OrvikGames::Tamsic {
namespace {

using enum LiveEvent::State;

// An exploration of two stages. The prizes of the first are for 1 and 3 victories, those of the second for 2 and 4.
Shared<const LiveEvent> Road() {
  LiveEvent event;
  event.id = "road";
  Exploration& exploration = event.exploration.emplace();
  // The number serves twice, as the stage's place and as its first prize: 1 gives prizes at 1 and
  // 3, 2 gives them at 2 and 4.
  for (const int first : {1, 2}) {
    ExplorationStage& stage = exploration.stages.emplace_back();
    stage.id = first == 1 ? "road_1" : "road_2";
    // Set on the first stage as well, which has none before it and must be open all the same.
    stage.requires_previous_stage_completion = true;
    Campaign campaign;
    campaign.milestone_prizes.emplace();
    for (const int wins : {first, first + 2}) {
      MilestonePrize& prize = campaign.milestone_prizes->emplace_back();
      prize.wins_required = wins;
    }
    stage.campaign = std::make_shared<const Campaign>(campaign);
  }
  return std::make_shared<const LiveEvent>(event);
}

// The claimed prizes are a count, not an index: 2 means that both prizes of a stage are taken. The
// flag stands for the other prize, the one that a ranked player can collect once the event has
// ended.
Shared<const LiveEventCampaignSaveData> SaveWith(int wins, int claimed, bool prize_collected = false) {
  LiveEventCampaignSaveData save;
  save.num_wins = wins;
  save.milestone_prizes_claimed = claimed;
  save.prize_collected = prize_collected;
  return std::make_shared<const LiveEventCampaignSaveData>(save);
}

// The board has a single entry, so the id alone decides whether the player of a situation is
// ranked.
Shared<const LiveEventLeaderboard> BoardWith(const std::string& player_id) {
  LeaderboardEntry entry;
  entry.player_id = player_id;
  entry.tier = 0;
  entry.position = 6;
  LiveEventLeaderboard board;
  board.brackets.emplace_back();
  board.entries = {entry};
  return std::make_shared<const LiveEventLeaderboard>(board);
}

CampaignSummaryModel SummaryOf(int stage_index, const CampaignSituation& situation) {
  return {EventCampaign::In(Road(), stage_index).value(), situation};
}

TEST(CampaignSummaryTest, ShowsTheLastPrizeThatCanBeClaimedOrElseTheNext) {
  // Stage 0 has its prizes at 1 and 3 victories. With 3 wins and none claimed both are due, and
  // the later one, index 1, is shown. With 1 win and 1 claimed the way to the next starts at the
  // prize before it, so progress is 0 and not a third. Once both are claimed no prize is shown and
  // the progress stays full.
  struct {
    int wins, claimed;
    std::optional<int> shown;
    float progress;
  } const cases[] = {{0, 0, 0, 0}, {1, 0, 0, 1}, {3, 0, 1, 1}, {1, 1, 1, 0}, {3, 2, std::nullopt, 1}};
  for (const auto& [wins, claimed, shown, progress] : cases) {
    SCOPED_TRACE(testing::Message() << wins << " victories, " << claimed << " claimed");
    const CampaignSummaryModel summary = SummaryOf(0, {.state = InProgress, .save = SaveWith(wins, claimed)});
    EXPECT_EQ(summary.shown_milestone, shown);
    EXPECT_EQ(summary.current_milestone_progress, progress);
    EXPECT_EQ(summary.current_milestone_tier, claimed);
    EXPECT_FALSE(summary.HasSomethingToClaim());  // that is for the campaign's own screen while it runs
  }
}

TEST(CampaignSummaryTest, AStageIsLockedUntilTheOneBeforeHasItsLastVictory) {
  EXPECT_FALSE(SummaryOf(0, {.state = InProgress}).show_lock);
  // The last prize of the stage before needs 3 victories, and only those count: 2 wins with both
  // prizes claimed keep the lock, 3 wins with none claimed open it.
  struct {
    Shared<const LiveEventCampaignSaveData> save_before;
    bool is_locked;
  } const cases[] = {{nullptr, true}, {SaveWith(2, 2), true}, {SaveWith(3, 0), false}, {SaveWith(4, 0), false}};
  for (const auto& [save_before, is_locked] : cases) {
    const CampaignSummaryModel summary = SummaryOf(1, {.state = InProgress, .save_before = save_before});
    EXPECT_EQ(summary.show_lock, is_locked) << summary.lock_wins;
    EXPECT_EQ(summary.CanBePressed(), !is_locked);
    EXPECT_EQ(summary.lock_wins_required, 3);
  }
}

TEST(CampaignSummaryTest, AStageIsCompletedOnceNothingIsLeftToClaim) {
  const auto board = BoardWith("me");
  // While the event runs, claimed milestones are enough and the ranking prize is not waited for.
  // After its end an uncollected prize or an unclaimed milestone keeps the stage open. The last
  // player has neither, being absent from the board and without a victory, yet does not count as
  // completed.
  struct {
    const char* what;
    CampaignSituation situation;
    bool has_prize, has_milestones, is_completed;
  } const cases[] = {
      {"runs", {.state = InProgress, .save = SaveWith(3, 2), .board = board}, false, false, true},
      {"has a prize", {.state = Ended, .save = SaveWith(3, 2), .board = board}, true, false, false},
      {"has all", {.state = Ended, .save = SaveWith(3, 2, true), .board = board}, false, false, true},
      {"has a milestone", {.state = Ended, .save = SaveWith(3, 1, true), .board = board}, false, true, false},
      {"is not ranked", {.state = Ended, .save = SaveWith(0, 0), .board = BoardWith("you")}, false, false, false},
  };
  // Taken by value, because the player's id is added to the situation of each case.
  for (auto [what, situation, has_prize, has_milestones, is_completed] : cases) {
    SCOPED_TRACE(what);
    situation.player_id = "me";
    const CampaignSummaryModel summary = SummaryOf(0, situation);
    EXPECT_EQ(summary.has_rewards_to_claim, has_prize);
    EXPECT_EQ(summary.has_milestone_rewards_to_claim, has_milestones);
    EXPECT_EQ(summary.stage_completed, is_completed);
    EXPECT_EQ(summary.CanBePressed(), !is_completed);
  }
}

TEST(CampaignSummaryTest, AStageWithoutPrizesForVictoriesIsFoughtToItsEnd) {
  const auto event = std::make_shared<LiveEvent>(*Road());
  Campaign campaign;
  // The list is there but empty, so nothing is left to claim from the very start. That alone must
  // not make the stage completed, or a player who has joined could no longer enter it.
  campaign.milestone_prizes.emplace();
  event->exploration->stages[0].campaign = std::make_shared<const Campaign>(campaign);
  const CampaignSituation joined = {.state = InProgress, .save = SaveWith(2, 0)};
  EXPECT_TRUE(CampaignSummaryModel(EventCampaign::In(event, 0).value(), joined).CanBePressed());
}

TEST(CampaignSummaryTest, WhoeverLeavesTheBoardHasNoPlaceAnyMore) {
  // Neither situation has a save, so the difference between the two comes from the board alone.
  const CampaignSituation ranked = {.state = InProgress, .board = BoardWith("me"), .player_id = "me"};
  EXPECT_EQ(SummaryOf(0, ranked).standing.position, 6);
  EXPECT_TRUE(SummaryOf(0, ranked).is_ranked);
  EXPECT_FALSE(SummaryOf(0, ranked).is_new);
  const CampaignSummaryModel left = SummaryOf(0, {.state = InProgress, .board = BoardWith("you"), .player_id = "me"});
  EXPECT_FALSE(left.standing.HasStanding());
  EXPECT_FALSE(left.is_ranked);
  EXPECT_TRUE(left.is_new);
}

TEST(CampaignSummaryTest, WhatWasMissedCannotBeJoinedAnyMore) {
  EXPECT_TRUE(SummaryOf(0, {.state = InProgress}).CanBePressed());
  EXPECT_FALSE(SummaryOf(0, {.state = Ended}).CanBePressed());
  // A save is what tells a player who took part from one who missed it; a single victory is enough
  // to get in after the end.
  EXPECT_TRUE(SummaryOf(0, {.state = Ended, .save = SaveWith(1, 0)}).CanBePressed());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
