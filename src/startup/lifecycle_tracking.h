#pragma once

#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Clock;
class IGameConfig;
class IGameLogger;
class ILocalNotificationsService;
class ITamsicApi;

// Tells the backend each time that the player is back, and after how long. A start counts as coming back, and the end
// of a run as leaving.
class LifecycleTracking final : public Component {
 private:
  void OnStart() override { OnPause(false); }
  void OnDestroy() override { OnPause(true); }
  void OnPause(bool paused) override;

  void ToBackground();
  void ToForeground();

  Need<ILocalNotificationsService> local_notifications_{this};
  Need<IGameLogger> logger_{this};
  Need<IGameConfig> game_config_{this};
  OptionalNeed<ITamsicApi> api_{this};
  Need<const Clock> clock_{this};
  SubscriptionSlot waiting_for_settings_;
};

}  // namespace OrvikGames::Tamsic
