/*
 * Gathers the backend behind one interface. The accessors hand out the APIs of the groups, which
 * are found through Need, and the other methods send the remaining calls to the paths in
 * TamsicEndpoints. Those go through Get and Post, except where a call has to choose its session or
 * headers itself, as server info, the card database and the account restoration do. Administrator
 * signing is added to the card database call alone, through SignRequest.
 */
#pragma once

#include "api/i_tamsic_api.h"
#include "api/records/player_requests.h"

#include "endpoint_group.h"
#include "tamsic_endpoints.h"

namespace OrvikGames::Tamsic {

// Declarations are enough for the Need members below. Code that uses the objects, such as
// tamsic_api.cpp, includes the full types.
class IGameLogger;
class IJSONService;
struct Folders;

class TamsicApi final : public ITamsicApi, public EndpointGroup {
 public:
  // The wildcard calls have no accessor among these. WildcardApi is bound by itself, as
  // IWildcardApi.
  IItemsApi& Items() const override { return *items_; }
  IGachaApi& Gacha() const override { return *gacha_; }
  IMatchMakingApi& MatchMaking() const override { return *match_making_; }
  IPlayerApi& Player() const override { return *player_; }
  IStoreApi& Store() const override { return *store_; }
  ILiveEventsApi& LiveEvents() const override { return *live_events_; }
  ICustomisationApi& Customisation() const override { return *customisation_; }
  IProfilesApi& Profiles() const override { return *profiles_; }
  IClansApi& Clans() const override { return *clans_; }
  IMessageApi& Messages() const override { return *messages_; }
  INotificationsApi& Notifications() const override { return *notifications_; }
  ITrainingCagesApi& TrainingCages() const override { return *training_cages_; }

  Observable<ServerInfo> GetServerInfoStream() override {
    // Goes to api_ directly, as the one call here that also leaves out the client headers. It asks
    // for no authentication, so it does not have to wait for a session.
    return api_->Request<ServerInfo>(Call("GET", TamsicEndpoints::server_info), /*authenticated=*/false,
                                     /*send_client_headers=*/false);
  }
  Observable<Shared<const Json>> GetRemoteConfig() override {
    return Get<Shared<const Json>>(TamsicEndpoints::remote_config);
  }
  Observable<Shared<const CardData>> GetCardDatabase(bool include_unavailable_characters) override {
    // The flag is written with a capital letter, which gives for example
    // "/data/v1/card-database?allCharacters=True".
    const auto call = Call("GET", Format("{0}?allCharacters={1}", TamsicEndpoints::card_database,
                                         include_unavailable_characters ? "True" : "False"));
    // The lambda may run after this method has returned, so it holds call and the flag by value.
    // It holds this as a bare pointer, so the API object must still be alive by then.
    return SendWithoutSession<Shared<const CardData>>([=, this](IHttpRequest& request) {
      call(request);
      // Signing comes last because the signature covers the method, the path and the headers,
      // which call has to set first. Without keys on the device the request goes out unsigned.
      if (include_unavailable_characters) SignRequest(request);
    });
  }
  Observable<MockBattleTemplatesResponse> GetMockBattleTemplates() override {
    return Get<MockBattleTemplatesResponse>(TamsicEndpoints::mock_battle_templates);
  }
  Observable<Unit> CompleteFtueStage(const std::string& completed_stage, bool stage_skipped) override {
    return Post(TamsicEndpoints::complete_ftue, CompleteFtueRequest{completed_stage, stage_skipped});
  }
  Observable<Unit> ClaimObjective(int objective_slot_index) override {
    return Post(TamsicEndpoints::claim_objective, ClaimObjectiveRequest{objective_slot_index});
  }
  Observable<Unit> RefreshObjectiveSlot(int objective_slot_index) override {
    return Post(TamsicEndpoints::refresh_objective_slot, RefreshObjectiveSlotRequest{objective_slot_index});
  }
  Observable<Unit> SeenObjectives() override { return Post(TamsicEndpoints::seen_objectives); }
  Observable<Unit> CharactersSeen(const std::vector<std::string>& character_ids) override {
    return Post(TamsicEndpoints::characters_seen, CharactersSeenRequest{character_ids});
  }
  Observable<std::string> CreateRestorationToken() override {
    return SendWithoutSession<std::string>(Call("POST", TamsicEndpoints::create_restoration_token));
  }
  Observable<RestoreAccountResponse> RestoreAccount(const std::vector<AccountToken>& tokens,
                                                    bool include_current_profile) override {
    // One call serves both cases, and the flag decides whether it is sent with the session. The
    // current profile is thus conveyed by the session, while the body holds the tokens alone.
    const auto call = Call("POST", TamsicEndpoints::restore_account, RestoreAccountRequest{tokens});
    return include_current_profile ? Send<RestoreAccountResponse>(call)
                                   : SendWithoutSession<RestoreAccountResponse>(call);
  }
  Observable<RewardedAdConfiguration> GetRewardedAdConfig(const std::string& platform_name) override {
    // ApiPath fills in just the query, since the path itself is a constant without placeholders.
    return Get<RewardedAdConfiguration>(TamsicEndpoints::rewarded_ad_config + ApiPath("?platform={0}", platform_name));
  }
  Observable<Unit> UpsertRestorationToken(const AccountToken& token) override {
    return Post(TamsicEndpoints::upsert_restoration_token, UpsertRestorationTokenRequest{token});
  }
  Observable<Unit> DeleteRestorationToken(const AccountToken& token) override {
    // The body has the same shape as that of an upsert, so the path alone tells a deletion apart.
    return Post(TamsicEndpoints::delete_restoration_token, UpsertRestorationTokenRequest{token});
  }
  Observable<Unit> RateGameShown(const std::string& outcome, int view_count, const std::string& location) override {
    // The record takes view_count first, unlike the parameters. outcome and location are both
    // strings, so swapping them would still compile.
    return Post(TamsicEndpoints::rate_game_shown, RateGameShownRequest{view_count, outcome, location});
  }
  Observable<Unit> Track(const std::string& event_id, const Json::Object& payload) override {
    return Post(TamsicEndpoints::track, TrackRequest{event_id, payload});
  }
  Observable<AdConfigResponse> GetAdConfig() override { return Get<AdConfigResponse>(TamsicEndpoints::ad_config); }
  Observable<FriendlyPvpConfigResponse> GetFriendlyPvpConfig() override {
    return Get<FriendlyPvpConfigResponse>(TamsicEndpoints::friendly_pvp_config);
  }
  Observable<DeviceConfigResponse> GetDeviceConfigs() override {
    return Get<DeviceConfigResponse>(TamsicEndpoints::device_configs);
  }
  Observable<Unit> ScheduleAccountDeletion() override { return Post(TamsicEndpoints::schedule_account_deletion); }
  Observable<Unit> CancelAccountDeletion() override { return Post(TamsicEndpoints::cancel_account_deletion); }

 private:
  // With the keys that a developer has put on this device, if there are any.
  void SignRequest(IHttpRequest& request) const;

  // These three serve SignRequest. The api_ and clock_ that it also uses are inherited.
  Need<IGameLogger> logger_{this};
  Need<const IJSONService> json_service_{this};
  Need<const Folders> folders_{this};
  // From here on the members are interfaces, which EntryInstaller binds to their implementations.
  // A new group needs a member here, an accessor above and a binding there.
  Need<IItemsApi> items_{this};
  Need<IGachaApi> gacha_{this};
  Need<IMatchMakingApi> match_making_{this};
  Need<IPlayerApi> player_{this};
  Need<IStoreApi> store_{this};
  Need<ILiveEventsApi> live_events_{this};
  Need<ICustomisationApi> customisation_{this};
  Need<IProfilesApi> profiles_{this};
  Need<IClansApi> clans_{this};
  Need<IMessageApi> messages_{this};
  Need<INotificationsApi> notifications_{this};
  Need<ITrainingCagesApi> training_cages_{this};
};

}  // namespace OrvikGames::Tamsic
