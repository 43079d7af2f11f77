/*
 * Follows a mission from its saved progress to its tile, its screen and the requests that a press
 * sends. A test shapes mission_, saves progress through the profile and passes Event() to
 * Missions, whose models it reads at once or records while the clock moves on. The rewards are
 * numbered after their tiers, so an amount tells which tier was chosen. Score, claimed tiers and
 * time together decide whether a press opens the screen, claims or dismisses.
 */
#include "frontend/events/list/missions.h"

#include "api/records/live_event_progress.h"
#include "api/records/player_profile.h"
#include "engine/draw/texture.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/list/mission_tier_parts.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/state/event_state_fixture.h"
#include "frontend/rewards/reward_model.h"
#include "support/fake_collection.h"
#include "support/fake_dialogs.h"
#include "support/fake_store.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// The amount is a hundredth of the target, so a reward of 6 can only come from the tier at 600.
MissionRewardStage TierOf(int target, RewardType type = RewardType::Currency) {
  return {.target = target, .type = type, .id = "GM", .count = target / 100};
}

// A mission that began an hour ago, ends in an hour, and expires in two.
class MissionsTest : public EventStateTest {
 protected:
  MissionsTest() {
    // The fakes and the rewards have to be bound before Missions is created, as it gets its
    // services from house_.
    Bind<ICollectionService>(collection_);
    Bind<IDialogService>(dialogs_);
    Bind<IStoreService>(store_);
    rewards_ = house_.Create<EventRewards>();
    Bind(*rewards_);
    missions_ = house_.Create<Missions>();
    FollowProfiles();
    mission_.title = "Title";
    mission_.rewards = {TierOf(200), TierOf(400), TierOf(600), TierOf(1000, RewardType::Pack)};
    // Forgets the requests of the set-up, so that the tests see their own.
    TakeRequests();
  }

  // The data goes into the profile as it is, so "null" stands for a mission without any progress.
  void Save(const std::string& data) {
    repository.SetPlayerProfile(ProfileWith(R"("liveEvents":{"m":{"mission":)" + data + "}}"));
  }

  // Copies mission_ and reads the clock when called, so later changes to mission_ do not reach an
  // event already made.
  Shared<const LiveEvent> Event() {
    const Instant now = loop_.Clock().Now();
    LiveEvent event;
    event.id = "m";
    event.active_start_time = now - 1h;
    event.active_end_time = now + 1h;
    event.end_time = now + 2h;
    event.mission = std::make_shared<const Mission>(mission_);
    return std::make_shared<const LiveEvent>(event);
  }

  static int AmountOf(const Observable<Shared<RewardModel>>& reward) { return PresentValue(reward).value()->amount; }

  FakeCollection collection_;
  FakeDialogs dialogs_;
  FakeStore store_;
  Shared<EventRewards> rewards_;
  Shared<Missions> missions_;
  Mission mission_;
};

TEST_F(MissionsTest, ATileShowsTheWayToTheNextTierOrWhatCanBeClaimed) {
  // Tiers count from 0, and -1 means none yet. At 450 the score is 50 of 200 points past the tier
  // at 400, a quarter; with the least share of .1 that makes .1 + .9 * .25 = .325. Without any
  // score the share is 0, not .1. A claimable tier shows its own reward, 4, in place of the next
  // one, 6. A currentTier of 7 lies past the last index, 3, and is treated as the last tier.
  struct {
    const char* save;
    int tier_score, next_score, shown_reward;
    bool can_claim;
    float share;
  } const cases[] = {
      {"null", 0, 200, 2, false, 0},
      {R"({"currentScore":50,"currentTier":-1,"lastTierClaimed":-1})", 0, 200, 2, false, .325f},
      {R"({"currentScore":450,"currentTier":1,"lastTierClaimed":1})", 400, 600, 6, false, .325f},
      {R"({"currentScore":450,"currentTier":1,"lastTierClaimed":0})", 400, 600, 4, true, .325f},
      {R"({"currentScore":1200,"currentTier":3,"lastTierClaimed":3})", 1000, 1000, 10, false, 1},
      {R"({"currentScore":1200,"currentTier":7,"lastTierClaimed":3})", 1000, 1000, 10, true, 1},
  };
  for (const auto& [save, tier_score, next_score, shown_reward, can_claim, share] : cases) {
    SCOPED_TRACE(save);
    Save(save);
    const auto tile = PresentValue(missions_->CreateMissionSummaryModel(Event())).value();
    EXPECT_EQ(tile->current_tier_score, tier_score);
    EXPECT_EQ(tile->next_tier_score, next_score);
    EXPECT_EQ(AmountOf(tile->reward_model), shown_reward);
    EXPECT_EQ(tile->has_rewards_to_claim, can_claim);
    EXPECT_FLOAT_EQ(tile->Share(.1f), share);
  }
}

TEST_F(MissionsTest, AMissionWithoutTiersOrWithoutASpanBetweenThemIsStillShown) {
  mission_.rewards = {};
  Save("null");
  const auto empty = PresentValue(missions_->CreateMissionSummaryModel(Event())).value();
  EXPECT_EQ(empty->num_tiers, 0);
  EXPECT_TRUE(PresentValue(missions_->CreateMissionScreenModel(Event())).value()->mission_rewards.empty());

  // Two tiers at the same score leave a span of 0 to divide by. The share then jumps from 0 at 99
  // to 1 at 100.
  mission_.rewards = {TierOf(100), TierOf(100)};
  for (const auto& [score, share] : {std::pair(99, 0.f), std::pair(100, 1.f)}) {
    Save(Format(R"({"currentScore":{0},"currentTier":0,"lastTierClaimed":0})", score));
    EXPECT_EQ(PresentValue(missions_->CreateMissionSummaryModel(Event())).value()->Share(.1f), share);
  }
}

TEST_F(MissionsTest, OlderRewardsAreNamedByTheirKindOfAmount) {
  // An item goes before a currency, a currency counts if there is no item, and a tier with neither
  // still gets a row, with an amount of 0.
  mission_.rewards = {{.target = 1, .items = {{"CARD", 3}}, .currency = {{"GM", 5}}},
                      {.target = 2, .currency = {{"GM", 5}}},
                      {.target = 3}};
  Save("null");
  std::vector<std::string> rewards;
  const auto screen = PresentValue(missions_->CreateMissionScreenModel(Event())).value();
  for (const auto& row : screen->mission_rewards) {
    const auto reward = PresentValue(row->reward_model).value();
    rewards.push_back(Format("{0} {1}", reward->asset_id, reward->amount));
  }
  EXPECT_THAT(rewards, ElementsAre("CARD 3", "GM 5", "CN 0"));
}

TEST_F(MissionsTest, APressClaimsExplainsAndAtLastDismisses) {
  const Shared<const LiveEvent> event = Event();
  Save(R"({"currentScore":250,"currentTier":0,"lastTierClaimed":0})");
  const Recording tiles(missions_->CreateMissionSummaryModel(event));
  // Presses the latest model, since time and saves may have brought a new one, and gathers what is
  // sent within 100ms.
  const auto press = [&] {
    tiles.values.back()->on_mission_clicked();
    return RequestsIn(100ms);
  };
  EXPECT_THAT(press(), Not(Contains(HasSubstr("/claim"))));
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("MissionScreen"));

  Save(R"({"currentScore":450,"currentTier":1,"lastTierClaimed":0})");
  // 90 minutes lie between the end of play after one hour and the expiry after two, the span in
  // which prizes can still be claimed.
  Pass(90min);  // it has ended, and its prizes wait
  EXPECT_EQ(tiles.values.back()->state, LiveEvent::State::Ended);
  EXPECT_THAT(press(), Contains(HasSubstr("/m/claim")));
}

TEST_F(MissionsTest, AnExpiredMissionIsDismissedEvenIfARewardIsLeft) {
  Save(R"({"currentScore":450,"currentTier":1,"lastTierClaimed":0})");
  const Recording tiles(missions_->CreateMissionSummaryModel(Event()));
  // Past the expiry at two hours. The same progress led to a claim in the test before; now the
  // press dismisses.
  Pass(3h);
  tiles.values.back()->on_mission_clicked();
  EXPECT_THAT(RequestsIn(100ms), Contains(HasSubstr("/m/dismiss")));
}

TEST(MissionTierConfigTest, TheLastTierHasTheLastIcon) {
  MissionTierConfig config;
  // The sprites have no texture but are separate objects, so the search by pointer finds the exact
  // index.
  for (int i = 0; i < 10; ++i) config.tier_icons.push_back(std::make_shared<Sprite>(nullptr));
  const auto index_of = [&](int tier, int num_tiers) {
    return std::ranges::find(config.tier_icons, config.GetTierIcon(tier, num_tiers)) - config.tier_icons.begin();
  };
  // The icons are counted from the end: 10 icons for 6 tiers shift each tier by 4, so tier 0 gets
  // 4, tier 5 gets 9 and tier -1 gets 3. With 12 tiers the shift would be -2, and the index is
  // held at 0.
  EXPECT_EQ(index_of(0, 6), 4);
  EXPECT_EQ(index_of(5, 6), 9);
  EXPECT_EQ(index_of(-1, 6), 3);
  EXPECT_EQ(index_of(0, 12), 0);
  EXPECT_EQ(MissionTierConfig().GetTierIcon(0, 4), nullptr);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
