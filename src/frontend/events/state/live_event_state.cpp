/*
 * Keeps the live events fresh and offers them, and what the player has done in them, as streams.
 * Regained focus, a moment that has come or a changed switch asks for new lists, whose answers are
 * stored in the repository. The rest listens to the repository: responses become lists, and the
 * lists yield the current and next seasons and the battlepass. Save data, unseen campaigns and the
 * wait for energy are drawn from the profile.
 */
#include "frontend/events/state/live_event_state.h"

#include <algorithm>

#include "api/i_live_events_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "api/records/leaderboards.h"
#include "api/records/player_profile.h"
#include "engine/device/lifecycle.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/look_until.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/element_at.h"
#include "foundation/types/init_flags.h"
#include "game/state/game_state_repository.h"

#include "same_moments.h"

namespace OrvikGames::Tamsic {
namespace {

using Profile = Shared<const PlayerProfile>;

// Moments come in whole seconds. Whoever asked a moment too early would be told the same once more, and then no other.
constexpr Duration margin = 1s;
// For energy that should have come back already.
constexpr Duration pause_before_next_try = 10s;
// Places on boards and offers of packs only complete what is shown.
constexpr Duration patience_with_details = 10s;

Observable<bool> IsEnabled(IConfigService& config, std::string_view path) {
  // Distinct drops a configuration that comes again with the same value, so listeners are not set
  // off for nothing.
  return config.GetConfig<FeatureConfiguration>(path) | Map(&FeatureConfiguration::is_enabled) | Distinct();
}

bool IsRankedSeason(const LiveEvent& event) {
  return event.season && !event.season->is_tamsic;
}

bool IsTamsicSeason(const LiveEvent& event) {
  return event.season && event.season->is_tamsic;
}

bool IsBattlepass(const LiveEvent& event) {
  return event.battlepass != nullptr;
}

// Those that have not changed keep their objects.
LiveEventList ListOf(const LiveEventsResponse& response, const LiveEventList& before) {
  LiveEventList events;
  for (const auto& [id, event] : response.live_events) {
    const auto is_same = [&](const Shared<const LiveEvent>& known) {
      return known->id == event.id && AreSame(*known, event);
    };
    // The id alone is not enough: a changed event has to become a new object, because listeners
    // further on tell by the pointer whether anything has changed.
    const auto known = std::ranges::find_if(before, is_same);
    events.push_back(known != before.end() ? *known : std::make_shared<const LiveEvent>(event));
  }
  return events;
}

std::vector<std::string> UnseenCampaigns(const LiveEventsResponse& response, const Profile& profile, Instant now) {
  std::vector<std::string> ids;
  for (const auto& [id, event] : response.live_events) {
    const LiveEventSaveData* const save = profile->live_events.Find(event.id);
    // An event without any save data counts as unseen too.
    const bool is_seen = save && save->seen;
    if (event.campaign && event.active_start_time < now && !is_seen) ids.push_back(event.id);
  }
  return ids;
}

// The next of these moments. The greatest instant if all are over.
Instant NextOf(const LiveEventsResponse& response, Instant LiveEventTimes::*moment, Instant now) {
  Instant next = Instant::Greatest();
  for (const auto& [id, event] : response.live_events) {
    // Only later moments count, so one that has just been reached is not found again. With moments
    // at 10, 20 and 30 and the time at 20, the result is 30.
    if (event.*moment > now) next = std::min(next, event.*moment);
  }
  return next;
}

// The greatest instant if none is missing.
Instant NextEnergy(const PlayerProfile& profile) {
  Instant next = Instant::Greatest();
  for (const auto& [id, save] : profile.live_events) {
    if (!save.campaign) continue;
    // Unlike in NextOf, times already past are kept, since they tell AwaitEnergy that a recharge
    // is overdue.
    for (const Instant time : save.campaign->recharge_times) next = std::min(next, time);
  }
  return next;
}

Shared<const LiveEventLeaderboard> BoardIn(const std::optional<Leaderboards>& boards, const std::string& id) {
  const LiveEventLeaderboard* const board = boards ? boards->Find(id) : nullptr;
  // Null stands for missing boards as well as for an unknown id. A board that is found is copied,
  // so its holder does not depend on the response.
  return board ? std::make_shared<const LiveEventLeaderboard>(*board) : nullptr;
}

}  // namespace

void LiveEventState::OnInitialise() {
  KeepFresh();
  FollowLists();
  ChooseEvents();
  CountNewCampaigns();
  AwaitEnergy();
  // Ends the wait for details that have not come by then; GetIsLoadingObservable reads the flag.
  Timer(patience_with_details).Subscribe([this] { goes_without_details_.Set(true); }).AddTo(subscriptions_);
  const auto follow = [this](bool is_enabled) {
    // Has to be set before the update, because RefreshLiveEvents reads it to decide whether to ask
    // for future events.
    future_events_enabled_ = is_enabled;
    UpdateLiveEvents();
  };
  IsEnabled(*config_, "/liveEvents/futureEvents").Subscribe(follow).AddTo(subscriptions_);
}

void LiveEventState::KeepFresh() {
  // The retry belongs inside the SwitchMap: an error that got out would end the outer stream, and
  // later wishes would go unanswered. A new wish replaces a fetch that is still on its way.
  const auto fetch_events = [this](Unit) { return RefreshLiveEvents() | RetryQuietly(); };
  const auto fetch_leaderboards = [this](Unit) { return RefreshLeaderboards() | RetryQuietly(); };
  (events_wanted_ | SwitchMap(fetch_events)).Subscribe().AddTo(subscriptions_);
  (leaderboards_wanted_ | SwitchMap(fetch_leaderboards)).Subscribe().AddTo(subscriptions_);
  const auto follow_focus = [this](bool is_focused) {
    // Losing the focus asks for nothing; the return does, since the lists may have aged meanwhile.
    if (!is_focused) return;
    UpdateLeaderboards();
    UpdateLiveEvents();
  };
  lifecycle_->OnFocused(follow_focus).AddTo(subscriptions_);
  // The list of running events is renewed when one of them ends, the list of announced ones when
  // one of them starts.
  RenewAt(repository_->LiveEvents(), &LiveEventTimes::active_end_time);
  RenewAt(repository_->FutureLiveEvents(), &LiveEventTimes::start_time);
}

void LiveEventState::RenewAt(const Observable<Shared<const LiveEventsResponse>>& responses,
                             Instant LiveEventTimes::*moment) {
  // Worked out anew for each response. SwitchMap gives up the wait of the previous one, so there
  // is one wait for each list at a time.
  const auto wait = [=, this](const Shared<const LiveEventsResponse>& response) {
    const Instant next = NextOf(*response, moment, clock_->Now());
    // If no moment lies ahead, only a new response can start another wait. Otherwise a moment at
    // 12:00:00 leads to a request at 12:00:01.
    return next == Instant::Greatest() ? Never<Unit>() : When(next + margin, *clock_);
  };
  (responses | SwitchMap(wait)).Subscribe([this] { UpdateLiveEvents(); }).AddTo(subscriptions_);
}

Observable<Unit> LiveEventState::RefreshLiveEvents() {
  const auto fetch = [this] {
    // Read within the deferred part, so each run goes by the present value of the switch. If it is
    // off, an empty response stands in and clears the events announced before.
    const Observable<LiveEventsResponse> future =
        future_events_enabled_ ? api_->LiveEvents().GetFutureEvents() : Return(LiveEventsResponse());
    // Zip waits for both answers, so if one request fails, neither list is replaced.
    return Zip(api_->LiveEvents().GetEvents(), future,
               [this](const LiveEventsResponse& present, const LiveEventsResponse& to_come) {
                 repository_->SetLiveEvents(present, /*future=*/false);
                 repository_->SetLiveEvents(to_come, /*future=*/true);
                 return Unit();
               });
  };
  return Defer(fetch);
}

Observable<Unit> LiveEventState::RefreshLeaderboards() {
  const auto keep = [this](const Shared<const LiveEventsLeaderboardResponse>& boards) {
    repository_->SetLiveEventLeaderboards(boards);
  };
  // The boards are stored on the way through; the caller only learns that it is done.
  return Defer([this] { return api_->LiveEvents().GetLeaderboards(); }) | Do(keep) | ToUnit();
}

void LiveEventState::FollowLists() {
  const auto follow = [this](const Observable<Shared<const LiveEventsResponse>>& responses,
                             Property<LiveEventList>& list) {
    // The list is captured by reference, so it has to outlive the subscription. Both lists given
    // below are members.
    const auto take = [&list](const Shared<const LiveEventsResponse>& response) {
      // The present list goes in as well, so that ListOf can take over the objects of unchanged
      // events.
      list.Set(ListOf(*response, list.Value()));
    };
    responses.Subscribe(take).AddTo(subscriptions_);
  };
  const auto take_scoring = [this](const Shared<const LiveEventsResponse>& response) {
    victory_points_.Set(response->victory_points);
  };
  repository_->LiveEvents().Subscribe(take_scoring).AddTo(subscriptions_);
  follow(repository_->LiveEvents(), listed_);
  follow(repository_->FutureLiveEvents(), announced_);
}

Observable<Shared<const LiveEvent>> LiveEventState::NewestOf(const Shared<const LiveEvent>& event) const {
  const auto find = [event](const LiveEventList& listed, const LiveEventList& announced) {
    // The running events are searched first, so an event that stands in both lists is taken from
    // there.
    for (const LiveEventList* const events : {&listed, &announced}) {
      const Shared<const LiveEvent> newest = WithId(*events, event->id);
      // An event with the same id but of another type does not count as a newer one.
      if (newest && newest->GetEventType() == event->GetEventType()) return newest;
    }
    // If the event has left both lists, the one passed in comes back, and not the newest that was
    // seen in between.
    return event;
  };
  return CombineLatest(listed_, announced_, find) | Distinct();
}

Observable<bool> LiveEventState::IsKnown(const std::string& event_id) const {
  const auto find = [event_id](const LiveEventList& listed, const LiveEventList& announced) {
    return WithId(listed, event_id) || WithId(announced, event_id);
  };
  return CombineLatest(listed_, announced_, find) | Distinct();
}

void LiveEventState::ChooseEvents() {
  // Each choice follows its own list and switch: the listed events give the current season, the
  // announced ones the next.
  Choose(listed_, "/liveEvents/seasons", &IsRankedSeason, current_season_);
  Choose(announced_, "/liveEvents/seasons", &IsRankedSeason, next_season_);
  Choose(listed_, "/liveEvents/tamsicRanked", &IsTamsicSeason, current_tamsic_season_);
  Choose(announced_, "/liveEvents/tamsicRanked", &IsTamsicSeason, next_tamsic_season_);
  Choose(listed_, "/liveEvents/battlepass", &IsBattlepass, current_battlepass_);
}

void LiveEventState::Choose(const Observable<LiveEventList>& events, std::string_view switch_path,
                            bool (*is_of_kind)(const LiveEvent& event), EventHolder& chosen) {
  const auto choose = [is_of_kind, &chosen](const LiveEventList& list, bool is_enabled) {
    if (!is_enabled) return;
    Shared<const LiveEvent> first;
    for (const Shared<const LiveEvent>& event : list) {
      // The earliest start wins, and of equal ones the first in the list. With starts at 30, 10
      // and 20 the second event is chosen.
      if (is_of_kind(*event) && (!first || event->start_time < first->start_time)) first = event;
    }
    // Also set if nothing was found, so a season that has left the list is replaced by null.
    chosen.Set(first);
  };
  const auto both = [](const LiveEventList& list, bool is_enabled) { return std::pair(list, is_enabled); };
  CombineLatest(events, IsEnabled(*config_, switch_path), both)
      .Subscribe([choose](const std::pair<LiveEventList, bool>& news) { choose(news.first, news.second); })
      .AddTo(subscriptions_);
}

void LiveEventState::CountNewCampaigns() {
  // Taken from the card data, with Distinct holding back those that bring the same rank again.
  const auto unlock_rank =
      repository_->CardData() |
      Map([](const Shared<const CardData>& cards) { return cards->consts.campaigns_unlock_rank; }) | Distinct();
  // The clock is read whenever one of the sources changes, so a campaign that begins in between is
  // counted with the next response or profile.
  const auto find = [this](const Shared<const LiveEventsResponse>& response, const Profile& profile, int rank) {
    return profile->rank > rank ? UnseenCampaigns(*response, profile, clock_->Now()) : std::vector<std::string>();
  };
  const auto count = [this](const std::vector<std::string>& ids) {
    // The ids are stored before the count is set, so whoever reacts to a new count finds the ids
    // that belong to it.
    cta_events_ids_ = ids;
    cta_count_.Set(static_cast<int>(ids.size()));
  };
  // Not the list, since a campaign may have begun without any other change.
  CombineLatest(repository_->LiveEvents(), repository_->PlayerProfile(), unlock_rank, find)
      .Subscribe(count)
      .AddTo(subscriptions_);
}

void LiveEventState::AwaitEnergy() {
  const auto wait = [this](const Profile& profile) {
    const Instant now = clock_->Now(), next = NextEnergy(*profile);
    // Without a recharge to come there is nothing to ask for until another profile arrives.
    if (next == Instant::Greatest()) return Never<Unit>();
    // A recharge due at 12:00:00 is asked for at 12:00:01. An overdue one waits ten seconds from
    // now, or a backend that still lists it would be asked again without pause.
    return When(next > now ? next + margin : now + pause_before_next_try, *clock_);
  };
  // The player has asked for nothing, so he hears of no failure either. A profile that comes meanwhile is newer than
  // the answer would be.
  const auto fetch = [=, this](const Profile& profile) {
    // Only the fetch is retried and not the wait before it.
    const auto ask = [this](Unit) {
      return Defer([this] { return repository_->FetchPlayerProfile(); }) | RetryQuietly();
    };
    return wait(profile) | FlatMap(ask);
  };
  (repository_->LatestPlayerProfile() | SwitchMap(fetch))
      .Subscribe([this](const Shared<PlayerProfile>& profile) { repository_->QueuePlayerProfile(profile); })
      .AddTo(subscriptions_);
}

// The four getters below share this way to one part of an event's save data and only differ in the
// member they name. An event without save data and one that lacks this part both give null.
template <class Part>
Observable<Shared<const Part>> LiveEventState::Saved(const std::string& id,
                                                     std::optional<Part> LiveEventSaveData::*part) const {
  const auto find = [=](const Profile& profile) {
    const LiveEventSaveData* const save = profile->live_events.Find(id);
    return save && save->*part ? std::make_shared<const Part>(*(save->*part)) : nullptr;
  };
  // A new copy is made for each profile, so comparing pointers would let all of them through;
  // hence the comparison of its own.
  return repository_->PlayerProfile() | Map(find) | Distinct(SameMoments());
}

Observable<Shared<const LiveEventCampaignSaveData>> LiveEventState::GetCampaignSaveData(
    const std::string& campaign_id) const {
  return Saved(campaign_id, &LiveEventSaveData::campaign);
}

Observable<Shared<const LiveEventMissionSaveData>> LiveEventState::GetMissionSaveData(
    const std::string& mission_id) const {
  return Saved(mission_id, &LiveEventSaveData::mission);
}

// Null as long as the profile holds no season data under this id, which SeasonTiles takes for a
// season that was not played.
Observable<Shared<const LiveEventSeasonSaveData>> LiveEventState::GetSeasonSaveData(
    const std::string& season_id) const {
  return Saved(season_id, &LiveEventSaveData::season);
}

Observable<Shared<const LiveEventBattlepassSaveData>> LiveEventState::GetBattlepassSaveData(
    const std::string& battlepass_id) const {
  return Saved(battlepass_id, &LiveEventSaveData::battlepass);
}

Observable<Shared<const LiveEventLeaderboard>> LiveEventState::GetLeaderboard(const std::string& id) const {
  const auto find = [id](const auto& boards) { return BoardIn(boards->leaderboards, id); };
  // BoardIn makes a new object each time, so only the content can tell whether a board has
  // changed.
  return repository_->LiveEventLeaderboards() | Map(find) | Distinct(EqualContent());
}

Observable<Shared<const LiveEventLeaderboard>> LiveEventState::GetClanLeaderboard(const std::string& id) const {
  const auto find = [id](const auto& boards) { return BoardIn(boards->clan_leaderboards, id); };
  return repository_->LiveEventLeaderboards() | Map(find) | Distinct(EqualContent());
}

Observable<std::string> LiveEventState::GetPlayerID() const {
  return repository_->PlayerProfile() | Map(&PlayerProfile::id) | Distinct();
}

Observable<std::string> LiveEventState::GetClanID() const {
  // The id is asked of the profile again each time, so joining or leaving a clan shows with the
  // next profile.
  return repository_->PlayerProfile() | Map([](const Profile& profile) { return profile->ClanId(); }) | Distinct();
}

Observable<std::optional<Instant>> LiveEventState::GetClanJoinTime() const {
  const auto find = [this](const Profile& profile) {
    // Worked out with the time at which the profile arrives. A player without a clan has no join
    // time.
    return profile->clan ? std::optional(profile->clan->clan.JoinedAtTime(clock_->Now())) : std::nullopt;
  };
  return repository_->PlayerProfile() | Map(find) | Distinct(SameMoments());
}

Observable<int> LiveEventState::GetRank() const {
  return repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct();
}

Observable<bool> LiveEventState::GetIsLoadingObservable() const {
  const auto is_missing = [](InitFlags arrived, bool goes_without_details) {
    // The card database is required without limit, leaderboards and store only until the patience
    // with them has run out.
    const InitFlags details = goes_without_details ? InitFlags::None : InitFlags::Leaderboards | InitFlags::Store;
    // With the card database and the store but no leaderboards, this is true at first and turns
    // false once goes_without_details_ is set.
    return !HasAll(arrived, InitFlags::CardDatabase | details);
  };
  return CombineLatest(repository_->InitState(), goes_without_details_, is_missing) | Distinct();
}

}  // namespace OrvikGames::Tamsic
