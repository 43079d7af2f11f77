#include "frontend/social/install.h"

#include "engine/container/named.h"
#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"
#include "foundation/types/enums.h"
#include "frontend/social/customisation_description_text.h"
#include "frontend/social/customisation_item_view_model.h"
#include "frontend/social/i_notifications_service.h"
#include "frontend/social/name_plate_view_model.h"
#include "frontend/social/polling_manager.h"

#include "customisation_service.h"
#include "frontend_name_plate.h"
#include "in_app_message_view_model.h"
#include "message_service.h"
#include "profile_service.h"

namespace OrvikGames::Tamsic {

void InstallSocial(Installation& game) {
  game.Components<CustomisationDescriptionText, CustomisationItemViewModel, InAppMessageViewModel,
                  NamePlateViewModel>();
  game.Single<CustomisationService>().As<ICustomisationService>();
  game.Single<FrontendNamePlate>();
  game.PerRequest(&FrontendNamePlate::CreateModel).WithId("FrontendNamePlate");
  game.Single<MessageService>().As<MessageService, IMessageService>();
  game.Instance(Cheat::Action("Message/ Tamsic message", &MessageService::PublishTestMessage));
  game.Single<ProfileService>().As<IProfileService>();
  game.AtStart([](IMessageService&) {});  // some messages are for the launch
  game.Single(&OnNewObject<PollingManager>);
  game.AtStart([](PollingManager&) {});  // it has to know of each pause, also of those before the menu
  game.AtStart([](Named<INotificationsService, NotificationInboxType::Clan> clan_inbox,
                  Named<INotificationsService, NotificationInboxType::Player> player_inbox, IClansService& clans,
                  IClanChatService& clan_chat) {
    clan_inbox->Configure(clans, clan_chat);
    player_inbox->Configure(clans, clan_chat);
  });
}

}  // namespace OrvikGames::Tamsic
