/*
 * Builds the container as a phone would, with fakes for the outside libraries, and asks it for the
 * platform services. A service with a dependency that nobody registered makes the test fail here.
 * It also follows one call through to the link opener.
 */
#include "engine/device/lifecycle.h"
#include "engine/device/link_opener.h"
#include "foundation/helpers/i_platform_store_service.h"
#include "platform/i_attribution_event_handler.h"
#include "platform/i_bundle_loader_service.h"
#include "platform/i_consent_service.h"
#include "platform/i_device_config_service.h"
#include "platform/i_metrics_service.h"
#include "platform/i_platform_login_service.h"
#include "platform/platform_options.h"
#include "platform/services/install.h"
#include "support/game_state_test.h"

#include "fake_phone.h"

namespace OrvikGames::Tamsic {
namespace {

// No build for a phone would tell of a service that lacks something.
TEST_F(GameStateTest, OnAPhoneEveryServiceFindsWhatItNeeds) {
  FakeAttributionLibrary attribution;
  FakeConsentPlatform consent;
  FakeSignIn sign_in;
  FakeVideoNetwork videos;
  // These locals are declared before the container and so outlive it, which matters because they
  // are registered by address.
  Lifecycle lifecycle;
  std::string opened;
  // Keeps the address instead of opening it, for the comparison at the end.
  const LinkOpener links([&](const std::string& address) { opened = address; });
  Assets assets("content");
  ComponentTypes types;
  Installation phone(types);
  phone.Instance(&lifecycle);
  phone.Instance(&links);
  phone.Instance(&assets);
  phone.Instance(&attribution).As<IAttributionLibrary>();
  phone.Instance(&consent).As<IConsentPlatform>();
  phone.Instance(&sign_in).As<IGamesSignIn>();
  phone.Instance(&videos).As<IRewardedVideoNetwork>();
  InstallPlatformServices(phone);
  InstallServicesOnPhone(phone);
  phone.Instance(std::make_shared<PlatformOptions>());

  // Takes over the installation by move, so everything has to be registered before this line.
  Container house(services, std::move(phone));
  // The empty function is there for its parameters: to call it, the container must resolve each of
  // them.
  house.Call([](IAttributionEventHandler&, IBundleLoaderService&, IConsentService&, IDeviceConfigService&,
                IMetricsService&, IPlatformLoginService&, IRewardedAdService&) {});
  house.Resolve<IPlatformStoreService>()->OpenMarketplaceForReview();
  EXPECT_EQ(opened, "market://details?id=games.orvik.tamsic.android");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
