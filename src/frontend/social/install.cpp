#include "frontend/social/install.h"

#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"
#include "frontend/social/cosmetics/install.h"
#include "frontend/social/inbox/install.h"
#include "frontend/social/polling_manager.h"
#include "frontend/social/profile/install.h"

#include "in_app_message_view_model.h"
#include "message_service.h"

namespace OrvikGames::Tamsic {

void InstallSocial(Installation& game) {
  InstallCosmetics(game);
  InstallInboxes(game);
  InstallProfiles(game);
  game.Single<MessageService>().As<MessageService, IMessageService>();
  game.Instance(Cheat::Action("Message/ Tamsic message", &MessageService::PublishTestMessage));
  game.Components<InAppMessageViewModel>();
  game.AtStart([](IMessageService&) {});  // some messages are for the launch
  game.Single(&OnNewObject<PollingManager>);
  game.AtStart([](PollingManager&) {});  // it has to know of each pause, also of those before the menu
}

}  // namespace OrvikGames::Tamsic
