/*
 * Checks a list of clans that is fetched page by page, by answering each request by hand and
 * looking at the newest model. The model carries its own callbacks, so a test acts by calling them
 * through shown_, and one that is missing means that this cannot be done now. Whether the player
 * has a clan decides if the tab opens with recommendations or with nothing. A new query, or the
 * end of the subscription, drops the request that is still under way.
 */
#include "frontend/clans/home/clan_search.h"

#include "api/records/card_data.h"
#include "support/fake_clans.h"
#include "support/game_state_test.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;
using enum ClanSearchModel::LoadState;

constexpr char recommended[] = "/casual-clans/v2/recommended-clans", search[] = "/casual-clans/v2/search-for-clan";

// So many clans, whose names are numbers.
std::string Page(int count, int first = 0) {
  std::string clans;
  for (int i = first; i < first + count; ++i) {
    // The next request has to send back the searchAfter of the last clan received. Page(50) has
    // the ids 0 to 49, so 49 is sent for the page after it.
    clans += Format(R"({0}{{"searchAfter":{{"id":"{1}"}},"clan":{{"clanId":"{1}","name":"{1}"}}}})",
                    clans.empty() ? "" : ",", i);
  }
  return R"({"clans":[)" + clans + "]}";
}

class ClanSearchTest : public GameStateTest {
 protected:
  ClanSearchTest() {
    CardData cards;
    cards.consts.clan_settings.archetype_id = "fellowship";
    repository.SetCardData(std::make_shared<const CardData>(cards));
    Bind<IClansService>(clans_);
    search_ = services.Create<ClanSearch>();
  }

  // As the tab shows it.
  void Open() {
    // The model is replaced when something changes, also by its own callbacks, so the tests read
    // it anew through shown_ after a step.
    const auto take = [this](const Shared<ClanSearchModel>& model) { shown_ = model; };
    tab_ = search_->CreateClanSearchModel().Subscribe(take);
  }
  std::string LastName() const { return shown_->clans.empty() ? "" : shown_->clans.back()->name; }

  FakeClans clans_;
  Shared<ClanSearch> search_;
  Shared<ClanSearchModel> shown_;
  Subscription tab_;
};

TEST_F(ClanSearchTest, RecommendsClansToWhoHasNoneAndFindsOthersByName) {
  Open();
  EXPECT_EQ(shown_->load_state, Loading);
  EXPECT_TRUE(shown_->clears_search);
  EXPECT_THAT(TakeRequests(), ElementsAre(recommended));
  EXPECT_EQ(Last().request.body, R"({"archetypeId":"fellowship","searchAfter":null,"limit":50})");
  Last().Answer(Page(3));
  EXPECT_EQ(shown_->load_state, Loaded);
  EXPECT_THAT(shown_->clans, SizeIs(3));
  EXPECT_TRUE(shown_->is_recommendation);
  EXPECT_FALSE(shown_->clears_search) << "The player may be writing already.";

  shown_->on_search("  owls ");
  EXPECT_EQ(shown_->load_state, Loading);
  EXPECT_THAT(shown_->clans, IsEmpty());
  EXPECT_THAT(TakeRequests(), ElementsAre(search));
  EXPECT_THAT(Last().request.body, HasSubstr(R"("query":"owls")"));
  Last().Answer(Page(0));
  EXPECT_EQ(shown_->load_state, NoResults);
  EXPECT_FALSE(shown_->is_recommendation);

  shown_->on_refresh();
  EXPECT_THAT(Last().request.body, HasSubstr(R"("query":"owls")")) << "what was looked for last";
  shown_->on_search("");
  EXPECT_THAT(TakeRequests(), ElementsAre(search, recommended));
}

TEST_F(ClanSearchTest, AMemberOnlyFindsWhatHeLooksFor) {
  clans_.has_clan.OnNext(true);
  Open();
  EXPECT_THAT(TakeRequests(), IsEmpty());
  // EmptyResults is for a list that nothing was asked of, while NoResults is for a query that
  // found nothing.
  EXPECT_EQ(shown_->load_state, EmptyResults);
  shown_->on_search("owls");
  Last().Answer(Page(1));
  EXPECT_EQ(shown_->load_state, Loaded);

  clans_.has_clan.OnNext(false);
  EXPECT_EQ(shown_->load_state, Loading) << "He has left it, and needs another one.";
  EXPECT_TRUE(shown_->clears_search);
  EXPECT_THAT(TakeRequests(), ElementsAre(search, recommended));
}

TEST_F(ClanSearchTest, PagesFollowEachOtherUntilOneIsNotFull) {
  Open();
  // The limit is 50, so a page of 50 may have others after it and one of 49 is the last. Here 50,
  // 50 and 49 clans make 149.
  Last().Answer(Page(50));
  ASSERT_TRUE(shown_->on_end_reached);
  shown_->on_end_reached();
  EXPECT_THAT(Last().request.body, HasSubstr(R"("id":"49")"));
  EXPECT_EQ(shown_->load_state, Loaded) << "What is there stays.";
  Last().Answer(Page(50, 50));
  EXPECT_EQ(LastName(), "99");
  shown_->on_end_reached();
  Last().Answer(Page(49, 100));
  EXPECT_THAT(shown_->clans, SizeIs(149));
  EXPECT_FALSE(shown_->on_end_reached);
}

TEST_F(ClanSearchTest, StopsWhereTheBackendIgnoresItsPlaceAndAfterAHundredPages) {
  Open();
  Last().Answer(Page(50));
  shown_->on_end_reached();
  // The same ids as before add nothing, and a list that went on would fetch this page again and
  // again.
  Last().Answer(Page(50));
  EXPECT_THAT(shown_->clans, SizeIs(50));
  EXPECT_FALSE(shown_->on_end_reached);

  shown_->on_refresh();
  int pages = 0;
  // The first answer is for the refresh. Each pass then asks for one more page, which is answered
  // with new clans, 50 to 99 in the first pass, so it takes a limit on pages to end the loop.
  for (Last().Answer(Page(50)); shown_->on_end_reached; Last().Answer(Page(50, 50 * pages))) {
    ++pages;
    shown_->on_end_reached();
  }
  EXPECT_EQ(pages, 100) << "after the first";
}

TEST_F(ClanSearchTest, TheNewestQuestionCounts) {
  Open();
  Last().Answer(Page(50));
  shown_->on_end_reached();
  // The reference is used after later requests were made, so FakeHttp must leave its exchanges
  // where they are.
  FakeHttp::Exchange& older_page = Last();
  shown_->on_search("owls");
  FakeHttp::Exchange& owls = Last();
  shown_->on_search("bats");
  EXPECT_FALSE(older_page.IsAwaited() || owls.IsAwaited());
  Last().Answer(Page(1, 7));
  EXPECT_EQ(LastName(), "7");

  shown_->on_search("toads");
  tab_.Dispose();
  EXPECT_FALSE(Last().IsAwaited());
  Open();
  EXPECT_TRUE(shown_->clears_search) << "The tab begins anew.";
  EXPECT_THAT(TakeRequests().back(), EndsWith("recommended-clans"));
}

TEST_F(ClanSearchTest, AfterAFailureItGoesOnWhereItWas) {
  Open();
  Last().Lose();
  EXPECT_EQ(shown_->load_state, Failed);
  EXPECT_THAT(errors.reports, IsEmpty()) << "The menu may show another page.";
  // The first failure is silent, and the failed retry is the one that is reported.
  shown_->on_retry();
  Last().Lose();
  EXPECT_THAT(errors.reports, SizeIs(1));
  shown_->on_retry();
  EXPECT_EQ(shown_->load_state, Loading);
  EXPECT_FALSE(shown_->on_retry);
  Last().Answer(Page(50));

  shown_->on_end_reached();
  Last().Lose();
  EXPECT_THAT(shown_->clans, SizeIs(50));
  EXPECT_FALSE(shown_->on_end_reached) << "or the end of the list would ask again at once, and fail again";
  // The retry asks for the page that failed and not for the list from its start, so it sends id 49
  // again and keeps the 50 clans.
  shown_->on_retry();
  EXPECT_FALSE(shown_->on_end_reached) << "One page at a time.";
  EXPECT_THAT(Last().request.body, HasSubstr(R"("id":"49")"));
  Last().Answer(Page(1, 50));
  EXPECT_EQ(LastName(), "50");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
