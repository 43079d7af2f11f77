/*
 * Checks the battle pass screen and its progress widget on a simulated clock and server. PlayWith
 * supplies the player's progress, Begin puts a pass in place and Pass lets time go by; the models
 * made by screens_ are then read through Recording, whose last value is the current state. Presses
 * are judged by the dialogs and requests they cause. The expected numbers rest on two levels of
 * two tiers, complete at 10, 20, 30 and 50 points, with a treasury after them.
 */
#include "frontend/rewards/reward_model.h"

#include "battlepass_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class BattlepassScreensTest : public BattlepassTest {
 protected:
  // Subscribes anew at each call and copies the last value before the temporary Recording goes, so
  // a test sees the widget as it is at that moment.
  Shared<BattlepassProgressWidgetModel> Widget() {
    return Recording(screens_.CreateBattlepassProgressWidget(true)).values.back();
  }
  std::vector<std::string> OpenDialogs() const { return dialogs_.GetDialogStackSceneNames(); }

  // The row must be a tier (1, 2, 4 or 5 here): for a level or the treasury the cast gives null,
  // which the next line would dereference.
  static Shared<BattlepassRewardModel> Reward(const BattlepassScreenModel& screen, std::size_t row, std::size_t track) {
    const auto tier = std::dynamic_pointer_cast<BattlepassTierModel>(screen.rows.at(row));
    return Recording(tier->battlepass_reward_models.at(track)).values.back();
  }
};

TEST_F(BattlepassScreensTest, ARowOfWhichNothingHasChangedStaysTheSame) {
  PlayWith(R"("xpEarned":12)");
  const Recording screens(screens_.CreateBattlepassScreenModel());
  const auto before = screens.values.back();
  ASSERT_THAT(before->rows, SizeIs(7)) << "two levels, four tiers, and the treasury";
  // 12 points are past the first tier's 10 and short of the second's 20, so one reward waits.
  EXPECT_EQ(before->current_row, 0);
  EXPECT_EQ(before->rewards_available, 1);
  PlayWith(R"("xpEarned":35,"prizesCollected":{"free":{"0":[0]}})");
  const auto after = screens.values.back();
  std::vector<int> changed;
  for (int row = 0; row < 7; ++row) {
    // Compares pointers, not contents: a row without changes has to remain the same object.
    if (before->rows[row] != after->rows[row]) changed.push_back(row);
  }
  // Row 1 had its free reward collected, 35 points complete rows 2 and 4 at 20 and 30, and row 5
  // is now under way to 50. The level rows 0 and 3 and the treasury in row 6 are kept.
  EXPECT_THAT(changed, ElementsAre(1, 2, 4, 5));
  EXPECT_EQ(after->current_row, 3);
  PlayWith(R"("xpEarned":50)");
  EXPECT_EQ(screens.values.back()->current_row, 6);
  const std::size_t count = screens.values.size();
  PlayWith(R"("xpEarned":50)");
  EXPECT_THAT(screens.values, SizeIs(count)) << "A profile without news is none.";
}

TEST_F(BattlepassScreensTest, TheNextLevelSaysWhenItOpens) {
  PlayWith("");
  const Recording screens(screens_.CreateBattlepassScreenModel());
  const Instant start = loop_.Clock().Now();
  // Looks at the newest screen at each call, so that a check after Pass sees the row as it is
  // then.
  const auto opening = [&](std::size_t row) {
    return std::dynamic_pointer_cast<BattlepassLevelModel>(screens.values.back()->rows.at(row))->unlock_time;
  };
  Pass(2s);
  EXPECT_EQ(opening(0), std::nullopt);
  EXPECT_EQ(opening(3), start + 400s);
  Pass(400s);
  EXPECT_EQ(opening(3), std::nullopt);
}

TEST_F(BattlepassScreensTest, NothingIsSoldOfAPassThatHasEnded) {
  PlayWith(R"("xpEarned":12)");
  const Recording screens(screens_.CreateBattlepassScreenModel());
  EXPECT_TRUE(screens.values.back()->on_activate_clicked);
  // The recorded screen has to drop its activation by itself once time has run out, yet the reward
  // earned with 12 points still counts.
  for (int seconds = 0; seconds < 1002; ++seconds) Pass(1s);
  EXPECT_FALSE(screens.values.back()->on_activate_clicked);
  EXPECT_EQ(screens.values.back()->rewards_available, 1);
}

TEST_F(BattlepassScreensTest, EachPressClaimsItsOwn) {
  PlayWith(R"("xpEarned":250)");
  const auto screen = Recording(screens_.CreateBattlepassScreenModel()).values.back();
  // Row 4 is the first tier of the second level, hence levelIndex 1 and tierIndex 0. Claiming all
  // sends -1 for both, while the treasury sends 0 and is told apart by claimTreasury.
  const struct {
    Delegate<> press;
    const char* body;
  } cases[] = {
      {screen->on_claim_all,
       R"({"levelIndex":-1,"tierIndex":-1,"rewardTrackId":null,"claimAll":true,"claimTreasury":false})"},
      {Reward(*screen, 4, 1)->on_reward_clicked,
       R"({"levelIndex":1,"tierIndex":0,"rewardTrackId":"sold","claimAll":false,"claimTreasury":false})"},
      {std::dynamic_pointer_cast<BattlepassTreasuryModel>(screen->rows.back())->on_treasury_claim_clicked,
       R"({"levelIndex":0,"tierIndex":0,"rewardTrackId":null,"claimAll":false,"claimTreasury":true})"},
  };
  for (const auto& [press, body] : cases) {
    press();
    EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/pass/claim-battlepass-rewards"));
    EXPECT_EQ(Last().request.body, body);
    // The claim is answered, then the request that follows it, so the next press does not meet an
    // unfinished exchange.
    Last().Answer("");
    RequestsIn(100ms);
    Last().Answer(ProfileText());
  }
}

TEST_F(BattlepassScreensTest, TheWidgetTellsTheTierAndTheNext) {
  // 45 points are 10 + 10 + 10 for three tiers and 15 of the 20 for the fourth. At 50 the tiers
  // are used up and the treasury begins at 0 of 100.
  const struct {
    int points, progress;
    LevelDisplayInfo current, next;
  } cases[] = {
      {0, 0, {10, 0, 0}, {10, 0, 1}},
      {10, 0, {10, 0, 1}, {10, 1, 0}},
      {45, 15, {20, 1, 1}, {100, 0, 0, true}},
      {50, 0, {100, 0, 0, true}, {100, 1, 0, true}},
      {170, 100, {100, 0, 0, true}, {100, 1, 0, true}},  // nothing else has been released
      {5000, 100, {100, 4, 0, true}, {100, 5, 0, true}},
  };
  const auto text = [](const LevelDisplayInfo& info) {
    return Format("{0} {1} {2} {3}", info.max_progress, info.level, info.tier, info.is_treasury);
  };
  for (const auto& [points, progress, current, next] : cases) {
    PlayWith(Format(R"("xpEarned":{0})", points));
    EXPECT_EQ(Widget()->current_progress, progress) << points;
    EXPECT_EQ(text(Widget()->current_level_info), text(current)) << points;
    EXPECT_EQ(text(Widget()->next_level_info), text(next)) << points;
  }
}

TEST_F(BattlepassScreensTest, WhatIsMissingInThePassLeavesTheWidgetEmptyOrFull) {
  PlayWith(R"("xpEarned":70)");
  // Without a treasury, 70 points cannot go beyond the 50 of the last tier, which stays full at 20
  // of 20.
  pass_.treasury.reset();
  Begin(pass_);
  EXPECT_EQ(Widget()->current_progress, 20);
  EXPECT_EQ(Widget()->current_level_info.max_progress, 20);
  Begin({.reward_tracks = pass_.reward_tracks});
  EXPECT_EQ(Widget()->current_level_info.max_progress, 0);
  Begin({});
  EXPECT_THAT(Recording(screens_.CreateBattlepassScreenModel()).values.back()->rows, IsEmpty());
}

TEST_F(BattlepassScreensTest, APressOpensThePassOrCollectsWhatIsLeftOfIt) {
  PlayWith(R"("xpEarned":12)", /*rank=*/2);
  EXPECT_EQ(Widget()->ftue_unlock_rank, 3);
  Widget()->on_battlepass_clicked();
  EXPECT_THAT(OpenDialogs(), IsEmpty());

  PlayWith(R"("xpEarned":12)");
  EXPECT_EQ(Widget()->ftue_unlock_rank, std::nullopt);
  Widget()->on_battlepass_clicked();
  EXPECT_THAT(OpenDialogs(), ElementsAre("BattlepassScreen"));
  // Forgets the dialog just opened, or the check for an empty stack below would find it.
  dialogs_.requests.clear();

  // A pass that began 1001 seconds ago is over, so a press claims what the 12 points have earned
  // instead of opening the screen.
  Begin(pass_, /*started=*/1001);
  Pass();
  TakeRequests();
  Widget()->on_battlepass_clicked();
  EXPECT_THAT(OpenDialogs(), IsEmpty());
  EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/pass/claim-battlepass-rewards"));
  errors.is_silent = true;
  Last().Refuse("event_not_found");
  EXPECT_THAT(RequestsIn(100ms), ElementsAre(events_call, profile_call)) << "Another device was faster.";
}

TEST_F(BattlepassScreensTest, AnEndedPassWithoutThePlayerJustMakesWay) {
  PlayWith("");
  Begin(pass_, /*started=*/1001);
  RequestsIn(1s);
  // No points were earned, so there is nothing to claim and the press just fetches the events.
  Widget()->on_battlepass_clicked();
  EXPECT_THAT(RequestsIn(100ms), ElementsAre(events_call));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
