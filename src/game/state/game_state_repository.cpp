/*
 * Holds the game data that the server has sent as observable values, and keeps the player's
 * profile fresh. Setters publish the answers, and some also raise an InitFlags bit for which
 * WhenInitComplete waits. Refresh requests run through one pipeline, set up in OnInitialise, which
 * fetches a profile, stamps it with the time of its request and queues it; RefreshPlayerProfile
 * waits for a stamp no older than its own request. Profiles from the change feed enter the same
 * queue, and a change of language fetches again what is already held.
 */
#include "game/state/game_state_repository.h"

#include <array>
#include <cstdio>
#include <functional>

#include "api/i_customisation_api.h"
#include "api/i_live_events_api.h"
#include "api/i_player_api.h"
#include "api/i_store_api.h"
#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "api/records/clans.h"
#include "api/records/customisation.h"
#include "api/records/leaderboards.h"
#include "api/records/live_events.h"
#include "api/records/store.h"
#include "api/records/training_cages.h"
#include "engine/localisation/text_tables.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_loading_counter.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/constants.h"
#include "game/settings/i_game_config.h"
#include "game/state/i_player_changes_service.h"
#include "game/state/i_player_profile_cache.h"

namespace OrvikGames::Tamsic {
namespace {

// Requests that follow each other within 45 ms lead to one fetch, that of the last of them.
constexpr Duration refresh_throttle = 45ms;
// The pause doubles between these bounds: 1, 2, 4, 8, 16 and then 30 s for each further failure.
constexpr Duration first_refresh_pause = 1s, longest_refresh_pause = 30s;
constexpr Duration longest_hold = 10s;

// Publishes a new const record instead of changing the held one, so whoever still has the earlier
// pointer keeps an unchanged snapshot. Without a record, a default one is published.
template <class Record>
void Hold(BehaviourSubject<Shared<const Record>>& holder, Record record = {}) {
  holder.OnNext(std::make_shared<const Record>(std::move(record)));
}

std::string EventIdAt(Instant now) {
  const CalendarTime time = now.Local();
  std::array<char, 96> text;
  // The fraction is cut to three digits, not rounded: 1'239'999 gives 123.
  std::snprintf(text.data(), text.size(), "%04d-%02d-%02d %02d:%02d:%02d.%03d", time.year, time.month, time.day,
                time.hour, time.minute, time.second, time.fraction / 10'000);
  return text.data();
}

}  // namespace

// With an empty record in each of these holders, Value() can be dereferenced before the first
// answer arrives, as Translate does.
GameStateRepository::GameStateRepository() {
  const auto hold_empty = [](auto&... holders) { (Hold(holders), ...); };
  hold_empty(card_data_, store_items_, card_shop_items_, live_events_, future_live_events_, leaderboards_,
             customisations_, clan_icons_, clan_dedications_, ad_config_, friendly_pvp_config_, training_cages_,
             device_configs_);
}

// SwitchMap drops a fetch still under way when a later request gets through, so an older answer
// cannot be queued after a newer one. Refetch retries its own failures, so that they do not end
// this subscription.
void GameStateRepository::OnInitialise() {
  SaveSettings();
  FollowChanges();
  FollowLanguage();
  (refresh_requests_ | Debounce(refresh_throttle) | SwitchMap([this](Duration asked_at) { return Refetch(asked_at); }))
      .Subscribe([this](const Shared<Tamsic::PlayerProfile>& profile) { QueuePlayerProfile(profile); })
      .AddTo(subscriptions_);
}

void GameStateRepository::SaveSettings() {
  // The pointer to member picks the setting, so one lambda serves settings of different types.
  const auto save_as = [&]<class T>(const Observable<T>& values, T PersistentGameConfig::*setting) {
    const auto save = [this, setting](const T& value) {
      // Each launch publishes what it has just loaded.
      if (game_config_->Current().*setting == value) return;
      game_config_->Change().*setting = value;
      game_config_->Save();
    };
    values.Subscribe(save).AddTo(subscriptions_);
  };
  save_as(music_enabled_, &PersistentGameConfig::music_enabled);
  save_as(sfx_enabled_, &PersistentGameConfig::sfx_enabled);
  // Its first value is nobody's choice.
  save_as(device_config_user_override_ | Skip(1), &PersistentGameConfig::device_config_player_override);
}

void GameStateRepository::FollowChanges() {
  const auto take_profile = [this](const Shared<const PlayerChangeResponse>& change) {
    if (change->type != PlayerChangeType::Profile) return;
    // The payload is a whole profile answer, so it is turned into a profile just as a fetched one
    // is, without another request.
    QueuePlayerProfile(MakeProfile(FromJson<Shared<const PlayerProfileResponse>>(change->payload)));
  };
  player_changes_->PlayerChangeObservable().Subscribe(take_profile).AddTo(subscriptions_);
}

void GameStateRepository::FollowLanguage() {
  subscriptions_.Add(texts_->OnLanguageChanged([this] { Translate(); }));
}

// Fetches again only what has been loaded before. Where there is an init flag, the flag tells; the
// other data counts as loaded when its record is not empty.
void GameStateRepository::Translate() {
  using Self = GameStateRepository;
  const auto has = [this](InitFlags data) { return HasAll(init_state_.Value(), data); };
  // The returned lambda takes the repository first, so that Renew can invoke it in the same way as
  // a pointer to a member function.
  const auto set_events = [](bool future) {
    return [future](Self* self, const LiveEventsResponse& events) { self->SetLiveEvents(events, future); };
  };
  // Ends the fetches of an earlier change of language first, lest a late answer of theirs replace
  // a newer text.
  translations_.Clear();
  if (has(InitFlags::CardDatabase)) Renew([this] { return api_->GetCardDatabase(false); }, &Self::SetCardData);
  if (has(InitFlags::ServerProfile)) Renew([this] { return FetchPlayerProfile(); }, &Self::QueuePlayerProfile);
  if (has(InitFlags::Store)) Renew([this] { return api_->Store().GetItems(StoreName::current); }, &Self::SetStoreItems);
  if (!card_shop_items_.Value()->shop_items.empty()) {
    Renew([this] { return api_->Store().GetCardShopItems(); }, &Self::SetCardShopItems);
  }
  if (has(InitFlags::LiveEvents)) Renew([this] { return api_->LiveEvents().GetEvents(); }, set_events(false));
  if (!future_live_events_.Value()->live_events.empty()) {
    Renew([this] { return api_->LiveEvents().GetFutureEvents(); }, set_events(true));
  }
  if (has(InitFlags::Customisations)) {
    Renew([this] { return api_->Customisation().GetCustomisation(); }, &Self::SetCustomisations);
  }
  if (!ad_config_.Value()->placements.empty()) Renew([this] { return api_->GetAdConfig(); }, &Self::SetAdConfig);
  if (!training_cages_.Value()->training_cages.empty()) {
    Renew([this] { return api_->TrainingCages().GetTrainingCages(); }, &Self::SetTrainingCages);
  }
}

// Defer makes the call anew for each try. Finally stands before RetryQuietly, so the loading
// indicator is released when the first try ends, not when one succeeds at last.
template <class Call, class Setter>
void GameStateRepository::Renew(Call call, Setter set) {
  const auto keep = [=, this](const auto& answer) { std::invoke(set, this, answer); };
  // Only of the first try: as long as that is shown, the menu takes no press.
  const auto busy = std::make_shared<Subscription>(loading_->Start());
  (Defer(call) | Finally([busy] { busy->Dispose(); }) | RetryQuietly()).Subscribe(keep).AddTo(translations_);
}

void GameStateRepository::SetPlayerProfile(Shared<const Tamsic::PlayerProfile> profile) {
  if (profile) player_profile_.OnNext(std::move(profile));
}

// Does not touch player_profile_, which changes only through SetPlayerProfile. MakeProfile and
// RefreshPlayerProfile look at the latest profile, queued or not yet shown.
void GameStateRepository::QueuePlayerProfile(Shared<const Tamsic::PlayerProfile> profile) {
  if (!profile) return;
  // The pointer is copied here because the next line moves it away.
  raw_player_profile_.Push(profile);
  latest_player_profile_.OnNext(std::move(profile));
}

Observable<Shared<PlayerProfile>> GameStateRepository::FetchPlayerProfile(const std::vector<std::string>& fields) {
  PlayerProfileRequest request;
  // The names are joined with commas: "a" and "b" become "a,b".
  for (const std::string& field : fields) request.fields += request.fields.empty() ? field : ',' + field;
  return api_->Player().Profile(request) |
         Map([this](const Shared<const PlayerProfileResponse>& response) { return MakeProfile(response); });
}

Shared<PlayerProfile> GameStateRepository::MakeProfile(Shared<const PlayerProfileResponse> response) const {
  // This shared pointer keeps the previous profile alive while FromRaw reads it through a bare
  // one. Before the first profile, it is null.
  const auto previous = latest_player_profile_.HasValue() ? latest_player_profile_.Value() : nullptr;
  const auto profile = std::make_shared<Tamsic::PlayerProfile>(
      Tamsic::PlayerProfile::FromRaw(ProfileType::Fetched, std::move(response), clock_->Now(), previous.get()));
  profile->id = player_id_;
  return profile;
}

// The request goes out at the call, not on subscription, so a caller may ignore the result.
// Requests at 100 ms and 120 ms lead to one fetch stamped 120 ms, which satisfies both; a profile
// stamped 90 ms satisfies neither.
Observable<Unit> GameStateRepository::RefreshPlayerProfile() {
  const Duration now = clock_->Source().Elapsed();
  refresh_requests_.OnNext(now);
  const auto is_fresh = [now](const Shared<const Tamsic::PlayerProfile>& profile) {
    return profile->fetched_at >= now;
  };
  return latest_player_profile_ | Filter(is_fresh) | First() | ToUnit();
}

// Completes on a fresh profile or after longest_hold, whichever comes first, so a failing server
// cannot hold the caller up for good. The fetch itself goes on.
Observable<Unit> GameStateRepository::AwaitPlayerProfile() {
  return Merge(RefreshPlayerProfile(), Timer(longest_hold)) | First();
}

// Unlike AwaitPlayerProfile, this fails with the first error that Refetch reports, though the
// pipeline goes on retrying behind it.
Observable<Unit> GameStateRepository::AskForPlayerProfile() {
  const auto fail = [](const std::exception_ptr& error) { return Fail<Unit>(error); };
  return Merge(RefreshPlayerProfile(), refresh_failures_ | FlatMap(fail)) | First() | TimeLimit(longest_hold);
}

// The event waits in synthetic_events_ until Refetch adds it to the next fetched profile; the
// request at the end brings that fetch about.
void GameStateRepository::AddSyntheticEvent(Shared<Event> event) {
  if (event->id.empty()) event->id = EventIdAt(clock_->Now());
  synthetic_events_.push_back(std::move(event));
  refresh_requests_.OnNext(clock_->Source().Elapsed());
}

Observable<Shared<PlayerProfile>> GameStateRepository::Refetch(Duration asked_at) {
  logger_->Info("Refreshing player profile");
  const auto complete = [this, asked_at](const Shared<Tamsic::PlayerProfile>& profile) {
    // The time of the request, not of the answer: what was asked for earlier may lack the change
    // for which a later caller waits.
    profile->fetched_at = asked_at;
    // The exchange empties the list as it hands the events over, so each goes into one profile
    // only.
    std::ranges::move(std::exchange(synthetic_events_, {}), std::back_inserter(profile->events));
    profile_cache_->InitialiseServices(*profile, /*refresh=*/false);
  };
  // The player may be waiting for it, behind the busy indicator.
  const auto wait = [this, pause = first_refresh_pause](const std::exception_ptr& error) mutable {
    // Comes before the pause, so that AskForPlayerProfile hears of the failure at once.
    refresh_failures_.OnNext(error);
    const Observable<Unit> busy = loading_->IsLoading() | Filter(std::identity()) | ToUnit();
    // With nothing loading, the pause grows with each failure but is cut short as soon as loading
    // begins. While something is loading, the pause goes back to 1 s.
    if (!PresentValue(busy)) {
      return Merge(Timer(std::exchange(pause, std::min(pause * 2, longest_refresh_pause))), busy) | First();
    }
    pause = first_refresh_pause;
    return Timer(pause);
  };
  return FetchPlayerProfile() | Do(complete) | RetryAfter(wait);
}

void GameStateRepository::SetServerInfo(Tamsic::ServerInfo info) {
  Hold(server_info_, std::move(info));
}

// The data is published before its flag is raised, so whoever waits for the flag finds the data in
// place. The other setters with a flag keep this order.
void GameStateRepository::SetCardData(Shared<const Tamsic::CardData> data) {
  card_data_.OnNext(std::move(data));
  SetInitFlags(InitFlags::CardDatabase);
}

void GameStateRepository::SetStoreItems(const Shared<const StoreItemsResponse>& response) {
  // The answer is shared and const, so the times are worked out on a copy.
  StoreItemsResponse dated = *response;
  for (auto& [id, item] : dated.store_items) item.CalculateTimes(clock_->Now());
  Hold(store_items_, std::move(dated));
  SetInitFlags(InitFlags::Store);
}

// Times and order are settled before Hold, after which the record is const.
void GameStateRepository::SetCardShopItems(CardShopItemsResponse response) {
  response.CalculateTimes(clock_->Now());
  response.SortByRarity();
  Hold(card_shop_items_, std::move(response));
}

void GameStateRepository::SetLiveEvents(LiveEventsResponse response, bool future) {
  // One reading of the clock serves the whole list, so its events are dated alike.
  const Instant now = clock_->Now();
  for (auto& [id, event] : response.live_events) event.CalculateTimes(now);
  Hold(future ? future_live_events_ : live_events_, std::move(response));
  // Future events have no flag of their own; Translate goes by whether their list is empty.
  if (!future) SetInitFlags(InitFlags::LiveEvents);
}

void GameStateRepository::SetLiveEventLeaderboards(Shared<const LiveEventsLeaderboardResponse> response) {
  leaderboards_.OnNext(std::move(response));
  SetInitFlags(InitFlags::Leaderboards);
}

void GameStateRepository::SetCustomisations(Shared<const GetCustomisationResponse> response) {
  customisations_.OnNext(std::move(response));
  SetInitFlags(InitFlags::Customisations);
}

void GameStateRepository::SetClanIcons(ClanIconsResponse response) {
  Hold(clan_icons_, std::move(response));
}

void GameStateRepository::SetClanDedications(ClanDedicationsResponse response) {
  Hold(clan_dedications_, std::move(response));
}

void GameStateRepository::SetAdConfig(AdConfigResponse response) {
  for (AdPlacement& placement : response.placements) placement.CalculateTimes(clock_->Now());
  Hold(ad_config_, std::move(response));
}

void GameStateRepository::SetFriendlyPvpConfig(FriendlyPvpConfigResponse response) {
  Hold(friendly_pvp_config_, std::move(response));
}

void GameStateRepository::SetTrainingCages(Shared<const TrainingCagesResponse> response) {
  training_cages_.OnNext(std::move(response));
}

void GameStateRepository::SetDeviceConfigs(DeviceConfigResponse response) {
  Hold(device_configs_, std::move(response));
}

// All the given flags must be raised, not just one of them. If they already are, this completes at
// once.
Observable<Unit> GameStateRepository::WhenInitComplete(InitFlags flags) const {
  return init_state_ | Filter([flags](InitFlags current) { return HasAll(current, flags); }) | First() | ToUnit();
}

Routine GameStateRepository::WaitUntilInitComplete(InitFlags flags) const {
  co_await WhenInitComplete(flags);
}

}  // namespace OrvikGames::Tamsic
