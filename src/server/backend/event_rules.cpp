/*
 * Answers the requests about live events: listing, entering, dismissing and claiming. Lists are
 * made of copies, in which the places of prizes and the times are fitted to the caller, while the
 * world's own events stay as they are for PhaseOf and the other rules. Requests about one event
 * mostly find it through NamedEvent, which refuses whatever is not listed for the player. Claims
 * note in the player's save what has been taken, gather the rewards in a Loot and then announce
 * it; a claim that brings nothing is refused.
 */
#include <algorithm>

#include "foundation/types/constants.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/store.h"

#include "contests.h"
#include "loot.h"
#include "passes.h"
#include "routes.h"
#include "seasons.h"

namespace OrvikGames::Tamsic::Server {
namespace {

constexpr int coins_of_a_treasury_tier = 250;

using Stage = std::optional<ExplorationRequest>;

// Changes the times in place, so it may run just once on each copy. Afterwards they no longer suit
// PhaseOf, which expects them as the world has them.
void CountFromNow(const Call& call, LiveEventTimes& times) {
  for (int* offset : {&times.start_time_offset, &times.end_time_offset, &times.active_start_time_offset,
                      &times.active_end_time_offset}) {
    *offset = call.FromNow(*offset);
  }
}

// The more players there are, the more places have a share in the lower prizes. Whoever reads this counts already, so
// that nothing changes when he joins.
void SetPlaces(const Call& call, LiveEvent& event) {
  const auto count_players = [&](const std::string& board) {
    const std::vector<Standing> standings = PlayerStandings(call, board);
    // With nine others on the board and the caller not among them, the count is ten, and it is
    // still ten after he has joined.
    return standings.size() + (With(standings, &Standing::id, call.player_id) ? 0 : 1);
  };
  const auto set = [&](auto& ranking, const std::string& board) {
    using Ranking = std::remove_cvref_t<decltype(*ranking)>;
    // Puts a new ranking behind the pointer instead of altering the old one, which a copy of the
    // event shares with its original.
    if (ranking) ranking = std::make_shared<Ranking>(WithPlaces(*ranking, count_players(board)));
  };
  set(event.campaign, event.id);
  set(event.season, event.id);
  if (!event.exploration) return;
  // Each stage has a board of its own, under its own id.
  for (ExplorationStage& stage : event.exploration->stages) set(stage.campaign, stage.id);
}

// What runs or can be claimed comes before what is announced, and last what can only be dismissed: screens keep to the
// order of the list, and on a phone only the first ones are in sight.
int GroupInList(const Call& call, const LiveEvent& event) {
  if (PhaseOf(call, event) == Phase::Coming) return 1;
  // Asks for end_time_offset and not for the phase: an event whose phase is Ended stays in the
  // first group as long as that time is still ahead.
  return call.FromNow(event.end_time_offset) > 0 ? 0 : 2;
}

template <class Accepts>
LiveEventsResponse EventsThat(const Call& call, Accepts accepts) {
  std::vector<const LiveEvent*> events;
  for (const auto& [id, event] : call.events->live_events) {
    if (accepts(event)) events.push_back(&event);
  }
  // Sorted while the times are still those of the world, which GroupInList needs. The sort is
  // stable, so that events of one group keep their order.
  std::ranges::stable_sort(events, {}, [&](const LiveEvent* event) { return GroupInList(call, *event); });
  LiveEventsResponse response = {.victory_points = World::Scorings(call.language)};
  for (const LiveEvent* const original : events) {
    // The reference leads to the copy inside the response, so what follows changes the answer and
    // not the world's event.
    LiveEvent& event = response.live_events[original->id] = World::InLanguage(call.language, *original);
    SetPlaces(call, event);
    CountFromNow(call, event);
    if (!event.exploration) continue;
    // Stages carry times of their own, which the event's do not cover.
    for (ExplorationStage& stage : event.exploration->stages) CountFromNow(call, stage);
  }
  return response;
}

LiveEventsResponse GetEvents(Call& call) {
  return EventsThat(call, [&](const LiveEvent& event) { return IsListed(call, event); });
}

LiveEventsResponse GetFutureEvents(Call& call) {
  // Does not ask IsListed, so events that have not been announced yet are included.
  return EventsThat(call, [&](const LiveEvent& event) { return call.FromNow(event.start_time_offset) > 0; });
}

const LiveEvent& NamedEvent(const Call& call) {
  const LiveEvent* const event = call.events->live_events.Find(call.ids[0]);
  // An event that exists but is not listed for this player gets the same error as one that does
  // not exist.
  return Found(event && IsListed(call, *event) ? event : nullptr, "event_not_found");
}

void SeeEvents(Call& call, const LiveEventMarkAsSeenRequest& request) {
  for (const std::string& id : request.event_ids) call.Me().Mark("seen", id);
}

void DismissEvent(Call& call) {
  Require(PhaseOf(call, NamedEvent(call)) == Phase::Ended, "event_still_active");
  // ClaimSeasonEnd sets the same mark once a season has been paid out.
  call.Me().Mark("dismissed", call.ids[0]);
}

void Enter(Call& call, const Stage& stage) {
  const LiveEvent& event = NamedEvent(call);
  // Whatever is no season is left to Join, which also takes the price and begins the deck. Its
  // result is not needed here.
  if (!event.season) return void(Join(call, FindContest(call, event.id, stage)));
  const CardDataConstants& consts = World::Cards().consts;
  Require(PhaseOf(call, event) == Phase::Running, "event_not_active");
  Require(call.Me().profile.rank >= (event.season->is_tamsic ? consts.tamsic_unlock_rank : consts.seasons_unlock_rank),
          "rank_too_low");
  // Creates the entry if there is none, so it comes after the checks: a refused player is left
  // without one.
  std::optional<LiveEventSeasonSaveData>& save = call.Me().live_events[event.id].season;
  // Entering again changes nothing, or else a second request would begin the season anew.
  if (save) return;
  save = BeginSeason(call, event);
  BeginDeck(call.Me(), event.id, event.season->decks);
}

void ResetStrikes(Call& call, const Stage& stage) {
  const Contest contest = FindContest(call, call.ids[0], stage);
  CampaignRun& run = Join(call, contest);
  // Asked before Pay, so that nobody pays for a reset that has nothing to reset.
  Require(run.save.num_strikes > 0, "no_strikes");
  Pay(call.Me(), contest.campaign.reset_price, contest.id);
  run.save.num_strikes = 0;
}

// Refuses a claim that has brought nothing.
void HandOver(Loot& loot) {
  // Compares with an untouched report. Claim cannot use this, since it fills several Loots of
  // which some may rightly stay empty.
  Require(loot.List() != AwardItemsEvent(), "nothing_to_claim");
  loot.Announce();
}

// All that have been reached; of an exploration, in all its stages unless one is named.
void ClaimMilestones(Call& call, const Stage& stage) {
  Loot loot(call);
  for (const Contest& contest :
       stage ? std::vector{FindContest(call, call.ids[0], stage)} : ContestsOf(NamedEvent(call))) {
    // Looks the run up instead of calling Join, which would begin one and charge for it.
    CampaignRun* const run = call.Me().runs.Find(contest.id);
    if (!run) continue;
    while (const MilestonePrize* const prize = ReachedMilestone(contest.campaign, run->save)) {
      loot.Add(*prize);
      // Moves ReachedMilestone on to the next prize; without it the loop would not end. With one
      // claimed and three reached, it runs twice and leaves the count at three.
      ++run->save.milestone_prizes_claimed;
    }
  }
  HandOver(loot);
}

// The prize of the band in which the position lies.
template <class Kind>
Reward PrizeFor(int position, const std::vector<Kind>& prizes, const LeaderboardPrize& otherwise = {}) {
  // The first band that covers the position wins, so the order of the prizes matters if bands
  // overlap. Outside all bands the fallback counts, which is an empty prize unless the caller
  // gives one.
  const auto band = std::ranges::find_if(prizes, [&](const Kind& prize) { return Covers(prize, position); });
  const LeaderboardPrize& prize = band == prizes.end() ? otherwise : *band;
  return {prize.type, prize.id, prize.count};
}

// Returns a copy, because a Contest merely refers to the event it was made from, and the
// translated event that ClaimCampaign passes need not outlive the call.
std::string TitleOf(const LiveEvent& event, std::string_view contest_id) {
  for (const Contest& contest : ContestsOf(event)) {
    if (contest.id == contest_id) return contest.campaign.title;
  }
  return "";
}

// For the clan for which the player has fought, if it is still there.
void ClaimForClan(const Call& call, const Contest& contest, Loot& loot, AwardItemsEvent& report) {
  const std::vector<Standing> clans = ClanStandings(call, contest);
  const Standing* const clan = With(clans, &Standing::id, ClanFor(call, contest, call.Me()));
  // The report then keeps the empty clan summary that ClaimCampaign has put there.
  if (!clan) return;
  const Campaign& campaign = contest.campaign;
  const Reward prize = PrizeFor(clan->position, campaign.clan_leaderboard_prizes, campaign.clan_default_prize);
  loot.Add(prize);
  report.clan_tournament_position = clan->position;
  report.clan_tournament_score = clan->score;
  report.clan_tournament_prize_summary = {prize};
}

void ClaimCampaign(Call& call, const Contest& contest, Loot& loot) {
  Player& me = call.Me();
  CampaignRun* const run = me.runs.Find(contest.id);
  const Campaign& campaign = contest.campaign;
  // The times are those of the contest, so a stage of an exploration can pay out while later ones
  // still run. This has to stand before the next line, or a claim that comes too early would use
  // up the prize.
  if (!run || campaign.hide_leaderboard || PhaseOf(call, contest.times) != Phase::Ended) return;
  // Sets the mark and reads the old one in a single step: the first claim finds false and goes on,
  // a repeated one stops here.
  if (std::exchange(run->save.prize_collected, true)) return;

  const std::vector<Standing> players = PlayerStandings(call, contest.id);
  // Relies on the standings holding everybody who has a run; there is no check for null.
  const Standing& own = *With(players, &Standing::id, me.id);
  // The player is among those counted, as in SetPlaces, so the bands match those that the list has
  // shown him.
  const Campaign placed = WithPlaces(campaign, players.size());
  const Reward prize = PrizeFor(own.position, placed.prizes, placed.default_prize);
  AwardItemsEvent& report = loot.Add(prize).List();
  report.live_event_type = LiveEventType::Campaign;
  report.tournament_id = contest.id;
  report.tournament_name = TitleOf(World::InLanguage(call.language, contest.event), contest.id);
  report.campaign_asset_id = campaign.asset_id;
  report.tournament_position = own.position;
  report.tournament_score = own.score;
  report.tournament_prize_summary = {prize};
  // Present but empty, unless ClaimForClan fills it.
  report.clan_tournament_prize_summary.emplace();
  report.has_clan_leaderboard = campaign.has_clan_leaderboard;
  if (campaign.has_clan_leaderboard) ClaimForClan(call, contest, loot, report);
}

void ClaimMissionTier(const Mission& mission, LiveEventMissionSaveData& save, Loot& loot) {
  if (save.last_tier_claimed >= save.current_tier) return;
  // Hands out one tier for each claim. With last_tier_claimed at 0 and current_tier at 2, the
  // first claim gives rewards[1], the second rewards[2], and a third returns above.
  const MissionRewardStage& tier = Found(At(mission.rewards, ++save.last_tier_claimed), "nothing_to_claim");
  loot.Add({tier.type, tier.id, tier.count});
}

// Those that have been reached, if they are asked for.
std::vector<Reward> TakeStageRewards(const Season& season, LiveEventSeasonSaveData& save,
                                     const ClaimSeasonArenaStageRequest& request) {
  std::vector<Reward> rewards;
  // A save may hold fewer flags than the season has arenas and stages. Growing the lists keeps
  // what is there and adds false, so that the indexing below stays in range.
  save.rewards_claimed.resize(season.arenas.size());
  for (int arena = 0; arena < std::ssize(season.arenas); ++arena) {
    const std::vector<SeasonArenaStage>& stages = season.arenas[arena].stages;
    std::vector<bool>& claimed = save.rewards_claimed[arena];
    claimed.resize(stages.size());
    for (int stage = 0; stage < std::ssize(stages); ++stage) {
      // The indices of the request are only compared, never used to index, so a stage that does
      // not exist matches nothing.
      const bool is_asked = request.claim_all_stages || (arena == request.arena_index && stage == request.stage_index);
      // Goes by trophy_total_max, whereas the arena at the end of the season is chosen by
      // total_trophy_count.
      if (!is_asked || claimed[stage] || save.trophy_total_max < stages[stage].unlock_value) continue;
      claimed[stage] = true;
      std::ranges::copy(stages[stage].unlock_rewards, std::back_inserter(rewards));
    }
  }
  return rewards;
}

// Whoever has won something several times reads it once, with all that there is of it.
std::vector<Reward> AddedUp(const std::vector<Reward>& rewards) {
  std::vector<Reward> sums;
  for (const Reward& reward : rewards) {
    const auto same =
        std::ranges::find_if(sums, [&](const Reward& sum) { return sum.type == reward.type && sum.id == reward.id; });
    if (same == sums.end()) {
      sums.push_back(reward);
    } else {
      same->count += reward.count;
    }
  }
  return sums;
}

// The same, with the names of packs, which look much alike.
std::vector<Reward> Summary(const Call& call, const std::vector<Reward>& rewards) {
  std::vector<Reward> summary = AddedUp(rewards);
  for (Reward& reward : summary) {
    const StoreItem* const pack = World::Store(call.language).store_items.Find(reward.id);
    // The type is asked as well, so that a reward of another kind with the id of a store item gets
    // no title from it.
    if (reward.type == RewardType::Pack && pack) reward.title = pack->display_name;
  }
  return summary;
}

// With that the season makes way for the next. Stages that were forgotten are not lost, since their screen is closed.
void ClaimSeasonEnd(Call& call, const LiveEvent& event, LiveEventSeasonSaveData& save, Loot& loot) {
  // Says nothing while the season still runs; Claim then answers that there is nothing to claim.
  if (PhaseOf(call, event) != Phase::Ended) return;
  const int trophies = save.total_trophy_count;
  // The last arena within reach wins, which takes them to be in rising order and at least one to
  // exist: with unlock values of 0, 100 and 300, a player with 250 trophies gets the second.
  const SeasonArena* arena = &event.season->arenas.front();
  for (const SeasonArena& candidate : event.season->arenas) {
    if (candidate.unlock_value <= trophies) arena = &candidate;
  }
  const std::vector<Standing> standings = PlayerStandings(call, event.id);
  AwardItemsEvent& report = loot.List();
  report.live_event_type = LiveEventType::Season;
  report.tournament_id = event.id;
  report.campaign_asset_id = arena->asset_id;
  report.trophy_count = trophies;
  report.tournament_position = With(standings, &Standing::id, call.player_id)->position;
  // Brings only stages without a flag, so those claimed during the season are not paid twice.
  std::vector<Reward> rewards = TakeStageRewards(*event.season, save, {.claim_all_stages = true});
  std::ranges::copy(arena->season_end_reward, std::back_inserter(rewards));
  rewards.push_back(
      PrizeFor(report.tournament_position, WithPlaces(*event.season, standings.size()).leaderboard_prizes));
  report.rewards = Summary(call, rewards);
  loot.Add(*report.rewards);
  call.Me().Mark("dismissed", event.id);
}

LiveEventsRewardClaimResponse Claim(Call& call, const std::optional<ClaimSeasonArenaStageRequest>& stages) {
  const LiveEvent& event = NamedEvent(call);
  // Success is measured by how many reports the player has gained, since the prizes are spread
  // over several Loots.
  const std::size_t told_before = call.Me().events.size();
  // Each stage of an exploration has a report of its own.
  for (const Contest& contest : ContestsOf(event)) {
    Loot prizes(call);
    ClaimCampaign(call, contest, prizes);
    prizes.Announce();
  }
  Loot loot(call);
  if (LiveEventSaveData* const save = call.Me().live_events.Find(event.id)) {
    if (event.mission && save->mission) ClaimMissionTier(*event.mission, *save->mission, loot);
    // Whether the request names stages decides between the two kinds of season claim: with them,
    // stage rewards are paid, and without them, the end of the season.
    if (event.season && save->season && stages)
      loot.Add(AddedUp(TakeStageRewards(*event.season, *save->season, *stages)));
    if (event.season && save->season && !stages) ClaimSeasonEnd(call, event, *save->season, loot);
  }
  loot.Announce();
  Require(call.Me().events.size() > told_before, "nothing_to_claim");
  return {};
}

void ClaimPass(Call& call, const ClaimBattlepassRequest& request) {
  // Not by NamedEvent, which would refuse a pass that is no longer listed before the next check
  // could let it go quietly.
  const LiveEvent* const ended = call.events->live_events.Find(call.ids[0]);
  // Whoever takes all that is left in a pass may come too late for it, and needs no more than the next one.
  if (ended && request.claim_all && PhaseOf(call, *ended) == Phase::Ended && !IsListed(call, *ended)) return;

  const LiveEvent& event = NamedEvent(call);
  const Battlepass& pass = Found(event.battlepass, "event_not_found");
  LiveEventBattlepassSaveData& save = PassSaveOf(call, event);
  Loot loot(call);
  for (const auto& [track, level, tier, reward] : PassRewardsFor(pass, save)) {
    const bool is_named =
        track.id == request.reward_track_id && level == request.level_index && tier == request.tier_index;
    // A named reward that PassRewardsFor does not offer matches nothing, and HandOver refuses the
    // claim unless the treasury brings something.
    if (!request.claim_all && !is_named) continue;
    save.prizes_collected[track.id][level].push_back(tier);
    loot.Add(reward);
  }
  if (request.claim_all || request.claim_treasury) {
    const int tiers = TreasuryTiersFor(pass, save);
    // Counted in tiers, not in coins: three open tiers raise this by 3 and bring 3 * 250 = 750
    // coins. With none, no reward is added, so that HandOver can still tell an empty claim.
    save.treasury_claimed += tiers;
    if (tiers > 0) loot.Add({RewardType::Currency, CurrencyIds::coins, tiers * coins_of_a_treasury_tier});
  }
  HandOver(loot);
}

}  // namespace

void AddEventRules(Routes& routes) {
  routes.Add("GET /live-events/v3/", &GetEvents);
  routes.Add("GET /live-events/v3/future", &GetFutureEvents);
  routes.Add("POST /live-events/v3/seen", &SeeEvents);
  // The star stands for the id of the event, which the handlers read from call.ids[0].
  routes.Add("POST /live-events/v3/*/enter", &Enter);
  routes.Add("POST /live-events/v3/*/dismiss", &DismissEvent);
  routes.Add("POST /live-events/v3/*/reset-strikes", &ResetStrikes);
  routes.Add("POST /live-events/v3/*/claim", &Claim);
  routes.Add("POST /live-events/v3/*/claim-milestone", &ClaimMilestones);
  routes.Add("POST /live-events/v3/*/claim-battlepass-rewards", &ClaimPass);
}

}  // namespace OrvikGames::Tamsic::Server
