#include "contests.h"

#include <algorithm>

#include "server/world/cards.h"
#include "server/world/events.h"

#include "loot.h"

namespace OrvikGames::Tamsic::Server {
namespace {

using std::chrono::seconds;

const OrderedMap<std::string, LiveEvent>& Events() {
  return World::LiveEvents().live_events;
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
  const Player& me = call.Me();
  if (call.FromNow(event.start_time_offset) > 0) return false;
  if (PhaseOf(call, event) != Phase::Ended) return true;
  const bool took_part =
      me.live_events.Contains(event.id) ||
      std::ranges::any_of(ContestsOf(event), [&](const Contest& contest) { return me.runs.Contains(contest.id); });
  return took_part && !me.Has("dismissed", event.id);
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

Contest FindContest(std::string_view id, const std::optional<ExplorationRequest>& stage) {
  for (const auto& [event_id, event] : Events()) {
    const std::vector<Contest> contests = ContestsOf(event);
    if (const Contest* const named = With(
            contests, [](const Contest& contest) { return contest.id; }, id))
      return *named;
    if (event_id == id && stage) return Found(At(contests, stage->stage_index), "event_not_found");
  }
  throw Refusal{"event_not_found", {}, 404};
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
  for (const auto& [id, event] : Events()) {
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

std::optional<LiveEventSeasonSaveData> RankedSaveOf(const Player& player) {
  const LiveEventSaveData* const save = player.live_events.Find(World::ranked_season);
  return save ? save->season : std::nullopt;
}

void UnlockPassTracks(Player& player, std::string_view item_id) {
  std::optional<LiveEventBattlepassSaveData>& save = player.live_events[World::running_pass].battlepass;
  if (!save) save.emplace();
  for (const BattlepassRewardTrack& track : Events().Find(World::running_pass)->battlepass->reward_tracks) {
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
