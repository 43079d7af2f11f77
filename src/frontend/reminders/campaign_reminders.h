/*
 * Declares the watcher that keeps campaign notifications in step with the game state. Initialise()
 * starts it, PlanFor() works out what is due without sending anything, and Take() passes the
 * result on until Dispose() ends the subscriptions.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class ILocalNotificationsService;
class TextTables;
enum class LocalNotificationId;
struct LiveEventsResponse;
struct PlayerProfile;

// Reminds the player of campaigns that begin or end, and of energy for the next battles there.
class CampaignReminders final : public IDisposable, public HasNeeds {
 public:
  void Initialise();
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  struct Plan;
  struct Reminder;

  Plan PlanFor(const LiveEventsResponse& events, const PlayerProfile& profile) const;
  void Take(const Plan& plan);
  void Remind(LocalNotificationId id, const char* body, const std::optional<Reminder>& reminder);
  std::string TextOf(const std::string& key) const;

  Need<GameStateRepository> repository_{this};
  Need<ILocalNotificationsService> notifications_{this};
  Need<const TextTables> texts_{this};
  Need<const Clock> clock_{this};
  // The subscription made in Initialise() captures `this`, so it must not outlive the object.
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
