#include "platform/publisher/install.h"

#include "engine/scene/installation.h"

#include "attribution_reporter_service.h"
#include "windows_zentar_sdk_service.h"
#include "zentar_sdk_android.h"
#include "zentar_sdk_service.h"

namespace OrvikGames::Tamsic {

void InstallPublisherOnPhone(Installation& game) {
  game.Single<AttributionReporterService>();
  game.AtStart([](AttributionReporterService&) {});  // nobody else asks for it
  game.Single<ZentarAttManagerAndroid>().As<IZentarAttManager>();
  game.Single<ZentarSdkAndroid>().As<IZentarSdk>();
  game.Single<ZentarSdkService>().As<IZentarSdkService>();
  game.Single<ZentarUserAgreementAndroid>().As<IZentarUserAgreement>();
}

void InstallPublisherOnDesktop(Installation& game) {
  game.Single<WindowsZentarSdkService>().As<IZentarSdkService>();
}

}  // namespace OrvikGames::Tamsic
