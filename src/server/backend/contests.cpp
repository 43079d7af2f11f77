#include "contests.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "engine/text/format.h"
#include "engine/text/sha1.h"
#include "server/world/cards.h"
#include "server/world/events.h"

#include "loot.h"

namespace OrvikGames::Tamsic::Server {
namespace {

using std::chrono::seconds;

bool HasClaims(const Player& player, const Contest& contest) {
  const CampaignRun* const run = player.runs.Find(contest.id);
  return run && (!run->save.prize_collected || ReachedMilestone(contest.campaign, run->save));
}

bool HasClaims(const Player& player, const LiveEvent& event) {
  if (std::ranges::any_of(ContestsOf(event), [&](const Contest& contest) { return HasClaims(player, contest); }))
    return true;
  const LiveEventSaveData* const save = player.live_events.Find(event.id);
  // Seasons and passes are dismissed when all is claimed.
  return save && (!save->mission || save->mission->last_tier_claimed < save->mission->current_tier);
}

template <class Accepts>
const LiveEvent* RunningEvent(const Call& call, Accepts accepts) {
  for (const auto& [id, event] : call.events->live_events) {
    if (accepts(event) && PhaseOf(call, event) == Phase::Running) return &event;
  }
  return nullptr;
}

void Recharge(CampaignRun& run, const Campaign& campaign, Instant now) {
  int& energy = run.save.current_energy;
  const seconds per_point(campaign.energy_recharge_time);
  for (; energy < campaign.max_energy && run.energy_at + per_point <= now; ++energy)
    run.energy_at = run.energy_at + per_point;
  if (energy >= campaign.max_energy) run.energy_at = now;
}

LiveEventCampaignSaveData SaveDataOf(const Call& call, CampaignRun run, const Campaign& campaign) {
  Recharge(run, campaign, call.now);
  std::vector<int>& offsets = run.save.recharge_time_offsets.emplace();
  for (int point = 1; run.save.current_energy + point <= campaign.max_energy; ++point) {
    offsets.push_back(call.OffsetOf(run.energy_at + seconds(point * campaign.energy_recharge_time)));
  }
  return run.save;
}

}  // namespace

Phase PhaseOf(const Call& call, const LiveEventTimes& times) {
  if (call.FromNow(times.active_start_time_offset) > 0) return Phase::Coming;
  return call.FromNow(times.active_end_time_offset) > 0 ? Phase::Running : Phase::Ended;
}

bool IsListed(const Call& call, const LiveEvent& event) {
  if (call.FromNow(event.start_time_offset) > 0) return false;
  if (PhaseOf(call, event) != Phase::Ended) return true;
  return HasClaims(call.Me(), event) && !call.Me().Has("dismissed", event.id);
}

std::vector<Contest> ContestsOf(const LiveEvent& event) {
  std::vector<Contest> contests;
  if (event.campaign) contests.push_back({event.id, event, *event.campaign});
  if (event.exploration) {
    for (const ExplorationStage& stage : event.exploration->stages)
      contests.push_back({stage.id, stage, *stage.campaign});
  }
  return contests;
}

const MilestonePrize* ReachedMilestone(const Campaign& campaign, const LiveEventCampaignSaveData& save) {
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
  if (!event || !event->exploration) return Found(ContestWith(call, id), "event_not_found");
  const std::vector<Contest> stages = ContestsOf(*event);
  return Found(stage ? At(stages, stage->stage_index) : nullptr, "event_not_found");
}

CampaignRun& Join(Call& call, const Contest& contest) {
  Require(PhaseOf(call, contest.times) == Phase::Running, "event_not_active");
  Player& me = call.Me();
  const Campaign& campaign = contest.campaign;
  if (!me.runs.Contains(contest.id)) {
    Require(me.profile.rank >= World::Cards().consts.campaigns_unlock_rank, "rank_too_low");
    Pay(me, campaign.entry_cost, contest.id);
    // Energy gathers from the start of the event, not from the player's.
    me.runs[contest.id] = {{.current_energy = campaign.starting_energy.value_or(campaign.max_energy)},
                           call.now + seconds(call.FromNow(contest.times.active_start_time_offset))};
  }
  CampaignRun& run = me.runs[contest.id];
  Recharge(run, campaign, call.now);
  return run;
}

OrderedMap<std::string, LiveEventSaveData> SaveDataOf(const Call& call, const Player& player) {
  OrderedMap<std::string, LiveEventSaveData> saves = player.live_events;
  for (const auto& [id, event] : call.events->live_events) {
    for (const Contest& contest : ContestsOf(event)) {
      const CampaignRun* const run = player.runs.Find(contest.id);
      if (!run) continue;
      const LiveEventCampaignSaveData save = SaveDataOf(call, *run, contest.campaign);
      saves[contest.id].campaign = save;
      if (!event.exploration) continue;
      // Screens look for a stage under its own id, but it belongs to its exploration too.
      auto& exploration = saves[id].exploration;
      (exploration ? *exploration : exploration.emplace()).stages[contest.id] = save;
    }
    if (player.Has("seen", id)) saves[id].seen = true;
  }
  return saves;
}

void ForgetOldEvents(const Call& call, Player& player) {
  const auto is_old = [&](std::string_view id) {
    return World::IsEventId(id) && !call.events->live_events.Contains(id) && !ContestWith(call, id);
  };
  const auto clean = [&](auto& map) {
    for (std::size_t i = map.size(); i-- > 0;) {
      if (const std::string id = map.begin()[i].GetKey(); is_old(id)) map.Erase(id);
    }
  };
  clean(player.runs);
  clean(player.live_events);
  clean(player.profile.decks);
  clean(player.profile.saved_decks);
  std::erase_if(player.marks, [&](std::string_view mark) { return is_old(mark.substr(mark.find(' ') + 1)); });
}

LiveEventSeasonSaveData WithTrophies(int total) {
  return {
      total,
      total,
      {{Faction::Aurelan, total - total / 3 - total / 6}, {Faction::Vigilar, total / 3}, {Faction::Kessai, total / 6}}};
}

int TrophyScore(const Season& season, const OrderedMap<Faction, int>& by_faction) {
  std::vector<int> counts;
  for (const auto& [faction, count] : by_faction) counts.push_back(count);
  std::ranges::sort(counts, std::greater());
  counts.resize(season.contributing_faction_count);
  return std::accumulate(counts.begin(), counts.end(), 0);
}

int ScoreOfExtra(const Player& extra, std::string_view board, int unit) {
  const int luck = Sha1(Format("{0} {1}", extra.id, board)).front();
  return unit * (1 + extra.profile.rank * luck / 255);
}

std::optional<LiveEventSeasonSaveData> SeasonSaveOf(const Player& player, std::string_view season_id) {
  if (const LiveEventSaveData* const save = player.live_events.Find(season_id)) return save->season;
  return player.is_extra ? std::optional(WithTrophies(ScoreOfExtra(player, season_id, 50))) : std::nullopt;
}

std::optional<LiveEventSeasonSaveData> RankedSaveOf(const Call& call, const Player& player) {
  const LiveEvent* const season =
      RunningEvent(call, [](const LiveEvent& event) { return event.season && !event.season->is_tamsic; });
  return season ? SeasonSaveOf(player, season->id) : std::nullopt;
}

const LiveEvent* RunningPass(const Call& call) {
  return RunningEvent(call, [](const LiveEvent& event) { return event.battlepass != nullptr; });
}

void UnlockPassTracks(const Call& call, std::string_view item_id) {
  const LiveEvent& pass = Found(RunningPass(call), "event_not_found");
  std::optional<LiveEventBattlepassSaveData>& save = call.Me().live_events[pass.id].battlepass;
  if (!save) save.emplace();
  for (const BattlepassRewardTrack& track : pass.battlepass->reward_tracks) {
    // No track opens levels of its own, so the moment does not matter.
    if (track.unlock_pack == item_id) save->tracks_unlocked_offsets[track.id] = 0;
  }
}

const Character* WarlordOf(const Player& player, std::string_view deck_id) {
  const ProfileDecks* const tabs = player.profile.decks.Find(deck_id);
  const Deck* const deck = tabs ? At(tabs->decks, tabs->current_deck_tab) : nullptr;
  const Shared<const Character>* const card = deck ? World::Cards().characters.Find(deck->warlord) : nullptr;
  return card ? card->get() : nullptr;
}

}  // namespace OrvikGames::Tamsic::Server
