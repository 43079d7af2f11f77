#pragma once

#include <vector>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IConfigService;
class ILocalNotificationsService;
class NextProfile;
class TextTables;
enum class LocalNotificationId;
struct PlayerProfile;

// Keeps the notifications of the device in step with the moments at which packs are ready, and fetches a new profile
// when such a moment has come.
class PackDeadlines final : public IDisposable, public HasNeeds {
 public:
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;

  void FollowSlots();
  void FollowKillPack();
  void FollowFreePack();
  void Notify(LocalNotificationId id, const char* body, Instant moment, std::optional<Duration> after_close = {});
  void FetchAfter(const PlayerProfile& profile);

  Need<GameStateRepository> repository_{this};
  Need<NextProfile> next_profile_{this};
  Need<ILocalNotificationsService> notifications_{this};
  Need<IConfigService> config_{this};
  Need<const TextTables> texts_{this};
  Need<const Clock> clock_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
