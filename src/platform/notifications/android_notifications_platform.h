/*
 * Declares Android's side of the notification interface. The token arrives on its own after
 * initialisation and is kept in push_token_, while the queries about what opened the app ask the
 * phone at each call and keep nothing here.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "platform/i_game_notifications_platform.h"

namespace OrvikGames::Tamsic {

class IAndroid;
class IGameLogger;
class ILocalNotifications;
class IPushMessaging;

class AndroidNotificationsPlatform final : public IGameNotificationsPlatform, public IDisposable, public HasNeeds {
 public:
  // Android shows notifications unasked.
  void RequestPermission(std::function<void(bool is_granted)> answer) override { answer(true); }
  // Agrees with RequestPermission(), which gives its answer before it returns.
  bool HasPermissionBeenRequested() const override { return true; }

  std::optional<int> NotificationAppOpenedFrom() override;
  std::optional<PushNotificationData> PushNotificationAppOpenedFrom() override;

  Observable<PushNotificationServiceToken> PushNotificationToken() const override { return push_token_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void RequestToken();
  void ClearIntent();

  Need<ILocalNotifications> device_{this};
  Need<IPushMessaging> messaging_{this};
  Need<IAndroid> android_{this};
  Need<IGameLogger> logger_{this};

  // Starts with a default-built record, which subscribers hear first. It stays if no token can be
  // had, and they are sent no error.
  BehaviourSubject<PushNotificationServiceToken> push_token_;
  // Holds both the dependency check and the token request, so Dispose() ends whichever is pending.
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
