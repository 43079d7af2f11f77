/*
 * Plays battles against the server through the API that a client uses, and checks what they set
 * up, what they pay and what stays recorded. A test logs a player in with As, starts a match,
 * finds its setup or record by way of the response, lets the fixture play or finish it, and then
 * reads the profile and its events. Book() reaches the server's own matches past the API. Tests
 * about waiting move the server's clock with time_->Advance, and those about restarts hand Start
 * the same file again, so that the state passes from one server to the next.
 */
#include <thread>

#include "engine/storage/files.h"
#include "server/world/cards.h"
#include "server/world/events.h"

#include "battle_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class MatchesTest : public BattleFixture {
 protected:
  // Side 0 is the player's and side 1 the opponent's. The count takes in the warlord who leads the
  // deck, so whoever wants the bodyguards alone subtracts one.
  int CountEnemies(const FindMatchResponse& match) { return static_cast<int>(SetupOf(match).sides[1].deck.size()); }
};

TEST_F(MatchesTest, AVictoryCountsForTheWholeDeckAndBringsAPackAndADefeatOnlyItsKills) {
  ITamsicApi& api = As("new");
  const auto find = [&] { return Await(api.MatchMaking().FindMatch({.deck_name = "deck_war"})); };
  // Both searches are over before the first check, so the second has already replaced the match of
  // the first when its token is looked up.
  const FindMatchResponse left = find(), won = find();
  EXPECT_FALSE(Book().FindMatch(left.join_token)) << "a player has one match at a time";
  const int enemies = CountEnemies(won);
  EXPECT_EQ(enemies + 1, std::ssize(SetupOf(won).sides[0].deck)) << "recruits are spared";

  EXPECT_TRUE(Finish(won, true).inventory_items.Contains("PACK_FTUE"));
  EXPECT_THAT(Finish(find(), false).inventory_items, IsEmpty());
  const PlayerProfile profile = ProfileOf(api);
  EXPECT_EQ(profile.value_trackers.ValueOr("battlesWon", 0), 1);
  // The victory counts the whole opposing deck and the defeat adds the 2 that fell in it. With 12
  // enemies that makes 11 + 2 = 13 bodyguards here and, with the warlord, 14 KL below.
  EXPECT_EQ(profile.value_trackers.ValueOr("bodyguardsKilled", 0), enemies - 1 + 2);
  EXPECT_EQ(profile.GetCurrency("KL"), enemies + 2);
  // There is one event for each finished battle and none for the match that was left. It is an
  // ASSERT because the next line indexes the list.
  ASSERT_EQ(profile.events.size(), 2u);
  EXPECT_EQ(dynamic_cast<const ReceiveBattleRewardsEvent&>(*profile.events[0]).warlords_killed, 1);
}

TEST_F(MatchesTest, VictoriesLeadVeteransThroughTheRanksIntoThoseOfHonour) {
  ITamsicApi& api = As("past");
  const int first = World::Cards().consts.honour_ranks_unlock_rank;
  std::vector<std::string> rises;
  // The rank of honour is the rank less the first such rank, plus one, so first + 2 is honour 3
  // and ends the loop.
  while (ProfileOf(api).rank < first + 2) {
    Finish(Await(api.MatchMaking().FindMatch({.deck_name = "deck_war"})), true);
    // The events are taken after each battle, or the same rise would be noted again in the next
    // round. Those that fit neither cast, such as the spoils, are passed over.
    for (const auto& event : TakeEvents(api)) {
      if (const auto* rise = dynamic_cast<const RankUpEvent*>(event.get())) rises.push_back(Format("{0}", rise->rank));
      const auto* const honour = dynamic_cast<const HonourRankUpEvent*>(event.get());
      if (!honour) continue;
      rises.push_back(Format("honour {0}", honour->honour_rank));
      EXPECT_FALSE(honour->rewards.awarded_currency.empty());
    }
  }
  // The first rank of honour is announced by a plain RankUpEvent, so no "honour 1" is in the list.
  EXPECT_THAT(rises, ElementsAre(Format("{0}", first), "honour 2", "honour 3"))
      << "the first one of honour still makes decks larger";
  EXPECT_EQ(Await(api.Profiles().GetProfileSummary("past")).basic_stats.honour_rank, 3);
}

TEST_F(MatchesTest, WhoeverHadReachedTheLastRankGetsThoseThatAreNew) {
  const std::filesystem::path file = folder_.Path() / "server.json";
  Start(file);
  const int rank = ProfileOf(As("past")).rank;
  // The old server has to be gone before its file is read and changed, so that none is still
  // running with the former state.
  server_.reset();
  Json state = Json::Parse(ReadFile(file).value());
  // Two ranks below what the player had earned: the next start has to make up for both, with one
  // event for each.
  state["players"]["past"]["profile"]["rank"] = rank - 2;
  WriteFile(file, ToText(state));
  // The first start raises the rank and tells of it. The second reads a state that is already put
  // right, so the rank stays and there is nothing left to tell.
  for (int start = 0; start < 2; ++start) {
    Start(file);
    ITamsicApi& api = As("past");
    EXPECT_EQ(ProfileOf(api).rank, rank);
    EXPECT_EQ(TakeEvents(api).size(), start == 0 ? 2u : 0u) << "He is told of each, once.";
  }
}

TEST_F(MatchesTest, EventsAndCagesSetTheirOwnTermsAndKeepTheirOwnScores) {
  ITamsicApi& api = As("past");
  const auto start = [&](const char* event) { return Await(api.LiveEvents().StartMatch(event, std::nullopt)); };
  const FindMatchResponse ranked = start(World::ranked_season);
  const int trophies = SetupOf(ranked).sides[0].player.trophy_count.value();
  EXPECT_TRUE(SetupOf(ranked).turn_seconds);
  const int enemies = CountEnemies(ranked);
  EXPECT_EQ(Finish(ranked, true).trophy_delta, 30);
  EXPECT_EQ(Finish(start(World::ranked_season), false).trophy_delta, -15);
  // Plus 30 and minus 15 leave 15 more than at the start. The setup shows the count from before
  // its battle, and this third match is never finished, so it adds nothing to the sums below.
  EXPECT_EQ(SetupOf(start(World::ranked_season)).sides[0].player.trophy_count, trophies + 15);

  // Each battle also counts for the pass and the mission that are running.
  auto saves = ProfileOf(api).live_events;
  // The last two terms are the kills: the whole deck from the victory and 2 from the defeat. With
  // 12 enemies the pass stands at 130 + 12 + 2 = 144.
  EXPECT_EQ(saves[World::running_pass].battlepass->xp_earned, 130 + enemies + 2);
  // This is only a lower bound, as the battles may score in other ways too. With 12 enemies it is
  // 260 + 110 + 40 = 410.
  EXPECT_GE(saves["mission_volleys"].mission->current_score, 260 + 10 * (enemies - 1) + 20 + 20);
  EXPECT_EQ(saves["mission_volleys"].mission->current_tier, 1);

  // The campaign is fought with a deck of its own, stored under the name of the event, so it is
  // filled before the match starts.
  Await(api.Player().UpdateDecks({"campaign_smoke", 0, "CHAR_0005"}));
  const FindMatchResponse campaign = start("campaign_smoke");
  EXPECT_THAT(SetupOf(campaign).modifiers, ElementsAre("MOD_FOG"));
  EXPECT_EQ(World::Card(SetupOf(campaign).sides[1].deck[0].id).faction, "Vharn");
  EXPECT_EQ(Finish(campaign, true).campaign_score_delta, 15) << "at the fifth level";

  // Level 1 is closed until level 0 has been won. The same call at the end of the test has to go
  // through.
  EXPECT_EQ(ErrorOf(api.TrainingCages().StartMatch("CAGE_KESSAI", 1)), "battle_locked");
  const FindMatchResponse cage = Await(api.TrainingCages().StartMatch("CAGE_KESSAI", 0));
  EXPECT_EQ(World::Card(SetupOf(cage).sides[0].deck[0].id).name, "Sahri Swiftsail");
  Finish(cage, true);
  EXPECT_EQ(ProfileOf(api).training_cages.last_faction_played, Faction::Kessai);
  Await(api.TrainingCages().StartMatch("CAGE_KESSAI", 1));
}

TEST_F(MatchesTest, SkullsAreShownWhereTheyArePaid) {
  ITamsicApi& api = As("past");
  Await(api.Player().UpdateDecks({"campaign_smoke", 0, "CHAR_0005"}));
  // Each row starts its match only when its turn comes, because a new match would replace one that
  // is still open.
  const struct {
    const char* where;
    std::function<FindMatchResponse()> find;
    bool pays;
  } cases[] = {{"war", [&] { return Await(api.MatchMaking().FindMatch({.deck_name = "deck_war"})); }, true},
               {"season", [&] { return Await(api.LiveEvents().StartMatch(World::ranked_season, std::nullopt)); }, true},
               {"campaign", [&] { return Await(api.LiveEvents().StartMatch("campaign_smoke", std::nullopt)); }, false},
               {"cage", [&] { return Await(api.TrainingCages().StartMatch("CAGE_KESSAI", 0)); }, false},
               {"training", [&] { return Await(api.MatchMaking().FindTrainingMatch({"deck_war"})); }, false},
               {"mock battle",
                [&] {
                  return Await(api.MatchMaking().FindMockBattle({"Boss", "deck_war"}));
                },
                false},
               {"friendly", [&] { return Await(api.MatchMaking().FindMatch({.deck_name = "deck_friendly"})); }, false}};
  for (const auto& [where, find, pays] : cases) {
    const FindMatchResponse match = find();
    // A battle that says nothing about skulls shows them, hence the default of true.
    EXPECT_EQ(Battle(SetupOf(match)).Now().battle_context->spawn_kill_skulls.value_or(true), pays) << where;
    // The balance is read after the match has been found and before it is finished, so that the
    // difference comes from this battle alone.
    const int skulls = ProfileOf(api).GetCurrency("KL");
    Finish(match, true);
    EXPECT_EQ(ProfileOf(api).GetCurrency("KL") > skulls, pays) << where;
  }
}

// The client lets what the events tell fly into the counters of the profile before.
TEST_F(MatchesTest, AProfileHoldsTheSumsAfterItsEvents) {
  ITamsicApi& api = As("past");
  const auto points = [](const PlayerProfile& profile) {
    return profile.live_events.Find(World::running_pass)->battlepass->xp_earned;
  };
  // A victory and a defeat give the same three events in the same order. Only the amounts differ,
  // and the trophies of a defeat are negative.
  for (const bool is_won : {true, false}) {
    const PlayerProfile before = ProfileOf(api);
    Finish(Await(api.LiveEvents().StartMatch(World::ranked_season, std::nullopt)), is_won);
    const PlayerProfile after = ProfileOf(api);
    // Taking the events clears them for the second round, which would otherwise find those of the
    // first as well. The profile after the battle has been read by then.
    const auto events = TakeEvents(api);
    ASSERT_EQ(events.size(), 3u);
    const auto& spoils = dynamic_cast<const ReceiveBattleRewardsEvent&>(*events[0]);
    const auto& experience = dynamic_cast<const XPAwardedEvent&>(*events[1]);
    const auto& trophies = dynamic_cast<const TrophiesAwardedEvent&>(*events[2]);
    for (const auto& [currency, amount] : spoils.awarded_currency)
      EXPECT_EQ(after.GetCurrency(currency), before.GetCurrency(currency) + amount);
    EXPECT_EQ(after.GetCurrency("XP"), before.GetCurrency("XP") + experience.awarded_currency.ValueOr("XP", 0));
    EXPECT_EQ(points(after), points(before) + spoils.battlepass_xp_awarded);
    EXPECT_EQ(after.season_save->total_trophy_count,
              before.season_save->total_trophy_count + trophies.trophy_score_delta);
    EXPECT_EQ(spoils.awarded_items.size(), is_won ? 1u : 0u);
    for (const auto& [id, item] : spoils.awarded_items) {
      // The event names the slot the pack went into. It must have been free before and must hold
      // that very pack afterwards, so no older pack is overwritten.
      EXPECT_FALSE(before.gacha_slots.at(item.slot));
      EXPECT_EQ(after.gacha_slots.at(item.slot)->pack_id, id);
    }
  }
}

TEST_F(MatchesTest, MockBattlesAreFoughtByTheirScriptsAndChangeNothing) {
  ITamsicApi& api = As("past");
  const PlayerProfile before = ProfileOf(api);
  for (const std::string& id : Await(api.GetMockBattleTemplates()).template_ids) {
    const FindMatchResponse match = Await(api.MatchMaking().FindMockBattle({id, "deck_war"}));
    EXPECT_EQ(Send(match, {.kind = BattleRequest::Join}), "") << id;
    while (RecordOf(match).moves.empty()) PlayOn(match);
    const BattleSetup setup = SetupOf(match);
    const bool is_about_losses = id == "Losses and points";
    const TeamEndPayload own = Finish(match, true);
    // One script alone gives campaign points. The others must leave the value unset, which is not
    // the same as zero.
    EXPECT_EQ(own.campaign_score_delta, is_about_losses ? std::optional(10) : std::nullopt);
    EXPECT_EQ(setup.sides[1].player.custom_title.empty(), id != "Boss");
    // A finished battle still answers until its token is destroyed. Only then is it gone from the
    // book.
    EXPECT_EQ(Send(match, {.kind = BattleRequest::DestroyToken}), "");
    EXPECT_FALSE(Book().FindMatch(match.join_token));
  }
  Finish(Await(api.MatchMaking().FindTrainingMatch({"deck_war"})), true);
  // Comparing the JSON text checks all the counters at once, including any that a battle might
  // have added.
  EXPECT_EQ(ToJsonText(ProfileOf(api).value_trackers), ToJsonText(before.value_trackers));
  EXPECT_EQ(ToJsonText(ProfileOf(api).warlords_fought), ToJsonText(before.warlords_fought));
  EXPECT_EQ(ProfileOf(api).events.size(), before.events.size());
  EXPECT_EQ(ErrorOf(api.MatchMaking().FindMockBattle({"Nonsense", "deck_war"})), "match_not_found");
}

TEST_F(MatchesTest, ATrainingMatchTakesItsScriptFromThePlayer) {
  IMatchMakingApi& api = As("past").MatchMaking();
  const std::string script =
      R"({"context":{"cardDeath":true},"teams":[{"deck":["Captain Ilsabet","Dawn Squire","Noon Cantor","Moss Back"]},)"
      R"({"deck":["Jarl Skorrin","Cinder Whelp","Tar Slinger","Ash Reaver"]}],"steps":[)"
      R"({"turn":0,"pingMilliseconds":120}]})";
  const FindMatchResponse match = Await(api.FindTrainingMatch({"deck_war", script}));
  EXPECT_EQ(World::Card(SetupOf(match).sides[1].deck[0].id).name, "Jarl Skorrin");
  const auto ping = [&] {
    // This measures real time and not the server's clock, because the script holds the answer back
    // for 120 actual milliseconds.
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Send(match, {.kind = BattleRequest::Echo}), "");
    return std::chrono::steady_clock::now() - start;
  };
  EXPECT_EQ(Send(match, {.kind = BattleRequest::Join}), "");
  EXPECT_GE(ping(), 120ms);

  // The end state is made by hand and settled without a battle. Of the two cards only the one
  // marked true is reported as defeated.
  BattleEndState end = {1, {}, {{{{"CHAR_0001", true}, {"CHAR_0002"}}}, {}}};
  EXPECT_THAT(Book().Settle(match.join_token, end).defeated_characters, ElementsAre("CHAR_0001"));
  EXPECT_EQ(ErrorOf(api.FindTrainingMatch({"deck_war", R"({"teams":[]})"})), "invalid_request");
}

TEST_F(MatchesTest, APlayerWhoNeverAnswersIsStruckOutAndAStaleAnswerIsRefused) {
  const FindMatchResponse match = Await(As("past").LiveEvents().StartMatch(World::ranked_season, std::nullopt));
  EXPECT_THAT(Send(match, {.kind = BattleRequest::PickCards, .prompt_id = "stale"}),
              testing::HasSubstr("That prompt is not open."));
  const auto is_struck_out = [&] {
    // Each look moves the clock on by one second, so the turns run out without the test waiting
    // for them. The third TimeOut ends the polling.
    time_->Advance(1s);
    return std::ranges::count(RecordOf(match).moves, BattleMove::Kind::TimeOut, &BattleMove::kind) == 3;
  };
  Until(is_struck_out);
  ITamsicApi& api = As("past");
  // Nobody calls Finish here: the server has to settle the battle by itself, and the trophies are
  // the last event it writes. The check for an empty list guards back().
  Until([&] { return !ProfileOf(api).events.empty() && ProfileOf(api).events.back()->event_type == "trophy-delta"; });
}

TEST_F(MatchesTest, TheServerThinksAboutItsMovesWhenThePlayerHasSeenWhatCameBefore) {
  const FindMatchResponse match = Await(As("past").MatchMaking().FindMatch({.deck_name = "deck_war"}));
  Send(match, {.kind = BattleRequest::Join});
  for (int thoughts = 0; thoughts < 4;) {
    const BattleRecord record = RecordOf(match);
    // Replaying the recorded moves on the setup gives the present position, and from that whose
    // turn it is. The player's own turns are played at once and do not count as thoughts.
    const Battle battle(record.setup, record.moves);
    if (battle.Now().input_required->team_index == record.team) {
      PlayOn(match);
      continue;
    }
    const auto has_moved = [&] { return RecordOf(match).moves.size() > record.moves.size(); };
    // The pause begins when the last move has been shown. For the opening, 1500 + 800 ms pass
    // without a move, and the 2 s added below must bring one, so it falls between 2.3 s and 4.3 s.
    time_->Advance((record.moves.empty() ? 1500ms : battle.ShowingTime()) + 800ms);
    std::this_thread::sleep_for(120ms);  // for more than one look at the clock
    EXPECT_FALSE(has_moved());
    time_->Advance(2s);
    Until(has_moved);
    ++thoughts;
  }
}

TEST_F(MatchesTest, ABattleGoesOnAfterARestartUnlessTheRulesHaveChanged) {
  const std::filesystem::path file = folder_.Path() / "server.json";
  Start(file);
  const FindMatchResponse match = Await(As("past").MatchMaking().FindMatch({.deck_name = "deck_war"}));
  for (int run = 0; run < 2; ++run) {
    EXPECT_EQ(Send(match, {.kind = BattleRequest::Join}), "");
    for (int moves = 0; moves < 5; ++moves) PlayOn(match);
    // The record outlives the restart: 5 moves after the first run and 10 after the second. Each
    // run joins anew, as the server is a new one.
    EXPECT_EQ(RecordOf(match).moves.size(), 5u * (run + 1));
    Start(file);
  }
  // A move that does not fit the battle stands for a record made under other rules. It can't be
  // replayed, so joining fails and the match is dropped from the book.
  Book().NoteMove(match.join_token, {.kind = BattleMove::Kind::Deploy, .cards = {9, 9, 9}});
  EXPECT_THAT(Send(match, {.kind = BattleRequest::Join}), testing::HasSubstr("battle_not_found"));
  EXPECT_FALSE(Book().FindMatch(match.join_token));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
