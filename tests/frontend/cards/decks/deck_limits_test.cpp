/*
 * Checks the rules that a battle puts on a deck: how many points it may cost, how many slots are
 * open and how large it may be. The helpers wrap a deck config as a campaign, a season or an
 * exploration stage, and one table runs each such purpose through LimitsFor, GameModeOf, DeckIdOf
 * and LiveEventIdOf. Nothing is shared between the rows but the card data, so a new purpose needs
 * just one more row.
 */
#include "frontend/cards/decks/deck_limits.h"

#include <gmock/gmock.h>

#include "api/records/card_data.h"
#include "frontend/cards/decks/deck_purpose.h"

namespace OrvikGames::Tamsic {
namespace {

DecksConfig With(DeckConfig player) {
  return {.player = std::move(player)};
}

Shared<const LiveEvent> CampaignOf(std::optional<DecksConfig> decks) {
  auto event = std::make_shared<LiveEvent>();
  event->id = "campaign";
  event->campaign = std::make_shared<const Campaign>(Campaign{.decks = std::move(decks)});
  return event;
}

Shared<const LiveEvent> SeasonWith(std::optional<DecksConfig> decks, bool is_tamsic = false) {
  auto event = std::make_shared<LiveEvent>();
  event->id = "season";
  event->season = std::make_shared<const Season>(Season{.decks = std::move(decks), .is_tamsic = is_tamsic});
  return event;
}

// The first of the two stages stays blank, so a result with the given rules proves that the stage
// was picked by its index, here 1.
Shared<const LiveEvent> ExplorationWith(DeckConfig second_stage) {
  auto event = std::make_shared<LiveEvent>();
  event->id = "exploration";
  event->exploration.emplace().stages.resize(2);
  event->exploration->stages[1].id = "stage";
  event->exploration->stages[1].campaign = std::make_shared<const Campaign>(Campaign{.decks = With(second_stage)});
  return event;
}

TEST(DeckLimitsTest, FollowThePurposeOfTheDeck) {
  auto mission = std::make_shared<LiveEvent>();
  mission->id = "mission";
  mission->mission = std::make_shared<const Mission>();
  const DeckConfig points = {.points_limit = 70}, slots = {.slots_limit = 6},
                   multiplier = {.deck_points_multiplier = 1.5f};
  // With both set, the season must give 100 * 1.5 = 150. Were the points limit used as well, the
  // result would start from 70.
  const DeckConfig both = {.points_limit = 70, .deck_points_multiplier = 1.5f};
  const FriendlyPvpConfigResponse friendly = {With(slots)};
  const TrainingCageBattleDeckEdit cage = {"c1", 3, With(points)};
  // The initialisers of the purposes go by position: live event, friendly flag, stage index,
  // friendly rules, training battle. Stage 9 lies beyond the two stages, so the event's own id and
  // the plain limits are expected. A slots limit of 6 also lifts the size to 6 for a campaign, but
  // the size stays 5 for a stage and for a friend.
  const struct {
    const char* purpose;
    DeckPurpose given;
    GameMode mode;
    const char* deck_id;
    const char* live_event_id;
    int points, slots, size;
  } cases[] = {
      {"any battle", {}, GameMode::War, "deck_war", "", 100, 4, 5},
      {"a mission", {mission}, GameMode::War, "deck_war", "", 100, 4, 5},
      {"points of a campaign", {CampaignOf(With(points))}, GameMode::Campaign, "campaign", "campaign", 70, 4, 5},
      {"slots of a campaign", {CampaignOf(With(slots))}, GameMode::Campaign, "campaign", "campaign", 100, 6, 6},
      {"a campaign without rules", {CampaignOf({})}, GameMode::Campaign, "campaign", "campaign", 100, 4, 5},
      {"a season", {SeasonWith(With(multiplier))}, GameMode::Ranked, "season", "season", 150, 4, 5},
      {"a season does not limit points", {SeasonWith(With(points))}, GameMode::Ranked, "season", "season", 100, 4, 5},
      {"a multiplied season", {SeasonWith(With(both), true)}, GameMode::Tamsic, "season", "season", 150, 4, 5},
      {"a stage", {ExplorationWith(slots), false, 1}, GameMode::Campaign, "stage", "stage", 100, 6, 5},
      {"no stage", {ExplorationWith(slots), false, 9}, GameMode::Campaign, "exploration", "exploration", 100, 4, 5},
      {"a friend", {{}, true, {}, friendly}, GameMode::FriendlyPvP, "deck_friendly", "", 100, 6, 5},
      {"a cage", {{}, false, {}, {}, cage}, GameMode::TrainingCage, "c1_BATTLE_3", "", 70, 4, 5},
  };
  // Rank 1 is the second entry, so the plain limits are 40 + 60 = 100 points and 4 slots. The
  // first entry differs in both values, so that reading the wrong rank shows.
  const CardData data = {.consts = {.base_deck_points = 40, .max_deck_size = 5},
                         .ranks = {{.points = 0, .slots = 2}, {.points = 60, .slots = 4}}};
  for (const auto& row : cases) {
    SCOPED_TRACE(row.purpose);
    const DeckLimits limits = LimitsFor(row.given, data, 1);
    EXPECT_EQ(limits.points, row.points);
    EXPECT_EQ(limits.slots, row.slots);
    EXPECT_EQ(limits.size, row.size);
    EXPECT_EQ(GameModeOf(row.given), row.mode);
    EXPECT_EQ(DeckIdOf(row.given), row.deck_id);
    EXPECT_EQ(LiveEventIdOf(row.given), row.live_event_id);
  }
  // Rank 40 is far past the two entries. The last one has to serve, which gives 4 slots.
  EXPECT_EQ(LimitsFor({}, data, 40).slots, 4) << "The table of ranks may be shorter than the player's way.";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
