/*
 * Binds the publisher's services for a phone or a desktop, with the milestone reporter in both.
 * The desktop's service needs no library below it, so neither IZentarSdk nor IZentarAttManager is
 * bound there.
 */
#include "platform/publisher/install.h"

#include "engine/scene/installation.h"

#include "attribution_reporter_service.h"
#include "crash_utilities.h"
#include "main_thread_dispatcher.h"
#include "windows_zentar_sdk_service.h"
#include "zentar_sdk_android.h"
#include "zentar_sdk_service.h"

namespace OrvikGames::Tamsic {
namespace {

void InstallMilestones(Installation& game) {
  game.Single<AttributionReporterService>();
  // Asking for it here is what gets it built, and so subscribed to the profile.
  game.AtStart([](AttributionReporterService&) {});  // nobody else asks for it
}

}  // namespace

void InstallPublisherOnPhone(Installation& game) {
  InstallMilestones(game);
  // Not a single one, since each closes with its owner and must not cut off the others.
  game.PerRequest<MainThreadDispatcher>();
  game.Factory<ZentarUserAgreementBuilder, ZentarUserAgreementAndroid>();
  game.Single<CrashUtilityAndroid>().As<ICrashUtility>();
  game.Single<ZentarAttManagerAndroid>().As<IZentarAttManager>();
  game.Single<ZentarSdkAndroid>().As<IZentarSdk>();
  game.Single<ZentarSdkService>().As<IZentarSdkService>();
}

void InstallPublisherOnDesktop(Installation& game) {
  InstallMilestones(game);
  game.Single<CrashUtilityDesktop>().As<ICrashUtility>();
  game.Single<WindowsZentarSdkService>().As<IZentarSdkService>();
}

}  // namespace OrvikGames::Tamsic
