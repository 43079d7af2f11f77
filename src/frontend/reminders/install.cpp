/*
 * Registers the parts that deal with notifications, along with their cheat panel. Apart from the
 * dialog component and the panel, each is a single shared object.
 */
#include "frontend/reminders/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"

#include "allow_notifications_ios_view_model.h"
#include "game_notifications_provider.h"
#include "local_notifications_service.h"
#include "notification_cheats.h"
#include "player_reminders.h"
#include "push_registration.h"

namespace OrvikGames::Tamsic {

void InstallReminders(Installation& game) {
  game.Components<AllowNotificationsIosViewModel>();
  game.Single<GameNotificationsProvider>();
  // Offered under its interface, by which AllowNotificationsIosViewModel asks for it.
  game.Single<LocalNotificationsService>().As<ILocalNotificationsService>();
  game.Single<PlayerReminders>();
  game.Single<PushRegistration>();
  game.Instance(Cheat::Panel("Notifications", &NotificationCheats::CheatUI));
}

}  // namespace OrvikGames::Tamsic
