#include "engine/reactive/reactive.h"
#include "engine/rpc/channel.h"
#include "engine/text/errors.h"
#include "server/battle/battle.h"
#include "server/world/cards.h"
#include "server/world/events.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The backend as the battle server sees it.
class MatchesTest : public ServerFixture {
 protected:
  IMatchBook& Book() { return server_->GetBackend(); }
  BattleSetup SetupOf(const FindMatchResponse& match) { return Book().FindMatch(match.join_token).value().setup; }

  // With two of the enemy's bodyguards dead. Settling again must bring nothing more.
  TeamEndPayload Finish(const FindMatchResponse& match, bool is_won) {
    BattleEndState end = {is_won ? 0 : 1};
    for (const BattleSide& side : SetupOf(match).sides) {
      std::vector<CardEnd>& cards = end.teams.emplace_back().cards;
      for (const CardOverride& card : side.deck) cards.push_back({card.id, cards.size() == 1 || cards.size() == 2});
    }
    const BattleEndPayload payload = Book().Settle(match.join_token, end);
    EXPECT_TRUE(Book().Settle(match.join_token, end) == payload);
    return payload.team_end_payloads.at(0);
  }
};

TEST_F(MatchesTest, AVictoryCountsAndBringsAPackAndADefeatOnlyItsKills) {
  ITamsicApi& api = As("new");
  const auto find = [&] { return Await(api.MatchMaking().FindMatch({.deck_name = "deck_war"})); };
  const FindMatchResponse left = find(), won = find();
  EXPECT_FALSE(Book().FindMatch(left.join_token)) << "a player has one match at a time";
  EXPECT_EQ(SetupOf(won).sides[1].deck.size() + 1, SetupOf(won).sides[0].deck.size()) << "recruits are spared";

  EXPECT_TRUE(Finish(won, true).inventory_items.Contains("PACK_FTUE"));
  EXPECT_THAT(Finish(find(), false).inventory_items, IsEmpty());
  const PlayerProfile profile = ProfileOf(api);
  EXPECT_EQ(profile.value_trackers.ValueOr("battlesWon", 0), 1);
  EXPECT_EQ(profile.GetCurrency("KL"), 5);
  ASSERT_EQ(profile.events.size(), 2u);
  EXPECT_EQ(dynamic_cast<const ReceiveBattleRewardsEvent&>(*profile.events[0]).warlords_killed, 1);
}

TEST_F(MatchesTest, VictoriesLeadVeteransThroughTheRanksIntoThoseOfHonour) {
  ITamsicApi& api = As("past");
  const int first = World::Cards().consts.honour_ranks_unlock_rank;
  std::vector<std::string> rises;
  while (ProfileOf(api).rank < first + 2) {
    Finish(Await(api.MatchMaking().FindMatch({.deck_name = "deck_war"})), true);
    for (const auto& event : TakeEvents(api)) {
      if (const auto* rise = dynamic_cast<const RankUpEvent*>(event.get())) rises.push_back(Format("{0}", rise->rank));
      const auto* const honour = dynamic_cast<const HonourRankUpEvent*>(event.get());
      if (!honour) continue;
      rises.push_back(Format("honour {0}", honour->honour_rank));
      EXPECT_FALSE(honour->rewards.awarded_currency.empty());
    }
  }
  EXPECT_THAT(rises, ElementsAre(Format("{0}", first), "honour 1", "honour 2"));
  EXPECT_EQ(Await(api.Profiles().GetProfileSummary("past")).basic_stats.honour_rank, 2);
}

TEST_F(MatchesTest, EventsAndCagesSetTheirOwnTermsAndKeepTheirOwnScores) {
  ITamsicApi& api = As("past");
  const auto start = [&](const char* event) { return Await(api.LiveEvents().StartMatch(event, std::nullopt)); };
  const FindMatchResponse ranked = start(World::ranked_season);
  const int trophies = SetupOf(ranked).sides[0].player.trophy_count.value();
  EXPECT_TRUE(SetupOf(ranked).turn_seconds);
  EXPECT_EQ(Finish(ranked, true).trophy_delta, 30);
  EXPECT_EQ(Finish(start(World::ranked_season), false).trophy_delta, -15);
  EXPECT_EQ(SetupOf(start(World::ranked_season)).sides[0].player.trophy_count, trophies + 15);

  // Each battle also counts for the pass and the mission that are running.
  auto saves = ProfileOf(api).live_events;
  EXPECT_EQ(saves[World::running_pass].battlepass->xp_earned, 130 + 20 + 5);
  EXPECT_GE(saves["mission_volleys"].mission->current_score, 260 + 40 + 20);
  EXPECT_EQ(saves["mission_volleys"].mission->current_tier, 1);

  Await(api.Player().UpdateDecks({"campaign_smoke", 0, "CHAR_0005"}));
  const FindMatchResponse campaign = start("campaign_smoke");
  EXPECT_THAT(SetupOf(campaign).modifiers, ElementsAre("MOD_FOG"));
  EXPECT_EQ(World::Card(SetupOf(campaign).sides[1].deck[0].id).faction, "Vharn");
  EXPECT_EQ(Finish(campaign, true).campaign_score_delta, 10);

  EXPECT_EQ(ErrorOf(api.TrainingCages().StartMatch("CAGE_KESSAI", 1)), "battle_locked");
  const FindMatchResponse cage = Await(api.TrainingCages().StartMatch("CAGE_KESSAI", 0));
  EXPECT_EQ(World::Card(SetupOf(cage).sides[0].deck[0].id).name, "Sahri Swiftsail");
  Finish(cage, true);
  Await(api.TrainingCages().StartMatch("CAGE_KESSAI", 1));
}

TEST_F(MatchesTest, APlayerWhoNeverAnswersIsStruckOutAndAStaleAnswerIsRefused) {
  const FindMatchResponse match = Await(As("past").LiveEvents().StartMatch(World::ranked_season, std::nullopt));
  const Channel channel(match.server, match.grpc_port.value(), Channel::Security::None);
  const Battle opening(SetupOf(match));
  const BattleRequest stale = {Generation::Second,
                               BattleRequest::PickCards,
                               match.join_token,
                               {},
                               Advise(opening.Now(), *opening.Now().input_required).cards,
                               "stale"};
  const Recording answer(channel.Call(MethodOf(stale), Encode(stale)) | ObserveOnMainThread());
  Until([&] { return answer.HasEnded(); });
  EXPECT_THAT(MessageOf(answer.error), testing::HasSubstr("That prompt is not open."));

  for (std::size_t strikes = 1; strikes <= 3; ++strikes) {
    time_->Advance(3min);
    Until([&] { return Book().FindMatch(match.join_token)->moves.size() == strikes; });
  }
  ITamsicApi& api = As("past");
  Until([&] { return !ProfileOf(api).events.empty() && ProfileOf(api).events.back()->event_type == "trophy-delta"; });
}

}  // namespace
}  // namespace OrvikGames::Tamsic
