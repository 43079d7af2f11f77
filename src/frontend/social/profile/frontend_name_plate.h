/*
 * Declares the source of the player's own plate, a stream that other code subscribes to. A click
 * on the plate opens the profile through profiles_, and what that starts is held in subscriptions_
 * until Dispose.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class ICustomisationService;
class INotificationsService;
class IProfileService;
struct NamePlateModel;

// The player's own name plate, which leads to his profile.
class FrontendNamePlate final : public IDisposable, public HasNeeds {
 public:
  Observable<Shared<NamePlateModel>> CreateModel();
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  Observable<std::string> CallToAction() const;

  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<ICustomisationService> customisations_{this};
  Need<IProfileService> profiles_{this};
  // Both inboxes share this interface, and the second argument picks the player's own and not the
  // clan's.
  Need<INotificationsService, NotificationInboxType::Player> inbox_{this};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
