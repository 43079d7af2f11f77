#include <algorithm>

#include "server/world/events.h"

#include "clans.h"
#include "duels.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

constexpr Duration invitation_life = 60s;
// An extra of the clan takes up an invitation that has been open for so long, unless another player could do it.
constexpr Duration extras_hesitation = 10s;

DeckTerms TermsFor(const std::string& deck_id) {
  return {deck_id, World::FriendlyBattles().decks.value_or(DecksConfig())};
}

// Whoever has left the clan, or was sent away, invites nobody there any more.
bool IsHostThere(const Call& call, const OpenBattle& battle) {
  return battle.clan_id.empty() || call.PlayerWith(battle.host).IsIn(battle.clan_id);
}

Shared<OpenBattle> BattleWith(const Call& call, const std::string& id) {
  const auto entry = call.surroundings.open_battles.find(id);
  return entry == call.surroundings.open_battles.end() ? nullptr : entry->second.lock();
}

// An invitation to the clan is a line of its chat, and has its id. Null for any other.
ChatLine* LineOf(const Call& call, const std::string& clan_id, const std::string& id) {
  ClanHall* const hall = call.state.clans.Find(clan_id);
  return hall ? With(hall->chat, &ChatLine::id, id) : nullptr;
}

const Player* ExtraFor(const Call& call, const OpenBattle& battle) {
  const std::vector<const Player*> members = call.state.MembersOf(battle.clan_id);
  const auto may_come = [&](const Player* member) {
    const Match* const match = call.state.matches.Find(member->id);
    const bool is_fighting = match && !match->payload;
    return member->id != battle.host && IsThere(call, *member) && !is_fighting;
  };
  const auto* const extra = With(members, &Player::is_extra, true);
  return extra && std::ranges::none_of(members, may_come) ? *extra : nullptr;
}

FindMatchResponse FightExtra(Call& call, const std::string& clan_id, const std::string& extra,
                             const std::string& deck_id, int team) {
  MatchTerms terms = FriendlyTerms(deck_id);
  terms.stake.id = clan_id;
  terms.opponent_id = extra;
  terms.team = team;
  return MakeMatch(call, terms);
}

// Whatever the player still invites to.
void Withdraw(const Call& call) {
  for (const auto& [id, entry] : call.surroundings.open_battles) {
    const Shared<OpenBattle> battle = entry.lock();
    if (!battle || battle->host != call.player_id || !battle->IsOpen(call.now)) continue;
    battle->is_cancelled = true;
    if (ChatLine* const line = LineOf(call, battle->clan_id, id)) DeleteLine(call, *line, call.player_id);
  }
}

FindMatchResponse TakeUpFromExtra(Call& call, const FindMatchRequest& request) {
  const std::string& clan_id = Found(call.Me().membership, "match_not_found").clan_id;
  ChatLine& line = Found(LineOf(call, clan_id, request.war_id), "match_not_found");
  Require(line.open_until > call.now && !line.deleted_at && call.PlayerWith(line.author).is_extra, "match_not_found");
  DeleteLine(call, line, call.player_id);
  return FightExtra(call, clan_id, line.author, request.deck_name, 1);
}

FindMatchResponse TakeUpFrom(OpenBattle& battle, Call& call, const FindMatchRequest& request) {
  const Player &me = call.Me(), &host = call.PlayerWith(battle.host);
  const bool is_invited =
      host.id != me.id && (battle.clan_id.empty() || me.IsIn(battle.clan_id)) && IsHostThere(call, battle);
  Require(is_invited && battle.IsOpen(call.now), "match_not_found");
  const bool are_clanmates = me.membership && host.IsIn(me.membership->clan_id);
  MakeDuel(call, {GameMode::FriendlyPvP, are_clanmates ? me.membership->clan_id : ""},
           {host.id, TermsFor(battle.deck_id)}, {me.id, TermsFor(request.deck_name)});
  if (ChatLine* const line = LineOf(call, battle.clan_id, request.war_id)) DeleteLine(call, *line, me.id);
  battle.host_token = call.state.matches[host.id].token;
  return DirectionsTo(call.state.matches[me.id]);
}

// The one to which this invitation has led the player already. Null if there is none.
const Match* MatchFrom(const Call& call, const std::string& id) {
  const auto& membership = call.Me().membership;
  const ChatLine* const line = membership ? LineOf(call, membership->clan_id, id) : nullptr;
  const bool is_his = line && line->author != call.player_id && line->deleted_by == call.player_id;
  const Match* const match = is_his ? call.state.matches.Find(call.player_id) : nullptr;
  return match && match->stake.mode == GameMode::FriendlyPvP && !match->payload ? match : nullptr;
}

FindMatchResponse TakeUp(Call& call, const FindMatchRequest& request) {
  // A client that has not heard the answer asks again.
  if (const Match* const match = MatchFrom(call, request.war_id)) return DirectionsTo(*match);
  const Shared<OpenBattle> battle = BattleWith(call, request.war_id);
  FindMatchResponse match = battle ? TakeUpFrom(*battle, call, request) : TakeUpFromExtra(call, request);
  // Nobody can fight in two places.
  Withdraw(call);
  return match;
}

// That of a clanmate who waits for the same, so that neither can take up the other's. Empty if there is none.
std::string InvitationBeside(const Call& call, const OpenBattle& battle) {
  const auto& battles = call.surroundings.open_battles;
  const auto is_it = [&](const auto& entry) {
    const Shared<OpenBattle> other = entry.second.lock();
    const bool is_beside = other && other->host != battle.host && other->clan_id == battle.clan_id;
    return is_beside && other->IsOpen(call.now) && IsHostThere(call, *other);
  };
  const auto found = battle.clan_id.empty() ? battles.end() : std::ranges::find_if(battles, is_it);
  return found == battles.end() ? "" : found->first;
}

std::optional<Json> AnswerHost(Call& call, const std::string& id, const OpenBattle& battle) {
  if (!battle.host_token.empty())
    return ToJson(DirectionsTo(Found(call.state.MatchWith(battle.host_token), "match_not_found")));
  Require(IsHostThere(call, battle), "match_not_found");
  Require(call.now < battle.open_until, "invitation_unanswered");
  const bool is_old = battle.IsOpen(call.now) && call.now >= battle.since + extras_hesitation;
  const std::string rival = is_old ? InvitationBeside(call, battle) : "";
  if (!rival.empty()) return ToJson(TakeUp(call, {.deck_name = battle.deck_id, .war_id = rival}));
  if (const Player* const extra = is_old ? ExtraFor(call, battle) : nullptr) {
    DeleteLine(call, Found(LineOf(call, battle.clan_id, id), "match_not_found"), extra->id);
    return ToJson(FightExtra(call, battle.clan_id, extra->id, battle.deck_id, 0));
  }
  // None when it was cancelled, either: the client hangs up by itself then, and an error would be shown.
  return std::nullopt;
}

// When the host hangs up, the answer that he waits for goes, and the battle with it.
Later Invite(Call& call, const FindMatchRequest& request) {
  // Not only when somebody has come.
  DeckFor(call.Me(), TermsFor(request.deck_name));
  ClanHall* const hall = request.war_id.empty() ? &MyClan(call) : nullptr;
  const Shared<OpenBattle> rival = BattleWith(call, request.war_id);
  Require(!rival || rival->host == call.player_id || !rival->IsOpen(call.now), "match_not_found");
  Withdraw(call);
  // Then a friendly match can only be one that came of this invitation.
  const Match* const match = call.state.matches.Find(call.player_id);
  if (match && match->stake.mode == GameMode::FriendlyPvP) call.state.matches.Erase(call.player_id);

  const std::string id = hall ? InviteToBattle(call, *hall, call.player_id, invitation_life) : request.war_id;
  const auto battle = std::make_shared<OpenBattle>(OpenBattle{
      call.player_id, request.deck_name, hall ? hall->clan.clan_id : "", call.now, call.now + invitation_life});
  std::erase_if(call.surroundings.open_battles, [](const auto& entry) { return entry.second.expired(); });
  call.surroundings.open_battles[id] = battle;
  return [id, battle](Call& call) { return AnswerHost(call, id, *battle); };
}

void CancelInvitation(Call& call) {
  const Match* const match = call.state.matches.Find(call.player_id);
  // The other player is on his way, and would sit there alone.
  const bool is_taken_up = match && match->stake.mode == GameMode::FriendlyPvP && !match->payload;
  Require(!is_taken_up, "invitation_taken_up");
  Withdraw(call);
}

}  // namespace

MatchTerms FriendlyTerms(const std::string& deck_id) {
  return {.stake = {GameMode::FriendlyPvP},
          .deck = TermsFor(deck_id),
          .modifiers = World::FriendlyBattles().gameplay_modifiers,
          .is_timed = true};
}

std::vector<ChatLine*> LapsedInvitations(const Call& call) {
  const auto has_lapsed = [&](const std::string& clan_id, const ChatLine& line) {
    if (!line.open_until || line.deleted_at) return false;
    const Player* const author = call.state.players.Find(line.author);
    const bool is_there = author && author->IsIn(clan_id) && (author->is_extra || BattleWith(call, line.id));
    return !is_there || *line.open_until <= call.now;
  };
  std::vector<ChatLine*> lines;
  for (auto& [id, hall] : call.state.clans) {
    for (ChatLine& line : hall.chat) {
      if (has_lapsed(id, line)) lines.push_back(&line);
    }
  }
  return lines;
}

void AddDuelRules(Routes& routes) {
  routes.Add("GET /data/v1/friendly-pvp-config", &World::FriendlyBattles);
  routes.Add("POST /matchmaking/v1/pvp/create-match", &Invite);
  routes.Add("POST /matchmaking/v1/pvp/join-match", &TakeUp);
  routes.Add("POST /matchmaking/v1/pvp/cancel-match", &CancelInvitation);
}

}  // namespace OrvikGames::Tamsic::Server
