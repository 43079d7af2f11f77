#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr char clear[] = "/players/v4/me/clear-events", profile[] = "/players/v4/me/?fields=";

class ClearingTest : public PacksTest {};

TEST_F(ClearingTest, ComesToRestAlsoIfEveryNewProfileStillListsTheEvent) {
  // As the menu does with each profile.
  const auto work_through = [&](const Shared<const PlayerProfile>& latest) {
    std::vector<std::string> ids;
    for (const auto& event : latest->events) ids.push_back(event->id);
    service_->ClearPlayerEvents(ids, true).Subscribe().AddTo(bound);
  };
  repository.LatestPlayerProfile().Subscribe(work_through).AddTo(bound);
  const std::string listing = ProfileText(R"("events":[{"t":"xp-awarded","id":"a"},{"t":"xp-awarded","id":"b"}])");

  const Recording cleared(service_->ClearPlayerEvent("a", true));
  EXPECT_THAT(RequestsIn(1s), ElementsAre(clear));
  EXPECT_EQ(Last().request.body, R"({"eventsToClear":"a"})");
  Answer("{}");
  EXPECT_THAT(RequestsIn(1s), ElementsAre(profile));
  EXPECT_FALSE(cleared.HasEnded());
  Answer(listing);
  EXPECT_TRUE(cleared.is_completed);
  EXPECT_EQ(customisations_.refreshes, 1);

  EXPECT_THAT(RequestsIn(1s), ElementsAre(clear));
  EXPECT_EQ(Last().request.body, R"({"eventsToClear":"b"})");
  Answer("{}");
  EXPECT_THAT(RequestsIn(1s), ElementsAre(profile));
  Answer(listing);
  EXPECT_THAT(RequestsIn(10min), IsEmpty());
}

TEST_F(ClearingTest, GoesOnUntilTheBackendHasHeardOfItButLessAndLessOften) {
  { const Recording left_at_once(service_->ClearPlayerEvents({"a", "", "b"}, false)); }
  std::vector<Duration> pauses;
  for (int failures = 0; failures < 12; ++failures) {
    Pass();
    EXPECT_THAT(TakeRequests(), ElementsAre(clear));
    EXPECT_EQ(Last().request.body, R"({"eventsToClear":"a,b"})");
    Last().Refuse("server-maintenance");
    const Instant failed_at = loop_.Clock().Now();
    while (http.sent.size() == taken) Pass(500ms);
    pauses.push_back(loop_.Clock().Now() - failed_at);
  }
  EXPECT_LE(pauses.front(), 3s);
  EXPECT_GE(pauses.back(), 4min);
  Answer("{}");
  TakeRequests();
  EXPECT_THAT(RequestsIn(10min), IsEmpty());
}

TEST_F(ClearingTest, WithoutIdsNothingIsSent) {
  EXPECT_TRUE(Recording(service_->ClearPlayerEvents({}, true)).is_completed);
  EXPECT_TRUE(Recording(service_->ClearPlayerEvent("", true)).is_completed);
  EXPECT_THAT(RequestsIn(1s), IsEmpty());
}

// --- After a battle

struct BattleRewardsTest : PacksTest {
  // What has flown, and what is still on its way.
  Routine Fly(std::string what) {
    flights.push_back(std::move(what));
    co_await NextFrame();
  }
  std::vector<std::string> FlightsFor(const ReceiveBattleRewardsEvent& event) {
    flights.clear();
    const RoutineHandle sequence = around_.routines.Start(
        service_->HandleReceiveBattleRewardsEvent(std::make_shared<ReceiveBattleRewardsEvent>(event)));
    for (int frames = 0; frames < 10; ++frames) Pass(500ms);
    EXPECT_TRUE(sequence.HasEnded());
    return flights;
  }

  std::vector<std::string> flights;
};

TEST_F(BattleRewardsTest, WhatWasWonFliesToItsPlacesWhileAScreenShowsThat) {
  ReceiveBattleRewardsEvent event;
  event.warlords_killed = 1;
  event.awarded_items = {{"PACK", {.quantity = 1, .slot = 2}}, {"NONE", {.quantity = 0}}, {"", {.quantity = 1}}};
  event.awarded_currency["KL"] = 3;
  event.battlepass_xp_awarded = 40;
  EXPECT_THAT(FlightsFor(event), IsEmpty());

  service_->SetBattleRewardHandlers(
      {.award_gacha_pack = [this](const std::string& id, int slot) { return Fly(Format("{0} to {1}", id, slot)); },
       .award_kills = [this](int kills) { return Fly(Format("{0} kills", kills)); },
       .award_battlepass_xp = [this](int xp) { return Fly(Format("{0} xp", xp)); }});
  EXPECT_THAT(FlightsFor(event), ElementsAre("PACK to 2", "3 kills", "40 xp"));
  event.warlords_killed = 0;
  EXPECT_THAT(FlightsFor(event), ElementsAre("3 kills", "40 xp"));
  event.awarded_currency = {};
  event.battlepass_xp_awarded = 0;
  EXPECT_THAT(FlightsFor(event), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
