/*
 * Opens the screens that explain the rules of events, arenas, trophies and season rewards, and
 * compares the visible parts and texts with small records built in the tests. EventInformationTest
 * calls the screens directly from the menu, so no server event is needed. ShownIn waits for a
 * dialog and lists its visible parts, the test reads the labels, and Close makes room for the next
 * dialog. EventBattleTest instead plays a battle to its end and opens the explanation of the score
 * from there.
 */
#include "frontend/events/rules/event_rules.h"

#include "api/records/live_events.h"
#include "api/records/player_events.h"
#include "foundation/helpers/i_routine_runner.h"
#include "frontend/events/arenas/arena_screens.h"

#include "battle_flow_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// What the player reads about the rules of an event, and about the arenas of a season.
class EventInformationTest : public GameTest {
 protected:
  EventInformationTest() { LaunchIntoMenu(); }

  const ArenaScreens& Arenas() { return client_->Get<ArenaScreens>(); }

  // Which of these can be seen in the dialog that has just been opened. Closes it.
  std::vector<std::string> ShownIn(const char* dialog, const std::vector<std::string>& names) {
    client_->StepUntil([&] { return client_->IsShown(dialog); });
    client_->StepFor(1s);
    std::vector<std::string> shown;
    for (const std::string& name : names) {
      // Looked up below the dialog, so that a part of the same name elsewhere does not count. The
      // result keeps the order of names, which the comparisons with whole lists rely on. The
      // dialog is still open on return, and the callers read its labels then.
      if (client_->IsShown(Format("{0}/{1}", dialog, name))) shown.push_back(name);
    }
    return shown;
  }
  void Close(const char* dialog) {
    client_->Back();
    // Without this wait, the next ShownIn for the same dialog could take the old one for the new
    // one.
    client_->StepUntil([&] { return !client_->IsShown(dialog); });
    client_->StepFor(500ms);
  }
};

// Sets nothing but the decks of the campaign, so whatever the screen lists comes from them.
Shared<const LiveEvent> CampaignWith(const DecksConfig& decks) {
  const auto event = std::make_shared<LiveEvent>();
  event->campaign = std::make_shared<Campaign>(Campaign{.decks = decks});
  return event;
}

TEST_F(EventInformationTest, OnlyRulesThatDifferAreListed) {
  using Names = std::vector<std::string>;
  const Names panels = {"levelOverridePanel", "deckLimitsPanel", "persistentDeath"};
  // An empty limits text means that the label is not compared, as in the case of card death. The
  // text names one bodyguard fewer than slots_limit: 6 slots read as "5 at most". Where both
  // limits are set, bodyguards come before points.
  const struct {
    DecksConfig decks;
    Names shown;
    std::string limits = {};
  } cases[] = {
      {{DeckConfig{.slots_limit = 6}}, {"deckLimitsPanel"}, "Bodyguards: 5 at most."},
      {{DeckConfig{.points_limit = 150}}, {"deckLimitsPanel"}, "Deck points: 150."},
      {{DeckConfig{.card_death = true}}, {"persistentDeath"}},
      {{DeckConfig{.points_limit = 150, .slots_limit = 6}, {}, CardLevelOverrides{4, 3, 2, 1}},
       {"levelOverridePanel", "deckLimitsPanel"},
       "Bodyguards: 5 at most. Deck points: 150."},
  };
  for (const auto& [decks, shown, limits] : cases) {
    client_->Get<EventRules>().ShowEventModifiersScreen(CampaignWith(decks), {});
    EXPECT_EQ(ShownIn("EventModifierScreen", panels), shown);
    if (!limits.empty()) {
      EXPECT_EQ(client_->TextOf("deckLimitsLabel"), limits);
    }
    // Only the last case shows two panels, and it alone overrides levels. The screen counts levels
    // from one while the overrides count from zero: the first of {4, 3, 2, 1} reads as level 5 and
    // the last as level 2.
    if (shown.size() == 2) {
      EXPECT_EQ(client_->TextOf("common/level") + client_->TextOf("legendary/level"), "Level 5Level 2");
    }
    Close("EventModifierScreen");
  }
}

TEST_F(EventInformationTest, TheResetIsExplainedByItsMethod) {
  const std::vector<std::string> parts = {"arenaIndexText", "textLayout", "trophyResetMinLabel",
                                          "trophyResetMultiplierLabel", "trophyStartingMinLabel"};
  // Half of what lies above the minimum is kept. 2,001 trophies are 1,001 above 1,000, which gives
  // 1,000 + 500.5, shown as 1,501. The maximum of 2,000 is reached at 3,000 trophies, since 1,000
  // + 0.5 * 2,000 = 2,000.
  const auto season = std::make_shared<Season>(Season{.arenas = {{.unlock_value = 500}},
                                                      .trophy_reset_multiplier = 0.5f,
                                                      .trophy_reset_minimum = 1000,
                                                      .trophy_reset_maximum = 2000});
  Arenas().OpenTrophyResetInfoScreen(season, 2001);
  // The order of parts matters: the first three belong to this method and the last three to the
  // flat one below, with trophyResetMinLabel shared by both.
  EXPECT_EQ(ShownIn("SeasonTrophyReset", parts), std::vector(parts.begin(), parts.begin() + 3));
  EXPECT_EQ(client_->TextOf("SeasonTrophyReset/arenaIndexText"), "Arena 1");
  EXPECT_EQ(client_->TextOf("trophyNextSeasonLabel"), "If it began now, you would start with 1,501 trophies.");
  EXPECT_EQ(client_->TextOf("trophyResetMaxLabel"), "From 3,000 trophies on, you start with 2,000.");
  Close("SeasonTrophyReset");

  // The same season is changed in place, after the dialog that showed it has been closed.
  season->arenas.clear();
  season->trophy_migration_method = TrophyMigrationMethod::Flat;
  season->is_tamsic = true;
  Arenas().OpenTrophyResetInfoScreen(season, 2001);
  EXPECT_EQ(ShownIn("SeasonTrophyReset", parts), std::vector(parts.begin() + 2, parts.end()));
}

TEST_F(EventInformationTest, TheTrophiesThatCountAreAddedUp) {
  // With two contributing factions the total is 700 + 800 = 1,500, and the 90 of the third is left
  // out.
  const auto season = std::make_shared<Season>(Season{.contributing_faction_count = 2});
  Arenas().OpenTrophyCountScreen(
      season, {.faction_trophy_count = {{Faction::Vharn, 700}, {Faction::Grukk, 800}, {Faction::Delvar, 90}}});
  ShownIn("SeasonTrophyCount", {});
  EXPECT_EQ(client_->TextOf("dialogTitle"), "Trophies");
  EXPECT_EQ(client_->TextOf("totalTrophyText"), "1,500");
  EXPECT_EQ(client_->TextOf("trophyDescription"), "Factions that count towards the total: 2");
}

TEST_F(EventInformationTest, AnArenaWithoutRewardsPromisesNone) {
  SeasonArena arena = {.title = "The Pit", .season_end_reward = {{RewardType::Currency, CurrencyIds::gems, 30}}};
  // The index counts from zero, so 2 is shown as "Arena 3".
  Arenas().OpenArenaInfoScreen(arena, 2, /*is_tamsic=*/true);
  EXPECT_EQ(ShownIn("ArenaInformationScreen", {"rewardPanel"}).size(), 1u);
  EXPECT_EQ(client_->TextOf("dialogTitle") + client_->TextOf("ArenaInformationScreen/arenaIndexText"),
            "The PitArena 3");
  EXPECT_TRUE(Shows("x30"));
  Close("ArenaInformationScreen");
  arena.season_end_reward.clear();
  Arenas().OpenArenaInfoScreen(arena, 2, /*is_tamsic=*/true);
  EXPECT_TRUE(ShownIn("ArenaInformationScreen", {"rewardPanel"}).empty());
}

TEST_F(EventInformationTest, TheEndOfASeasonIsToldUntilThePlayerHasSeenIt) {
  AwardItemsEvent award;
  award.trophy_count = 1234;
  award.rewards = {{{RewardType::Currency, CurrencyIds::gems, 30}}};
  // The position counts from zero as well: 0 is shown as "1", and -1 stands for no position and is
  // shown as "-".
  for (const auto& [position, text] : {std::pair(-1, "-"), std::pair(0, "1")}) {
    award.tournament_position = position;
    // The routine lasts as long as the dialog is open and ends when it is closed, so whoever waits
    // for it goes on only after the player has seen the rewards. Each turn hands over its own copy
    // of the award.
    const RoutineHandle reveal = client_->Get<IRoutineRunner>().StartRoutine(
        Arenas().RevealSeasonRewards(std::make_shared<AwardItemsEvent>(award)));
    ShownIn("SeasonRewards", {});
    EXPECT_EQ(client_->TextOf("leaderboardPositionText"), text);
    EXPECT_EQ(client_->TextOf("trophyCountText"), "1,234");
    EXPECT_FALSE(reveal.HasEnded());
    Close("SeasonRewards");
    EXPECT_TRUE(reveal.HasEnded());
  }
  // The list is emptied but still present. The routine then ends by itself without a dialog,
  // although a position and trophies are set.
  award.rewards->clear();
  const RoutineHandle nothing = client_->Get<IRoutineRunner>().StartRoutine(
      Arenas().RevealSeasonRewards(std::make_shared<AwardItemsEvent>(award)));
  client_->StepFor(1s);
  EXPECT_TRUE(nothing.HasEnded() && !client_->IsShown("SeasonRewards"));
}

class EventBattleTest : public BattleFlowTest {};

TEST_F(EventBattleTest, TheEndExplainsHowVictoriesInCampaignsAndStagesAreScored) {
  mode_ = GameMode::Campaign;
  for (const char* const id : {"campaign_smoke", "road_salt_2"}) {
    deck_name_ = id;
    // A new state for each id, so that the end of the first battle is not carried into the second.
    // The end is told only after the battle has begun.
    state_ = TwoTeams();
    Enter({});
    Begin();
    BattleEndState end;
    end.payload = {{{{.campaign_score_delta = 10}}}};
    state_.battle_end = Share(end);
    Tell();
    client_->StepUntil([&] { return client_->IsUsable("vpInfoButton"); });
    client_->Click("vpInfoButton");
    client_->StepUntil([&] { return client_->IsShown("VictoryPointInfo"); });
    EXPECT_EQ(client_->TextOf("messageText"), "The further you get, the more a victory is worth.");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
