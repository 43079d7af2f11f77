/*
 * Works out which contests run on a day, and what each player has in them: energy, wins, points
 * and prizes to claim. The day's events are taken from the world and then shortened by what the
 * state has ended early. ContestsOf turns an event into contests, one for its campaign and one for
 * each stage of its exploration, and runs are kept under the ids of these. Energy is not counted
 * by a timer but caught up from energy_at when needed. Joining is what creates a run with its
 * energy and its fee paid, so it has to come before a victory is added.
 */
#include "contests.h"

#include <algorithm>

#include "engine/text/format.h"
#include "engine/text/sha1.h"
#include "server/world/cards.h"
#include "server/world/events.h"

#include "loot.h"
#include "passes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

using std::chrono::seconds;

constexpr Duration full_day = 24h;

// What never started has ended too.
void EndAt(int end, LiveEventTimes& times) {
  // Times only ever move forward to an earlier moment. With an end of 700, an event active from
  // 500 to 900 ends at 700, and one due to start at 800 gets 700 for both, which PhaseOf takes as
  // ended.
  times.active_end_time_offset = std::min(times.active_end_time_offset, end);
  times.active_start_time_offset = std::min(times.active_start_time_offset, end);
}

template <class Change>
void ChangeTimes(LiveEvent& event, Change change) {
  // Stages have times of their own, and would go on if only those of the event were changed.
  change(event);
  if (!event.exploration) return;
  for (ExplorationStage& stage : event.exploration->stages) change(stage);
}

bool HasClaims(const Player& player, const Contest& contest) {
  const CampaignRun* const run = player.runs.Find(contest.id);
  if (!run) return false;
  // A contest that hides its leaderboard has no such prize, so only its milestones can keep it
  // listed.
  const bool has_prize = !contest.campaign.hide_leaderboard && !run->save.prize_collected;
  return has_prize || ReachedMilestone(contest.campaign, run->save);
}

bool HasClaims(const Battlepass& pass, const LiveEventBattlepassSaveData& save) {
  return !PassRewardsFor(pass, save).empty() || TreasuryTiersFor(pass, save) > 0;
}

bool HasClaims(const Player& player, const LiveEvent& event) {
  if (std::ranges::any_of(ContestsOf(event), [&](const Contest& contest) { return HasClaims(player, contest); }))
    return true;
  const LiveEventSaveData* const save = player.live_events.Find(event.id);
  if (!save) return false;
  // An event with a pass is judged by the pass alone and doesn't reach the tiers of a mission.
  if (event.battlepass) return save->battlepass && HasClaims(*event.battlepass, *save->battlepass);
  // Seasons are dismissed when all is claimed.
  return !save->mission || save->mission->last_tier_claimed < save->mission->current_tier;
}

bool IsDaily(const Campaign& campaign) {
  return campaign.energy_recharge_method == World::daily_energy;
}

// Of the latest full day since the event has begun.
Instant MorningOf(const Call& call, const Contest& contest) {
  const Instant start = call.MomentOf(contest.event.active_start_time_offset);
  // The division leaves whole days. If the event began on Monday at 6:00 and it is Wednesday 9:00,
  // 51 hours make 2 days, which gives Wednesday 6:00.
  return start + (call.now - start) / full_day * full_day;
}

void RechargeDaily(const Call& call, const Contest& contest, CampaignRun& run) {
  // Energy that was filled since this morning isn't filled again, however often it is spent that
  // day.
  if (run.energy_at >= MorningOf(call, contest)) return;
  // Energy above the maximum is kept: 7 with a maximum of 5 stays 7.
  run.save.current_energy = std::max(run.save.current_energy, contest.campaign.max_energy);
  run.energy_at = call.now;
}

// One offset for each missing point of energy. Where it comes back daily, the last day brings no more.
std::vector<int> RechargeTimes(const Call& call, const Contest& contest, const CampaignRun& run) {
  const Campaign& campaign = contest.campaign;
  const int missing = std::max(campaign.max_energy - run.save.current_energy, 0);
  if (IsDaily(campaign)) {
    const Instant next = MorningOf(call, contest) + full_day;
    const bool is_last_day = next >= call.MomentOf(contest.times.active_end_time_offset);
    // All points come back at the same moment, so 3 missing ones give the same offset three times.
    return std::vector<int>(is_last_day ? 0 : missing, call.OffsetOf(next));
  }
  std::vector<int> offsets;
  // With 2 of 5 points and 600 seconds for each, the offsets lie 600, 1200 and 1800 seconds after
  // energy_at. This counts on Recharge having been called before, or some could lie in the past.
  for (int point = 1; point <= missing; ++point)
    offsets.push_back(call.OffsetOf(run.energy_at + seconds(point * campaign.energy_recharge_time)));
  return offsets;
}

// The run is a copy, so showing it to the player leaves the stored one as it was.
LiveEventCampaignSaveData SaveDataOf(const Call& call, const Contest& contest, CampaignRun run) {
  Recharge(call, contest, run);
  run.save.recharge_time_offsets = RechargeTimes(call, contest, run);
  return run.save;
}

// Once the last milestone of the stage before has been reached.
bool IsOpen(const Player& player, const Contest& contest) {
  if (!contest.stage_before) return true;
  const CampaignRun* const run = player.runs.Find(contest.stage_before->id);
  const auto& milestones = contest.stage_before->campaign->milestone_prizes;
  // The last entry counts as the highest, so the list must be sorted by wins. A stage before
  // without milestones locks nothing.
  return !milestones || milestones->empty() || (run && run->save.num_wins >= milestones->back().wins_required);
}

// With a campaign's first victory, its opponents begin to grow. Against other players, there are no levels to climb.
bool IsClimbed(const Campaign& campaign) {
  return campaign.matchmaking && !campaign.matchmaking->curated_decks.empty();
}

int PointsAt(const Call& call, const Campaign& campaign, int difficulty) {
  const VictoryPoints& scorings = call.events->victory_points;
  const std::string& scoring =
      campaign.scoring_template.empty() ? scorings.default_scoring_template : campaign.scoring_template;
  int points = 0;
  for (const VictoryPoint& value : scorings.client_scoring.ValueOr(scoring, {}).values) {
    // The last value that is not above the difficulty wins, so the list must ascend. With 10
    // points from level 0 and 20 from level 3, level 4 gives 20.
    if (value.difficulty_level <= difficulty) points = value.points;
  }
  return points;
}

void Advance(LiveEventMissionSaveData& save, const Mission& mission, const BattleDeck& deck, int points) {
  const auto is_favoured = [&](const CardOverride& card) {
    // Only the first keyword of the mission counts.
    return std::ranges::count(World::Card(card.id).keywords, mission.score_modifier_keywords.at(0)) > 0;
  };
  const auto favoured = static_cast<float>(std::ranges::count_if(deck, is_favoured));
  // With 20 points, a boost of 0.25 and two favoured cards, the score grows by 20 * 1.5 = 30.
  // Fractions are dropped.
  save.current_score += static_cast<int>(static_cast<float>(points) * (1 + mission.score_modifier_boost * favoured));
  // Tier -1 stands before the first reward, so the search begins at index 0. One battle can pass
  // several tiers: with targets of 50 and 100, going from 40 to 105 leads from -1 to 1.
  while (const MissionRewardStage* const next = At(mission.rewards, save.current_tier + 1)) {
    if (next->target > save.current_score) break;
    ++save.current_tier;
  }
}

}  // namespace

LiveEventsResponse EventsOn(int day_number, const State& state) {
  LiveEventsResponse events = World::LiveEvents(day_number);
  const auto offset_of = [&](Instant moment) {
    return static_cast<int>(std::chrono::floor<seconds>(moment - state.founded_at).count());
  };
  for (const auto& [id, moment] : state.ended_early) {
    // Ids that are not among the events of this day are skipped.
    if (LiveEvent* const event = events.live_events.Find(id))
      ChangeTimes(*event, [&](LiveEventTimes& times) { EndAt(offset_of(moment), times); });
  }
  for (const auto& [id, moment] : state.expired_early) {
    if (LiveEvent* const event = events.live_events.Find(id))
      ChangeTimes(*event, [&](LiveEventTimes& times) {
        // Only the time until which the event is shown changes here. PhaseOf doesn't look at it.
        times.end_time_offset = std::min(times.end_time_offset, offset_of(moment));
      });
  }
  return events;
}

Phase PhaseOf(const Call& call, const LiveEventTimes& times) {
  // The start belongs to the running phase and the end doesn't: at 0 seconds from the start it
  // runs, at 0 from the end it is over.
  if (call.FromNow(times.active_start_time_offset) > 0) return Phase::Coming;
  return call.FromNow(times.active_end_time_offset) > 0 ? Phase::Running : Phase::Ended;
}

bool IsListed(const Call& call, const LiveEvent& event) {
  // This is when it is first shown, which may be before it can be played, so a coming event can be
  // listed.
  if (call.FromNow(event.start_time_offset) > 0) return false;
  if (PhaseOf(call, event) != Phase::Ended) return true;
  // No screen dismisses an exploration, so it goes by itself.
  if (event.exploration && call.FromNow(event.end_time_offset) <= 0) return false;
  return HasClaims(call.Me(), event) && !call.Me().Has("dismissed", event.id);
}

// The contests of an exploration point to the stage before them inside the event, so they must not
// outlive it.
std::vector<Contest> ContestsOf(const LiveEvent& event) {
  std::vector<Contest> contests;
  if (event.campaign) contests.push_back({event.id, event, *event.campaign, event});
  if (!event.exploration) return contests;
  const ExplorationStage* before = nullptr;
  for (const ExplorationStage& stage : event.exploration->stages) {
    contests.push_back(
        {stage.id, stage, *stage.campaign, event, stage.requires_previous_stage_completion ? before : nullptr});
    // Set for each stage, even one that requires nothing, since the next may require this one.
    before = &stage;
  }
  return contests;
}

const MilestonePrize* ReachedMilestone(const Campaign& campaign, const LiveEventCampaignSaveData& save) {
  // The number of prizes claimed is the index of the next, so they are claimed in order. With one
  // claimed and the second at 6 wins, 5 wins give null.
  const MilestonePrize* const next =
      campaign.milestone_prizes ? At(*campaign.milestone_prizes, save.milestone_prizes_claimed) : nullptr;
  return next && next->wins_required <= save.num_wins ? next : nullptr;
}

std::optional<Contest> ContestWith(const Call& call, std::string_view id) {
  for (const auto& [event_id, event] : call.events->live_events) {
    for (const Contest& contest : ContestsOf(event)) {
      if (contest.id == id) return contest;
    }
  }
  return std::nullopt;
}

Contest FindContest(const Call& call, std::string_view id, const std::optional<ExplorationRequest>& stage) {
  const LiveEvent* const event = call.events->live_events.Find(id);
  // An id of a stage or a campaign is enough by itself, and the index is then ignored. The id of
  // an exploration needs the index, and is refused without it.
  if (!event || !event->exploration) return Found(ContestWith(call, id), "event_not_found");
  const std::vector<Contest> stages = ContestsOf(*event);
  return Found(stage ? At(stages, stage->stage_index) : nullptr, "event_not_found");
}

CampaignRun& Join(Call& call, const Contest& contest) {
  Require(PhaseOf(call, contest.times) == Phase::Running, "event_not_active");
  Player& me = call.Me();
  const Campaign& campaign = contest.campaign;
  // Only the first time are rank, stage and fee looked at. Joining again costs nothing.
  if (!me.runs.Contains(contest.id)) {
    Require(me.profile.rank >= World::Cards().consts.campaigns_unlock_rank, "rank_too_low");
    Require(IsOpen(me, contest), "stage_locked");
    Pay(me, campaign.entry_cost, contest.id);
    // Energy gathers from the start of the event, not from the player's.
    me.runs[contest.id] = {{.current_energy = campaign.starting_energy.value_or(campaign.max_energy)},
                           call.MomentOf(contest.event.active_start_time_offset)};
  }
  BeginDeck(me, contest.id, campaign.decks);
  CampaignRun& run = me.runs[contest.id];
  // A latecomer gets what has gathered so far. Starting with 1 of 5 points at 600 seconds each,
  // one who joins 1500 seconds into the event has 3.
  Recharge(call, contest, run);
  return run;
}

void BeginMissingDecks(const Call& call) {
  for (const auto& [id, run] : call.Me().runs) {
    if (const std::optional<Contest> contest = ContestWith(call, id)) BeginDeck(call.Me(), id, contest->campaign.decks);
  }
}

void Recharge(const Call& call, const Contest& contest, CampaignRun& run) {
  const Campaign& campaign = contest.campaign;
  if (IsDaily(campaign)) return RechargeDaily(call, contest, run);
  int& energy = run.save.current_energy;
  const seconds per_point(campaign.energy_recharge_time);
  // The time moves on by whole points, so that what has begun of the next is not lost: after 1500
  // seconds, two points are added and 300 seconds still count.
  for (; energy < campaign.max_energy && run.energy_at + per_point <= call.now; ++energy)
    run.energy_at = run.energy_at + per_point;
  // While energy is full no time is saved up, so a point spent later takes its full time to
  // return.
  if (energy >= campaign.max_energy) run.energy_at = call.now;
}

int AddVictory(const Call& call, const Contest& contest) {
  LiveEventCampaignSaveData& save = call.Me().runs[contest.id].save;
  // Read before the level goes up, as ScoreOf relies on it: the first victory counts at level 0,
  // the second at level 1.
  const int points = PointsAt(call, contest.campaign, save.difficulty_level);
  ++save.num_wins;
  save.difficulty_level += IsClimbed(contest.campaign);
  return points;
}

// Adds up the victories again from their number alone. Three wins in a climbed campaign count at
// levels 0, 1 and 2, elsewhere three times at level 0.
int ScoreOf(const Call& call, const Contest& contest, const CampaignRun& run) {
  int score = 0;
  for (int wins = 0; wins < run.save.num_wins; ++wins)
    score += PointsAt(call, contest.campaign, IsClimbed(contest.campaign) ? wins : 0);
  return score;
}

void AddMissionScore(const Call& call, const BattleDeck& deck, int points) {
  for (const auto& [id, event] : call.events->live_events) {
    if (!event.mission || PhaseOf(call, event) != Phase::Running) continue;
    std::optional<LiveEventMissionSaveData>& save = call.Me().live_events[id].mission;
    // Both at -1 mean that no tier is reached and none is claimed, so HasClaims finds nothing yet.
    if (!save) save = {.current_tier = -1, .last_tier_claimed = -1};
    Advance(*save, *event.mission, deck, points);
  }
}

OrderedMap<std::string, LiveEventSaveData> SaveDataOf(const Call& call, const Player& player) {
  OrderedMap<std::string, LiveEventSaveData> saves = player.live_events;
  for (const auto& [id, event] : call.events->live_events) {
    for (const Contest& contest : ContestsOf(event)) {
      // Contests the player never joined get no entry.
      const CampaignRun* const run = player.runs.Find(contest.id);
      if (!run) continue;
      const LiveEventCampaignSaveData save = SaveDataOf(call, contest, *run);
      saves[contest.id].campaign = save;
      if (!event.exploration) continue;
      // Screens look for a stage under its own id, but it belongs to its exploration too.
      auto& exploration = saves[id].exploration;
      (exploration ? *exploration : exploration.emplace()).stages[contest.id] = save;
    }
    // This can add an entry for an event in which the player has done nothing else.
    if (player.Has("seen", id)) saves[id].seen = true;
  }
  return saves;
}

void ForgetOldEvents(const Call& call, Player& player) {
  const auto is_old = [&](std::string_view id) {
    // Decks for wars and friendly battles are kept, as their ids are not those of events. The last
    // test spares the stages of explorations, which are not in the map by their own id.
    return World::IsEventId(id) && !call.events->live_events.Contains(id) && !ContestWith(call, id);
  };
  const auto clean = [&](auto& map) {
    // Goes from the back, since erasing an entry moves those behind it.
    for (std::size_t i = map.size(); i-- > 0;) {
      // The key is copied, as Erase would otherwise be given a reference into the entry it
      // removes.
      if (const std::string id = map.begin()[i].GetKey(); is_old(id)) map.Erase(id);
    }
  };
  clean(player.runs);
  clean(player.live_events);
  clean(player.profile.decks);
  clean(player.profile.saved_decks);
  // The id follows the first space of a mark. Without a space, find gives npos, and adding 1 wraps
  // to 0, so the whole mark is taken.
  std::erase_if(player.marks, [&](std::string_view mark) { return is_old(mark.substr(mark.find(' ') + 1)); });
}

int ScoreOfExtra(const Player& extra, std::string_view board, int unit) {
  // The hash depends only on the extra and the board, so the luck stays the same whenever it is
  // asked for.
  const int luck = Sha1(Format("{0} {1}", extra.id, board)).front();
  // Multiplying comes before the division, which would otherwise give 0 for nearly any luck. With
  // a unit of 20, rank 10 and luck 128, 1280 / 255 is 5 and the score 120. The 1 keeps it from
  // falling below one unit.
  return unit * (1 + extra.profile.rank * luck / 255);
}

}  // namespace OrvikGames::Tamsic::Server
