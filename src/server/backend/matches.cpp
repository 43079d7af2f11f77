/*
 * Sets up battles, tells the client where to join them, and pays out their results. MakeMatch pits
 * the caller against a side that plays by itself, MakeDuel two players against each other; both
 * put a match for each human player into the state. Begin charges a campaign battle its energy,
 * and Settle turns the final state into rewards and the payload for the client. The stake travels
 * with the match and decides by its mode and id what is paid and to which season, contest or clan
 * it belongs.
 */
#include "matches.h"

#include <algorithm>

#include "engine/random/random.h"
#include "engine/text/guid.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/store.h"

#include "clans.h"
#include "contests.h"
#include "loot.h"
#include "passes.h"
#include "profile.h"
#include "seasons.h"

namespace OrvikGames::Tamsic::Server {
namespace {

using namespace World::Counter;

constexpr int turn_seconds = 30;
// Of two players who cannot be told of a deadline, neither may keep the other waiting for ever.
constexpr int untold_turn_seconds = 120;
// Until so many are won the tutorial explains, and opponents bring a bodyguard less and keep back their best attack.
constexpr int recruit_battles = 3;
constexpr int trophies_for_victory = 30, trophies_for_defeat = -15;
constexpr int experience_for_victory = 25, experience_for_defeat = 5;

// For each card another that costs about the same, at the same level; of this faction, where it has one.
BattleDeck Counterpart(const BattleDeck& deck, Faction faction, Random& random) {
  // Against a model of 10 points, a card of the faction at 8 and a stranger at 10 both score 2,
  // while a stranger at 11 scores 3.
  constexpr int penalty_for_strangers = 2;
  std::vector<std::string> unused = World::CardsOf(Faction::Invalid);
  // The search takes the first of equally good cards, so shuffling leaves the choice among them to
  // chance.
  random.Shuffle(unused);
  BattleDeck cards;
  for (const CardOverride& model : deck) {
    const auto nearest = std::ranges::min_element(unused, {}, [&](const std::string& id) {
      const Character& card = World::Card(id);
      const bool is_stranger = card.faction != NameOf(faction);
      // The first card has to be a warlord of the faction, and the later ones must not be
      // warlords.
      const bool is_unfit = card.warlord != cards.empty() || (card.warlord && is_stranger);
      // Pairs compare their first part first, so an unfit card is taken only when no fit one is
      // left, however close its cost.
      return std::pair(is_unfit,
                       std::abs(card.points - World::Card(model.id).points) + is_stranger * penalty_for_strangers);
    });
    cards.push_back({*nearest, model.current_level});
    // No card may appear twice in the deck. Its id has been copied by now.
    unused.erase(nearest);
  }
  return cards;
}

bool IsRecruit(const Player& player) {
  return player.Counter(battles_won) < recruit_battles;
}

// The first card of a deck is its warlord and speaks for the whole, so the deck must not be empty.
Faction FactionOf(const BattleDeck& deck) {
  return ParseOrDefault(World::Card(deck.front().id).faction, Faction::Invalid);
}

BattleDeck OpposingDeck(const Player& player, const BattleDeck& own, const DeckTerms& terms, Random& random) {
  const std::optional<DeckConfig>& config = terms.rules.opponent;
  // A lent deck is used as it stands: no card is dropped, and no level is changed for rules or
  // difficulty.
  if (const DeckOverride* const lent = LentDeck(config, terms.difficulty)) return CardsOf(*lent);
  const std::span<const World::FactionLore> factions = World::Factions();
  Faction any = random.Pick(factions).faction;
  // Whoever is new could hardly tell the sides apart.
  while (IsRecruit(player) && any == FactionOf(own)) any = random.Pick(factions).faction;
  BattleDeck cards =
      Counterpart(own, config && !config->faction.empty() ? ParseOrDefault(config->faction[0], any) : any, random);
  // Some have few cards to choose from, and some lose them for good.
  const DeckConfig rule = terms.rules.player.value_or(DeckConfig());
  // Recruits, players held to certain factions and players whose cards can die all face one
  // opponent less. The last card goes, so the warlord at the front stays.
  const bool is_spared = IsRecruit(player) || !rule.faction.empty() || rule.card_death;
  if (is_spared && cards.size() > 1) cards.pop_back();
  Level(cards, terms.rules.card_level_overrides);
  // A campaign gets harder from victory to victory.
  for (CardOverride& card : cards) {
    // No card rises above its number of upgrades. Difficulty 12 adds 12 / 5 = 2 levels, and
    // anything below 5 adds none.
    const int highest = static_cast<int>(World::Card(card.id).upgrades.size());
    card.current_level = std::min(card.current_level + terms.difficulty / 5, highest);
  }
  return cards;
}

std::vector<std::string> FallenOf(const TeamEnd& team) {
  std::vector<std::string> ids;
  for (const CardEnd& card : team.cards) {
    if (card.dead) ids.push_back(card.id);
  }
  return ids;
}

// As its script says, with what the player has lost for good.
BattleEndPayload ScriptedPayload(const BattleScript& script, const TeamEnd& own) {
  BattleEndPayload payload = script.payload;
  // Both teams need an entry, even where the script names fewer.
  payload.team_end_payloads.resize(2);
  if (script.context.card_death.value_or(false)) payload.defeated_characters = FallenOf(own);
  return payload;
}

// Campaigns have other prizes, and the rest is practice.
bool PaysSkulls(GameMode mode) {
  return mode == GameMode::War || mode == GameMode::Ranked || mode == GameMode::Tamsic;
}

// In these modes the id of the stake is that of a season, under which the trophies are looked up
// and booked.
bool IsForTrophies(const Stake& stake) {
  return stake.mode == GameMode::Ranked || stake.mode == GameMode::Tamsic;
}

BattleSide SideOf(const Player& player, BattleDeck deck, const Stake& stake, bool plays_by_itself) {
  TeamData data = {.player_id = player.id,
                   .name = DisplayNameOf(player),
                   .customisations = player.profile.customisation,
                   .show_turn_banner = true,
                   .show_deploying_banner = true,
                   .show_deploying_hand = true};
  // The faction is read from the deck here, before the deck is moved into the side below. A player
  // without a save for the season shows 0 trophies.
  if (IsForTrophies(stake)) {
    data.faction = FactionOf(deck);
    const auto save = SeasonSaveOf(player, stake.id);
    data.trophy_count = save ? save->faction_trophy_count.ValueOr(data.faction, 0) : 0;
  }
  return {std::move(data), std::move(deck), plays_by_itself};
}

// Needs at least one extra in the state. The result refers to the player kept there and is no
// copy.
const Player& AnyExtra(const State& state, Random& random) {
  std::vector<const Player*> extras;
  for (const auto& [id, player] : state.players) {
    if (player.is_extra) extras.push_back(&player);
  }
  return *random.Pick(extras);
}

// A skull for each kill, and for a victory a pack, if there is room for it.
void GiveSpoils(const Call& call, bool has_won, int bodyguards, bool pays_skulls, TeamEndPayload& payload) {
  Player& player = call.Me();
  ReceiveBattleRewardsEvent spoils;
  // The beaten warlord counts as one more: a victory over three bodyguards brings 4, a defeat with
  // two of them killed brings 2.
  const int skulls = bodyguards + has_won;
  // Every battle counts for the pass that is running, so a closed one has rewards in it when it opens.
  if (HasPassInSight(player)) spoils.battlepass_xp_awarded = AddPassPoints(call, skulls);
  spoils.warlords_killed = has_won;
  spoils.bodyguards_killed = bodyguards;
  player.profile.value_trackers[bodyguards_killed] += bodyguards;
  if (pays_skulls) {
    // The event, the payload and the wallet must all get the same number, or the client would show
    // a balance that the state does not have.
    payload.awarded_currency = spoils.awarded_currency = {{CurrencyIds::kills, skulls}};
    player.profile.wallet[CurrencyIds::kills] += skulls;
  }
  const int wins = player.profile.value_trackers[battles_won] += has_won;
  // An empty pack id marks a free slot. If there is none, the victory brings no pack, but still
  // counts towards the next better one.
  if (PackSlot* const slot = With(player.packs, &PackSlot::pack_id, ""); slot && has_won) {
    // The victory just won is already counted. The twentieth is tested first, as it is also a
    // fifth: 20 gives the royal pack, 5, 10 and 15 the war pack. Up to the third victory the
    // recruit pack goes before all of these.
    const char* const ordinary = wins % 20 == 0  ? World::royal_pack
                                 : wins % 5 == 0 ? World::war_pack
                                                 : World::supply_pack;
    *slot = {wins <= recruit_battles ? World::recruit_pack : ordinary, player.profile.rank};
    const int index = static_cast<int>(slot - player.packs.data());
    spoils.awarded_items[slot->pack_id] = {slot->pack_id, 1, index};
    payload.inventory_items[slot->pack_id] = {1, index};
  }
  // Comes before the experience, so that the client sees the spoils ahead of any rise in rank. The
  // pack above likewise keeps the rank held before that rise.
  Announce(player, spoils);
  // The tutorial counts the experience of its objectives, which lead to the shop.
  if (HasShop(player)) GainExperience(player, has_won ? experience_for_victory : experience_for_defeat);
}

void GiveTrophies(const Call& call, const Stake& stake, Faction faction, bool has_won, TeamEndPayload& payload) {
  const LiveEvent* const season = call.events->live_events.Find(stake.id);
  // Without the season there is nothing to book trophies on, and the payload names no change.
  if (!season) return;
  const TrophiesAwardedEvent change =
      AddTrophies(call, *season, faction, has_won ? trophies_for_victory : trophies_for_defeat);
  Announce(call.Me(), change);
  call.Me().profile.value_trackers[ranked_battles_won] += has_won;
  // The client is told the change that AddTrophies reports, not the amount asked for.
  payload.trophy_delta = change.trophy_delta;
  payload.trophy_faction = faction;
}

void AdvanceCampaign(const Call& call, const Stake& stake, bool has_won, const std::vector<std::string>& defeated,
                     TeamEndPayload& payload) {
  const std::optional<Contest> contest = ContestWith(call, stake.id);
  if (!contest) return;
  Player& player = call.Me();
  LiveEventCampaignSaveData& save = player.runs[stake.id].save;
  payload.campaign_score_delta = has_won ? AddVictory(call, *contest) : 0;
  // Fallen cards add up over the whole run, and a victory does not bring them back.
  save.defeated_characters.insert(save.defeated_characters.end(), defeated.begin(), defeated.end());
  // Defeats are counted only where the campaign sets a limit to them.
  save.num_strikes += !has_won && contest->campaign.max_strikes > 0;
  player.profile.value_trackers[campaign_battles_won] += has_won;
}

// The first generation of the protocol has no place for it.
bool CanTellDeadline(const Call& call) {
  return call.surroundings.options.battle_generation != Generation::First;
}

BattlePort PortOf(const Call& call) {
  const Generation generation = call.surroundings.options.battle_generation;
  return {generation, call.surroundings.battle_port(generation)};
}

// In the chat of the clan for which they fought, if it was for one: once, though there are two matches.
void TellResult(Call& call, const Match& match, int winning_team) {
  ClanHall* const hall = call.state.clans.Find(match.stake.id);
  const Match* const opposite = call.state.MatchWith(match.battle.opponent_token);
  // Whichever side is settled second finds a payload on the opposite match and stays silent. A
  // stake that names no clan is not told anywhere.
  if (!hall || (opposite && opposite->payload)) return;
  PvPResultMessageContents result = {.winning_team_index = winning_team};
  for (const BattleSide& side : match.battle.setup.sides)
    result.players.push_back(NamePlateOf(call, side.player.player_id));
  Say(call, *hall, match.battle.setup.sides[0].player.player_id, ToJson(result));
}

}  // namespace

FindMatchResponse MakeMatch(Call& call, const MatchTerms& terms) {
  const Player& me = call.Me();
  // The same calls bring the same battle, so that a test can count on it.
  Random random(static_cast<std::uint64_t>(++call.state.last_number));
  const BattleDeck own = DeckFor(me, terms.deck), opposing = OpposingDeck(me, own, terms.deck, random);
  // The opponent lends name and looks only. The deck comes from OpposingDeck even when a certain
  // player is named.
  const Player& opponent =
      terms.opponent_id.empty() ? AnyExtra(call.state, random) : call.PlayerWith(terms.opponent_id);

  BattleSetup setup = {call.state.last_number,
                       {SideOf(me, own, terms.stake, false), SideOf(opponent, opposing, terms.stake, true)},
                       terms.modifiers,
                       terms.is_timed ? std::optional(turn_seconds) : std::nullopt,
                       call.surroundings.options.time->Now()};  // by the clock of the battle server
  // The opponent is the second side until the swap below, so all that concerns him has to be set
  // before it.
  if (terms.is_boss) {
    TeamData& boss = setup.sides[1].player;
    boss.name = World::Card(opposing.front().id).Name(call.language);
    boss.custom_title = "Boss";  // in both languages
  }
  setup.card_death = terms.deck.rules.player && terms.deck.rules.player->card_death;
  setup.pays_skulls = PaysSkulls(terms.stake.mode);
  // A scripted battle is never made easier, not even for a recruit.
  setup.sides[1].goes_easy = IsRecruit(me) && !terms.script;
  if (terms.script) setup.Follow(*terms.script);
  // Done after the script is followed, so that no time limit stays for a client that cannot be
  // told of it.
  if (!CanTellDeadline(call)) setup.turn_seconds.reset();
  // Sides go by team number, so a player on team 1 must stand second in the setup.
  if (terms.team == 1) std::swap(setup.sides[0], setup.sides[1]);

  // One match is kept for each player, so a new one takes the place of the last.
  return DirectionsTo(
      call.state.matches[me.id] = {NewGuid(), PortOf(call), terms.stake, {std::move(setup), terms.team}});
}

void MakeDuel(Call& call, const Stake& stake, const Duelist& host, const Duelist& guest) {
  BattleSetup setup = {++call.state.last_number,
                       {},
                       World::FriendlyBattles().gameplay_modifiers,
                       CanTellDeadline(call) ? turn_seconds : untold_turn_seconds,
                       call.surroundings.options.time->Now()};
  setup.pays_skulls = PaysSkulls(stake.mode);
  // The order matters: the host becomes team 0 and the guest team 1, as the matches below say.
  for (const auto& [player_id, deck] : {host, guest}) {
    const Player& player = call.PlayerWith(player_id);
    setup.sides.push_back(SideOf(player, DeckFor(player, deck), stake, false));
  }
  const BattlePort port = PortOf(call);
  const std::string host_token = NewGuid(), guest_token = NewGuid();
  // Each match carries the other's token, by which TellResult finds the opposite side. Both hold a
  // copy of the same setup, so their sides and number agree.
  call.state.matches[host.player_id] = {host_token, port, stake, {setup, 0, {}, guest_token}};
  call.state.matches[guest.player_id] = {guest_token, port, stake, {setup, 1, {}, host_token}};
}

FindMatchResponse DirectionsTo(const Match& match) {
  // The client is sent to its own machine, with the port that was noted when the match was made.
  return {.server = "127.0.0.1",
          .version = "2.0",
          .join_token = match.token,
          .grpc_port = match.port.number,
          .grpc_insecure = true,
          .team_index = match.battle.team};
}

// Not when it is searched for: the answer may be lost, and the next search finds another.
void Begin(const Call& call, const Match& match) {
  // A battle with moves or a payload has been charged already, so coming back to it costs nothing.
  if (!match.battle.moves.empty() || match.payload) return;
  const std::optional<Contest> contest = ContestWith(call, match.stake.id);
  if (!contest) return;
  CampaignRun& run = call.Me().runs[contest->id];
  // Energy regained up to now has to be credited before the battle takes its share, which never
  // leaves less than 0.
  Recharge(call, *contest, run);
  run.save.current_energy = std::max(run.save.current_energy - contest->campaign.energy_per_battle, 0);
  run.save.has_played_battle = true;
  ++call.Me().profile.value_trackers[campaign_battles_played];
}

BattleEndPayload Settle(Call& call, const Match& match, const BattleEndState& end) {
  Player& me = call.Me();
  const Stake& stake = match.stake;
  const int team = match.battle.team;
  const bool has_won = end.winning_team == team;
  BattleEndPayload payload = {std::vector<TeamEndPayload>(2)};
  // Checked first: a scripted battle answers with the payload of its script and brings no spoils,
  // experience or trophies.
  if (const auto& script = match.battle.setup.script) return ScriptedPayload(*script, end.teams[team]);
  if (stake.mode == GameMode::FriendlyPvP) TellResult(call, match, end.winning_team);
  if (stake.mode == GameMode::FriendlyPvP || stake.mode == GameMode::Training) return payload;

  const std::vector<CardEnd>& enemies = end.teams[1 - team].cards;
  std::vector<std::string>& warlords = me.profile.warlords_fought;
  // Each warlord is noted once, whether the battle was won or lost. The first enemy card is the
  // warlord.
  if (std::ranges::count(warlords, enemies.front().id) == 0) warlords.push_back(enemies.front().id);
  if (stake.mode == GameMode::TrainingCage) {
    // Only ever set, so a later defeat does not take back a battle that was won.
    if (has_won) me.profile.training_cages.cage_results[stake.id].battles_won.at(stake.index) = true;
    return payload;
  }

  TeamEndPayload& own = payload.team_end_payloads[team];
  // Who has won has beaten all of them, also those that still stand.
  const auto is_beaten = [&](const CardEnd& enemy) { return has_won || enemy.dead; };
  // Counting starts behind the warlord. Of three bodyguards with one dead, a victory counts 3 and
  // a defeat 1.
  const int bodyguards = static_cast<int>(std::count_if(enemies.begin() + 1, enemies.end(), is_beaten));
  const BattleDeck& deck = match.battle.setup.sides[team].deck;
  GiveSpoils(call, has_won, bodyguards, PaysSkulls(stake.mode), own);
  // Spoils come first, so the rank reached through this very battle already counts. A victory over
  // three bodyguards scores 10 * 3 + 20 = 50.
  if (me.profile.rank >= World::Cards().consts.campaigns_unlock_rank)
    AddMissionScore(call, deck, 10 * bodyguards + 20 * has_won);
  if (IsForTrophies(stake)) GiveTrophies(call, stake, FactionOf(deck), has_won, own);
  // Must be filled before the campaign advances, as that adds these cards to the losses of the
  // run.
  if (match.battle.setup.card_death) payload.defeated_characters = FallenOf(end.teams[team]);
  if (stake.mode == GameMode::Campaign) AdvanceCampaign(call, stake, has_won, payload.defeated_characters, own);
  return payload;
}

}  // namespace OrvikGames::Tamsic::Server
