/*
 * Registers the inbox's services, components and pool. Both services go by the same interface, so
 * whoever needs one has to ask with the id of the player's or the clan's inbox.
 */
#include "frontend/social/inbox/install.h"

#include "engine/scene/installation.h"
#include "frontend/social/inbox/inbox_tabs.h"
#include "frontend/social/inbox/notification_inbox_view_model.h"

#include "notifications_service.h"

namespace OrvikGames::Tamsic {

void InstallInboxes(Installation& game) {
  using enum NotificationInboxType;
  game.Single<NotificationsServiceOf<Player>>().As<INotificationsService>().WithId(Player);
  game.Single<NotificationsServiceOf<Clan>>().As<INotificationsService>().WithId(Clan);
  game.Components<InboxTabs, NotificationInboxViewModel, NotificationItemViewModel>();
  BindPool<NotificationItemViewModel::Pool>(game, "social/notification", {.initial_size = 5});
}

}  // namespace OrvikGames::Tamsic
