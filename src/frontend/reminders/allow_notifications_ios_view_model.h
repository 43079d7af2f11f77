#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class IGameLogger;
class ILocalNotificationsService;
class Routine;

// Says what notifications are good for before the device asks: it does so only once.
class AllowNotificationsIosViewModel final : public Component {
 public:
  static void Describe(Fields<AllowNotificationsIosViewModel>& fields);

 private:
  void OnEnable() override;
  void OnStart() override;
  void SubscribeToYesButton();
  void SubscribeToAskLaterButton();
  Routine RequestPermissions();

  Need<IGameLogger> logger_{this};
  Need<ILocalNotificationsService> notifications_{this};
  Ref<Button> yes_button_, asklater_button_;
};

}  // namespace OrvikGames::Tamsic
