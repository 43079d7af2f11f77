#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class IConfigService;
class IGameLogger;
class ILocalNotificationsService;
class Routine;

// Offers to have the device ask whether the game may remind the player. It asks only once.
class NotificationSettingsViewModel final : public Component {
 public:
  static void Describe(Fields<NotificationSettingsViewModel>& fields);

 private:
  void OnEnable() override;
  void OnStart() override;
  Routine RequestPermissions();

  Need<IConfigService> config_service_{this};
  Need<IGameLogger> logger_{this};
  Need<ILocalNotificationsService> notifications_{this};
  Ref<Button> platform_notifications_button_;
};

}  // namespace OrvikGames::Tamsic
