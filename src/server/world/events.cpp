#include "server/world/events.h"

#include <algorithm>
#include <set>

#include "engine/text/format.h"
#include "server/world/store.h"

#include "shorthand.h"

namespace OrvikGames::Tamsic::World {
namespace {

using enum Faction;

constexpr LeaderboardBracketData brackets[] = {
    {0, 0, 0, 0}, {0, 0, 1, 2}, {0, 0, 3, 9}, {25, 50, 10, 24}, {50, 100, 25, -1}};
constexpr char scoring[] = "standard";

// Active between these seconds. It is announced for four days before, and its prizes wait for a week after.
LiveEventTimes Between(int start, int end) {
  return {start - 4 * day, end + 7 * day, start, end};
}

// As they are when a world is founded. They take turns, so that there is always one of each.
const LiveEventTimes coming = Between(day + 5 * hour, 5 * day + 5 * hour);
const LiveEventTimes running = Between(-day - 6 * hour, 2 * day + 18 * hour);
const LiveEventTimes ended = Between(-4 * day - 9 * hour, -9 * hour);

// Seasons and passes follow each other; the one that runs at the founding is 0. Only the Tamsic seasons leave a gap.
constexpr int season_length = 28 * day, tamsic_length = 21 * day;
LiveEventTimes Term(int number, int length = season_length) {
  const int start = number * season_length - 2 * day - 4 * hour;
  return {start, start + length + 7 * day, start, start + length};
}

// Each kind has three events, which take turns for ever. This is the time from one turn of an event to its next.
int CycleOf(const LiveEvent& event) {
  return event.season || event.battlepass ? 3 * season_length : 9 * day;
}
// So long after the last day for its prizes, an event is forgotten.
constexpr int memory = 28 * day;

template <class Timed>
Timed During(const LiveEventTimes& times, std::string id) {
  Timed timed;
  static_cast<LiveEventTimes&>(timed) = times;
  timed.id = std::move(id);
  return timed;
}

// One reward for each bracket, from the top.
template <class Kind>
std::vector<Kind> ForBrackets(const std::vector<Reward>& rewards) {
  std::vector<Kind> prizes;
  for (const Reward& reward : rewards)
    prizes.push_back({LeaderboardPrize{brackets[prizes.size()], reward.type, reward.id, reward.count}});
  return prizes;
}

DeckConfig Only(Faction faction) {
  return {.faction = {NameOf(faction)}};
}

// The first warlord of a faction with its cheapest cards.
DeckOverride LentDeck(Faction faction, std::size_t bodyguards, int level) {
  DeckOverride deck;
  for (const std::string& id : CardsOf(faction)) {
    if (!Card(id).warlord) {
      if (deck.bodyguard_deck.size() < bodyguards) deck.bodyguard_deck.push_back({id, level});
    } else if (!deck.warlord) {
      deck.warlord = {id, level};
    }
  }
  return deck;
}

// Any deck against one faction, whose packs and cards are the prizes.
Campaign Against(Faction enemy, std::string title, std::string description) {
  const std::vector<std::string> cards = CardsOf(enemy);
  const auto copies = [&](int count, std::size_t from_top) {
    return Reward{RewardType::Character, cards.rbegin()[from_top], count};
  };
  Campaign campaign = {
      .title = std::move(title),
      .subtitle = "Against the " + NameOf(enemy),
      .description = std::move(description),
      .asset_id = IdFor("CAMPAIGN_", enemy),
      .upsell_pack = "PACK_SIEGE",
      .starting_energy = 3,
      .max_energy = 5,
      .energy_per_battle = 1,
      .energy_recharge_time = 20 * minute,
      .prizes = ForBrackets<Prize>({copies(2, 0), copies(4, 1), PackOf(enemy), Gems(30), Coins(300)}),
      .milestone_prizes = {{{Coins(200), 1}, {copies(5, 3), 3}, {PackOf(enemy), 6}, {copies(1, 1), 10}}},
      .matchmaking = {{CampaignMatchmakingType::asyncAI, {{0}, {1}, {2}, {5, true}, {9, true}}}},
      .decks = {{DeckConfig(), Only(enemy)}},
      .scoring_template = scoring};
  campaign.default_prize = campaign.prizes.back();
  campaign.prizes.pop_back();
  return campaign;
}

LiveEvent CampaignEvent(const LiveEventTimes& times, std::string id, Campaign campaign) {
  campaign.has_clan_leaderboard = true;
  campaign.clan_leaderboard_prizes = ForBrackets<Prize>({Gems(100), Gems(50), Coins(500)});
  campaign.clan_default_prize = {
      LeaderboardPrize{{0, 0, brackets[3].position_min, -1}, RewardType::Currency, CurrencyIds::coins, 100}};
  auto event = During<LiveEvent>(times, std::move(id));
  event.campaign = std::make_shared<Campaign>(std::move(campaign));
  return event;
}

std::vector<LiveEvent> Campaigns() {
  Campaign landing =
      Against(Vharn, "Sails of Smoke", "The Vharn have landed, and burnt their ships. Help them regret it.");
  landing.boosted_cards_title = "Defenders of the coast";
  landing.boosted_card_ids = {CardNamed("Lantern Archer"), CardNamed("Rampart Arbalest")};
  landing.gameplay_modifiers = {"MOD_FOG"};
  landing.event_banner = "Double coins";
  // Its bosses are met with the garrison of the coast.
  landing.decks->player->overrides = {{5, LentDeck(Vigilar, 4, 5)}, {9, LentDeck(Aurelan, 5, 8)}};

  Campaign night = Against(Ossuan, "The Long Night",
                           "Whoever falls before the Quiet Vaults stays there until this is over. Choose who goes.");
  night.decks->player->card_death = true;
  night.milestone_prizes->back() = {Copies(1, "The Snow Marshal"), 10};

  // Against other players, for a fee, until the third defeat.
  Campaign duels =
      Against(Sylith, "The Mirror Duels", "Meet your equals beneath the glass trees, every card at one level.");
  duels.subtitle = "Against other players";
  duels.starting_energy.reset();
  duels.max_energy = duels.energy_per_battle = 0;
  duels.max_strikes = 3;
  duels.entry_cost = {{CurrencyIds::coins, 250}};
  duels.reset_price = {{CurrencyIds::gems, 20}};
  duels.matchmaking = {{CampaignMatchmakingType::syncPvP}};
  duels.decks = {{DeckConfig{.points_limit = 80, .slots_limit = 7}, DeckConfig(), CardLevelOverrides{6, 5, 3, 2}}};
  duels.gameplay_modifiers = {"MOD_FULL_MOON"};
  duels.milestone_prizes->back() = {Copies(1, "Carnival Seer"), 10};

  return {
      CampaignEvent(running, "campaign_smoke", landing), CampaignEvent(running, "campaign_duels", duels),
      CampaignEvent(running, "campaign_night", night),
      CampaignEvent(coming, "campaign_swarm",
                    Against(Hivrel, "Swarming Season", "The hum can be heard from the wall.")),
      CampaignEvent(ended, "campaign_flood",
                    Against(Grukk, "The Sump Overflows", "It rained for a month, and the Grukk came with the water."))};
}

LiveEvent MissionEvent(const LiveEventTimes& times, std::string id, std::string title, std::string keyword,
                       std::string goal) {
  Mission mission = {.title = std::move(title),
                     .subtitle = "A mission for any battle",
                     .description = Format("Every {0} in your deck raises the score by a fifth.", keyword),
                     .goal = std::move(goal),
                     .score_modifier_keywords = {keyword},
                     .score_modifier_boost = 0.2f};
  for (const Reward& reward :
       {Coins(150), Wildcards(15, Rarity::Common), Gems(20), One(RewardType::Pack, royal_pack)}) {
    mission.rewards.push_back(
        {.target = 100 << mission.rewards.size(), .type = reward.type, .id = reward.id, .count = reward.count});
  }
  auto event = During<LiveEvent>(times, std::move(id));
  event.mission = std::make_shared<Mission>(std::move(mission));
  return event;
}

struct Stop {
  Faction enemy;
  const char* place;
  DeckConfig deck = {};
};

// Its stages open a day after each other.
LiveEvent ExplorationEvent(const LiveEventTimes& times, const std::string& id, std::string title,
                           std::initializer_list<Stop> stops) {
  auto event = During<LiveEvent>(times, id);
  auto& stages = event.exploration.emplace(Exploration{std::move(title)}).stages;
  for (const auto& [enemy, place, deck] : stops) {
    const int index = static_cast<int>(stages.size());
    auto stage = During<ExplorationStage>(times, Format("{0}_{1}", id, index + 1));
    stage.active_start_time_offset += index * day;
    stage.requires_previous_stage_completion = index > 0;
    Campaign campaign = Against(enemy, place, Format("The way leads through {0}.", place));
    campaign.milestone_prizes->resize(2);
    campaign.decks->player = deck;
    stage.campaign = std::make_shared<Campaign>(std::move(campaign));
    stages.push_back(std::move(stage));
  }
  return event;
}

LiveEvent SeasonEvent(int number, std::string id, bool is_tamsic) {
  Season season = {.leaderboard_prizes = ForBrackets<LeaderboardPrize>({One(RewardType::Title, "TITLE_CHAMPION"),
                                                                        One(RewardType::Border, "BORDER_LAUREL"),
                                                                        Gems(100), Gems(40), Coins(400)}),
                   .contributing_faction_count = 3,
                   .trophy_reset_multiplier = 0.5f,
                   .trophy_reset_minimum = 200,
                   .trophy_reset_maximum = 600,
                   .is_tamsic = is_tamsic};
  if (is_tamsic) season.decks = {{DeckConfig{.deck_points_multiplier = 1.5f}}};
  for (const FactionLore& lore : Factions().first(5)) {
    const int number = static_cast<int>(season.arenas.size()) + 1;
    SeasonArena arena = {.title = Format("Arena of {0}", lore.home),
                         .subtitle = Format("Arena {0}", number),
                         .description = std::string(lore.motto),
                         .asset_id = IdFor("ARENA_", lore.faction),
                         .unlock_value = 300 * (number - 1),
                         .show_leaderboard = number > 1,
                         .season_end_reward = {Coins(400 * number), Gems(10 * number)}};
    if (is_tamsic) arena.gameplay_modifiers = {"MOD_NARROWS"};
    for (const Reward& reward : {Coins(100 * number), Wildcards(2 * number, Rarity::Rare), PackOf(lore.faction)}) {
      const int stage = static_cast<int>(arena.stages.size());
      arena.stages.push_back({Format("Stage {0}", stage + 1), arena.unlock_value + 100 * stage, {reward}});
    }
    season.arenas.push_back(std::move(arena));
  }
  auto event = During<LiveEvent>(Term(number, is_tamsic ? tamsic_length : season_length), std::move(id));
  event.season = std::make_shared<Season>(std::move(season));
  return event;
}

LiveEvent PassEvent(int number, std::string id, std::string title, Faction faction) {
  constexpr int levels = 6, tiers = 3;
  Battlepass pass = {.title = std::move(title),
                     .reward_tracks = {{"free", "Soldier", true}, {"premium", "Champion", false, pass_unlock}},
                     .level_unlocks_per_interval = 1,
                     .level_unlock_interval = 4 * day,
                     .starting_level_unlocks = 2,
                     .treasury = {{100, day, 10, "Beyond the last tier, points turn into coins."}},
                     .asset_id = IdFor("PASS_", faction),
                     .description = "Every battle earns points, and every tier holds a reward.",
                     .perks = "A second reward on every tier, and a frame for your warlord.",
                     .purchase_asset_id = pass_unlock,
                     .tiers_per_level = tiers};
  for (int level = 1; level <= levels; ++level) {
    const Reward crown = level == levels ? One(RewardType::WarlordFrame, "FRAME_EMBER") : PackOf(faction);
    pass.reward_tracks[0].levels.push_back({{{Coins(50 * level)}, {}, {One(RewardType::Pack, supply_pack)}}});
    pass.reward_tracks[1].levels.push_back({{{Gems(10 * level)}, {Wildcards(level, Rarity::Rare)}, {crown, true}}});
  }
  for (int tier = 1; tier <= levels * tiers; ++tier) pass.tier_point_requirements.push_back(tier * (19 + tier));
  auto event = During<LiveEvent>(Term(number), std::move(id));
  event.battlepass = std::make_shared<Battlepass>(std::move(pass));
  return event;
}

// The first stage is for those who can shoot, the second for the warlord's own people. Some are left behind even then,
// and one comes with everybody.
LiveEvent SaltRoad() {
  const DeckConfig shooters = {.keyword = {{"marksman", "mystic", "veteran"}}, .attack_type = {"ranged"}};
  const DeckConfig friends = {.include_chars = {CardNamed("Water Bearer")},
                              .exclude_chars = {CardNamed("Moss Back"), CardNamed("Gilded Bulwark")},
                              .max_points_cost = 20,
                              .warlord_faction_only = true};
  return ExplorationEvent(
      running, "road_salt", "The Salt Road",
      {{Kessai, "Whistling Gap", shooters}, {Hivrel, "Wax Hollow", friends}, {Ossuan, "Pilgrim's End"}});
}

std::vector<LiveEvent> FirstTurns() {
  std::vector<LiveEvent> events = Campaigns();
  events.insert(
      events.end(),
      {
          MissionEvent(running, "mission_volleys", "Darken the Sky", "marksman", "Deal ranged damage"),
          MissionEvent(coming, "mission_omens", "Season of Omens", "mystic", "Deal psychic damage"),
          MissionEvent(ended, "mission_blades", "Trial of Blades", "duellist", "Deal melee damage"),
          SaltRoad(),
          ExplorationEvent(coming, "road_deep", "The Way Down", {{Delvar, "Ninth Level"}, {Ossuan, "Forgotten Stair"}}),
          ExplorationEvent(ended, "road_reeds", "The Reed Path", {{Grukk, "Heron Ford"}, {Sylith, "Still Lake"}}),
          SeasonEvent(-1, "season_frost", false),
          SeasonEvent(0, ranked_season, false),
          SeasonEvent(1, "season_tides", false),
          SeasonEvent(-1, "tamsic_frost", true),
          SeasonEvent(0, "tamsic_embers", true),
          SeasonEvent(1, "tamsic_tides", true),
          PassEvent(-1, "pass_frost", "The Winter Watch", Vigilar),
          PassEvent(0, running_pass, "Path of Embers", Vharn),
          PassEvent(1, "pass_tides", "The Turning Tide", Sylith),
      });
  return events;
}

// The same event at a later time. Only the ids of the first turn have no number.
LiveEvent InTurn(LiveEvent event, int turn) {
  const auto move = [turn, distance = turn * CycleOf(event)](auto& timed) {
    if (turn > 0) timed.id += Format(".{0}", turn + 1);
    for (int* const offset : {&timed.start_time_offset, &timed.end_time_offset, &timed.active_start_time_offset,
                              &timed.active_end_time_offset}) {
      *offset += distance;
    }
  };
  move(event);
  if (event.exploration) std::ranges::for_each(event.exploration->stages, move);
  return event;
}

// After the first battle, the player may add friends of the faction to the deck that is lent.
DeckConfig CageDeck(const FactionLore& lore, int battle, int level) {
  DeckConfig config = Only(lore.faction);
  config.global_override = LentDeck(lore.faction, 3 + battle, level);
  if (battle == 0) return config;
  config.global_override->allow_editing = true;
  for (const FactionLore& other : Factions()) {
    if (other.allegiance == lore.allegiance && other.faction != lore.faction)
      config.faction.push_back(NameOf(other.faction));
  }
  config.slots_limit = 8;
  config.points_limit = 90;
  return config;
}

TrainingCagesResponse MakeTrainingCages() {
  using enum TrainingCageBattleDescription::DescriptionType;
  TrainingCagesResponse response;
  for (std::size_t index = 0; index < Factions().size(); ++index) {
    const FactionLore& lore = Factions()[index];
    if (lore.faction == Delvar) continue;  // the screen of the factions has no place for them
    const std::string id = IdFor("CAGE_", lore.faction), name = NameOf(lore.faction);
    TrainingCage& cage =
        response.training_cages[id] = {"The " + name, std::string(lore.motto),
                                       Format("The {0} come from {1}.\n\nStrength: {2}.\nWeakness: {3}.", name,
                                              lore.home, lore.strength, lore.weakness),
                                       id, lore.faction};
    for (const Reward& reward : {Coins(100), Wildcards(10, Rarity::Common), PackOf(lore.faction)}) {
      const int battle = static_cast<int>(cage.battles.size()), level = 2 * battle;
      const Faction enemy = Factions()[(index + 3 + battle) % Factions().size()].faction;
      const DeckConfig deck = CageDeck(lore, battle, level);
      DeckConfig opposing = Only(enemy);
      opposing.global_override = LentDeck(enemy, 3 + battle, level);
      const std::string& newcomer = deck.global_override->bodyguard_deck.back().id;
      cage.battles.push_back(
          {.asset_id = newcomer,
           .description = "Against the " + NameOf(enemy),
           .battle_description_long = {{text, "Make the most of your warlord's rule, and of this card."},
                                       {traitIcon, IdFor("WL_", lore.faction)},
                                       {card, newcomer}},
           .reward = reward,
           .xp_reward = 5 + 5 * level,
           .suggested_rank = 3 + level,
           .decks = {{deck, opposing}}});
    }
  }
  return response;
}

}  // namespace

LiveEventsResponse LiveEvents(int day_number) {
  static const std::vector<LiveEvent> first_turns = FirstTurns();
  LiveEventsResponse response = {
      .victory_points = {scoring, {{scoring, {"Harder battles are worth more.", {{0, 10}, {3, 15}, {6, 25}}}}}}};
  const int morning = day_number * day, midnight = morning + day;
  for (const LiveEvent& event : first_turns) {
    const int cycle = CycleOf(event);
    for (int turn = 0; event.start_time_offset + turn * cycle <= midnight + cycle; ++turn) {
      if (event.end_time_offset + turn * cycle + memory < morning) continue;
      LiveEvent present = InTurn(event, turn);
      response.live_events[present.id] = std::move(present);
    }
  }
  return response;
}

bool IsEventId(std::string_view id) {
  static const std::set<std::string, std::less<>> first_ids = [] {
    std::set<std::string, std::less<>> ids;
    for (const LiveEvent& event : FirstTurns()) {
      ids.insert(event.id);
      if (!event.exploration) continue;
      for (const ExplorationStage& stage : event.exploration->stages) ids.insert(stage.id);
    }
    return ids;
  }();
  return first_ids.contains(id.substr(0, id.find('.')));
}

std::span<const LeaderboardBracketData> Brackets() {
  return brackets;
}

const TrainingCagesResponse& TrainingCages() {
  static const TrainingCagesResponse cages = MakeTrainingCages();
  return cages;
}

const FriendlyPvpConfigResponse& FriendlyBattles() {
  static const FriendlyPvpConfigResponse config = {
      DecksConfig{DeckConfig{.points_limit = 100, .slots_limit = 9}, {}, CardLevelOverrides{6, 5, 3, 2}}};
  return config;
}

std::span<const Goal> Goals() {
  using namespace Counter;
  static constexpr Goal goals[] = {
      // The tutorial knows these three by the experience that they add up to.
      {battles_won, 2, 5, "First Blood", "Win 2 battles."},
      {cards_upgraded, 1, 6, "Sharper Steel", "Upgrade a card."},
      {battles_won, 5, 8, "A Name to Fear", "Win 5 battles."},
      // These come again and again.
      {battles_won, 3, 20, "Hold the Field", "Win 3 battles."},
      {packs_opened, 2, 10, "Fresh Supplies", "Open 2 packs."},
      {bodyguards_killed, 15, 25, "Thin Their Ranks", "Defeat 15 bodyguards."},
      {cards_upgraded, 2, 15, "Drill and Polish", "Upgrade 2 cards."},
  };
  return goals;
}

const Goal& GoalAfter(int count) {
  constexpr int first = 3;
  const std::span<const Goal> daily = Goals().subspan(first);
  return count < first ? Goals()[count] : daily[(count - first) % daily.size()];
}

}  // namespace OrvikGames::Tamsic::World
