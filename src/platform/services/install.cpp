/*
 * Registers the platform's services with the game, in one common set and one for each kind of
 * device. The common set leans on the other: RewardedAdService needs the IConsentService and
 * IAttributionEventHandler that only the device's set binds. So InstallPlatformServices alone is
 * not enough.
 */
#include "platform/services/install.h"

#include "engine/scene/installation.h"
#include "platform/device_config_switch.h"
#include "platform/platform_options.h"

#include "attribution_event_handler.h"
#include "browser_help_desk.h"
#include "bundle_loader_service.h"
#include "consent_service.h"
#include "desktop_videos.h"
#include "device_config_service.h"
#include "metrics_service.h"
#include "platform_login_service_android.h"
#include "platform_login_service_dummy.h"
#include "platform_store_services.h"
#include "rewarded_ad_service.h"

namespace OrvikGames::Tamsic {

void InstallPlatformServices(Installation& game) {
  game.Components<DeviceConfigSwitch>();
  game.Single(FromFile<PlatformOptions>("tables/platforms"));
  game.Single<BundleLoaderService>().As<IBundleLoaderService>();
  game.Single<DeviceConfigService>().As<IDeviceConfigService>();
  game.Single<MetricsService>().As<IMetricsService>();
  game.Single<RewardedAdService>().As<IRewardedAdService, IVideoPlayer>();
  // The function has nothing to do but name what it needs. MetricsService starts its LogIn timer
  // as it is initialised.
  game.AtStart([](IMetricsService&) {});  // it measures the launch
}

// Unlike the desktop's set, this binds neither IHelpDesk nor IRewardedVideoNetwork.
void InstallServicesOnPhone(Installation& game) {
  game.Single<AttributionEventHandler>().As<IAttributionEventHandler>();
  game.Single<ConsentService>().As<IConsentService>();
  game.Single<PlatformLoginServiceAndroid>().As<IPlatformLoginService>();
  game.Single<PlatformStoreServiceGoogle>().As<IPlatformStoreService>();
}

void InstallServicesOnDesktop(Installation& game) {
  game.Components<DesktopVideoView>();
  game.Single<BrowserHelpDesk>().As<IHelpDesk>();
  // Bound under its own type too, since DesktopVideoView needs the class itself to call End, which
  // the picture uses to tell how it has ended.
  game.Single<DesktopVideos>().As<DesktopVideos, IRewardedVideoNetwork>();
  game.Single<NoConsentService>().As<IConsentService>();
  game.Single<PlatformLoginServiceDummy>().As<IPlatformLoginService>();
  game.Single<PlatformStoreServiceGeneric>().As<IPlatformStoreService>();
  game.Single<WindowsAttributionEventHandler>().As<IAttributionEventHandler>();
}

}  // namespace OrvikGames::Tamsic
