#pragma once

#include <string>
#include <vector>

#include "api/records/accounts.h"
#include "api/records/backend_settings.h"
#include "api/records/card_data.h"
#include "api/records/matchmaking.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IClansApi;
class ICustomisationApi;
class IGachaApi;
class IItemsApi;
class ILiveEventsApi;
class IMatchMakingApi;
class IMessageApi;
class INotificationsApi;
class IPlayerApi;
class IProfilesApi;
class IStoreApi;
class ITrainingCagesApi;

// The backend: its groups of endpoints, and the calls that belong to none. IApiProvider tells how calls behave.
class ITamsicApi {
 public:
  virtual ~ITamsicApi() = default;

  virtual IItemsApi& Items() const = 0;
  virtual IGachaApi& Gacha() const = 0;
  virtual IMatchMakingApi& MatchMaking() const = 0;
  virtual IPlayerApi& Player() const = 0;
  virtual IStoreApi& Store() const = 0;
  virtual ILiveEventsApi& LiveEvents() const = 0;
  virtual ICustomisationApi& Customisation() const = 0;
  virtual IProfilesApi& Profiles() const = 0;
  virtual IClansApi& Clans() const = 0;
  virtual IMessageApi& Messages() const = 0;
  virtual INotificationsApi& Notifications() const = 0;
  virtual ITrainingCagesApi& TrainingCages() const = 0;

  // Needs no session.
  virtual Observable<ServerInfo> GetServerInfoStream() = 0;
  virtual Observable<Shared<const Json>> GetRemoteConfig() = 0;
  // Needs no session. Only administrators get the cards that are not available yet.
  virtual Observable<Shared<const CardData>> GetCardDatabase(bool include_unavailable_characters) = 0;
  virtual Observable<MockBattleTemplatesResponse> GetMockBattleTemplates() = 0;
  virtual Observable<Unit> CompleteFtueStage(const std::string& completed_stage, bool stage_skipped) = 0;
  virtual Observable<Unit> ClaimObjective(int objective_slot_index) = 0;
  virtual Observable<Unit> RefreshObjectiveSlot(int objective_slot_index) = 0;
  virtual Observable<Unit> SeenObjectives() = 0;
  virtual Observable<Unit> CharactersSeen(const std::vector<std::string>& character_ids) = 0;
  // Needs no session.
  virtual Observable<std::string> CreateRestorationToken() = 0;
  // The accounts that the tokens lead to. Needs a session only to include the current one.
  virtual Observable<RestoreAccountResponse> RestoreAccount(const std::vector<AccountToken>& tokens,
                                                            bool include_current_profile) = 0;
  virtual Observable<RewardedAdConfiguration> GetRewardedAdConfig(const std::string& platform_name) = 0;
  virtual Observable<Unit> UpsertRestorationToken(const AccountToken& token) = 0;
  virtual Observable<Unit> DeleteRestorationToken(const AccountToken& token) = 0;
  virtual Observable<Unit> RateGameShown(const std::string& outcome, int view_count, const std::string& location) = 0;
  // Sends an analytics event.
  virtual Observable<Unit> Track(const std::string& event_id, const Json::Object& payload) = 0;
  virtual Observable<AdConfigResponse> GetAdConfig() = 0;
  virtual Observable<FriendlyPvpConfigResponse> GetFriendlyPvpConfig() = 0;
  virtual Observable<DeviceConfigResponse> GetDeviceConfigs() = 0;
  virtual Observable<Unit> ScheduleAccountDeletion() = 0;
  virtual Observable<Unit> CancelAccountDeletion() = 0;
};

}  // namespace OrvikGames::Tamsic
