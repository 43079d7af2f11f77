/*
 * Plans the campaigns, missions, explorations, seasons and passes of a world, and tells which of
 * them belong to a given day. A Herald writes the first turn of each event in one language, and
 * the free FirstTurns keeps an English and a German list of them. LiveEvents copies from the
 * English list and shifts ids and times by whole cycles; InLanguage later swaps in the texts,
 * found by the part of the id before the dot. Ids and stages must therefore match in both lists.
 * Copies share their campaigns, missions, seasons and passes by pointer, so a change through one
 * copy shows in the others.
 */
#include "server/world/events.h"

#include <algorithm>
#include <set>

#include "engine/text/format.h"
#include "server/world/store.h"

#include "german.h"
#include "shorthand.h"

namespace OrvikGames::Tamsic::World {
namespace {

using enum Faction;

// The first places have bands of their own, and everybody else shares those of a percentage.
constexpr int own_places = 10;
// The members are the lower and upper percentage, then the first and last place, counted from 0
// and both included. So the bands are place 0, places 1 to 2, places 3 to 9, the rest of the upper
// half, and the lower half. SetPlaces replaces the -1 pairs once the number of players is known.
constexpr LeaderboardBracketData brackets[] = {
    {0, 0, 0, 0}, {0, 0, 1, 2}, {0, 0, 3, own_places - 1}, {0, 50, -1, -1}, {50, 100, -1, -1}};
constexpr char scoring[] = "standard";
// Their opponents bring decks of their own.
constexpr int first_boss = 5, last_boss = 9;

// Active between these seconds. It is announced for four days before, and its prizes wait for a week after.
LiveEventTimes Between(int start, int end) {
  return {start - 4 * day, end + 7 * day, start, end};
}

// As they are when a world is founded. They take turns, so that there is always one of each.
const LiveEventTimes coming = Between(day + 5 * hour, 5 * day + 5 * hour);
// With a cycle of nine days these spans overlap without a gap. In hours from the founding, running
// lasts from -30 to 66, coming from 29 to 125, the second turn of ended from 111 to 207, and the
// second turn of running starts at 186. A shorter span or a longer cycle can open a hole.
const LiveEventTimes running = Between(-day - 6 * hour, 2 * day + 18 * hour);
const LiveEventTimes ended = Between(-4 * day - 9 * hour, -9 * hour);
// Its prizes have waited for four days, and in vain.
const LiveEventTimes expired = {-8 * day - 12 * hour, -2 * hour, -8 * day, -4 * day - 2 * hour};

// Seasons and passes follow each other; the one that runs at the founding is 0. Only the Tamsic seasons leave a gap, at
// the end of which the next is announced.
constexpr int season_length = 28 * day, tamsic_length = 21 * day;
// Number 0 begins 52 hours before the founding. Tamsic season 0 ends at hour 20 of day 18, season
// 1 begins at the same hour of day 25 and is announced two days earlier, which leaves five days
// with none running or announced.
LiveEventTimes Term(int number, bool is_tamsic = false) {
  const int start = number * season_length - 2 * day - 4 * hour;
  const int end = start + (is_tamsic ? tamsic_length : season_length);
  return {is_tamsic ? start - 2 * day : start, end + 7 * day, start, end};
}

// Each kind has events that take turns for ever. This is the time from one turn of an event to its next.
int CycleOf(const LiveEvent& event) {
  // Seasons and passes come in threes, numbered -1, 0 and 1, so the second turn of -1 falls where
  // number 2 would. A fourth would need a longer cycle.
  return event.season || event.battlepass ? 3 * season_length : 9 * day;
}
// So long after the last day for its prizes, an event is forgotten.
constexpr int memory = 28 * day;

template <class Timed>
Timed During(const LiveEventTimes& times, std::string id) {
  // Timed has to derive from LiveEventTimes and have an id. The cast assigns that base alone and
  // leaves the other members as constructed.
  Timed timed;
  static_cast<LiveEventTimes&>(timed) = times;
  timed.id = std::move(id);
  return timed;
}

// One reward for each bracket, from the top.
template <class Kind>
std::vector<Kind> ForBrackets(const std::vector<Reward>& rewards) {
  // The number of prizes so far picks the bracket. Three rewards cover places 0, 1 to 2 and 3 to
  // 9; more than five would run past the end of brackets.
  std::vector<Kind> prizes;
  for (const Reward& reward : rewards)
    prizes.push_back({LeaderboardPrize{brackets[prizes.size()], reward.type, reward.id, reward.count}});
  return prizes;
}

LiveEvent CampaignEvent(const LiveEventTimes& times, std::string id, Campaign campaign) {
  // Toll hides its leaderboard and so gets no clan prizes. For the others, three prizes cover the
  // first ten places, and the default one takes over from own_places, with -1 as its open end.
  campaign.has_clan_leaderboard = !campaign.hide_leaderboard;
  if (campaign.has_clan_leaderboard) {
    campaign.clan_leaderboard_prizes = ForBrackets<Prize>({Gems(100), Gems(50), Coins(500)});
    campaign.clan_default_prize = {
        LeaderboardPrize{{0, 0, own_places, -1}, RewardType::Currency, CurrencyIds::coins, 100}};
  }
  auto event = During<LiveEvent>(times, std::move(id));
  event.campaign = std::make_shared<Campaign>(std::move(campaign));
  return event;
}

// Plans all events, with their texts in one language.
class Herald {
 public:
  explicit Herald(std::string_view language) : say_(language) {}

  std::vector<LiveEvent> FirstTurns() const;
  VictoryPoints Scorings() const {
    return {
        scoring,
        {{scoring,
          {say_("The further you get, the more a victory is worth.", "Je weiter du kommst, desto mehr zählt ein Sieg."),
           {{0, 10}, {3, 15}, {6, 25}}}}}};
  }

 private:
  // Any deck against one faction, whose packs and cards are the prizes.
  Campaign Against(Faction enemy, std::string title, std::string description) const;
  Campaign Landing() const;
  Campaign Duels() const;
  Campaign Toll() const;
  Campaign Swarm() const;
  std::vector<LiveEvent> Campaigns() const;

  // Favours the cards with a keyword, which is told in both languages.
  LiveEvent MissionEvent(const LiveEventTimes& times, std::string id, std::string title, const char* keyword,
                         const char* german) const;
  std::vector<LiveEvent> Missions() const;

  // The defaults let a stop be written as just an enemy and a place, as Pilgrim's End is. Its deck
  // is then a plain DeckConfig, and no rule is added to the description.
  struct Stop {
    Faction enemy;
    std::string place;
    DeckConfig deck = {};
    std::string rule = {};  // what the deck has to keep to, in words
  };
  // Its stages open a day after each other.
  LiveEvent ExplorationEvent(const LiveEventTimes& times, const std::string& id, std::string title,
                             const std::vector<Stop>& stops) const;
  LiveEvent SaltRoad() const;

  SeasonArena Arena(const FactionLore& lore, int number) const;
  Season Ranked() const;
  Season Tamsic() const;
  LiveEvent SeasonEvent(int number, std::string id, Season season) const;
  LiveEvent PassEvent(int number, std::string id, std::string title, Faction faction, bool is_uncapped = false) const;

  const Speech say_;
};

Campaign Herald::Against(Faction enemy, std::string title, std::string description) const {
  const std::vector<std::string> cards = CardsOf(enemy);
  // Counts from the back of CardsOf: 0 is its last card and 3 the fourth from the end, so an enemy
  // faction needs at least four cards.
  const auto copies = [&](int count, std::size_t from_top) {
    return Reward{RewardType::Character, cards.rbegin()[from_top], count};
  };
  DeckConfig opponents = Only(enemy);
  // The same two constants mark the bosses in the matchmaking below and in the decks that Landing
  // lends to the player, so a boss moved at its constant moves in all three.
  opponents.overrides = {{first_boss, LentDeck(enemy, 5, 5)}, {last_boss, LentDeck(enemy, 6, 8)}};
  Campaign campaign = {
      .title = std::move(title),
      .subtitle = Format(say_("Against the {0}", "Gegen die {0}"), NameOf(enemy)),
      .description = std::move(description),
      .asset_id = IdFor("CAMPAIGN_", enemy),
      .upsell_pack = "PACK_SIEGE",
      .starting_energy = 3,
      .max_energy = 5,
      .energy_per_battle = 1,
      .energy_recharge_time = 20 * minute,
      .prizes = ForBrackets<Prize>({copies(2, 0), copies(4, 1), PackOf(enemy), Gems(30), Coins(300)}),
      .milestone_prizes = {{{Coins(200), 1}, {copies(5, 3), 3}, {PackOf(enemy), 6}, {copies(1, 1), 10}}},
      .matchmaking = {{CampaignMatchmakingType::asyncAI, {{0}, {1}, {2}, {first_boss, true}, {last_boss, true}}}},
      .decks = {{DeckConfig(), opponents}},
      .scoring_template = scoring};
  // The fifth prize, 300 coins for the lower half, becomes the default and leaves the list with
  // the four bands above it. It has to be copied before pop_back destroys it.
  campaign.default_prize = campaign.prizes.back();
  campaign.prizes.pop_back();
  return campaign;
}

Campaign Herald::Landing() const {
  Campaign landing =
      Against(Vharn, say_("Sails of Smoke", "Segel aus Rauch"),
              say_("The Vharn have landed, and burnt their ships. Help them regret it.",
                   "Die Vharn sind gelandet und haben ihre Schiffe verbrannt. Hilf ihnen, es zu bereuen."));
  landing.boosted_cards_title = say_("Defenders of the coast", "Verteidiger der Küste");
  landing.boosted_card_ids = {CardNamed("Lantern Archer"), CardNamed("Rampart Arbalest")};
  landing.gameplay_modifiers = {"MOD_FOG"};
  landing.event_banner = say_("Fog on the coast", "Nebel an der Küste");
  // Its bosses are met with the garrison of the coast.
  landing.decks->player->overrides = {{first_boss, LentDeck(Vigilar, 5, 8)}, {last_boss, LentDeck(Aurelan, 5, 8)}};
  return landing;
}

// Against other players, for a fee, until the third defeat.
Campaign Herald::Duels() const {
  Campaign duels = Against(Sylith, say_("The Mirror Duels", "Die Spiegelduelle"),
                           say_("Meet your equals beneath the glass trees, with cards as strong as yours.",
                                "Triff unter den gläsernen Bäumen auf deinesgleichen, mit Karten so stark wie deine."));
  duels.subtitle = say_("Against other players", "Gegen andere Spieler");
  // Against hands out energy, which is taken back here, since three strikes are the limit instead.
  duels.starting_energy.reset();
  duels.max_energy = duels.energy_per_battle = 0;
  duels.max_strikes = 3;
  duels.entry_cost = {{CurrencyIds::coins, 250}};
  duels.reset_price = {{CurrencyIds::gems, 20}};
  duels.matchmaking = {{CampaignMatchmakingType::syncPvP}};
  // Replaces both decks of Against, and with them those lent to its bosses, as the opponents are
  // now players. The prize for ten wins goes the same way below, while the earlier milestones
  // stay.
  duels.decks = {{DeckConfig{.points_limit = 80, .slots_limit = 7}, DeckConfig(), CardLevelOverrides{6, 5, 3, 2}}};
  duels.gameplay_modifiers = {"MOD_FULL_MOON"};
  duels.milestone_prizes->back() = {Copies(1, "Carnival Seer"), 10};
  return duels;
}

// A few battles each day, for the prizes on the way alone.
Campaign Herald::Toll() const {
  Campaign toll = Against(Kessai, say_("The Toll Gate", "Das Zolltor"),
                          say_("Every caravan pays its toll. These would rather fight, three times a day.",
                               "Jede Karawane zahlt ihren Zoll. Diese hier kämpft lieber, dreimal am Tag."));
  toll.energy_recharge_method = daily_energy;
  toll.max_energy = 3;
  toll.energy_recharge_time = 0;
  // Makes CampaignEvent leave out the clan leaderboard too. The prizes for places and the default
  // one are cleared next, so the milestones are what is left to win.
  toll.hide_leaderboard = true;
  toll.prizes.clear();
  toll.default_prize = {};
  // The ten wins set by Against would allow two defeats; seven allow five. The number has to stay
  // above six, the milestone before it.
  toll.milestone_prizes->back().wins_required = 7;  // of twelve battles in all
  return toll;
}

// Who has no warlord for it can buy one.
Campaign Herald::Swarm() const {
  Campaign swarm = Against(Delvar, say_("A Voice in the Hum", "Eine Stimme im Summen"),
                           say_("The Delvar have dug into the comb. For once, you are the swarm.",
                                "Die Delvar haben die Waben angegraben. Diesmal bist du der Schwarm."));
  swarm.decks = {{Only(Hivrel), Only(Delvar)}};  // few players have much of a hive, so not even a boss brings more
  swarm.upsell_starter_pack = hive_starter;
  return swarm;
}

std::vector<LiveEvent> Herald::Campaigns() const {
  Campaign night =
      Against(Ossuan, say_("The Long Night", "Die lange Nacht"),
              say_("Whoever falls before the Quiet Vaults stays there until this is over. Choose who goes.",
                   "Wer vor den Stillen Grüften fällt, bleibt dort, bis alles vorbei ist. Entscheide, wer geht."));
  // Those who would fit a boss may have fallen by then, so not even that one brings more than the player has left.
  night.decks = {{DeckConfig{.card_death = true}, Only(Ossuan)}};
  night.milestone_prizes->back() = {Copies(1, "The Snow Marshal"), 10};

  // Five campaigns share the span running, and the other spans have one each. Ids must be unique
  // and free of dots, because FirstIdOf cuts at the first dot to get from a later turn back to the
  // first.
  return {CampaignEvent(running, "campaign_smoke", Landing()),
          CampaignEvent(running, "campaign_duels", Duels()),
          CampaignEvent(running, "campaign_night", night),
          CampaignEvent(running, "campaign_toll", Toll()),
          CampaignEvent(running, "campaign_hum", Swarm()),
          CampaignEvent(coming, "campaign_swarm",
                        Against(Hivrel, say_("Swarming Season", "Schwarmzeit"),
                                say_("The hum can be heard from the wall.", "Das Summen ist bis zur Mauer zu hören."))),
          CampaignEvent(ended, "campaign_flood",
                        Against(Grukk, say_("The Sump Overflows", "Der Pfuhl läuft über"),
                                say_("It rained for a month, and the Grukk came with the water.",
                                     "Es hat einen Monat geregnet, und mit dem Wasser kamen die Grukk."))),
          CampaignEvent(expired, "campaign_gate",
                        Against(Vigilar, say_("Outside the Wall", "Vor der Mauer"),
                                say_("The Watch has locked the gate a little early.",
                                     "Die Wache hat das Tor ein wenig zu früh geschlossen.")))};
}

LiveEvent Herald::MissionEvent(const LiveEventTimes& times, std::string id, std::string title, const char* keyword,
                               const char* german) const {
  // The keyword for scoring stays English, and just the description gets the translated word. The
  // fifth in that text and the 0.2f below are written separately, so they have to change together.
  Mission mission = {.title = std::move(title),
                     .subtitle = say_("Every battle counts", "Jeder Kampf zählt"),
                     .description = Format(say_("Every {0} in your deck raises the score by a fifth.",
                                                "Jeder {0} in deinem Deck bringt ein Fünftel mehr Punkte."),
                                           say_(keyword, german)),
                     .goal = say_("Defeat bodyguards and win battles.", "Besiege Leibwächter und gewinne Kämpfe."),
                     .score_modifier_keywords = {keyword},
                     .score_modifier_boost = 0.2f};
  for (const Reward& reward :
       {Coins(150), Wildcards(15, Rarity::Common), Gems(20), One(RewardType::Pack, royal_pack)}) {
    // Targets double from one reward to the next: 100, 200, 400 and 800. The order of the list
    // above therefore decides which is the hardest to reach.
    mission.rewards.push_back(
        {.target = 100 << mission.rewards.size(), .type = reward.type, .id = reward.id, .count = reward.count});
  }
  auto event = During<LiveEvent>(times, std::move(id));
  event.mission = std::make_shared<Mission>(std::move(mission));
  return event;
}

std::vector<LiveEvent> Herald::Missions() const {
  return {MissionEvent(running, "mission_volleys", say_("Darken the Sky", "Pfeilregen"), "marksman", "Scharfschütze"),
          MissionEvent(coming, "mission_omens", say_("Season of Omens", "Zeit der Vorzeichen"), "mystic", "Mystiker"),
          MissionEvent(ended, "mission_blades", say_("Trial of Blades", "Probe der Klingen"), "duellist", "Duellant"),
          MissionEvent(expired, "mission_scars", say_("Old Scars", "Alte Narben"), "veteran", "Veteran")};
}

LiveEvent Herald::ExplorationEvent(const LiveEventTimes& times, const std::string& id, std::string title,
                                   const std::vector<Stop>& stops) const {
  auto event = During<LiveEvent>(times, id);
  auto& stages = event.exploration.emplace(Exploration{std::move(title)}).stages;
  for (const auto& [enemy, place, deck, rule] : stops) {
    const int index = static_cast<int>(stages.size());
    auto stage = During<ExplorationStage>(times, Format("{0}_{1}", id, index + 1));
    // Stages differ in their start but share the end of the event. Those of the Salt Road open at
    // hours -30, -6 and 18 and close at 66. In a turn of four days, a fifth stage would open just
    // as the event closes.
    stage.active_start_time_offset += index * day;
    stage.requires_previous_stage_completion = index > 0;
    Campaign campaign =
        Against(enemy, place, Format(say_("The way leads through {0}.", "Der Weg führt weiter: {0}."), place));
    if (!rule.empty()) campaign.description += " " + rule;
    // Keeps the milestones for one win and three, and drops those for six and ten. Stages do not
    // pass through CampaignEvent, so they get no clan prizes from it.
    campaign.milestone_prizes->resize(2);
    campaign.decks->player = deck;
    stage.campaign = std::make_shared<Campaign>(std::move(campaign));
    stages.push_back(std::move(stage));
  }
  return event;
}

// The first stage is for those who can shoot, the second for the warlord's own people. Some are left behind even then,
// and one comes with everybody.
LiveEvent Herald::SaltRoad() const {
  // The texts below tell these rules in words of their own. Whoever changes a keyword, the 20
  // points or a card here has to change the text in both languages. CardNamed takes the English
  // names, even where the German text has others.
  const DeckConfig shooters = {.keyword = {{"marksman", "mystic", "veteran"}}, .attack_type = {"ranged"}};
  const DeckConfig friends = {.include_chars = {CardNamed("Water Bearer")},
                              .exclude_chars = {CardNamed("Moss Back"), CardNamed("Gilded Bulwark")},
                              .max_points_cost = 20,
                              .warlord_faction_only = true};
  return ExplorationEvent(running, "road_salt", say_("The Salt Road", "Die Salzstraße"),
                          {{Kessai, say_("Whistling Gap", "Pfeifschlucht"), shooters,
                            say_("Only those who can shoot get through: marksmen, mystics and veterans.",
                                 "Durch kommt nur, wer schießen kann: Scharfschützen, Mystiker und Veteranen.")},
                           {Hivrel, say_("Wax Hollow", "Wachsgrund"), friends,
                            say_("Only the faction of your warlord may come, and no card of more than 20 points. Moss "
                                 "Back and Gilded Bulwark stay behind, but Water Bearer comes with everybody.",
                                 "Mitkommen darf nur die Fraktion deines Kriegsherrn, und keine Karte über 20 Punkte. "
                                 "Moosrücken und Vergoldetes Bollwerk bleiben zurück, doch die Wasserträgerin "
                                 "begleitet jeden.")},
                           {Ossuan, say_("Pilgrim's End", "Pilgerruh")}});
}

SeasonArena Herald::Arena(const FactionLore& lore, int number) const {
  // Both names are passed for either language: the English title uses {0}, the home, and the
  // German one {1}, the name of the faction.
  SeasonArena arena = {.title = Format(say_("Arena of {0}", "Arena der {1}"), lore.home, NameOf(lore.faction)),
                       .subtitle = Format(say_("Home of the {0}", "Auf dem Boden der {0}"), NameOf(lore.faction)),
                       .description = say_(lore.motto, InGerman(lore.faction).motto),
                       .asset_id = IdFor("ARENA_", lore.faction),
                       .unlock_value = 300 * (number - 1),
                       .show_leaderboard = number > 1,
                       .season_end_reward = {Coins(400 * number), Gems(10 * number)}};
  for (const Reward& reward : {Coins(100 * number), Wildcards(2 * number, Rarity::Rare), PackOf(lore.faction)}) {
    const int stage = static_cast<int>(arena.stages.size());
    // An arena spans 300 points in three steps of 100. Number 2 unlocks at 300, with stages at
    // 300, 400 and 500, and number 3 at 600. A fourth reward above would put its stage on the
    // threshold of the next arena.
    arena.stages.push_back(
        {Format(say_("Stage {0}", "Etappe {0}"), stage + 1), arena.unlock_value + 100 * stage, {reward}});
  }
  return arena;
}

Season Herald::Ranked() const {
  Season season = {.leaderboard_prizes = ForBrackets<LeaderboardPrize>({One(RewardType::Title, "TITLE_CHAMPION"),
                                                                        One(RewardType::Border, "BORDER_LAUREL"),
                                                                        Gems(100), Gems(40), Coins(400)}),
                   .contributing_faction_count = 3,
                   .trophy_reset_multiplier = 0.5f,
                   .trophy_reset_minimum = 200,
                   .trophy_reset_maximum = 600};
  // The size so far plus one is the arena's number, so five factions, in the order of Factions(),
  // unlock at 0, 300, 600, 900 and 1200. There must be at least five of them for first(5).
  for (const FactionLore& lore : Factions().first(5))
    season.arenas.push_back(Arena(lore, static_cast<int>(season.arenas.size()) + 1));
  return season;
}

// Nobody begins with nothing, and all factions begin alike.
Season Herald::Tamsic() const {
  // Starts as a full ranked season, so changes to the arenas and prizes of Ranked carry over.
  Season season = Ranked();
  season.is_tamsic = true;
  season.trophy_migration_method = TrophyMigrationMethod::Flat;
  season.trophy_starting_minimum = 50;
  season.decks = {{DeckConfig{.deck_points_multiplier = 1.5f}}};
  for (SeasonArena& arena : season.arenas) arena.gameplay_modifiers = {"MOD_NARROWS"};
  return season;
}

LiveEvent Herald::SeasonEvent(int number, std::string id, Season season) const {
  // Has to read is_tamsic, which picks the shorter term, before the next line moves the season
  // away.
  auto event = During<LiveEvent>(Term(number, season.is_tamsic), std::move(id));
  event.season = std::make_shared<Season>(std::move(season));
  return event;
}

LiveEvent Herald::PassEvent(int number, std::string id, std::string title, Faction faction, bool is_uncapped) const {
  constexpr int levels = 6, tiers = 3;
  Battlepass pass = {
      .title = std::move(title),
      .reward_tracks = {{"free", say_("Soldier", "Soldat"), true}, {"premium", "Champion", false, pass_unlock}},
      .level_unlocks_per_interval = 1,
      .level_unlock_interval = 4 * day,
      .starting_level_unlocks = 2,
      .treasury = {{100, day, 10,
                    say_("Beyond the last tier, points turn into coins.",
                         "Nach der letzten Etappe werden aus Punkten Münzen.")}},
      .asset_id = IdFor("PASS_", faction),
      .description = say_("Every battle earns points, and every tier holds a reward.",
                          "Jeder Kampf bringt Punkte, und jede Etappe eine Belohnung."),
      .perks = say_("Rare wildcards at once, more rewards on the way, and a frame for your warlord.",
                    "Sofort seltene Joker, mehr Belohnungen unterwegs, und ein Rahmen für deinen Kriegsherrn."),
      .purchase_asset_id = pass_unlock,
      .tiers_per_level = tiers,
      .is_uncapped = is_uncapped,
      .initial_xp = 20};
  pass.reward_tracks[1].starting_level_unlocks = 1;
  // A level fills three tiers on each track, so the entries have to match tiers; the middle one of
  // the free track is empty. Level 2 gives 100 coins and a supply pack for free, and 20 gems, two
  // rare wildcards and a pack of the faction on the premium track. The last level has the warlord
  // frame in place of that pack.
  for (int level = 1; level <= levels; ++level) {
    const Reward crown = level == levels ? One(RewardType::WarlordFrame, "FRAME_EMBER") : PackOf(faction);
    pass.reward_tracks[0].levels.push_back({{{Coins(50 * level)}, {}, {One(RewardType::Pack, supply_pack)}}});
    pass.reward_tracks[1].levels.push_back({{{Gems(10 * level)}, {Wildcards(level, Rarity::Rare)}, {crown, true}}});
  }
  // Makes 18 thresholds: 20, 42, 66 and so on to 666. The initial_xp of 20 is as much as the first
  // one asks for.
  for (int tier = 1; tier <= levels * tiers; ++tier) pass.tier_point_requirements.push_back(tier * (19 + tier));
  auto event = During<LiveEvent>(Term(number), std::move(id));
  event.battlepass = std::make_shared<Battlepass>(std::move(pass));
  return event;
}

std::vector<LiveEvent> Herald::FirstTurns() const {
  std::vector<LiveEvent> events = Campaigns(), missions = Missions();
  std::ranges::move(missions, std::back_inserter(events));
  // Its ladder cannot be seen, nor climbed in public.
  Season hidden = Tamsic();
  // Changes the copy for tamsic_tides alone; the other two Tamsic seasons come from calls of their
  // own.
  hidden.hide_trophies = hidden.hide_arena = true;
  events.insert(
      events.end(),
      {
          SaltRoad(),
          ExplorationEvent(
              coming, "road_deep", say_("The Way Down", "Der Weg hinab"),
              {{Delvar, say_("Ninth Level", "Neunte Sohle")}, {Ossuan, say_("Forgotten Stair", "Vergessene Treppe")}}),
          ExplorationEvent(ended, "road_reeds", say_("The Reed Path", "Der Schilfpfad"),
                           {{Grukk, say_("Heron Ford", "Reiherfurt")}, {Sylith, say_("Still Lake", "Stiller See")}}),
          SeasonEvent(-1, "season_frost", Ranked()),
          SeasonEvent(0, ranked_season, Ranked()),
          SeasonEvent(1, "season_tides", Ranked()),
          SeasonEvent(-1, "tamsic_frost", Tamsic()),
          SeasonEvent(0, "tamsic_embers", Tamsic()),
          SeasonEvent(1, "tamsic_tides", hidden),
          PassEvent(-1, "pass_frost", say_("The Winter Watch", "Die Winterwacht"), Vigilar),
          PassEvent(0, running_pass, say_("Path of Embers", "Pfad der Glut"), Vharn),
          PassEvent(1, "pass_tides", say_("The Turning Tide", "Die Wende der Flut"), Sylith, /*is_uncapped=*/true),
      });
  return events;
}

const std::vector<LiveEvent>& FirstTurns(std::string_view language = "en") {
  // Both lists are made together on the first call and kept. A language other than de gets the
  // English one.
  static const std::vector<LiveEvent> english = Herald("en").FirstTurns(), german = Herald("de").FirstTurns();
  return language == "de" ? german : english;
}

// Only the ids of the first turn have no number.
std::string_view FirstIdOf(std::string_view id) {
  // Turns campaign_toll.3 into campaign_toll, and the stage road_salt_2.3 into road_salt_2.
  // Without a dot, find gives npos and the whole id comes back. The result is a view into the
  // argument and must not outlive it.
  return id.substr(0, id.find('.'));
}

// The same event at a later time.
LiveEvent InTurn(LiveEvent event, int turn) {
  // One distance serves the event and its stages, so the stages keep their place within it. Turn 0
  // changes nothing; turn 2 of campaign_toll becomes campaign_toll.3 and lies 18 days later. The
  // event is taken by value, so the kept lists stay as they are.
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

}  // namespace

LiveEventsResponse LiveEvents(int day_number) {
  LiveEventsResponse response = {.victory_points = Scorings()};
  const int morning = day_number * day, midnight = morning + day;
  for (const LiveEvent& event : FirstTurns()) {
    const int cycle = CycleOf(event);
    // Looks one cycle beyond the end of the day, so that the next turn is in the answer too. On
    // day 0 the limit is hour 240: campaign_smoke starts at -126 and 90 in its first two turns,
    // and the third, at 306, is left out.
    for (int turn = 0; event.start_time_offset + turn * cycle <= midnight + cycle; ++turn) {
      // The first turn of campaign_smoke ends at hour 234. With 28 days of memory it is still
      // there on day 37 and gone on day 38.
      if (event.end_time_offset + turn * cycle + memory < morning) continue;
      LiveEvent present = InTurn(event, turn);
      // The key is copied while present still has its id, as std::move takes nothing until the
      // assignment runs.
      response.live_events[present.id] = std::move(present);
    }
  }
  return response;
}

LiveEvent InLanguage(std::string_view language, LiveEvent event) {
  // The id has to be that of an event LiveEvents can make, not of a stage, because the result of
  // find is followed without a test.
  const LiveEvent& told = *std::ranges::find(FirstTurns(language), FirstIdOf(event.id), &LiveEvent::id);
  event.campaign = told.campaign;
  event.mission = told.mission;
  event.season = told.season;
  event.battlepass = told.battlepass;
  if (!event.exploration) return event;
  // Title and campaigns alone are exchanged. The stages themselves stay, because their ids and
  // times belong to the turn of this event, while those of told belong to the first.
  event.exploration->title = told.exploration->title;
  for (std::size_t stage = 0; stage < told.exploration->stages.size(); ++stage)
    event.exploration->stages[stage].campaign = told.exploration->stages[stage].campaign;
  return event;
}

VictoryPoints Scorings(std::string_view language) {
  return Herald(language).Scorings();
}

bool IsEventId(std::string_view id) {
  // Holds the ids of events and of their stages. std::less<> lets a string_view be looked up
  // without making a string. What follows the dot is not looked at, so campaign_toll.3 is known
  // because campaign_toll is.
  static const std::set<std::string, std::less<>> first_ids = [] {
    std::set<std::string, std::less<>> ids;
    for (const LiveEvent& event : FirstTurns()) {
      ids.insert(event.id);
      if (!event.exploration) continue;
      for (const ExplorationStage& stage : event.exploration->stages) ids.insert(stage.id);
    }
    return ids;
  }();
  return first_ids.contains(FirstIdOf(id));
}

std::span<const LeaderboardBracketData> Brackets() {
  return brackets;
}

void SetPlaces(LeaderboardBracketData& band, int players) {
  // Bands with fixed places have no percentage and stay as they are.
  if (band.percentage_max == 0) return;
  const bool is_last = band.percentage_max == 100;
  // With 100 players the upper half gets places 10 to 49, and the last band begins at 50. With 15,
  // the upper half would end at place 6, before own_places, so it is emptied to -1 and the last
  // band begins at 10 instead of 7. Both halves round down alike, so no place between them is
  // missed or given twice.
  band.position_min = std::max(players * band.percentage_min / 100, own_places);
  band.position_max = is_last ? -1 : players * band.percentage_max / 100 - 1;
  if (!is_last && band.position_max < band.position_min) band.position_min = band.position_max = -1;
}

}  // namespace OrvikGames::Tamsic::World
