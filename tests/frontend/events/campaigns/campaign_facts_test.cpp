/*
 * Checks the rules of a campaign without a stage, a server or a running clock: every moment is
 * passed in as an offset from one fixed start. Most tests walk through a table of cases, build
 * plain records for each and compare the derived value, such as energy, standing, milestones,
 * buttons or offers. Begun wraps a Campaign in a live event and turns it into the EventCampaign
 * that several of the tests work on. Where a CampaignScreenModel is updated repeatedly, the later
 * update must also clear what an earlier one has set.
 */
#include <gmock/gmock.h>

#include "api/records/leaderboards.h"
#include "api/records/live_event_progress.h"
#include "frontend/events/campaigns/campaign_controls.h"
#include "frontend/events/campaigns/campaign_energy.h"
#include "frontend/events/campaigns/campaign_milestones.h"
#include "frontend/events/campaigns/campaign_offers.h"
#include "frontend/events/campaigns/campaign_screen_model.h"
#include "frontend/events/campaigns/campaign_standing.h"
#include "frontend/events/campaigns/event_campaign.h"
#include "frontend/events/prizes/milestone_prize_model.h"
#include "frontend/store/shop/store_item_model.h"

namespace OrvikGames::Tamsic {
namespace {

using std::nullopt;
using testing::ElementsAre;
using Save = LiveEventCampaignSaveData;

// In UTC this is 08:00 rather than twelve o'clock: 20,833 whole days and 28,800 seconds. The tests
// use it as the start of the campaign and count from there, so the hour of the day does not
// matter.
const Instant noon = Instant::FromUnixSeconds(1'800'000'000);

// A campaign that began at noon.
EventCampaign Begun(Campaign campaign) {
  auto event = std::make_shared<LiveEvent>();
  event->id = "war";
  event->active_start_time = noon;
  event->active_end_time = noon + 72h;
  event->campaign = std::make_shared<const Campaign>(std::move(campaign));
  // Without a stage index the campaign of the event itself is taken. The result is dereferenced
  // unchecked, which works because the campaign was set just above.
  return *EventCampaign::In(event, nullopt);
}

TEST(EventCampaignTest, AStageHasItsOwnTimesAndId) {
  auto event = std::make_shared<LiveEvent>();
  event->id = "road";
  auto& stages = event->exploration.emplace().stages;
  // The three stages differ on purpose: the first has an id and a campaign, the second a campaign
  // but no id, and the third neither.
  stages.resize(3);
  stages[0].id = "gate";
  stages[0].campaign = stages[1].campaign = std::make_shared<const Campaign>();
  stages[0].active_start_time = noon;
  const auto gate = EventCampaign::In(event, 0);
  ASSERT_TRUE(gate);
  EXPECT_EQ(gate->id, "gate");
  EXPECT_EQ(gate->term.start_date, noon);
  EXPECT_EQ(EventCampaign::In(event, 1)->id, "road") << "one without an id";
  // Index 2 has no campaign, 3 and -1 lie outside the list, and without an index the event would
  // need a campaign of its own, which it lacks.
  for (const std::optional<int> nothing : {std::optional(2), std::optional(3), std::optional(-1), std::optional<int>()})
    EXPECT_FALSE(EventCampaign::In(event, nothing));
}

TEST(CampaignEnergyTest, GathersFromTheStartForWhoeverHasNotJoined) {
  // Each full recharge time since the start adds one point: 2 + 2 after 2 h 59 min, as the third
  // hour is not complete. Ten hours would give 12 and stop at the maximum of 5. Before the start
  // points are taken off, so 3 becomes 1 two hours ahead and never falls below 0. A starting
  // energy of -1 or none means the maximum, and a recharge time of 0 leaves the starting value
  // alone.
  const struct {
    std::optional<int> starting_energy;
    int recharge_time;
    Duration since_start;
    bool use_starting_energy;
    int energy;
  } cases[] = {
      {2, 3600, 2h + 59min, true, 4}, {2, 3600, 10h, true, 5}, {2, 3600, 0h, false, 5},   {-1, 3600, 0h, true, 5},
      {nullopt, 3600, 0h, true, 5},   {3, 3600, -2h, true, 1}, {3, 3600, -200h, true, 0}, {3, 0, 100h, true, 3},
  };
  for (const auto& [starting_energy, recharge_time, since_start, use_starting_energy, energy] : cases) {
    const EventCampaign event =
        Begun({.starting_energy = starting_energy, .max_energy = 5, .energy_recharge_time = recharge_time});
    // The null save stands for a player who has not joined.
    EXPECT_EQ(CampaignEnergy::Of(event, nullptr, use_starting_energy, noon + since_start).energy, energy);
  }
}

TEST(CampaignEnergyTest, EachPointThatIsMissingHasItsTime) {
  // Five regular pips and one extra: three are ready, two are missing. The save knows a time for
  // just one of the missing, so the other gets the greatest instant as a time that is not known
  // yet.
  const Save save = {.current_energy = 3, .extra_energy = 1, .recharge_times = {noon + 1h}};
  const auto pips = CreateEnergyPips(CampaignEnergy::Of(Begun({.max_energy = 5}), &save, true, noon), noon);
  std::vector<std::pair<PipState, Instant>> shown;
  for (const auto& pip : pips) shown.emplace_back(pip->state, pip->recharge_time);
  using enum PipState;
  EXPECT_THAT(shown, ElementsAre(std::pair(Ready, noon), std::pair(Ready, noon), std::pair(Ready, noon),
                                 std::pair(Recharging, noon + 1h), std::pair(Recharging, Instant::Greatest()),
                                 std::pair(Extra, noon)));
}

TEST(CampaignStandingTest, TheBracketSaysHowItIsTold) {
  LiveEventLeaderboard board;
  board.brackets.resize(2);
  // A bracket with an upper percentage tells the standing as a percentage; the first one has none
  // and tells the position. The entry carries both numbers, so the tier alone decides which one
  // comes out.
  board.brackets[1].bracket.percentage_max = 10;
  const struct {
    // Without a tier, or with one past the two brackets, neither position nor percentage is told,
    // but the score still is.
    std::optional<int> tier, position, percentage;
  } cases[] = {{0, 6, nullopt}, {1, nullopt, 8}, {nullopt, nullopt, nullopt}, {2, nullopt, nullopt}};
  for (const auto& [tier, position, percentage] : cases) {
    board.entries = {{.score = 70, .position = 6, .percentile_position = 8, .player_id = "me", .tier = tier}};
    const CampaignStanding standing = CampaignStanding::Of(&board, "me");
    EXPECT_EQ(standing.position, position);
    EXPECT_EQ(standing.position_percentage, percentage);
    EXPECT_EQ(standing.player_score, 70);
  }
  EXPECT_FALSE(CampaignStanding::Of(&board, "another").player_score);
  EXPECT_FALSE(CampaignStanding::Of(nullptr, "me").player_score);
}

Campaign WithMilestones(std::initializer_list<int> wins) {
  Campaign campaign;
  // The list is created even for no wins at all. An empty list and a missing one differ: with the
  // first everything counts as claimed, with the second nothing does.
  campaign.milestone_prizes.emplace();
  for (const int count : wins) campaign.milestone_prizes->emplace_back().wins_required = count;
  return campaign;
}

TEST(CampaignMilestonesTest, TellsWhatIsClaimedReachedAndNext) {
  // The milestones need 1, 3 and 5 wins. With 3 wins and one prize claimed, two are reached, and
  // index 1 is both the last that can be claimed and the next one. With 5 wins and none claimed,
  // the last is 2 and the next is 0. Wins decide whether the campaign is finished, not claims, and
  // a claimed count of 7 is more than there are prizes and acts like 3.
  const struct {
    int wins, claimed;
    int reached;
    std::optional<int> last_claimable, next;
    bool has_finished;
  } cases[] = {
      {0, 0, 0, nullopt, 0, false},
      {3, 1, 2, 1, 1, false},
      {5, 0, 3, 2, 0, true},
      {5, 3, 3, nullopt, nullopt, true},
      {9, 7, 3, nullopt, nullopt, true},
  };
  const EventCampaign event = Begun(WithMilestones({1, 3, 5}));
  for (const auto& [wins, claimed, reached, last_claimable, next, has_finished] : cases) {
    const auto save = std::make_shared<const Save>(Save{.milestone_prizes_claimed = claimed, .num_wins = wins});
    const CampaignMilestones milestones = CampaignMilestones::Of(*event.campaign, save.get());
    EXPECT_EQ(milestones.last_claimable, last_claimable);
    EXPECT_EQ(milestones.Next(), next);
    // A new model for each case, so that progress cannot come from the case before.
    CampaignScreenModel model(event);
    model.Update(event, nullopt, {.save = save}, noon);
    EXPECT_FLOAT_EQ(model.milestone_progress, static_cast<float>(reached) / 3);
    EXPECT_EQ(model.has_finished_campaign, has_finished);
  }
  EXPECT_FALSE(CampaignMilestones::Of(*event.campaign, nullptr).HasClaimablePrize());
  EXPECT_TRUE(CampaignMilestones::Of(WithMilestones({}), nullptr).HasClaimedAll());
  EXPECT_FALSE(CampaignMilestones::Of(Campaign(), nullptr).HasClaimedAll());
}

TEST(CampaignScreenModelTest, TheDifficultyDecidesAboutPointsAndBosses) {
  const EventCampaign event = Begun({.matchmaking = {{CampaignMatchmakingType::asyncAI, {{0}, {3, true}}}}});
  // The entry with the highest level not above the player's counts: level 3 takes the 20 of level
  // 2, and level 9 the 30 of level 4.
  const ClientScoring scoring = {.values = {{0, 10}, {2, 20}, {4, 30}}};
  CampaignScreenModel model(event);
  for (const auto& [level, points] : {std::pair(0, 10), std::pair(3, 20), std::pair(9, 30)}) {
    const CampaignNews news = {.save = std::make_shared<const Save>(Save{.difficulty_level = level})};
    model.Update(event, scoring, news, noon);
    EXPECT_EQ(model.victory_points, points);
    EXPECT_EQ(model.boss_level, level == 3);
    // Scoring without values must take back the points set by the update before, as the model is
    // used again.
    model.Update(event, ClientScoring(), news, noon);
    EXPECT_EQ(model.victory_points, nullopt);
  }
  // There is scoring, but its first entry is for level 2 and no save raises the player to it. That
  // gives 0 points, unlike the missing value for scoring that is empty.
  model.Update(event, ClientScoring{.values = {{2, 20}}}, {}, noon);
  EXPECT_EQ(model.victory_points, 0);
}

TEST(CampaignScreenModelTest, TheClanOfTheBoardCountsOrOneThatWasJoinedInTime) {
  const EventCampaign event = Begun({});
  // A player counts for the clan if it is the one on the board, even when joined an hour after the
  // start, or if the present clan was joined before the start. A board or a player without a clan,
  // and without a time of joining, gives false.
  const struct {
    const char* clan_of_board;
    const char* clan;
    std::optional<Instant> joined;
    bool contributes;
  } cases[] = {
      {"owls", "owls", noon + 1h, true}, {"owls", "bats", noon + 1h, false}, {"owls", "bats", noon - 1h, true},
      {"owls", "", nullopt, false},      {"", "", nullopt, false},
  };
  for (const auto& [clan_of_board, clan, joined, contributes] : cases) {
    LiveEventLeaderboard board;
    board.player_clan.emplace().clan_id = clan_of_board;
    board.entries = {{.score = 90, .position = 4, .clan_id = "owls"}};
    CampaignScreenModel model(event);
    const auto shared = std::make_shared<const LiveEventLeaderboard>(board);
    model.Update(event, nullopt, {.clan_board = shared, .clan_id = clan, .clan_join_time = joined}, noon);
    EXPECT_EQ(model.can_contribute_clan_leaderboard, contributes);
    // The position belongs to the clan named on the board, so it stays 4 for a player who is now
    // with the bats. The test on the first character tells an empty name from a real one.
    EXPECT_EQ(model.clan_position, *clan_of_board ? std::optional(4) : nullopt);
    // Without a board the time of joining decides alone, so the first case, joined an hour late,
    // no longer contributes. The position from the previous update has to go as well.
    model.Update(event, nullopt, {.clan_id = clan, .clan_join_time = joined}, noon);
    EXPECT_EQ(model.can_contribute_clan_leaderboard, joined && *joined < noon);
    EXPECT_EQ(model.clan_position, nullopt);
  }
}

// What can be pressed, and in brackets what is only shown.
std::string ButtonsOf(const CampaignScreenModel& model, Instant now) {
  const CampaignControls controls = CampaignControls::At(model, now);
  std::string buttons;
  // Every word ends in a space, hence the space at the end of the expected texts. A button that is
  // hidden adds nothing, and resume has no state in which it is shown but cannot be pressed.
  if (controls.shows_war) buttons += controls.can_fight ? "war " : "(war) ";
  if (controls.shows_entry) buttons += controls.can_enter ? "enter " : "(enter) ";
  if (controls.shows_resume) buttons += "resume ";
  return buttons;
}

TEST(CampaignControlsTest, ThereIsAlwaysAWayOn) {
  const Price fee = {"CN", 250};
  const Duration running = 1h, over = 100h;
  const struct {
    const char* situation;
    Duration since_start;
    // Changes one thing about a campaign that otherwise runs, is joined, has full energy and has a
    // prize left to win.
    std::function<void(CampaignScreenModel&)> change;
    const char* buttons;
  } cases[] = {
      {"before the start", -1h, [](auto&) {}, "(war) "},
      {"after the end", over, [](auto&) {}, "(war) "},
      {"free for all", running, [](auto& campaign) { campaign.campaign_joined = false; }, "war "},
      {"with some energy to begin with", running,
       [](auto& campaign) {
         // A starting energy, even 0, makes a player who has not joined enter first. Without it,
         // as in the case above, the fight is open at once.
         campaign.campaign_joined = false;
         campaign.starting_energy = 0;
       },
       "enter "},
      {"the same, joined", running, [](auto& campaign) { campaign.starting_energy = 0; }, "war "},
      {"the same, before the start", -1h,
       [](auto& campaign) {
         campaign.campaign_joined = false;
         campaign.starting_energy = 0;
       },
       "(war) "},
      {"for a fee", running,
       [&](auto& campaign) {
         campaign.campaign_joined = false;
         campaign.entry_cost = fee;
       },
       "enter "},
      {"for a fee, before the start", -1h,
       [&](auto& campaign) {
         campaign.campaign_joined = false;
         campaign.entry_cost = fee;
       },
       "(enter) "},
      {"the fee is paid", running, [&](auto& campaign) { campaign.entry_cost = fee; }, "war "},
      {"out of energy", running, [](auto& campaign) { campaign.energy = 0; }, "(war) "},
      {"with extra energy", running,
       [](auto& campaign) {
         campaign.energy = 0;
         campaign.extra_energy = 1;
       },
       "war "},
      {"no energy is needed", running, [](auto& campaign) { campaign.energy = campaign.max_energy = 0; }, "war "},
      {"a prize waits", running, [](auto& campaign) { campaign.has_claimable_prize = true; }, "(war) "},
      {"out of strikes", running, [](auto& campaign) { campaign.num_strikes = campaign.max_strikes = 3; }, "resume "},
      {"all is won", running, [](auto& campaign) { campaign.has_claimed_all_prizes = true; }, ""},
      {"there is nothing to win", running,
       [](auto& campaign) {
         // Having claimed all prizes hides the buttons as long as there were prizes. With an empty
         // list the same flag must not keep anyone from fighting.
         campaign.has_claimed_all_prizes = true;
         campaign.milestone_prizes.clear();
       },
       "war "},
  };
  for (const auto& [situation, since_start, change, buttons] : cases) {
    CampaignScreenModel campaign;
    // The defaults come before the change, which then overrides them. Running is 1 hour into these
    // 72, and over is 100 hours after the start.
    campaign.campaign_start_date = noon;
    campaign.campaign_end_date = noon + 72h;
    campaign.campaign_joined = true;
    campaign.energy = campaign.max_energy = 3;
    campaign.milestone_prizes = {std::make_shared<MilestonePrizeModel>()};
    change(campaign);
    EXPECT_EQ(ButtonsOf(campaign, noon + since_start), buttons) << situation;
  }
}

TEST(DailyEnergyTest, ComesBackUntilTheLastDay) {
  CampaignScreenModel campaign;
  campaign.campaign_start_date = noon;
  campaign.campaign_end_date = noon + 72h;
  // Resets come every 24 hours after the start, not at midnight. At 47 hours the next is at 48; at
  // 49 hours it would fall on 72, the end of the campaign, so there is none. Outside the campaign
  // nothing runs and nothing is reset.
  const struct {
    Duration since_start;
    bool is_running;
    std::optional<Instant> next_reset;
  } cases[] = {{-1h, false, nullopt},
               {1h, true, noon + 24h},
               {47h, true, noon + 48h},
               {49h, true, nullopt},
               {73h, false, nullopt}};
  for (const auto& [since_start, is_running, next_reset] : cases) {
    const DailyEnergy daily = DailyEnergy::At(campaign, noon + since_start);
    EXPECT_EQ(daily.is_running, is_running);
    EXPECT_EQ(daily.next_reset, next_reset);
  }
}

Shared<Character> Warlord(const std::string& id, const char* faction) {
  const auto card = std::make_shared<Character>();
  card->id = id;
  card->faction = faction;
  card->warlord = true;
  card->quantity = 1;
  return card;
}

TEST(CampaignOffersTest, AWarlordIsTheirsOrLent) {
  const CharacterModels cards = {std::make_shared<CharacterModel>(Warlord("owl", "Vharn"))};
  CardData card_data;
  card_data.characters["bat"] = Warlord("bat", "Grukk");
  // Lends the bat at difficulty 4 and at no other, to a deck that must be Grukk. The player owns
  // just the owl of the Vharn, so the same rules succeed at 4 and fail at 3.
  const DeckConfig lends_bat = {.faction = {"Grukk"}, .overrides = {{4, {.warlord = {{"bat", 1}}}}}};
  // A lent warlord has to fit the faction too: the bat is Grukk and does not help a Sylith deck. A
  // faction that no card has does not restrict the choice, and a lent id missing from the card
  // data is passed over, so the owl still counts.
  const struct {
    DeckConfig rules;
    int difficulty;
    bool has_warlord;
  } cases[] = {
      {{}, 0, true},
      {{.faction = {"Vharn", "Sylith"}}, 0, true},
      {{.faction = {"Sylith"}}, 0, false},
      {{.faction = {"nobody knows"}}, 0, true},
      {lends_bat, 4, true},
      {lends_bat, 3, false},
      {{.faction = {"Sylith"}, .global_override = {{.warlord = {{"bat", 1}}}}}, 0, false},
      {{.faction = {"Vharn"}, .global_override = {{.warlord = {{"unknown", 1}}}}}, 0, true},
  };
  for (const auto& [rules, difficulty, has_warlord] : cases) {
    const Campaign campaign = {.decks = {{.player = rules}}};
    EXPECT_EQ(HasWarlordFor(campaign, difficulty, cards, card_data), has_warlord);
  }
  // The filter of the campaign itself shuts out the owl just as the rules of a deck do.
  EXPECT_FALSE(HasWarlordFor({.card_filter0 = {.faction_types = {"Sylith"}}}, 0, cards, card_data));
  // Without any restriction there still has to be a warlord, and here none is owned or lent.
  EXPECT_FALSE(HasWarlordFor({}, 0, {}, card_data));
}

TEST(CampaignOffersTest, TheStarterPackGoesFirstUntilItIsBought) {
  const auto pack = std::make_shared<StoreItemModel>(), starter = std::make_shared<StoreItemModel>();
  pack->id = "PACK";
  starter->id = "STARTER";
  const Campaign campaign = {.upsell_pack = "PACK", .upsell_starter_pack = "STARTER"};
  using Offers = CampaignOffers;
  // As long as the starter is not bought it is the second of the pair, whatever the flag says; the
  // flag decides whether it is the first as well. Once it is bought the ordinary pack takes the
  // second place and the first stays empty, even with the flag off.
  EXPECT_EQ(Offers::In({pack, starter}, {}, campaign, true), (Offers{nullptr, starter}));
  EXPECT_EQ(Offers::In({pack, starter}, {}, campaign, false), (Offers{starter, starter}));
  EXPECT_EQ(Offers::In({pack, starter}, {{"STARTER", 1}}, campaign, false), (Offers{nullptr, pack}));
  // The one pack on sale is bought and the starter is not in the store, so nothing is left to
  // offer.
  EXPECT_EQ(Offers::In({pack}, {{"PACK", 1}}, campaign, false), Offers());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
