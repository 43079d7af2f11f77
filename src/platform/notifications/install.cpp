/*
 * Registers the Android implementation as a single instance, to be reached through
 * IGameNotificationsPlatform.
 */
#include "platform/notifications/install.h"

#include "engine/scene/installation.h"

#include "android_notifications_platform.h"

namespace OrvikGames::Tamsic {

void InstallNotificationsOnPhone(Installation& game) {
  game.Single<AndroidNotificationsPlatform>().As<IGameNotificationsPlatform>();
}

}  // namespace OrvikGames::Tamsic
