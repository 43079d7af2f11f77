#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IConfigService;
class ILocalNotificationsService;
class TextTables;

// Plans what the player is reminded of: packs, objectives, campaigns, and the energy for their battles.
class PlayerReminders final : public IDisposable, public HasNeeds {
 public:
  void Initialise();
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  class Plan;

  void Take(const Plan& plan);
  // The title of a campaign is a key, or the text itself.
  std::string TextOf(const std::string& key) const;

  Need<GameStateRepository> repository_{this};
  Need<ILocalNotificationsService> notifications_{this};
  Need<IConfigService> config_{this};
  Need<const TextTables> texts_{this};
  Need<const Clock> clock_{this};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
