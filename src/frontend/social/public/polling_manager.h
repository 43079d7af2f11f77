#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "engine/time/time.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IClanChatService;
class INotificationsService;
class IPlayerChangesService;
class IRewardedAdService;

// Runs the feed of changes while the main menu is open. After a battle, a long time in the background or trouble with
// the feed it does not work through all that was missed, but fetches the profile, the inboxes and the chat anew.
class PollingManager final : public Component {
 public:
  // For the main menu, as it comes and goes.
  void StartPolling();
  void StopPolling();

  // At the next return from the background, however short the time there.
  void SetRefreshRequired() { polling_refresh_required_ = true; }
  void RefreshPolling();

 private:
  void OnInitialise() override;
  void OnPause(bool paused) override;
  void RefreshSoon();
  void RefreshIfRequired();
  void CancelRefresh();

  Need<IPlayerChangesService> player_changes_{this};
  Need<INotificationsService, NotificationInboxType::Clan> clan_inbox_{this};
  Need<INotificationsService, NotificationInboxType::Player> player_inbox_{this};
  Need<IClanChatService> clan_chat_{this};
  Need<IRewardedAdService> rewarded_ads_{this};
  Need<GameStateRepository> repository_{this};
  Need<const Clock> clock_{this};

  std::optional<Instant> last_application_pause_time_;
  bool polling_refresh_required_ = false, refreshing_ = false, can_refresh_polling_ = true;
  Duration next_refresh_due_{0};
  SubscriptionSlot refresh_, next_refresh_;
};

}  // namespace OrvikGames::Tamsic
