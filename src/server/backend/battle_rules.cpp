/*
 * Turns requests for a battle into the terms of a match. Each rule that starts one checks whether
 * the player may fight, gathers stake, deck, modifiers or script, and returns what MakeMatch
 * answers to them. Training cages keep their progress in the player's profile: battles_won opens
 * the next battle and allows a claim, and prizes_claimed stops a second one. AddBattleRules ties
 * the rules to their paths, whose open segments arrive in call.ids.
 */
#include <algorithm>

#include "api/records/matchmaking.h"
#include "foundation/types/constants.h"
#include "server/world/events.h"

#include "contests.h"
#include "duels.h"
#include "loot.h"
#include "matches.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

FindMatchResponse FindMatch(Call& call, const FindMatchRequest& request) {
  if (request.deck_name == DeckType::friendly_pvp) return MakeMatch(call, FriendlyTerms(request.deck_name));
  return MakeMatch(call, {.deck = {request.deck_name}});
}

// The names given out here as ids are what FindMockBattle looks up again.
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
  // MakeMatch gets a pointer to this local, which is good only until the function returns.
  std::optional<BattleScript> script;
  if (!request.match_config.empty()) script = BattleScript::Parse(request.match_config);
  return MakeMatch(call,
                   {.stake = {GameMode::Training}, .deck = {request.deck_name}, .script = script ? &*script : nullptr});
}

// The id in the path may name a live event with a season or a contest; an event without a season
// goes on to FindContest.
FindMatchResponse StartEventBattle(Call& call, const std::optional<ExplorationRequest>& stage) {
  const LiveEvent* const event = call.events->live_events.Find(call.ids[0]);
  if (event && event->season) {
    Require(PhaseOf(call, *event) == Phase::Running && call.Me().live_events.Contains(event->id), "event_not_active");
    const Season& season = *event->season;
    // The modifiers are those of the first arena, so a season needs at least one.
    return MakeMatch(call, {.stake = {season.is_tamsic ? GameMode::Tamsic : GameMode::Ranked, event->id},
                            .deck = {event->id, season.decks.value_or(DecksConfig())},
                            .modifiers = season.arenas.front().gameplay_modifiers,
                            .is_timed = true});
  }
  const Contest contest = FindContest(call, call.ids[0], stage);
  const LiveEventCampaignSaveData& save = Join(call, contest).save;
  // A maximum of 0 means no limit. With a maximum of 3, a player with 2 strikes may still fight
  // and one with 3 is refused.
  Require(contest.campaign.max_strikes == 0 || save.num_strikes < contest.campaign.max_strikes, "too_many_strikes");
  Require(save.current_energy >= contest.campaign.energy_per_battle, "insufficient_energy");
  const MatchmakingConfig& matchmaking = *contest.campaign.matchmaking;
  // A level without a curated deck gives null, and the battle is then no boss battle.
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

// Refers to the world's cage and to the player's own results, so a change to result is a change to
// his profile.
struct CageBattle {
  const TrainingCage& cage;
  const int index;
  const TrainingCageBattle& battle;
  TrainingCageResult& result;
};

CageBattle NamedCageBattle(Call& call) {
  const TrainingCage& cage = Found(World::TrainingCages().training_cages.Find(call.ids[0]), "cage_not_found");
  // The cage is looked up first, so an unknown id is refused before the profile is touched.
  TrainingCageResult& result = call.Me().profile.training_cages.cage_results[call.ids[0]];
  // One flag for each battle of the cage: earlier flags stay and added ones start unset, so an
  // index that fits the battles fits both lists too.
  result.battles_won.resize(cage.battles.size());
  result.prizes_claimed.resize(cage.battles.size());
  return {cage, call.Number(1), Found(At(cage.battles, call.Number(1)), "cage_not_found"), result};
}

FindMatchResponse StartCageBattle(Call& call) {
  const auto [cage, index, battle, result] = NamedCageBattle(call);
  // Battle 0 is open from the start; battle 3 needs battles_won[2]. Testing for 0 first keeps the
  // index from falling to -1.
  Require(index == 0 || result.battles_won[index - 1], "battle_locked");
  call.Me().profile.training_cages.last_faction_played = cage.faction;
  return MakeMatch(call, {.stake = {GameMode::TrainingCage, call.ids[0], index},
                          .deck = {CageDeckId(call.ids[0], index), battle.decks.value_or(DecksConfig())}});
}

void ClaimCagePrize(Call& call) {
  const auto [cage, index, battle, result] = NamedCageBattle(call);
  Require(result.battles_won[index] && !result.prizes_claimed[index], "nothing_to_claim");
  // Marked before the prize is handed out, so that a repeated claim finds nothing left.
  result.prizes_claimed[index] = true;
  // A battle without a reward adds an empty one, and its experience is still gained.
  Loot(call).Add(battle.reward.value_or(Reward())).Announce();
  GainExperience(call.Me(), battle.xp_reward);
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
  // The open segments are the cage's id and the battle's index, in this order, as NamedCageBattle
  // reads them.
  routes.Add("POST /training-cages/v1/*/*", &StartCageBattle);
  routes.Add("POST /training-cages/v1/claim/*/*", &ClaimCagePrize);
}

}  // namespace OrvikGames::Tamsic::Server
