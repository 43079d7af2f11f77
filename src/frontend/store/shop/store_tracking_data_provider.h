#pragma once

#include "engine/scene/component_type.h"
#include "frontend/navigation/i_tracking_data_provider.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IStoreService;

// Reports what the store had on offer.
class StoreTrackingDataProvider final : public Component, public ITrackingDataProvider {
 public:
  bool IsTrackingEventAllowed() const override { return true; }
  Json::Object GetPayload() const override;

 private:
  void OnInitialise() override;

  Need<IStoreService> store_service_{this};
  Need<GameStateRepository> game_state_repository_{this};

  // Null until they are known.
  Json available_store_items_, available_card_shop_items_;
};

}  // namespace OrvikGames::Tamsic
