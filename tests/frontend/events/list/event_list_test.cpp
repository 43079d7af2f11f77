/*
 * Reads the screen model of EventList while the repository is filled piece by piece. The fixture
 * starts with the card data and a profile, and HaveEverything adds the store and the leaderboards,
 * after which the screen no longer reports loading. Each call of Screen() asks for a model anew
 * and takes the value present at that moment, so a test changes the repository first and looks
 * afterwards.
 */
#include "frontend/events/list/event_list.h"

#include "api/records/card_data.h"
#include "api/records/leaderboards.h"
#include "api/records/store.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/list/campaign_summaries.h"
#include "frontend/events/list/missions.h"
#include "frontend/events/state/event_state_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class EventListTest : public EventStateTest {
 protected:
  EventListTest() {
    // Both are bound before the list is created, so that house_ can hand them to it.
    Bind(campaigns_);
    Bind(missions_);
    list_ = house_.Create<EventList>();
    // The same rank as in the profile below, so the tests start right at the boundary.
    CardData cards = {.consts = {.campaigns_unlock_rank = 4}};
    cards.ranks.emplace_back();
    repository.SetCardData(std::make_shared<const CardData>(std::move(cards)));
    repository.SetPlayerProfile(ProfileWith(R"("rank":4)"));
  }

  // Adds the two answers that the constructor leaves out. One item without content is enough for
  // the store, and the boards may be empty: it matters that they have arrived.
  void HaveEverything() {
    StoreItemsResponse store;
    store.store_items["a"] = {};
    repository.SetStoreItems(std::make_shared<const StoreItemsResponse>(std::move(store)));
    const LiveEventsLeaderboardResponse boards = {.leaderboards = Leaderboards()};
    repository.SetLiveEventLeaderboards(std::make_shared<const LiveEventsLeaderboardResponse>(boards));
  }
  Shared<LiveEventScreenModel> Screen() { return PresentValue(list_->CreateLiveEventScreenModel()).value(); }

  template <class Model>
  static std::vector<std::string> IdsOf(const std::vector<EventSummary<Model>>& summaries) {
    std::vector<std::string> ids;
    for (const auto& summary : summaries) ids.push_back(summary.event->id);
    return ids;
  }

  // Nobody follows what they would tell.
  CampaignSummaries campaigns_;
  Missions missions_;
  Shared<EventList> list_;
};

TEST_F(EventListTest, EachKindHasItsPlaceInTheOrderOfTheBackend) {
  // "c2" stands before "c1" on purpose, as sorting by id would turn them round. The season and the
  // battle pass turn up in none of the lists checked here.
  repository.SetLiveEvents(FromJsonText<LiveEventsResponse>(R"({"liveEvents":{
      "c2":{"id":"c2","campaign":{}},"m":{"id":"m","mission":{}},"s":{"id":"s","season":{}},"p":{"id":"p","battlepass":{}},
      "e":{"id":"e","exploration":{"stages":[{"id":"1","campaign":{}},{"id":"2"}]}},"c1":{"id":"c1","campaign":{}}}})"),
                           /*future=*/false);
  const auto screen = Screen();
  EXPECT_THAT(IdsOf(screen->campaign_summaries), ElementsAre("c2", "c1"));
  EXPECT_THAT(IdsOf(screen->mission_summaries), ElementsAre("m"));
  EXPECT_THAT(IdsOf(screen->exploration_summaries), ElementsAre("e"));
  const auto exploration = PresentValue(screen->exploration_summaries[0].models).value();
  EXPECT_EQ(exploration->stage_summaries.size(), 1U) << "There is nothing to play in a stage without a campaign.";
}

TEST_F(EventListTest, OpensAtTheRankItselfAndOnceAllIsThere) {
  EXPECT_TRUE(Screen()->loading);
  HaveEverything();
  EXPECT_FALSE(Screen()->loading);
  // One rank below the required 4 is still closed, the 4 itself is open.
  for (const auto& [rank, is_open] : {std::pair(3, false), std::pair(4, true)}) {
    repository.SetPlayerProfile(ProfileWith(Format(R"("rank":{0})", rank)));
    EXPECT_EQ(Screen()->live_events_unlocked, is_open) << rank;
  }
}

TEST_F(EventListTest, ExplorationsAreSeenOnceTheConfigurationSaysSo) {
  EXPECT_FALSE(Screen()->explorations_visible);
  // No event is in the repository, so the visibility follows the configuration and not whether
  // there is an exploration to show.
  layers.SetOverrides({R"({"liveEvents":{"explorations":{"isEnabled":true}}})"});
  EXPECT_TRUE(Screen()->explorations_visible);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
