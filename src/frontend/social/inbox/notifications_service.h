#pragma once

#include <deque>
#include <string>
#include <unordered_set>
#include <vector>

#include "api/records/notifications.h"
#include "engine/container/need.h"
#include "engine/input/tap_series.h"
#include "engine/reactive/subject.h"
#include "foundation/requests/latest_request.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "frontend/social/inbox/notification_inbox_model.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IClanChatService;
class IClansService;
class IConfigService;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class IPlayerChangesService;
class ITamsicApi;
struct PlayerChangeResponse;

class NotificationsService : public INotificationsService, public IDisposable, public HasNeeds {
 public:
  explicit NotificationsService(NotificationInboxType type) : type_(type) {}

  Observable<int> TabCTAValue() const override;
  Observable<Shared<NotificationInboxModel>> CreateNotificationInboxModel() override;
  Observable<Unit> CheckPermissionsAndRefreshNotifications() override;
  std::optional<std::string> GetPendingNotificationId(NotificationMetadataType type,
                                                      const std::string& clan_id) const override;
  void ProcessNotification(const std::string& notification_id) override;
  void SetTabProvider(ITabProvider* tab_provider) override { tab_provider_ = tab_provider; }

  void Dispose() override;

 private:
  struct Entry {
    Notification notification;
    Shared<NotificationItemModel> item;  // null for a kind that is not shown
  };
  using Notifications = std::vector<Notification>;
  using Names = std::unordered_set<std::string>;

  void OnInitialise() override;
  // Whoever reads it: the player, or his clan while he is one of its officers. Empty while nobody may.
  Observable<std::string> Reader() const;
  void OpenFor(const std::string& reader);

  void Poll();
  // The player has pulled the list down: all of it comes anew, and he hears if it does not.
  void Renew();
  Observable<Unit> Fetch(bool replaces_all);
  Observable<Notifications> FetchAll() const;

  void TakeChange(const PlayerChangeResponse& change);
  Names Ids() const;
  // Whether any of them is new.
  bool Add(const Notifications& notifications);
  void Remove(const std::string& notification_id);
  void Publish();
  Shared<NotificationItemModel> MakeItem(const Notification& notification);

  void Dismiss(const std::string& notification_id);
  Observable<Unit> Process(const Notification& notification);
  Observable<Unit> FinishProcess(const NotificationMetadata& about);
  // Shows the clan that the player has just joined.
  Observable<Unit> GoToClan(const ClanInviteNotification& invitation);

  const NotificationInboxType type_;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IPlayerChangesService> player_changes_{this};
  Need<IClansService> clans_{this};
  Need<IClanChatService> clan_chat_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IErrorService> errors_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<const Clock> clock_{this};
  ITabProvider* tab_provider_ = nullptr;

  TapSeries taps_;  // on the entries, which move when one comes or goes
  std::string reader_;
  std::vector<Entry> entries_;  // in the order in which they came
  // None until the first answer, and while all of them come anew.
  BehaviourSubject<std::optional<NotificationItemModels>> items_{std::nullopt};
  std::deque<std::string> removed_;  // the ids of the last ones: an answer that was on its way may still name them
  Subscription answer_;              // to what an entry asks for
  LatestRequest fetch_;
  SubscriptionSlot own_fetch_;   // nobody else waits for it
  Subscriptions subscriptions_;  // last member: ends first
};

// The container tells the two apart by their type.
template <NotificationInboxType type>
struct NotificationsServiceOf final : NotificationsService {
  NotificationsServiceOf() : NotificationsService(type) {}
};

}  // namespace OrvikGames::Tamsic
