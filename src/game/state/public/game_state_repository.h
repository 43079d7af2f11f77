#pragma once

#include <exception>
#include <optional>
#include <string>
#include <vector>

#include "engine/container/need.h"
#include "engine/routines/routine.h"
#include "engine/time/time.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/helpers/coro_queue.h"
#include "foundation/types/init_flags.h"

namespace OrvikGames::Tamsic {

class Clock;
class IGameConfig;
class IGameLogger;
class ILoadingCounter;
class IPlayerChangesService;
class IPlayerProfileCache;
class ITamsicApi;
class TextTables;
struct AdConfigResponse;
struct CardData;
struct CardShopItemsResponse;
struct ClanDedicationsResponse;
struct ClanIconsResponse;
struct DeviceConfigResponse;
struct Event;
struct FriendlyPvpConfigResponse;
struct GetCustomisationResponse;
struct LiveEventsLeaderboardResponse;
struct LiveEventsResponse;
struct PlayerProfile;
struct PlayerProfileResponse;
struct ServerInfo;
struct StoreItemsResponse;
struct TrainingCagesResponse;

// All that the client has heard from the backend. Each kind is a stream that begins with the present value, which is
// never null: an empty record stands for one that has not arrived, and InitState() tells the two apart.
class GameStateRepository final : public IAudioSettingsService, public IDisposable, public HasNeeds {
 public:
  template <class Record>
  using Data = Observable<Shared<const Record>>;

  GameStateRepository();
  // --- The player. These two streams begin with the first profile.

  // The one that screens show. It follows the newest one once the main menu has played out the events in that.
  Data<Tamsic::PlayerProfile> PlayerProfile() const { return player_profile_; }
  void SetPlayerProfile(Shared<const Tamsic::PlayerProfile> profile);
  Data<Tamsic::PlayerProfile> LatestPlayerProfile() const { return latest_player_profile_; }
  void QueuePlayerProfile(Shared<const Tamsic::PlayerProfile> profile);
  // Each of the newest ones in turn, for the main menu to work through.
  CoroQueue<Shared<const Tamsic::PlayerProfile>>& RawPlayerProfile() { return raw_player_profile_; }

  const std::string& PlayerID() const { return player_id_; }
  void SetPlayerID(std::string id) { player_id_ = std::move(id); }

  // Asks the backend, and tells nobody else. Without fields it asks for all.
  Observable<Shared<Tamsic::PlayerProfile>> FetchPlayerProfile(const std::vector<std::string>& fields = {});
  // Has the whole profile fetched, whether or not anybody subscribes, and yields when it is the newest one. Calls in
  // quick succession share a request. It is tried for until it comes, and nobody is told of failures.
  Observable<Unit> RefreshPlayerProfile();
  // The same for whoever holds the player meanwhile: after ten seconds it yields in any case.
  Observable<Unit> AwaitPlayerProfile();
  // The same for a player who has asked for it, and is to hear if it does not come: fails with the first try, or after
  // ten seconds.
  Observable<Unit> AskForPlayerProfile();
  // An event of the client's own making, which comes with the next profile that is fetched.
  void AddSyntheticEvent(Shared<Event> event);

  // --- The game. Setters work out the moments that a record holds as offsets.

  // Begins with the first one.
  Data<Tamsic::ServerInfo> ServerInfo() const { return server_info_; }
  void SetServerInfo(Tamsic::ServerInfo info);
  Data<Tamsic::CardData> CardData() const { return card_data_; }
  void SetCardData(Shared<const Tamsic::CardData> data);
  Data<StoreItemsResponse> StoreItems() const { return store_items_; }
  void SetStoreItems(const Shared<const StoreItemsResponse>& response);
  Data<CardShopItemsResponse> CardShopItems() const { return card_shop_items_; }
  void SetCardShopItems(CardShopItemsResponse response);
  Data<LiveEventsResponse> LiveEvents() const { return live_events_; }
  Data<LiveEventsResponse> FutureLiveEvents() const { return future_live_events_; }
  void SetLiveEvents(LiveEventsResponse response, bool future);
  Data<LiveEventsLeaderboardResponse> LiveEventLeaderboards() const { return leaderboards_; }
  void SetLiveEventLeaderboards(Shared<const LiveEventsLeaderboardResponse> response);
  Data<GetCustomisationResponse> Customisations() const { return customisations_; }
  void SetCustomisations(Shared<const GetCustomisationResponse> response);
  Data<ClanIconsResponse> ClanIcons() const { return clan_icons_; }
  void SetClanIcons(ClanIconsResponse response);
  Data<ClanDedicationsResponse> ClanDedications() const { return clan_dedications_; }
  void SetClanDedications(ClanDedicationsResponse response);
  Data<AdConfigResponse> AdConfig() const { return ad_config_; }
  void SetAdConfig(AdConfigResponse response);
  Data<FriendlyPvpConfigResponse> FriendlyPvpConfig() const { return friendly_pvp_config_; }
  void SetFriendlyPvpConfig(FriendlyPvpConfigResponse response);
  Data<TrainingCagesResponse> TrainingCages() const { return training_cages_; }
  void SetTrainingCages(Shared<const TrainingCagesResponse> response);
  Data<DeviceConfigResponse> DeviceConfigs() const { return device_configs_; }
  void SetDeviceConfigs(DeviceConfigResponse response);

  // --- What has arrived

  Observable<InitFlags> InitState() const { return init_state_; }
  // Adds to those that are set.
  void SetInitFlags(InitFlags flags) { init_state_.OnNext(init_state_.Value() | flags); }
  // These two end as soon as all of the flags are set.
  Observable<Unit> WhenInitComplete(InitFlags flags) const;
  Routine WaitUntilInitComplete(InitFlags flags) const;

  // --- Settings. What is published here is saved at once.

  Subject<bool>& MusicEnabled() override { return music_enabled_; }
  Subject<bool>& SfxEnabled() override { return sfx_enabled_; }
  BehaviourSubject<std::optional<std::string>>& DeviceConfigUserOverride() { return device_config_user_override_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  template <class Record>
  using Holder = BehaviourSubject<Shared<const Record>>;

  void SaveSettings();
  void FollowChanges();
  void FollowLanguage();
  // The backend writes some texts itself, in the language in which it is asked for them. Until the next ones have come,
  // the present ones serve on; the player sees that something is under way, but is not told of failures.
  void Translate();
  template <class Call, class Setter>
  void Renew(Call call, Setter set);
  Observable<Shared<Tamsic::PlayerProfile>> Refetch(Duration asked_at);
  Shared<Tamsic::PlayerProfile> MakeProfile(Shared<const PlayerProfileResponse> response) const;

  Need<IGameConfig> game_config_{this};
  Need<ITamsicApi> api_{this};
  Need<IPlayerProfileCache> profile_cache_{this};
  Need<IPlayerChangesService> player_changes_{this};
  Need<IGameLogger> logger_{this};
  Need<ILoadingCounter> loading_{this};
  Need<const Clock> clock_{this};
  Need<TextTables> texts_{this};

  std::string player_id_;
  Holder<Tamsic::PlayerProfile> player_profile_, latest_player_profile_;
  CoroQueue<Shared<const Tamsic::PlayerProfile>> raw_player_profile_;
  Subject<Duration> refresh_requests_;
  Subject<std::exception_ptr> refresh_failures_;
  std::vector<Shared<const Event>> synthetic_events_;

  Holder<Tamsic::ServerInfo> server_info_;
  Holder<Tamsic::CardData> card_data_;
  Holder<StoreItemsResponse> store_items_;
  Holder<CardShopItemsResponse> card_shop_items_;
  Holder<LiveEventsResponse> live_events_, future_live_events_;
  Holder<LiveEventsLeaderboardResponse> leaderboards_;
  Holder<GetCustomisationResponse> customisations_;
  Holder<ClanIconsResponse> clan_icons_;
  Holder<ClanDedicationsResponse> clan_dedications_;
  Holder<AdConfigResponse> ad_config_;
  Holder<FriendlyPvpConfigResponse> friendly_pvp_config_;
  Holder<TrainingCagesResponse> training_cages_;
  Holder<DeviceConfigResponse> device_configs_;

  BehaviourSubject<InitFlags> init_state_{InitFlags::None};
  Subject<bool> music_enabled_, sfx_enabled_;
  BehaviourSubject<std::optional<std::string>> device_config_user_override_{std::nullopt};
  Subscriptions translations_, subscriptions_;
};

}  // namespace OrvikGames::Tamsic
