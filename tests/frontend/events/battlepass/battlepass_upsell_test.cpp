/*
 * Checks when the player is offered the paid track of the battle pass, what the offer contains and
 * how the answer is reported. The reason for an offer follows from the profile, the pass and the
 * clock together with the settings, which remember when each reason was last shown and which tier
 * and level were offered. Tests therefore write to these settings directly to set one condition
 * apart from the others. Offer marks a reason as shown before it builds the popup's model.
 */
#include "frontend/events/battlepass/battlepass_upsell.h"

#include "frontend/events/battlepass/battlepass_upsell_popup_model.h"
#include "frontend/store/shop/store_item_model.h"

#include "battlepass_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using enum BattlepassUpsellReason;
using testing::ElementsAre;
using testing::HasSubstr;

// Starts with a pass that runs and a new season offer that counts as shown. Without that mark
// NewSeason would come up where the tests expect None or another reason.
class BattlepassUpsellTest : public BattlepassTest {
 protected:
  BattlepassUpsellTest() {
    Configure(R"("unlockRank":3,"upsellRewardReachedCooldown":60,"upsellCompletedCurrentLevelsCooldown":60)");
    // The last tier of the first level is the last one that is open.
    pass_.reward_tracks[1].levels[0].tiers[0].upsell_reward = true;
    // So long an interval keeps the second level shut throughout these tests, so 20 points
    // complete all that is open.
    pass_.level_unlock_interval = 5000;
    Begin(pass_);
    Pass(10s);
    Shown()[NewSeason] = loop_.Clock().Now();
  }

  OrderedMap<BattlepassUpsellReason, std::optional<Instant>>& Shown() {
    return settings.current.battlepass_upsell_last_shown_at;
  }
  BattlepassUpsellReason Reason() { return Recording(screens_.GetBattlepassUpsellReason()).values.back(); }
  // As the menu does it.
  Shared<BattlepassUpsellPopupModel> Offer(BattlepassUpsellReason reason) {
    Shown()[reason] = loop_.Clock().Now();
    return Recording(upsell_.CreateBattlepassUpsellModel(reason)).values.back();
  }

  // Bound after the base fixture is built and before the constructor's body runs, so the service
  // is resolved before the pass is configured and begun.
  BattlepassUpsell& upsell_ = *rooms_.Resolve<BattlepassUpsell>();
};

TEST_F(BattlepassUpsellTest, ANewPassIsOfferedOnceWhileItRuns) {
  PlayWith("");
  EXPECT_EQ(Reason(), None);
  ForgetNewSeasonOffer(settings);
  EXPECT_EQ(Reason(), NewSeason);
  // With no marks left, each None below comes from its own condition: a rank under 3, a track
  // already bought, or a pass that has not begun or is over.
  Shown() = {};
  EXPECT_EQ(Reason(), NewSeason);
  PlayWith("", /*rank=*/2);
  EXPECT_EQ(Reason(), None);
  PlayWith(R"("tracksUnlockedOffsets":{"sold":-5})");
  EXPECT_EQ(Reason(), None);
  PlayWith("");
  for (const int started : {-10, 1001}) {
    Begin(pass_, started);
    EXPECT_EQ(Reason(), None) << "The store sells the pass that runs.";
  }
}

TEST_F(BattlepassUpsellTest, ARewardWorthThePriceIsOfferedOnceWhenItIsReached) {
  PlayWith(R"("xpEarned":9)");
  EXPECT_EQ(Reason(), None);
  // The first tier takes 10 points and its reward on the sold track is marked for the upsell, so 9
  // are too few.
  PlayWith(R"("xpEarned":10)");
  EXPECT_EQ(Reason(), RewardReached);
  const auto offer = Offer(RewardReached);
  EXPECT_EQ(offer->purchase_description, "BATTLEPASS_UPSELL_REWARD");
  EXPECT_EQ(offer->next_reward.id, "GM");
  EXPECT_EQ(offer->num_rewards, 1);
  EXPECT_EQ(offer->pack_id, "PASS");
  EXPECT_EQ(Reason(), None);
  // The cooldown of 60 seconds is over, but this tier has been offered already and does not come
  // up again.
  Pass(61s);
  EXPECT_EQ(Reason(), None);

  // The next one has to wait for its time.
  pass_.reward_tracks[1].levels[0].tiers[1].upsell_reward = true;
  Begin(pass_);
  // The pass was begun again, so its season offer has to be marked as shown once more.
  Shown()[NewSeason] = loop_.Clock().Now();
  settings.current.battlepass_upsell_last_reward_tier_shown["me"].timestamp = loop_.Clock().Now() + 1s;
  Shown()[RewardReached] = loop_.Clock().Now();
  // 29 points are past the second tier's 20. Exactly 20 would also meet the condition for
  // CompletedCurrentLevels. The reason is held back until 61 seconds have exceeded the cooldown.
  PlayWith(R"("xpEarned":29)");
  EXPECT_EQ(Reason(), None);
  Pass(61s);
  EXPECT_EQ(Reason(), RewardReached);
}

TEST_F(BattlepassUpsellTest, WhoeverHasCompletedAllOpenLevelsIsOfferedMoreOnce) {
  // Marks a later tier as offered, with the greatest possible time, so that RewardReached keeps
  // out of the way. The reason then appears at exactly 20 points and neither before nor after.
  settings.current.battlepass_upsell_last_reward_tier_shown["me"] = {4, Instant::Greatest()};
  for (const auto& [points, reason] : {std::pair(19, None), {20, CompletedCurrentLevels}, {21, None}, {50, None}}) {
    PlayWith(Format(R"("xpEarned":{0})", points));
    EXPECT_EQ(Reason(), reason) << points;
  }
  PlayWith(R"("xpEarned":20)");
  EXPECT_EQ(Offer(CompletedCurrentLevels)->purchase_description, "BATTLEPASS_UPSELL_COMPLETED");
  // Two records hold this offer back independently: the time it was shown and the level it was
  // shown for. Here the time is erased and the level still blocks; below, the level is cleared and
  // a fresh time blocks.
  Shown().Erase(CompletedCurrentLevels);
  EXPECT_EQ(Reason(), None) << "These levels have been offered.";
  settings.current.battlepass_upsell_last_completed_level_shown = {};
  EXPECT_EQ(Reason(), CompletedCurrentLevels);
  Shown()[CompletedCurrentLevels] = loop_.Clock().Now();
  EXPECT_EQ(Reason(), None);
  pass_.is_uncapped = true;
  Begin(pass_);
  Shown() = {{NewSeason, loop_.Clock().Now()}};
  EXPECT_EQ(Reason(), None) << "Nothing holds up the player.";
}

TEST_F(BattlepassUpsellTest, TheOfferSaysWhatIsSold) {
  PlayWith("");
  // One subscription is kept through the whole test, so the offer has to follow the store and the
  // profile while it is open.
  const Recording offers(upsell_.CreateBattlepassUpsellModel(RewardReached));
  EXPECT_EQ(offers.values.back()->pack_store_item, nullptr);
  EXPECT_EQ(offers.values.back()->purchase_description, "BATTLEPASS_UPSELL_DEFAULT") << "There is no such reward.";
  StoreItemModel item;
  item.id = "PASS";
  store_.Offer({item});
  EXPECT_NE(offers.values.back()->pack_store_item, nullptr);
  EXPECT_FALSE(offers.values.back()->battlepass_active);
  PlayWith(R"("tracksUnlockedOffsets":{"sold":-5})");
  EXPECT_TRUE(offers.values.back()->battlepass_active);
  EXPECT_EQ(offers.values.back()->pack_id, "");
}

TEST_F(BattlepassUpsellTest, TheAnswerIsReported) {
  PlayWith(R"("xpEarned":20)");
  // The brace that closes the first report shows that no reward_count follows the trigger, whereas
  // the second sends it as null.
  const struct {
    BattlepassUpsellReason reason;
    DialogResult result;
    const char* report;
  } cases[] = {
      {BattlepassScreen, DialogResult::Abort,
       R"("response":"dismiss","battlepass_season_id":"pass","trigger":"battlepass_screen"})"},
      {CompletedCurrentLevels, DialogResult::Ok,
       R"("response":"purchase","battlepass_season_id":"pass","trigger":"max_progress","reward_count":null})"},
  };
  for (const auto& [reason, result, report] : cases) {
    screens_.ShowBattlepassUpsellPopup(reason);
    dialogs_.HideAllDialogs(result, false);
    EXPECT_THAT(Last().request.body, HasSubstr(report));
  }
  // A popup the dialog service takes for a duplicate must not send a report.
  dialogs_.is_duplicate = true;
  TakeRequests();
  screens_.ShowBattlepassUpsellPopup(NewSeason);
  EXPECT_THAT(TakeRequests(), ElementsAre());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
