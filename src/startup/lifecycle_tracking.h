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
 public:
  void Initialise(ILocalNotificationsService& local_notifications, IGameLogger& logger, IGameConfig& game_config,
                  ITamsicApi* api, const Clock& clock);

 private:
  void OnStart() override { OnPause(false); }
  void OnDestroy() override { OnPause(true); }
  void OnPause(bool paused) override;

  void ToBackground();
  void ToForeground();

  ILocalNotificationsService* local_notifications_ = nullptr;
  IGameLogger* logger_ = nullptr;
  IGameConfig* game_config_ = nullptr;
  ITamsicApi* api_ = nullptr;
  const Clock* clock_ = nullptr;
  SubscriptionSlot waiting_for_settings_;
};

}  // namespace OrvikGames::Tamsic
