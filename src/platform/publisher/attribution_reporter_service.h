#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IZentarSdkService;

// Watches the profile for what the publisher counts. What the player had reached before this launch is no news.
class AttributionReporterService final : public IDisposable, public HasNeeds {
 public:
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void ReportTotal(int previous, int current);

  Need<GameStateRepository> repository_{this};
  Need<IZentarSdkService> zentar_sdk_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
