#include <algorithm>

#include "api/records/matchmaking.h"
#include "foundation/types/constants.h"
#include "server/world/events.h"

#include "clans.h"
#include "contests.h"
#include "loot.h"
#include "matches.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

constexpr Duration invitation_life = 60s;
// An extra of the clan takes up an invitation that has been open for so long.
constexpr Duration extras_hesitation = 10s;

void RequireDeck(const Call& call, std::string_view deck_id) {
  Require(WarlordOf(call.Me(), deck_id) != nullptr, "invalid_deck");
}

// Each of the two has a battle of their own, against the server under the other's name. By default that is one of the
// extras.
FindMatchResponse FriendlyMatch(Call& call, const std::string& deck_id, const std::string& opponent_id = {},
                                int team = 0) {
  return MakeMatch(call, {.stake = {GameMode::FriendlyPvP},
                          .deck = {deck_id, World::FriendlyBattles().decks.value_or(DecksConfig())},
                          .is_timed = true,
                          .team = team,
                          .opponent_id = opponent_id});
}

FindMatchResponse FindMatch(Call& call, const FindMatchRequest& request) {
  if (request.deck_name == DeckType::friendly_pvp) return FriendlyMatch(call, request.deck_name);
  return MakeMatch(call, {.deck = {request.deck_name}});
}

MockBattleTemplatesResponse GetMockBattleTemplates(Call&) {
  MockBattleTemplatesResponse response;
  std::ranges::transform(BattleScripts(), std::back_inserter(response.template_ids), &BattleScript::name);
  return response;
}

FindMatchResponse FindMockBattle(Call& call, const FindMockBattleRequest& request) {
  const BattleScript& script =
      Found(With(BattleScripts(), &BattleScript::name, request.mock_battle_template_id), "match_not_found");
  return MakeMatch(call, {.stake = {GameMode::Training}, .deck = {request.deck_name}, .script = &script});
}

// An ordinary battle for nothing, or by a script of the player's own.
FindMatchResponse FindTrainingMatch(Call& call, const FindTrainingMatchRequest& request) {
  std::optional<BattleScript> script;
  if (!request.match_config.empty()) script = BattleScript::Parse(request.match_config);
  return MakeMatch(call,
                   {.stake = {GameMode::Training}, .deck = {request.deck_name}, .script = script ? &*script : nullptr});
}

FindMatchResponse StartEventBattle(Call& call, const std::optional<ExplorationRequest>& stage) {
  const LiveEvent* const event = call.events->live_events.Find(call.ids[0]);
  if (event && event->season) {
    Require(PhaseOf(call, *event) == Phase::Running && call.Me().live_events.Contains(event->id), "event_not_active");
    const Season& season = *event->season;
    return MakeMatch(call, {.stake = {season.is_tamsic ? GameMode::Tamsic : GameMode::Ranked, event->id},
                            .deck = {event->id, season.decks.value_or(DecksConfig())},
                            .modifiers = season.arenas.front().gameplay_modifiers,
                            .is_timed = true});
  }
  const Contest contest = FindContest(call, call.ids[0], stage);
  const LiveEventCampaignSaveData& save = Join(call, contest).save;
  Require(contest.campaign.max_strikes == 0 || save.num_strikes < contest.campaign.max_strikes, "too_many_strikes");
  Require(save.current_energy >= contest.campaign.energy_per_battle, "insufficient_energy");
  const MatchmakingConfig& matchmaking = *contest.campaign.matchmaking;
  const auto* const curated = With(matchmaking.curated_decks, &CuratedDeck::level, save.difficulty_level);
  return MakeMatch(call, {.stake = {GameMode::Campaign, contest.id},
                          .deck = {contest.id, contest.campaign.decks.value_or(DecksConfig()), save.difficulty_level,
                                   save.defeated_characters},
                          .modifiers = contest.campaign.gameplay_modifiers,
                          .is_timed = matchmaking.type == CampaignMatchmakingType::syncPvP,
                          .is_boss = curated && curated->is_boss});
}

const TrainingCagesResponse& GetTrainingCages(Call& call) {
  return World::TrainingCages(call.language);
}

struct CageBattle {
  const TrainingCage& cage;
  const int index;
  const TrainingCageBattle& battle;
  TrainingCageResult& result;
};

CageBattle NamedCageBattle(Call& call) {
  const TrainingCage& cage = Found(World::TrainingCages().training_cages.Find(call.ids[0]), "cage_not_found");
  TrainingCageResult& result = call.Me().profile.training_cages.cage_results[call.ids[0]];
  result.battles_won.resize(cage.battles.size());
  result.prizes_claimed.resize(cage.battles.size());
  return {cage, call.Number(1), Found(At(cage.battles, call.Number(1)), "cage_not_found"), result};
}

FindMatchResponse StartCageBattle(Call& call) {
  const auto [cage, index, battle, result] = NamedCageBattle(call);
  Require(index == 0 || result.battles_won[index - 1], "battle_locked");
  call.Me().profile.training_cages.last_faction_played = cage.faction;
  return MakeMatch(call, {.stake = {GameMode::TrainingCage, call.ids[0], index},
                          .deck = {CageDeckId(call.ids[0], index), battle.decks.value_or(DecksConfig())}});
}

void ClaimCagePrize(Call& call) {
  const auto [cage, index, battle, result] = NamedCageBattle(call);
  Require(result.battles_won[index] && !result.prizes_claimed[index], "nothing_to_claim");
  result.prizes_claimed[index] = true;
  Loot(call).Add(battle.reward.value_or(Reward())).Announce();
  GainExperience(call.Me(), battle.xp_reward);
}

// An invitation to the clan is a line of the chat, and has its id. Whoever deletes it, other than its author, has taken
// it up.
bool IsOpen(const Call& call, const ChatLine& line) {
  return line.open_until > call.now && !line.deleted_at;
}

void CancelInvitations(Call& call) {
  std::erase_if(call.surroundings.open_battles, [&](const auto& entry) {
    const Shared<OpenBattle> battle = entry.second.lock();
    if (battle && battle->host == call.player_id) battle->open_until = call.now;
    return !battle || battle->host == call.player_id;
  });
  if (!call.Me().membership) return;
  for (ChatLine& line : MyClan(call).chat) {
    if (line.author == call.player_id && IsOpen(call, line)) DeleteLine(call, line, call.player_id);
  }
}

// For anybody who knows the id. When the host hangs up, the answer that he waited for goes, and the battle with it.
Later AwaitGuest(Call& call, const FindMatchRequest& request) {
  std::weak_ptr<OpenBattle>& entry = call.surroundings.open_battles[request.war_id];
  Require(entry.expired(), "match_not_found");
  const auto battle = std::make_shared<OpenBattle>(call.player_id, call.now + invitation_life);
  entry = battle;
  return [battle, deck_id = request.deck_name](Call& call) -> std::optional<Json> {
    if (!battle->guest.empty()) return ToJson(FriendlyMatch(call, deck_id, battle->guest, 0));
    Require(battle->open_until > call.now, "match_not_found");
    return std::nullopt;
  };
}

Later Invite(Call& call, const FindMatchRequest& request) {
  RequireDeck(call, request.deck_name);
  CancelInvitations(call);
  if (!request.war_id.empty()) return AwaitGuest(call, request);
  const std::string id = InviteToBattle(call, MyClan(call), call.player_id, invitation_life);

  const Instant answer_at = call.now + extras_hesitation;
  return [id, answer_at, deck_id = request.deck_name](Call& call) -> std::optional<Json> {
    ClanHall& hall = MyClan(call);
    ChatLine& line = Found(With(hall.chat, &ChatLine::id, id), "match_not_found");
    if (IsOpen(call, line) && call.now >= answer_at) {
      const std::vector<const Player*> members = call.state.MembersOf(hall.clan.clan_id);
      if (const auto* const extra = With(members, &Player::is_extra, true)) DeleteLine(call, line, (*extra)->id);
    }
    if (line.deleted_at && line.deleted_by != line.author)
      return ToJson(FriendlyMatch(call, deck_id, line.deleted_by, 0));
    // Also when it was cancelled: the client hangs up by itself then, and an error would be shown.
    Require(line.open_until > call.now, "match_not_found");
    return std::nullopt;
  };
}

FindMatchResponse TakeUpInvitation(Call& call, const FindMatchRequest& request) {
  const auto open = call.surroundings.open_battles.find(request.war_id);
  if (const auto battle = open != call.surroundings.open_battles.end() ? open->second.lock() : nullptr) {
    Require(battle->guest.empty() && battle->open_until > call.now && battle->host != call.player_id,
            "match_not_found");
    FindMatchResponse match = FriendlyMatch(call, request.deck_name, battle->host, 1);
    battle->guest = call.player_id;
    return match;
  }
  Require(call.Me().membership.has_value(), "match_not_found");
  ChatLine& line = Found(With(MyClan(call).chat, &ChatLine::id, request.war_id), "match_not_found");
  Require(IsOpen(call, line) && line.author != call.player_id, "match_not_found");
  DeleteLine(call, line, call.player_id);
  return FriendlyMatch(call, request.deck_name, line.author, 1);
}

}  // namespace

void AddBattleRules(Routes& routes) {
  routes.Add("POST /matchmaking/v1/find-match", &FindMatch);
  routes.Add("POST /matchmaking/v1/find-training-match", &FindTrainingMatch);
  routes.Add("POST /matchmaking/v1/find-mock-battle", &FindMockBattle);
  routes.Add("GET /data/v1/mock-battle-templates", &GetMockBattleTemplates);
  routes.Acknowledge("POST /matchmaking/v1/me/cancelled-battle");
  routes.Add("POST /live-events/v3/*", &StartEventBattle);

  routes.Add("GET /training-cages/v1/", &GetTrainingCages);
  routes.Add("POST /training-cages/v1/*/*", &StartCageBattle);
  routes.Add("POST /training-cages/v1/claim/*/*", &ClaimCagePrize);

  routes.Add("GET /data/v1/friendly-pvp-config", &World::FriendlyBattles);
  routes.Add("POST /matchmaking/v1/pvp/create-match", &Invite);
  routes.Add("POST /matchmaking/v1/pvp/join-match", &TakeUpInvitation);
  routes.Add("POST /matchmaking/v1/pvp/cancel-match", &CancelInvitations);
}

}  // namespace OrvikGames::Tamsic::Server
