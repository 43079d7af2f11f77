/*
 * Builds a world to start with: players at different stages, and clans with members, chats and
 * inboxes. Populate fills a new state; BringUpToDate adds certain players that a state still
 * lacks, and can run again on the same state. In Populate the players come first, because clans
 * admit them by id. Then FoundClans, TellOfBans and TellHomeStory play out the past through
 * History, which sets the clock of its call back for each event. The random numbers start from
 * fixed seeds, so the order of the draws decides what each player gets.
 */
#include "founding.h"

#include <algorithm>

#include "engine/random/random.h"
#include "engine/text/format.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/clans.h"
#include "server/world/events.h"
#include "server/world/notices.h"
#include "server/world/store.h"

#include "clans.h"
#include "contests.h"
#include "loot.h"
#include "profile.h"
#include "seasons.h"

namespace OrvikGames::Tamsic::Server {
namespace {

using namespace World::Counter;
using LocalPlayers::clanmate;
using LocalPlayers::past_tutorial;
using LocalPlayers::to_be_deleted;
using World::home_clan;

constexpr Duration day = 24h;

// AddVeteran and AddGraduate mark all of these as complete, while AddTutorialPlayer spells out
// just the first four.
constexpr const char* tutorial_stages[] = {"FirstBattleWar",
                                           "FirstChestOpen",
                                           "SecondBattleWar",
                                           "SetName",
                                           "SecondChestOpen",
                                           "FirstObjectiveClaimed",
                                           "EditDeck",
                                           "ThirdBattleWar",
                                           "ThirdChestOpen",
                                           "ShowUpgradePopup",
                                           "UpgradePopup",
                                           "TraitsUnlocked",
                                           "GoalsPopup",
                                           "End",
                                           "SecondObjectiveClaimed",
                                           "FifthBattleWar",
                                           "ThirdObjectiveClaimed",
                                           "ShopUnlocked",
                                           "AccountLogin",
                                           "AskAllowNotifications",
                                           "WarlordRulesTriggerPopup"};
// Those that come with higher ranks.
constexpr const char* later_stages[] = {"GameSpeedModifierUnlocked", "CampaignPreviewPopup", "ClansWelcomeScreen",
                                        "FirstCampaignPopup",        "FirstSeasonPopup",     "FirstWildcardReceived",
                                        "WildcardInventoryOpened"};

// A rank with half of the way to the next, and the counters and looks that go with it.
void Mature(Player& player, std::string name, int rank, Random& random) {
  // The rank after the given one is read as well, so the rank must not be the last in the table.
  const std::vector<Rank>& ranks = World::Cards().ranks;
  PlayerProfileBase& profile = player.profile;
  profile.display_name = std::move(name);
  profile.rank = rank;
  profile.wallet[CurrencyIds::xp] = (ranks[rank].xp + ranks[rank + 1].xp) / 2;
  // The other counters follow from the wins, to keep them in proportion. Rank 12 with a draw of 10
  // gives 120 wins, of them 40 ranked and 30 in campaigns, with 600 bodyguards killed, 60 packs
  // opened and 36 cards upgraded.
  const int wins = rank * random.Whole(8, 14);
  profile.value_trackers = {
      {battles_won, wins},           {ranked_battles_won, wins / 3}, {campaign_battles_won, wins / 4},
      {bodyguards_killed, 5 * wins}, {packs_opened, wins / 2},       {cards_upgraded, 3 * rank}};

  // Each item that the rank allows overwrites an earlier one of its type, so after the shuffle the
  // last one wins, which makes a random choice for each type. A type without such an item keeps
  // its default look. The detour through Json lets item.type serve as the field name.
  std::vector<CustomisationItem> cosmetics = World::Cosmetics();
  random.Shuffle(cosmetics);
  Json looks = ToJson(profile.customisation);
  for (const CustomisationItem& item : cosmetics) {
    if (item.rank_unlock >= 0 && item.rank_unlock <= rank) looks[item.type] = item.id;
  }
  profile.customisation = FromJson<PlayerCustomisations>(looks);
}

// The name serves as the id too, which is how History finds an extra by name.
void AddExtra(State& state, const std::string& name, Random& random) {
  Player& extra = AddPlayer(state, name);
  extra.is_extra = true;
  // There are many, and the whole state is saved with each change.
  extra.packs.clear();
  extra.goals.clear();
  // Keeps a single war deck. FurnishDecks needs three, so it cannot be used on an extra.
  extra.profile.decks[DeckType::war].decks.resize(1);
  Mature(extra, name, random.Whole(10, 27), random);
}

// Two battles are won, and the second pack waits to be opened.
void AddTutorialPlayer(State& state) {
  Player& player = AddPlayer(state, LocalPlayers::in_tutorial);
  player.profile.display_name = "Pip";
  player.profile.ftue_stages_complete = {"FirstBattleWar", "FirstChestOpen", "SecondBattleWar", "SetName"};
  player.profile.value_trackers = {{battles_won, 2}, {packs_opened, 1}, {bodyguards_killed, 5}};
  player.profile.wallet[CurrencyIds::kills] = 5;
  // Only the first slot is filled; the others stay as AddPlayer made them.
  player.packs[0] = {World::recruit_pack};
}

// Most of the cards: some ready to be upgraded, some new, and the first at its highest level.
void Collect(Player& player, Random& random) {
  for (const std::string& id : World::CardsOf(Faction::Invalid)) {
    const Character& card = World::Card(id);
    // The rarer the card, the more draws leave it out: a rarity value of 1 is always kept, and a
    // value of 4 is skipped on draws 0, 1 and 2. Cards that the player already has are kept
    // without a draw.
    if (!player.cards.Contains(id) && random.Whole(0, 5) < static_cast<int>(card.rarity) - 1) continue;
    const int levels = static_cast<int>(card.upgrades.size());
    OwnedCard& owned = player.cards[id];
    // Compares addresses to find out whether this card stands first in the collection at this
    // moment. That one gets all its levels, and any other at most half of them.
    owned.level = &owned == &player.cards.begin()->GetValue() ? levels : random.Whole(0, levels / 2);
    // Adds up the price of each level reached: with costs of 2, 4 and 10, level 2 has spent 6.
    for (int level = 0; level < owned.level; ++level) owned.spent += card.upgrades[level].card_cost;
    // Quantity counts the spent cards too, so the spare ones are the difference. If the next level
    // costs 10, up to 12 are spare, and 10 or more are enough for an upgrade. At the highest level
    // there is no next cost, so the last one is used; a card must therefore have at least one
    // upgrade.
    owned.quantity = owned.spent + random.Whole(1, card.upgrades[std::min(owned.level, levels - 1)].card_cost * 5 / 4);
    // Cards still at level 0 are the new ones.
    owned.seen = owned.level > 0;
  }
  // Each wildcard gets either nothing or a third of its limit, rounded down.
  for (const auto& [id, limit] : World::WildcardLimits())
    player.profile.wildcards[id].current_amount = random.Whole(0, 1) * limit / 3;
}

// Mature and Collect draw from the same generator, so swapping them would give the player other
// numbers and other cards.
Player& AddVeteran(const Call& call, const char* id, std::string name, int rank, Random& random) {
  Player& player = AddPlayer(call.state, id);
  Mature(player, std::move(name), rank, random);
  Collect(player, random);
  PlayerProfileBase& profile = player.profile;
  profile.wallet[CurrencyIds::kills] = 25;  // enough for their pack
  profile.ftue_stages_complete = {std::begin(tutorial_stages), std::end(tutorial_stages)};
  profile.ftue_stages_complete.insert(profile.ftue_stages_complete.end(), std::begin(later_stages),
                                      std::end(later_stages));
  // Comes after Mature, which replaces all the counters that the progress of a goal is measured
  // by.
  for (GoalSlot& slot : player.goals) GiveGoal(player, slot);

  // These join whatever bodyguards AddPlayer has put in the first deck. Collect may have left any
  // of them out, so a missing one is added to the cards: a deck should hold only what its player
  // owns.
  for (const char* card : {"Noon Cantor", "Sunmane Lancer", "Gate Sergeant"}) {
    profile.decks[DeckType::war].decks[0].bodyguards.push_back(World::CardNamed(card));
    if (!player.cards.Contains(World::CardNamed(card)))
      player.cards[World::CardNamed(card)] = {.quantity = 1, .seen = true};
  }
  // A copy, because the loop writes other keys into the same container, and that could move the
  // entry being read.
  const ProfileDecks decks = profile.decks[DeckType::war];
  for (const char* deck_id : {DeckType::friendly_pvp, World::ranked_season}) profile.decks[deck_id] = decks;
  return player;
}

// The ids come back in the order of the names.
std::vector<std::string> CardsNamed(std::initializer_list<const char*> names) {
  std::vector<std::string> ids;
  std::ranges::transform(names, std::back_inserter(ids), &World::CardNamed);
  return ids;
}

// The second tab costs nearly all the points that there are, the third has much room, and another warlord remembers his
// own bodyguards.
void FurnishDecks(PlayerProfileBase& profile) {
  // There must be at least three tabs here, as the first is read and the next two are filled.
  std::vector<Deck>& tabs = profile.decks[DeckType::war].decks;
  tabs[1].bodyguards = CardsNamed({"Sunmane Lancer", "Striding Turret", "Tunnel Auger", "Owl Keeper", "Noon Cantor",
                                   "Vein Listener", "Bell Runner"});
  tabs[2].bodyguards = CardsNamed({"Dawn Squire", "Roof Bearer"});
  const std::string marshal = World::CardNamed("Marshal Teodric");
  // The last of these has a warlord but no bodyguards, so that an empty deck is remembered as
  // well.
  profile.saved_decks[DeckType::war] = {
      {.warlord = marshal, .bodyguards = CardsNamed({"Gate Sergeant", "Rampart Arbalest", "Owl Keeper"})},
      {.warlord = marshal, .bodyguards = CardsNamed({"Striding Turret"})},
      {.warlord = marshal}};

  // Two of the bodyguards of the long night have fallen since.
  const Deck usual = tabs[0], empty = {.warlord = usual.warlord};
  // The usual deck is a copy of the first war tab, with the three bodyguards from AddVeteran in
  // it. Later changes to the war decks do not reach the campaigns.
  for (const char* const campaign : {"campaign_duels", "campaign_night", "campaign_smoke"})
    profile.decks[campaign].decks = {usual, empty, empty};
  const std::vector<std::string> shooters = CardsNamed({"Lantern Archer", "Noon Cantor", "Striding Turret"});
  profile.decks["road_salt_1"].decks = {{.warlord = usual.warlord, .bodyguards = shooters}, empty, empty};
}

void FurnishEvents(const Call& call, Player& player) {
  // Wherever a difficulty level is given, it equals the number of wins, so change both together.
  // The instant after the save is given only for campaign_smoke and campaign_toll. Gate Sergeant,
  // defeated in campaign_night, is in the deck that FurnishDecks gives to that campaign, so these
  // two functions must agree.
  player.runs = {
      {"campaign_smoke",
       {{.difficulty_level = 5, .current_energy = 2, .milestone_prizes_claimed = 1, .num_wins = 5}, call.now - 5min}},
      {"campaign_night",
       {{.difficulty_level = 2,
         .current_energy = 4,
         .num_wins = 2,
         .defeated_characters = CardsNamed({"Gilded Bulwark", "Gate Sergeant"})}}},
      {"campaign_duels", {{.num_strikes = 3, .milestone_prizes_claimed = 1, .num_wins = 2}}},
      {"campaign_toll",
       {{.difficulty_level = 2, .current_energy = 1, .milestone_prizes_claimed = 1, .num_wins = 2}, call.now}},
      {"campaign_gate", {{.difficulty_level = 4, .milestone_prizes_claimed = 2, .num_wins = 4}}},
      {"campaign_flood", {{.difficulty_level = 9, .milestone_prizes_claimed = 3, .num_wins = 9}}},
      {"road_salt_1", {{.difficulty_level = 3, .milestone_prizes_claimed = 2, .num_wins = 3}}},
      {"road_reeds_1", {{.difficulty_level = 1, .num_wins = 1}}}};
  for (auto& [id, run] : player.runs) run.save.has_played_battle = true;
  // Tiers count from 0, so -1 means that none has been claimed. In all three missions the last
  // claimed tier is one below the current one.
  player.live_events["mission_volleys"].mission = {.current_score = 260, .current_tier = 1, .last_tier_claimed = 0};
  player.live_events["mission_blades"].mission = {.current_score = 130, .current_tier = 0, .last_tier_claimed = -1};
  player.live_events["mission_scars"].mission = {.current_score = 210, .current_tier = 1, .last_tier_claimed = 0};
  player.live_events["pass_frost"].battlepass = {.xp_earned = 900};
  player.live_events[World::running_pass].battlepass = {.prizes_collected = {{"free", {{0, {0}}}}}, .xp_earned = 130};
  player.live_events["season_frost"].season = WithTrophies(940);
  player.live_events[World::ranked_season].season = WithTrophies(430);
  // Reaches into the season that the line above has just set, so it must stay below it.
  player.live_events[World::ranked_season].season->rewards_claimed = {{true, true, true}};
  player.profile.season_arena_lifetime_max = 3;
}

// Something is in every state that a screen can show.
void Furnish(const Call& call, Player& player) {
  // Runs on a player from AddVeteran: it reads the rank and the goals set there, and replaces the
  // wallet amounts and the packs.
  PlayerProfileBase& profile = player.profile;
  profile.wallet[CurrencyIds::coins] = 12'450;
  profile.wallet[CurrencyIds::gems] = 780;
  profile.wallet[CurrencyIds::kills] = 13;
  // One slot for each state: ready since an hour ago, ready in 2 hours and 10 minutes, without a
  // time yet, and empty.
  player.packs = {{World::supply_pack, profile.rank, call.now - 1h},
                  {World::war_pack, profile.rank, call.now + 2h + 10min},
                  {World::royal_pack, profile.rank},
                  {}};
  player.Mark("seen", World::featured_offer);
  // Progress is the counter less its value at the start, so lowering the start by the full amount
  // completes the goal. With a counter of 50 and an amount of 10, the start becomes 40 and the
  // progress 10 of 10.
  player.goals[0].counter_at_start -= World::GoalAfter(*player.goals[0].goal).amount;
  // The same trick for a single step of progress.
  player.goals[1].counter_at_start -= 1;
  player.goals[1].next_at = call.now;
  // Replaces the whole slot, so it holds no goal, just the time of the next one.
  player.goals[2] = {.next_at = call.now + 3h};

  // Of each wildcard another amount, from none to as many as there is room for.
  int kind = 0;
  // The factor runs through 3, 6, 1, 4, 7, 2, 5, 0 and then repeats, so eight kinds get eight
  // different amounts. With a limit of 14, the first gets 6 and the fifth all 14.
  for (const auto& [id, limit] : World::WildcardLimits())
    profile.wildcards[id].current_amount = limit * (++kind * 3 % 8) / 7;
  player.cards[World::CardNamed("Lantern Archer")].quantity += 70;  // enough for two levels at once
  // One card is left over after the 2 that were spent on level 1.
  player.cards[World::CardNamed("Carnival Seer")] = {.quantity = 3, .spent = 2, .level = 1, .seen = true};
  // Not marked as seen, so it counts as new.
  player.cards[World::CardNamed("Lantern Drake")] = {.quantity = 1};
  FurnishDecks(profile);
  FurnishEvents(call, player);
  profile.training_cages = {Faction::Vigilar,
                            {{"CAGE_AURELAN", {{true, true, true}, {true, true, true}}},
                             {"CAGE_VIGILAR", {{true, false, false}, {false, false, false}}}}};
}

// Lets things have happened some time ago, by the same steps by which they happen in the game.
class History {
 public:
  // Works on a copy of the founding call, so that moving the clock leaves the original alone,
  // while both act on the same state. The original is kept by reference and must outlive this
  // object.
  explicit History(const Call& founding) : founding_(founding), call_(founding) {}

  // The span counts back from the founding, not from the last event. The same call is returned
  // each time, so a reference kept from an earlier Ago moves along with the next one.
  Call& Ago(Duration span) {
    call_.now = founding_.now - span;
    return call_;
  }
  Player& operator[](std::string_view id) const { return call_.PlayerWith(id); }
  // The index would create an empty hall if there were none, so FoundClans has to come first.
  ClanHall& Home() const { return call_.state.clans[home_clan]; }

  // One line after the other.
  void Talk(Duration ago, std::initializer_list<std::pair<const char*, std::string>> lines) {
    // Time moves on by 70 seconds before each line: after Talk(3h, ...), the first is 2:58:50 old
    // and the second 2:57:40. The span must be longer than all its lines together, or the last
    // ones would lie in the future.
    for (const auto& [author, text] : lines) Say(Ago(ago -= 70s), Home(), author, ToJson(TextMessage{.message = text}));
  }

 private:
  const Call& founding_;
  Call call_;
};

ClanHall FoundedBy(const World::ClanSeed& seed, int number, Instant now) {
  // Faction::Invalid stands for a clan without a dedication, which gets an empty text instead of
  // an id.
  const std::string dedication =
      seed.dedication == Faction::Invalid ? "" : World::IdFor("DEDICATION_", seed.dedication);
  // The share id follows the order of the seeds: the first clan gets C101, the second C102.
  // Putting a new seed in the middle would shift those after it.
  return {.clan = {.clan_id = seed.id,
                   .share_id = Format("C{0}", 101 + number),
                   .name = seed.name,
                   .display_info = {.description = seed.description,
                                    .region = seed.region,
                                    .min_rank = seed.min_rank,
                                    .icon = seed.icon,
                                    .dedication = dedication},
                   .type = seed.type,
                   .language = seed.language},
          .updated_at = now};
}

void FoundClans(History& history) {
  // One iterator runs on through all the clans, so no extra is admitted twice. There must be at
  // least as many extras as the seeds ask for in total.
  auto extra = World::Extras().begin();
  int number = 0;
  for (const World::ClanSeed& seed : World::ClanSeeds()) {
    Call& call = history.Ago(40 * day);
    call.state.clans[seed.id] = FoundedBy(seed, number++, call.now);
    // Joins at the founding itself, ahead of the extras, since the later stories let this player
    // hand out roles and bans.
    if (seed.id == home_clan) Admit(call, seed.id, history[past_tutorial]);
    // One member joins each day from the 39th day back: with five, the last came 35 days ago. More
    // than 40 would end up in the future.
    for (int i = 0; i < seed.members; ++i) Admit(history.Ago((39 - i) * day), seed.id, history[*extra++]);
  }
}

// Somebody who was there for an hour.
void SendHome(History& history, Duration ago, const char* name, std::optional<int> duration) {
  // Joins an hour before the time given, so two calls must lie more than an hour apart to stay in
  // order. TellOfMembers leaves six.
  Admit(history.Ago(ago + 1h), home_clan, history[name]);
  Banish(history.Ago(ago), history[past_tutorial], history[name], duration);
}

// Fills several pages of the chat.
void TellOfPacks(History& history) {
  const std::vector<std::string>& members = World::Extras();
  const std::vector<std::string> cards = World::CardsOf(Faction::Invalid);
  // 28 rounds of three lines make 84. They start 26 days ago and come every 10 hours, so the last
  // begins 14 days and 18 hours ago, before TellOfGuests sets in.
  for (int i = 0; i < 28; ++i) {
    // Steps through the cards by 11 and wraps around at the end: 5, 16, 27 and so on.
    const Character& card = World::Card(cards[(5 + 11 * i) % cards.size()]);
    constexpr const char* verdicts[] = {"Lucky you! Put it in the middle slot.", "For {0} points? I would.",
                                        "Wait until it learns its trait."};
    // Takes turns among the first eight extras. The offsets 0, 3 and 5 differ within eight, so
    // nobody answers himself.
    const auto speaker = [&](int offset) { return members[(i + offset) % 8].c_str(); };
    history.Talk(26 * day - i * 10h, {{speaker(0), Format("Just pulled {0}. Any good?", card.name)},
                                      {speaker(3), Format(verdicts[i % 3], card.points)},
                                      {speaker(5), World::SmallTalk(i)}});
  }
}

// Who belongs to it, and who did for a short time.
void TellOfMembers(History& history) {
  SendHome(history, 31 * day + 6h, "Knuckles", std::nullopt);
  SendHome(history, 31 * day, "Sorrel", 7 * seconds_of_a_day);
  ChangeRole(history.Ago(30 * day), history[past_tutorial], history["Brannoch"], ClanPower::Coowner);
  ChangeRole(history.Ago(29 * day), history[past_tutorial], history["Tilly"], ClanPower::Admin);
  // Tilly acts with the power that she was given a day before, so this must stay below her own
  // promotion.
  ChangeRole(history.Ago(28 * day), history["Tilly"], history["OldFenwick"], ClanPower::Elder);
  for (const char* const player : {to_be_deleted, clanmate}) Admit(history.Ago(27 * day), home_clan, history[player]);
}

void TellOfGuests(History& history) {
  ChangeRole(history.Ago(10 * day), history[past_tutorial], history["Quill"], ClanPower::Elder);
  // Takes the new role away again after an hour, so that the history has a demotion too.
  ChangeRole(history.Ago(10 * day - 1h), history[past_tutorial], history["Quill"], ClanPower::Member);
  Admit(history.Ago(9 * day), home_clan, history["Ivo"]);
  history.Talk(9 * day, {{"Tilly", "Welcome, Ivo!"},
                         {"Ivo", "Thanks. Is it always this quiet?"},
                         {"OldFenwick", "It is ten in the morning. We are the LATE Lanterns."}});
  // Ivo goes of his own accord, unlike those who are banished.
  Leave(history.Ago(7 * day), history["Ivo"]);
  Admit(history.Ago(4 * day), home_clan, history["Loudmouth"]);
  history.Talk(4 * day, {{"Loudmouth", "CHEAP GEMS, ask me how"}});
  // Takes whatever line is last, so it must directly follow the Talk that wrote it. The ban comes
  // a minute later and lasts 30 days, given in seconds.
  DeleteLine(history.Ago(4 * day - 10min), history.Home().chat.back(), "Tilly");
  Banish(history.Ago(4 * day - 11min), history["Tilly"], history["Loudmouth"], 30 * 24 * 60 * 60);
}

// Every other kind of line.
void TellOfLately(History& history) {
  // Talk does not put its text through Format, so the tags and braces here need no escaping.
  history.Talk(2 * day, {{"Marrowby", "Does <b>Rally</b> {help} the card beside it, or only the one behind?"},
                         {clanmate,
                          "Both, I think. I have tried it with Captain Ilsabet in the middle, with Noon Cantor "
                          "behind her, and with a Dawn Squire on either side. They all came home for supper, "
                          "but for one of the squires."}});
  // The line was said 140 seconds after the start of this talk, so an edit after 10 minutes comes
  // later, as it must.
  history.Home().chat.back().edited_at = history.Ago(2 * day - 10min).now;
  history.Talk(day, {{"Brannoch", "The Vharn campaign is up. Fog on the field, so leave your archers at home."},
                     {"Quill", "But the archers are the boosted cards?"},
                     {"Brannoch", "I do not make the rules. I only lose by them."},
                     {past_tutorial, "Gilded Bulwark in the middle, Noon Cantor behind. Four wins so far."},
                     {"Isaude", "Anybody for a friendly? I have a terrible idea with seven Skitterlings."}});
  // The three steps below share this call and its time. Calling Ago between them would move it.
  Call& call = history.Ago(day - 20min);
  InviteToBattle(call, history.Home(), "Isaude", 1min);
  // Halvard takes up the invitation, so its line is deleted before the result is said. The last
  // line must still be the invitation here.
  DeleteLine(call, history.Home().chat.back(), "Halvard");
  Say(call, history.Home(), "Isaude",
      ToJson(PvPResultMessageContents{.players = {NamePlateOf(call, "Isaude"), NamePlateOf(call, "Halvard")}}));
  history.Talk(3h, {{"Halvard", "I do not wish to talk about the Skitterlings."},
                    {"Pockets", "Anyone who loses to that should uninstall."}});
  // The report points at the line by Pockets, which is the last one until the next Talk.
  Notify(
      history.Ago(2h), history.Home().inbox,
      {.type = NotificationMetadataType::ReportMessage, .by = "Halvard", .message_id = history.Home().chat.back().id});
  history.Talk(40min, {{"Marrowby", "Only two more days of the campaign, everyone."},
                       {"Tilly", "We are close to the Ninth Bell. One more push!"}});

  // It stays open for longer than a real one, so that it can still be taken up.
  InviteToBattle(history.Ago(1min), history.Home(), "Quill", 1h);
}

// With every kind of notification, too.
void TellHomeStory(History& history) {
  using enum NotificationMetadataType;
  // The four stories run from the oldest to the latest, because new lines go to the end of the
  // chat and several steps pick the last one.
  history.Home().notice = "Sails of Smoke is running: please spend your energy. Friendly battles every evening.";
  TellOfMembers(history);
  TellOfPacks(history);
  TellOfGuests(history);
  TellOfLately(history);
  Notify(history.Ago(5h), history.Home().inbox, {.type = ClanRequest, .by = "Linnet"});
  Notify(history.Ago(50min), history.Home().inbox, {.type = ClanRequest, .by = "Tobermory"});
  // These two clans have banished the player in TellOfBans, which ran before and cleared his
  // former clans at its end.
  Invite(history.Ago(2 * day), "toads", history[past_tutorial]);
  Invite(history.Ago(6h), "moon", history[past_tutorial]);
}

// For the sake of a long inbox, the player is sent away from other clans, and keeps his own.
void TellOfBans(History& history) {
  Player& player = history[past_tutorial];
  // These clans are no more.
  for (const char* const clan_id : {"cinders", "harriers"}) {
    // Banish needs a clan with a member to act, so for these two the notification is written
    // directly.
    Notify(history.Ago(36 * day), player.inbox,
           {.type = NotificationMetadataType::ClanKick, .by = "Knuckles", .clan_id = clan_id, .duration = 0});
  }

  struct Farewell {
    const char* clan_id;
    int days_ago, days_of_ban;
  };
  // Sorted from the oldest to the latest, so that the inbox is filled in order of time. A clan may
  // occur twice.
  constexpr Farewell farewells[] = {{"toads", 34, 0}, {"kites", 31, 0}, {"watch", 27, 3},
                                    {"moon", 24, 0},  {"toads", 21, 0}, {"anvil", 20, 90}};
  // Kept aside because the farewells act on the player's membership, and put back after the loop.
  // Otherwise he would be missing from the home clan when TellHomeStory lets him act there.
  const std::optional<Membership> own = player.membership;
  for (const auto& [clan_id, days_ago, days_of_ban] : farewells) {
    Call& call = history.Ago(days_ago * day);
    // The first member does the banishing, so each of these clans must have one by now. Days
    // become seconds: 3 days are 259,200.
    Banish(call, *call.state.MembersOf(clan_id).front(), player, days_of_ban * 24 * 60 * 60);
  }
  player.membership = own;
  // Clears the list of former clans, while the notifications stay in the inbox.
  player.former_clans.clear();
}

// Has never put together a deck for friendly battles.
void AddClanmate(const Call& call) {
  // Has a generator of its own, so the player comes out the same from Populate and from
  // BringUpToDate, and the draws for the others are not disturbed.
  Random random(3);
  AddVeteran(call, clanmate, "Bracken", 8, random).profile.decks.Erase(DeckType::friendly_pvp);
}

void AddClanless(Call& call) {
  Random random(2);
  Player& player = AddVeteran(call, LocalPlayers::clanless, "Marlow", 9, random);
  player.profile.wallet[CurrencyIds::coins] = 3'000;
  player.packs = {{World::supply_pack, player.profile.rank}, {World::war_pack, player.profile.rank}, {}, {}};
  player.live_events["tamsic_frost"].season = WithTrophies(350);  // for too long
  History history(call);
  // The state may have been in use for long, so the clan can be without members, and then there is
  // no ban. Otherwise it lasts 60 days, of which 3 have passed.
  if (const auto grudging = call.state.MembersOf(World::grudging_clan); !grudging.empty())
    Banish(history.Ago(3 * day), *grudging.front(), player, 60 * 24 * 60 * 60);
  // The invitations run from the oldest to the latest, and a clan that no longer exists is left
  // out. The first pair names its type so that the plain braces after it can convert to it.
  for (const auto& [clan_id, ago] : {std::pair("toads", 2 * day), {"moon", 5h}, {home_clan, 0s}}) {
    if (call.state.clans.Contains(clan_id)) Invite(history.Ago(ago), clan_id, player);
  }
}

// Clans, campaigns and seasons come with the next three ranks. A victory leads to the first of these, fills the trophy
// pack and completes two objectives; the pack that waits completes the third.
void AddGraduate(State& state) {
  Player& player = AddPlayer(state, LocalPlayers::graduate);
  PlayerProfileBase& profile = player.profile;
  profile.display_name = "Bramble";
  profile.rank = 2;
  profile.ftue_stages_complete = {std::begin(tutorial_stages), std::end(tutorial_stages)};
  profile.value_trackers = {{battles_won, 7}, {packs_opened, 6}, {bodyguards_killed, 26}, {cards_upgraded, 1}};
  // Replaces the whole wallet, so a currency not named here is gone.
  profile.wallet = {
      {CurrencyIds::coins, 650}, {CurrencyIds::gems, 60}, {CurrencyIds::kills, 19}, {CurrencyIds::xp, 18}};
  for (const std::string& id : World::CardsOf(Faction::Invalid)) {
    if (World::Card(id).rarity == Rarity::Common) player.cards[id] = {.quantity = 1, .seen = true};
  }
  // Matches the one upgraded card in the counters: 2 of the 4 cards were spent on level 1, and 2
  // are left.
  player.cards.begin()->GetValue() = {.quantity = 4, .spent = 2, .level = 1, .seen = true};
  player.Mark("seen", World::featured_offer);  // so that the menu opens on the page of battles
  profile.decks[DeckType::war].decks[0].bodyguards.push_back(World::CardNamed("Bell Runner"));

  for (GoalSlot& slot : player.goals) {
    GiveGoal(player, slot);
    const World::Goal& goal = World::GoalAfter(*slot.goal);
    // Leaves each goal one step short: for an amount of 5, the start goes down by 4. The counters
    // must be set before this.
    slot.counter_at_start -= goal.amount - 1;
  }
  player.packs = {{World::supply_pack, profile.rank}, {}, {}, {}};
}

}  // namespace

void Populate(const Call& founding) {
  // This generator is shared by two veterans and all the extras. A further draw in between changes
  // everyone who comes after it.
  Random random(1);
  AddPlayer(founding.state, LocalPlayers::fresh);
  AddTutorialPlayer(founding.state);
  Furnish(founding, AddVeteran(founding, past_tutorial, "Rowan", 12, random));
  // The deletion is still 9 days ahead, so this player exists with the deletion pending.
  AddVeteran(founding, to_be_deleted, "Ember", 7, random).deletion_at = founding.now + 9 * day;
  AddClanmate(founding);
  for (const std::string& name : World::Extras()) AddExtra(founding.state, name, random);

  History history(founding);
  FoundClans(history);
  TellOfBans(history);
  TellHomeStory(history);
}

void BringUpToDate(Call& call) {
  // Each of the three is added only if missing, so progress made since is kept. Populate leaves
  // out the clanless player and the graduate, who come into a new state through here.
  if (!call.state.players.Contains(LocalPlayers::clanless)) AddClanless(call);
  if (!call.state.players.Contains(clanmate)) AddClanmate(call);
  if (!call.state.players.Contains(LocalPlayers::graduate)) AddGraduate(call.state);
  // There may be more ranks by now than when the player reached the last one.
  for (auto& [id, player] : call.state.players) Rise(player);
  for (const std::string_view id : LocalPlayers::all) {
    // A player may be gone by now, and then there is nothing to link.
    Player* const player = call.state.players.Find(id);
    // Just once: a link that has been removed stays away.
    if (player && player->Mark("given", "identity")) player->identities.push_back(LocalPlayers::IdentityOf(id));
  }
}

}  // namespace OrvikGames::Tamsic::Server
