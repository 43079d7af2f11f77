#pragma once

#include "engine/container/need.h"
#include "engine/reactive/reactive.h"
#include "foundation/audio/i_rewarded_ad_service.h"
#include "frontend/accounts/i_account_service.h"
#include "frontend/cards/i_deck_service.h"
#include "frontend/clans/i_clan_chat_service.h"
#include "frontend/clans/i_clans_service.h"
#include "frontend/menu/i_frontend_controller.h"
#include "frontend/menu/i_local_notifications_service.h"
#include "frontend/social/i_notifications_service.h"
#include "frontend/store/i_store_service.h"
#include "platform/i_bundle_loader_service.h"
#include "platform/i_consent_service.h"
#include "platform/i_metrics_service.h"
#include "platform/i_platform_login_service.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {

class IApiProvider;
class IGameConfig;
class ILocalNotifications;
class LocalCluster;
struct GameOptions;

// In place of the services that others call already, so that those are wired as they will stay. Each goes when the real
// one comes. A request yields one value and ends.
namespace StandIn {

// A standing stream holds a harmless value and stays open, since one that ended would hold up whoever combines it.
template <class T>
Observable<T> Standing(T value = {}) {
  return Never<T>() | StartWith(std::move(value));
}

// A menu at rest.
class FrontendController final : public IFrontendController, public IScrollSnapper {
 public:
  Observable<bool> IsScrolling() const override { return Standing(false); }
  std::string GetCurrentUILocation() const override { return {}; }
  Observable<bool> IsSnapping() const override { return Standing(false); }
  Observable<bool> IsDragging() const override { return Standing(false); }
};

class LocalNotificationsService final : public ILocalNotificationsService, public HasNeeds {
 public:
  void Initialise() override {}
  std::string NotificationAppOpenedFrom() override { return {}; }
  Routine RequestPermissions(std::function<void(bool is_granted)> result) override;

 private:
  Need<ILocalNotifications> notifications_{this};
};

class DeckService final : public IDeckService {
 public:
  Observable<Shared<DecksModel>> GetDeckObservable(const std::string&) override {
    return Standing(std::make_shared<DecksModel>());
  }
};

class ClansService final : public IClansService {};

class ClanChatService final : public IClanChatService {
 public:
  Observable<Unit> FetchMessages(bool, bool) override { return Return(Unit()); }
};

class NotificationsService final : public INotificationsService {
 public:
  void Configure(IClansService&, IClanChatService&) override {}
  Observable<Unit> CheckPermissionsAndRefreshNotifications() override { return Return(Unit()); }
};

class StoreService final : public IStoreService {
 public:
  Observable<std::vector<Shared<const StoreItemModel>>> StoreVisibleItems() const override {
    return Standing<std::vector<Shared<const StoreItemModel>>>();
  }
  Observable<Shared<ShopItemModel>> CreateShopItemModel(const Shared<const StoreItemModel>&) override {
    return Never<Shared<ShopItemModel>>();
  }
};

// Asks nothing. A first launch finds one of the local server's players: on that within the client always, on one that
// runs on its own if the command line names who. Any other begins anew.
class AccountService final : public IAccountService, public HasNeeds {
 public:
  Ref<Scene> ShowAccountRetrieval() override { return {}; }
  void AttemptAutoLogin() override;
  Observable<Unit> AccountRetrievalDone() const override { return Return(Unit()); }

 private:
  void OnInitialise() override;
  bool IsFirstLaunch() const;

  Need<IGameConfig> game_config_{this};
  Need<IApiProvider> api_{this};
  Need<LocalCluster> local_{this};
  Need<const GameOptions> options_{this};
  std::string player_;
  Subscription warning_;
};

class PlatformLoginService final : public IPlatformLoginService {
 public:
  void Initialise() override {}
  Observable<bool> LoggedIn() const override { return Standing(false); }
  bool AutoLogin() const override { return false; }
};

class ZentarSdkService final : public IZentarSdkService {
 public:
  Json::Object GetDefaultUserAttributes() override { return {}; }
  void UpdateDefaultUserAttributes() override {}
  void LoginWithPlatformUser(const std::string&) override {}
  void TrackTutorialCompleted() override {}
};

class RewardedAdService final : public IRewardedAdService {
 public:
  void Init(const std::string&, const std::string&, const std::string&, bool) override {}
  Observable<bool> AdPlaying() const override { return Standing(false); }
};

class ConsentService final : public IConsentService {
 public:
  Observable<Unit> Initialise() override { return Return(Unit()); }
};

class MetricsService final : public IMetricsService {
 public:
  void StopTimer(Metric) override {}
  void CancelTimer(Metric) override {}
};

class BundleLoaderService final : public IBundleLoaderService {
 public:
  Routine InitialiseBundles(std::vector<std::string>) override { return {}; }
};

}  // namespace StandIn
}  // namespace OrvikGames::Tamsic
