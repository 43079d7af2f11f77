/*
 * Runs the game's real repository and configuration on top of a fake HTTP client, with the test in
 * the role of the backend. What the repository requests lands in the list of sent exchanges, where
 * the test finds it by path and answers it. The publisher's library, the error service and the
 * settings are replaced by objects that the test can reach as members. GameState joins both halves
 * and logs in while it is constructed, so a main loop must exist before it.
 */
#pragma once

#include <algorithm>
#include <stdexcept>
#include <string_view>

#include "api/records/player_profile.h"
#include "engine/scene/installation.h"
#include "foundation/config/config_layers.h"
#include "foundation/config/config_service.h"
#include "foundation/requests/loading_counter.h"
#include "game/install.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_player_changes_service.h"
#include "game/state/i_player_profile_cache.h"
#include "platform/i_rewarded_ad_service.h"
#include "platform/i_zentar_sdk_service.h"
#include "support/api_client.h"
#include "support/error_desk.h"
#include "support/fake_http.h"
#include "support/memory_game_config.h"

namespace OrvikGames::Tamsic {

// Notes what it is told.
struct FakePublisher final : IZentarSdkService, IRewardedAdService {
  Json::Object GetDefaultUserAttributes() override {
    if (is_out_of_order) throw std::runtime_error("The publisher's library has failed.");
    return {{"source", "test"}};
  }
  void UpdateDefaultUserAttributes() override { calls.push_back("attributes"); }
  void LoginWithPlatformUser(const std::string& id) override {
    if (is_out_of_order) throw std::runtime_error("The publisher's library has failed.");
    calls.push_back("login " + id);
  }
  void ShowUserAgreementPopup(std::function<void(bool is_accepted)>) override {}
  void ShowAdTrackingPermission(bool) override {}
  Observable<Unit> AdTrackingPermissionDone() const override { return {}; }
  void RequestAdTrackingPermission(IZentarAttManager::Listener) override {}
  void TrackPurchase(double, const std::string&, const std::string&, int) override {}
  void TrackMilestone(Milestone) override {}
  void TrackPlayerLevel(int) override {}
  void TrackTutorialStep(const std::string&) override {}
  void TrackTutorialCompleted() override { calls.push_back("tutorial completed"); }
  void Init(const std::string& app, const std::string& user, const std::string& platform_user, bool debug) override {
    calls.push_back(Format("ads {0} {1} {2} {3}", app, user, platform_user, debug));
  }
  Observable<bool> AdAvailability() const override { return has_video; }
  // Reads the same subject as the stream above, so the direct query and the stream cannot
  // disagree.
  bool IsRewardedVideoAvailableForPlacement(const std::string&) const override { return has_video.Value(); }
  void PlayRewardedVideo(const std::string& placement) override { calls.push_back("video " + placement); }
  Observable<bool> AdPlaying() const override { return {}; }
  Observable<RewardedPlacement> AdRewarded() const override { return rewarded; }
  Observable<bool> AdRewardFetched() const override { return reward_fetched; }
  bool HasRewardFetched() const override { return reward_fetched.Value(); }
  void HandleRewardFetched() override {
    // Noted before the emission, so a subscriber that looks at the calls already finds this one.
    calls.push_back("reward fetched");
    reward_fetched.OnNext(true);
  }
  Observable<Unit> RefreshAdConfig() override {
    calls.push_back("placements");
    return Return(Unit());
  }

  // While this is set, asking for the attributes and logging in throw, and the failed login is not
  // noted. The other calls work as before.
  bool is_out_of_order = false;
  std::vector<std::string> calls;
  // The test moves has_video itself, whereas reward_fetched also turns true through
  // HandleRewardFetched and stays so until the test resets it.
  BehaviourSubject<bool> has_video{false}, reward_fetched{false};
  Subject<RewardedPlacement> rewarded;
};

// A profile as the backend sends it, with these members beside those that none can do without.
inline std::string ProfileText(const std::string& members = {}) {
  Json profile = Json::Parse(R"({"cards":{},"gachaSlots":[],"events":[],"timestampOffsets":{}})");
  // The members come without outer braces, as they would stand inside an object. An empty string
  // gives an empty object and leaves the defaults alone.
  const Json more = Json::Parse('{' + members + '}');
  // Replaces whole top-level values and does not merge them. For example,
  // "gachaSlots":[1],"level":3 turns the empty gachaSlots into [1] and adds level, while cards,
  // events and timestampOffsets keep their defaults.
  for (const auto& [key, value] : *more.AsObject()) profile[key] = value;
  return ToText(profile);
}

// Takes the same road as a fetched profile, from text through the response to the model. It is
// stamped with the time of the current main loop, which must therefore exist.
inline Shared<PlayerProfile> ProfileWith(const std::string& members = {}) {
  const auto response = FromJsonText<Shared<const PlayerProfileResponse>>(ProfileText(members));
  return std::make_shared<PlayerProfile>(
      PlayerProfile::FromRaw(ProfileType::Fetched, response, MainLoop::Current().Clock().Now()));
}

// Starts nothing for the player that it has fetched.
struct BareProfileCache final : IPlayerProfileCache, HasNeeds {
  Observable<Shared<PlayerProfile>> FetchPlayerProfile() override { return repository->FetchPlayerProfile(); }
  void InitialiseServices(const PlayerProfile&, bool) override {}

  Need<GameStateRepository> repository{this};
};

// The real repository with its feed and its configuration. It needs a main loop.
struct GameClient {
  explicit GameClient(IHttpClient& http, Bindings more = {}) : client(http, MoreServices(std::move(more))) {}

  // Binds a service of the test's own.
  template <class Contract>
  void Bind(Contract& service, const BindingId& id = {}) {
    // Only the address is handed over, so the service must live as long as this client, or at
    // least until its binding in bound is released.
    services.Bind<Contract>(&service, id).AddTo(bound);
  }

  // As the menu does it, once it has shown what is new.
  void FollowProfiles() {
    // Feeds each fetched profile back as the current one. Without this call, a test has to call
    // SetPlayerProfile itself.
    repository.LatestPlayerProfile()
        .Subscribe([this](const Shared<const PlayerProfile>& profile) { repository.SetPlayerProfile(profile); })
        .AddTo(bound);
  }

  ErrorDesk errors;
  MemoryGameConfig settings;
  FakePublisher publisher;
  // Must stay below the three members above. Its initialiser calls MoreServices, which passes on
  // their addresses, and members are destroyed in reverse order, so they outlive the client.
  ApiClient client;
  Container& services = client.services;
  // These references are resolved during construction, so they must come after the client, whose
  // container they point into.
  ConfigLayers& layers = *services.Resolve<ConfigLayers>();
  IConfigService& config = *services.Resolve<IConfigService>();
  IPlayerChangesService& changes = *services.Resolve<IPlayerChangesService>();
  GameStateRepository& repository = *services.Resolve<GameStateRepository>();
  // Declared last so that it is destroyed first: bindings and subscriptions go while the container
  // and the repository still exist.
  Subscriptions bound;

 private:
  Bindings MoreServices(Bindings more) {
    ComponentTypes types;
    Installation all(types);
    InstallGame(all);
    all.Instance(&errors).As<IErrorService>();
    all.Instance(&settings).As<IGameConfig>();
    all.Single<LoadingCounter>().As<ILoadingCounter>();
    all.Instance(&publisher).As<IRewardedAdService, IZentarSdkService>();
    all.Single<BareProfileCache>().As<IPlayerProfileCache>();
    // Supplies one starting document, in which playerChanges is enabled. The configuration service
    // below is built from the documents of this same object.
    all.Single([](IGameLogger& log) {
      return std::make_shared<ConfigLayers>(log, Json::Parse(R"({"playerChanges":{"isEnabled":true}})"));
    });
    all.Single([](IGameLogger& log, const ConfigLayers& documents) {
         return std::make_shared<ConfigService>(log, documents.Documents());
       })
        .As<IConfigService>();
    all.Add(std::move(more));
    return all;
  }
};

// Reads the list of sent requests in two independent ways: the Last methods look from its end, and
// TakeRequests moves a cursor forward. Looking up an exchange to answer it does not use it up for
// TakeRequests.
struct FakeBackend {
  // Needs at least one request to have been sent.
  FakeHttp::Exchange& Last() { return http.sent.back(); }
  // Of those to such a path.
  FakeHttp::Exchange& LastTo(std::string_view path) {
    // Matches any part of the address, so a short path can also hit a longer one that contains it.
    // The search runs backwards to find the newest.
    const auto is_it = [&](const FakeHttp::Exchange& each) { return each.request.address.find(path) != path.npos; };
    const auto found = std::find_if(http.sent.rbegin(), http.sent.rend(), is_it);
    if (found == http.sent.rend()) throw std::logic_error("Nobody has asked for " + std::string(path));
    return *found;
  }

  // The paths that were asked for since the last call.
  std::vector<std::string> TakeRequests() {
    std::vector<std::string> paths;
    // With five sent and taken at 3, this returns the paths at 3 and 4 and leaves taken at 5, so a
    // second call returns nothing.
    for (; taken < http.sent.size(); ++taken) paths.push_back(PathAndQueryOf(http.sent[taken].request.address));
    return paths;
  }

  FakeHttp http;
  std::size_t taken = 0;
};

// One that is logged in to a backend that answers when and what the test says.
struct GameState : FakeBackend, GameClient {
  // FakeBackend is the first base, so http is already constructed when GameClient receives a
  // reference to it.
  GameState() : GameClient(http) {
    client.provider.SetAPIRoot("https://backend");
    // Keeps the login subscribed while the answer arrives. Login has to come before Last, which
    // picks up the request that it sent.
    const Recording login(client.provider.Login("account", std::nullopt));
    Last().Admit("account", "ticket", R"(,"sessionExpiresIn":100000)");
    // Drops the login from the list, so a test's first call sees only its own requests.
    TakeRequests();
    repository.SetPlayerID("me");
  }
};

}  // namespace OrvikGames::Tamsic
