#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/component_type.h"
#include "foundation/types/price.h"
#include "frontend/navigation/i_tracking_data_provider.h"

namespace OrvikGames::Tamsic {

// Reports what the preview of the store shows. Only items of the store are reported, not the cards of the card shop.
class StoreItemPreviewDataProvider final : public Component, public ITrackingDataProvider {
 public:
  void InitialiseTrackingData(const std::string& character_id);
  void InitialiseTrackingData(const std::string& item_id, bool call_to_action, const std::optional<Price>& price);

  bool IsTrackingEventAllowed() const override { return payload_.Contains("item_id"); }
  Json::Object GetPayload() const override { return payload_; }

 private:
  // 0 in any other currency.
  static int GetValueFromPrice(const std::optional<Price>& price, std::string_view currency_id);

  Json::Object payload_;
};

}  // namespace OrvikGames::Tamsic
