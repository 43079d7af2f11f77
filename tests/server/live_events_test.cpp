
/*
 * Takes players through the life of events: entering, winning, gathering points and trophies,
 * claiming, and the moment when an event leaves the list. Time passes in leaps by shortcuts such
 * as SkipDay and EndEvents, or by the clock of the fixture where a second matters. What the server
 * says to the client is compared with what it keeps in the profile. Order counts in these tests:
 * TakeEvents fetches what has been awarded so far, and is often called just to clear it away, so
 * that the next look finds only the awards of the claims under test.
 */
#include "server/world/cards.h"
#include "server/world/events.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Somebody who has taken part in most of the events.
class ServerLiveEventsTest : public ServerFixture {
 protected:
  using Stage = std::optional<ExplorationRequest>;

  // Asks the server at each call, so it shows the list as it is after the last shortcut. The order
  // is the server's, and one test checks it.
  OrderedMap<std::string, LiveEvent> Listed() { return Await(events_.GetEvents()).live_events; }
  bool IsListed(const char* id) { return Listed().Contains(id); }
  auto Save(const char* id) { return ProfileOf(api_).live_events[id]; }
  void Take(std::initializer_list<Shortcut> shortcuts) {
    for (const Shortcut shortcut : shortcuts) server_->GetBackend().Take(shortcut);
  }
  // With the warlord alone, unless the player has built a deck for it.
  FindMatchResponse Start(const std::string& id, const Stage& stage = none) {
    // Stage indexes begin at 0 and the names of the decks at 1: index 1 of road_salt fights with
    // the deck road_salt_2.
    const std::string deck = stage ? Format("{0}_{1}", id, stage->stage_index + 1) : id;
    if (!ProfileOf(api_).decks.Contains(deck)) Await(api_.Player().UpdateDecks({deck, 0, "CHAR_0005"}));
    return Await(events_.StartMatch(id, stage));
  }
  // Returns the points that the victory was worth, and fails where a battle brings no campaign
  // score. Battles of a season are finished without it.
  int Win(const std::string& id, const Stage& stage = none) {
    return Finish(Start(id, stage), true).campaign_score_delta.value();
  }
  // The claim is sent anew each time it is asked for its error. The first must succeed, and the
  // answer to the second is returned, which shows that nothing is paid twice and whether the event
  // is still there.
  template <class Body>
  std::string ClaimTwice(const Observable<Body>& claim) {
    EXPECT_EQ(ErrorOf(claim), "none");
    return ErrorOf(claim);
  }

  ITamsicApi& api_ = As("past");
  // Taken from api_, so it has to be declared after it.
  ILiveEventsApi& events_ = api_.LiveEvents();
};

TEST_F(ServerLiveEventsTest, ACampaignGetsHarderUpToItsBossesAndItsBoardCountsWhatEachVictoryWasWorth) {
  Take({Shortcut::SkipDay, Shortcut::SkipDay});  // until the next campaign has begun
  const char* const id = "campaign_swarm";
  Await(events_.Enter(id, none));
  std::vector<int> points;
  int ordinary_level = 0;
  for (int difficulty = 0; difficulty < 7; ++difficulty) {
    Take({Shortcut::EndWaits});
    // Begun only to look at the enemy; Win starts another battle below. This one is never finished
    // and so does not change the difficulty, which equals the victories so far.
    const BattleSide enemy = SetupOf(Start(id)).sides[1];
    EXPECT_EQ(enemy.player.custom_title, difficulty == 5 ? "Boss" : "");
    if (difficulty == 5) {
      EXPECT_EQ(enemy.player.name, World::Card(enemy.deck[0].id).name);
    }
    if (difficulty == 6) {
      // The first enemy after the boss is stronger than the last one before him. The boss himself
      // is left out of the comparison.
      EXPECT_GT(enemy.deck[0].current_level, ordinary_level);
    }
    if (difficulty < 5) ordinary_level = enemy.deck[0].current_level;
    points.push_back(Win(id));
  }
  // Three times 10, three times 15 and once 25 make the 100 that the board and the award must
  // show.
  EXPECT_THAT(points, ElementsAre(10, 10, 10, 15, 15, 15, 25));
  TakeEvents(api_);

  const auto boards = Await(events_.GetLeaderboards());
  const std::vector<LeaderboardEntry> entries = boards->leaderboards->Find(id)->entries;
  EXPECT_EQ(std::ranges::find(entries, "past", &LeaderboardEntry::player_id)->score, 100);

  Take({Shortcut::EndEvents});
  EXPECT_EQ(ErrorOf(events_.Enter(id, none)), "event_not_active");
  // The event outlives the claim of its prizes because milestones are still waiting. After these
  // nothing is left in it, so a second try no longer finds the event at all.
  EXPECT_EQ(ClaimTwice(events_.ClaimPrizes(id, none)), "nothing_to_claim");
  EXPECT_EQ(ClaimTwice(events_.ClaimMilestonePrizes(id, none)), "event_not_found");
  const auto awards = TakeEvents(api_);
  // One award for each of the two successful claims. The first belongs to the prizes and bears the
  // score.
  ASSERT_THAT(awards, SizeIs(2));
  EXPECT_EQ(dynamic_cast<const AwardItemsEvent&>(*awards[0]).tournament_score, 100);
}

TEST_F(ServerLiveEventsTest, TheBandInWhichAPlayerStandsIsTheOneThatPays) {
  const char* const id = "campaign_smoke";
  const auto events = Listed();
  const auto boards = Await(events_.GetLeaderboards());
  const std::vector<Prize> prizes = events.Find(id)->campaign->prizes;
  const std::vector<LeaderboardPrize> season_prizes = events.Find("season_frost")->season->leaderboard_prizes;
  for (const char* const board_id : {id, "season_frost"}) {
    const LiveEventLeaderboard& board = *boards->leaderboards->Find(board_id);
    for (int tier = 0; tier < std::ssize(board.brackets); ++tier) {
      const auto& [bracket, entries] = board.brackets[tier];
      // Comparing the pointers is enough, as the list holds id itself. The campaign may have more
      // bands than prizes, and those beyond the last prize have nothing to compare.
      if (board_id != id || tier < std::ssize(prizes)) {
        const LeaderboardBracketData& prize = board_id == id ? prizes[tier] : season_prizes[tier];
        EXPECT_EQ(std::pair(prize.position_min, prize.position_max),
                  std::pair(bracket.position_min, bracket.position_max));
      }
      for (const LeaderboardEntry& entry : entries) {
        // Such a band is not bounded by percentages, so there is nothing to check an entry
        // against. In the others the upper bound belongs to the band and the lower does not: with
        // bands up to 50 and from 50, somebody at exactly 50 stands in the first.
        if (bracket.percentage_max == 0) continue;
        EXPECT_LE(entry.percentile_position, bracket.percentage_max) << board_id;
        EXPECT_GT(entry.percentile_position, bracket.percentage_min) << board_id;
      }
    }
  }

  const std::vector<LeaderboardEntry>& entries = boards->leaderboards->Find(id)->entries;
  const int tier = std::ranges::find(entries, "past", &LeaderboardEntry::player_id)->tier.value();
  // Makes sure that the player stands where this test needs him, in a band that ends at 50 percent
  // and has a prize.
  ASSERT_EQ(prizes.at(tier).percentage_max, 50);
  Take({Shortcut::EndEvents});
  Await(events_.ClaimPrizes(id, none));
  const auto awards = TakeEvents(api_);
  const Reward reward = dynamic_cast<const AwardItemsEvent&>(*awards.back()).tournament_prize_summary->at(0);
  EXPECT_EQ(std::pair(reward.id, reward.count), std::pair(prizes[tier].id, prizes[tier].count));
}

TEST_F(ServerLiveEventsTest, OldPrizesWaitUntilTheyAreDismissedButExplorationsGoByThemselves) {
  for (const char* const id : {"campaign_gate", "mission_scars"}) {
    // A negative offset lies in the past: the event is over, and only its prizes have kept it in
    // the list.
    EXPECT_LT(Listed()[id].end_time_offset, 0) << id;
    EXPECT_EQ(ErrorOf(events_.Dismiss(id)), "none");
    EXPECT_FALSE(IsListed(id)) << id;
  }
  ITamsicApi& other = As("solo");
  EXPECT_LT(Await(other.LiveEvents().GetEvents()).live_events["tamsic_frost"].end_time_offset, 0);
  EXPECT_EQ(ErrorOf(other.LiveEvents().Dismiss("tamsic_frost")), "none");

  EXPECT_EQ(ErrorOf(events_.Dismiss("campaign_smoke")), "event_still_active");
  // Checked beforehand, so that its absence after the shortcut means something.
  EXPECT_TRUE(IsListed("road_reeds"));
  Take({Shortcut::ExpireEvents});
  EXPECT_FALSE(IsListed("road_reeds"));
  EXPECT_TRUE(IsListed("campaign_flood"));
}

TEST_F(ServerLiveEventsTest, WhatThePlayerCanTakePartInOrClaimIsListedFirst) {
  for (int day = 0; day < 9; ++day, Take({Shortcut::SkipDay})) {
    std::vector<int> groups;
    for (const auto& [id, event] : Listed()) {
      // The groups are 0 for what can be played or claimed, 1 for what is still to come and 2 for
      // what has expired. An event that has ended but can still be claimed has its end_time_offset
      // ahead of it, and so belongs to 0. A list of 0, 0, 1, 2 passes, and one of 0, 2, 1 does
      // not.
      const bool is_coming = event.active_start_time_offset > 0, has_expired = event.end_time_offset <= 0;
      groups.push_back(is_coming ? 1 : has_expired ? 2 : 0);
    }
    EXPECT_TRUE(std::ranges::is_sorted(groups)) << day;
    EXPECT_THAT(groups, testing::Contains(0)) << day;
  }
}

TEST_F(ServerLiveEventsTest, AStageOpensWithTheLastMilestoneOfTheOneBefore) {
  Take({Shortcut::SkipDay});
  const char* const id = "road_salt";
  EXPECT_EQ(ErrorOf(events_.Enter(id, ExplorationRequest{2})), "stage_locked");
  EXPECT_EQ(ErrorOf(events_.StartMatch(id, ExplorationRequest{2})), "stage_locked");
  // Index 1 is the second stage. Its three victories reach the last milestone, which opens index
  // 2.
  for (int wins = 0; wins < 3; ++wins) Win(id, ExplorationRequest{1});
  EXPECT_EQ(ErrorOf(events_.Enter(id, ExplorationRequest{2})), "none");
  TakeEvents(api_);
  // The event still runs, so the second claim finds it, but empty.
  EXPECT_EQ(ClaimTwice(events_.ClaimMilestonePrizes(id, ExplorationRequest{1})), "nothing_to_claim");
  TakeAward(api_);
  EXPECT_THAT(Await(events_.GetLeaderboards())->leaderboards->Find("road_salt_2")->entries, testing::Not(IsEmpty()));

  // The end pays for the places on all of its boards at once.
  Take({Shortcut::EndEvents});
  TakeEvents(api_);
  // Asked without a stage, so one claim pays for the whole event. The reports below name one place
  // for each stage, in their order.
  EXPECT_EQ(ClaimTwice(events_.ClaimPrizes(id, none)), "event_not_found");
  std::vector<std::string> reports;
  for (const auto& event : TakeEvents(api_))
    reports.push_back(dynamic_cast<const AwardItemsEvent&>(*event).tournament_name);
  EXPECT_THAT(reports, ElementsAre("Whistling Gap", "Wax Hollow", "Pilgrim's End"));
}

TEST_F(ServerLiveEventsTest, DailyAttemptsComeBackWithEachFullDay) {
  const char* const id = "campaign_toll";
  const auto campaign = [&] { return Save(id).campaign.value(); };
  EXPECT_EQ(campaign().current_energy, 1);
  // Attempts return at full days since the beginning. After 30 hours the next full day is at 48,
  // so 18 hours remain.
  const int morning = 18 * 60 * 60;  // since it began a day and six hours ago
  // One entry for each missing attempt. Two of three are gone, and both return at the same moment.
  EXPECT_THAT(campaign().recharge_time_offsets, ElementsAre(morning, morning));
  Win(id);
  EXPECT_EQ(ErrorOf(events_.StartMatch(id, none)), "insufficient_energy");
  time_->Advance(std::chrono::seconds(morning - 1));
  // One second too early there is still nothing. The second after brings all three at once, and
  // not one after another.
  EXPECT_EQ(campaign().current_energy, 0);
  time_->Advance(1s);
  EXPECT_EQ(campaign().current_energy, 3);
  Win(id);
  time_->Advance(day);
  Win(id);
  // Three less the victory make 2, the full day brings them back to 3, and the last victory leaves
  // 2. Without the return it would be 1.
  EXPECT_EQ(campaign().current_energy, 2);
  EXPECT_THAT(campaign().recharge_time_offsets, IsEmpty()) << "on its last day";

  // Its board is hidden, so that only milestones are left to claim.
  Take({Shortcut::EndEvents});
  TakeEvents(api_);
  EXPECT_EQ(ErrorOf(events_.ClaimPrizes(id, none)), "nothing_to_claim");
  EXPECT_EQ(ClaimTwice(events_.ClaimMilestonePrizes(id, none)), "event_not_found");
}

TEST_F(ServerLiveEventsTest, TheStarterPackBringsTheWarlordThatACampaignAsksFor) {
  const char* const id = "campaign_hum";
  // The quantity is checked too, because a card can stand in the profile without the player having
  // any of it.
  const auto warlord_cards = [&] {
    int count = 0;
    for (const auto& [card_id, card] : ProfileOf(api_).cards)
      count += card->warlord && card->faction == "Hivrel" && card->quantity > 0;
    return count;
  };
  const Campaign campaign = *Listed()[id].campaign;
  EXPECT_THAT(campaign.decks->player->faction, ElementsAre("Hivrel"));
  EXPECT_EQ(warlord_cards(), 0);
  const auto store = Await(api_.Store().GetItems("googleplay"));
  // Refers to a key inside store, which therefore has to live as long as this is used.
  const std::string& first =
      store->store_items.Find(campaign.upsell_starter_pack)->awards.items_guaranteed.begin()->GetKey();
  Await(events_.Enter(id, none));
  // Entered before the purchase, while the player has no warlord that the campaign admits, so the
  // place is empty. The purchase has to fill it by itself.
  EXPECT_EQ(ProfileOf(api_).decks[id].decks.at(0).warlord, "");
  EXPECT_EQ(ClaimTwice(api_.Items().Buy({campaign.upsell_starter_pack, 1})), "item_not_available");
  EXPECT_EQ(warlord_cards(), 1);
  EXPECT_EQ(ProfileOf(api_).decks[id].decks.at(0).warlord, first);
  // A deck exists by now, so Start does not save its own substitute, and the warlord from the pack
  // is the one who fights.
  EXPECT_EQ(Win(id), 10);
}

TEST_F(ServerLiveEventsTest, AScoreCountsForTheClanInWhichTheCampaignFoundThePlayer) {
  const char* const id = "campaign_smoke";
  const auto own_clan = [&](ITamsicApi& api) {
    const std::optional<ClanWidget> clan =
        Await(api.LiveEvents().GetLeaderboards())->clan_leaderboards->Find(id)->player_clan;
    return clan ? clan->clan_id : "none";
  };
  // Searches all the bands, as a clan can stand in any of them. A clan that is not on the board
  // gives -1.
  const auto score_of = [&](const char* clan) {
    const auto boards = Await(events_.GetLeaderboards());
    for (const LeaderboardBracket& bracket : boards->clan_leaderboards->Find(id)->brackets) {
      for (const LeaderboardEntry& entry : bracket.entries) {
        if (entry.clan_id == clan) return entry.score;
      }
    }
    return -1;
  };
  ITamsicApi& late = As("solo");
  EXPECT_EQ(own_clan(late), "none");
  // He joins before he enters the campaign, and it still does not count for the clan: what matters
  // is where he was when the campaign found him, not when he entered.
  Await(late.Clans().JoinClan("toads", {}));
  EXPECT_EQ(own_clan(late), "none");
  const int toads = score_of("toads"), lanterns = score_of("lanterns");
  Await(late.LiveEvents().Enter(id, none));
  Await(late.Player().UpdateDecks({id, 0, "CHAR_0005"}));
  Finish(Await(late.LiveEvents().StartMatch(id, none)), true);
  EXPECT_EQ(score_of("toads"), toads);

  ITamsicApi& mover = As("deletion");
  Await(mover.Clans().JoinClan("toads", {}));
  EXPECT_EQ(own_clan(mover), "lanterns");
  Await(mover.LiveEvents().Enter(id, none));
  Await(mover.Player().UpdateDecks({id, 0, "CHAR_0005"}));
  Finish(Await(mover.LiveEvents().StartMatch(id, none)), true);
  // The mover is in toads by now, but his 10 points go to lanterns, the clan he had when the
  // campaign found him. The score of toads has not moved through either player.
  EXPECT_EQ(std::pair(score_of("toads"), score_of("lanterns")), std::pair(toads, lanterns + 10));

  Take({Shortcut::EndEvents});
  Await(mover.LiveEvents().ClaimPrizes(id, none));
  const auto events = TakeEvents(mover);
  EXPECT_EQ(dynamic_cast<const AwardItemsEvent&>(*events.back()).clan_tournament_score, lanterns + 10);
}

TEST_F(ServerLiveEventsTest, PassPointsStopAtTheLastTierThatIsOpen) {
  const auto points = [&] { return Save(World::running_pass).battlepass->xp_earned; };
  const Battlepass pass = *Listed()[World::running_pass].battlepass;
  // Gives more than the open tiers can hold, so that the points come to rest at the stop, wherever
  // it is. The result is that stop.
  const auto fill = [&] {
    for (int i = 0; i < 20; ++i) Take({Shortcut::GivePassPoints});
    return points();
  };
  // Two levels from the start, and one for each four days that have begun.
  EXPECT_EQ(fill(), pass.tier_point_requirements[3 * pass.tiers_per_level - 1]);
  // At the stop, a victory in battle must not add points either.
  Finish(Await(api_.MatchMaking().FindMatch({.deck_name = "deck_war"})), true);
  EXPECT_EQ(dynamic_cast<const ReceiveBattleRewardsEvent&>(*TakeEvents(api_)[0]).battlepass_xp_awarded, 0);
  Await(api_.Items().Buy({pass.reward_tracks[1].unlock_pack, 1}));
  EXPECT_EQ(fill(), pass.tier_point_requirements[4 * pass.tiers_per_level - 1]) << "its track opens one more";

  Take({Shortcut::SkipWeek, Shortcut::SkipWeek});
  // Two weeks later all levels are open, and the stop is the last tier of the pass.
  EXPECT_EQ(fill(), pass.tier_point_requirements.back());
  Take({Shortcut::SkipWeek});
  const int treasury = 6 * pass.treasury->points_per_tier;  // with four days and 20 hours to go
  // Beyond the last tier the points go into the treasury, which has a stop of its own: six of its
  // steps at this time.
  EXPECT_EQ(fill(), pass.tier_point_requirements.back() + treasury);
  TakeEvents(api_);
  EXPECT_EQ(ClaimTwice(events_.ClaimBattlepassPrizes(World::running_pass, {.claim_all = true})), "nothing_to_claim");
  EXPECT_EQ(Save(World::running_pass).battlepass->treasury_claimed, 6);

  Take({Shortcut::SkipWeek});
  for (int i = 0; i < 80; ++i) Take({Shortcut::GivePassPoints});
  // Each shortcut gives 100 points, so 80 of them make the 8000, and none is cut off.
  EXPECT_EQ(Save("pass_tides").battlepass->xp_earned, 20 + 8000) << "has no such stop";
}

TEST_F(ServerLiveEventsTest, APassInWhichNothingIsLeftMakesWayAtItsEnd) {
  const char* const id = World::running_pass;
  const auto claim = [&](const char* track, int level, int tier) {
    return ErrorOf(events_.ClaimBattlepassPrizes(id, {level, tier, track}));
  };
  // The player has reached five tiers.
  Await(events_.ClaimBattlepassPrizes(id, {.claim_all = true}));
  EXPECT_TRUE(IsListed(id)) << "still runs";
  ITamsicApi& other = As("solo");
  const auto is_listed_for_other = [&] { return Await(other.LiveEvents().GetEvents()).live_events.Contains(id); };
  // Gives the other player something in the pass that he leaves unclaimed, so that it stays in his
  // list after the end while it goes from the first player's.
  Finish(Await(other.MatchMaking().FindMatch({.deck_name = "deck_war"})), true);
  for (int week = 0; week < 4; ++week) Take({Shortcut::SkipWeek});
  EXPECT_FALSE(IsListed(id));
  EXPECT_TRUE(IsListed("pass_tides"));
  // For a single reward the pass is gone, whereas claiming all still succeeds, although there is
  // nothing left to give.
  EXPECT_EQ(claim("free", 0, 0), "event_not_found");
  EXPECT_EQ(ErrorOf(events_.ClaimBattlepassPrizes(id, {.claim_all = true})), "none") << "whoever presses a little late";
  EXPECT_TRUE(is_listed_for_other());
  // This one reward was all that he had waiting, and with it the pass leaves his list too.
  Await(other.LiveEvents().ClaimBattlepassPrizes(id, {0, 0, "free"}));
  EXPECT_FALSE(is_listed_for_other());
}

TEST_F(ServerLiveEventsTest, TrophiesAreCarriedOverAsTheClientTellsItByBothMethods) {
  Await(events_.Enter("tamsic_embers", none));
  const auto tamsic = [&](const char* id) { return Save(id).season.value(); };
  EXPECT_EQ(tamsic("tamsic_embers").total_trophy_count, 150) << "what all begin with";
  for (int battle = 0; battle < 7; ++battle) Finish(Start("tamsic_embers"), true);
  Take({Shortcut::GiveTrophies});
  const int ranked_before = tamsic(World::ranked_season).total_trophy_count,
            tamsic_before = tamsic("tamsic_embers").total_trophy_count;
  // The shortcut gives 300 to each season. The ranked one comes to 730, and the other to 150 + 210
  // + 300 = 660, at 30 for each of the seven victories.
  EXPECT_EQ(std::pair(ranked_before, tamsic_before), std::pair(430 + 300, 150 + 7 * 30 + 300));

  for (int week = 0; week < 4; ++week) Take({Shortcut::SkipWeek});
  const auto events = Listed();
  for (const char* const id : {"season_tides", "tamsic_tides"}) {
    Await(events_.Enter(id, none));
    const Season& season = *events.Find(id)->season;
    const LiveEventSeasonSaveData save = tamsic(id);
    // Of what was above 200, half is carried over: 660 leaves 460 and begins with 430, while 730
    // leaves 530 and begins with 465.
    EXPECT_EQ(save.total_trophy_count, season.is_tamsic ? 200 + 460 / 2 : 200 + 530 / 2);
    std::vector<int> counts;
    for (const auto& [faction, count] : save.faction_trophy_count) counts.push_back(count);
    std::ranges::sort(counts, std::greater());
    // The three best factions make up the total, so the counts have to be sorted first. In the
    // tamsic season they share it as evenly as whole numbers allow: 430 is 144, 143 and 143.
    EXPECT_EQ(counts[0] + counts[1] + counts[2], save.total_trophy_count);
    EXPECT_EQ(counts[0] - counts[2] <= 1, season.is_tamsic) << "only there do the best factions begin alike";
  }
  EXPECT_TRUE(events.Find("tamsic_tides")->season->hide_trophies);
}

TEST_F(ServerLiveEventsTest, ASeasonIsPlayedClaimedAndLeftOnce) {
  const char* const id = World::ranked_season;
  Take({Shortcut::GiveTrophies});
  const ClaimSeasonArenaStageRequest all = {.claim_all_stages = true}, one = {.arena_index = 1, .stage_index = 1};
  // First a single stage, then all that is left. The season still runs, so the second try of each
  // finds it without anything to give.
  EXPECT_EQ(ClaimTwice(events_.ClaimPrizes(id, one)), "nothing_to_claim");
  EXPECT_EQ(ClaimTwice(events_.ClaimPrizes(id, all)), "nothing_to_claim");
  TakeEvents(api_);
  Take({Shortcut::GiveTrophies, Shortcut::EndEvents});
  EXPECT_EQ(ErrorOf(events_.StartMatch(id, none)), "event_not_active");
  EXPECT_EQ(ClaimTwice(events_.ClaimPrizes(id, none)), "event_not_found");
  const AwardItemsEvent award = TakeAward(api_);
  // The player began with 430 and was given 300 twice.
  EXPECT_EQ(award.trophy_count, 1030);
  // The three stages that were left, the two rewards of the fourth arena, and that of the position: equal ones as one.
  std::string rewards;
  for (const Reward& reward : *award.rewards)
    rewards += Format("{0} {1}, ", reward.count, reward.title.empty() ? reward.id : reward.title);
  EXPECT_EQ(rewards, "1 Delvar Pack, 2000 CN, 8 RARE, 140 GM, ");
}

// With as much of the usual deck as the rules of the event admit.
TEST_F(ServerLiveEventsTest, EveryEventBeginsReadyToBePlayed) {
  ITamsicApi& api = As("mate");
  const std::vector<std::string> usual = ProfileOf(api).decks["deck_war"].decks[0].bodyguards;
  // The usual deck has to be large enough for a cut made by the rules of an event to show.
  ASSERT_THAT(usual, SizeIs(testing::Gt(3)));
  // Saves no deck between entering and starting, so what fights is what the server has put
  // together itself.
  const auto begin = [&](const char* id, const Stage& stage) {
    Await(api.LiveEvents().Enter(id, stage));
    return SetupOf(Await(api.LiveEvents().StartMatch(id, stage))).sides[0].deck;
  };
  Take({Shortcut::GiveAwards});  // since the duels cost coins
  const std::tuple<const char*, Stage, bool> events[] = {{"campaign_smoke", none, true},
                                                         {"campaign_duels", none, true},
                                                         {"campaign_toll", none, true},
                                                         {"road_salt", ExplorationRequest{0}, false},
                                                         {"tamsic_embers", none, true}};
  for (const auto& [id, stage, takes_all] : events) {
    const auto deck = begin(id, stage);
    EXPECT_GT(deck.size(), 1U) << id;
    // The one more is the warlord, who is not among the bodyguards.
    EXPECT_EQ(deck.size() == usual.size() + 1, takes_all) << id;
  }
  // What the player has changed since stays.
  Await(api.Player().UpdateDecks({"campaign_smoke", 0, "CHAR_0005"}));
  // Begin enters the campaign a second time. The server must not fill up the deck that the player
  // has cut down to his warlord.
  EXPECT_THAT(begin("campaign_smoke", none), SizeIs(1));
}

TEST_F(ServerLiveEventsTest, TheNextTamsicSeasonIsAnnouncedAtTheEndOfThePause) {
  for (int week = 0; week < 3; ++week) Take({Shortcut::SkipWeek});
  // After 21 days nothing is announced yet. After 25 the season is in the list, but its start
  // still lies ahead.
  EXPECT_FALSE(IsListed("tamsic_tides"));
  for (int days = 0; days < 4; ++days) Take({Shortcut::SkipDay});
  EXPECT_GT(Listed()["tamsic_tides"].active_start_time_offset, 0);
}

TEST_F(ServerLiveEventsTest, ALostDuelIsAStrike) {
  // Does two things: a player with too many strikes could not start a duel, and the count has to
  // begin at 0 for the 1 below.
  Await(events_.ResetStrikes("campaign_duels", none));
  Finish(Await(events_.StartMatch("campaign_duels", none)), false);
  EXPECT_EQ(Save("campaign_duels").campaign->num_strikes, 1);
}

TEST_F(ServerLiveEventsTest, EveryTextIsToldInTheLanguageOfThePlayer) {
  for (const auto& [id, event] : World::LiveEvents(0).live_events) {
    // Translates a copy, so that the event can be compared with it. A text that happens to be the
    // same in both languages would fail here, so the titles chosen have to differ.
    const LiveEvent german = World::InLanguage("de", event);
    if (event.campaign) {
      EXPECT_NE(german.campaign->title, event.campaign->title);
      EXPECT_NE(german.campaign->description, event.campaign->description);
    }
    if (event.mission) {
      EXPECT_NE(german.mission->description, event.mission->description);
    }
    if (event.exploration) {
      EXPECT_NE(german.exploration->stages[0].campaign->title, event.exploration->stages[0].campaign->title);
      EXPECT_NE(german.exploration->stages[0].campaign->description,
                event.exploration->stages[0].campaign->description);
    }
    if (event.season) {
      EXPECT_NE(german.season->arenas[0].title, event.season->arenas[0].title);
    }
    if (event.battlepass) {
      EXPECT_NE(german.battlepass->title, event.battlepass->title);
    }
    // Only the texts may change with the language; times have to come through as they were.
    EXPECT_EQ(german.active_end_time_offset, event.active_end_time_offset);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
